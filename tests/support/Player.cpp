#include "support/Player.h"

#include <stdexcept>

namespace support {

using engine::Input;
using engine::Vector2;

void Player::Tap(Vector2 at) const {
    Down(at);
    Up();
}

void Player::Drag(Vector2 from, Vector2 to, int frames) const {
    Down(from);
    Move(to, frames);
    Up();
}

void Player::Pinch(Vector2 centre, float fromDistance, float toDistance, int frames) const {
    for (int frame = 0; frame <= frames; ++frame) {
        const Vector2 half{engine::Lerp(fromDistance, toDistance, static_cast<float>(frame) / frames) / 2, 0};
        const auto feed = frame == 0 ? Input::FingerDown : Input::FingerMove;
        feed(0, centre - half);
        feed(1, centre + half);
        _step();
    }
    Input::FingerUp(1);
    Up(0);
}

void Player::Press(engine::Key key) const {
    Input::Press(key);
    _step();
    Input::Release(key);
    _step();
}

void Player::Type(std::string_view text) const {
    Input::Type(text);
    _step();
}

void Player::Down(Vector2 at, int finger) const {
    Input::FingerDown(finger, at);
    _step();
}

void Player::Move(Vector2 to, int frames, int finger) const {
    const auto touch = std::ranges::find(Input::touches, finger, &engine::Touch::finger);
    if (touch == Input::touches.end()) throw std::logic_error("a finger that isn't down can't move");
    const Vector2 from = touch->position;
    for (int frame = 1; frame <= frames; ++frame) {
        Input::FingerMove(finger, Lerp(from, to, static_cast<float>(frame) / frames));
        _step();
    }
}

void Player::Up(int finger) const {
    Input::FingerUp(finger);
    _step();
}

}  // namespace support
