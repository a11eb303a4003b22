#include "engine/app/EngineTypes.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/assets/AssetLoaders.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/RectTransform.h"
#include "engine/core/TypeOf.h"
#include "engine/device/DeviceTypes.h"
#include "engine/media/MediaTypes.h"
#include "engine/notify/NotifyTypes.h"
#include "engine/render/RenderTypes.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTypes.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/timeline/TimelineTypes.h"
#include "engine/web/WebTypes.h"
#include "engine/widgets/WidgetTypes.h"

namespace engine {

void AddEngineTypes() {
    Types::Add<Clock, TimerHandle, Timer>();
    AddAssetTypes();
    AddSceneTypes();
    AddNotifyTypes();
    AddDeviceTypes();
    AddWebTypes();
    AddMediaTypes();
    AddRenderTypes();
    AddWidgetTypes();
    AddTimelineTypes();
    Types::Add<AnimationClip, ClipPlayer, CanvasButton, RectTransform>();
}

}  // namespace engine
