#pragma once

#include "engine/behaviour/Node.h"

namespace engine::behaviour {

// Asks once, and finishes with the answer.
class Test : public Node {
public:
    explicit Test(std::function<bool()> question) : _question(std::move(question)) {}

private:
    void OnBegin() override {
        if (const std::optional<bool> answer = Ask(_question)) Finish(*answer);
    }

    std::function<bool()> _question;
};

// Calls, and succeeds.
class Action : public Test {
public:
    explicit Action(std::function<void()> call) : Test([call = std::move(call)] { return call(), true; }) {}
};

// Succeeds after a time, which may be asked for at each start.
class Wait : public Node {
public:
    explicit Wait(std::function<float()> seconds) : _seconds(std::move(seconds)) {}
    explicit Wait(float seconds) : Wait([seconds] { return seconds; }) {}

private:
    void OnBegin() override {
        After(_seconds(), [this] { Finish(true); });
    }

    std::function<float()> _seconds;
};

class WaitUntilStopped : public Node {
    void OnBegin() override {}
};

}  // namespace engine::behaviour
