#pragma once

#include "city/areas/UnlockLandVO.h"
#include "city/model/BuildingStatisticsInfo.h"
#include "city/model/CityTiles.h"
#include "config/tables/city/UnlockAreaTables.h"

namespace game {

// One city as the client knows it: its lands, its areas and what stands on each tile. Scripts fill it. What isn't there
// is null or false. Questions about a group go to the statistics, and so are always about the player's own city.
class MapCityVOLocal : public PropertyOwner {
public:
    using Groups = BuildingStatisticsInfo::Groups;
    using Lands = BuildingStatisticsInfo::Lands;

    static inline Ref<MapCityVOLocal> selfCityLocal;

    void InitCityTileMap();  // once

    MapLandVO* GetMapLand(int x, int y) const;   // none on the border
    MapLandVO* GetBuilding(int x, int y) const;  // a land with a group
    MapLandVO* GetBuilding(int64_t buildingId) const { return buildings[buildingId].Get(); }
    MapLandVO* GetCover(std::string_view coverId) const;
    bool IsAreaUnlocked(std::string_view areaId) const;

    MapLandVO* GetBuilding(std::string_view groupId) const { return GetFirstBuildingLand(groupId); }
    MapLandVO* GetFirstBuildingLand(std::string_view groupId) const;
    int GetBuildingCount(std::string_view groupId) const;
    std::vector<int64_t> GetBuildingLandIds(std::string_view groupId, bool includeFakeBuilding) const;
    std::vector<int64_t> GetBuildingLandIds(const Groups& groupIds, bool includeFakeBuilding) const;
    Lands GetBuildingsByGroupId(std::string_view groupId, bool includeFakeBuilding) const;
    Lands GetBuildingsByGroupId(const Groups& groupIds, bool includeFakeBuilding) const;

    // Any road counts, whatever the condition.
    bool HasBuilding(std::string_view groupId) const;
    bool HasBuilding(std::string_view groupId, const LandCondition& condition) const;

    // Forgets properties, level, the last area and what stands on the tiles. Lands and areas stay.
    void OnRecycle();

    bool tileMapInited = false, isSelf = false;
    int cityLevel = 0;
    ILDictionary<int64_t, Ref<MapLandVO>> buildings{100}, roads{200};
    ILDictionary<int, Ref<MapLandVO>> covers{1000}, eventCovers{10};  // by tile index
    CityTileVO::Map tileMap;
    ILDictionary<std::string, Ref<UnlockLandVO>> unlockLands{64};
    const InnermapMeta* lastUnlockArea = nullptr;
    std::vector<Ref<CityTileVO>> lastUnlockAreaEmpty;  // its free tiles

private:
    bool HasRoads(std::string_view groupId) const;

    // clang-format off
    BOOST_DESCRIBE_CLASS(MapCityVOLocal, (PropertyOwner),
                         (selfCityLocal, InitCityTileMap, GetMapLand, (MapLandVO* (int, int) const) GetBuilding,
                          (MapLandVO* (int64_t) const) GetBuilding, (MapLandVO* (std::string_view) const) GetBuilding,
                          GetCover, IsAreaUnlocked, GetFirstBuildingLand, GetBuildingCount,
                          (std::vector<int64_t> (std::string_view, bool) const) GetBuildingLandIds,
                          (std::vector<int64_t> (const Groups&, bool) const) GetBuildingLandIds,
                          (Lands (std::string_view, bool) const) GetBuildingsByGroupId,
                          (Lands (const Groups&, bool) const) GetBuildingsByGroupId,
                          (bool (std::string_view) const) HasBuilding,
                          (bool (std::string_view, const LandCondition&) const) HasBuilding,
                          OnRecycle, tileMapInited, isSelf, cityLevel, buildings, roads, covers, eventCovers, tileMap,
                          unlockLands, lastUnlockArea, lastUnlockAreaEmpty),
                         (), ())
    // clang-format on
};

}  // namespace game
