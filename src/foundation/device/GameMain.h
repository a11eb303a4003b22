#pragma once

#include "foundation/Engine.h"

namespace game {

class GameMain {
public:
    // Raised once a frame by the main loop, for map objects and scripts that are no components.
    static inline Event<> OnUpdateEvent;

    BOOST_DESCRIBE_CLASS(GameMain, (), (OnUpdateEvent), (), ())
};

}  // namespace game
