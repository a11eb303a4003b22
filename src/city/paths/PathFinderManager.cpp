/*
 * Turns tile positions into cells of the path grid, marks them in the finder as blocked or free,
 * and looks for free cells round buildings and the centre. A tile's middle lies at twice its
 * coordinates, so conversions double and the border cells are one step away. Marks and lookups
 * read the finder without the lock, being on the thread that replaces it; HoldFinder locks,
 * because searches run on other threads.
 */
#include "city/paths/PathFinderManager.h"

#include "city/grid/CityConst.h"
#include "engine/core/Random.h"

namespace game {
namespace {

// Far outside the grid all is the same, so what scripts pass is cut down before it is doubled or walked.
int CellsOf(int tiles) {
    return 2 * std::clamp(tiles, -1000, 1000);
}

Vector2Int CellOfTile(int x, int y) {
    return {CellsOf(x), CellsOf(y)};
}

// From the middle of the first tile outside a side. Side 0 begins a cell early, which closes the corner below it.
struct WallCells {
    Vector2Int first, step;
    int extra;
    Vector2Int gate;
};
// The index is the direction. On side 0, tile (4, 4) with width 3 gives 3 * 2 + 1 = 7 cells, from
// (9, 7) to (9, 13); side 1 gives 6, from (8, 9) to (13, 9). Each gate is the cell between the
// first two tiles of its run.
constexpr WallCells wallCells[] = {{{1, -1}, {0, 1}, 1, {1, 1}},
                                   {{0, 1}, {1, 0}, 0, {1, 1}},
                                   {{-1, 0}, {0, 1}, 0, {-1, 1}},
                                   {{0, -1}, {1, 0}, 0, {1, -1}}};

}  // namespace

// The cells round a building. Each run ends before the next corner, so none has the top right one.
struct PathFinderManager::Rim {
    // For tile (5, 5) and size 3, low is (9, 9), length 6 and high (15, 15), round tile middles
    // from 10 to 14.
    Rim(int x, int y, int size) : low(CellOfTile(x, y) - Vector2Int{1, 1}), length(CellsOf(size)) {}

    // The order of these members matters: high is computed from low and length, and the runs from
    // all three.
    Vector2Int low;
    int length;
    Vector2Int high = low + Vector2Int{length, length};
    Run left{low, {0, 1}, length}, right{{high.x, low.y}, {0, 1}, length};
    Run bottom{low, {1, 0}, length}, top{{low.x, high.y}, {1, 0}, length};
};

void PathFinderManager::Initialize(bool useDefault) {
    const Ref<IPathFinder> finder = useDefault ? Ref<IPathFinder>(MakeRef<AStarFinder>()) : _pathFinder;
    // Comes before the finder is stored, so another thread can't get a new one that has no grid
    // yet.
    if (finder) finder->Initialize(CellsAlong, CellsAlong);
    const std::lock_guard lock(_mutex);
    _pathFinder = finder;
}

// The Ref keeps the finder alive during a search, even if Initialize replaces it meanwhile.
Ref<IPathFinder> PathFinderManager::HoldFinder() const {
    const std::lock_guard lock(_mutex);
    if (!_pathFinder) throw std::logic_error("the path finder is not initialised");
    return _pathFinder;
}

bool PathFinderManager::CanMark(int x, int y) const {
    return _pathFinder && std::min(x, y) >= 0 && std::max(x, y) <= CityConst::CityLogicWidth;
}

void PathFinderManager::MarkBuilding(int x, int y, int size, bool blocked) {
    if (!CanMark(x, y)) return;
    // The distance from the first tile's middle to the last one's: 4 cells for size 3, and 0 for a
    // single tile.
    const int expend = CellsOf(size) - 2;
    blocked ? _pathFinder->AddBlock(2 * x, 2 * y, expend) : _pathFinder->RemoveBlock(2 * x, 2 * y, expend);
}

void PathFinderManager::MarkSide(int x, int y, int width, int direction, bool wall) {
    if (direction < 0 || direction >= std::ssize(wallCells)) return;
    const WallCells& side = wallCells[direction];
    const Vector2Int first = CellOfTile(x, y) + side.first;
    // Width 0 still marks one cell on side 0, through its extra; a negative width marks none.
    for (int i = 0; i < CellsOf(width) + side.extra; ++i) MarkCell(first + side.step * i, wall);
}

void PathFinderManager::MarkGate(int x, int y, int direction, bool wall) {
    if (direction >= 0 && direction < std::ssize(wallCells))
        MarkCell(CellOfTile(x, y) + wallCells[direction].gate, wall);
}

void PathFinderManager::MarkCell(Vector2Int cell, bool wall) {
    if (_pathFinder) wall ? _pathFinder->AddBlock(cell.x, cell.y) : _pathFinder->RemoveBlock(cell.x, cell.y);
}

void PathFinderManager::AddOneWall(int x, int y) {
    if (CanMark(x, y)) _pathFinder->AddWall(2 * x, 2 * y);
}

void PathFinderManager::RemoveOneWall(int x, int y) {
    if (CanMark(x, y)) _pathFinder->RemoveWall(2 * x, 2 * y);
}

PathFinderManager::Cell PathFinderManager::GetCell(int x, int y) const {
    return GetCellByInnerPos(CellsOf(x), CellsOf(y));
}

PathFinderManager::Cell PathFinderManager::GetCellByLocalPos(Vector3 pos) const {
    // Cells are half a tile apart, and cell 0 is half a tile in. A pos.y of 2.5 tiles is 5 halves,
    // which gives x = 4, the middle of tile 2.
    const float half = CityConst::CityTileRealWidth() * 0.5f;
    return GetCellByInnerPos(engine::Round((pos.y - half) / half), engine::Round((pos.x - half) / half));
}

PathFinderManager::Cell PathFinderManager::FirstFree(std::initializer_list<Run> runs) const {
    for (const Run& run : runs) {
        for (int i = 0; i < run.length; ++i) {
            const Vector2Int place = run.first + run.step * i;
            const Cell cell = GetCellByInnerPos(place.x, place.y);
            if (cell && !cell->isBlock) return cell;
        }
    }
    return {};
}

PathFinderManager::Cell PathFinderManager::GetWalkableCellNearBlock(int x, int y, int size) const {
    const Rim rim(x, y, size);
    return FirstFree({rim.left, rim.bottom, rim.right, rim.top});
}

PathFinderManager::Cell PathFinderManager::GetHeroHallPos(int x, int y, int size) const {
    const Rim rim(x, y, size);
    // The first run is the whole bottom side, from its right corner to its left: 7 cells for size
    // 3. That is why rim.bottom isn't listed.
    return FirstFree({{rim.right.first, {-1, 0}, rim.length + 1}, rim.left, rim.right, rim.top});
}

PathFinderManager::Cell PathFinderManager::GetRandomCellNearBlock(int x, int y, int size) const {
    const Rim rim(x, y, size);
    std::vector<MapCell> candidates;
    const auto offer = [&](int cellX, int cellY) {
        if (const Cell cell = GetCellByInnerPos(cellX, cellY)) candidates.push_back(*cell);
    };
    // Both loops include the corners, so a corner is offered twice and is twice as likely to be
    // drawn.
    for (int k = rim.low.x; k <= rim.high.x; ++k) offer(k, rim.high.y), offer(k, rim.low.y);
    for (int k = rim.low.y; k <= rim.high.y; ++k) offer(rim.low.x, k), offer(rim.high.x, k);

    while (!candidates.empty()) {
        const auto picked = candidates.begin() + engine::Random::Int(0, std::ssize(candidates));
        if (!picked->isBlock) return *picked;
        // A blocked candidate isn't drawn again, so the loop ends even when all are blocked.
        candidates.erase(picked);
    }
    return {};
}

PathFinderManager::Cell PathFinderManager::GetNearestWalkableCell(MapCell cell) const {
    constexpr Vector2Int rays[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}};
    // Distance counts steps along a ray: the diagonal (3, 3) is tried before the straight (4, 0),
    // though it is farther. Cells off the rays, such as (2, 1), are not tried.
    for (int distance = 1; distance <= 9; ++distance) {
        for (const Vector2Int ray : rays) {
            const Cell near =
                GetCellByInnerPos(WrappedSum(cell.x, ray.x * distance), WrappedSum(cell.y, ray.y * distance));
            if (near && !near->isBlock) return near;
        }
    }
    return {};
}

// In growing squares, until one lies farther out than the best.
PathFinderManager::Cell PathFinderManager::GetFreeCellNearCentre(bool middleOfTile) const {
    Cell best;
    int least = std::numeric_limits<int>::max();
    // A ring's nearest cell is reach * reach away. After a find at (3, 3), which is 18, ring 4 is
    // still searched, as (4, 0) is only 16, but ring 5 starts at 25 and is not.
    for (int reach = 0; reach <= CellsAlong / 2 && reach * reach < least; ++reach) {
        for (int dx = -reach; dx <= reach; ++dx) {
            // Only the edge of the square is walked: the outer columns in full, the others just at
            // both ends. Reach 0 counts as an outer column, so the step is never 0.
            for (int dy = -reach; dy <= reach; dy += std::abs(dx) == reach ? 1 : 2 * reach) {
                const Cell cell = GetCellByInnerPos(Centre.x + dx, Centre.y + dy);
                if (!cell || cell->isBlock || (middleOfTile && cell->kind() != MapCell::Kind::NormalCell)) continue;
                if (const int distance = dx * dx + dy * dy; distance < least)
                    std::tie(best, least) = std::pair(cell, distance);
            }
        }
    }
    return best;
}

}  // namespace game
