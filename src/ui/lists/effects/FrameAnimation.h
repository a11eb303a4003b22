#pragma once

#include "engine/core/math/Curve.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/time/Timer.h"
#include "foundation/Engine.h"

namespace game::FrameAnim {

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

    double _lastStep = 0;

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

}  // namespace game::FrameAnim
