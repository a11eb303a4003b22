#include "map/units/MapUnitTypes.h"

#include "engine/core/types/TypeOf.h"
#include "map/framework/core/IMapEntityComponent.h"
#include "map/marches/MapLineVO.h"
#include "map/units/figures/AnimationConfig.h"
#include "map/units/figures/BattleElementInfo.h"
#include "map/units/figures/IdleBehaviours.h"
#include "map/units/figures/MapWorldNPC.h"
#include "map/units/figures/SoldierComponent.h"
#include "map/units/hordes/NoisyZombieComponent.h"
#include "map/units/hordes/NoisyZombieEntity.h"
#include "map/units/instancing/CrowdDemo.h"
#include "map/units/instancing/GPUInstanceGlobalRenderer.h"
#include "map/units/instancing/GPUInstanceHelper.h"
#include "map/units/instancing/GPUInstanceRendererGroup.h"
#include "map/units/instancing/GPUInstanceRendererGroupUpdater.h"
#include "map/units/instancing/SmartZombieRenderer.h"

namespace game {

void AddMapUnitTypes() {
    using engine::Types;
    Types::Add<GPUInstanceRendererAsset, GPUInstanceRendererAsset::AnimationInfo, GPUInstanceRendererGroup,
               GPUInstanceRendererGroup::ArrayData, GPUInstanceRendererGroupUpdater,
               GPUInstanceRendererGroupUpdater::AnimationStatus, AnimationCullingType, GPUInstanceGlobalRenderer,
               RendererSupportStatus, GPUInstanceHelper, GPUInstanceHelper::Data, GPUInstanceRendererConst,
               IGPUInstancingAnimator, SmartZombieRenderer, ZombieRendererType>();
    Types::Add<Guard, Guard::State, ExampleHelper, GPUInstanceRendererExample>();
    Types::Add<AnimationConfig, AnimationEventManager, BattleElementInfo, Battle2DElementInfo, SoldierComponent,
               SoldierComponent::SoldierState>();
    Types::Add<NpcFigure, NpcFigure::State, NpcFigure::StateContext, MapWorldBattleNPC, MapWorldBattleNPC::BattleNPC,
               MapWorldNPC, MapWorldNPC::SingleNPC, MapWorldNPCManager, TroopElement, Troop, MapMonsterTroopInfo,
               MapMonsterContext>();
    Types::Add<WaitForSecondState, NextStateBehaviour, RandomWaitForSecondState, RandomWalkInXYPlane>();
    Types::Add<ZombiePartyArgs, NoisyZombieElement, NoisyZombieComponent, NoisyZombieAnimateType, NoisyZombieController,
               NoisyZombieEntity, NoisyZombieEntityPool>();
    AddMapRenderTypes();
    AddTutorialTypes();
    AddStoryTypes();
}

}  // namespace game
