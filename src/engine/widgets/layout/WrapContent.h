#pragma once

#include "engine/widgets/layout/Container.h"

namespace engine {

class Panel;

// Makes a few children look like many in the scroll view above: one that falls behind is put in front.
class WrapContent : public Container {
public:
    void SortBasedOnScrollMovement();  // takes the children in the order in which they lie, and resets their positions
    void ResetChildPositions();
    void Wrap();  // runs by itself whenever the view moves

    float itemSize = 100;
    int minIndex = 0;  // places count to the right, or down; when the two are equal there is no end
    int maxIndex = 0;

    Event<SceneObject*, int, int> onInitializeItem;  // a child, its index among the children, and its new place

protected:
    void OnStarted() override;
    void Arrange(std::span<Transform* const> children) override;

private:
    Vector2 Step() const;
    void Put(size_t child, int place);
    void OnClipMove(Panel&) { Wrap(); }

    std::vector<Weak<Transform>> _children;

    BOOST_DESCRIBE_CLASS(WrapContent, (Container),
                         (SortBasedOnScrollMovement, ResetChildPositions, Wrap, itemSize, minIndex, maxIndex,
                          onInitializeItem),
                         (), ())
};

}  // namespace engine
