#include "platform/audio/AudioFacade.h"

#include "engine/core/Log.h"
#include "engine/device/Prefs.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "engine/widgets/tweens/WidgetTweens.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/scene/Live.h"

#include <cmath>

namespace game {

using engine::Prefs;
using engine::World;

namespace {

Transform* CreateLasting(std::string name) {
    SceneObject* object = World::Create(std::move(name));
    World::KeepAcrossScenes(*object);
    return object->transform;
}

}  // namespace

struct AudioFacade::Request {
    std::string name;
    std::optional<Vector3> position;  // none: flat
    bool loop;
    float delay;
    bool canInterrupt;
    Callback complete;
    float volume;
};

AudioFacade::AudioFacade()
    : _audioManger(CreateLasting("Audio Manager")), _audioListenr(CreateLasting("Audio Listener")) {
    _audioListenr->sceneObject->Add<engine::AudioListener>();
    for (Settings& settings : _settings) {
        settings.enabled = Prefs::GetInt(settings.switchKey, 1) == 1;
        settings.volume = Prefs::GetFloat(settings.volumeKey, 1);
    }
}

Ref<AudioSourceData> AudioFacade::PlayOnce(const std::string& audioName, bool loop, bool IsCanIterrupt,
                                           Callback OnComplete, int countLimit, int minLnterval, float Volume) {
    return Instance().StartOnce({audioName, {}, loop, 0, IsCanIterrupt, std::move(OnComplete), Volume}, countLimit,
                                minLnterval);
}

Ref<AudioSourceData> AudioFacade::PlayOnce3D(const std::string& audioName, Vector3 position, bool loop,
                                             bool IsCanIterrupt, Callback OnComplete, int countLimit, int minLnterval,
                                             float Volume) {
    return Instance().StartOnce({audioName, position, loop, 0, IsCanIterrupt, std::move(OnComplete), Volume},
                                countLimit, minLnterval);
}

Ref<AudioSourceData> AudioFacade::PlayLong(const std::optional<std::string>& audioName, bool loop, float delay,
                                           bool IsCanIterrupt, Callback OnComplete, int countLimit, float Volume) {
    AudioFacade& self = Instance();
    if (!audioName || self.ReachCountLimit(*audioName, countLimit, 0)) return nullptr;
    if (Ref<AudioSourceData> active = self.LongSound(*audioName)) return active;
    if (!self._longIds.contains(*audioName)) self._longIds.Set(*audioName, firstLongId + self._longIds.Count());
    return self.Start(self._longIds[*audioName], GameAudioType::Music,
                      {*audioName, {}, loop, delay, IsCanIterrupt, std::move(OnComplete), Volume});
}

void AudioFacade::PlayAudioByMetaMusicName(const std::string& musicName, int index, Vector3 pos, float maxDistance) {
    const auto body = MakeRef<engine::List>(std::vector<Value>{musicName, index, pos, maxDistance});
    ApplicationFacade::instance().SendNotification("PlayAudioByMusicName", body);
}

void AudioFacade::StopSound(AudioSourceData* data) {
    if (data) Instance().Retire(Instance()._activeAudioMap[data->audioId]);
}

void AudioFacade::ClearAll() {
    for (const Ref<AudioSourceData>& data : Instance()._activeAudioMap.ToList()) Instance().Retire(data);
}

void AudioFacade::Stop(std::string_view audioName) {
    AudioFacade& self = Instance();
    const Ref<AudioSourceData> data = self.LongSound(audioName);
    if (!data) return;
    self._playingAudioMap.Remove(audioName);
    self.Retire(data);
}

void AudioFacade::Pause(std::string_view audioName) {
    const Ref<AudioSourceData> data = Instance().LongSound(audioName);
    if (!data) return;
    data->Pause();
    data->userPaused = true;
}

void AudioFacade::Resume(std::string_view audioName) {
    const Ref<AudioSourceData> data = Instance().LongSound(audioName);
    if (!data) return;
    data->userPaused = false;
    data->UnPause();
}

float AudioFacade::GetAudioVolume(std::string_view audioName) {
    const Ref<AudioSourceData> data = Instance().LongSound(audioName);
    return data ? data->volume : 0;
}

bool AudioFacade::IsPlaying(std::string_view audioName) {
    if (Instance()._playingAudioMap.contains(audioName)) return true;
    const Ref<AudioSourceData> data = Instance().LongSound(audioName);
    return data && data->source && data->source->IsPlaying();
}

std::vector<Ref<AudioSourceData>> AudioFacade::GetAudioSourceDataListByAudioName(std::string_view audioName) {
    std::vector<Ref<AudioSourceData>> sounds;
    for (const auto& [id, data] : Instance()._activeAudioMap) {
        if (data->path == audioName) sounds.push_back(data);
    }
    return sounds;
}

void AudioFacade::SetAudioVolume(std::string_view audioName, float volume) {
    for (const Ref<AudioSourceData>& data : GetAudioSourceDataListByAudioName(audioName)) {
        if (data->source) data->source->volume = std::clamp(volume, 0.0f, 1.0f) * SettingsOf(data->audioType).volume;
    }
}

void AudioFacade::SetActionVolume(float factor) {
    for (const auto& [id, data] : Instance()._activeAudioMap) {
        if (data->source) data->source->volume = data->volume *= factor;
    }
}

void AudioFacade::SetAudioListenerPos(Vector3 centre) {
    Live(audioListenr()).SetPosition(centre);
}

void AudioFacade::SetEnabled(GameAudioType kind, bool value, bool save) {
    Settings& settings = SettingsOf(kind);
    if (std::exchange(settings.enabled, value) == value) return;
    for (const auto& [id, data] : Instance()._activeAudioMap) {
        if (data->audioType == kind && data->source) data->source->mute = !value;
    }
    if (!save) return;
    Prefs::SetInt(settings.switchKey, value ? 1 : 0);
    Prefs::Save();
}

void AudioFacade::SetVolume(GameAudioType kind, float volume, bool save) {
    Settings& settings = SettingsOf(kind);
    if (std::exchange(settings.volume, volume) == volume) return;
    for (const auto& [id, data] : Instance()._activeAudioMap) {
        if (data->audioType == kind && data->source) data->source->volume = data->volume = volume;
    }
    if (save) Prefs::SetFloat(settings.volumeKey, volume);
}

void AudioFacade::RecyleAudioSource(const Ref<AudioSourceData>& data) {
    const uint64_t start = data->_startNumber;
    if (const Callback complete = std::exchange(data->complete, nullptr)) engine::Guarded(complete);
    if (data->_startNumber != start) return;  // the callback has ended it, and it may serve another sound by now
    if (data->sourceObject) World::DestroyNow(data->sourceObject->Get<engine::VolumeTween>());
    Instance().Retire(data);
}

Ref<AudioSourceData> AudioFacade::StartOnce(Request request, int countLimit, int minInterval) {
    if (request.name.empty() || ReachCountLimit(request.name, countLimit, minInterval)) return nullptr;
    const int32_t id = std::exchange(_onceAudioCounter, (_onceAudioCounter + 1) % firstLongId);
    return Start(id, GameAudioType::Sound, std::move(request));
}

Ref<AudioSourceData> AudioFacade::Start(int32_t id, GameAudioType kind, Request request) {
    const Ref<AudioSourceData> data = AudioSourceFactory::instance().CreateOrRetrive(_audioManger);
    data->audioId = id;
    data->audioType = kind;
    data->complete = std::move(request.complete);
    data->isCanInterrupt = request.canInterrupt;
    data->isAuto = true;
    data->createTime = engine::Clock::RealNow();
    data->SetData(request.name, SettingsOf(kind).volume * request.volume, request.loop, request.delay);
    data->source->mute = !SettingsOf(kind).enabled;
    data->source->spatialBlend = request.position ? 1 : 0;
    if (request.position) {
        data->sourceObject->transform->SetPosition(*request.position);
        data->SetMaxDistance(defaultMaxDistance);
    }

    _activeAudioMap.Set(id, data);
    _playingAudioMap.GetOrAdd(request.name).push_back(id);
    data->Play();
    InterruptAudio(id);
    return data;
}

bool AudioFacade::ReachCountLimit(std::string_view name, int countLimit, int minInterval) const {
    const std::vector<int32_t>& ids = _playingAudioMap[name];
    if (countLimit < 1 || ids.empty()) return false;
    if (std::ssize(ids) >= countLimit) return true;
    const Ref<AudioSourceData>& oldest = _activeAudioMap[ids.front()];
    return ids.front() > 0 && oldest && oldest->createTime > 0 &&
           std::floor((engine::Clock::RealNow() - oldest->createTime) * 1000) < minInterval;
}

void AudioFacade::InterruptAudio(int32_t startedId) {
    std::vector<Ref<AudioSourceData>> interrupted;
    for (const auto& [id, data] : _activeAudioMap) {
        if (id != startedId && data->isCanInterrupt && data->isAuto && data->source && data->source->clip) {
            interrupted.push_back(data);
        }
    }
    for (const Ref<AudioSourceData>& data : interrupted) {
        _playingAudioMap.Remove(data->path);
        Retire(data);
    }
}

// The one way from active to free.
void AudioFacade::Retire(Ref<AudioSourceData> data) {
    if (!data) return;
    if (_activeAudioMap[data->audioId] == data) {
        _activeAudioMap.Remove(data->audioId);
        if (std::vector<int32_t>* ids = _playingAudioMap.Find(data->path)) {
            std::erase(*ids, data->audioId);
            if (ids->empty()) _playingAudioMap.Remove(data->path);
        }
    }
    data->Silence();
    AudioSourceFactory::instance().Recyle(data);
}

Ref<AudioSourceData> AudioFacade::LongSound(std::string_view name) const {
    const int32_t* id = _longIds.Find(name);
    return id ? _activeAudioMap[*id] : nullptr;
}

}  // namespace game
