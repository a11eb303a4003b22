/*
 * Adds the types that serve the rest of the map to the engine's type list in one call: the grid
 * and its geometry, the state machine, touch input, and the pools of objects, sprites and models.
 */
#include "engine/core/types/TypeOf.h"
#include "engine/render/Camera.h"
#include "map/MapTypes.h"
#include "map/framework/fsm/StateMachine.h"
#include "map/framework/input/TouchManager.h"
#include "map/framework/layout/MapUtils.h"
#include "map/framework/pools/InstantiatedObjectManager.h"
#include "map/framework/pools/MapModelPool.h"
#include "map/framework/pools/MapSpriteManager.h"
#include "map/framework/pools/SingleSpriteRenderer.h"

namespace game {

void AddMapServiceTypes() {
    using engine::Types;
    namespace FSM = ZIV::Framework::FSM;
    Types::Add<MapPlaceConfig, MapGrid, MapDirections, MapGeometry, MapUtils, BlockGridPos, Anim2DUtil>();
    // The alias above shortens these names for this function only, as Names.h doesn't open the FSM
    // namespace.
    Types::Add<FSM::ParamType, FSM::Param, FSM::ParamValue, FSM::ParamBoolean, FSM::ParamFunc, FSM::ConditionType,
               FSM::Condition, FSM::Pipeline, FSM::Transition, FSM::State, FSM::Blackboard, FSM::StateMachine>();
    Types::Add<PointerEvent, TwoPointerEvent, TouchManager, SceneOriginalView>();
    Types::Add<SceneObjectPool, InstantiatedCachedType, InstantiatedObjectManager>();
    // Both kinds of pack have a nested EngineSpriteGroup, so each must be named through its owner.
    Types::Add<SingleSpriteInfo, AdvancedEngineSpritePack, AdvancedEngineSpritePack::EngineSpriteGroup,
               EngineSpritePack, EngineSpritePack::EngineSpriteGroup, MapSpriteManager, SingleSpriteRenderer>();
    Types::Add<IBatchRenderContext, MapModelPoolObject, MapModelPool>();
}

}  // namespace game
