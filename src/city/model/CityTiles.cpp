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

// A ring would keep itself for ever. In one, the link that led here is from an earlier search, and keeps no more.
void CityTileNode::SetParent(CityTileNode* parent) {
    const Ref<CityTileNode> self(this);
    for (CityTileNode* node = parent; node; node = node->_keptParent.Get()) {
        if (node->_keptParent == this) node->_keptParent = nullptr;
    }
    _parent = parent;
    _keptParent = parent == this ? nullptr : parent;
}

void CityTileNode::Reset() {
    GCost = hCost = 0;
    SetParent(nullptr);
    _walkable = acrossWalkable = coverWalkable = unlockWalkable = true;
    _locked = false;
    SetAttachedBuilding({});
}

}  // namespace game
