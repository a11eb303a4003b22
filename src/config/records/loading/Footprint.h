#pragma once

#include "config/records/Lazy.h"
#include "foundation/Engine.h"

namespace game {

// A second base for the records of things that cover cells of a grid. A bad `size` throws at whoever asks.
struct Footprint {
    std::string size;  // "width|height"

    // Without a `size` it is (1, 1), but has no cells. Cells come row by row.
    Vector2Int Size() const;
    const std::vector<Vector2Int>& grids() const;

protected:
    // For the reading of a row: throws for more cells than anything has. Whether the text is well formed stays open.
    void RefuseHugeSize(std::string_view column = "size") const;

private:
    Lazy<std::vector<Vector2Int>> _grids;
};

}  // namespace game
