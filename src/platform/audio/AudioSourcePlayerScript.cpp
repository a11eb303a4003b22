/*
 * Drives one music source and keeps two separate lists of sources: volume changes go through one,
 * while putIn only fills the other.
 */
#include "platform/audio/AudioSourcePlayerScript.h"

#include "foundation/scene/Live.h"

namespace game {

using engine::AudioSource;

void AudioSourcePlayerScript::PlayMusic(engine::AudioClip* clip, float volume, bool isloop) {
    if (IsMissing(clip)) return;
    AudioSource& player = Live<AudioSource>(musicPlayer);
    // A repeated request for the playing clip also drops the new volume and loop flag.
    if (player.clip == clip && player.IsPlaying()) return;
    player.loop = isloop;
    player.volume = volume;
    player.clip = clip;
    player.Play();
}

void AudioSourcePlayerScript::StopMusic() {
    Live<AudioSource>(musicPlayer).Stop();
    // Live has thrown by now if there is no source, so plain access is enough.
    musicPlayer->clip = nullptr;
}

void AudioSourcePlayerScript::SetMusicVolume(float volume) {
    Live<AudioSource>(musicPlayer).volume = volume;
}

void AudioSourcePlayerScript::SetSoundVolume(float volume) {
    for (AudioSource* source : allAudioSource) {
        // Entries without a source are skipped, but stay in the list.
        if (source) source->volume = volume;
    }
}

void AudioSourcePlayerScript::putIn(AudioSource* source) {
    const auto isIt = [source](const AudioSource* queued) { return queued == source; };
    if (std::ranges::none_of(audioSourceQueue, isIt)) audioSourceQueue.emplace_back(source);
}

}  // namespace game
