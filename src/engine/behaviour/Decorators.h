#pragma once

#include "engine/behaviour/Node.h"

namespace engine::behaviour {

// A node with one child, with whose result it finishes.
class Decorator : public Node {
protected:
    explicit Decorator(Ref<Node> child) : _child(Adopt(std::move(child))) {}

    void StartChild() { _child->Start(); }

    void OnBegin() override { StartChild(); }
    void OnAbort() override { _child->Stop(); }
    void OnChildFinished(bool success) override { Finish(success && !IsStopping()); }

private:
    Ref<Node> _child;
};

// The top of a tree, for the game to start and stop. Whenever its child finishes, it starts it again in the next tick.
class Root : public Decorator {
public:
    Root(Ref<Blackboard> blackboard, Ref<Node> child);
    ~Root() override { OnFinished(); }

private:
    void OnBegin() override;
    void OnChildFinished(bool) override;
    void OnFinished() override { _blackboard->HearParent(false); }
};

// Calls when it starts, and then at the interval while its child runs.
class Service : public Decorator {
public:
    Service(float interval, std::function<void()> call, Ref<Node> child);

private:
    void OnBegin() override;
    bool Serve();

    float _interval;
    std::function<void()> _call;
};

// After each success it starts its child again in the next tick. Stopped, it finishes as the child does.
class Repeater : public Decorator {
public:
    explicit Repeater(Ref<Node> child) : Decorator(std::move(child)) {}

private:
    void OnChildFinished(bool success) override;
};

// Succeeds whatever its child does, also when it is stopped.
class Succeeder : public Decorator {
public:
    explicit Succeeder(Ref<Node> child) : Decorator(std::move(child)) {}

private:
    void OnChildFinished(bool) override { Finish(true); }
};

// Asks at its start and then in each tick, and runs its child once the answer is true.
class WaitFor : public Decorator {
public:
    WaitFor(std::function<bool()> question, Ref<Node> child);

private:
    void OnBegin() override;

    std::function<bool()> _question;
};

}  // namespace engine::behaviour
