#pragma once

#include "collections/ResetAtEnd.h"
#include "foundation/Engine.h"

#include <functional>

namespace game {

// Finds one kind of gesture in the course of a finger. Positions are pixels.
class ZGestureRecognizer2d : public Object {
public:
    enum class GestureType { TAP, DOUBLE_TAP, DRAG, SLIDE };
    BOOST_DESCRIBE_NESTED_ENUM(GestureType, TAP, DOUBLE_TAP, DRAG, SLIDE)

    // A tap gives where the finger came down, a drag also where it is now, and a slide only that, as the first.
    using GestureRecognized = std::function<void(GestureType, Vector2, Vector2)>;

    static constexpr int MoveThreshold = 30;  // a move of exactly so much is both a tap and a drag
    static constexpr float DoubleTapThreshold = 0.5f;

    // The mode's switch: while it is off only slides are reported.
    static inline bool CanCtrl = true;

    // Null for an unknown type.
    static Ref<ZGestureRecognizer2d> CreateGesture(GestureType type, GestureRecognized onRecognized);

    virtual void OnTouchBegin(Vector2 position) = 0;
    virtual void OnTouchMoved(Vector2 position) = 0;
    virtual void OnTouchEnd(Vector2 position) = 0;
    void DoRecognized(Vector2 first, Vector2 second = {}) const;

private:
    static inline const ResetAtEnd _reset{CanCtrl};

    GestureType _type{};
    GestureRecognized _onRecognized;

    BOOST_DESCRIBE_CLASS(ZGestureRecognizer2d, (),
                         (MoveThreshold, DoubleTapThreshold, CreateGesture, OnTouchBegin, OnTouchMoved, OnTouchEnd,
                          DoRecognized),
                         (), ())
};

}  // namespace game
