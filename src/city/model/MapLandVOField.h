/*
 * Gives C++ code and scripts one shared set of texts that name what has changed about a land. Each
 * constant is a view of a string literal, so it lasts as long as the program and passing it on
 * allocates nothing. No two constants have the same text, so a receiver can tell the changes apart
 * by the text alone. The struct holds no state of its own, and the description at the end makes
 * the constants reachable by their C++ names.
 */
#pragma once

#include "foundation/Engine.h"

namespace game {

// The changes that a land reports to its entity. Scripts raise most of them.
struct MapLandVOField {
    // A string_view compares by content, and case counts: this one matches "state", but neither
    // "State" nor "WORK_STATE".
    static constexpr std::string_view WORK_STATE = "state";
    static constexpr std::string_view WORK_QUQUE_UPDATE = "OnWorkQueueUpdate";
    static constexpr std::string_view UPGRADE_FINISH = "buildingOrUpgradeFinish";
    static constexpr std::string_view COLLECT_STATE = "CollectState";
    static constexpr std::string_view HERO_DISPATCH_STATE = "HeroDispatchState";
    static constexpr std::string_view RESOURCE_CHANGE = "ResourceChange";
    // This pair and DEFENSE_CENTER_FIRE_STATE have texts equal to their names. All the others
    // differ, so a text can't be derived from a name.
    static constexpr std::string_view TRANSPORT_START = "TRANSPORT_START";
    static constexpr std::string_view TRANSPORT_END = "TRANSPORT_END";
    static constexpr std::string_view UNLOCK_STATE_CHANE = "unlockStateChanged";
    static constexpr std::string_view DISTANCE_FACTOR_CHANGE = "OnDistanceFactorChange";
    static constexpr std::string_view BUILDING_CONNECTIVITY_CHANGE = "BuildingConnectivityChange";
    static constexpr std::string_view BUILDING_REPAIR_STATUS_CHANGE = "OnBuildingRepairStatusChange";
    static constexpr std::string_view ON_ROAD_STYLE_CHANGE = "OnRoadStyleChange";
    static constexpr std::string_view ON_OUTLINE_STATE_CHANGE = "OnOutLineStateChange";
    static constexpr std::string_view ON_CITY_LEVEL_UP = "OnCityLevelUp";
    static constexpr std::string_view FAKE_REMOVE = "FakeRemoved";
    static constexpr std::string_view ON_COORDINATION_CHANGE = "OnCoordinationChange";
    static constexpr std::string_view ON_LAND_VISIBILITY_CHANGE = "OnLandVisibilityChange";
    static constexpr std::string_view CITY_CONTRY_CHANGE = "OnCityCountryChanged";
    static constexpr std::string_view UPDATE_LAND_ASSET = "OnLandAssetUpdate";
    static constexpr std::string_view BUY_HERO_BUBBLE_STATE_UPDATE = "BuyHeroBubbleStateUpdate";
    static constexpr std::string_view ON_AREA_POCESSED_BY_ZOMBIE = "LandAreaPocessedByZombie";
    static constexpr std::string_view ON_AREA_STATE_CHANGED = "OnAreaStateChanged";
    // From here on, ten texts differ only at their end: this one has no digit, the others add 1 to
    // 9. Compare whole texts, since this one is a prefix of the other nine.
    static constexpr std::string_view FILED_UPDATE_PRESERVE = "FiledUpdatePreserved";
    static constexpr std::string_view FILED_UPDATE_PRESERVE1 = "FiledUpdatePreserved1";
    static constexpr std::string_view FILED_UPDATE_PRESERVE2 = "FiledUpdatePreserved2";
    static constexpr std::string_view FILED_UPDATE_PRESERVE3 = "FiledUpdatePreserved3";
    static constexpr std::string_view FILED_UPDATE_PRESERVE4 = "FiledUpdatePreserved4";
    static constexpr std::string_view FILED_UPDATE_PRESERVE5 = "FiledUpdatePreserved5";
    static constexpr std::string_view FILED_UPDATE_PRESERVE6 = "FiledUpdatePreserved6";
    static constexpr std::string_view FILED_UPDATE_PRESERVE7 = "FiledUpdatePreserved7";
    static constexpr std::string_view FILED_UPDATE_PRESERVE8 = "FiledUpdatePreserved8";
    static constexpr std::string_view FILED_UPDATE_PRESERVE9 = "FiledUpdatePreserved9";
    static constexpr std::string_view DEFENSE_CENTER_FIRE_STATE = "DEFENSE_CENTER_FIRE_STATE";
};
// A new constant has to be added here by hand: without that it still compiles and works in C++,
// but code that walks the description won't find it. The macro records each name as it is spelled,
// so renaming a constant changes what a lookup by name finds, while its text stays the same.
BOOST_DESCRIBE_STRUCT(MapLandVOField, (),
                      (WORK_STATE, WORK_QUQUE_UPDATE, UPGRADE_FINISH, COLLECT_STATE, HERO_DISPATCH_STATE,
                       RESOURCE_CHANGE, TRANSPORT_START, TRANSPORT_END, UNLOCK_STATE_CHANE, DISTANCE_FACTOR_CHANGE,
                       BUILDING_CONNECTIVITY_CHANGE, BUILDING_REPAIR_STATUS_CHANGE, ON_ROAD_STYLE_CHANGE,
                       ON_OUTLINE_STATE_CHANGE, ON_CITY_LEVEL_UP, FAKE_REMOVE, ON_COORDINATION_CHANGE,
                       ON_LAND_VISIBILITY_CHANGE, CITY_CONTRY_CHANGE, UPDATE_LAND_ASSET, BUY_HERO_BUBBLE_STATE_UPDATE,
                       ON_AREA_POCESSED_BY_ZOMBIE, ON_AREA_STATE_CHANGED, FILED_UPDATE_PRESERVE, FILED_UPDATE_PRESERVE1,
                       FILED_UPDATE_PRESERVE2, FILED_UPDATE_PRESERVE3, FILED_UPDATE_PRESERVE4, FILED_UPDATE_PRESERVE5,
                       FILED_UPDATE_PRESERVE6, FILED_UPDATE_PRESERVE7, FILED_UPDATE_PRESERVE8, FILED_UPDATE_PRESERVE9,
                       DEFENSE_CENTER_FIRE_STATE))

}  // namespace game
