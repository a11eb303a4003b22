#pragma once

#include "puzzle/core/board/ZEraseCell.h"
#include "puzzle/core/board/ZMapUtil.h"

namespace game {

// The grid of one page. A position without a cell is a hole, or air when pieces fall across it. Asking about a hole
// or a position outside gives null or false, and changing it does nothing.
class ZEraseMapBase : public Object {
public:
    // A cell at every position. Each side is from 1 to 20 cells.
    virtual void InitMap(int width, int height);
    int width() const { return _cells.width(); }
    int height() const { return _cells.height(); }

    void AddCell(ZCoordinate at);
    void RemoveCell(ZCoordinate at);

    ZEraseCell* GetCell(ZCoordinate at) const { return _cells[at].Get(); }
    ZEraseCell* GetCell(int x, int y) const { return GetCell({x, y}); }
    bool IsInside(ZCoordinate at) const { return GetCell(at) != nullptr; }
    bool IsAirCell(ZCoordinate at) const { return std::ranges::find(_airCells, at) != _airCells.end(); }
    const std::vector<ZCoordinate>& airCells() const { return _airCells; }

    // All cells in the order of most scans: column by column from the left, each from the bottom.
    const std::vector<ZEraseCell*>& Cells() const { return _scan; }

    ZEraseElement* GetElement(ZCoordinate at, ZElementLayer layer, ZCellShape shape = ZCellShape::CENTER) const {
        const ZEraseCell* cell = GetCell(at);
        return cell ? cell->Get(layer, shape) : nullptr;
    }
    ZEraseElement* GetElementOrEmpty(ZCoordinate at, ZElementLayer layer, ZCellShape shape = ZCellShape::CENTER) const;
    // Null in a frozen cell.
    ZEraseElement* GetElementCanBeLinked(ZCoordinate at, ZElementLayer layer,
                                         ZCellShape shape = ZCellShape::CENTER) const;
    // As those of the cell, over all layers.
    ZEraseElement* GetTopElement(ZCoordinate at) const;
    ZEraseElement* GetTopBottomElement(ZCoordinate at) const;
    ZEraseElement* GetBottomElement(ZCoordinate at) const;

    bool IsObjectCanLink(ZCoordinate at) const {
        const ZEraseCell* cell = GetCell(at);
        return cell && !cell->isFrozen() && cell->canSwap();
    }
    bool IsObjectCanDrop(ZCoordinate at) const {
        const ZEraseCell* cell = GetCell(at);
        return cell && cell->canDrop();
    }

    // Into this one cell, on the piece's own layer. A large piece is set into each of its cells in turn.
    void SetElement(ZCoordinate at, ZEraseElement& piece, bool setCoordinate = true);
    // Out of all the cells it covers. It keeps its coordinates.
    Ref<ZEraseElement> RemoveElement(ZCoordinate at, ZElementLayer layer, ZCellShape shape = ZCellShape::CENTER);
    // Out of its last cell, which it then no longer covers; of exactly two, out of both.
    Ref<ZEraseElement> RemoveSingleElement(ZCoordinate at, ZElementLayer layer, ZCellShape shape = ZCellShape::CENTER);

protected:
    std::vector<ZCoordinate> _airCells;

private:
    void ListCells();
    void ClearSlots(std::span<const ZCoordinate> cells, ZElementLayer layer, ZCellShape shape);

    ZMapUtil<Ref<ZEraseCell>> _cells;
    std::vector<ZEraseCell*> _scan;

    BOOST_DESCRIBE_CLASS(ZEraseMapBase, (),
                         (InitMap, width, height, AddCell, RemoveCell, (ZEraseCell * (ZCoordinate) const) GetCell,
                          (ZEraseCell * (int, int) const) GetCell, IsInside, IsAirCell, airCells, GetElement,
                          GetElementOrEmpty, GetElementCanBeLinked, GetTopElement, GetTopBottomElement,
                          GetBottomElement, IsObjectCanLink, IsObjectCanDrop, SetElement, RemoveElement,
                          RemoveSingleElement),
                         (), ())
};

}  // namespace game
