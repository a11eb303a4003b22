#pragma once

#include "map/units/instancing/GPUInstanceRendererAsset.h"

#include <span>

namespace game {

// What the shader blends for one figure: two rows of the baked texture, and the share of the second.
struct BakedPose {
    float vertical0 = 0, vertical1 = 0, lerp = 0;
};

// Where one figure is in its asset's clips, which it knows by their place in the table that each call gets. Without a
// next clip it plays the current one, else it fades from that to the next. The clip time runs on through a change of
// clip, unless its owner sets it.
class BakedClipClock {
public:
    using Clips = std::span<const AnimationInfo>;

    // The clip that it heads for goes on undisturbed, if it was asked for by its exact name.
    void Trigger(Clips clips, int clip, std::string_view askedFor);
    void Play(int clip, float seconds);  // without a fade
    void Stop();                         // breaks off a fade, and rewinds the current clip

    // While the current clip stands at its end, each call gives it in `finished`.
    BakedPose Advance(Clips clips, float seconds, const AnimationInfo** finished = nullptr);

    bool HasClip() const { return _current >= 0; }
    bool Fades() const { return _next >= 0; }
    const AnimationInfo* HeadsFor(Clips clips) const { return ClipAt(clips, Fades() ? _next : _current); }

    float clipTime = 0;

private:
    // Null also for a clip that the table has lost meanwhile.
    static const AnimationInfo* ClipAt(Clips clips, int place) {
        return size_t(place) < clips.size() ? &clips[place] : nullptr;
    }

    float _fadeTime = 0;
    float _fadeStart = 0;  // the clip time then
    int _current = -1, _next = -1;
};

}  // namespace game
