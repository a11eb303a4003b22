#pragma once

// When the functions of the game show and unlock.

#include "foundation/Engine.h"

#include <optional>

namespace game {

enum class VisibleConditionType : int32_t {
    LandNum = 0,
    BuildingLevel = 1,
    FirstGetItem = 2,
    FirstJoinAlliance = 3,
    VipLevel = 4,
    FightCapacity = 5,
    Chapter = 6,
    Chapter2 = 7,
    NeedItem = 96,
    ArmySetoutTargetLevelSoldierNum = 97,
    ArmySetoutHeroNum = 98,
    ArmySetoutSoldierNum = 99,
    WatchAdNum = 100,
};
BOOST_DESCRIBE_ENUM(VisibleConditionType, LandNum, BuildingLevel, FirstGetItem, FirstJoinAlliance, VipLevel,
                    FightCapacity, Chapter, Chapter2, NeedItem, ArmySetoutTargetLevelSoldierNum, ArmySetoutHeroNum,
                    ArmySetoutSoldierNum, WatchAdNum)

// One condition for a function to show. Its type tells which class it has.
struct IVisibleCondition : Object {
    explicit IVisibleCondition(VisibleConditionType kind) : type(kind) {}

    const VisibleConditionType type;
};
BOOST_DESCRIBE_STRUCT(IVisibleCondition, (), (type))

struct SimpleVisibleCondition : IVisibleCondition {
    using IVisibleCondition::IVisibleCondition;
};
BOOST_DESCRIBE_STRUCT(SimpleVisibleCondition, (IVisibleCondition), ())

struct SinlgeIntParamVisibleCondition : IVisibleCondition {
    SinlgeIntParamVisibleCondition(VisibleConditionType kind, int number) : IVisibleCondition(kind), value(number) {}

    int value;
};
BOOST_DESCRIBE_STRUCT(SinlgeIntParamVisibleCondition, (IVisibleCondition), (value))

struct DoubleIntParamVisibleCondition : IVisibleCondition {
    DoubleIntParamVisibleCondition(VisibleConditionType kind, int first, int second)
        : IVisibleCondition(kind), value1(first), value2(second) {}

    int value1, value2;
};
BOOST_DESCRIBE_STRUCT(DoubleIntParamVisibleCondition, (IVisibleCondition), (value1, value2))

struct StringIntParamVisibleCondition : IVisibleCondition {
    StringIntParamVisibleCondition(VisibleConditionType kind, std::string first, int second)
        : IVisibleCondition(kind), value1(std::move(first)), value2(second) {}

    std::string value1;
    int value2;
};
BOOST_DESCRIBE_STRUCT(StringIntParamVisibleCondition, (IVisibleCondition), (value1, value2))

using VisibleConditions = std::optional<std::vector<Ref<IVisibleCondition>>>;

// "1|2001|5,2": items of a type and its parameters. None for the empty text, and a null item for an unknown type.
// Throws for a piece that is missing or no number.
VisibleConditions ParseVisibleConditions(std::string_view text);

// The city levels at which a function unlocks, from land level 1 on.
struct UnlockFunctionStruct {
    int GetNeedCityLevel(int landLevel) const { return TryGetNeedCityLevel(landLevel).value_or(0); }
    std::optional<int> TryGetNeedCityLevel(int landLevel) const;

    std::vector<int> cityLevels;
};
BOOST_DESCRIBE_STRUCT(UnlockFunctionStruct, (), (GetNeedCityLevel, TryGetNeedCityLevel, cityLevels))

}  // namespace game
