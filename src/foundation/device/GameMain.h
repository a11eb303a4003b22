#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/core/Log.h"
#include "foundation/Engine.h"

namespace game {

class GameMain {
public:
    // One frame's update of what is no component, for the main loop: first the native objects, each guarded, then the
    // handlers of OnUpdateEvent. One of those that throws skips all behind it.
    static void Update() {
        onNativeUpdate.Raise();
        OnUpdateEvent.RaiseUntilFailure();
    }

    static inline Event<> OnUpdateEvent;  // for scripts

    // How a native object joins.
    static Subscription EachFrame(std::function<void()> update) {
        return onNativeUpdate.Add([update = std::move(update)] { engine::Guarded(update); });
    }
    static inline Event<> onNativeUpdate;

private:
    static inline const ResetAtEnd _reset{onNativeUpdate};

    BOOST_DESCRIBE_CLASS(GameMain, (), (OnUpdateEvent), (), ())
};

}  // namespace game
