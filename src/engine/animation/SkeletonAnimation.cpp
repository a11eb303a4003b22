#include "engine/animation/SkeletonAnimation.h"

#include "engine/core/json/Json.h"
#include "engine/scene/SceneObject.h"

namespace engine {

Ref<SkeletonData> SkeletonData::Parse(std::string_view json) {
    const auto data = MakeRef<SkeletonData>();
    FromJson(ParseJson(json), *data);
    return data;
}

AnimationClip* SkeletonData::Find(std::string_view animation) const {
    const auto found =
        std::ranges::find_if(animations, [&](const auto& clip) { return clip && clip->name == animation; });
    return found == animations.end() ? nullptr : found->Get();
}

void SkeletonAnimation::Initialise(bool overwrite) {
    if (valid && !overwrite) return;
    ClearTracks();
    valid = static_cast<bool>(data);
    if (valid) SetAnimation(0, firstAnimation, firstLoops);
}

bool SkeletonAnimation::SetAnimation(int track, std::string_view animation, bool loop) {
    AnimationClip* clip = data ? data->Find(animation) : nullptr;
    if (!clip) return false;
    if (!valid) Initialise(false);
    const Ref<ClipRun> replaced = std::exchange(_tracks[track], MakeRef<ClipRun>(clip, sceneObject, loop));
    if (replaced) replaced->Stop();
    if (replaced) replaced->Restore();
    return true;
}

std::string SkeletonAnimation::Current(int track) const {
    const auto found = _tracks.find(track);
    return found == _tracks.end() ? "" : found->second->Clip().name;
}

void SkeletonAnimation::ClearTracks() {
    for (const auto& [track, run] : std::exchange(_tracks, {})) {
        run->Stop();
        run->Restore();
    }
}

void SkeletonAnimation::Advance(float seconds) {
    for (auto next = _tracks.begin(); next != _tracks.end();) {
        const auto [track, run] = *next;
        for (int ends = run->Advance(seconds * speed); ends > 0; --ends) {
            if (!Destroyed() && _tracks.contains(track) && _tracks.at(track) == run) complete.Raise(track);
        }
        next = _tracks.upper_bound(track);
    }
}

}  // namespace engine
