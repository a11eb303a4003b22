#pragma once

#include "map/units/instancing/GPUInstanceRendererAsset.h"

namespace game {

// What the shader blends for one figure: two rows of the baked texture, and the share of the second.
struct BakedPose {
    float vertical0 = 0, vertical1 = 0, lerp = 0;
};

// Where one figure is in its clips. Without a next clip it plays the current one, else it fades from that to the next.
// The clip time runs on through a change of clip, unless its owner sets it.
class BakedClipClock {
public:
    // The clip that it heads for goes on undisturbed, if it was asked for by its exact name.
    void Trigger(const AnimationInfo& clip, std::string_view askedFor);
    void Play(const AnimationInfo& clip, float seconds);  // without a fade
    void Stop();                                          // breaks off a fade, and rewinds the current clip

    // Needs a current clip. While that stands at its end, each call gives its name in `finished`.
    BakedPose Advance(float seconds, std::optional<std::string>* finished = nullptr);

    const AnimationInfo* HeadsFor() const { return next ? &*next : current ? &*current : nullptr; }

    float clipTime = 0;
    std::optional<AnimationInfo> current, next;

private:
    float _fadeTime = 0;
    float _fadeStart = 0;  // the clip time then
};

}  // namespace game
