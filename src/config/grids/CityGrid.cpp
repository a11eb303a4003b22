#include "config/grids/CityGrid.h"

#include "config/constants/CityConst.h"

namespace game {

int CityGrid::CityGridPosToIndex(int x, int y) {
    return x < 0 || y < 0 ? -1 : static_cast<int>(x + int64_t{CityConst::CityLogicWidth} * y);
}

bool CityGrid::PositonInCityRange(int x, int y) {
    const int border = CityConst::CityBorderWidth;
    return std::min(x, y) >= border && std::max(x, y) < CityConst::CityLogicWidth - border;
}

Vector2Int CityGrid::UnlockIdToAreaCoord(int id) {
    return {id % CityConst::UNLOCK_AREA_X_COUNT, id / CityConst::UNLOCK_AREA_Y_COUNT};
}

Vector2Int CityGrid::UnlockIdToCoordinate(int id) {
    const auto firstTile = [](int64_t area) {
        return static_cast<int>(CityConst::CityBorderWidth + CityConst::UNLOCK_AREA_SIZE * area);
    };
    const Vector2Int area = UnlockIdToAreaCoord(id);
    return {firstTile(area.x), firstTile(area.y)};
}

}  // namespace game
