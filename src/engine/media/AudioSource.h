#pragma once

#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

#include <optional>

namespace engine {

// How the volume falls from the least distance to the greatest.
BOOST_DEFINE_ENUM_CLASS(Rolloff, Logarithmic, Linear)

// Plays clips. Its clock is real, and unscaled; the sound itself, with all that shapes it, is only recorded.
// A source that isn't active and enabled plays nothing.
class AudioSource : public Component {
public:
    void Play() { PlayAfter(0); }     // from the start
    void PlayAfter(float seconds);    // counts as playing while it waits
    void PlayOnce(AudioClip* other);  // beside what plays already
    void Stop();
    void Pause();
    void Resume();

    // False when stopped, finished, paused or without a clip.
    bool IsPlaying() const;
    float Time() const;  // seconds into the clip

    Weak<AudioClip> clip;
    float volume = 1;
    bool loop = false;
    bool mute = false;
    bool playWhenCreated = false;

    float spatialBlend = 0;
    float minDistance = 1;
    float maxDistance = 500;
    float dopplerLevel = 1;
    float spread = 0;
    Rolloff rolloff = Rolloff::Logarithmic;

protected:
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    void OnAfterFrame() override;

private:
    double Now() const;  // stands still during a pause
    bool ClipRuns() const;

    std::optional<double> _startsAt;
    double _onceEndsAt = 0;
    std::optional<double> _pausedAt;
    double _pausedFor = 0;
    bool _wasEnabled = false;

    BOOST_DESCRIBE_CLASS(AudioSource, (Component),
                         (Play, PlayAfter, PlayOnce, Stop, Pause, Resume, IsPlaying, Time, clip, volume, loop, mute,
                          playWhenCreated, spatialBlend, minDistance, maxDistance, dopplerLevel, spread, rolloff),
                         (), ())
};

// Where the sounds are heard.
class AudioListener : public Component {
    BOOST_DESCRIBE_CLASS(AudioListener, (Component), (), (), ())
};

}  // namespace engine
