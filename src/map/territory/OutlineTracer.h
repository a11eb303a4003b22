#pragma once

#include "map/territory/BoundShapes.h"

#include <boost/unordered/unordered_flat_set.hpp>

namespace game {

// Follows the cells at the edge of a group of squares, using them up as it goes. Squares may reach out of the map. The
// cost follows their circumference, not their area.
class OutlineTracer : BoundDirections {
public:
    // Throws for a square that is wider than the map, or far outside it.
    explicit OutlineTracer(std::span<const BoundPoint> squares);

    // The outer loop first, then those of the holes. It always ends; where the edge is tangled, a loop may stay open.
    std::vector<BoundLoop> Trace(Vector2Int anchor);

private:
    struct CellHash {
        size_t operator()(Vector2Int cell) const { return size_t{uint32_t(cell.y)} << 32 | uint32_t(cell.x); }
    };

    bool In(Vector2Int cell) const { return _edge.contains(cell); }
    BoundLoop TraceLoop(Vector2Int start, Vector2Int anchor, bool outer);
    std::array<int, 2> WaysToTry(Vector2Int cell, int lastDirection, bool alongX, bool outer) const;
    bool FindEnd(Vector2Int start, Vector2Int& end, int direction);
    bool UsesUp(Vector2Int cell, int direction, bool stops) const;

    boost::unordered_flat_set<Vector2Int, CellHash> _edge;
    std::vector<Vector2Int> _starts;  // all of the edge, by falling y and then x
};

}  // namespace game
