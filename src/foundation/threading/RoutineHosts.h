#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

#include <functional>

namespace game {

// A host for routines that must outlast scenes, such as requests and downloads.
class RoutineProvider : public Component {
public:
    // Made on first use, on an object of its own.
    static RoutineProvider& Instance();

    BOOST_DESCRIBE_CLASS(RoutineProvider, (Component), (Instance), (), ())
};

namespace Framework::Util {

// A host for routines, for scripts to add to objects of theirs.
class DelegateRoutine : public Component {
    BOOST_DESCRIBE_CLASS(DelegateRoutine, (Component), (), (), ())
};

}  // namespace Framework::Util

// Stands in a base of UpdateFacadeRoutine, since a callback of Component has the same name.
struct QuitAction {
    std::function<void()> OnQuit;
};
BOOST_DESCRIBE_STRUCT(QuitAction, (), (OnQuit))

// Passes the engine's notices about the application on to the scripts. An action may replace or clear itself.
class UpdateFacadeRoutine : public Component, public QuitAction {
public:
    // Made on first use, on an object of its own that outlasts scenes.
    static UpdateFacadeRoutine& Instance();

    std::function<void(bool)> OnPause;
    std::function<void(bool)> OnFocus;
    std::function<void()> OnLateUpdate;

    // The scripts' own.
    bool recordTime = false;
    bool CanUpdate = false;

private:
    void OnAfterFrame() override;
    void OnPaused(bool paused) override;
    void OnFocused(bool focused) override;
    void OnQuit() override;

    BOOST_DESCRIBE_CLASS(UpdateFacadeRoutine, (Component, QuitAction),
                         (Instance, OnPause, OnFocus, OnLateUpdate, recordTime, CanUpdate), (), ())
};

// The frame's phases as events, and a host for routines. The application's runtime root has one. Any thread may
// subscribe; a subscriber that throws keeps the later ones from being called that time.
class RunTimer : public Component {
public:
    // Null before one is created.
    static RunTimer* Instance() { return _instance; }

    Event<> OnUpdate;
    Event<> OnFixedUpdate;
    Event<> OnLateUpdate;

private:
    void OnCreated() override { _instance = this; }
    void OnFrame() override { OnUpdate.RaiseUntilFailure(); }
    void OnFixedStep() override { OnFixedUpdate.RaiseUntilFailure(); }
    void OnAfterFrame() override { OnLateUpdate.RaiseUntilFailure(); }

    static inline Weak<RunTimer> _instance;

    BOOST_DESCRIBE_CLASS(RunTimer, (Component), (Instance, OnUpdate, OnFixedUpdate, OnLateUpdate), (), ())
};

}  // namespace game
