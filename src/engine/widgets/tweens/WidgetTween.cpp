#include "engine/widgets/tweens/WidgetTween.h"

#include "engine/time/Clock.h"

namespace engine {

void WidgetTween::Rearm(float seconds) {
    duration = seconds;
    delay = _progress = _waited = 0;
    style = TweenStyle::Once;
    ease = EaseKind::Linear;
    curve = {};
    Play();
}

void WidgetTween::Play(bool forward) {
    _forward = forward;
    SetEnabled(true);
}

void WidgetTween::ResetToBeginning() {
    _waited = 0;
    Sample(_progress = !_forward);
}

void WidgetTween::Sample(float share) {
    Show(curve.keys.empty() ? Eased(ease, Clamp01(share)) : curve.Evaluate(Clamp01(share)));
}

void WidgetTween::Finish() {
    _waited = 0;
    Sample(_progress = _forward);
    SetEnabled(false);
    onFinished.Raise();
}

void WidgetTween::OnFrame() {
    float seconds = ignoreTimeScale ? Clock::UnscaledDelta() : Clock::Delta();
    if (const float waiting = delay - _waited; waiting > 0) {
        _waited += std::min(seconds, waiting);
        if ((seconds -= waiting) < 0) return;
    }
    if (!(duration > 0)) return Finish();

    const float travelled = (_forward ? _progress : 1 - _progress) + seconds / duration;
    if (style == TweenStyle::Once && Clock::Reached(travelled, 1)) return Finish();
    if (style == TweenStyle::PingPong && Repeat(travelled, 2) >= 1) _forward = !_forward;
    const float share = Repeat(travelled, 1);
    Sample(_progress = _forward ? share : 1 - share);
}

}  // namespace engine
