#pragma once

#include "engine/core/math/Vector.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(TouchPhase, Began, Moved, Stationary, Ended, Cancelled)

// The keys that mean something beside the text they type. Escape is also the phone's back key.
BOOST_DEFINE_ENUM_CLASS(Key, None, Backspace, Tab, Return, KeypadEnter, Escape, Space, Delete, UpArrow, DownArrow,
                        LeftArrow, RightArrow, Home, End, LeftShift, RightShift, LeftControl, RightControl, LeftAlt)

struct Touch {
    int finger = 0;  // the lowest number that was free when it came down
    TouchPhase phase = TouchPhase::Began;
    Vector2 position;  // pixels from the bottom left
    Vector2 delta;     // since the last frame

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};
BOOST_DESCRIBE_STRUCT(Touch, (), (finger, phase, position, delta, IsOver))

// What the player does. It stands still for a whole frame.
//
// What the device or a test feeds shows from the next frame on, in order. Nothing is lost to a slow frame: a finger's
// coming down, its moves and its leaving each get a frame, and so do a key's press and release.
class Input {
public:
    static inline std::vector<Touch> touches;  // the oldest first; one that is over is here for its last frame
    static inline Vector2 mouse;               // follows the oldest touch, as on a phone
    static inline float wheel = 0;             // in this frame; a notch away from the player is 0.1
    static inline std::string typed;           // in this frame
    static inline std::string composition;     // what an input method has not yet turned into text

    // Down and Up are true for one frame, Held from Down until before Up.
    static bool KeyDown(Key key);
    static bool KeyHeld(Key key);
    static bool KeyUp(Key key);

    // Button 0 is the oldest touch. A phone has no others.
    static bool MouseDown(int button);
    static bool MouseHeld(int button);
    static bool MouseUp(int button);

    // Whether a widget or a graphic of a canvas is under the finger in this frame; -1 asks for the oldest, and
    // without any for a mouse that has just moved or turned its wheel. Those two say so when they take their input,
    // which is before anybody else does.
    static bool IsOverUi(int finger);
    static void MarkOverUi(int finger);

    // Feeding. A finger that isn't down can't move or leave, and one that is down doesn't come down again.
    static void FingerDown(int finger, Vector2 position);
    static void FingerMove(int finger, Vector2 position);
    static void FingerUp(int finger);
    static void FingerCancel(int finger);  // the system took it away: it is no click and no tap
    static void MoveMouse(Vector2 position);
    static void TurnWheel(float by);
    static void Press(Key key);
    static void Release(Key key);
    static void Type(std::string_view text);

    // For the frame loop.
    static void BeginFrame();
    static void Reset();

    BOOST_DESCRIBE_CLASS(Input, (),
                         (touches, mouse, wheel, typed, composition, KeyDown, KeyHeld, KeyUp, MouseDown, MouseHeld,
                          MouseUp, IsOverUi, FingerDown, FingerMove, FingerUp, FingerCancel, Press, Release, Type),
                         (), ())
};

}  // namespace engine
