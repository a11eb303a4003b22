#include "puzzle/core/board/ZCoordinate.h"

#include "puzzle/core/elements/ZEraseDefine.h"

#include <fmt/format.h>

namespace game {

bool ZCoordinate::IsConnect(ZCoordinate other) const {
    return std::abs(int64_t(x) - other.x) + std::abs(int64_t(y) - other.y) == 1;
}

Vector2 ZCoordinate::ToMapPosition() const {
    return {(x + 0.5f) * ZEraseDefine::CELL_SIZE, (y + 0.5f) * ZEraseDefine::CELL_SIZE};
}

Vector2 ZCoordinate::CurtainEffectToMapPos() const {
    return {ToMapPosition().x, float(y) * ZEraseDefine::CELL_SIZE};
}

ZDirection ZCoordinate::MakeDirection(ZCoordinate from, ZCoordinate to) {
    using enum ZDirection;
    const ZDirection across = to.x < from.x ? LEFT : to.x > from.x ? RIGHT : NONE;
    const ZDirection along = to.y < from.y ? BOTTOM : to.y > from.y ? TOP : NONE;
    return ZDirection(int(across) | int(along));
}

float ZCoordinate::GetDistance(ZCoordinate a, ZCoordinate b) {
    const double dx = double(a.x) - b.x, dy = double(a.y) - b.y;
    return std::sqrt(float(dx * dx + dy * dy)) * ZEraseDefine::CELL_SIZE;
}

std::string ZCoordinate::ToString() const {
    return fmt::format("<{},{}>", x, y);
}

}  // namespace game
