#include "engine/app/EngineTypes.h"

#include "engine/animation/AnimationTypes.h"
#include "engine/assets/AssetLoaders.h"
#include "engine/assets/BundleManifest.h"
#include "engine/behaviour/BehaviourTypes.h"
#include "engine/canvas/CanvasTypes.h"
#include "engine/core/NodeQueue.h"
#include "engine/core/Random.h"
#include "engine/core/math/Bounds.h"
#include "engine/core/math/Curve.h"
#include "engine/core/math/Matrix4.h"
#include "engine/core/math/Ray.h"
#include "engine/core/math/Rect.h"
#include "engine/core/types/TypeOf.h"
#include "engine/device/DeviceTypes.h"
#include "engine/input/InputTypes.h"
#include "engine/media/MediaTypes.h"
#include "engine/notify/NotifyTypes.h"
#include "engine/render/RenderTypes.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTypes.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/timeline/TimelineTypes.h"
#include "engine/tween/TweenTypes.h"
#include "engine/web/WebTypes.h"
#include "engine/widgets/WidgetTypes.h"

namespace engine {

// What scripts can ask of a type that they are handed. Its name serves as a type argument.
BOOST_DESCRIBE_STRUCT(TypeInfo, (), (Name, SimpleName))

void AddEngineTypes() {
    Types::Add<Vector2Int, Vector3Int, Colour32, Matrix4, Rect, RectInt, Bounds, Ray, Plane, CurveKey, Curve, Random>();
    Types::Add<TypeInfo, QueueNode, NodeQueue, Clock, TimerHandle, Timer>();
    AddAssetTypes();
    AddSceneTypes();
    AddNotifyTypes();
    AddDeviceTypes();
    AddWebTypes();
    AddTweenTypes();
    AddMediaTypes();
    AddRenderTypes();
    AddInputTypes();
    AddAnimationTypes();
    AddWidgetTypes();
    AddCanvasTypes();
    AddTimelineTypes();
    AddBehaviourTypes();
    Types::Add<BundleManifest>();
}

}  // namespace engine
