#pragma once

// The small words in which the rules talk about the board. For their source files only.

#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/core/board/ZSegmentConfig.h"

#include <algorithm>

namespace game {

inline const ZSegmentConfig& Timing() {
    return ZEraseConfig::segConfig();
}

// Null is neither.
inline bool IsOf(const ZEraseElement* piece, ZElementGroup group) {
    return piece && piece->group() == group;
}
inline bool IsNamed(const ZEraseElement* piece, ZElementName name) {
    return piece && piece->name() == name;
}

inline bool IsMatching(const ZEraseElement& piece) {
    return piece.GetCommonValue(ZEraseElement::CommonIntKey::MATCHING) != 0;
}

// The levels of an obstacle are consecutive kinds.
inline ZElementName LevelBelow(ZElementName name) {
    return ZElementName(uint32_t(name) - 1);
}
inline ZElementName LevelAbove(ZElementName name) {
    return ZElementName(uint32_t(name) + 1);
}

inline bool HasJamAt(const ZEraseMap& map, ZCoordinate at) {
    const ZEraseCell* cell = map.GetCell(at);
    return cell && cell->hasJam();
}

// Jam lies there, and nothing on it keeps it from spreading.
inline bool HasOpenJamAt(const ZEraseMap& map, ZCoordinate at) {
    return HasJamAt(map, at) && map.GetCell(at)->canGenJam();
}

inline bool HasCell(std::span<const ZCoordinate> cells, ZCoordinate cell) {
    return std::ranges::find(cells, cell) != cells.end();
}

inline void AddCellOnce(std::vector<ZCoordinate>& cells, ZCoordinate cell) {
    if (!HasCell(cells, cell)) cells.push_back(cell);
}

// Each position from `from` on until the edge of the board, holes included.
inline std::vector<ZCoordinate> Walk(const ZEraseMap& map, ZCoordinate from, ZDirection direction) {
    std::vector<ZCoordinate> positions;
    for (ZCoordinate at = from; at.IsInBox(map.width(), map.height()); at = at + direction) {
        positions.push_back(at);
        if (at + direction == at) break;
    }
    return positions;
}

// The order of the scans that don't go by ZEraseMap::Cells: from the bottom, each row from the left.
inline std::vector<ZEraseCell*> CellsByRow(const ZEraseMap& map) {
    std::vector<ZEraseCell*> cells;
    cells.reserve(map.Cells().size());
    for (int y = 0; y < map.height(); ++y) {
        for (int x = 0; x < map.width(); ++x) {
            if (ZEraseCell* cell = map.GetCell(x, y)) cells.push_back(cell);
        }
    }
    return cells;
}

}  // namespace game
