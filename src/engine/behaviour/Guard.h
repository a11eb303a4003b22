#pragma once

#include "engine/behaviour/Decorators.h"

namespace engine::behaviour {

class Composite;

// What a guard does after its start, for as long as the nearest selector or sequence above it runs.
enum class StopRule {
    None,

    // When its test holds while a later child of that composite runs, this is stopped, and the composite ends with its
    // result.
    LowerPriority,

    // The composite goes on at the guard instead, except a sequence whose stopped child has failed. And when the test
    // stops holding, the guard's own child is stopped.
    Restart,
};

// Runs its child if a test holds, and else fails. After that it tests a key at each change that is delivered, and a
// question in each tick.
class Guard : public Decorator {
public:
    Guard(std::string keyIsSet, StopRule rule, Ref<Node> child);
    Guard(std::string key, Value equals, StopRule rule, Ref<Node> child);
    Guard(std::function<bool()> question, StopRule rule, Ref<Node> child);

private:
    friend class Composite;

    void OnBegin() override;
    void OnFinished() override;
    void Watch();
    void StopWatching();
    void TestAgain();

    std::optional<std::string> _key;
    std::function<bool()> _test;
    StopRule _rule;
    Weak<Composite> _composite;
    const Node* _branch = nullptr;  // the composite's child that it is, or stands in
    Subscription _changes;          // a key's stays from run to run, since trees start again all the time
    bool _watching = false;
};

}  // namespace engine::behaviour
