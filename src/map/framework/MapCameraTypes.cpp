/*
 * Adds the types of the map's camera to the engine's type list in one call: its settings and
 * run-time data, the managers, the states, the scrollers with their input, and the scene
 * components. The facts about the city go in with them.
 */
#include "engine/core/types/TypeOf.h"
#include "engine/input/Gestures.h"
#include "map/MapTypes.h"
#include "map/framework/CityFacts.h"
#include "map/framework/camera/CameraComponents.h"
#include "map/framework/camera/CameraManager.h"
#include "map/framework/camera/CameraStates.h"
#include "map/framework/camera/CameraUtil.h"
#include "map/framework/camera/MainCameraManager.h"
#include "map/framework/camera/MapSceneCameraScroller.h"
#include "map/framework/input/ScreenMoveCtl.h"
#include "map/framework/input/TestCamera.h"

namespace game {

void AddMapCameraTypes() {
    using engine::Types;
    // A nested type such as CityHallScaleConfig::FuncType is an entry of its own beside its owner.
    Types::Add<MapCameraInfo, CityHallScaleConfig, CityHallScaleConfig::FuncType, CameraConfig, CameraConfigData,
               CameraRunTime, CameraConst>();
    Types::Add<ScrollMoveContext, CameraContext, CameraManager, CameraFollowTarget, CameraUtil, MainCameraManager>();
    Types::Add<CameraIdleState, CameraPinchState, CameraSwipeState, CameraMoveState, CameraDampingState,
               CameraOutOfScaleState>();
    Types::Add<IMapCameraScroller, MapSceneCameraScroller, ScreenMoveParam, ScreenMoveCtl, TestCamera,
               TestCamera::OperationType>();
    Types::Add<AutoSyncMainCameraPosition, CameraAdjust, CameraViewpointRectController, MapScalableObject>();
    // Of the types in CityFacts.h, MapCellOffset and MapNodeItemScaleConfig are not in this call.
    Types::Add<SelfCityState, TerrainLODConfig, BuidlingConfig, BuildingConfigAsset>();
}

}  // namespace game
