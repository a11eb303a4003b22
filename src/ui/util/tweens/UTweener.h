#pragma once

// The game's own tweens, which templates carry. Each keeps its own clock.

#include "engine/core/math/Curve.h"
#include "engine/scene/Component.h"
#include "engine/tween/Ease.h"
#include "foundation/Engine.h"

namespace game {

// A component that may start by itself.
class AutoPlay : public Component {
public:
    enum class PlayMoment { None, OnCreate, OnEnabled, OnStart };
    BOOST_DESCRIBE_NESTED_ENUM(PlayMoment, None, OnCreate, OnEnabled, OnStart)

    virtual void Play() {}

    PlayMoment m_playMoment = PlayMoment::None;

protected:
    void OnCreated() override { PlayAt(PlayMoment::OnCreate); }
    void OnEnabled() override { PlayAt(PlayMoment::OnEnabled); }
    void OnStarted() override { PlayAt(PlayMoment::OnStart); }

private:
    void PlayAt(PlayMoment moment) {
        if (m_playMoment == moment) Play();
    }

    BOOST_DESCRIBE_CLASS(AutoPlay, (Component), (Play, m_playMoment), (), ())
};

// Adds the clock. A run is the delay and then the duration; a loop waits its delay each time.
class AutoRun : public AutoPlay {
public:
    enum class Style { Once, Loop, PingPong };
    BOOST_DESCRIBE_NESTED_ENUM(Style, Once, Loop, PingPong)

    void Play() override;  // from the start, and enables it
    void PlayStart();      // as when the delay is over
    virtual void Pause() { _running = false; }
    virtual void Resume() { _running = true; }
    virtual void Stop();  // disables it, unless being enabled is what plays it
    virtual void PlayEnd();

    void SetReverse(bool reverse) { m_reverse = reverse; }
    bool IsInverse() const { return _backward != m_reverse; }

    float GetTime() const { return _time; }  // with the delay
    void SetTime(float time) { _time = time; }
    bool GetBackward() const { return _backward; }  // on the way back of a PingPong
    void SetBackward(bool back) { _backward = back; }

    Style m_style = Style::Once;
    bool m_reverse = false;
    bool m_ignoreTimeScale = false;
    float m_delay = 0;
    float m_duration = 1;

protected:
    virtual void OnPlayStart() {}  // once a Play, after the delay
    virtual void OnUpdate() {}     // in each frame, also during the delay
    virtual void OnPlayEnd() {}

private:
    void OnFrame() override;

    float _time = 0;
    bool _running = false, _playing = false, _backward = false;

    BOOST_DESCRIBE_CLASS(AutoRun, (AutoPlay),
                         (PlayStart, Pause, Resume, Stop, PlayEnd, SetReverse, IsInverse, GetTime, SetTime, GetBackward,
                          SetBackward, m_style, m_reverse, m_ignoreTimeScale, m_delay, m_duration),
                         (), ())
};

// Turns the clock into a share of the way.
class UTweener : public AutoRun {
public:
    using Tweeners = std::vector<Weak<UTweener>>;

    void Play() override { Play(false); }
    virtual void Play(bool reset);
    virtual void PlayForward();
    virtual void PlayBackward();
    virtual void ResetToBeginning() {}
    virtual void ResetToEnd() {}

    static Vector3 Lerp(Vector3 from, Vector3 to, float share) { return LerpUnclamped(from, to, share); }

    // These skip missing ones.
    static UTweener* MaxTweener(const Tweeners& tweeners);  // the first of those that take longest
    static void PlayTweener(Tweeners tweeners, bool resetToBeginning);
    static void StopTweener(Tweeners tweeners, bool resetToEnd);

    engine::Curve curve;  // shapes the share, when it has keys
    Event<> onFinished;   // at the end of a Once, before it stops

protected:
    void OnUpdate() override;
    virtual void OnUpdate(float /*percent*/) {}
    void OnPlayEnd() override { onFinished.Raise(); }

private:
    // clang-format off
    BOOST_DESCRIBE_CLASS(UTweener, (AutoRun),
                         ((void ()) Play, (void (bool)) Play, PlayForward, PlayBackward, ResetToBeginning, ResetToEnd,
                          Lerp, MaxTweener, PlayTweener, StopTweener, curve, onFinished),
                         (), ())
    // clang-format on
};

// Keeps the clocks of other tweens at its own. It plays from its creation on.
class UTweenGroup : public UTweener {
public:
    void AddTweener(UTweener* tween) { TweenrList.emplace_back(tween); }
    void Remove(UTweener* tween);
    void ClearAll() { TweenrList.clear(); }

    Tweeners TweenrList;

protected:
    void OnCreated() override;
    using UTweener::OnUpdate;
    void OnUpdate(float percent) override;

private:
    BOOST_DESCRIBE_CLASS(UTweenGroup, (UTweener), (AddTweener, Remove, ClearAll, TweenrList), (), ())
};

// What a template says about a tween that scripts make.
class TweenParam : public Component {
public:
    float time = 0;
    engine::EaseKind easeCurve = engine::EaseKind::Linear;

    BOOST_DESCRIBE_CLASS(TweenParam, (Component), (time, easeCurve), (), ())
};

}  // namespace game
