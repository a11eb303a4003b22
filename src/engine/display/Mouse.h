#pragma once

#include "engine/core/math/Vector.h"

#include <optional>

namespace engine {

// Feeds Input with a mouse: the button is one finger. The wheel is Input's wheel and, where no widget under the cursor
// takes that, a pinch around the cursor.
class Mouse {
public:
    void Move(Vector2 pixel);  // from the bottom left
    void SetPressed(bool pressed);
    void Turn(float notches);  // away from the player spreads the fingers

    // After each frame, before what the mouse has done since.
    void FollowFrame();

private:
    void EndPinch();

    Vector2 _position;
    bool _pressed = false;
    float _toSpread = 0;          // what each finger has still to move, in pixels
    std::optional<float> _reach;  // of the two fingers from the cursor, while they are down
};

}  // namespace engine
