#pragma once

#include "city/paths/MapCell.h"

#include <mutex>

namespace game {

// A grid with blocks and walls, and the cheapest ways across it. Searches may run on any thread; all else is the main
// thread's. A search sees each mark as it was before or after a change, and ends on the grid on which it began.
class IPathFinder : public Object {
public:
    virtual void Initialize(int row, int col) = 0;  // the extents of x and y; all marks are gone

    // In eight directions, also between two blocked cells. The target may be blocked. One that can't be reached gives
    // just itself, the start gives nothing; a cell outside the grid is a std::out_of_range.
    virtual CellPath FindPath(MapCell src, MapCell dest) = 0;
    virtual CellPath FindPathCrossWall(MapCell src, MapCell dest) = 0;  // a wall's cell costs 10 more

    // Marks outside the grid are ignored. A square from (x, y) to (x + expend, y + expend) is only blocked; a single
    // cell is a wall too.
    virtual void AddBlock(int x, int y, int expend) = 0;
    virtual void AddBlock(int x, int y) = 0;
    virtual void RemoveBlock(int x, int y, int expend) = 0;
    virtual void RemoveBlock(int x, int y) = 0;

    // A post, with the cells between it and the walls that are two cells away.
    virtual void AddWall(int x, int y) = 0;
    virtual void RemoveWall(int x, int y) = 0;

    virtual std::optional<MapCell> GetCellAt(int x, int y) const = 0;
    virtual bool IsWall(int x, int y) const = 0;  // throws outside the grid

    // clang-format off
    BOOST_DESCRIBE_CLASS(IPathFinder, (),
                         (Initialize, FindPath, FindPathCrossWall, (void (int, int, int)) AddBlock,
                          (void (int, int)) AddBlock, (void (int, int, int)) RemoveBlock, (void (int, int)) RemoveBlock,
                          AddWall, RemoveWall, GetCellAt, IsWall),
                         (), ())
    // clang-format on
};

class AStarFinder final : public IPathFinder {
public:
    static constexpr int MostCells = 136 * 136;

    AStarFinder();
    ~AStarFinder() override;

    void Initialize(int row, int col) override;
    CellPath FindPath(MapCell src, MapCell dest) override;
    CellPath FindPathCrossWall(MapCell src, MapCell dest) override;
    void AddBlock(int x, int y, int expend) override { BlockSquare(x, y, expend, true); }
    void AddBlock(int x, int y) override { MarkWall(x, y, true); }
    void RemoveBlock(int x, int y, int expend) override { BlockSquare(x, y, expend, false); }
    void RemoveBlock(int x, int y) override { MarkWall(x, y, false); }
    void AddWall(int x, int y) override { MarkPost(x, y, true); }
    void RemoveWall(int x, int y) override { MarkPost(x, y, false); }
    std::optional<MapCell> GetCellAt(int x, int y) const override;
    bool IsWall(int x, int y) const override;

private:
    class Grid;

    Ref<Grid> HoldGrid() const;
    void BlockSquare(int x, int y, int expend, bool blocked);
    void MarkWall(int x, int y, bool wall);
    void MarkPost(int x, int y, bool wall);

    mutable std::mutex _mutex;  // guards replacing _grid, and reading it on other threads
    Ref<Grid> _grid;

    BOOST_DESCRIBE_CLASS(AStarFinder, (IPathFinder), (), (), ())
};

}  // namespace game
