/*
 * Plays sprites on a sprite renderer, as a sequence or as one still picture. Init picks the
 * renderer and remembers its sprite, Play resets and enables, and FinishAction restores the
 * sprite, disables the component and raises FinishEvent. Being enabled is what makes the frame
 * step run.
 */
#include "ui/lists/effects/FrameAnimation.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

namespace game::FrameAnim {

void FrameAnimation::Init(float seconds) {
    duration = seconds;
    if (!spriteRenderer && transform->Parent()) {
        spriteRenderer = transform->Parent()->sceneObject->FirstBelow<engine::SpriteRenderer>();
        _isClearSprite = true;
    }
    defaultSprite = spriteRenderer ? spriteRenderer->GetSprite() : nullptr;
}

void FrameAnimation::Play() {
    Reset();
    SetEnabled(true);
    if (duration <= 0) return;
    engine::Timer::Schedule(_timedFinish, duration, [self = Weak<FrameAnimation>(this)] {
        // The duration is read again here, so setting it to 0 during play drops the timed finish.
        if (self && self->duration > 0) self->FinishAction();
    });
}

void FrameAnimation::FinishAction() {
    // Keeps the object alive until the end, even if a FinishEvent listener lets go of it.
    const Ref<FrameAnimation> self = this;
    _timedFinish.Cancel();
    if (spriteRenderer) spriteRenderer->SetSprite(defaultSprite);
    // A borrowed renderer is released only after its sprite is back, so a later Init can borrow
    // again.
    if (std::exchange(_isClearSprite, false)) spriteRenderer = nullptr;
    SetEnabled(false);
    FinishEvent.Raise();
}

void MultiFrameAnimation::Reset() {
    currentFrameIndex = framerate < 0 ? int(frames.size()) - 1 : 0;
}

void MultiFrameAnimation::FinishAction() {
    currentFrameIndex = std::max(0, std::min(currentFrameIndex, int(frames.size()) - 1));
    FrameAnimation::FinishAction();
}

void MultiFrameAnimation::Stop() {
    SetEnabled(false);
    Reset();
}

void MultiFrameAnimation::OnFrame() {
    if (frames.empty() || !spriteRenderer) return SetEnabled(false);
    const int64_t count = std::ssize(frames);
    const float rate = curve.Evaluate((currentFrameIndex + 1.0f) / count) * framerate;
    const double now = ignoreTimeScale ? engine::Clock::UnscaledNow() : engine::Clock::Now();
    // At 30 frames a second and a curve value of 1, a step waits until more than 1/30 second has
    // passed.
    if (rate == 0 || now - _lastStep <= std::abs(1 / rate)) return;

    const int64_t next = int64_t(currentFrameIndex) + (rate < 0 ? -1 : 1);
    if (next < 0 || next >= count) {
        spriteRenderer->SetSprite(defaultSprite);
        CompleteEvent.Raise();
        // A listener may have stopped or disabled the animation, which must not go on then.
        if (!ActiveAndEnabled()) return;
        if (!loop) return FinishAction();
    }
    // Wraps both ways: with 4 frames, 4 becomes 0 and -1 becomes 3.
    currentFrameIndex = int((next % count + count) % count);
    spriteRenderer->SetSprite(frames.at(currentFrameIndex));
    _lastStep = now;
}

void SingleFrameAnimation::Play() {
    FrameAnimation::Play();
    if (spriteRenderer) spriteRenderer->SetSprite(frame);
}

}  // namespace game::FrameAnim
