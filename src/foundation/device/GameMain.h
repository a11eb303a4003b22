#pragma once

#include "collections/ResetAtEnd.h"
#include "foundation/Engine.h"

namespace game {

class GameMain {
public:
    // Raised once a frame by the main loop, for map objects and scripts that are no components.
    static inline Event<> OnUpdateEvent;

private:
    static inline const ResetAtEnd _reset{OnUpdateEvent};

    BOOST_DESCRIBE_CLASS(GameMain, (), (OnUpdateEvent), (), ())
};

}  // namespace game
