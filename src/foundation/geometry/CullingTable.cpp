#include "foundation/geometry/CullingTable.h"

#include "engine/core/Log.h"

#include <fmt/format.h>

namespace game {

using engine::Truncate;

CullingTable::CullingTable(float size, int cols, int rows) : _size(size), _cols(cols), _rows(rows) {
    if (cols < 0 || rows < 0) throw std::invalid_argument(fmt::format("a culling table of {} by {} cells", cols, rows));
    _cells.resize(IndexOf(cols, 0));
}

void CullingTable::AddObject(const Value& obj, float x, float z, float width, float length) {
    const auto cellOf = [this](float edge) { return Truncate(std::ceil(edge) / _size); };
    const int lastCol = std::min(_cols - 1, cellOf(x + width / 2));
    const int lastRow = std::min(_rows - 1, cellOf(z + length / 2));
    for (int col = std::max(0, cellOf(x - width / 2)); col <= lastCol; ++col) {
        for (int row = std::max(0, cellOf(z - length / 2)); row <= lastRow; ++row) {
            Ref<engine::List>& cell = _cells[IndexOf(col, row)];
            if (!cell) cell = MakeRef<engine::List>();
            cell->items.push_back(obj);
        }
    }
}

Vector2 CullingTable::GetPosition(Vector3 point) const {
    return FindCell(point.XZ() / _size, "Point", point).value_or(Vector2Int{-1, -1}).ToFloat();
}

bool CullingTable::InBoundary(int col, int row) const {
    return col >= 0 && col < _cols && row >= 0 && row < _rows;
}

Ref<engine::List> CullingTable::GetDataList(Vector2 position) const {
    const auto cell = FindCell(position, "Position", position);
    return cell ? _cells[IndexOf(cell->x, cell->y)] : nullptr;
}

std::optional<std::vector<Vector2>> CullingTable::GetPositionsAround(Vector2 position, int range) const {
    const auto cell = FindCell(position, "Position", position);
    if (!cell) return std::nullopt;

    range = engine::Clamp(range, -1, std::max(_cols, _rows));
    std::vector<Vector2> around;
    for (int col = std::max(0, cell->x - range); col <= std::min(_cols - 1, cell->x + range); ++col) {
        for (int row = std::max(0, cell->y - range); row <= std::min(_rows - 1, cell->y + range); ++row) {
            around.push_back(Vector2Int{col, row}.ToFloat());
        }
    }
    return around;
}

void CullingTable::Dispose() {
    std::vector<std::vector<Value>> released;  // at the end, since an object's destructor may use the table or end it
    for (const auto& cell : _cells) {
        if (cell) released.push_back(std::exchange(cell->items, {}));
    }
}

std::optional<Vector2Int> CullingTable::FindCell(Vector2 position, std::string_view what, const Value& shown) const {
    const Vector2Int cell{Truncate(position.x), Truncate(position.y)};
    if (InBoundary(cell.x, cell.y)) return cell;
    engine::Log::Warning(fmt::format("{} at {} is out of culling table's boundary.", what, shown.ToText()));
    return std::nullopt;
}

}  // namespace game
