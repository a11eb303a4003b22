#pragma once

#include "foundation/components/ZBehaviourBase.h"

#include <functional>
#include <vector>

namespace game {

// Relays the numbered marks of a view's clips to callbacks.
class ZAnimationEvent : public ZComponentBase {
public:
    void AddEvent(std::function<void()> action) { _callbacks.push_back(std::move(action)); }
    void ClearEvent() { _callbacks.clear(); }

    // Runs the one that was added as that number, from 0, if there is one. It may clear the list.
    void LinkEvent(int index) {
        if (index < 0 || index >= std::ssize(_callbacks)) return;
        if (const std::function<void()> action = _callbacks[index]) action();
    }

private:
    std::vector<std::function<void()>> _callbacks;

    BOOST_DESCRIBE_CLASS(ZAnimationEvent, (ZComponentBase), (AddEvent, ClearEvent, LinkEvent), (), ())
};

}  // namespace game
