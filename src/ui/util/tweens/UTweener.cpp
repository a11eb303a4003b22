/*
 * Runs a clock per tween and turns it into calls of hooks. Each frame adds the elapsed time, calls
 * the start hook once the delay is over, updates, and at the end of the duration either finishes
 * or starts over. UTweener makes a share of the duration out of that time, and a group writes its
 * own time into its members.
 */
#include "ui/util/tweens/UTweener.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

namespace game {

void AutoRun::Play() {
    _time = 0;
    _playing = _backward = false;
    _running = true;
    SetEnabled(true);
    // Without a delay the start hook runs inside Play. Enabling may already have led to a nested
    // Play through OnEnabled, and _playing then prevents a second call.
    if (m_delay < 0.00001f && !_playing) PlayStart();
}

void AutoRun::PlayStart() {
    _playing = true;
    OnPlayStart();
}

void AutoRun::Stop() {
    _playing = _running = false;
    if (m_playMoment != PlayMoment::OnEnabled) SetEnabled(false);
}

void AutoRun::PlayEnd() {
    // A handler may drop the last reference to this tween, and Stop still needs it afterwards.
    const Ref<AutoRun> self(this);
    engine::Guarded([this] { OnPlayEnd(); });  // else a handler that throws would hear of the end in each frame
    Stop();
}

void AutoRun::OnFrame() {
    if (!_running) return;
    _time += m_ignoreTimeScale ? engine::Clock::UnscaledDelta() : engine::Clock::Delta();
    if (!_playing && _time >= m_delay) PlayStart();
    OnUpdate();
    if (_time < m_delay + m_duration) return;
    if (m_style == Style::Once) return PlayEnd();
    // The time beyond the end is dropped. _playing stays set, so a loop doesn't call the start
    // hook again.
    _time = 0;
    if (m_style == Style::PingPong) _backward = !_backward;
}

void UTweener::Play(bool reset) {
    if (reset) ResetToBeginning();
    AutoRun::Play();
}

void UTweener::PlayForward() {
    m_reverse = false;
    Play();
}

void UTweener::PlayBackward() {
    m_reverse = true;
    Play();
}

void UTweener::OnUpdate() {
    if (GetTime() < m_delay) return;
    // With a delay of 1 and a duration of 2, time 2 gives 0.5 and a last frame at 3.1 gives 1.05;
    // nothing is clamped here. A duration of 0 counts as complete and avoids the division.
    const float percent = m_duration > 0 ? (GetTime() - m_delay) / m_duration : 1;
    OnUpdate(curve.keys.empty() ? percent : curve.Evaluate(percent));
}

UTweener* UTweener::MaxTweener(const Tweeners& tweeners) {
    const auto lengthOf = [](const UTweener* tween) {
        // A missing tween loses to any present one; if all are missing, the result is null.
        return tween ? tween->m_delay + tween->m_duration : -engine::Infinity;
    };
    return tweeners.empty() ? nullptr : std::ranges::max_element(tweeners, {}, lengthOf)->Get();
}

void UTweener::PlayTweener(Tweeners tweeners, bool resetToBeginning) {
    for (UTweener* tween : tweeners) {
        if (tween) tween->Play(resetToBeginning);
    }
}

void UTweener::StopTweener(Tweeners tweeners, bool resetToEnd) {
    for (UTweener* tween : tweeners) {
        if (tween) tween->Stop();
        if (tween && resetToEnd) tween->ResetToEnd();
    }
}

void UTweenGroup::Remove(UTweener* tween) {
    const auto found = std::ranges::find(TweenrList, tween, &Weak<UTweener>::Get);
    if (found != TweenrList.end()) TweenrList.erase(found);
}

void UTweenGroup::OnCreated() {
    UTweener::OnCreated();
    Play();
}

void UTweenGroup::OnUpdate(float) {
    for (UTweener* tween : TweenrList) {
        if (!tween || !tween->sceneObject->ActiveSelf()) continue;
        // The time includes the group's delay, and each member subtracts its own: at 1, a member
        // with delay 0.5 and duration 1 is halfway.
        tween->SetTime(GetTime());
        tween->SetBackward(GetBackward());
    }
}

}  // namespace game
