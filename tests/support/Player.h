#pragma once

#include "engine/input/Input.h"

#include <functional>

namespace support {

// Does to Input what a player does to the phone, and steps the frames that it takes: when a call returns, the game has
// seen all of it. Positions are pixels from the bottom left. EngineTest has one as `player`.
class Player {
public:
    explicit Player(std::function<void()> step) : _step(std::move(step)) {}

    void Tap(engine::Vector2 at) const;
    void Drag(engine::Vector2 from, engine::Vector2 to, int frames = 10) const;  // it leaves while it moves
    void Pinch(engine::Vector2 centre, float fromDistance, float toDistance, int frames = 10) const;
    void Press(engine::Key key) const;  // and releases it
    void Type(std::string_view text) const;

    // The parts of a drag, to look or wait in between.
    void Down(engine::Vector2 at, int finger = 0) const;
    void Move(engine::Vector2 to, int frames = 1, int finger = 0) const;
    void Up(int finger = 0) const;

private:
    std::function<void()> _step;
};

}  // namespace support
