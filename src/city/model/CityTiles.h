#pragma once

#include "city/model/MapLandVO.h"
#include "engine/core/NodeQueue.h"

namespace game {

// A tile that a search of the scripts has come to. It keeps the one before it, since a search may hold no more than the
// end of its way.
class SearchedTile : public engine::QueueNode {
protected:
    SearchedTile* Before() const { return _before; }
    void ComeFrom(SearchedTile* before);

private:
    Weak<SearchedTile> _before;
    Ref<SearchedTile> _keptBefore;  // the same, unless a later search made that a ring
};

// A tile of a city's model, with the land that stands on it.
class CityTileVO : public SearchedTile {
public:
    using Map = std::vector<std::vector<Ref<CityTileVO>>>;  // [x][y]

    static Map InitMapCityTiles();

    float FCost() const { return GCost + hCost; }
    CityTileVO* Parent() const { return static_cast<CityTileVO*>(Before()); }
    void SetParent(CityTileVO* parent) { ComeFrom(parent); }

    int x = 0, y = 0, index = 0;
    std::string areaId;
    Ref<MapLandVO> refNode;
    float GCost = 0, hCost = 0;

    BOOST_DESCRIBE_CLASS(CityTileVO, (engine::QueueNode),
                         (InitMapCityTiles, FCost, Parent, SetParent, x, y, index, areaId, refNode, GCost, hCost), (),
                         ())
};

// A tile of a grid that scripts make and search by themselves.
class CityTileNode : public SearchedTile {
public:
    CityTileNode(int x, int y, Vector3 localPos) : X(x), Y(y), LocalPos(localPos) {}
    static Ref<CityTileNode> Make(int x, int y, Vector3 localPos) { return MakeRef<CityTileNode>(x, y, localPos); }

    int Index() const;
    bool Equals(const Value& other) const;  // a node of the same index
    bool opEquals(const CityTileNode& other) const { return Index() == other.Index(); }

    float FCost() const { return GCost + hCost; }
    void SetGCost(float cost) { GCost = cost; }
    void SetHCost(float cost) { hCost = cost; }
    CityTileNode* Parent() const { return static_cast<CityTileNode*>(Before()); }
    void SetParent(CityTileNode* parent) { ComeFrom(parent); }

    bool walkable() const { return _walkable && unlockWalkable; }
    void set_walkable(bool value) { _walkable = value; }
    bool locked() const { return _locked; }
    void SetLockState(bool value) { _locked = value; }

    void SetAttachedBuilding(Value building) { _occupiedObject = std::move(building); }
    Value OccupiedObject() const { return _occupiedObject; }
    bool isAvailable() const { return _occupiedObject.IsNone(); }

    void Reset();  // as new, but unlocked

    const int X, Y;
    const Vector3 LocalPos;
    float GCost = 0, hCost = 0;
    bool acrossWalkable = true, coverWalkable = true, unlockWalkable = true;

private:
    Value _occupiedObject;
    bool _walkable = true, _locked = true;

    BOOST_DESCRIBE_CLASS(CityTileNode, (engine::QueueNode),
                         (Make, Index, Equals, opEquals, FCost, SetGCost, SetHCost, Parent, SetParent, walkable,
                          set_walkable, locked, SetLockState, SetAttachedBuilding, OccupiedObject, isAvailable, Reset,
                          X, Y, LocalPos, GCost, hCost, acrossWalkable, coverWalkable, unlockWalkable),
                         (), ())
};

}  // namespace game
