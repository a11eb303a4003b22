#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Transform.h"

namespace engine {

// By name, from the left, from the top, or by the container's customSort.
BOOST_DEFINE_ENUM_CLASS(ChildSorting, None, Alphabetic, Horizontal, Vertical, Custom)

// Places the children of its object: when it starts, and whenever it is asked to.
class Container : public Component {
public:
    void Reposition();  // now

    std::vector<Transform*> ChildList() const;  // in the order in which they are placed

    bool repositionNow = false;  // in the next OnFrame
    bool hideInactive = true;    // inactive children are left out
    ChildSorting sorting = ChildSorting::None;
    std::function<int(Transform*, Transform*)> customSort;  // below 0: the first comes first
    Event<> onReposition;

protected:
    virtual void Arrange(std::span<Transform* const> /*children*/) {}

    void OnStarted() override { Reposition(); }
    void OnFrame() override;

    static void Place(Transform& child, Vector2 position);  // z stays

private:
    BOOST_DESCRIBE_CLASS(Container, (Component),
                         (Reposition, ChildList, repositionNow, hideInactive, sorting, customSort, onReposition), (),
                         ())
};

}  // namespace engine
