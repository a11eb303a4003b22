#include "city/fog/FogObjects.h"

#include "city/areas/UnlockLandVO.h"
#include "city/grid/CityConst.h"
#include "city/grid/LocalProjectAssetPath.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "foundation/scene/ShaderValue.h"
#include "map/framework/pools/SceneObjectPool.h"
#include "resources/ResourceFacade.h"

namespace game {

void IFogObject::TakePose() const {
    if (!config || !_sceneObject) return;
    const Ref<FogConfigVO> pose = config;
    const Weak<Transform> transform = _sceneObject->transform;
    transform->SetLocalRotation(pose->localRotation());
    transform->SetLocalPosition(pose->localPosition);
    transform->SetLocalScale(pose->localScale);
    transform->SetParent(pose->parent, engine::Keep::LocalPose);
}

void AbstractFogObject::Load() {
    if (!_sceneObject) _sceneObject = SceneObjectPool::instance().Get();
    _type = _look.type;
    _sceneObject->name = _look.name;
    if (!_look.material) return _sceneObject->SetActive(false);

    _sceneObject->layer = FogLayer(_type == FogObjectType::SingleBorder);
    if (!_meshHolder) _meshHolder = _sceneObject->Add<engine::MeshHolder>();
    if (!_renderer) _renderer = _sceneObject->Add<engine::MeshRenderer>();
    _renderer->castsShadows = _renderer->receivesShadows = false;
    _renderer->SetSharedMaterial(CityFogOfWarManager::instance().GetFogSharedMaterialByType(*_look.material));
    if (_type != FogObjectType::SingleBorder) ShowMesh(FogMeshType::MainMesh);
    if (_type == FogObjectType::FullAndOpaque) RefreshUnlockMark();
}

void AbstractFogObject::ApplayObjectParams() {
    TakePose();
    if (config && _type == FogObjectType::SingleBorder) ShowMesh(FogMeshType(config->borderStyle + 1));
}

void AbstractFogObject::ShowMesh(FogMeshType mesh) const {
    if (_meshHolder) _meshHolder->mesh = CityFogOfWarManager::instance().GetFogSharedMeshByType(mesh);
}

void AbstractFogObject::UnLoad() {
    StopFading();
    _type = FogObjectType::Invalid;
    engine::World::DestroyNow(_meshHolder);
    engine::World::DestroyNow(_renderer);
    if (const auto object = std::exchange(_sceneObject, nullptr)) {
        object->layer = 0;
        SceneObjectPool::instance().Recycle(object);
    }
}

void AbstractFogObject::Appear() {
    if (!_sceneObject) return;
    if (_look.material) _sceneObject->layer = FogLayer(true);
    _sceneObject->SetActive(true);
}

void AbstractFogObject::Disappear() {
    if (!_sceneObject) return;
    if (!_look.material) return _sceneObject->SetActive(false);
    _sceneObject->layer = FogLayer(false);
}

void AbstractFogObject::FadeIn() {
    if (!_look.material) return;
    StopFading();
    const Ref<AbstractFogObject> self(this);
    _appearing = engine::Tween::FromTo(_currAlpha, 1.0f, 0, [self](float alpha) { self->AlphaSetter(alpha); });
    if (_type == FogObjectType::FullAndOpaque) return Appear();
    _appearing->OnComplete([self] { self->Appear(); });
}

void AbstractFogObject::FadeOut() {
    if (!_look.material) return;
    StopFading();
    _currAlpha = CityConst::fogAlpha;
    Disappear();
}

void AbstractFogObject::StopFading() {
    if (const auto tween = std::exchange(_appearing, nullptr)) tween->Kill();
}

void AbstractFogObject::AlphaSetter(float alpha) {
    _currAlpha = alpha;
    if (!_renderer) return engine::Log::Error(fmt::format("_tweenColor _tweenColor :: {}", alpha));
    SetShaderValue(_renderer, "_Color", Colour::White().WithAlpha(alpha));
}

void AbstractFogObject::RefreshUnlockMark() {
    const uint64_t lifted = UnlockLandVO::unlockAreaFlag;
    if (std::exchange(_lastFlag, lifted) == lifted) return;
    std::array<float, 64> states;
    for (size_t area = 0; area < states.size(); ++area) states[area] = lifted >> area & 1;
    engine::Shader::globals.SetFloats(engine::Shader::PropertyId("_mapStates"), states);
}

void RevealDisplayFog::ApplayObjectParams() {
    AbstractFogObject::ApplayObjectParams();
    if (!config) return;
    _animDuration = config->revealDuration;
    SetShaderValue(_renderer, "_TillingOffset", config->tiling);
}

void RevealDisplayFog::PlayAnim(int animId) {
    if (animId == 0) {
        StopRevealing();
        return SetProgress(1);
    }
    if (animId != -1 || _progress > 0.0001f) return;
    StopRevealing();
    _revealTween = engine::Tween::FromTo(_progress, 1.0f, _animDuration,
                                         [self = Ref(this)](float progress) { self->SetProgress(progress); });
}

void RevealDisplayFog::UnLoad() {
    StopRevealing();
    _progress = 0;
    AbstractFogObject::UnLoad();
}

void RevealDisplayFog::SetProgress(float progress) {
    _progress = progress;
    SetShaderValue(_renderer, "_revealProgress", progress);
}

void RevealDisplayFog::StopRevealing() {
    if (const auto tween = std::exchange(_revealTween, nullptr)) tween->Kill();
}

void AreaRevealingFogObject::Load() {
    if (_sceneObject) return;
    _sceneObject = ResourceFacade::instance().LoadTemplate(LocalProjectAssetPath::Templates::FOG_OF_WAR_REVEAL);
    if (!_sceneObject) return;
    _sceneObject->layer = FogLayer(true);
    _renderer = _sceneObject->Get<engine::Renderer>();
    Disappear();
}

void AreaRevealingFogObject::ApplayObjectParams() {
    TakePose();
    if (config) SetShaderValue(_renderer, "_TillingOffset", config->tiling);
}

void AreaRevealingFogObject::FadeOut() {
    engine::Timer::Schedule(_disposal, 0.25f, [self = Ref(this)] { self->UnLoad(); });
    if (_sceneObject) _sceneObject->SetActive(true);
}

void AreaRevealingFogObject::Disappear() {
    if (_sceneObject) _sceneObject->SetActive(false);
}

void AreaRevealingFogObject::UnLoad() {
    _disposal.Cancel();
    _type = FogObjectType::Invalid;
    if (const auto instance = std::exchange(_sceneObject, nullptr)) ResourceFacade::instance().Unload(instance);
}

}  // namespace game
