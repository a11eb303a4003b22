/*
 * Gives roads, farms and covers what sets them apart from a plain building. Roads take their
 * picture from a table by style and carry a marker for building or tearing down. Farms refresh
 * their asset after a move. Covers answer selection and deselection with a short pop in scale, and
 * trees among them shake while they are cleared.
 */
#include "city/buildings/LandEntities.h"

#include "city/areas/UnlockLandVO.h"
#include "city/grid/CityConst.h"
#include "engine/tween/TransformTween.h"

namespace game {

// ---- Roads

CityRoadEntity::CityRoadEntity() {
    set_name("RoadEntity");
    _zMoveAnim = false;
}

CityRoadEntity::CityRoadEntity(const std::string& assetPath, int width, int x, int y, int cityX, int cityY,
                               Transform* parent)
    : DefaultBuildingEntity(assetPath, width, x, y, cityX, cityY, parent) {
    set_name("NewBuildingRoad");
    _zMoveAnim = false;
}

Ref<CityRoadEntity> CityRoadEntity::Make(const std::string& assetPath, int width, int x, int y, int cityX, int cityY,
                                         Transform* parent) {
    return MakeRef<CityRoadEntity>(assetPath, width, x, y, cityX, cityY, parent);
}

void CityRoadEntity::set_assetStyle(uint8_t style) {
    // A style past the end of the table is ignored and the old one stays; with 4 assets the styles
    // 0 to 3 would pass and 4 would not.
    if (style >= CityConst::ROAD_ASSETS.size()) return;
    DefaultBuildingEntity::set_assetStyle(style);
    RefreshComponent(MapEntityComponentType::BUILDING_SPRITE_COMP, CityConst::ROAD_ASSETS[style]);
}

void CityRoadEntity::ShowRoadBuildMarker(bool useGreen) {
    if (!sceneObject) return;
    // Made on first use and kept, so switching between green and the other marker only loads
    // another picture.
    if (!_marker) _marker = CityGridObjectAsyncTemplate::Make(transform, {}, true, true, true, nullptr);
    // A reference of its own keeps the marker alive through these calls, even if the road is
    // recycled meanwhile and clears the field.
    const Ref<CityGridObjectAsyncTemplate> marker = _marker;
    marker->Load(std::string(useGreen ? ROAD_BUILD_MARKER_PATH : ROAD_DESTRUCT_MARKER_PATH));
    // Ends the effect of an earlier call, so that two never run on one marker.
    marker->StopSelectEffect();
    marker->PlaySelectedEffect(0.5f);
}

void CityRoadEntity::HideRoadBuildMarker() {
    if (!_marker) return;
    _marker->StopSelectEffect();
    // The marker object itself stays for the next showing, until the road is recycled.
    Ref(_marker)->Load({});
}

void CityRoadEntity::OnRecycle() {
    // The field is emptied before the marker is disposed, so nothing can reach a disposed one
    // through the road.
    if (const auto marker = std::exchange(_marker, nullptr)) marker->Dispose();
    DefaultBuildingEntity::OnRecycle();
}

// ---- Farms

CityFarmEntity::CityFarmEntity(const std::string& assetPath, int width, int x, int y, int cityX, int cityY,
                               Transform* parent)
    : DefaultBuildingEntity(assetPath, width, x, y, cityX, cityY, parent) {
    set_name("NewBuildingFarm");
}

Ref<CityFarmEntity> CityFarmEntity::Make(const std::string& assetPath, int width, int x, int y, int cityX, int cityY,
                                         Transform* parent) {
    return MakeRef<CityFarmEntity>(assetPath, width, x, y, cityX, cityY, parent);
}

void CityFarmEntity::DoOnMoveConfirm() {
    DefaultBuildingEntity::DoOnMoveConfirm();
    // A farm at level 0 keeps its asset as it is.
    if (content && content->level > 0) RefreshLandAsset();
}

// ---- Covers

void DefaultCoverEntity::OnSelect() {
    // Both sequences drive the same scale, so the opposite one is stopped before a new pop begins.
    Kill(_deselectSeq);
    Pop(_selectSequence);
    Pulse();
}

void DefaultCoverEntity::OnDeSelect() {
    Kill(_selectSequence);
    Pop(_deselectSeq);
    StopPulse();
}

void DefaultCoverEntity::ResetSelect() {
    // The deselection's pop must end as well, or it would go on changing the scale after the
    // reset.
    Kill(_deselectSeq);
    AbstractBuildingEntity::ResetSelect();
}

void DefaultCoverEntity::Pop(Ref<engine::Sequence>& sequence) const {
    if (!sceneObject) return;
    // Grows to 1.1 in 0.12 s and returns to 1 in 0.03 s, one after the other, so a pop takes 0.15
    // s and ends at normal size.
    Restart(sequence)
        .Append(engine::TransformTween::Scale(*transform, Vector3::One() * 1.1f, 0.12f)->Ease(engine::EaseKind::InSine))
        ->Append(engine::TransformTween::Scale(*transform, Vector3::One(), 0.03f)->Ease(engine::EaseKind::OutSine));
}

void DefaultCoverEntity::PlayAnim(int animID) {
    if (animID == EntityAnimConst::TREE_STOP_SHAKING) StopShake();
    if (animID == EntityAnimConst::TREE_SHAKE) DoShake();
}

void DefaultCoverEntity::DoShake() const {
    // Needs both a tree and a clearing in progress; other covers, and trees left alone, ignore the
    // request.
    const bool isFelled = content && content->eventType == static_cast<int>(EventtableMeta::Type::Tree) &&
                          content->cleanLandState == CoverCleanState::CLEANING;
    if (isFelled && MainComponent()) MainComponent()->PlayShake(0.3f, {0.0005f, 0.0005f, 0});
}

void DefaultCoverEntity::StopShake() const {
    // Asks for no state, unlike the start, so a shake can be stopped after the clearing has ended.
    if (MainComponent()) MainComponent()->StopShake();
}

}  // namespace game
