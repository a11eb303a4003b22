/*
 * Binds the city hall to its land and scales it with the camera, so that it stays readable from
 * outside the city. An extra transform, the scale root, is put between the entity and its level,
 * and growth touches that root alone. Binding, moving and outside callers all end in
 * UpdateViewDistance, which sorts the picture, picks the shadow profile and then grows or resets
 * the root. Recycling takes the hall off the shared list of scaling cities but keeps the root,
 * which goes back to its pool on Dispose.
 */
#include "city/buildings/CityHallEntity.h"

#include "city/grid/CityUtils.h"
#include "foundation/helpers/ExtraMethods.h"
#include "map/framework/camera/CameraManager.h"
#include "map/units/render/GlobalShadow.h"

namespace game {

void CityHallEntity::OnReinitialize(MapDisplayData& record) {
    DefaultBuildingEntity::OnReinitialize(record);
    if (!_scaleAnimRoot) _scaleAnimRoot = SceneObjectPool::instance().Get()->transform;
    _scaleAnimRoot->sceneObject->name = "ScaleAnimRoot";
    _scaleAnimRoot->sceneObject->SetActive(true);
    _scaleAnimRoot->SetParent(transform, engine::Keep::LocalPose);
    // A root from an earlier binding may still carry that city's growth, so it is reset before the
    // level hangs under it.
    ExtraMethods::Reset(*_scaleAnimRoot);
    _lodEntity->sceneObject->transform->SetParent(_scaleAnimRoot, engine::Keep::LocalPose);

    set_name("CityHallEntity_" + content->cityId);
    if (_isSelf) selfCityHall = this;
    auto& halls = CityUtils::scalingCities;
    // A hall that is bound again without a recycling in between must not be listed twice.
    if (std::ranges::find(halls, this, &Weak<MapEntity>::Get) == halls.end()) halls.emplace_back(this);
    FollowCamera();
}

void CityHallEntity::OnRecycle() {
    // Entries whose hall is already gone are swept out along with this one.
    std::erase_if(CityUtils::scalingCities,
                  [this](const Weak<MapEntity>& hall) { return !hall || hall.Get() == this; });
    DefaultBuildingEntity::OnRecycle();
}

void CityHallEntity::Dispose() {
    // Held weakly and tested again below, so the root is returned only if it outlived the base's
    // Dispose.
    const Weak<Transform> root = std::exchange(_scaleAnimRoot, nullptr);
    DefaultBuildingEntity::Dispose();
    if (root) SceneObjectPool::instance().Recycle(root->sceneObject);
}

void CityHallEntity::set_gridPos(Vector2Int tile) {
    if (tile != _gridPos) DefaultBuildingEntity::set_gridPos(tile);
}

void CityHallEntity::ValidatePosition() {
    DefaultBuildingEntity::ValidatePosition();
    FollowCamera();
}

void CityHallEntity::FollowCamera() {
    UpdateViewDistance(CameraManager::instance().GetCurrentScale(), CameraManager::instance().GetCurrentLod());
}

void CityHallEntity::UpdateViewDistance(float scaleZ, int lod) {
    // Keeps the hall alive to the end, even if something called from here lets go of it.
    const Ref<CityHallEntity> self(this);
    DefaultBuildingEntity::OnUpdateCameraDistance(scaleZ, lod);
    SortRenderer();
    if (GlobalShadow::Instance && (lod == 0 || lod == 3)) {
        GlobalShadow::Instance->SetShadowCameraProfile(lod == 0 ? SceneType::Scene_1 : SceneType::Scene_2);
    }
    if (!_scaleAnimRoot || !content || lod > 5) return;
    if (lod > 0) return Grow(CityUtils::GetCurBuildingScale(lod, scaleZ));
    // The reset is done once after a growth, not on each camera update inside the city.
    if (std::exchange(_scaleStart, false)) ExtraMethods::Reset(*_scaleAnimRoot);
}

void CityHallEntity::SortRenderer() const {
    const BuildingSpriteComponent* picture = MainComponent();
    if (_isSelf && picture && picture->renderer)
        picture->renderer->sortingOrder = SelfCityState::isInCity ? 0 : SortOrder;
}

// Its corner goes back by half the growth, so that its middle stays.
void CityHallEntity::Grow(float scale) {
    _scaleStart = true;
    // With a side of 4 and a scale of 1.5 half is (6 - 4) * 0.5 = 1, so the corner moves back by 1
    // on both axes.
    const float side = CityConst::CityTileRealWidth() * _width, half = (scale * side - side) * 0.5f;
    const Vector3 tile = CityUtils::CityGridPosToLocalPos(_gridPos.x, _gridPos.y, 0);
    Vector3 corner = CityUtils::CityFloatGridPosToWorldPos(tile.x - half, tile.y - half, cityX(), cityY(),
                                                           CityUtils::GetCityHallOffsetPos(content->level));
    if (const auto offsetOf = CityUtils::GetWorldPosOffsetByGridPos) corner += offsetOf(cityX(), cityY());
    _scaleAnimRoot->SetPosition({corner.x, corner.y, position().z});
    _scaleAnimRoot->SetLocalScale(Vector3::One() * scale);
}

}  // namespace game
