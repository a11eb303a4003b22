/*
 * Shows or hides buildings by group and first cover, whether or not they have an entity at that
 * moment. A living entity is switched directly; for one that is absent the wish goes into a static
 * cache, which SetBuildingEntityShowByCacheHide applies once an entity exists.
 */
#include "city/buildings/EntityShowUtil.h"

#include "city/model/BuildingStatisticsInfo.h"
#include "map/framework/core/MapManager.h"

namespace game {

void EntityShowUtil::SetBuildingEntityShow(const std::string& GroupId, const std::vector<std::string>& CoverIdArr,
                                           bool isShow) {
    if (GroupId.empty()) return;
    for (const std::string& cover : CoverIdArr) {
        const MapLandVO* land = GetBuildingIdByCoverMetaID(GroupId, cover);
        const Ref<MapEntity> entity(land ? MapManager::instance().GetEntity(land->displayType, land->buildingId)
                                         : nullptr);
        if (entity) entity->set_ForceActive(isShow);
        // Showing drops the note even when there is no entity, or the building would be hidden
        // again on its next binding.
        if (isShow) RemoveCacheHideEntityData(GroupId, cover);
        if (!isShow && !entity) AddCacheHideEntityData(GroupId, cover);
    }
}

void EntityShowUtil::SetBuildingEntityShowByCacheHide(const MapLandVO* land, MapEntity* entity) {
    if (!land || !entity || land->groupId.empty() || land->initialCoverId.empty()) return;
    // Works both ways: an entity that isn't noted as hidden is forced active.
    entity->set_ForceActive(!cacheHideEntity[land->groupId].ContainsKey(land->initialCoverId));
}

MapLandVO* EntityShowUtil::GetBuildingIdByCoverMetaID(const std::string& groupId, const std::string& coverId) {
    // The first land with that cover wins if several in the group share it.
    for (const Ref<MapLandVO>& land : BuildingStatisticsInfo::instance().GetBuildingsByGroupId(groupId, false)) {
        if (land->initialCoverId == coverId) return land.Get();
    }
    return nullptr;
}

void EntityShowUtil::AddCacheHideEntityData(const std::string& groupId, const std::string& coverId) {
    if (!groupId.empty() && !coverId.empty()) cacheHideEntity.GetOrAdd(groupId).Set(coverId, coverId);
}

void EntityShowUtil::RemoveCacheHideEntityData(const std::string& groupId, const std::string& coverId) {
    auto* hidden = cacheHideEntity.Find(groupId);
    if (!hidden || coverId.empty()) return;
    hidden->Remove(coverId);
    // Groups leave with their last cover, so no empty ones pile up.
    if (hidden->empty()) cacheHideEntity.Remove(groupId);
}

}  // namespace game
