#include "config/records/Footprint.h"

#include "foundation/text/CommonUtil.h"

namespace game {

Vector2Int Footprint::Size() const {
    return CommonUtil::GetVector2IntSize(size);
}

const std::vector<Vector2Int>& Footprint::grids() const {
    return _grids.Get([&] { return CommonUtil::GetVector2IntArrBySize(size); });
}

}  // namespace game
