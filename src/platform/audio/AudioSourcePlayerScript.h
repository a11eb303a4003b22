#pragma once

#include "engine/media/AudioSource.h"
#include "foundation/Engine.h"

namespace game {

// Plays music on the source that its template names; without one, that is a std::invalid_argument.
class AudioSourcePlayerScript : public Component {
public:
    // Does nothing without a clip, or when that clip is playing.
    void PlayMusic(engine::AudioClip* clip, float volume, bool isloop);
    void StopMusic();
    void SetMusicVolume(float volume);

    // For all in allAudioSource.
    void SetSoundVolume(float volume);

    // Appends it to audioSourceQueue, unless it is there.
    void putIn(engine::AudioSource* source);

    // Scripts call these; there is nothing for them to do.
    void Init() {}
    void StopSound(std::string_view /*name*/) {}

    Weak<engine::AudioSource> musicPlayer;
    std::vector<Weak<engine::AudioSource>> audioSourceQueue;
    std::vector<Weak<engine::AudioSource>> allAudioSource;

    BOOST_DESCRIBE_CLASS(AudioSourcePlayerScript, (Component),
                         (PlayMusic, StopMusic, SetMusicVolume, SetSoundVolume, putIn, Init, StopSound, musicPlayer,
                          audioSourceQueue, allAudioSource),
                         (), ())
};

}  // namespace game
