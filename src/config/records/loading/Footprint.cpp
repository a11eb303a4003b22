#include "config/records/loading/Footprint.h"

#include "foundation/helpers/CommonUtil.h"

#include <fmt/format.h>

namespace game {

Vector2Int Footprint::Size() const {
    return CommonUtil::GetVector2IntSize(size);
}

const std::vector<Vector2Int>& Footprint::grids() const {
    return _grids.Get([&] { return CommonUtil::GetVector2IntArrBySize(size); });
}

void Footprint::RefuseHugeSize(std::string_view column) const {
    Parts sides(size, '|');
    const int64_t width = TryParse<int>(*sides).value_or(0);
    const int64_t height = TryParse<int>(*++sides).value_or(0);
    if (width * height <= CommonUtil::mostFootprintCells) return;
    throw std::out_of_range(
        fmt::format("column {}: '{}' has more than {} cells", column, size, CommonUtil::mostFootprintCells));
}

}  // namespace game
