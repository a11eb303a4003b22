#pragma once

#include "collections/ILDictionary.h"
#include "puzzle/core/framework/ZLogicBase.h"
#include "puzzle/events/AudioEvents.h"

#include <set>

namespace game {

// Connects the puzzle's event bus to its sound player: turns names into ids, chooses the music, and passes the switches
// on. When it is created, the audio table must be loaded.
class ZAudioLogic : public ZLogicBase {
public:
    using WhereSwitchMusic = GameEvents::WhereSwitchMusic;

    // Learns the names, makes all sounds ready and follows the language.
    void Init();

    // A name is a row's Resource; of several rows the first counts.
    void PlayOrStopSound(std::string_view audioName, bool isPlay, float volume = 1, std::function<void()> callback = {},
                         bool loop = false);

    // Both first stop all that plays. The challenge's music doesn't start until the game has paused the level's.
    void PlayMatchMusic();
    void PlayChallengeMusic();

    // The music goes on when every place that paused it has resumed it.
    void PauseOrResumeMusic(bool pause, WhereSwitchMusic where);
    bool CanPlayMusic() const { return _pausedBy.empty(); }

    void OnLanguageChange(const std::string& lang);

protected:
    void registerEvents() override;

private:
    void OnDestroyed() override { _language.End(); }
    void OnPlaySound(GameEvents::PlaySound* event);
    void OnStopSound(GameEvents::StopSound* event);
    void OnPauseMusic(GameEvents::PauseMusic* event);

    template <class T>
    void Listen(void (ZAudioLogic::*action)());

    ILDictionary<std::string, int> _audioNameToId;
    std::set<WhereSwitchMusic> _pausedBy;
    bool _isPlayingMatchMusic = false;
    Subscription _language;

    BOOST_DESCRIBE_CLASS(ZAudioLogic, (ZLogicBase), (PlayOrStopSound, PlayMatchMusic, PlayChallengeMusic, CanPlayMusic),
                         (), ())
};

}  // namespace game
