#pragma once

#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

#include <string_view>
#include <vector>

namespace engine {

struct AnimationClip : DataAsset {
    float length = 0;  // seconds
    float frameRate = 30;
    bool loop = false;
};
BOOST_DESCRIBE_STRUCT(AnimationClip, (DataAsset), (length, frameRate, loop))

// Plays named clips, one at a time, by scaled time.
class ClipPlayer : public Component {
public:
    // Takes the place of a clip of that name.
    void Add(AnimationClip* clip, std::string name);
    AnimationClip* Find(std::string_view name) const;

    // Stops any other clip. A missing one plays nothing and gives false.
    bool PlayAlone(std::string_view name);
    bool IsPlaying(std::string_view name = {}) const;  // without a name: any
    void Stop() { _playing.clear(); }

private:
    std::vector<std::pair<std::string, Weak<AnimationClip>>> _clips;
    std::string _playing;
    double _startedAt = 0;

    BOOST_DESCRIBE_CLASS(ClipPlayer, (Component), (Add, Find, PlayAlone, IsPlaying, Stop), (), (_clips))
};

}  // namespace engine
