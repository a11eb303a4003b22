#pragma once

#include "engine/core/Describe.h"

namespace game {

// The currencies and resources, numbered as in tables and messages.
enum class GameCurrencyEnum : int32_t {
    Uninitialize = -2,
    Invalid = -1,
    Diamond = 1,
    PresentDiamond = 5,
    Food = 6,
    Wood = 7,
    Water = 8,
    Iron = 9,
    Gold = 10,
    Oil = 11,
    Electricity = 12,
    POPULARITY = 13,
    SOLDIERLEGION = 14,
    HERO_EXP = 15,
    HERO_DEVELOP_EXP = 16,
    SURVIVOR_TOKEN = 17,
    AllianceHonor = 22,
    TokenZIV = 23,
    Match3Energy = 26,
    Stamina = 30,
    AllianceFund = 40,
    RaidEnergy = 44,
    TowerCoin = 48,
    VIPPoint = 50,
};
BOOST_DESCRIBE_ENUM(GameCurrencyEnum, Uninitialize, Invalid, Diamond, PresentDiamond, Food, Wood, Water, Iron, Gold,
                    Oil, Electricity, POPULARITY, SOLDIERLEGION, HERO_EXP, HERO_DEVELOP_EXP, SURVIVOR_TOKEN,
                    AllianceHonor, TokenZIV, Match3Energy, Stamina, AllianceFund, RaidEnergy, TowerCoin, VIPPoint)

}  // namespace game
