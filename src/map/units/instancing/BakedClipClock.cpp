/*
 * Turns elapsed time into rows of the baked texture for one figure. Trigger chooses a clip and,
 * where needed, starts a fade; Advance moves the times on, works out the pose and ends the fade
 * when its transition is over.
 */
#include "map/units/instancing/BakedClipClock.h"

namespace game {
namespace {

// With a length of 2, a time of 5 becomes 1 in a looping clip and 2 in any other.
float WrapClipTime(const AnimationInfo& clip, float time) {
    if (!(clip.length > 0)) return 0;
    if (time < clip.length) return time;  // spares most frames the division
    return clip.isLoop ? std::fmod(time, clip.length) : clip.length;
}

float RowOfClip(const AnimationInfo& clip, float time) {
    return clip.length > 0 ? clip.animStartV + time / clip.length * (clip.animEndV - clip.animStartV) : clip.animStartV;
}

}  // namespace

void BakedClipClock::Trigger(Clips clips, int clip, std::string_view askedFor) {
    const AnimationInfo* goal = HeadsFor(clips);
    if (goal && goal->name == askedFor) return;
    // A clip without a transition starts at once, but not during a fade: then it replaces the next
    // clip.
    if (!goal || (!Fades() && clips[clip].transition <= 0)) {
        _current = clip;
        _next = -1;
        return;
    }
    _next = clip;
    _fadeTime = 0;
    _fadeStart = clipTime;
}

void BakedClipClock::Play(int clip, float seconds) {
    _current = clip;
    _next = -1;
    clipTime = seconds;
}

void BakedClipClock::Stop() {
    _next = -1;
    clipTime = 0;
}

BakedPose BakedClipClock::Advance(Clips clips, float seconds, const AnimationInfo** finished) {
    const AnimationInfo *current = ClipAt(clips, _current), *next = ClipAt(clips, _next);
    if (!current) return {};
    clipTime += seconds;
    if (next) _fadeTime = std::min(_fadeTime + seconds, std::max(next->transition, 0.0f));
    const float time = WrapClipTime(*current, next ? _fadeTime + _fadeStart : clipTime);
    const float row = RowOfClip(*current, time);
    if (finished && !current->isLoop && engine::Approximately(time, current->length)) *finished = current;
    if (!next) {
        clipTime = time;
        return {row, row, 0};
    }

    const BakedPose pose{row, RowOfClip(*next, WrapClipTime(*next, _fadeTime)),
                         next->transition > 0 ? _fadeTime / next->transition : 1};
    // The change comes after the pose is built, so the last step of a fade still shows the next
    // clip with a share of 1.
    if (_fadeTime >= next->transition) _current = std::exchange(_next, -1);
    return pose;
}

}  // namespace game
