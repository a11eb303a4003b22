#include "puzzle/audio/ZAudioManager.h"

#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "foundation/components/BehaviourExt.h"
#include "foundation/events/CallIfSet.h"
#include "puzzle/core/framework/ZLocalizationManager.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "resources/Resource.h"
#include "resources/loaders/ZResourceManager.h"

#include <ranges>

namespace game {

using engine::AudioClip;
using engine::AudioSource;
using engine::Clock;
using engine::Log;
using engine::World;

namespace {

bool IsMusic(const ZTableAudio::Entry& row) {
    return AudioType(row.Type) == AudioType::Music;
}

const std::vector<Ref<ZTableAudio::Entry>>& TableRows() {
    return ZTableManager::Instance().GetAudio().entries();
}

// Null when there is none, or somebody has destroyed it.
AudioSource* MoveOldest(std::deque<Weak<AudioSource>>& from, std::deque<Weak<AudioSource>>& to) {
    if (from.empty()) return nullptr;
    AudioSource* source = from.front();
    from.pop_front();
    if (source) to.emplace_back(source);
    return source;
}

engine::Routine FadeOut(Weak<AudioSource> source, float time) {
    const float volume = source->volume;
    while (source->volume > 0 && time > 0) {
        source->volume -= volume * Clock::Delta() / time;
        co_await engine::NextFrame();
        if (!source) co_return;
    }
    source->Stop();
    source->volume = volume;
}

}  // namespace

const ZAudioManager::Row* ZAudioManager::GetAudioData(int id) const {
    const Row* row = _audioDatas[id].Get();
    if (!row) Log::Warning(fmt::format("Can't get audio info name=={}", id));
    return row;
}

std::string ZAudioManager::GetAudioName(int id) const {
    const Row* row = GetAudioData(id);
    return row ? row->Resource : "";
}

bool ZAudioManager::GetAudioIsLocalization(int id) const {
    const Row* row = GetAudioData(id);
    return row && row->IsLocalization > 0;
}

int ZAudioManager::GetAudioCacheNum(int id) const {
    const Row* row = GetAudioData(id);
    return row ? row->MaxCount : 0;
}

AudioType ZAudioManager::GetAudioType(int id) const {
    const Row* row = GetAudioData(id);
    return row ? AudioType(row->Type) : AudioType::None;
}

WhereAudioPlay ZAudioManager::GetAudioScenes(int id) const {
    const Row* row = GetAudioData(id);
    return row ? WhereAudioPlay(row->Scenes) : WhereAudioPlay::Commom;
}

std::string ZAudioManager::GetSuffix(int id) const {
    if (!GetAudioIsLocalization(id)) return std::string(kDefaultSuffix);
    return engine::ToLower(ZLocalizationManager::Instance()._currentLang);
}

bool ZAudioManager::PreloadAudioData(int id) {
    if (_audioDatas.contains(id)) return true;
    const Ref<Row> row = ZTableManager::Instance().GetAudioByID(id);
    if (!row) {
        Log::Warning(fmt::format("Preload audio error! Sound data not find. id=={}", id));
        return true;
    }
    _audioDatas.Set(id, row);
    return false;
}

void ZAudioManager::PreloadAudio(int id) {
    if (PreloadAudioData(id)) return;
    for (int left = GetAudioCacheNum(id); left > 0; --left) MakeSource(id);
}

void ZAudioManager::PreloadAudio(WhereAudioPlay scene) {
    for (const Ref<Row>& row : TableRows()) {
        const auto where = WhereAudioPlay(row->Scenes);
        if (!IsMusic(*row) && (where == WhereAudioPlay::Commom || where == scene)) PreloadAudio(row->Id);
    }
}

void ZAudioManager::PreloadAllAudio() {
    using enum WhereAudioPlay;
    for (const WhereAudioPlay scene : {Commom, Lobby, Game}) PreloadAudio(scene);
}

void ZAudioManager::PreloadDefaultMusic(WhereAudioPlay scene) {
    for (const Ref<Row>& row : TableRows()) {
        if (IsMusic(*row) && WhereAudioPlay(row->Scenes) == scene) return PreloadAudio(row->Id);
    }
}

void ZAudioManager::PreloadHomeMusic(int id, const Callback& callback) {
    if (!PreloadAudioData(id)) {
        const AudioClip* clip = MakeSource(id);
        if (!clip) return;
        if (clip->failed) {
            Log::Error(">>>>> " + GetAudioPath(GetAudioName(id)) + " Load State is AudioDataLoadState.Failed!");
        }
    }
    CallIfSet(callback);
}

AudioSource* ZAudioManager::PlayAudio(int id, float volume, Callback callback, bool loop) {
    const Row* row = GetAudioData(id);
    if (!row) return nullptr;
    const bool music = IsMusic(*row);
    if (music && (!isPlayMusic || isMusicPaused)) {
        GetReadyPlayAudio(*row);  // waits among the playing ones
        return nullptr;
    }
    if ((!music && !isPlaySound) || IsTooSoon(*row)) return nullptr;
    AudioSource* source = GetReadyPlayAudio(*row);
    if (!source) return nullptr;

    if (row->MinInterval > 0) _audioPlayTimestamps.Set(id, Clock::Now());
    source->volume = volume * (music ? musicVolume : soundVolume);
    source->loop = music || loop;
    const float delay = CheckPlayDelay(id) ? GetAudioDelay(id) : 0;
    source->PlayAfter(delay);
    if (!source->loop && source->clip) BehaviourExt::Delay(*this, source->clip->length + delay, std::move(callback));
    return source;
}

void ZAudioManager::StopAudio(int id) {
    Sources* sources = _sources.Find(id);
    while (sources && !sources->playing.empty()) {
        if (AudioSource* source = MoveOldest(sources->playing, sources->idle)) source->Stop();
    }
}

void ZAudioManager::StopAudios() {
    for (const auto& [id, row] : _audioDatas) StopAudio(id);
}

void ZAudioManager::StopAudios(AudioType type) {
    for (const auto& [id, row] : _audioDatas) {
        if (GetAudioType(id) == type) StopAudio(id);
    }
}

void ZAudioManager::StopAudios(WhereAudioPlay scene) {
    for (const auto& [id, row] : _audioDatas) {
        if (GetAudioScenes(id) == scene) StopAudio(id);
    }
}

void ZAudioManager::MusicSetting(bool isPlaying) {
    isPlayMusic = isPlaying;
    PauseAndUnPauseAudios(!isPlayMusic || isMusicPaused);
}

void ZAudioManager::MusicPause(bool isPause) {
    isMusicPaused = isPause;
    PauseAndUnPauseAudios(!isPlayMusic || isMusicPaused);
}

void ZAudioManager::PauseAndUnPauseAudios(bool isPause) {
    ForPlayingMusic([isPause](AudioSource& source) {
        if (isPause) return source.Pause();
        source.Resume();
        if (!source.IsPlaying()) source.Play();
    });
}

void ZAudioManager::AddOrSubAudiosVolume(AudioType type, float volume) {
    if (type == AudioType::Sound) soundVolume = volume;
    if (type != AudioType::Music) return;
    musicVolume = volume;
    SettingMusicAudioVolume(volume);
}

void ZAudioManager::SettingMusicAudioVolume(float volume) {
    ForPlayingMusic([volume](AudioSource& source) { source.volume = volume; });
}

void ZAudioManager::FadeOutAudioVolume(float time) {
    if (!isPlayMusic || isMusicPaused) return;
    for (const auto& [id, sources] : _sources) {
        if (GetAudioType(id) == AudioType::Sound || sources.playing.empty()) continue;
        const Weak<AudioSource> oldest = sources.playing.front();
        if (oldest && oldest->IsPlaying()) StartRoutine(FadeOut(oldest, time));
    }
}

void ZAudioManager::LoadAudio(int id, const std::function<void(AudioClip*)>& callback) const {
    CallIfSet(callback, FindClip(id));
}

void ZAudioManager::PreloadAudioWhenLanguageChange() {
    for (const auto& [id, sources] : _sources) {
        AudioClip* clip = GetAudioIsLocalization(id) ? FindClip(id) : nullptr;
        if (clip) sources.ForEach([clip](AudioSource& source) { source.clip = clip; });
    }
}

void ZAudioManager::UnLoadAudio(WhereAudioPlay scene) {
    for (const int id : _audioDatas.KeyList()) {
        if (GetAudioScenes(id) != scene) continue;
        _sources[id].ForEach([](AudioSource& source) { World::Destroy(source.sceneObject); });
        _sources.Remove(id);
        _audioDatas.Remove(id);
    }
}

void ZAudioManager::RelaseAllAudios() {
    StopAudios();
    _audioDatas.Clear();
    _sources.Clear();
    for (Transform* child : transform->Children() | std::views::reverse) World::Destroy(child->sceneObject);
}

void ZAudioManager::Sources::ForEach(const Action& action) const {
    for (const Queue* queue : {&idle, &playing}) {
        for (AudioSource* source : *queue) {
            if (source) action(*source);
        }
    }
}

void ZAudioManager::OnFrame() {
    for (int i = 0; i < _sources.Count(); ++i) {
        Sources& sources = _sources.At(i);
        if (sources.playing.empty()) continue;
        const AudioSource* oldest = sources.playing.front();
        if (!oldest || (!oldest->loop && !oldest->IsPlaying())) MoveOldest(sources.playing, sources.idle);
    }
}

// All sources share the store's clip: copies would pile up there with every game.
AudioClip* ZAudioManager::FindClip(int id) const {
    ZResourceManager& resources = ZResourceManager::Instance();
    const std::string path = GetAudioPath(GetAudioName(id));
    if (GetAudioIsLocalization(id)) {
        if (AudioClip* localised = resources.CreateSync<AudioClip>(path + "_" + GetSuffix(id), false)) return localised;
    }
    return resources.CreateSync<AudioClip>(path, false);
}

// Gives the clip of the new source, or null when there is none.
AudioClip* ZAudioManager::MakeSource(int id) {
    AudioClip* clip = FindClip(id);
    if (!clip) {
        const std::string clipName = GetAudioName(id);
        Log::Error("can't find audioClip: " + GetAudioPath(clipName));
        Log::Error("can't find audioClip: " + clipName + " in lang: " + ZLocalizationManager::Instance()._currentLang);
        return nullptr;
    }

    const std::string path = fmt::format("{}Audio/{}", TEMPLATE_PATH, kAudioTemplate);
    SceneObject* object = ZResourceManager::Instance().CreateSync<SceneObject>(path, true);
    AudioSource* source = object ? object->Get<AudioSource>() : nullptr;
    if (!source) {
        World::Destroy(object);
        Log::Error("can't find an audio source in " + path);
        return nullptr;
    }
    SetAudioClip(id, *source, *clip);
    return clip;
}

void ZAudioManager::SetAudioClip(int id, AudioSource& source, AudioClip& clip) {
    _sources.GetOrAdd(id).idle.emplace_back(&source);
    source.clip = &clip;
    source.playWhenCreated = false;
    source.loop = IsAudioLoop(id);
    source.sceneObject->name = GetAudioName(id);
    source.transform->SetParent(transform, engine::Keep::WorldPose);

    if (id != _loadingMusicId) return;
    Log::Info(fmt::format("Audio checkPlayLoadMusic audioId:{}", id));
    if (!IsMusicPlaying()) PlayAudio(id);
}

AudioSource* ZAudioManager::GetReadyPlayAudio(const Row& row) {
    Sources* sources = _sources.Find(row.Id);
    if (!sources) {
        Log::Warning(fmt::format("not found cache AudioId:{}", row.Id));
        if (IsMusic(row)) _loadingMusicId = row.Id;
        return nullptr;
    }
    const bool takesOver = sources->idle.empty() && !IsMusic(row) && row.Overrun != 1;
    return MoveOldest(takesOver ? sources->playing : sources->idle, sources->playing);
}

bool ZAudioManager::IsTooSoon(const Row& row) const {
    return row.MinInterval > 0 &&
           !Clock::Reached(Clock::Now(), _audioPlayTimestamps[row.Id] + row.MinInterval / 1000.0);
}

bool ZAudioManager::IsMusicPlaying() const {
    const auto plays = [](const AudioSource* source) { return source && source->IsPlaying(); };
    return std::ranges::any_of(_sources, [&](const auto& entry) {
        return GetAudioType(entry.first) == AudioType::Music && std::ranges::any_of(entry.second.playing, plays);
    });
}

void ZAudioManager::ForPlayingMusic(const Action& action) const {
    for (const auto& [id, sources] : _sources) {
        if (GetAudioType(id) == AudioType::Sound) continue;
        for (AudioSource* source : sources.playing) {
            if (source) action(*source);
        }
    }
}

}  // namespace game
