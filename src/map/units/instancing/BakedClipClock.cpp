#include "map/units/instancing/BakedClipClock.h"

namespace game {
namespace {

float WrapClipTime(const AnimationInfo& clip, float time) {
    if (!(clip.length > 0)) return 0;
    if (time < clip.length) return time;  // spares most frames the division
    return clip.isLoop ? std::fmod(time, clip.length) : clip.length;
}

float RowOfClip(const AnimationInfo& clip, float time) {
    return clip.length > 0 ? clip.animStartV + time / clip.length * (clip.animEndV - clip.animStartV) : clip.animStartV;
}

}  // namespace

void BakedClipClock::Trigger(const AnimationInfo& clip, std::string_view askedFor) {
    if (current && HeadsFor()->name == askedFor) return;
    if (!current || (!next && clip.transition <= 0)) {
        current = clip;
        return;
    }
    next = clip;
    _fadeTime = 0;
    _fadeStart = clipTime;
}

void BakedClipClock::Play(const AnimationInfo& clip, float seconds) {
    current = clip;
    next.reset();
    clipTime = seconds;
}

void BakedClipClock::Stop() {
    next.reset();
    clipTime = 0;
}

BakedPose BakedClipClock::Advance(float seconds, std::optional<std::string>* finished) {
    clipTime += seconds;
    if (next) _fadeTime = std::min(_fadeTime + seconds, std::max(next->transition, 0.0f));
    const float time = WrapClipTime(*current, next ? _fadeTime + _fadeStart : clipTime);
    const float row = RowOfClip(*current, time);
    if (finished && !current->isLoop && engine::Approximately(time, current->length)) *finished = current->name;
    if (!next) {
        clipTime = time;
        return {row, row, 0};
    }

    const BakedPose pose{row, RowOfClip(*next, WrapClipTime(*next, _fadeTime)),
                         next->transition > 0 ? _fadeTime / next->transition : 1};
    if (_fadeTime >= next->transition) current = std::exchange(next, std::nullopt);
    return pose;
}

}  // namespace game
