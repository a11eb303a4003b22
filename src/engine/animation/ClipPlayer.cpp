#include "engine/animation/ClipPlayer.h"

#include "engine/time/Clock.h"

namespace engine {

void ClipPlayer::Add(AnimationClip* clip, std::string name) {
    std::erase_if(_clips, [&](const auto& named) { return named.first == name; });
    _clips.emplace_back(std::move(name), clip);
}

AnimationClip* ClipPlayer::Find(std::string_view name) const {
    for (const auto& [clipName, clip] : _clips) {
        if (clipName == name) return clip;
    }
    return nullptr;
}

bool ClipPlayer::PlayAlone(std::string_view name) {
    if (!Find(name)) return false;
    if (!IsPlaying(name)) _startedAt = Clock::Now();
    _playing = name;
    return true;
}

bool ClipPlayer::IsPlaying(std::string_view name) const {
    const AnimationClip* clip = name.empty() || name == _playing ? Find(_playing) : nullptr;
    return clip && (clip->loop || !Clock::Reached(Clock::Now(), _startedAt + clip->length));
}

}  // namespace engine
