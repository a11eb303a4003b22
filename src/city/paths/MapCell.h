#pragma once

#include "foundation/Engine.h"

namespace game {

// A cell of the path grid, with its marks as they were when it was asked for. The grid is twice as fine as the tiles:
// the cell (2x, 2y) is the middle of the tile (x, y), and odd cells lie on the borders between tiles.
struct MapCell {
    enum class Kind { NormalCell, EdgeCell, CornerCell };
    BOOST_DESCRIBE_NESTED_ENUM(Kind, NormalCell, EdgeCell, CornerCell)

    int x = 0, y = 0;
    int index = 0;
    bool isBlock = false, isWall = false;

    Kind kind() const { return static_cast<Kind>((x & 1) + (y & 1)); }
    Vector3 position() const;  // in the city's local frame, so y comes first. Main thread only

    bool operator==(const MapCell& other) const { return x == other.x && y == other.y; }
};
BOOST_DESCRIBE_STRUCT(MapCell, (), (x, y, index, isBlock, isWall, kind, position))

// From the target back to the cell after the start.
using CellPath = std::vector<MapCell>;

}  // namespace game

template <>
struct std::hash<game::MapCell> {
    size_t operator()(const game::MapCell& cell) const noexcept { return unsigned(cell.x) | size_t(cell.y) << 32; }
};
