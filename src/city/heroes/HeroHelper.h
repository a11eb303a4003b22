#pragma once

#include "city/heroes/HeroBoard.h"

namespace game {

// Places in the player's own city, and measures of walking. What isn't there gives no cell.
struct HeroHelper {
    using Cell = std::optional<MapCell>;

    // In local units a second.
    static float GetWalkSpeed();
    static float GetRunSpeed();

    // The first free cell on the rim.
    static Cell GetCellByLand(const MapLandVO* land);
    static Cell GetCellByBuildingId(int64_t id) { return GetCellByLand(Building(id)); }

    static int64_t GetRandBuildingIdByGroupId(std::string_view group);  // or 0
    static Cell GetRandTileNearBuildingId(int64_t id);
    static Cell GetRandTileNearBuildingGroupId(std::string_view group);

    // Where he strolls to. While only the first area is unlocked, the settings may name his tiles.
    static Cell GetRandomCell(std::string_view heroId);
    static std::optional<std::vector<Vector2Int>> GetHeroWalkPathInFirstArea(std::string_view heroId);

    // The turn at p2, and all turns of a path, in right angles.
    static float GetAngelByPoint(Vector3 p1, Vector3 p2, Vector3 p3);
    static float GetAngelByPoints(const CellPath& cells);

    static bool Working(HeroState state) { return state >= HeroState::Working && state < HeroState::WorkingEnd; }
    static bool Stationing(HeroState state) { return state >= HeroState::Station && state < HeroState::StationEnd; }

    // ---- For the heroes' own code

    static MapLandVO* Building(int64_t id);
    static int CityLevel();
    static Ref<MapLandVO> GatheredLand(const Blackboard& board);  // as the scripts tell

    // The city's local frame, and its place in the quadtree.
    static Vector3 OwnCityPivot();
    static Quaternion CityTurn() { return Quaternion::AngleAxis(45, Vector3::Forward()); }
    static Vector2 OwnCityInTree();
};
BOOST_DESCRIBE_STRUCT(HeroHelper, (),
                      (GetWalkSpeed, GetRunSpeed, GetCellByLand, GetCellByBuildingId, GetRandBuildingIdByGroupId,
                       GetRandTileNearBuildingId, GetRandTileNearBuildingGroupId, GetRandomCell,
                       GetHeroWalkPathInFirstArea, GetAngelByPoint, GetAngelByPoints, Working, Stationing))

}  // namespace game
