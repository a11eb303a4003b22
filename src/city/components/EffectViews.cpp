#include "city/components/EffectViews.h"

#include "city/areas/UnlockLandVO.h"
#include "city/grid/CityConst.h"
#include "city/grid/LocalProjectAssetPath.h"
#include "engine/scene/World.h"
#include "foundation/helpers/ExtraMethods.h"

namespace game {

Transform* EntityRootView::GetViewRoot() {
    return _lodEntity && _lodEntity->parent ? _lodEntity->parent->transform.Get() : nullptr;
}

void CommonEntityEffectView::Refresh() {
    if (sceneObject()) ExtraMethods::Reset(*sceneObject()->transform);
}

// ---- Effects that end by themselves

void EntityPlayOnceEffectView::Set(std::string effctPath, float scale, float autoDisposeDelay, Vector3 localPos) {
    _assetPath = std::move(effctPath);
    _scale = scale;
    _disposeDelay = autoDisposeDelay;
    _localPos = localPos;
}

void EntityPlayOnceEffectView::OnAppear() {
    Transform* entity = GetViewRoot();
    if (!entity) return;
    if (!_effectTemplate) _effectTemplate = MakeRef<LocalAsyncTemplate>(entity, "", true, true, true);
    engine::Timer::Schedule(_disposal, _disposeDelay, [this] { RemoveEffect(); });

    const Ref<LocalAsyncTemplate> effect = _effectTemplate;
    effect->set_path(_assetPath);
    effect->set_position(_localPos);
    effect->set_scale(Vector3::One() * _scale);
    effect->set_visible(false);  // so that one which is there already starts again
    effect->set_visible(true);
}

void EntityPlayOnceEffectView::RemoveEffect() {
    _disposal.Cancel();
    if (const auto effect = std::exchange(_effectTemplate, nullptr)) effect->Dispose();
}

void BuildingUpgradeEffectView::OnDataChange() {
    using Effects = LocalProjectAssetPath::Effects;
    const auto* land = dynamic_cast<const MapLandVO*>(_data.Get());
    if (!land) return;
    if (land->groupId == CityConst::BuildingGroup::DefenseCenter) return Choose(Effects::DOOR_UPGRADE_EFFECT, 1);
    Choose(Effects::UPGRADE_EFFECT_PATH, CityConst::CityTileRealWidth() * land->gridSize() * 10);
}

// ---- An area's events

void UnlockInitialEventsView::Refresh() {
    if (!_viewRoot) return;
    const auto* area = dynamic_cast<const UnlockLandVO*>(_data.Get());
    if (!area) throw std::logic_error("the view of an area's events has no area");

    std::vector<Ref<UnlockAreaEventData>> events = area->unlockEvents;
    while (eventProceccers.size() < events.size()) eventProceccers.push_back(MakeRef<UnlockAreaEventProcesser>());
    const auto models = eventProceccers;
    events.resize(models.size());
    for (size_t i = 0; i < models.size(); ++i) models[i]->RefreshEventTemplate(events[i].Get(), _viewRoot);
}

void UnlockInitialEventsView::BeforeViewDispose() {
    for (const auto& model : std::exchange(eventProceccers, {})) model->RemoveModelTemplates();
}

// ---- The scaffold

void BuildingScaffoldView::Replace(SceneObject& viewObj) {
    EntityRootView::Replace(viewObj);
    colorAdjustor = Part<NormalRendererColorAdjustor>("colorAdjustor", 0);
    lodRoot = Part<SceneObject>("lodRoot", 1);
    animator = Part<engine::Animator>("animator", 2);
    smokeEffect = Part<SceneObject>("smokeEffect", 3);
    ScaffObject = &viewObj;
    _risingStarted = _descentStarted = false;
    if (lodRoot && _lastLod > 0) lodRoot->SetActive(false);  // the level was told while the object was loading
    _lastLod = -1;
}

void BuildingScaffoldView::OnLoadComplete() {
    if (_risingStarted) Play(true);
}

void BuildingScaffoldView::OnAppear() {
    EntityRootView::OnAppear();
    StartRising();
}

void BuildingScaffoldView::StartRising() {
    _descentStarted = false;
    _removal.Cancel();
    if (!std::exchange(_risingStarted, true)) Play(true);
}

void BuildingScaffoldView::StartDescent() {
    _risingStarted = false;
    if (std::exchange(_descentStarted, true)) return;
    Play(false);
    if (!animator) return;
    engine::Timer::Schedule(_removal, 1, [this] {
        const Ref<BuildingScaffoldView> self(this);
        SetShown(false);
        engine::World::DestroyNow(ScaffObject);
    });
}

void BuildingScaffoldView::Play(bool rising) {
    if (animator) {
        animator->ResetTrigger(rising ? "isDescending" : "isRising");
        return animator->SetTrigger(rising ? "isRising" : "isDescending");
    }
    if (colorAdjustor) {
        engine::Tween::KillTarget(colorAdjustor);
        colorAdjustor->SetColor(rising ? Colour::Clear() : Colour::White());
        colorAdjustor->DOColor(rising ? Colour::White() : Colour::Clear(), 1);
    }
    SetShown(rising);
}

void BuildingScaffoldView::SetShown(bool shown) const {
    if (smokeEffect) smokeEffect->SetActive(shown);
    if (ScaffObject) ScaffObject->SetActive(shown);
}

void BuildingScaffoldView::OnUpdateCameraDistance(LodEntity&, float, int lod) {
    if (std::exchange(_lastLod, lod) != lod && lodRoot) lodRoot->SetActive(lod == 0);
}

}  // namespace game
