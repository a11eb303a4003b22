#include "map/entities/SpriteContexts.h"

#include "map/entities/LodTransformers.h"
#include "map/framework/camera/CameraManager.h"
#include "map/nodes/AllianceNodes.h"
#include "map/nodes/NodeKinds.h"

namespace game {
namespace {

constexpr Vector2 FarIconDistances{50, 170};

bool CameraIsFar() {
    return CameraManager::instance().GetCurrentLod() >= 6;
}

}  // namespace

void MapNodeOccupyResSpriteContext::SetData(const MapDisplayData* display) {
    const auto* field = NodeOf<MapNodeOccupyResVO>(display);
    _isFade = field && field->hasOwner() && field->relation == MapNodeRelation::FRIEND;
    _canShow = !_isFade || !CameraIsFar();
}

void MapNodeAllianceBuildingSpriteContext::SetData(const MapDisplayData* display) {
    constexpr int towerType = 2;
    const auto* building = NodeOf<MapNodeAllianceBuildingVO>(display);
    _scale = building && building->smallAsset.find("world_shaotai") != std::string::npos ? 0.5f : 0.7f;
    _canShow = !building || building->buildingType != towerType || building->isSelf || !CameraIsFar();
}

void MapNodeAllianceBuildingSpriteContext2::SetData(const MapDisplayData* display) {
    const auto* building = NodeOf<MapNodeAllianceBuildingVO>(display);
    _canShow = building && building->buildingType == building->FortType;
}

void MapNodeAllianceBuildingSpriteContext2::OnUpdate(Transform& sprite, float distance, int) {
    ScaleByDistance(sprite, distance, FarIconDistances, {3, 5});
}

void MapNodeAllianceCastleSpriteContext::OnUpdate(Transform& sprite, float distance, int) {
    ScaleByDistance(sprite, distance, FarIconDistances, {3, 10});
}

}  // namespace game
