#pragma once

// The ids of the components within one entity. Where the two tables disagree, the entity's kind decides.

#include "engine/core/Describe.h"

#include <cstdint>
#include <vector>

namespace game {

// For the nodes of the world map.
struct MapComponentType {
    static constexpr uint8_t TEMPLATE_COMP = 1;
    static constexpr uint8_t COMMON_SINGLE_SPRITE_COMP = 2;
    static constexpr uint8_t BUILDING_SCAFFOLD = 13;
    static constexpr uint8_t OCCUPY_RES_INFO_BAR = 14;
    static constexpr uint8_t ARMY_INFO_BAR = 20;
    static constexpr uint8_t MAP_LEVEL_INFO = 21;
    static constexpr uint8_t MAP_GROUP_COMP = 22;
    static constexpr uint8_t MAP_EVENT_BUBBLE = 23;
    static constexpr uint8_t MAP_EFFECT = 31;
    static constexpr uint8_t MAP_SELECTR = 32;
    static constexpr uint8_t MAP_ALLIANCE_BUILDING_BOUND = 34;
    static constexpr uint8_t MAP_ALLIANCE_BAR = 35;
    static constexpr uint8_t MAP_ALLIANCE_INFO_BAR = 36;
    static constexpr uint8_t AllIANCE_BUILDING_BATTLE_VICTORY = 38;
    static constexpr uint8_t AllIANCE_BUILDING_BATTLE_DEFEAT = 39;
    static constexpr uint8_t MAP_SUPER_MARKET_NPC = 41;
    static constexpr uint8_t MAP_CASTLE_BAR = 42;
    static constexpr uint8_t MAP_CASTLE_INFO_BAR = 43;
    static constexpr uint8_t MAP_RES_BUBBLE = 190;
    static constexpr uint8_t MAP_RES_SELECT = 200;
    static constexpr uint8_t MAP_RES_PROTECTION = 201;
    static constexpr uint8_t MAP_CASTLE_PROTECT = 202;
    static constexpr uint8_t MAP_CASTLE_PVEPVE_BAR = 203;
    static constexpr uint8_t MAP_CASTLE_NO_ALLIANCE = 204;
    static constexpr uint8_t MAP_CASTLE_FIGHTING = 205;
    static constexpr uint8_t MAP_ARMY_LEVEL = 206;
};
BOOST_DESCRIBE_STRUCT(MapComponentType, (),
                      (TEMPLATE_COMP, COMMON_SINGLE_SPRITE_COMP, BUILDING_SCAFFOLD, OCCUPY_RES_INFO_BAR, ARMY_INFO_BAR,
                       MAP_LEVEL_INFO, MAP_GROUP_COMP, MAP_EVENT_BUBBLE, MAP_EFFECT, MAP_SELECTR,
                       MAP_ALLIANCE_BUILDING_BOUND, MAP_ALLIANCE_BAR, MAP_ALLIANCE_INFO_BAR,
                       AllIANCE_BUILDING_BATTLE_VICTORY, AllIANCE_BUILDING_BATTLE_DEFEAT, MAP_SUPER_MARKET_NPC,
                       MAP_CASTLE_BAR, MAP_CASTLE_INFO_BAR, MAP_RES_BUBBLE, MAP_RES_SELECT, MAP_RES_PROTECTION,
                       MAP_CASTLE_PROTECT, MAP_CASTLE_PVEPVE_BAR, MAP_CASTLE_NO_ALLIANCE, MAP_CASTLE_FIGHTING,
                       MAP_ARMY_LEVEL))

// For all others. Two names share the 8.
struct MapEntityComponentType {
    static constexpr uint8_t TEMPLATE_COMP = 1;
    static constexpr uint8_t COMMON_SINGLE_SPRITE_COMP = 2;
    static constexpr uint8_t MAP_TERRAIN = 3;
    static constexpr uint8_t BUILDING_SPRITE_COMP = 4;
    static constexpr uint8_t BUILDING_UPGRADE_MARKER = 5;
    static constexpr uint8_t NPC_DIALOG_BUBBLE = 8;
    static constexpr uint8_t BUILDING_BUBBLE = 7;
    static constexpr uint8_t BUILDING_TRANSPORT_BAR = 8;
    static constexpr uint8_t BUILDING_TRANSPORT_BUSY_EFFECT = 9;
    static constexpr uint8_t BUILDING_TRANSPORT_IDLE_EFFECT = 10;
    static constexpr uint8_t TECH_EFFECT = 11;
    static constexpr uint8_t SOLDIDER_IDLE = 12;
    static constexpr uint8_t BUILDING_SCAFFOLD = 13;
    static constexpr uint8_t BUILDING_WORK_QUEUE_BAR = 14;
    static constexpr uint8_t HOSPITAL_IDLE = 15;
    static constexpr uint8_t HOSPITAL_BUSY = 16;
    static constexpr uint8_t CLEAN_BUBBLE = 17;
    static constexpr uint8_t COMMON_ENTITY_GUIDE = 18;
    static constexpr uint8_t UNLOCK_BUBBLE = 19;
    static constexpr uint8_t ARMY_INFO_BAR = 20;
    static constexpr uint8_t MAP_LEVEL_INFO = 21;
    static constexpr uint8_t MAP_GROUP_COMP = 22;
    static constexpr uint8_t EXPLORE_BUBBLE = 23;
    static constexpr uint8_t CITY_PROTECTION = 24;
    static constexpr uint8_t CITY_BURN = 25;
    static constexpr uint8_t MAP_CITY_INFO = 26;
    static constexpr uint8_t MAP_CITY_HEAD_INFO = 27;
    static constexpr uint8_t TIMELINE_DIALOG_BUBBLE = 28;
    static constexpr uint8_t NPC = 29;
    static constexpr uint8_t NPC_BUBBLE = 30;
    static constexpr uint8_t MAP_EFFECT = 31;
    static constexpr uint8_t MAP_SELECTR = 32;
    static constexpr uint8_t RESOURCE_BUILDING_FLOAT_TEXT = 33;
    static constexpr uint8_t MAP_ALLIANCE_BUILDING_BOUND = 34;
    static constexpr uint8_t MAP_ALLIANCE_BAR = 35;
    static constexpr uint8_t MAP_ALLIANCE_INFO_BAR = 36;
    static constexpr uint8_t MAP_FLAG = 37;
    static constexpr uint8_t AllIANCE_BUILDING_BATTLE_VICTORY = 38;
    static constexpr uint8_t AllIANCE_BUILDING_BATTLE_DEFEAT = 39;
    static constexpr uint8_t BUILDING_RESOURCE_BAR = 40;
    static constexpr uint8_t HOSPITAL_IDLE_CRIT = 41;
    static constexpr uint8_t BUILDING_ELECTRICITY_BUSY = 42;
    static constexpr uint8_t BUILDING_UPGRADE_COMPLETE = 43;
    static constexpr uint8_t AREA_EXPLORING_EFFECT = 44;
    static constexpr uint8_t AREA_MISSION_NOT_COMPLETE = 45;
    static constexpr uint8_t AREA_INITIAL_EVENTS = 46;
    static constexpr uint8_t AREA_NEW_UNLOCK_EFFECT = 47;
    static constexpr uint8_t INNERMAP_BATTLE_BUBBLE = 48;
    static constexpr uint8_t BUILDING_MOVE_EFFECT_COMPONENT = 49;
    static constexpr uint8_t ARMY = 50;
    static constexpr uint8_t LINE = 51;
    static constexpr uint8_t MAP_CITY_SMALL_VIEW = 52;
    static constexpr uint8_t ARMY_BUBBLE = 53;
    static constexpr uint8_t SMOKE_STATE = 54;
    static constexpr uint8_t BURN_STATE = 55;
    static constexpr uint8_t DEAD_RISING_BATTLE_BUBBLE = 56;
    static constexpr uint8_t WATCH_TOWER_SHINE_EFFECT = 57;
    static constexpr uint8_t CLEAN_COLLECT_BUBBLE = 58;
    static constexpr uint8_t MAP_CITY_LOD_SEVEN_VIEW = 59;
    static constexpr uint8_t MAP_CITY_PLUNDER_ZIMBIE = 60;
    static constexpr uint8_t MAP_CITY_EVENT_COVER_HEAD = 61;
    static constexpr uint8_t MAP_CITY_EVENT_COVER_TEMPLATE = 62;
    static constexpr uint8_t MAP_CITY_BUILDING_UPGRADE_REDUCE_TIME = 63;
    static constexpr uint8_t CITY_REWARD_COVER_CLEAN_EFFECT = 64;
    static constexpr uint8_t INNERMAP_BATTLE_LEVEL_UI = 65;
    static constexpr uint8_t FARM_FOOD_PRODUCT = 66;
    static constexpr uint8_t WOOD_FACTORY = 67;
    static constexpr uint8_t IronFactory = 68;
    static constexpr uint8_t OilWell = 69;
    static constexpr uint8_t TECH_Idle = 70;
    static constexpr uint8_t VehicleTrainEffect = 71;
    static constexpr uint8_t VehicleTrainIdle = 72;
    static constexpr uint8_t DefenseCenterSmoking = 73;
    static constexpr uint8_t DefenseCenterFire = 74;
    static constexpr uint8_t PRESERVED1 = 100;
    static constexpr uint8_t PRESERVED2 = 101;
    static constexpr uint8_t PRESERVED3 = 102;
    static constexpr uint8_t PRESERVED4 = 103;
    static constexpr uint8_t PRESERVED5 = 104;
    static constexpr uint8_t PRESERVED6 = 105;
    static constexpr uint8_t PRESERVED7 = 106;
    static constexpr uint8_t PRESERVED8 = 107;
    static constexpr uint8_t PRESERVED9 = 108;
    static constexpr uint8_t PRESERVED10 = 109;
    static constexpr uint8_t PRESERVED11 = 110;
    static constexpr uint8_t PRESERVED12 = 111;
    static constexpr uint8_t PRESERVED13 = 112;
    static constexpr uint8_t PRESERVED14 = 113;
    static constexpr uint8_t PRESERVED15 = 114;
    static inline const std::vector<int> PRESERVED;
};
BOOST_DESCRIBE_STRUCT(
    MapEntityComponentType, (),
    (TEMPLATE_COMP, COMMON_SINGLE_SPRITE_COMP, MAP_TERRAIN, BUILDING_SPRITE_COMP, BUILDING_UPGRADE_MARKER,
     NPC_DIALOG_BUBBLE, BUILDING_BUBBLE, BUILDING_TRANSPORT_BAR, BUILDING_TRANSPORT_BUSY_EFFECT,
     BUILDING_TRANSPORT_IDLE_EFFECT, TECH_EFFECT, SOLDIDER_IDLE, BUILDING_SCAFFOLD, BUILDING_WORK_QUEUE_BAR,
     HOSPITAL_IDLE, HOSPITAL_BUSY, CLEAN_BUBBLE, COMMON_ENTITY_GUIDE, UNLOCK_BUBBLE, ARMY_INFO_BAR, MAP_LEVEL_INFO,
     MAP_GROUP_COMP, EXPLORE_BUBBLE, CITY_PROTECTION, CITY_BURN, MAP_CITY_INFO, MAP_CITY_HEAD_INFO,
     TIMELINE_DIALOG_BUBBLE, NPC, NPC_BUBBLE, MAP_EFFECT, MAP_SELECTR, RESOURCE_BUILDING_FLOAT_TEXT,
     MAP_ALLIANCE_BUILDING_BOUND, MAP_ALLIANCE_BAR, MAP_ALLIANCE_INFO_BAR, MAP_FLAG, AllIANCE_BUILDING_BATTLE_VICTORY,
     AllIANCE_BUILDING_BATTLE_DEFEAT, BUILDING_RESOURCE_BAR, HOSPITAL_IDLE_CRIT, BUILDING_ELECTRICITY_BUSY,
     BUILDING_UPGRADE_COMPLETE, AREA_EXPLORING_EFFECT, AREA_MISSION_NOT_COMPLETE, AREA_INITIAL_EVENTS,
     AREA_NEW_UNLOCK_EFFECT, INNERMAP_BATTLE_BUBBLE, BUILDING_MOVE_EFFECT_COMPONENT, ARMY, LINE, MAP_CITY_SMALL_VIEW,
     ARMY_BUBBLE, SMOKE_STATE, BURN_STATE, DEAD_RISING_BATTLE_BUBBLE, WATCH_TOWER_SHINE_EFFECT, CLEAN_COLLECT_BUBBLE,
     MAP_CITY_LOD_SEVEN_VIEW, MAP_CITY_PLUNDER_ZIMBIE, MAP_CITY_EVENT_COVER_HEAD, MAP_CITY_EVENT_COVER_TEMPLATE,
     MAP_CITY_BUILDING_UPGRADE_REDUCE_TIME, CITY_REWARD_COVER_CLEAN_EFFECT, INNERMAP_BATTLE_LEVEL_UI, FARM_FOOD_PRODUCT,
     WOOD_FACTORY, IronFactory, OilWell, TECH_Idle, VehicleTrainEffect, VehicleTrainIdle, DefenseCenterSmoking,
     DefenseCenterFire, PRESERVED1, PRESERVED2, PRESERVED3, PRESERVED4, PRESERVED5, PRESERVED6, PRESERVED7, PRESERVED8,
     PRESERVED9, PRESERVED10, PRESERVED11, PRESERVED12, PRESERVED13, PRESERVED14, PRESERVED15, PRESERVED))

}  // namespace game
