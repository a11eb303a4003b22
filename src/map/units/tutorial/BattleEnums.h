#pragma once

#include "engine/core/Describe.h"

namespace game::Guide::Battle {

BOOST_DEFINE_ENUM_CLASS(BattleSideType, Self, SelfSupport, Enemy, EnemySupport)

enum class BattleUnitType { Soldier = 1, Tank, Missile, Helicopter };
BOOST_DESCRIBE_ENUM(BattleUnitType, Soldier, Tank, Missile, Helicopter)

// But for the first, the rows of AnimationConfig's tables.
enum class MapArmyBodyState { Invalid = -1, Walk, Attack, Die, Idle };
BOOST_DESCRIBE_ENUM(MapArmyBodyState, Invalid, Walk, Attack, Die, Idle)

BOOST_DEFINE_ENUM_CLASS(BulletFlyType, Linear, Parabola, HighParabola, Aircraft)

}  // namespace game::Guide::Battle
