#include "engine/behaviour/Node.h"

#include "engine/core/Log.h"

namespace engine::behaviour {

void Node::Start() {
    if (IsRunning()) return;
    const Ref<Node> self(this);
    if (!_blackboard && _parent) _blackboard = _parent->_blackboard;
    _state = State::Running;
    const int run = ++_runs;
    if (!Guarded([this] { OnBegin(); }) && run == _runs) Finish(false);
}

void Node::Stop() {
    if (!IsRunning()) return;
    const Ref<Node> self(this);
    const int run = _runs;
    if (std::exchange(_state, State::Stopping) != State::Stopping) Guarded([this] { OnAbort(); });
    if (run == _runs) Finish(false);
}

void Node::Finish(bool success) {
    if (!IsRunning()) return;
    const Ref<Node> self(this);
    _state = State::Idle;
    _alarm.Cancel();
    _ticking.End();
    OnFinished();
    if (const Ref<Node> parent = _parent.Lock(); parent && parent->IsRunning()) parent->OnChildFinished(success);
}

Blackboard& Node::Board() const {
    if (!_blackboard) throw std::logic_error("a node that has not run under a root has no blackboard");
    return *_blackboard;
}

void Node::After(float seconds, std::function<void()> call) {
    if (!IsRunning()) return;
    _alarm.Set(Board().GetClock(), seconds, [this, call = std::move(call)] {
        const Ref<Node> self(this);
        if (Ask([&call] { return call(), true; }) == false) Finish(false);
    });
}

void Node::EachTick(std::function<void()> call) {
    _ticking.End();
    if (!IsRunning() || !call) return;
    _ticking = Board().GetClock().tick.Add([this, call = std::move(call)] {
        const Ref<Node> self(this);
        if (Ask([&call] { return call(), true; }) == false) Finish(false);
    });
}

std::optional<bool> Node::Ask(const std::function<bool()>& question) {
    const int run = _runs;
    bool answer = false;
    Guarded([&] { answer = question(); });
    return IsRunning() && run == _runs ? std::optional(answer) : std::nullopt;
}

Ref<Node> Node::Adopt(Ref<Node> child) {
    if (!child || child->_parent) throw std::invalid_argument("a node's child must be there, and be nobody else's");
    child->_parent = this;
    return child;
}

}  // namespace engine::behaviour
