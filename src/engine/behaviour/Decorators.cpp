#include "engine/behaviour/Decorators.h"

namespace engine::behaviour {

Root::Root(Ref<Blackboard> blackboard, Ref<Node> child) : Decorator(std::move(child)) {
    if (!blackboard) throw std::invalid_argument("a tree needs a blackboard");
    _blackboard = std::move(blackboard);
}

void Root::OnBegin() {
    _blackboard->HearParent(true);
    StartChild();
}

void Root::OnChildFinished(bool) {
    After(0, [this] { StartChild(); });
}

Service::Service(float interval, std::function<void()> call, Ref<Node> child)
    : Decorator(std::move(child)), _interval(interval), _call(std::move(call)) {}

void Service::OnBegin() {
    if (Serve()) StartChild();
}

// Whether it still runs afterwards. A call that throws doesn't end the child.
bool Service::Serve() {
    After(_interval, [this] { Serve(); });
    return Ask([this] { return _call(), true; }).has_value();
}

void Repeater::OnChildFinished(bool success) {
    if (!success || IsStopping()) return Finish(success);
    After(0, [this] { StartChild(); });
}

WaitFor::WaitFor(std::function<bool()> question, Ref<Node> child)
    : Decorator(std::move(child)), _question(std::move(question)) {}

void WaitFor::OnBegin() {
    const std::optional<bool> answer = Ask(_question);
    if (answer == true) StartChild();
    if (answer == false) After(0, [this] { OnBegin(); });
}

}  // namespace engine::behaviour
