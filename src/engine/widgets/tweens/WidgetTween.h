#pragma once

#include "engine/core/Event.h"
#include "engine/core/math/Curve.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Ease.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(TweenStyle, Once, Loop, PingPong)

// A tween that is a component, so that a template can state it. It runs while it is enabled; one that runs once then
// disables itself.
class WidgetTween : public Component {
public:
    void Play(bool forward = true);  // goes on from where it is
    void ResetToBeginning();         // of the way in which it last played; the delay counts anew
    void Sample(float share);        // shows that share of its time, without moving there
    void Finish();                   // jumps to the end, as if it had run there

    float Progress() const { return _progress; }

    float duration = 1;
    float delay = 0;
    TweenStyle style = TweenStyle::Once;
    EaseKind ease = EaseKind::Linear;
    Curve curve;  // over the time from 0 to 1; replaces the ease when it has keys
    bool ignoreTimeScale = true;
    Event<> onFinished;

protected:
    // The object's tween of that class, added if need be, set back to one plain run of that length. Listeners stay.
    template <class Kind>
    static Kind* Restart(SceneObject& object, float seconds) {
        Kind* tween = object.GetOrAdd<Kind>();
        tween->Rearm(seconds);
        return tween;
    }

    // Goes on from where the other is, and in its direction.
    void KeepStepWith(const WidgetTween& other) {
        _progress = other._progress;
        _forward = other._forward;
    }

    virtual void Show(float factor) = 0;  // 0 is `from`, 1 is `to`

    void OnFrame() override;

private:
    void Rearm(float seconds);

    float _progress = 0;
    float _waited = 0;
    bool _forward = true;

    BOOST_DESCRIBE_CLASS(WidgetTween, (Component),
                         (Play, ResetToBeginning, Sample, Finish, Progress, duration, delay, style, ease, curve,
                          ignoreTimeScale, onFinished),
                         (), ())
};

}  // namespace engine
