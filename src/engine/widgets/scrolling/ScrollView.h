#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetMath.h"
#include "engine/widgets/controls/ProgressBar.h"

#include <optional>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Movement, Horizontal, Vertical, Unrestricted, Custom)
BOOST_DEFINE_ENUM_CLASS(DragEffect, None, Momentum, MomentumAndSpring)
BOOST_DEFINE_ENUM_CLASS(ShowBars, Always, OnlyIfNeeded, WhenDragging)

// Scrolls the panel of its object, which it adds if need be: the panel's transform moves with the content, and its clip
// offset the other way. It hears no touches itself; a DragScrollView or a list passes them on.
class ScrollView : public Component {
public:
    static constexpr float springStrength = 13;  // with which it comes back from beyond its ends

    Panel* GetPanel() const;
    bool CanMoveHorizontally() const { return Freedom().x != 0; }
    bool CanMoveVertically() const { return Freedom().y != 0; }

    // These follow WidgetEvents::currentTouch. Of several fingers the last to come leads, and when it leaves, the one
    // before; a release without a touch takes all off. A press stops the momentum, and the spring until it is clear
    // that it is no drag; beyond its ends it is dragged half as far; a release brings it back. A view that is hidden on
    // its way has arrived when it comes again.
    void Press(bool pressed);
    void Drag();
    bool IsPressed() const { return !_holds.empty(); }
    bool IsHeldByTouch() const;  // the current one
    bool IsDragging() const { return IsPressed() && _dragged; }
    bool IsSpringing() const;  // also while a press holds it up
    bool IsMoving() const { return IsDragging() || _coasting || IsSpringing(); }
    void Scroll(float wheel);
    void StopMomentum() { momentum = {}; }
    void StopSpring();

    // In the panel's space: the box of its widgets, or one that was set by hand and stays until InvalidateBounds.
    Bounds ContentBounds() const;
    void SetContentBounds(Bounds bounds) { _givenBounds = bounds; }
    void InvalidateBounds() { _givenBounds.reset(); }

    void MoveRelative(Vector3 by);
    void Jump(Vector3 by);  // the same, and what still moved it takes it no further
    void SetDragAmount(float x, float y, bool updateBars = false);  // 0: left and top; 1: right and bottom
    void ResetPosition();                                           // to the initial position, else to contentPivot
    void KeepAsInitialPosition();

    // Whether it had to move. It springs only with DragEffect::MomentumAndSpring.
    bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);

    // Whoever moves the view, or lets it spring, chooses its place, which may leave a part of it empty that the content
    // could fill. It stays there until more of it is empty than ever since, or all; then it settles. It looks once it
    // rests, when its size has changed or somebody says that the content has.
    void NoteChange() { _hasChanged = true; }
    void AnswerChange();  // before one measures the content; each frame does it in the end, once the view rests
    void ChoosePlace(Vector3 wayThere = {});
    void ForgetChoice();  // when what it was made for has gone: from now on nothing may be left empty
    void BeginAnew();     // when there is something else to see: back to its start, if it resets itself there
    bool KeepsToStart() const { return resetsAtStart && !_leftStart; }  // until somebody moves it

    void UpdateScrollBars();  // they follow every move by themselves

    Movement movement = Movement::Horizontal;
    Vector2 customMovement{1, 0};  // how much of a drag it follows along each axis
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    bool restrictWithinPanel = true;
    bool dragsWhenItFits = true;  // else content that is smaller than the view stands still
    bool resetsAtStart = false;
    Pivot contentPivot = Pivot::TopLeft;
    bool maskNextDrag = false;  // the next Drag takes the new origin and moves nothing

    Vector3 momentum;  // in the world, per second
    float dampenStrength = 9;
    float wheelStep = 1000;  // units for a wheel's turn of 1

    Weak<ScrollBar> horizontalBar, verticalBar;  // their value 0 is the left and the top
    ShowBars showBars = ShowBars::OnlyIfNeeded;

    Event<> onDragStarted, onDragFinished;
    Event<> onMomentumMove;  // each frame from the end of a drag until the momentum is spent, and at least once
    Event<> onStoppedMoving;
    Event<> onDragToEnd;          // a drag has brought the content to an end: once, unless to another meanwhile
    Event<Vector3> onSpringOver;  // it begins to spring back from beyond an end: by so much
    Event<> beforeRestrict;
    Event<> onContentChanged;  // and it rests: a listener may choose its place before it settles
    Event<Vector3> onMoved;

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnAfterFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class SpringPanel;

    struct Hold {
        int finger;
        std::optional<Vector3> at;  // in the world
    };

    Vector2 Freedom() const;
    Vector2 DragFreedom() const;
    Vector3 WayBack() const;
    Vector3 BeyondEnds() const;
    void Glide(Vector3 by);  // to a place that was chosen before
    float Filled(Vector3 wayThere = {}) const;
    bool HasBecomeEmptier();
    void FollowAnchors(bool all) const;
    void PauseSpring();
    void EndSpring();
    void Settle();
    void LetGo();
    std::optional<Vector3> TouchedPoint() const;
    Vector3 ToParent(Vector3 worldStep) const;
    void Restrict(bool instant);
    void Coast(float seconds);
    void FollowBars();

    std::optional<Bounds> _givenBounds;
    std::optional<Vector3> _initialPosition;
    std::vector<Hold> _holds;
    Vector3 _draggedInFrame;  // in the world
    Vector3 _draggedTo;       // the end that onDragToEnd has told of: the way back from there
    bool _dragged = false;
    bool _coasting = false;     // from the end of a drag until onStoppedMoving, however often it is pressed meanwhile
    bool _springWaits = false;  // for the end of a press, or until the view comes again
    bool _settingBars = false;
    bool _leftStart = false;  // it has been moved since it was last reset
    bool _hasChanged = true;
    Vector2 _size;
    std::optional<float> _leastFilled;  // the share of what the content could fill; none until it is moved

    BOOST_DESCRIBE_CLASS(ScrollView, (Component),
                         (GetPanel, CanMoveHorizontally, CanMoveVertically, Press, Drag, IsDragging, Scroll,
                          StopMomentum, StopSpring, ContentBounds, SetContentBounds, InvalidateBounds, MoveRelative,
                          SetDragAmount, ResetPosition, KeepAsInitialPosition, RestrictWithinBounds, UpdateScrollBars,
                          movement, customMovement, dragEffect, restrictWithinPanel, dragsWhenItFits, resetsAtStart,
                          contentPivot, maskNextDrag, momentum, dampenStrength, wheelStep, horizontalBar, verticalBar,
                          showBars, onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving, onDragToEnd,
                          onSpringOver, beforeRestrict, onMoved),
                         (), ())
};

// Passes the touches on its object to a scroll view.
class DragScrollView : public Component {
public:
    void OnPress(bool pressed);
    void OnDrag(Vector2 delta);
    void OnScroll(float wheel);

    Weak<ScrollView> scrollView;  // else the nearest above

protected:
    void OnCreated() override;

private:
    ScrollView* View() const;

    Weak<ScrollView> _pressed;  // the last; it knows which fingers hold it

    BOOST_DESCRIBE_CLASS(DragScrollView, (Component), (OnPress, OnDrag, OnScroll, scrollView), (), ())
};

}  // namespace engine
