#pragma once

#include "engine/animation/Animated.h"
#include "engine/animation/ClipRun.h"
#include "engine/core/Event.h"

#include <map>

namespace engine {

// There are no bones: an animation is a clip, which has at least a name and a length.
class SkeletonData : public DataAsset {
public:
    static Ref<SkeletonData> Parse(std::string_view json);  // { "animations": [ … ] }; throws JsonError

    AnimationClip* Find(std::string_view animation) const;

    std::vector<Ref<AnimationClip>> animations;

    BOOST_DESCRIBE_CLASS(SkeletonData, (DataAsset), (Parse, Find, animations), (), ())
};

// Plays an animation on each of its tracks. It shows as the stand-in of the MeshRenderer beside it.
class SkeletonAnimation : public Animated {
public:
    // Runs when it is created. With data it becomes valid, with empty tracks but for the first animation.
    virtual void Initialise(bool overwrite);

    // From its start, also when it is playing. A missing one leaves the track as it is, and gives false.
    bool SetAnimation(int track, std::string_view animation, bool loop);
    std::string Current(int track = 0) const;  // also after its end; empty for an empty track
    void ClearTracks();

    Ref<SkeletonData> data;
    std::string firstAnimation;
    bool firstLoops = true;
    float speed = 1;
    bool valid = false;
    Event<int> complete;  // with the track: at an animation's end, and at each end of a loop

protected:
    void OnCreated() override { Initialise(_tracks.empty()); }
    void Advance(float seconds) override;

private:
    std::map<int, Ref<ClipRun>> _tracks;

    BOOST_DESCRIBE_CLASS(SkeletonAnimation, (Animated),
                         (Initialise, SetAnimation, Current, ClearTracks, data, firstAnimation, firstLoops, speed,
                          valid, complete),
                         (), ())
};

}  // namespace engine
