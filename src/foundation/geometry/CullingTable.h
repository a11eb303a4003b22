#pragma once

#include "foundation/Engine.h"

#include <optional>
#include <vector>

namespace game {

// A grid of square cells on the ground plane, from the origin on, that lists the objects covering each cell. A
// position is (column, row). Asking for a place outside the grid logs a warning.
class CullingTable : public Object {
public:
    // Throws for a negative count.
    CullingTable(float size, int cols, int rows);
    static Ref<CullingTable> Create(float size, int cols, int rows) { return MakeRef<CullingTable>(size, cols, rows); }

    // Centred on (x, z). Its edges are rounded up to whole units; what reaches beyond the grid is left out.
    void AddObject(const Value& obj, float x, float z, float width, float length);

    Vector2 GetPosition(Vector3 point) const;  // (-1, -1) outside
    bool InBoundary(int col, int row) const;

    // The cell's own list. Null outside, and for a cell that never had an object.
    Ref<engine::List> GetDataList(Vector2 position) const;

    // The cells at most `range` away, itself included, column by column. Nothing outside.
    std::optional<std::vector<Vector2>> GetPositionsAround(Vector2 position, int range) const;

    // Empties the cells, which can then be filled again.
    void Dispose();

private:
    std::optional<Vector2Int> FindCell(Vector2 position, std::string_view what, const Value& shown) const;
    size_t IndexOf(int col, int row) const { return static_cast<size_t>(col) * _rows + row; }

    float _size;
    int _cols, _rows;
    std::vector<Ref<engine::List>> _cells;

    BOOST_DESCRIBE_CLASS(CullingTable, (),
                         (Create, AddObject, GetPosition, InBoundary, GetDataList, GetPositionsAround, Dispose), (), ())
};

}  // namespace game
