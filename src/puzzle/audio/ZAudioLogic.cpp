#include "puzzle/audio/ZAudioLogic.h"

#include "engine/core/Log.h"
#include "foundation/events/ZGameEventComponent.h"
#include "puzzle/audio/ZAudioManager.h"
#include "puzzle/core/framework/ZLocalizationManager.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/events/SettingEvents.h"

namespace game {
namespace {

constexpr std::string_view matchMusic = "music_match";
constexpr std::string_view challengeMusic = "music_challenge";

ZAudioManager& Player() {
    return ZAudioManager::Instance();
}

}  // namespace

void ZAudioLogic::Init() {
    for (const auto& row : ZTableManager::Instance().GetAudio().entries()) {
        if (!_audioNameToId.contains(row->Resource)) _audioNameToId.Set(row->Resource, row->Id);
    }
    Player().PreloadAllAudio();
    _language = ZLocalizationManager::Instance().LanguangeChangeEvent.Add(
        [this](const std::string& lang) { OnLanguageChange(lang); });
}

void ZAudioLogic::PlayOrStopSound(std::string_view audioName, bool isPlay, float volume, std::function<void()> callback,
                                  bool loop) {
    const int* id = _audioNameToId.Find(audioName);
    if (!id) return engine::Log::Warning(fmt::format("Audio named {} is not in audio table", audioName));
    if (!isPlay) return Player().StopAudio(*id);
    Player().PlayAudio(*id, volume, std::move(callback), loop);
}

void ZAudioLogic::PlayMatchMusic() {
    _isPlayingMatchMusic = true;
    Player().StopAudios();
    Player().PreloadDefaultMusic(WhereAudioPlay::Game);
    PlayOrStopSound(matchMusic, true);
}

void ZAudioLogic::PlayChallengeMusic() {
    Player().StopAudios();
    const int* id = _audioNameToId.Find(challengeMusic);
    if (!id) return;
    Player().PreloadHomeMusic(*id, [self = Weak(this)] {
        if (!self || self->_isPlayingMatchMusic) return;
        Player().StopAudios();
        self->PlayOrStopSound(challengeMusic, true);
    });
}

void ZAudioLogic::PauseOrResumeMusic(bool pause, WhereSwitchMusic where) {
    if (pause) {
        _pausedBy.insert(where);
    } else {
        _pausedBy.erase(where);
    }
    Player().MusicPause(!CanPlayMusic());
}

void ZAudioLogic::OnLanguageChange(const std::string&) {
    Player().PreloadAudioWhenLanguageChange();
}

// For an event whose fields don't matter.
template <class T>
void ZAudioLogic::Listen(void (ZAudioLogic::*action)()) {
    GetEventComp().Listen<T>([self = Weak(this), action](T*) {
        if (self) std::invoke(action, *self);
    });
}

void ZAudioLogic::registerEvents() {
    Init();
    ZGameEventComponent& events = GetEventComp();
    events.Listen<ZSettingEvents::SoundEnabled>([](const auto* event) {
        if (event) Player().SoundSetting(event->enabled);
    });
    events.Listen<ZSettingEvents::MusicEnabled>([](const auto* event) {
        if (event) Player().MusicSetting(event->enabled);
    });
    Listen<GameEvents::PlayChallengeMusic>(&ZAudioLogic::PlayChallengeMusic);
    Listen<GameEvents::EraseStartGame>(&ZAudioLogic::PlayMatchMusic);
    Listen<GameEvents::EraseStartChallenge>(&ZAudioLogic::PlayMatchMusic);
    events.Listen(this, &ZAudioLogic::OnPlaySound);
    events.Listen(this, &ZAudioLogic::OnStopSound);
    events.Listen(this, &ZAudioLogic::OnPauseMusic);
}

void ZAudioLogic::OnPlaySound(GameEvents::PlaySound* event) {
    if (event) PlayOrStopSound(event->audioName, true, event->volum, event->callback, event->loop);
}

void ZAudioLogic::OnStopSound(GameEvents::StopSound* event) {
    if (event) PlayOrStopSound(event->audioName, false);
}

void ZAudioLogic::OnPauseMusic(GameEvents::PauseMusic* event) {
    if (!event) return;
    PauseOrResumeMusic(event->pause, event->where);
    if (event->pause && event->where == WhereSwitchMusic::game) _isPlayingMatchMusic = false;
}

}  // namespace game
