#include "platform/audio/AudioSourceData.h"

#include "engine/scene/World.h"
#include "platform/audio/AudioClips.h"
#include "platform/audio/AudioFacade.h"

namespace game {

using engine::AudioClip;

AudioSourceData::AudioSourceData(Transform* parent) {
    sourceObject = engine::World::Create(fmt::format("AudioSource{}", _index++));
    sourceObject->transform->SetParent(parent, engine::Keep::LocalPose);
    source = sourceObject->Add<engine::AudioSource>();
    source->dopplerLevel = 0;
    source->spread = 180;
    source->minDistance = 0;
    source->maxDistance = AudioFacade::defaultMaxDistance;
    source->rolloff = engine::Rolloff::Linear;
}

void AudioSourceData::SetData(std::string newPath, float newVolume, bool newLoop, float newDelay) {
    path = std::move(newPath);
    volume = newVolume;
    loop = newLoop;
    delay = newDelay;
}

void AudioSourceData::Play() {
    if (source && source->clip) return StartSource();
    AudioClips::LoadClipAsync(path, [self = Weak<AudioSourceData>(this), start = _startNumber](AudioClip* clip) {
        self && self->_startNumber == start ? self->Play(clip) : AudioClips::ReleaseClip(clip);
    });
}

void AudioSourceData::Pause() {
    if (isAudioPaused()) return;
    TimerHandle::Pause();
    if (source) source->Pause();
}

void AudioSourceData::UnPause() {
    if (isAudioPaused()) return;
    Resume();
    if (source) source->Resume();
}

void AudioSourceData::SetEnabled(bool mute) {
    if (source && !isAudioPaused()) source->mute = mute;
}

void AudioSourceData::SetMaxDistance(float maxDistance) {
    if (source) source->maxDistance = maxDistance;
}

float AudioSourceData::length() const {
    return source && source->clip ? source->clip->length : 0;
}

void AudioSourceData::Play(AudioClip* clip) {
    if (source) {
        AudioClips::ReleaseClip(std::exchange(source->clip, clip));
        source->volume = volume;
        source->loop = loop;
        StartSource();
        if (isAudioPaused()) source->Pause();  // while it was loading
    } else {
        AudioClips::ReleaseClip(clip);
    }

    constexpr float silentLength = 2;
    if (loop) return;
    engine::Timer::Schedule(*this, length() > 0 ? length() : silentLength,
                            [this] { AudioFacade::RecyleAudioSource(this); });
}

void AudioSourceData::StartSource() {
    if (delay <= 0) source->SetEnabled(true);
    source->PlayAfter(delay);
}

void AudioSourceData::Silence() {
    ++_startNumber;
    Cancel();
    createTime = 0;
    complete = nullptr;
    if (!source) return;
    source->Stop();
    source->loop = false;
    AudioClips::ReleaseClip(std::exchange(source->clip, nullptr));
}

Ref<AudioSourceData> AudioSourceFactory::CreateOrRetrive(Transform* parent) {
    while (!_cacheAudioSourceList.empty()) {
        Ref<AudioSourceData> data = std::move(_cacheAudioSourceList.front());
        _cacheAudioSourceList.pop_front();
        if (!data->source) continue;  // somebody has destroyed its object
        data->Resume();
        data->ResetPause();
        return data;
    }
    return MakeRef<AudioSourceData>(parent);
}

void AudioSourceFactory::Recyle(const Ref<AudioSourceData>& data) {
    if (std::ranges::count(_cacheAudioSourceList, data) == 0) _cacheAudioSourceList.push_back(data);
}

}  // namespace game
