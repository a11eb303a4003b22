#include "engine/scene/Component.h"

#include "engine/scene/Lifecycle.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/routines/RoutineRun.h"

namespace engine {

Component::Component() = default;
Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    _enabled = enabled;
    Lifecycle::FollowActivity(*this);
}

bool Component::ActiveAndEnabled() const {
    return _enabled && _life != Life::Ending && _owner && _owner->ActiveInHierarchy();
}

RoutineHandle Component::StartRoutine(Routine routine) {
    if (_life == Life::Ending || !_owner || !_owner->ActiveInHierarchy()) return {};

    const auto run = MakeRef<detail::RoutineRun>(std::move(routine));
    std::erase_if(_routines, [](const RoutineHandle& handle) { return !handle.Running(); });
    _routines.push_back(run->Handle());
    run->Begin();
    return run->Handle();
}

RoutineHandle Component::StartRoutine(Ref<Steps> steps) {
    return StartRoutine(Run(std::move(steps)));
}

void Component::StopRoutines() {
    for (const RoutineHandle& routine : std::exchange(_routines, {})) routine.Stop();
}

void Component::OnFixedStep() {
    SceneLoop::Leave(*this, SceneLoop::FixedStep);
}

void Component::OnFrame() {
    SceneLoop::Leave(*this, SceneLoop::Frame);
}

void Component::OnAfterFrame() {
    SceneLoop::Leave(*this, SceneLoop::AfterFrame);
}

void Component::OnGui() {
    SceneLoop::Leave(*this, SceneLoop::Gui);
}

void Component::OnMoved() {
    Lifecycle::StopListening(*this);
}

}  // namespace engine
