/*
 * Holds one errand as plain data: a tile, a building, a hero, a kind of work and a behaviour,
 * which nothing here keeps in step. A land refers to it through npcWork and drops it when
 * recycled.
 */
#pragma once

#include "config/tables/city/CityTables.h"

namespace game {

enum class NpcBehaviorType {
    None,
    Wood,
    Water,
    Food,
    Oil,
    Iron,
    Gold,
    Electricity,
    Trade,
    Builiding,
    Explore,
    Waiting,
    // The numbers jump here: Waiting is 11, but Infantry is 30 and Archer 32. They jump again at
    // Enemy, so FakeBuildingWorker is 74.
    Infantry = 30,
    Rider,
    Archer,
    Enemy = 66,
    BBQProvider,
    StayPosition,
    BuildingBoringStay,
    OilElectricProvider,
    StayInBuilding,
    GoToTile,
    LimitedAreaRandomWalk,
    FakeBuildingWorker,
    // Not what a new work starts with: that is None, which is 0.
    Default = 99,
};
BOOST_DESCRIBE_ENUM(NpcBehaviorType, None, Wood, Water, Food, Oil, Iron, Gold, Electricity, Trade, Builiding, Explore,
                    Waiting, Infantry, Rider, Archer, Enemy, BBQProvider, StayPosition, BuildingBoringStay,
                    OilElectricProvider, StayInBuilding, GoToTile, LimitedAreaRandomWalk, FakeBuildingWorker, Default)

// A piece of work that somebody was sent to do.
class NpcWorkVO : public Object {
public:
    Vector2 tilePos;
    int tileIndex = -1;
    CityWorkType workType = CityWorkType::None;
    NpcBehaviorType bType = NpcBehaviorType::None;
    // A land's own buildingId starts as 0, so a fresh work doesn't match a fresh land.
    int64_t buildingId = -1;
    std::string heroId;

    BOOST_DESCRIBE_CLASS(NpcWorkVO, (), (tilePos, tileIndex, workType, bType, buildingId, heroId), (), ())
};

}  // namespace game
