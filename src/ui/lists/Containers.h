#pragma once

// The game's own layouts for the children of an object.

#include "engine/widgets/layout/Container.h"
#include "foundation/Engine.h"

namespace game {

// Puts each child at its own share of a length. Children without a share stay where they are.
class UIPercentGrid : public engine::Container {
public:
    enum class Direction { Top, Bottom, Left, Right };
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Top, Bottom, Left, Right)

    std::vector<Transform*> GetChildList() const { return ChildList(); }

    Direction direction = Direction::Right;
    int maxLength = 0;
    std::vector<float> percentList;  // 1 is the whole length

protected:
    void Arrange(std::span<Transform* const> children) override;

private:
    BOOST_DESCRIBE_CLASS(UIPercentGrid, (engine::Container), (GetChildList, direction, maxLength, percentList), (), ())
};

// Spreads its children evenly over a circle. A request by repositionNow is met after the frame's updates.
class UICircle : public engine::Container {
public:
    using Children = std::vector<Weak<Transform>>;

    enum class Arrangement { Forward, Reverse };  // Forward is clockwise
    BOOST_DESCRIBE_NESTED_ENUM(Arrangement, Forward, Reverse)
    enum class StartPosition { Right, Bottom, Left, Top };
    BOOST_DESCRIBE_NESTED_ENUM(StartPosition, Right, Bottom, Left, Top)

    void Execute() { Reposition(); }
    Children GetChildList();
    void ResetPosition(const Children& list);
    void ReSetRotation();               // turns them as `container`, unless they look at the centre
    virtual void Sort(Children& list);  // the custom order where there is no onCustomSort: by name

    float radius = 200;
    Arrangement arrangement = Arrangement::Reverse;
    StartPosition startPosition = StartPosition::Right;
    bool startPosCorrection = false;  // all stand half a step further
    bool lookAtCenter = true;         // each child's x axis points away from it
    Weak<Transform> container;        // else the circle's parent
    std::function<int(Transform*, Transform*)> onCustomSort;

protected:
    void Arrange(std::span<Transform* const>) override { ResetPosition(GetChildList()); }
    void OnFrame() override {}
    void OnAfterFrame() override { Container::OnFrame(); }

private:
    Quaternion Upright() const;

    BOOST_DESCRIBE_CLASS(UICircle, (engine::Container),
                         (Execute, GetChildList, ResetPosition, ReSetRotation, Sort, radius, arrangement, startPosition,
                          startPosCorrection, lookAtCenter, container, onCustomSort),
                         (), ())
};

// Templates name it; it places nothing.
class UISector : public engine::Container {
    BOOST_DESCRIBE_CLASS(UISector, (engine::Container), (), (), ())
};

// On a scroll view's object: after each drag, content that is shorter than the view springs back to one place.
class SpringScrollViewToTop : public Component {
public:
    Vector3 targetPosition;
    float strength = 8;

protected:
    void OnStarted() override;

private:
    void OnDragFinished();

    BOOST_DESCRIBE_CLASS(SpringScrollViewToTop, (Component), (targetPosition, strength), (), ())
};

}  // namespace game
