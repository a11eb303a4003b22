#pragma once

#include "engine/tween/Tween.h"
#include "engine/widgets/tweens/WidgetTween.h"
#include "ui/lists/popups/PopupParam.h"

namespace game {

// How a popup opens, or in reverse closes, also while the game stands still. A clock ends it, whatever its tweens do;
// for a view that is inactive it ends inside the start. Only an animation that ends calls onAnimationEnds, not one that
// is stopped.
class BasePopupAnimation : public Object {
public:
    using AnimationDelegate = std::function<void(IPopupView*, PopupParam*)>;

    BasePopupAnimation(PopupAnimationType type, float duration) : _type(type), _defaultDuration(duration) {}
    static Ref<BasePopupAnimation> Make(PopupAnimationType type, float duration) {
        return MakeRef<BasePopupAnimation>(type, duration);
    }

    virtual void StartAnimation(IPopupView& popupView, float duration, bool reverse);
    virtual void StopAnimation();

    // In place of an opening or a closing animation.
    virtual void BeforeShowView(IPopupView&) {}
    virtual void BeforeHideView(IPopupView&) {}

    PopupAnimationType animationType() const { return _type; }
    float defaultDuration() const { return _defaultDuration; }
    bool isPlaying() const { return _isPlaying && !_reverse; }
    bool isPlayingReverse() const { return _isPlaying && _reverse; }

    AnimationDelegate onAnimationEnds;
    Weak<PopupParam> popupParam;
    Value endParam;

protected:
    enum class WhenStopped { Stays, Rewinds };

    // Shows its start, and makes it a part of this run.
    engine::WidgetTween& Own(engine::WidgetTween* tween, engine::EaseKind ease = engine::EaseKind::Linear);
    void DropTweens(WhenStopped then);

    virtual void AnimationEnds(IPopupView* view);

private:
    void StartClock(IPopupView& popupView, float duration);
    void StopClock();
    void FinishTweens() const;

    const PopupAnimationType _type;
    const float _defaultDuration;
    bool _isPlaying = false, _reverse = false;
    Ref<engine::Tween> _clock;  // in unscaled time, as the tweens
    std::vector<Weak<engine::WidgetTween>> _tweens;

    BOOST_DESCRIBE_CLASS(BasePopupAnimation, (),
                         (Make, StartAnimation, StopAnimation, BeforeShowView, BeforeHideView, animationType,
                          defaultDuration, isPlaying, isPlayingReverse, onAnimationEnds, popupParam, endParam),
                         (), ())
};

// Fades in while it settles to its size. It doesn't move when it closes.
class ShrinkPopupAnimation : public BasePopupAnimation {
public:
    enum class AnimType { ExpandInShrinkOut, ExpandInExpandOut, ShrinkInShrinkOut, ShrinkInExpandOut };
    BOOST_DESCRIBE_NESTED_ENUM(AnimType, ExpandInShrinkOut, ExpandInExpandOut, ShrinkInShrinkOut, ShrinkInExpandOut)

    static constexpr float DEFAULT_DURATION = 0.2f, ORIGIN_ALPHA = 0.1f;
    static constexpr float EXPAND_IN_ORIGIN_SCALE = 0.95f, SHRINK_IN_ORIGIN_SCALE = 1.2f;

    ShrinkPopupAnimation(float duration, PopupAnimationType type) : BasePopupAnimation(type, duration) {}
    static Ref<ShrinkPopupAnimation> Make(float duration, PopupAnimationType type) {
        return MakeRef<ShrinkPopupAnimation>(duration, type);
    }

    void StartAnimation(IPopupView& popupView, float duration, bool reverse) override;
    void BeforeHideView(IPopupView& popupView) override;

    AnimType animType = AnimType::ShrinkInShrinkOut;
    Vector3 offset;  // where it comes from

    BOOST_DESCRIBE_CLASS(ShrinkPopupAnimation, (BasePopupAnimation),
                         (DEFAULT_DURATION, ORIGIN_ALPHA, EXPAND_IN_ORIGIN_SCALE, SHRINK_IN_ORIGIN_SCALE, Make,
                          animType, offset),
                         (), ())
};

// Grows or shrinks to its size, and away again.
class ExpandPopupAnimation : public BasePopupAnimation {
public:
    enum class AnimType { ExpandInShrinkOut, ExpandInExpandOut, ShrinkInShrinkOut, ShrinkInExpandOut };
    BOOST_DESCRIBE_NESTED_ENUM(AnimType, ExpandInShrinkOut, ExpandInExpandOut, ShrinkInShrinkOut, ShrinkInExpandOut)

    static constexpr float DEFAULT_DURATION = 0.1f, ORIGIN_ALPHA = 0.3f;
    static constexpr float EXPAND_IN_ORIGIN_SCALE = 0.95f, SHRINK_IN_ORIGIN_SCALE = 2.5f;

    ExpandPopupAnimation(float duration, PopupAnimationType type) : BasePopupAnimation(type, duration) {}
    static Ref<ExpandPopupAnimation> Make(float duration, PopupAnimationType type) {
        return MakeRef<ExpandPopupAnimation>(duration, type);
    }

    void StartAnimation(IPopupView& popupView, float duration, bool reverse) override;

    AnimType animType = AnimType::ExpandInShrinkOut;
    Vector3 offset;  // where it comes from and goes to

    BOOST_DESCRIBE_CLASS(ExpandPopupAnimation, (BasePopupAnimation),
                         (DEFAULT_DURATION, ORIGIN_ALPHA, EXPAND_IN_ORIGIN_SCALE, SHRINK_IN_ORIGIN_SCALE, Make,
                          animType, offset),
                         (), ())
};

// Moves the view, or the transform under CUSTOM_ANIMATION_TARGET, from one local position to the other and back.
class FlyingPopupAnimation : public BasePopupAnimation {
public:
    static constexpr float DURATION = 0.1f, ORIGIN_ALPHA = 0;

    FlyingPopupAnimation(Vector3 start, Vector3 end, float duration, PopupAnimationType type)
        : BasePopupAnimation(type, duration), startPosition(start), endPosition(end) {}
    static Ref<FlyingPopupAnimation> Make(Vector3 start, Vector3 end, float duration, PopupAnimationType type) {
        return MakeRef<FlyingPopupAnimation>(start, end, duration, type);
    }

    void StartAnimation(IPopupView& popupView, float duration, bool reverse) override;
    void StopAnimation() override;

    Vector3 startPosition, endPosition;  // their z is that of what is moved

private:
    Transform& Moved(const IPopupView& view) const;

    BOOST_DESCRIBE_CLASS(FlyingPopupAnimation, (BasePopupAnimation),
                         (DURATION, ORIGIN_ALPHA, Make, startPosition, endPosition), (), ())
};

// Fades in and out.
class FloatingPopupAnimation : public BasePopupAnimation {
public:
    static constexpr float DURATION = 0.3f, ORIGIN_ALPHA = 0;

    FloatingPopupAnimation(float duration, PopupAnimationType type) : BasePopupAnimation(type, duration) {}
    static Ref<FloatingPopupAnimation> Make(float duration, PopupAnimationType type) {
        return MakeRef<FloatingPopupAnimation>(duration, type);
    }

    void StartAnimation(IPopupView& popupView, float duration, bool reverse) override;
    void StopAnimation() override;

    BOOST_DESCRIBE_CLASS(FloatingPopupAnimation, (BasePopupAnimation), (DURATION, ORIGIN_ALPHA, Make), (), ())
};

}  // namespace game
