#include "city/model/CityTiles.h"

#include "city/grid/CityUtils.h"

namespace game {

// A ring would keep itself for ever. In one, the link that led here is from an earlier search, and keeps no more.
void SearchedTile::ComeFrom(SearchedTile* before) {
    const Ref<SearchedTile> self(this);
    for (SearchedTile* tile = before; tile; tile = tile->_keptBefore.Get()) {
        if (tile->_keptBefore == this) tile->_keptBefore = nullptr;
    }
    _before = before;
    _keptBefore = before == this ? nullptr : before;
}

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
    SetParent(nullptr);
    _walkable = acrossWalkable = coverWalkable = unlockWalkable = true;
    _locked = false;
    SetAttachedBuilding({});
}

}  // namespace game
