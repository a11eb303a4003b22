#include "map/territory/OutlineTracer.h"

#include "config/constants/MapPlaceConfig.h"

#include <fmt/format.h>
#include <boost/unordered/unordered_flat_map.hpp>

namespace game {
namespace {

// The union of squares, as the runs of cells in each row.
class CoveredRows {
public:
    explicit CoveredRows(std::span<const BoundPoint> squares) {
        std::vector<BoundPoint> fromLeft(squares.begin(), squares.end());
        std::ranges::sort(fromLeft, {}, [](const BoundPoint& square) { return square.x - square.r; });
        for (const auto& [x, y, index, r] : fromLeft) {
            for (int row = y - r; row <= y + r; ++row) {
                std::vector<Run>& runs = _rows[row];
                if (runs.empty() || runs.back().last + 1 < x - r) runs.push_back({x - r, x + r});
                runs.back().last = std::max(runs.back().last, x + r);
            }
        }
    }

    // Whether all eight neighbours are covered too.
    bool Surrounds(Vector2Int cell) const {
        return CoversThree(cell.x, cell.y) && CoversThree(cell.x, cell.y - 1) && CoversThree(cell.x, cell.y + 1);
    }

private:
    struct Run {
        int first, last;
    };

    bool CoversThree(int x, int y) const {
        const auto row = _rows.find(y);
        if (row == _rows.end()) return false;
        const auto run = std::ranges::lower_bound(row->second, x + 1, {}, &Run::last);
        return run != row->second.end() && run->first <= x - 1;
    }

    boost::unordered_flat_map<int, std::vector<Run>> _rows;
};

void CheckSquare(const BoundPoint& square) {
    const int map = MapPlaceConfig::mapGlobalGridWidth;
    const auto near = [&](int value) { return -map <= value && value <= 2 * map; };
    if (near(square.x) && near(square.y) && -map <= square.r && square.r <= map) return;
    throw std::out_of_range(
        fmt::format("the territory at ({}, {}) with half-width {} doesn't fit the map", square.x, square.y, square.r));
}

// What is left over beside a traced loop traces as scraps.
bool IsWholeLoop(const BoundLoop& loop, bool outer) {
    if (loop.size() != 4) return loop.size() > 4;
    float length = 0;
    for (const Ref<BoundLine>& line : loop) length += Distance(line->start, line->end);
    return outer || length >= 5;
}

}  // namespace

OutlineTracer::OutlineTracer(std::span<const BoundPoint> squares) {
    std::ranges::for_each(squares, CheckSquare);
    const CoveredRows covered(squares);
    for (const auto& [x, y, index, r] : squares) {
        for (int i = -r; i <= r; ++i) {
            for (const Vector2Int cell : {Vector2Int{x + i, y - r}, {x + i, y + r}, {x - r, y + i}, {x + r, y + i}}) {
                if (!covered.Surrounds(cell) && _edge.insert(cell).second) _starts.push_back(cell);
            }
        }
    }
    std::ranges::sort(_starts, std::greater(), [](Vector2Int cell) { return std::pair(cell.y, cell.x); });
}

std::vector<BoundLoop> OutlineTracer::Trace(Vector2Int anchor) {
    std::vector<BoundLoop> loops;
    bool outer = true;
    for (const Vector2Int start : _starts) {
        while (In(start)) {  // each loop uses up a cell at least
            BoundLoop loop = TraceLoop(start, anchor, outer);
            if (IsWholeLoop(loop, std::exchange(outer, false))) loops.push_back(std::move(loop));
        }
    }
    return loops;
}

BoundLoop OutlineTracer::TraceLoop(Vector2Int start, Vector2Int anchor, bool outer) {
    struct Walker {
        Vector2Int cell;
        int direction;
        bool alongX;

        bool operator==(const Walker&) const = default;
    };

    BoundLoop loop;
    Walker walker{start, 0, outer};
    std::vector<Walker> fruitless;  // since a cell was last used up: to meet one again is to go round for ever
    do {
        fruitless.push_back(walker);
        const size_t left = _edge.size();
        const auto [first, second] = WaysToTry(walker.cell, walker.direction, walker.alongX, outer);
        Vector2Int end = walker.cell;
        const int direction = FindEnd(walker.cell, end, first) ? first : FindEnd(walker.cell, end, second) ? second : 0;
        if (direction == 0) break;

        const auto local = [&](Vector2Int cell) { return ToVector3(cell.ToFloat() - anchor.ToFloat()); };
        loop.push_back(MakeRef<BoundLine>(local(walker.cell), local(end)));
        walker = {end, direction, !walker.alongX};
        if (_edge.size() != left) fruitless.clear();
    } while (walker.cell != start && std::ranges::find(fruitless, walker) == fruitless.end());
    _edge.erase(walker.cell);
    return loop;
}

std::array<int, 2> OutlineTracer::WaysToTry(Vector2Int cell, int lastDirection, bool alongX, bool outer) const {
    const int usual = alongX ? Right : Bottom, other = alongX ? Left : Up;
    const bool prefersOther =
        lastDirection == (alongX ? Up : Right) && In(cell + steps[other]) && (!outer || In(cell + steps[usual]));
    return prefersOther ? std::array{other, usual} : std::array{usual, other};
}

// Walks straight on to the end of the edge, or to where it branches off to the side. Whether it has moved.
bool OutlineTracer::FindEnd(Vector2Int start, Vector2Int& end, int direction) {
    const Vector2Int ahead = steps[direction], side{ahead.y, -ahead.x};
    const auto besideStart = [&](Vector2Int step) { return In(start + step); };
    for (bool stops = false; !stops && In(end + ahead);) {
        end = end + ahead;
        stops = In(end + side);
        if (UsesUp(end, direction, stops)) _edge.erase(end);
        if (end == start + ahead && std::none_of(steps.begin() + 1, steps.end(), besideStart)) _edge.erase(start);
    }
    return end != start;
}

// A cell stays where the edge will pass through it again.
bool OutlineTracer::UsesUp(Vector2Int cell, int direction, bool stops) const {
    const Vector2Int ahead = steps[direction], otherSide{-ahead.y, ahead.x};
    bool crossing = stops && In(cell + ahead);
    if (direction == Left) crossing = crossing && (!In(cell + ahead + otherSide) || In(cell + otherSide));
    if (direction == Bottom) crossing = crossing && In(cell - ahead);
    if (crossing) return false;
    return !In(cell + otherSide) || (direction == Bottom && In(cell + ahead + otherSide) && !In(cell + ahead));
}

}  // namespace game
