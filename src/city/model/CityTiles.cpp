#include "city/model/CityTiles.h"

#include "city/grid/CityUtils.h"

namespace game {

CityTileVO::Map CityTileVO::InitMapCityTiles() {
    Map tiles(CityConst::CityLogicWidth);
    for (int x = 0; x < CityConst::CityLogicWidth; ++x) {
        for (int y = 0; y < CityConst::CityLogicWidth; ++y) {
            CityTileVO& tile = *tiles[x].emplace_back(MakeRef<CityTileVO>());
            tile.x = x;
            tile.y = y;
            tile.index = CityUtils::CityGridPosToIndex(x, y);
            tile.areaId = CityUtils::GetUnlockStringIdByCoordinate(x, y);
        }
    }
    return tiles;
}

int CityTileNode::Index() const {
    return WrappedSum(X, int64_t{CityConst::CityLogicWidth} * Y);
}

bool CityTileNode::Equals(const Value& other) const {
    const auto* node = other.If<CityTileNode>();
    return node && node->Index() == Index();
}

void CityTileNode::Reset() {
    GCost = hCost = 0;
    _parent = nullptr;
    _walkable = acrossWalkable = coverWalkable = unlockWalkable = true;
    _locked = false;
    SetAttachedBuilding({});
}

}  // namespace game
