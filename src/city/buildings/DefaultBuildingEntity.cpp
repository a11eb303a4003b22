/*
 * Adds to the abstract building a hop on selection, a text bubble that hides meanwhile, and an
 * upgrade marker that hangs on the model. Model and marker arrive independently, so binding, land
 * changes and camera updates all call DelayRefresh, which checks what is there and either waits,
 * reloads the marker or hangs it. HangUpgradeMarker looks everything up afresh and does nothing if
 * a part is still absent, so it may be called at any time. Both waits use one timer handle, which
 * recycling cancels.
 */
#include "city/buildings/DefaultBuildingEntity.h"

#include "city/components/BaseInnerCityComponent.h"
#include "engine/core/Log.h"
#include "engine/tween/TransformTween.h"

namespace game::ZIV::Game::Map::City {
namespace {

BaseInnerCityComponent* UpgradeMarkerOf(const LodEntity& level) {
    // The cast also turns a level without a marker, or one of another class, into null.
    return dynamic_cast<BaseInnerCityComponent*>(level.GetComponent(MapEntityComponentType::BUILDING_UPGRADE_MARKER));
}

}  // namespace

DefaultBuildingEntity::DefaultBuildingEntity(const std::string& assetPath, int width, int x, int y, int cityX,
                                             int cityY, Transform* parent)
    : AbstractBuildingEntity(assetPath, width, x, y, cityX, cityY, parent) {
    set_name("DefaultBuildingEntity_M");
    engine::Log::Info(fmt::format("DefaultBuildingEntity type={} assetPath={}", type, assetPath));
}

Ref<DefaultBuildingEntity> DefaultBuildingEntity::Make(const std::string& assetPath, int width, int x, int y, int cityX,
                                                       int cityY, Transform* parent) {
    return MakeRef<DefaultBuildingEntity>(assetPath, width, x, y, cityX, cityY, parent);
}

void DefaultBuildingEntity::OnReinitialize(MapDisplayData& record) {
    AbstractBuildingEntity::OnReinitialize(record);
    // Just bound, so a marker without its object is not reloaded yet.
    DelayRefresh(true);
}

void DefaultBuildingEntity::OnLandFieldChanged(const std::string& field) {
    AbstractBuildingEntity::OnLandFieldChanged(field);
    DelayRefresh(false);
}

void DefaultBuildingEntity::OnUpdateCameraDistance(float distance, int lod) {
    AbstractBuildingEntity::OnUpdateCameraDistance(distance, lod);
    DelayRefresh(false);
}

void DefaultBuildingEntity::OnRecycle() {
    AbstractBuildingEntity::OnRecycle();
    // The timers' callbacks hold a bare pointer to this building, so none may run on after the
    // recycling.
    _markerWait.Cancel();
}

// ---- Selection

void DefaultBuildingEntity::OnSelect() {
    engine::Log::Info(fmt::format("DefaultBuildingEntity onselect type={}", type));
    if (sceneObject && _zMoveAnim) {
        const auto moveTo = [&](float z, float seconds, engine::EaseKind ease) {
            return engine::TransformTween::MoveLocalAxis(*transform, engine::Axis::Z, z, seconds)->Ease(ease);
        };
        const float ground = position().z;
        // The fall is inserted at the moment when the rise ends, so the two moves of the same axis
        // follow each other without overlap.
        Restart(_selectSequence)
            .Insert(0, moveTo(ground + 0.0008f, _upDuration, engine::EaseKind::InSine))
            ->Insert(_upDuration, moveTo(ground, _downDuration, engine::EaseKind::OutSine));
    }
    Pulse();
    UpdateTextBubbleVisiblity(false);
}

void DefaultBuildingEntity::OnDeSelect() {
    AbstractBuildingEntity::OnDeSelect();
    UpdateTextBubbleVisiblity(true);
}

void DefaultBuildingEntity::UpdateTextBubbleVisiblity(bool visible) {
    // The bubble is switched through the land's own flag and its component is then refreshed to
    // take it up. Lands without a group are left as they are.
    if (!content || content->groupId.empty()) return;
    content->attachUIEnabled = visible;
    RefreshComponent(MapEntityComponentType::BUILDING_BUBBLE, {});
}

// ---- The upgrade marker

EntityComponentView* DefaultBuildingEntity::CurrentBuildUpgradeMarkerView() {
    // Without a marker component the view seen last is kept and returned.
    if (const BaseInnerCityComponent* marker = UpgradeMarkerOf(*_lodEntity)) _markerView = marker->view;
    return _markerView.Get();
}

Transform* DefaultBuildingEntity::UpgradeFollow() const {
    const BuildingSpriteComponent* picture = MainComponent();
    const SceneObject* model = picture ? picture->CurrentSceneObject() : nullptr;
    return model ? model->transform->Find("[UpgradeFollow]") : nullptr;
}

// Waits for the model. A marker that went with the last model is loaded again.
void DefaultBuildingEntity::DelayRefresh(bool first, int waits) {
    if (!HasBuildingModel(type) || !MainComponent()) return;
    if (!MainComponent()->CurrentSceneObject()) {
        // Looks again up to five times, 0.1 s apart: waits runs from 0 to 5, and at 5 it gives up
        // after about half a second. A later land change or camera update starts a new count.
        if (waits < 5) engine::Timer::Schedule(_markerWait, 0.1f, [=, this] { DelayRefresh(first, waits + 1); });
        return;
    }
    const Transform* follow = UpgradeFollow();
    // A child means that a marker already hangs there, so the frequent calls from the camera end
    // here.
    if (!follow || !follow->Children().empty()) return;

    const EntityComponentView* view = CurrentBuildUpgradeMarkerView();
    // Only a known view that has lost its object goes on to the reload below.
    if (!view || view->sceneObject() || first) return HangUpgradeMarker();
    // Gives the reloaded marker 0.2 s to appear. If it takes longer, the hanging does nothing, and
    // the next refresh finds the place still empty and tries again.
    engine::Timer::Schedule(_markerWait, 0.2f, [this] { HangUpgradeMarker(); });
    if (const Ref<BaseInnerCityComponent> marker{UpgradeMarkerOf(*_lodEntity)}) marker->OnReinitialize(*_lodEntity);
}

void DefaultBuildingEntity::HangUpgradeMarker() {
    const EntityComponentView* view = CurrentBuildUpgradeMarkerView();
    // Weak, because the marker may vanish while it is being moved; hence the second test before it
    // is hidden.
    const Weak<SceneObject> marker = view ? view->sceneObject() : nullptr;
    Transform* follow = UpgradeFollow();
    if (!marker || !follow || !content) return;
    const bool isBuilt = content->level >= 1;
    marker->transform->SetLocalPosition({});
    marker->transform->SetLocalScale(Vector3::One());
    marker->transform->SetParent(follow, engine::Keep::LocalPose);
    // At level 0 the building isn't built yet, so its marker hangs there unseen.
    if (marker && !isBuilt) marker->SetActive(false);
}

}  // namespace game::ZIV::Game::Map::City
