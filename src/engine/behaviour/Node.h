#pragma once

#include "engine/behaviour/Blackboard.h"

namespace engine::behaviour {

// A part of a behaviour tree. It is started, runs, and finishes with success or failure, maybe within its start; then
// it may be started again. When Stop returns it has finished, with failure unless its class says otherwise.
//
// Each call into the game is guarded: an exception counts as failure, or as false. It may stop, restart or drop the
// tree.
class Node : public virtual Object {
public:
    void Start();  // one that runs goes on
    void Stop();   // an idle one stays so
    bool IsRunning() const { return _state != State::Idle; }

protected:
    virtual void OnBegin() = 0;
    virtual void OnAbort() {}  // from Stop; it may finish with a result of its own

    void Finish(bool success);  // of an idle node, nothing

    // The tree's, from the first start on.
    Blackboard& Board() const;

    // Each of these lasts at most until it finishes, and takes the place of the earlier one.
    void After(float seconds, std::function<void()> call);
    void EachTick(std::function<void()> call);

    // Calls the game, and gives the answer; nothing when the call has ended this run.
    std::optional<bool> Ask(const std::function<bool()>& question);

    bool IsStopping() const { return _state == State::Stopping; }

private:
    friend class Composite;
    friend class Decorator;
    friend class Guard;
    friend class Root;

    enum class State : uint8_t { Idle, Running, Stopping };

    virtual void OnChildFinished(bool /*success*/) {}
    virtual void OnFinished() {}  // before the parent hears of it

    Ref<Node> Adopt(Ref<Node> child);

    Weak<Node> _parent;
    Ref<Blackboard> _blackboard;
    Alarm _alarm;
    Subscription _ticking;
    State _state = State::Idle;
    int _runs = 0;
};

// The base of the game's own leaves: they begin something in OnBegin, and call Finish when it is done.
class Task : public Node {
public:
    explicit Task(std::string taskName = {}) : name(std::move(taskName)) {}

    std::string name;
};

}  // namespace engine::behaviour
