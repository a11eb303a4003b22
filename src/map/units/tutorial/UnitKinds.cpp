#include "map/units/tutorial/UnitKinds.h"

#include "platform/audio/CommonAudioConst.h"

#include <iterator>

namespace game::Guide::Battle {

const UnitKind& UnitKind::Of(BattleUnitType type) {
    using Sounds = CommonAudioConst;
    using enum BulletFlyType;

    // By type, after that of the unknown ones.
    // clang-format off
    static constexpr UnitKind kinds[] = {
        {5,    0.2f,  Sounds::MISSLE_FIRE,   "",                        "Zd_Dimian_Bullet",     Linear,   20, true,  Sounds::TANK_BOMB,      ""},
        {1.5f, 0.1f,  Sounds::MISSLE_FIRE,   "Zd_Bubing_Gun_Shoots",    "Zd_Bubing_Gun_Bullet", Linear,   20, false, Sounds::INFANTRY_DEATH, ""},
        {2,    0.2f,  Sounds::TANK_FIRE,     "Zd_Tank_Pao_Shoots",      "Zd_Tank_Gun_Bullet",   Linear,   13, false, Sounds::TANK_BOMB,      airBlast},
        {3,    0.05f, Sounds::MISSLE_FIRE,   "Zd_Artillery_Pao_Shoots", "Zd_Dimian_Bullet",     Parabola, 3,  true,  Sounds::TANK_BOMB,      groundBlast},
        {2.2f, 0.5f,  Sounds::AIRFORCE_FIRE, "",                        "Zd_Tank_Gun_Bullet",   Linear,   15, true,  Sounds::TANK_BOMB,      groundBlast},
    };
    // clang-format on
    const auto row = static_cast<size_t>(type);
    return kinds[row < std::size(kinds) ? row : 0];
}

}  // namespace game::Guide::Battle
