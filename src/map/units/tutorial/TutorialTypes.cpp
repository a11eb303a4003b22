#include "engine/animation/Animator.h"
#include "engine/core/types/TypeOf.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "map/units/MapUnitTypes.h"
#include "map/units/figures/RangedElementInfos.h"
#include "map/units/tutorial/BattleBullet.h"
#include "map/units/tutorial/BattleTeam.h"
#include "map/units/tutorial/GuideComponents.h"
#include "resources/loaders/MeshResources.h"

namespace game {

void AddTutorialTypes() {
    using namespace Guide::Battle;
    using engine::Types;
    Types::Add<BattleTeam, BattleGroup, BattleTeamData, BattleUnitData, BaseBattleUnit, BattleUnit, BattleUnit3D,
               BattleBullet>();
    Types::Add<BattleUnitType, BattleSideType, MapArmyBodyState, BulletFlyType, AnimatorType>();
    Types::Add<RangedBattleElementInfo, RangedBattle2DElementInfo, GuideBattleElementInfo, BattleFormInfo,
               GuideBattleFormGenerator>();
    Types::Add<GuideClickComponent, GuideClickComponent::IProxyListener, GuideRangeEffectCreator, BattleLogReport>();
}

}  // namespace game
