#pragma once

#include "map/units/tutorial/BattleEnums.h"

#include <string>
#include <string_view>

namespace game::Guide::Battle {

// All in which the types of unit differ. Effects are names for BattleTemplate.
struct UnitKind {
    static const UnitKind& Of(BattleUnitType type);  // there is one for unknown types too

    float coolDown;   // seconds between two volleys
    float shotPause;  // and between two shots of one
    std::string_view fireSound, fireEffect;

    std::string_view bullet;
    BulletFlyType flight;
    float bulletSpeed;
    bool showsImpact;

    std::string_view deathSound, deathEffect;
};

inline constexpr std::string_view airBlast = "Zd_Kongxi_Hit", groundBlast = "Zd_Dimian_Hit";

// The path of a skin or an effect; empty for none.
inline std::string BattleTemplate(std::string_view name) {
    return name.empty() ? std::string() : std::string("Guide/GuideBattle/").append(name);
}

}  // namespace game::Guide::Battle
