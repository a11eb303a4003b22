#include "engine/input/Input.h"

#include <deque>
#include <functional>
#include <map>

namespace engine {
namespace {

enum class KeyPhase { Idle, Down, Held, Up };

// Each takes effect and gives true, or gives false since it must wait for the next frame.
std::deque<std::function<bool()>> fedInput;
std::map<Key, KeyPhase> keyPhases;
std::vector<int> fingersOverUi;

KeyPhase PhaseOf(Key key) {
    const auto found = keyPhases.find(key);
    return found == keyPhases.end() ? KeyPhase::Idle : found->second;
}

Touch* TouchOf(int finger) {
    const auto found = std::ranges::find(Input::touches, finger, &Touch::finger);
    return found == Input::touches.end() ? nullptr : &*found;
}

const Touch* TouchOfButton(int button) {
    return button == 0 && !Input::touches.empty() ? &Input::touches.front() : nullptr;
}

void FeedEnd(int finger, TouchPhase phase) {
    fedInput.push_back([finger, phase] {
        Touch* touch = TouchOf(finger);
        if (!touch || touch->IsOver()) return true;
        if (touch->phase != TouchPhase::Stationary) return false;
        touch->phase = phase;
        return true;
    });
}

void FeedKey(Key key, KeyPhase from, KeyPhase to) {
    fedInput.push_back([key, from, to] {
        KeyPhase& phase = keyPhases[key];
        if (phase == KeyPhase::Down || phase == KeyPhase::Up) return false;
        // Readers take keys before text, so Return would submit, and Backspace erase, without what was typed first.
        if (to == KeyPhase::Down && !Input::typed.empty()) return false;
        if (phase == from) phase = to;
        return true;
    });
}

void AgeInput() {
    std::erase_if(Input::touches, [](const Touch& touch) { return touch.IsOver(); });
    for (Touch& touch : Input::touches) touch = {touch.finger, TouchPhase::Stationary, touch.position, {}};
    for (auto& [key, phase] : keyPhases) {
        if (phase == KeyPhase::Down) phase = KeyPhase::Held;
        if (phase == KeyPhase::Up) phase = KeyPhase::Idle;
    }
    Input::wheel = 0;
    Input::typed.clear();
    fingersOverUi.clear();
}

}  // namespace

bool Input::KeyDown(Key key) {
    return PhaseOf(key) == KeyPhase::Down;
}

bool Input::KeyHeld(Key key) {
    return KeyDown(key) || PhaseOf(key) == KeyPhase::Held;
}

bool Input::KeyUp(Key key) {
    return PhaseOf(key) == KeyPhase::Up;
}

bool Input::MouseDown(int button) {
    const Touch* touch = TouchOfButton(button);
    return touch && touch->phase == TouchPhase::Began;
}

bool Input::MouseHeld(int button) {
    const Touch* touch = TouchOfButton(button);
    return touch && !touch->IsOver();
}

bool Input::MouseUp(int button) {
    const Touch* touch = TouchOfButton(button);
    return touch && touch->IsOver();
}

bool Input::IsOverUi(int finger) {
    if (finger == -1 && !touches.empty()) finger = touches.front().finger;
    return std::ranges::count(fingersOverUi, finger) > 0;
}

void Input::MarkOverUi(int finger) {
    fingersOverUi.push_back(finger);
}

void Input::FingerDown(int finger, Vector2 position) {
    fedInput.push_back([finger, position] {
        if (const Touch* touch = TouchOf(finger)) return !touch->IsOver();
        if (!typed.empty()) return false;  // it may leave the field that this is for
        touches.push_back({finger, TouchPhase::Began, position, {}});
        return true;
    });
}

void Input::FingerMove(int finger, Vector2 position) {
    fedInput.push_back([finger, position] {
        Touch* touch = TouchOf(finger);
        if (!touch || touch->IsOver() || touch->position == position) return true;
        if (touch->phase == TouchPhase::Began) return false;
        *touch = {finger, TouchPhase::Moved, position, touch->delta + position - touch->position};
        return true;
    });
}

void Input::FingerUp(int finger) {
    FeedEnd(finger, TouchPhase::Ended);
}

void Input::FingerCancel(int finger) {
    FeedEnd(finger, TouchPhase::Cancelled);
}

void Input::MoveMouse(Vector2 position) {
    fedInput.push_back([position] {
        mouse = position;
        return true;
    });
}

void Input::TurnWheel(float by) {
    fedInput.push_back([by] {
        wheel += by;
        return true;
    });
}

void Input::Press(Key key) {
    FeedKey(key, KeyPhase::Idle, KeyPhase::Down);
}

void Input::Release(Key key) {
    FeedKey(key, KeyPhase::Held, KeyPhase::Up);
}

void Input::Type(std::string_view text) {
    fedInput.push_back([text = std::string(text)] {
        typed += text;
        return true;
    });
}

void Input::BeginFrame() {
    AgeInput();
    while (!fedInput.empty() && fedInput.front()()) fedInput.pop_front();
    if (!touches.empty()) mouse = touches.front().position;
}

void Input::Reset() {
    fedInput.clear();
    keyPhases.clear();
    touches.clear();
    composition.clear();
    mouse = {};
    AgeInput();
}

}  // namespace engine
