/*
 * Finds places for heroes in the player's own city and measures their walking. Tiles and land come
 * from the city's model, the settings or WalkableAreaManager, and PathFinderManager turns them
 * into cells. The functions keep no state of their own, so an answer holds only for the city as it
 * is at the call. Without a city, the lookups that need one give null, 0 or no cell.
 */
#include "city/heroes/HeroHelper.h"

#include "city/grid/CityUtils.h"
#include "city/heroes/WalkableAreaManager.h"
#include "city/model/MapCityVOLocal.h"
#include "city/paths/PathFinderManager.h"
#include "config/tables/settings/Settings.h"
#include "engine/core/Random.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "map/framework/layout/MapUtils.h"

namespace game {

// The setting is divided by the city's width in tiles, so a setting equal to that width gives one
// local unit a second.
float HeroHelper::GetWalkSpeed() {
    return Settings::Current().cityWorkerWalkSpeed / CityConst::CityLogicWidth;
}

float HeroHelper::GetRunSpeed() {
    return Settings::Current().cityWorkerRunSpeed / CityConst::CityLogicWidth;
}

// The null check lets GetCellByBuildingId pass on what Building finds without a test of its own.
HeroHelper::Cell HeroHelper::GetCellByLand(const MapLandVO* land) {
    if (!land) return {};
    return PathFinderManager::instance().GetWalkableCellNearBlock(land->x(), land->y(), land->gridSize());
}

int64_t HeroHelper::GetRandBuildingIdByGroupId(std::string_view group) {
    if (!MapCityVOLocal::selfCityLocal) return 0;
    return engine::Random::Of(MapCityVOLocal::selfCityLocal->GetBuildingLandIds(group, false));
}

HeroHelper::Cell HeroHelper::GetRandTileNearBuildingId(int64_t id) {
    const MapLandVO* land = Building(id);
    if (!land) return {};
    return PathFinderManager::instance().GetRandomCellNearBlock(land->x(), land->y(), land->gridSize());
}

HeroHelper::Cell HeroHelper::GetRandTileNearBuildingGroupId(std::string_view group) {
    const int64_t id = GetRandBuildingIdByGroupId(group);
    // An id of 0 stands for no building, so it ends here as no cell.
    return id == 0 ? Cell() : GetRandTileNearBuildingId(id);
}

// Tries its sources in order: the hero's own tiles from the settings, then from city level 1 the
// walkable areas, and below that the empty tiles of the area unlocked last. An empty list in the
// settings counts as none.
HeroHelper::Cell HeroHelper::GetRandomCell(std::string_view heroId) {
    const auto cellOf = [](Vector2Int tile) { return PathFinderManager::instance().GetCell(tile.x, tile.y); };
    if (const auto tiles = GetHeroWalkPathInFirstArea(heroId); tiles && !tiles->empty())
        return cellOf(engine::Random::Of(*tiles));
    if (CityLevel() >= 1) return cellOf(WalkableAreaManager::instance().GetRandomWalkablePosIndex());

    // Reached at level 0, which CityLevel also gives without a city, hence the null check. With
    // fewer than three empty tiles he gets no cell.
    const Ref city = MapCityVOLocal::selfCityLocal;
    const Ref<CityTileVO> tile =
        city && city->lastUnlockAreaEmpty.size() >= 3 ? engine::Random::Of(city->lastUnlockAreaEmpty) : nullptr;
    return tile ? cellOf({tile->x, tile->y}) : Cell();
}

std::optional<std::vector<Vector2Int>> HeroHelper::GetHeroWalkPathInFirstArea(std::string_view heroId) {
    const Ref city = MapCityVOLocal::selfCityLocal;
    if (!city || !city->lastUnlockArea || city->lastUnlockArea->order != 1) return {};
    return Settings::Current().heroMovePath.TryGetValue(heroId);
}

// For (0,0), (1,0), (1,1) the steps are (1,0) and (0,1), 90 degrees apart, which gives 1; a
// straight line gives 0.
float HeroHelper::GetAngelByPoint(Vector3 p1, Vector3 p2, Vector3 p3) {
    return Angle(p2 - p1, p3 - p2) / 90;
}

float HeroHelper::GetAngelByPoints(const CellPath& cells) {
    const auto point = [&](size_t i) {
        return Vector3{static_cast<float>(cells[i].x), static_cast<float>(cells[i].y), 0};
    };
    float turns = 0;
    // Each turn needs three cells, so a path of two or fewer sums to 0.
    for (size_t i = 2; i < cells.size(); ++i) turns += GetAngelByPoint(point(i - 2), point(i - 1), point(i));
    return turns;
}

MapLandVO* HeroHelper::Building(int64_t id) {
    return MapCityVOLocal::selfCityLocal ? MapCityVOLocal::selfCityLocal->GetBuilding(id) : nullptr;
}

int HeroHelper::CityLevel() {
    return MapCityVOLocal::selfCityLocal ? MapCityVOLocal::selfCityLocal->cityLevel : 0;
}

Ref<MapLandVO> HeroHelper::GatheredLand(const Blackboard& board) {
    const Value order = BlackboardName::GATHER_QUEUE_VO.Of(board);
    return HotFixUtilHelper::Ask("BehaviourTreeHelper::GetLandByGatherVo", {order}).As<Ref<MapLandVO>>();
}

Vector3 HeroHelper::OwnCityPivot() {
    return CityUtils::GetCityPivotPos(MapUtils::selfCityX, MapUtils::selfCityY);
}

Vector2 HeroHelper::OwnCityInTree() {
    Vector2 middle;
    // The position is written through the last two arguments.
    MapUtils::GlobalGridToPosition(MapUtils::selfCityX, MapUtils::selfCityY, middle.x, middle.y);
    return middle;
}

}  // namespace game
