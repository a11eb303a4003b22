#include "city/model/MapCityVOLocal.h"

#include "city/grid/CityUtils.h"

namespace game {

void MapCityVOLocal::InitCityTileMap() {
    if (!std::exchange(tileMapInited, true)) tileMap = CityTileVO::InitMapCityTiles();
}

MapLandVO* MapCityVOLocal::GetMapLand(int x, int y) const {
    const auto holds = [](const auto& list, size_t index) { return index < list.size(); };  // scripts may replace them
    if (!CityUtils::PositonInCityRange(x, y) || !holds(tileMap, x) || !holds(tileMap[x], y)) return nullptr;
    return tileMap[x][y] ? tileMap[x][y]->refNode.Get() : nullptr;
}

MapLandVO* MapCityVOLocal::GetBuilding(int x, int y) const {
    MapLandVO* land = GetMapLand(x, y);
    return land && !land->groupId.empty() ? land : nullptr;
}

MapLandVO* MapCityVOLocal::GetCover(std::string_view coverId) const {
    return CoverMeta::HasMeta(coverId) ? covers[CoverMeta::Get(coverId)->index()].Get() : nullptr;
}

bool MapCityVOLocal::IsAreaUnlocked(std::string_view areaId) const {
    const Ref<UnlockLandVO>& area = unlockLands[areaId];
    return !areaId.empty() && area && area->state == UnlockLandVO::StatusLocal::unlocked;
}

MapLandVO* MapCityVOLocal::GetFirstBuildingLand(std::string_view groupId) const {
    return BuildingStatisticsInfo::instance().GetFirstBuildingLand(groupId);
}

int MapCityVOLocal::GetBuildingCount(std::string_view groupId) const {
    return BuildingStatisticsInfo::instance().GetBuildingCount(groupId);
}

std::vector<int64_t> MapCityVOLocal::GetBuildingLandIds(std::string_view groupId, bool includeFakeBuilding) const {
    return BuildingStatisticsInfo::instance().GetBuildingLandIds(groupId, includeFakeBuilding);
}

std::vector<int64_t> MapCityVOLocal::GetBuildingLandIds(const Groups& groupIds, bool includeFakeBuilding) const {
    return BuildingStatisticsInfo::instance().GetBuildingLandIds(groupIds, includeFakeBuilding);
}

MapCityVOLocal::Lands MapCityVOLocal::GetBuildingsByGroupId(std::string_view groupId, bool includeFakeBuilding) const {
    return BuildingStatisticsInfo::instance().GetBuildingsByGroupId(groupId, includeFakeBuilding);
}

MapCityVOLocal::Lands MapCityVOLocal::GetBuildingsByGroupId(const Groups& groupIds, bool includeFakeBuilding) const {
    return BuildingStatisticsInfo::instance().GetBuildingsByGroupId(groupIds, includeFakeBuilding);
}

bool MapCityVOLocal::HasBuilding(std::string_view groupId) const {
    return HasRoads(groupId) || GetBuildingCount(groupId) > 0;
}

bool MapCityVOLocal::HasBuilding(std::string_view groupId, const LandCondition& condition) const {
    return HasRoads(groupId) || BuildingStatisticsInfo::instance().GetBuildingCount(groupId, condition) > 0;
}

bool MapCityVOLocal::HasRoads(std::string_view groupId) const {
    return groupId == CityConst::BuildingGroup::Road && !roads.empty();
}

void MapCityVOLocal::OnRecycle() {
    ClearProperty();
    cityLevel = 0;
    lastUnlockArea = nullptr;
    lastUnlockAreaEmpty.clear();

    // They end last: a land's conditions are script objects, whose end may change the tiles.
    Lands removed;
    for (const auto& column : tileMap) {
        for (const Ref<CityTileVO>& tile : column) {
            if (tile && tile->refNode) removed.push_back(std::exchange(tile->refNode, nullptr));
        }
    }
}

}  // namespace game
