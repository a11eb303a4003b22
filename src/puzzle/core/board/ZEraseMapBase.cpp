#include "puzzle/core/board/ZEraseMapBase.h"

namespace game {

void ZEraseMapBase::InitMap(int width, int height) {
    if (width < 1 || width > ZEraseDefine::MAX_MAP_W || height < 1 || height > ZEraseDefine::MAX_MAP_H) {
        throw std::out_of_range(fmt::format("A board can't be {} by {} cells", width, height));
    }
    ZMapUtil<Ref<ZEraseCell>> cells(width, height, nullptr);
    for (int x = 0; x < width; ++x) {
        for (int y = 0; y < height; ++y) cells.Set(x, y, MakeRef<ZEraseCell>(ZCoordinate{x, y}));
    }
    _cells = std::move(cells);
    _airCells.clear();
    ListCells();
}

void ZEraseMapBase::AddCell(ZCoordinate at) {
    if (!_cells.IsInMap(at.x, at.y)) throw std::out_of_range(at.ToString() + " is not on the board");
    if (IsInside(at)) return;
    _cells.Set(at.x, at.y, MakeRef<ZEraseCell>(at));
    ListCells();
}

void ZEraseMapBase::RemoveCell(ZCoordinate at) {
    std::erase(_scan, GetCell(at));
    _cells.Set(at.x, at.y, nullptr);
}

void ZEraseMapBase::ListCells() {
    _scan.clear();
    for (int x = 0; x < width(); ++x) {
        for (int y = 0; y < height(); ++y) {
            if (ZEraseCell* cell = GetCell(x, y)) _scan.push_back(cell);
        }
    }
}

ZEraseElement* ZEraseMapBase::GetElementOrEmpty(ZCoordinate at, ZElementLayer layer, ZCellShape shape) const {
    const ZEraseCell* cell = GetCell(at);
    return cell ? &cell->GetOrEmpty(layer, shape) : nullptr;
}

ZEraseElement* ZEraseMapBase::GetElementCanBeLinked(ZCoordinate at, ZElementLayer layer, ZCellShape shape) const {
    const ZEraseCell* cell = GetCell(at);
    return cell && !cell->isFrozen() ? cell->Get(layer, shape) : nullptr;
}

ZEraseElement* ZEraseMapBase::GetTopElement(ZCoordinate at) const {
    const ZEraseCell* cell = GetCell(at);
    return cell ? cell->GetTopElement(ZElementLayer::SAND) : nullptr;
}

ZEraseElement* ZEraseMapBase::GetTopBottomElement(ZCoordinate at) const {
    const ZEraseCell* cell = GetCell(at);
    return cell ? cell->GetTopBottomElement(ZElementLayer::SAND) : nullptr;
}

ZEraseElement* ZEraseMapBase::GetBottomElement(ZCoordinate at) const {
    const ZEraseCell* cell = GetCell(at);
    return cell ? cell->GetBottomElement() : nullptr;
}

void ZEraseMapBase::SetElement(ZCoordinate at, ZEraseElement& piece, bool setCoordinate) {
    ZEraseCell* cell = GetCell(at);
    if (!cell) return;
    if (setCoordinate) piece.SetCoordinate(at);
    cell->Set(piece.layer(), piece);
}

Ref<ZEraseElement> ZEraseMapBase::RemoveElement(ZCoordinate at, ZElementLayer layer, ZCellShape shape) {
    Ref<ZEraseElement> piece = GetElement(at, layer, shape);
    if (piece) ClearSlots(piece->GetCoordinates(), layer, shape);
    return piece;
}

Ref<ZEraseElement> ZEraseMapBase::RemoveSingleElement(ZCoordinate at, ZElementLayer layer, ZCellShape shape) {
    Ref<ZEraseElement> piece = GetElement(at, layer, shape);
    if (!piece) return {};
    const std::span covered = piece->GetCoordinates();
    ClearSlots(covered.size() <= 2 ? covered : covered.last(1), layer, shape);
    piece->ResetCoordinate();
    return piece;
}

void ZEraseMapBase::ClearSlots(std::span<const ZCoordinate> cells, ZElementLayer layer, ZCellShape shape) {
    for (const ZCoordinate at : cells) {
        if (ZEraseCell* cell = GetCell(at)) cell->Remove(layer, shape);
    }
}

}  // namespace game
