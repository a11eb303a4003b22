#pragma once

#include "city/CityTypes.h"
#include "city/areas/UnlockLandVO.h"
#include "city/grid/CityUtils.h"
#include "map/MapFixture.h"

namespace game {

// The map's managers with the city's types, for a city on the cell (600, 600).
class CityFixture : public MapFixture {
protected:
    static constexpr int cityCell = 600;

    explicit CityFixture(Content content = Content::Temporary) : MapFixture(content) { AddCityTypes(); }

    // Of the player's city, as scripts set it up.
    Ref<UnlockLandVO> MakeArea(int id) {
        const auto area = MakeRef<UnlockLandVO>();
        const Vector2Int corner = CityUtils::UnlockIdToCoordinate(id);
        area->set_x(corner.x);
        area->set_y(corner.y);
        area->set_gridSize(8);
        area->set_index(id);
        area->metaId = std::to_string(id);
        area->isSelf = true;
        area->cityLongId = 5;
        area->cityGlobalX = area->cityGlobalY = cityCell;
        area->cornerMap = corners;
        area->RectifyCoorinateInfo();
        return area;
    }

    // Adds each change that the element reports to `changes`.
    void Listen(ObservedElement& element) {
        element.onFieldChanged.Add([this](const std::string& name) { changes.push_back(name); }).Keep();
    }

    const Ref<AreaCornerMap> corners = MakeRef<AreaCornerMap>();
    std::vector<std::string> changes;
};

}  // namespace game
