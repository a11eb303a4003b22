#pragma once

#include "engine/core/math/Curve.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/time/Timer.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"

namespace game::FrameAnim {

// When a flip book turns: at most once in a frame.
struct FlipClock {
    // The index that follows, once it is due. Past either end it lies outside the frames.
    std::optional<int64_t> Next(int index, size_t count, int framerate, const engine::Curve& curve,
                                bool unscaled) const;
    int Turn(int64_t next, size_t count, bool unscaled);  // gives it wrapped round

    double lastTurn = 0;
};

// A flip book on a sprite renderer, which gets its own sprite back at the end. It runs while it is enabled.
class FrameAnimation : public Component {
public:
    // Without a renderer it borrows the first on or below its parent, until it finishes. With a duration above 0 it
    // finishes that many seconds after Play.
    virtual void Init(float seconds);
    virtual void Play();
    virtual void Reset() {}
    virtual void FinishAction();

    Weak<engine::SpriteRenderer> spriteRenderer;
    Weak<engine::Sprite> defaultSprite;
    Event<> CompleteEvent;  // each time it runs past its last frame
    Event<> FinishEvent;
    float duration = 0;

private:
    bool _isClearSprite = false;
    engine::TimerHandle _timedFinish;

    BOOST_DESCRIBE_CLASS(FrameAnimation, (Component),
                         (Init, Play, Reset, FinishAction, spriteRenderer, defaultSprite, CompleteEvent, FinishEvent,
                          duration),
                         (), ())
};

// At most one step in a frame, the first of which shows the second picture.
class MultiFrameAnimation : public FrameAnimation {
public:
    void Reset() override;
    void FinishAction() override;
    void PlayFromStopPos() { SetEnabled(true); }
    void Pause() { SetEnabled(false); }
    void Stop();

    std::vector<Weak<engine::Sprite>> frames;
    int framerate = 30;  // below 0: backward
    bool ignoreTimeScale = false;
    bool loop = false;
    engine::Curve curve{{{0, 1}, {1, 1}}};  // a factor of the rate, over the frames from 0 to 1
    int currentFrameIndex = 0;

private:
    void OnFrame() override;

    FlipClock _clock;

    BOOST_DESCRIBE_CLASS(MultiFrameAnimation, (FrameAnimation),
                         (PlayFromStopPos, Pause, Stop, frames, framerate, ignoreTimeScale, loop, curve,
                          currentFrameIndex),
                         (), ())
};

class SingleFrameAnimation : public FrameAnimation {
public:
    void Play() override;

    Weak<engine::Sprite> frame;

    BOOST_DESCRIBE_CLASS(SingleFrameAnimation, (FrameAnimation), (frame), (), ())
};

// A flip book on the first texture widget on or below its object. It turns while it is enabled and its play state is
// on.
class FrameAnimationKit : public Component {
public:
    void Play();  // these three go back before the first picture, and switch the play state off
    void Reset();
    void Stop();
    void SetPlayState(bool on) { _playState = on; }
    void PlayFromStopPos() { SetEnabled(true); }
    void Pause() { SetEnabled(false); }

    std::vector<Weak<engine::Texture>> frames;
    int framerate = 30;
    bool ignoreTimeScale = false;
    bool loop = false;
    engine::Curve curve{{{0, 1}, {1, 1}}};
    Event<> FinishEvent;  // each time it runs past its last frame
    Weak<engine::TextureWidget> spriteRenderer;
    Weak<engine::Texture> defaultSprite;
    int currentFrameIndex = -1;

private:
    void OnStarted() override;
    void OnFrame() override;

    FlipClock _clock;
    bool _playState = false;

    BOOST_DESCRIBE_CLASS(FrameAnimationKit, (Component),
                         (Play, Reset, Stop, SetPlayState, PlayFromStopPos, Pause, frames, framerate, ignoreTimeScale,
                          loop, curve, FinishEvent, spriteRenderer, defaultSprite, currentFrameIndex),
                         (), ())
};

}  // namespace game::FrameAnim
