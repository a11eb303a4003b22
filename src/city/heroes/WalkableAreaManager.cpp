/*
 * Keeps, for each area named in the settings, the list of tiles still free, and draws random tiles
 * from the unlocked ones. _allBlocks finds a block by its area's id, while _openList refers to the
 * same blocks, so an obstacle marked through the first also counts in the draw. The first
 * AddObstacle builds both; until then UnlockBlock finds nothing to open.
 */
#include "city/heroes/WalkableAreaManager.h"

#include "city/grid/CityUtils.h"
#include "city/model/MapCityVOLocal.h"
#include "city/paths/PathFinderManager.h"
#include "config/tables/settings/Settings.h"
#include "engine/core/Random.h"

namespace game {

// The ends are exclusive: x = 10 and side = 3 cover 10 to 12, with endX = 13.
WalkableAreaManager::WalkableBlock::WalkableBlock(int x, int y, int side)
    : startX(x), startY(y), size(side), endX(WrappedSum(x, side)), endY(WrappedSum(y, side)) {
    if (side > CityConst::CityLogicWidth) throw std::out_of_range(fmt::format("no area is {} tiles wide", side));
    for (int i = 0; i < side; ++i) {
        for (int j = 0; j < side; ++j)
            walkable.push_back(CityUtils::CityGridPosToIndex(WrappedSum(x, i), WrappedSum(y, j)));
    }
}

void WalkableAreaManager::WalkableBlock::SetWalkable(int x, int y, bool value) {
    const int tile = CityUtils::CityGridPosToIndex(x, y);
    if (!value) std::erase(walkable, tile);
    // A tile is listed at most once, or it would be drawn more often than its neighbours.
    if (value && std::ranges::count(walkable, tile) == 0) walkable.push_back(tile);
}

void WalkableAreaManager::Init() {
    _init = true;
    _allBlocks.Clear();
    _openList.clear();
    const Ref city = MapCityVOLocal::selfCityLocal;
    for (const std::string& id : Settings::Current().walkableArea.value_or(std::vector<std::string>())) {
        const InnermapMeta* area = InnermapMeta::Get(id);
        if (!area) continue;
        _allBlocks.Add(area->id, WalkableBlock::Make(area->x, area->y, area->size));
        if (city && city->IsAreaUnlocked(id)) UnlockBlock(id);
    }
}

void WalkableAreaManager::AddObstacle(int startX, int startY, int size) {
    if (!_init) Init();
    Mark(startX, startY, size, false);
}

void WalkableAreaManager::Mark(int startX, int startY, int size, bool walkable) {
    // Added in 64 bits so that a large start and size can't overflow. With the clamps, start -1
    // and size 3 leave tiles 0 and 1.
    const auto end = [size](int64_t start) { return std::min<int64_t>(start + size, CityConst::CityLogicWidth); };
    for (int x = std::max(startX, 0); x < end(startX); ++x) {
        for (int y = std::max(startY, 0); y < end(startY); ++y) {
            // Tiles outside the listed areas have no block and are skipped.
            if (const Ref block = _allBlocks[CityUtils::GetUnlockStringIdByCoordinate(x, y)])
                block->SetWalkable(x, y, walkable);
        }
    }
}

void WalkableAreaManager::UnlockBlock(std::string_view id) {
    if (const Ref block = _allBlocks[id]) _openList.push_back(block);
}

Vector2Int WalkableAreaManager::GetRandomWalkablePosIndex() const {
    const int count = std::ssize(_openList), first = engine::Random::Int(0, count);
    // Starts at a random block and goes round once, past those without free tiles: with three
    // blocks and first = 2 the order is 2, 0, 1.
    for (int i = 0; i < count; ++i) {
        const std::vector<int>& tiles = _openList[(first + i) % count]->walkable;
        if (!tiles.empty()) return CityUtils::IndexToCityGridPos(engine::Random::Of(tiles));
    }
    const Ref city = MapCityVOLocal::selfCityLocal;
    if (const MapLandVO* hall = city ? city->GetFirstBuildingLand(BuildingMeta::GroupId::City) : nullptr) {
        return {hall->x(), hall->y()};
    }
    const std::optional<MapCell> free = PathFinderManager::instance().GetFreeCellNearCentre(true);
    constexpr int middle = CityConst::CityLogicWidth / 2;
    // Halving turns the cell into a tile: cell (41, 40) gives tile (20, 20).
    return free ? Vector2Int{free->x / 2, free->y / 2} : Vector2Int{middle, middle};
}

}  // namespace game
