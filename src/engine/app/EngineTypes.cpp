#include "engine/app/EngineTypes.h"

#include "engine/assets/AssetLoaders.h"
#include "engine/core/TypeOf.h"
#include "engine/notify/NotifyTypes.h"
#include "engine/scene/SceneTypes.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"

namespace engine {

void AddEngineTypes() {
    Types::Add<Clock, TimerHandle, Timer>();
    AddAssetTypes();
    AddSceneTypes();
    AddNotifyTypes();
}

}  // namespace engine
