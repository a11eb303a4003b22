/*
 * Passes moves and presses to Input at once, but spreads a pinch over frames: Turn adds to a
 * distance that FollowFrame works off. The button and the pinch both use finger 0, so SetPressed
 * ends the pinch first, and Turn does nothing while the button is down.
 */
#include "engine/display/Mouse.h"

#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Gui.h"

namespace engine {
namespace {

constexpr float wheelPerNotch = 0.1f;
constexpr float spreadPerNotch = 60;
constexpr float leastSpreadStep = 10;
constexpr float spreadShareEachFrame = 0.35f;

}  // namespace

void Mouse::Move(Vector2 pixel) {
    _position = pixel;
    _pressed ? Input::FingerMove(0, pixel) : Input::MoveMouse(pixel);
}

void Mouse::SetPressed(bool pressed) {
    if (std::exchange(_pressed, pressed) == pressed) return;
    EndPinch();
    _toSpread = 0;
    pressed ? Input::FingerDown(0, _position) : Input::FingerUp(0);
    // Gui::Click is given y from the top, unlike _position.
    if (!pressed) Gui::Click({_position.x, float(screen.height) - _position.y});
}

void Mouse::Turn(float notches) {
    if (_pressed) return;
    _toSpread += notches * spreadPerNotch;
    // A running pinch takes further turns itself.
    if (_reach) return;
    Input::MoveMouse(_position);
    Input::TurnWheel(notches * wheelPerNotch);
}

// The fingers stay beside the screen, where they press nothing.
void Mouse::FollowFrame() {
    if (!_reach && Input::IsOverUi(-1)) _toSpread = 0;
    // Closer than a screen's width, a finger could land on the screen.
    if (_toSpread == 0 || (_reach && *_reach < screen.width)) return EndPinch();

    const auto feed = _reach ? Input::FingerMove : Input::FingerDown;
    // The first frame puts the fingers down unmoved. After that, 60 pixels go in steps of 21,
    // 13.65, 10, 10 and 5.35.
    const float most = _reach ? std::max(std::abs(_toSpread) * spreadShareEachFrame, leastSpreadStep) : 0;
    const float step = Clamp(_toSpread, -most, most);
    _toSpread -= step;
    _reach = _reach.value_or(4.0f * screen.width) + step;
    feed(0, _position - Vector2{*_reach, 0});
    feed(1, _position + Vector2{*_reach, 0});
}

void Mouse::EndPinch() {
    if (!std::exchange(_reach, std::nullopt)) return;
    Input::FingerCancel(0);
    Input::FingerCancel(1);
}

}  // namespace engine
