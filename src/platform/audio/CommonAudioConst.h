/*
 * Holds fixed sound names as compile-time string views and describes them for reflection, so a
 * constant added to the struct must also go into the describe list below it to be found there.
 */
#pragma once

#include "engine/core/Describe.h"

namespace game {

// The names of the sounds that all battles share.
struct CommonAudioConst {
    static constexpr std::string_view TANK_FIRE = "PVP_Default_ShootingOfTank";
    static constexpr std::string_view AIRFORCE_FIRE = "PVP_Default_ShootingOfAirforce";
    static constexpr std::string_view MISSLE_FIRE = "PVP_Default_ShootingOfMisslelauncher";
    static constexpr std::string_view INFANTRY_DEATH = "PVP_Default_DeathOfInfantry";
    static constexpr std::string_view TANK_BOMB = "PVP_Default_BombOfTank";
};
BOOST_DESCRIBE_STRUCT(CommonAudioConst, (), (TANK_FIRE, AIRFORCE_FIRE, MISSLE_FIRE, INFANTRY_DEATH, TANK_BOMB))

}  // namespace game
