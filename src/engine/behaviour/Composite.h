#pragma once

#include "engine/behaviour/Node.h"

namespace engine::behaviour {

class Guard;

// Runs its children one after another, while they finish with the result that lets it go on; it ends with the last
// result. Its subclasses take the children as arguments, or as one vector.
class Composite : public Node {
protected:
    template <class... Child>
    explicit Composite(bool goesOnWith, Ref<Child>... children)
        : Composite(goesOnWith, std::vector<Ref<Node>>{std::move(children)...}) {}
    Composite(bool goesOnWith, std::vector<Ref<Node>> children);

    void OnBegin() override { RunFrom(0); }
    void Shuffle();

private:
    friend class Guard;

    void OnAbort() override;
    void OnChildFinished(bool success) override;
    void OnFinished() override;
    void RunFrom(size_t child);

    // Stops the running child if that is a later one; then it ends, or goes on at this one.
    void GiveWayTo(const Node& child, bool restart);

    std::vector<Ref<Node>> _children;
    std::vector<Weak<Guard>> _watchers;  // the guards that have started in this run
    size_t _current = 0;
    std::optional<size_t> _goOnAt;  // while it gives way; past the last child to end
    bool _goesOnWith;
};

// Until one succeeds.
class Selector : public Composite {
public:
    template <class... Children>
    explicit Selector(Children... children) : Composite(false, std::move(children)...) {}
};

// The same, in a new order at each start.
class RandomSelector : public Selector {
public:
    using Selector::Selector;

private:
    void OnBegin() override {
        Shuffle();
        Selector::OnBegin();
    }
};

// Until one fails.
class Sequence : public Composite {
public:
    template <class... Children>
    explicit Sequence(Children... children) : Composite(true, std::move(children)...) {}
};

}  // namespace engine::behaviour
