#include "config/grids/CityGrid.h"

#include "config/constants/CityMeasures.h"

namespace game {

int CityGrid::CityGridPosToIndex(int x, int y) {
    return x < 0 || y < 0 ? -1 : static_cast<int>(x + int64_t{CityMeasures::CityLogicWidth} * y);
}

bool CityGrid::PositonInCityRange(int x, int y) {
    const int border = CityMeasures::CityBorderWidth;
    return std::min(x, y) >= border && std::max(x, y) < CityMeasures::CityLogicWidth - border;
}

Vector2Int CityGrid::UnlockIdToAreaCoord(int id) {
    return {id % Divisor(CityMeasures::UNLOCK_AREA_X_COUNT), id / Divisor(CityMeasures::UNLOCK_AREA_Y_COUNT)};
}

Vector2Int CityGrid::UnlockIdToCoordinate(int id) {
    const auto firstTile = [](int64_t area) {
        return static_cast<int>(CityMeasures::CityBorderWidth + CityMeasures::UNLOCK_AREA_SIZE * area);
    };
    const Vector2Int area = UnlockIdToAreaCoord(id);
    return {firstTile(area.x), firstTile(area.y)};
}

int CityGrid::Divisor(int measure) {
    if (measure <= 0) throw std::domain_error("the size and the counts of the unlock areas must be positive");
    return measure;
}

}  // namespace game
