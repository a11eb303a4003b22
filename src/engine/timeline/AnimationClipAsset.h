#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/timeline/TimelineAsset.h"

namespace engine {

// Poses an object by an animation clip's curves, which is how a time line moves, shows and hides things. The last pose
// stays; the clip's marks aren't called.
class AnimationClipAsset : public ClipAsset {
public:
    Ref<Playable> CreateBehaviour(Director& director) override;

    std::string target;  // as the director resolves it; empty for its own object
    Ref<AnimationClip> clip;

    BOOST_DESCRIBE_CLASS(AnimationClipAsset, (ClipAsset), (target, clip), (), ())
};

}  // namespace engine
