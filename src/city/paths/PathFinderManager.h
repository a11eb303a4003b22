#pragma once

#include "city/paths/AStarFinder.h"
#include "collections/Singleton.h"

namespace game {

// The city's path grid in terms of tiles, buildings and walls. Until Initialize there is no grid: marks do nothing, no
// cell is found, and searches throw. Main thread only, but for the two searches.
class PathFinderManager : public Object, public Singleton<PathFinderManager> {
public:
    using Cell = std::optional<MapCell>;

    static constexpr int CellsAlong = 136;
    static constexpr MapCell Centre{CellsAlong / 2 - 1, CellsAlong / 2 - 1};

    static PathFinderManager& instance() { return Instance(); }

    // An empty grid, of a new finder or of the one that is there. Whoever has marked something marks it again.
    void Initialize(bool useDefault);
    IPathFinder* GetFinder() const { return _pathFinder.Get(); }

    // The game asks PathFinderProcessor instead.
    CellPath FindPath(MapCell src, MapCell dest) const { return HoldFinder()->FindPath(src, dest); }
    CellPath FindPathCrossWall(MapCell src, MapCell dest) const { return HoldFinder()->FindPathCrossWall(src, dest); }

    // ---- Marks, by tile

    // From the middle of its first tile to that of its last, so that the cells on its rim stay free.
    void AddBuildingBlock(int x, int y, int size) { MarkBuilding(x, y, size, true); }
    void RemoveBuildingBlock(int x, int y, int size) { MarkBuilding(x, y, size, false); }

    // The direction is a side of an area, and (x, y) the first tile outside it. A gate is one cell, whatever its width.
    void AddWallBlock(int x, int y, int width, int direction) { MarkSide(x, y, width, direction, true); }
    void RemoveWallBlock(int x, int y, int width, int direction) { MarkSide(x, y, width, direction, false); }
    void AddGate(int x, int y, int /*width*/, int direction) { MarkGate(x, y, direction, false); }
    void RemoveGate(int x, int y, int /*width*/, int direction) { MarkGate(x, y, direction, true); }

    void AddOneWall(int x, int y);
    void RemoveOneWall(int x, int y);

    // ---- Cells

    Cell GetCell(int x, int y) const;  // of a tile
    Cell GetCellByInnerPos(int x, int y) const { return _pathFinder ? _pathFinder->GetCellAt(x, y) : Cell(); }
    Cell GetNomalCell(int x, int y) const { return GetCellByInnerPos(x, y); }
    Cell GetCellByLocalPos(Vector3 pos) const;
    bool IsWallByInnerPos(int x, int y) const { return HoldFinder()->IsWall(x, y); }

    // A free cell on the rim of a building: from the left, from the front, and at random.
    Cell GetWalkableCellNearBlock(int x, int y, int size) const;
    Cell GetHeroHallPos(int x, int y, int size) const;
    Cell GetRandomCellNearBlock(int x, int y, int size) const;

    // Another one, at most nine cells away, straight or diagonally.
    Cell GetNearestWalkableCell(MapCell cell) const;

    Cell GetFreeCellNearCentre(bool middleOfTile) const;  // however far

private:
    friend Singleton;

    struct Run {
        Vector2Int first, step;
        int length;
    };
    struct Rim;

    PathFinderManager() = default;

    Ref<IPathFinder> HoldFinder() const;
    bool CanMark(int x, int y) const;
    void MarkBuilding(int x, int y, int size, bool blocked);
    void MarkSide(int x, int y, int width, int direction, bool wall);
    void MarkGate(int x, int y, int direction, bool wall);
    void MarkCell(Vector2Int cell, bool wall);
    Cell FirstFree(std::initializer_list<Run> runs) const;

    mutable std::mutex _mutex;  // guards replacing the finder, and reading it on other threads
    Ref<IPathFinder> _pathFinder;

    BOOST_DESCRIBE_CLASS(PathFinderManager, (),
                         (instance, Initialize, GetFinder, FindPath, FindPathCrossWall, AddBuildingBlock,
                          RemoveBuildingBlock, AddWallBlock, RemoveWallBlock, AddGate, RemoveGate, AddOneWall,
                          RemoveOneWall, GetCell, GetCellByInnerPos, GetNomalCell, GetCellByLocalPos, IsWallByInnerPos,
                          GetWalkableCellNearBlock, GetHeroHallPos, GetRandomCellNearBlock, GetNearestWalkableCell),
                         (), ())
};

}  // namespace game
