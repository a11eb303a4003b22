#include "map/units/render/MaterialComponents.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

namespace game {

using engine::Material;
using engine::Renderer;
using engine::Shader;

namespace {

Material* SharedMaterialBeside(const Component& component) {
    const Renderer* renderer = component.sceneObject->Get<Renderer>();
    return renderer ? renderer->SharedMaterial() : nullptr;
}

void ScrollTexture(Material& material, std::string_view texture, Vector2 speed, Vector2& offset) {
    Water::ScrollUV(speed, offset);
    material.SetTextureOffset(texture, offset);
}

}  // namespace

void NormalRendererColorAdjustor::OnCreated() {
    SetColorParamName(DEFAULT_COLOR_NAME);
    Excute();
}

void NormalRendererColorAdjustor::Excute() {
    if (renderer.empty()) std::ranges::copy(sceneObject->AllBelow<Renderer>(), std::back_inserter(renderer));
}

void NormalRendererColorAdjustor::SetColor(Colour colour) {
    if (renderer.empty() || colour == _color) return;
    _color = colour;
    for (const Renderer* tinted : renderer) {
        if (Material* material = tinted ? tinted->SharedMaterial() : nullptr) material->values.Set(colorNameId, colour);
    }
}

Ref<engine::Tween> NormalRendererColorAdjustor::DOColor(Colour endValue, float duration) {
    const Weak<NormalRendererColorAdjustor> self(this);
    const auto get = [self] { return self->GetColor(); };
    const auto set = [self](Colour colour) { self->SetColor(colour); };
    return engine::Tween::To(get, set, endValue, duration)->Target(this);
}

void BatchRendererScriptableAdjustColor::ChangeColor(Colour color) const {
    static const int tint = Shader::PropertyId("_TintColor");
    static engine::Properties block;
    block.Set(tint, color);
    for (Renderer* renderer : renderers) {
        if (renderer) renderer->SetProperties(block);
    }
}

void ModelMaterialReplaceComponent::ExchangeMaterial(bool useReplacement) {
    if (std::exchange(_inReplacement, useReplacement) == useReplacement) return;
    for (ModelRendererGroup& group : renderers) {
        if (group.renderer) std::swap(group.renderer->sharedMaterials, group.replaceMaterials);
    }
}

void MaterialFloatParamDriver::OnStarted() {
    _material = SharedMaterialBeside(*this);
    if (duration == 0) duration = 1;
}

void MaterialFloatParamDriver::OnAfterFrame() {
    const int id = Shader::PropertyId(paramName);
    if (!_material || !_material->Has(id)) return;
    _currentTime += engine::Clamp(engine::Clock::SmoothDelta(), 0, 0.0333f);
    _material->values.Set(id, engine::Lerp(startVal, endVal, _currentTime < duration ? _currentTime / duration : 1));
}

void MaterialLOD::OnBeforeDraw(engine::Camera&) {
    if (!_camera) _camera = engine::Camera::Main();  // not at its creation: a camera of the same scene isn't on by then
    if (!meshRenderer || !_camera || lodDistances.empty() || lodMaterials.size() != lodDistances.size() + 1) return;
    const float squared = (transform->Position() - _camera->transform->Position()).SquaredLength();
    const auto limit = std::ranges::find_if(lodDistances, [squared](float reach) { return squared < reach * reach; });
    meshRenderer->SetSharedMaterial(lodMaterials[limit - lodDistances.begin()]);
}

void Wave::OnFrame() {
    if (Material* material = SharedMaterialBeside(*this))
        ScrollTexture(*material, "_MainTex", albedoSpeed, albedoOffset);
}

void Water::ScrollUV(Vector2 speed, Vector2& uv) {
    uv += speed * engine::Clock::Delta();
    uv = {std::fmod(uv.x, 1.0f), std::fmod(uv.y, 1.0f)};
}

void Water::OnFrame() {
    Material* material = SharedMaterialBeside(*this);
    if (!material) return;
    ScrollTexture(*material, "_MainTex", albedoSpeed, albedoOffset);
    ScrollTexture(*material, "_WaveTex", wavesSpeed, wavesOffset);
    ScrollTexture(*material, "_FoamTex", foamSpeed, foamOffset);
}

void SpriteTwinkleComponent::OnStarted() {
    render->TweenColour(endColor, 1)->Loops(-1, true);
}

void ETC1InfoSetter::OnStarted() {
    const Material& split = *etc->etcMat;
    const auto alpha = split.values.Get<engine::Texture*>(Shader::PropertyId("_AlphaTex"));
    mpb.Set(Shader::PropertyId(mainTexName), Weak(split.MainTexture()));
    mpb.Set(Shader::PropertyId(mainTexTilingOffsetName), tilingOffset);
    mpb.Set(Shader::PropertyId(alphaTexName), Weak(alpha));
}

}  // namespace game
