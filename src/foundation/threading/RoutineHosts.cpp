/*
 * Makes the two scene-outlasting hosts on first use, and hands the engine's pause, focus,
 * after-frame and quit notices to the functions that scripts have set.
 */
#include "foundation/threading/RoutineHosts.h"

#include "engine/core/types/TypeInfo.h"
#include "engine/scene/World.h"
#include "foundation/events/CallIfSet.h"

namespace game {

namespace {

template <class T>
T& Persistent() {
    static Weak<T> instance;
    // The weak reference is null again once the component is gone, and the next call makes a new
    // host.
    if (!instance) {
        SceneObject* host = engine::World::Create(engine::NameOf(typeid(T)));
        engine::World::KeepAcrossScenes(*host);
        instance = host->Add<T>();
    }
    return *instance;
}

}  // namespace

RoutineProvider& RoutineProvider::Instance() {
    return Persistent<RoutineProvider>();
}

UpdateFacadeRoutine& UpdateFacadeRoutine::Instance() {
    return Persistent<UpdateFacadeRoutine>();
}

void UpdateFacadeRoutine::OnAfterFrame() {
    CallIfSet(OnLateUpdate);
}

void UpdateFacadeRoutine::OnPaused(bool paused) {
    CallIfSet(OnPause, paused);
}

void UpdateFacadeRoutine::OnFocused(bool focused) {
    CallIfSet(OnFocus, focused);
}

void UpdateFacadeRoutine::OnQuit() {
    // Qualified, since plain OnQuit would name this very method.
    CallIfSet(QuitAction::OnQuit);
}

}  // namespace game
