#pragma once

#include "engine/core/math/Vector.h"

namespace engine {

// What the player does, as the device or a test feeds it.
class Input {
public:
    static inline Vector2 mouse;  // pixels from the bottom left

    BOOST_DESCRIBE_CLASS(Input, (), (mouse), (), ())
};

}  // namespace engine
