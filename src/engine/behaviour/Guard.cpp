#include "engine/behaviour/Guard.h"

#include "engine/behaviour/Composite.h"
#include "engine/core/Log.h"
#include "engine/core/NumberKinds.h"

namespace engine::behaviour {

Guard::Guard(std::string keyIsSet, StopRule rule, Ref<Node> child)
    : Guard([this] { return Board().IsSet(*_key); }, rule, std::move(child)) {
    _key = std::move(keyIsSet);
}

Guard::Guard(std::string key, Value equals, StopRule rule, Ref<Node> child)
    : Guard([this, equals] { return NumberAs(equals.Kind(), Board().Get(*_key)) == equals; }, rule, std::move(child)) {
    _key = std::move(key);
}

Guard::Guard(std::function<bool()> question, StopRule rule, Ref<Node> child)
    : Decorator(std::move(child)), _test(std::move(question)), _rule(rule) {}

void Guard::OnBegin() {
    if (_rule != StopRule::None && !_watching) Watch();
    if (const std::optional<bool> holds = Ask(_test)) *holds ? StartChild() : Finish(false);
}

void Guard::OnFinished() {
    if (!_composite) StopWatching();
}

void Guard::Watch() {
    const bool first = !_branch;
    if (first) {
        for (_branch = this; _branch->_parent; _branch = _branch->_parent) {
            _composite = dynamic_cast<Composite*>(_branch->_parent.Get());
            if (_composite) break;
        }
    }
    if (first || !_key) {
        Event<>& source = _key ? Board().Channel(*_key)._forGuards : Board().GetClock().tick;
        _changes = source.Add([this] { TestAgain(); });
    }
    if (_composite) _composite->_watchers.emplace_back(this);
    _watching = true;
}

void Guard::StopWatching() {
    _watching = false;
    if (!_key) _changes.End();
}

void Guard::TestAgain() {
    if (!_watching) return;
    const Ref<Guard> self(this);
    bool holds = false;
    Guarded([&] { holds = _test(); });
    if (!_watching) return;

    if (IsRunning()) {
        if (!holds && _rule == StopRule::Restart) Stop();
    } else if (const Ref<Composite> composite = _composite.Lock(); holds && composite) {
        composite->GiveWayTo(*_branch, _rule == StopRule::Restart);
    }
}

}  // namespace engine::behaviour
