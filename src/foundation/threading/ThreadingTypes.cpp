#include "foundation/threading/ThreadingTypes.h"

#include "engine/core/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "foundation/threading/AsyncTaskManager.h"
#include "foundation/threading/AsynchronousQueues.h"
#include "foundation/threading/Scheduler.h"

namespace game {

void AddThreadingTypes() {
    using namespace ZIV::Framework::Threading;
    engine::Types::Add<Scheduler, TaskScheduler, IAsynchronousRequest, AsynchronousRequestQueue<IAsynchronousRequest>, AsyncTaskDelegator>();
}

}  // namespace game
