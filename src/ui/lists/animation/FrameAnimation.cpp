/*
 * Turns the pages of flip books on sprite renderers and texture widgets. Each frame a book asks
 * its FlipClock whether the next picture is due; if so, Turn notes the time and wraps the index,
 * and the picture is set. An index outside the frames marks the end of a run, where the default
 * picture returns and events are raised before the book loops or stops. Handlers may stop, replay
 * or destroy the book, so state is settled or checked again around those events.
 */
#include "ui/lists/animation/FrameAnimation.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

namespace game::FrameAnim {
namespace {

double FlipTime(bool unscaled) {
    return unscaled ? engine::Clock::UnscaledNow() : engine::Clock::Now();
}

}  // namespace

std::optional<int64_t> FlipClock::Next(int index, size_t count, int framerate, const engine::Curve& curve,
                                       bool unscaled) const {
    // With framerate 20 and a curve value of 0.5 the rate is 10, so a turn is due once more than
    // 0.1 s has passed. A negative rate steps backward and 0 holds the picture. The curve is read
    // at the end of the current frame's span: index 0 of 4 reads it at 0.25.
    const float rate = curve.Evaluate((index + 1.0f) / count) * framerate;
    if (rate == 0 || FlipTime(unscaled) - lastTurn <= std::abs(1 / rate)) return std::nullopt;
    return int64_t(index) + (rate < 0 ? -1 : 1);
}

int FlipClock::Turn(int64_t next, size_t count, bool unscaled) {
    // The time is taken from now, not from when the turn was due, so a slow frame delays the book
    // rather than making it skip pictures.
    lastTurn = FlipTime(unscaled);
    const int64_t length = std::max<int64_t>(count, 1);
    // Wraps both ways: with 8 frames, 8 becomes 0 and -1 becomes 7.
    return int((next % length + length) % length);
}

void FrameAnimation::Init(float seconds) {
    duration = seconds;
    if (!spriteRenderer && transform->Parent()) {
        spriteRenderer = transform->Parent()->sceneObject->FirstBelow<engine::SpriteRenderer>();
        // Marks the renderer as borrowed, so that FinishAction lets go of it and a later Init
        // looks for one again.
        _isClearSprite = true;
    }
    defaultSprite = spriteRenderer ? spriteRenderer->GetSprite() : nullptr;
}

void FrameAnimation::Play() {
    Reset();
    SetEnabled(true);
    if (duration <= 0) return;
    engine::Timer::Schedule(_timedFinish, duration, [self = Weak<FrameAnimation>(this)] {
        // The timer holds no strong reference, and the duration is read again because it may have
        // been set to 0 since Play.
        if (self && self->duration > 0) self->FinishAction();
    });
}

void FrameAnimation::FinishAction() {
    // Keeps the object alive until the end, even if a handler drops the last other reference to
    // it.
    const Ref<FrameAnimation> self = this;
    // An early finish must cancel the timer, or the book would finish a second time.
    _timedFinish.Cancel();
    if (spriteRenderer) spriteRenderer->SetSprite(defaultSprite);
    if (std::exchange(_isClearSprite, false)) spriteRenderer = nullptr;
    SetEnabled(false);
    FinishEvent.Raise();
}

void MultiFrameAnimation::Reset() {
    currentFrameIndex = framerate < 0 ? int(frames.size()) - 1 : 0;
}

void MultiFrameAnimation::FinishAction() {
    // Keeps the index within the frames; with no frames it becomes 0.
    currentFrameIndex = std::max(0, std::min(currentFrameIndex, int(frames.size()) - 1));
    FrameAnimation::FinishAction();
}

void MultiFrameAnimation::Stop() {
    SetEnabled(false);
    Reset();
}

void MultiFrameAnimation::OnFrame() {
    if (frames.empty() || !spriteRenderer) return SetEnabled(false);
    const auto next = _clock.Next(currentFrameIndex, frames.size(), framerate, curve, ignoreTimeScale);
    if (!next) return;
    if (*next < 0 || *next >= std::ssize(frames)) {
        spriteRenderer->SetSprite(defaultSprite);
        CompleteEvent.Raise();
        // The handler may have destroyed or stopped the book; going on would put a frame over the
        // default sprite just restored.
        if (Destroyed() || !Enabled()) return;
        if (!loop) return FinishAction();
    }
    currentFrameIndex = _clock.Turn(*next, frames.size(), ignoreTimeScale);
    spriteRenderer->SetSprite(frames.at(currentFrameIndex));
}

void SingleFrameAnimation::Play() {
    FrameAnimation::Play();
    // Set after the base call; the default sprite comes back only through FinishAction, by the
    // timer or by a caller.
    if (spriteRenderer) spriteRenderer->SetSprite(frame);
}

void FrameAnimationKit::OnStarted() {
    spriteRenderer = sceneObject->FirstBelow<engine::TextureWidget>();
    defaultSprite = spriteRenderer ? spriteRenderer->texture : nullptr;
}

void FrameAnimationKit::Reset() {
    // One before the first frame, so that a forward turn shows frame 0 first.
    currentFrameIndex = -1;
    _clock = {};
    _playState = false;
}

// The Reset inside switches the play state off, so SetPlayState(true) has to come after Play for
// the pictures to turn.
void FrameAnimationKit::Play() {
    Reset();
    SetEnabled(true);
}

void FrameAnimationKit::Stop() {
    Reset();
    SetEnabled(false);
}

void FrameAnimationKit::OnFrame() {
    if (!_playState) return;
    if (frames.empty() || !spriteRenderer) return SetEnabled(false);
    const auto next = _clock.Next(currentFrameIndex, frames.size(), framerate, curve, ignoreTimeScale);
    if (!next) return;
    if (*next < 0 || *next >= std::ssize(frames)) {
        spriteRenderer->texture = defaultSprite;
        if (!loop) SetEnabled(false);  // before the event, whose handler may play it again
        FinishEvent.Raise();
        // A book that doesn't loop ends here even if the handler replayed it, which leaves the
        // fresh index alone. A looping one ends if the handler switched the play state off.
        if (!loop || !_playState) return;
    }
    currentFrameIndex = _clock.Turn(*next, frames.size(), ignoreTimeScale);
    spriteRenderer->texture = frames.at(currentFrameIndex);
}

}  // namespace game::FrameAnim
