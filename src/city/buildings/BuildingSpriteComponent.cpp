#include "city/buildings/BuildingSpriteComponent.h"

#include "city/buildings/AbstractBuildingEntity.h"
#include "city/editing/CityGridObjectAsyncTemplate.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "engine/tween/TransformTween.h"
#include "foundation/helpers/ExtraMethods.h"
#include "foundation/scene/ShaderValue.h"
#include "map/framework/MapLayers.h"
#include "map/framework/camera/CameraManager.h"
#include "resources/ResourceFacade.h"

namespace game {

Ref<BuildingSpriteComponent> BuildingSpriteComponent::Make(IBldSpriteCtxFactory& factory) {
    return MakeRef<BuildingSpriteComponent>(factory);
}

void BuildingSpriteComponent::set_data(const Value& value) {
    if (auto* display = value.If<MapDisplayData>()) {
        _context = _contextFac->Create(*display);
    } else if (const auto* sprite = value.If<std::string>()) {
        _context = _contextFac->Create(*sprite, {});
    } else if (const auto* names = value.If<engine::List>()) {
        if (names->items.size() < 2) throw std::invalid_argument("a building needs a sprite's and a template's name");
        const auto text = [](const Value& name) { return name.IsNone() ? std::string() : name.As<std::string>(); };
        _context = _contextFac->Create(text(names->items[0]), text(names->items[1]));
    }
}

void BuildingSpriteComponent::OnAdd(LodEntity& level) {
    _parent = level.sceneObject->transform;
}

void BuildingSpriteComponent::OnReinitialize(LodEntity& level) {
    const auto* building = dynamic_cast<const AbstractBuildingEntity*>(level.parent.Get());
    if (!building || !building->content) return;
    _land = building->content;
    _landChanges = _land->onFieldChanged.Add([this](const std::string& field) {
        if (field == MapLandVOField::ON_AREA_STATE_CHANGED) CheckSpriteFogStyle();
    });
}

void BuildingSpriteComponent::OnAppear() {
    const Ref<BuildingSpriteComponent> self(this);
    DoRefresh();
    if (std::exchange(_isVisible, true)) return;
    SetSceneObjectVisible(true);
    CheckSpriteFogStyle();
}

void BuildingSpriteComponent::OnDisappear() {
    if (!std::exchange(_isVisible, false)) return;
    SetSceneObjectVisible(false);
    _fog.Hide();
}

void BuildingSpriteComponent::OnRecycle(LodEntity&) {
    _isVisible = false;
    StopSelectEffect();
    SetOutline(false);
    UnloadObjects();
    _context = nullptr;
    _contextFac->Dispose();
    _landChanges.End();
    _land = nullptr;
}

void BuildingSpriteComponent::SetSceneObjectVisible(bool visible) const {
    if (!_sceneObject) return;
    if (_useTemplate) return _sceneObject->SetActive(visible);
    _sceneObject->layer = visible ? Layers::DEFAULT : Layers::DONT_SHOW;
}

// ---- Loading

// A template's context stays dirty: only so do changes of its sprite and outline arrive.
void BuildingSpriteComponent::DoRefresh() {
    const Ref<BldSpriteAssetContext> context = _context;
    if (!context || !context->isDirty()) return;
    if (context->isTplPathDirty || (_useTemplate && context->templateName().empty())) {
        UnloadObjects();
        _useTemplate = !context->templateName().empty();
        if (_useTemplate) RequestTemplate(context->templateName());
    }
    if (_useTemplate) return;
    ShowSprite();
    RefreshSprite(context->spriteName(), context->fallBackPath, context->addOutLine());
    context->ResetDirty();
}

void BuildingSpriteComponent::ShowSprite() {
    if (!_sceneObject) _sceneObject = SceneObjectPool::instance().Get();
    _sceneObject->name = "spriteRender";
    renderTrans = _sceneObject->transform;
    renderTrans->SetParent(_parent, engine::Keep::LocalPose);
    _sceneObject->SetActive(true);
    SetSceneObjectVisible(_isVisible);
    renderer = _sceneObject->Get<engine::SpriteRenderer>();
    if (!renderer) renderer = _sceneObject->Add<engine::SpriteRenderer>();
    renderer->SetEnabled(true);
}

void BuildingSpriteComponent::RequestTemplate(const std::string& path) {
    const auto download = ResourceFacade::MainProjectDownloadMergeResGroupsWithUIArray;
    if (!download) throw std::logic_error("no script has set MainProjectDownloadMergeResGroupsWithUIArray");

    const std::string group = "C_" + path.substr(path.rfind('/') + 1);
    _download = MakeRef<Object>();
    const auto finished = [this, wanted = Weak<Object>(_download), path, group](auto, auto, const Value& done) {
        if (!wanted || done != Value(group)) return;
        _download = nullptr;
        _instance.Request(path, [this](SceneObject* instance) {
            if (instance) OnResourceCompleted(*instance);
        });
    };
    download({group}, {}, finished, false);
}

void BuildingSpriteComponent::OnResourceCompleted(SceneObject& instance) {
    const Ref<BuildingSpriteComponent> self(this);
    _sceneObject = &instance;
    renderTrans = instance.transform->Find("[Model]");
    renderer = renderTrans ? renderTrans->sceneObject->Get<engine::SpriteRenderer>() : nullptr;
    ExtraMethods::Reset(*instance.transform);
    instance.transform->SetParent(_parent, engine::Keep::LocalPose);
    SetSceneObjectVisible(_isVisible);
    if (_context) RefreshSprite(_context->spriteName(), _context->fallBackPath, _context->addOutLine());
}

void BuildingSpriteComponent::UnloadObjects() {
    _download = nullptr;
    _fog.Unload();
    const Weak<SceneObject> shown = std::exchange(_sceneObject, nullptr);
    if (_useTemplate) {
        engine::World::DestroyNow(shown);
    } else if (shown) {
        StopShake();
        engine::World::DestroyNow(renderer);
        shown->layer = Layers::DEFAULT;
        SceneObjectPool::instance().Recycle(shown);
    }
    _instance.End();
    renderTrans = nullptr;
}

// ---- The look

void BuildingSpriteComponent::RefreshSprite(const std::string& spriteName, const std::string& fallbackName,
                                            bool outlined) {
    if (!renderer) return;
    const CitySpriteSetter* pack = CitySpriteSetter::instance.Get();
    spriteInfo = pack ? pack->GetSprite(spriteName, fallbackName) : nullptr;
    if (!spriteInfo || !spriteInfo->sprite) engine::Log::Warning("[CityBuidling]Sprinte is missing:" + spriteName);
    if (!spriteInfo) {
        renderer->sceneObject->name = "[" + spriteName + "]";
        return;
    }

    if (!_useTemplate) Dress(*spriteInfo);
    CheckSpriteFogStyle();
    SetOutline(outlined);
    SetRendererRGB(_colour);
}

void BuildingSpriteComponent::Dress(const SingleSpriteInfo& look) {
    renderer->SetSprite(look.sprite);
    renderer->SetSharedMaterial(look.mat);
    renderer->sortingOrder = SortOrder;
    renderer->flipX = look.flipX;
    renderTrans->SetLocalRotation(look.rotation);
    const bool fitsTiles = std::exchange(_scaleWaits, false) && look.sprite;
    renderTrans->SetLocalScale(
        fitsTiles ? CityGridObjectAsyncTemplate::FootprintScale(*look.sprite, _size, look.savePivoit.x) : look.scale);
    if (!look.sprite) return;

    // The sprite's pivot may have been moved since the pack was made, which counts 100 pixels to a unit.
    const Vector2 moved = (look.sprite->PivotPixels() - look.savePivoit) * 0.01f;
    renderTrans->SetLocalPosition(look.pos);
    renderTrans->SetPosition(renderTrans->ToWorld({-moved.x, moved.y, 0}));
}

void BuildingSpriteComponent::set_size(int tiles) {
    _size = tiles;
    if (!_context || _context->spriteName() != ColorName) return;
    const engine::Sprite* plate = renderer ? renderer->GetSprite() : nullptr;
    _scaleWaits = !plate;
    if (plate) renderTrans->SetLocalScale(CityGridObjectAsyncTemplate::FootprintScale(*plate, tiles));
}

void BuildingSpriteComponent::SetOutline(bool outlined) {
    if (!outlined) _outLineMat = nullptr;
    if (!outlined || !renderer || (!_outLineMat && !renderer->SharedMaterial())) return;
    if (!_outLineMat) _outLineMat = MakeRef<engine::Material>(*renderer->SharedMaterial());
    _outLineMat->SetKeyword("OUTLINE_ON", true);
    _outLineMat->SetFloat("_OutlineWidth", 5);
    renderer->SetSharedMaterial(_outLineMat.Get());
}

void BuildingSpriteComponent::set_rgb(Colour colour) {
    _colour = colour;
    SetRendererRGB(colour);
}

void BuildingSpriteComponent::SetRendererRGB(Colour colour) const {
    SetShaderValue(renderer, "_Color", colour.WithAlpha(_shininess));
}

void BuildingSpriteComponent::RendererShininessSetter(float shininess) {
    _shininess = shininess;
    SetRendererRGB(_colour);
}

void BuildingSpriteComponent::PlaySelectedEffect(float alpha, int loops) {
    if (_pulse) return;
    _pulse = engine::Tween::FromTo(_shininess, alpha, 0.5f, [self = Weak(this)](float value) {
        if (self) self->RendererShininessSetter(value);
    });
    _pulse->Loops(loops, true)->Reusable();
}

void BuildingSpriteComponent::StopSelectEffect() {
    if (_pulse) _pulse->Rewind();
    Kill(_pulse);
}

void BuildingSpriteComponent::PlayShake(float duration, Vector3 strength) const {
    if (renderTrans) engine::TransformTween::ShakePosition(*renderTrans, duration, strength, 30);
}

// ---- Fog

bool BuildingSpriteComponent::ShowFogStyle() const {
    const bool hasMask = spriteInfo && (spriteInfo->fogTilling != Vector2() || spriteInfo->fogOffset != Vector2());
    return hasMask && CameraManager::instance().GetCurrentLod() < 1 && IsInUnLockFog();
}

void BuildingSpriteComponent::CheckSpriteFogStyle() {
    if (!renderer) return;
    if (!_isVisible || !ShowFogStyle()) return _fog.Hide();
    _fog.Show(*renderer, *spriteInfo);
    SetSepecialValue();
}

}  // namespace game
