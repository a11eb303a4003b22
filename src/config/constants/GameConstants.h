#pragma once

// Names for fixed values that the game and its scripts share. Scripts may change those that aren't constexpr.

#include "engine/core/Describe.h"
#include "engine/core/math/Colour.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace game {

struct CommonConst {
    static constexpr std::string_view CORRECT_SPRITE_NAME = "Ui_common_frame_QRV_052";
    static constexpr std::string_view WRONG_SPRITE_NAME = "Ui_games_frame_QRV_003";
    static constexpr std::string_view UNIVERSAL_BUILDING_ITEM_INFO_NAME = "WorldMap/UniversalBuildingItemInfoPack";
    static constexpr std::string_view BUY_ITEM = "BuyItem";
    static constexpr std::string_view USE_ITEM = "UseItem";
    static constexpr std::string_view ITEM_DESC_BUBBLE = "ItemDescBubble";
    static constexpr std::string_view COORDINATE_CLICK = "CoordinateClick";
    static constexpr std::string_view SHARE_BUTTON_CLICK = "ShareButtonClick";
    static constexpr std::string_view REPOSITION_HOST_TABLE = "RepositionHostTable";
    static constexpr std::string_view TABLE_EXPAND_CHANGE = "TableExpandChange";

    static inline engine::Colour GRAY_1 = engine::ToColour({204, 204, 204});
    static inline engine::Colour C_FF6600 = engine::ToColour({0xFF, 0x66, 0x00});
    static inline engine::Colour C_66FF00 = engine::ToColour({0x66, 0xFF, 0x00});
};
BOOST_DESCRIBE_STRUCT(CommonConst, (),
                      (CORRECT_SPRITE_NAME, WRONG_SPRITE_NAME, UNIVERSAL_BUILDING_ITEM_INFO_NAME, BUY_ITEM, USE_ITEM,
                       ITEM_DESC_BUBBLE, COORDINATE_CLICK, SHARE_BUTTON_CLICK, REPOSITION_HOST_TABLE,
                       TABLE_EXPAND_CHANGE, GRAY_1, C_FF6600, C_66FF00))

struct DropDownListEventNames {
    static constexpr std::string_view COUNTRY_ITEM_CLICK = "CountryItemClick";
    static constexpr std::string_view DAY_ITEM_CLICK = "DayItemClick";
    static constexpr std::string_view MONTH_ITEM_CLICK = "MonthItemClick";
    static constexpr std::string_view YEAR_ITEM_CLICK = "YearItemClick";
};
BOOST_DESCRIBE_STRUCT(DropDownListEventNames, (),
                      (COUNTRY_ITEM_CLICK, DAY_ITEM_CLICK, MONTH_ITEM_CLICK, YEAR_ITEM_CLICK))

struct HotIconType {
    static constexpr std::string_view ILSample = "ILSample";
    static constexpr std::string_view MythicTitanOpenBG = "mythictitanopenbg";
    static constexpr std::string_view HeroEvolutionIcon = "";
    static constexpr std::string_view Box = "box";
};
BOOST_DESCRIBE_STRUCT(HotIconType, (), (ILSample, MythicTitanOpenBG, HeroEvolutionIcon, Box))

struct AreaExploreConditionConst {
    static constexpr std::string_view EXPLORE_NEED_BUILDING = "exploreNeedCompleted";
    static constexpr std::string_view REBUILD_NEED_BUILDING = "rebuildBuildingCompleted";
    static constexpr std::string_view PREAREA_UNLOCKED = "preAreaUnlocked";
    static constexpr std::string_view NEIGHBOUR_UNLOCKED = "neighbourUnlocked";
    static constexpr std::string_view CHAPTER_COMPLETED = "chapterCompleted";
    static constexpr std::string_view PRESERVED1 = "preserved1";
    static constexpr std::string_view PRESERVED2 = "preserved2";
    static constexpr std::string_view PRESERVED3 = "preserved3";
    static constexpr std::string_view EXPLORE_MISSION = "exploreMission";
};
BOOST_DESCRIBE_STRUCT(AreaExploreConditionConst, (),
                      (EXPLORE_NEED_BUILDING, REBUILD_NEED_BUILDING, PREAREA_UNLOCKED, NEIGHBOUR_UNLOCKED,
                       CHAPTER_COMPLETED, PRESERVED1, PRESERVED2, PRESERVED3, EXPLORE_MISSION))

// Ids of the month cards.
struct MonthCardConst {
    static constexpr std::string_view OldMonthCard = "500";
    static constexpr std::string_view BuildingMonthCard = "501";
};
BOOST_DESCRIBE_STRUCT(MonthCardConst, (), (OldMonthCard, BuildingMonthCard))

// COUNT doesn't count INVALID.
struct BuildingTypeConst {
    static constexpr uint8_t INVALID = 0;
    static constexpr uint8_t CONSTRUCTION = 1;
    static constexpr uint8_t ECONOMY = 2;
    static constexpr uint8_t MILITARY = 3;
    static constexpr uint8_t COUNT = 3;
};
BOOST_DESCRIBE_STRUCT(BuildingTypeConst, (), (INVALID, CONSTRUCTION, ECONOMY, MILITARY, COUNT))

struct WeatherType {
    static constexpr int DayAndNight = 1;
};
BOOST_DESCRIBE_STRUCT(WeatherType, (), (DayAndNight))

// What a city's work queue can be busy with.
struct LocalWorkTypeConst {
    static inline int BUILDING = 1;
    static inline int BUILDING_UPGRADE = 2;
    static inline int TRAIN = 3;
    static inline int CURE = 4;
    static inline int TECH = 5;
    static inline int CLEAN_LAND = 6;
    static inline int BUILDING_DISMANTLE = 7;
    static inline int UNLOCK_LAND = 8;
    static inline int SOLDIER_UPGRADE = 9;
    static inline int ALLIANCE_TECH = 10;
    static inline int TRANSPORT = 11;
    static inline int EXPLORE = 12;
    static inline int REAP_RES = 13;
    static inline int CITY_BUY_HERO = 99;
    static inline std::vector<int> PRESERVED;
};
BOOST_DESCRIBE_STRUCT(LocalWorkTypeConst, (),
                      (BUILDING, BUILDING_UPGRADE, TRAIN, CURE, TECH, CLEAN_LAND, BUILDING_DISMANTLE, UNLOCK_LAND,
                       SOLDIER_UPGRADE, ALLIANCE_TECH, TRANSPORT, EXPLORE, REAP_RES, CITY_BUY_HERO, PRESERVED))

}  // namespace game
