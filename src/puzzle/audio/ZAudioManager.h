#pragma once

#include "collections/ILDictionary.h"
#include "engine/media/AudioSource.h"
#include "foundation/components/ZSingleton.h"
#include "puzzle/core/tables/ZTableAudio.h"

#include <deque>

namespace game {

enum class AudioType { None = -1, Music, Sound };
BOOST_DESCRIBE_ENUM(AudioType, None, Music, Sound)

BOOST_DEFINE_ENUM_CLASS(WhereAudioPlay, Commom, Lobby, Game)  // Commom: in every scene

// The puzzle's sound player. Each row of the audio table that is preloaded gets its own sources, which go from idle to
// playing and back. A localised row's clip is "<name>_<language>" where there is one. Main thread only.
class ZAudioManager : public ZSingleton::Singleton<ZAudioManager> {
public:
    using Callback = std::function<void()>;
    using Row = ZTableAudio::Entry;

    static constexpr std::string_view kAudioTemplate = "BaseAudio";
    static constexpr std::string_view kDefaultSuffix = "en";

    virtual void Init() {}

    // These know the preloaded rows, and warn of any other id.
    const Row* GetAudioData(int id) const;
    virtual bool IsAudioLoad(int id) const { return GetAudioData(id) != nullptr; }
    virtual std::string GetAudioName(int id) const;
    virtual bool GetAudioIsLocalization(int id) const;
    virtual int GetAudioCacheNum(int id) const;
    virtual AudioType GetAudioType(int id) const;
    virtual bool IsAudioLoop(int id) const { return GetAudioType(id) == AudioType::Music; }
    virtual float GetAudioDelay(int /*id*/) const { return 0; }
    virtual WhereAudioPlay GetAudioScenes(int id) const;
    std::string GetSuffix(int id) const;
    static std::string GetAudioPath(std::string_view name) { return "Sound/" + std::string(name); }

    // Takes the row from the table. True when there is nothing to make: it was known, or the table hasn't got it.
    virtual bool PreloadAudioData(int id);

    // These make sources, once per row. What is missing is logged.
    void PreloadAudio(int id);
    void PreloadAudio(WhereAudioPlay scene);  // sounds only
    void PreloadAllAudio();
    void PreloadDefaultMusic(WhereAudioPlay scene);
    void PreloadHomeMusic(int id, const Callback& callback);  // one source; no callback when the clip is missing

    // Null when a switch, the least interval or the lack of a source refuses it. A sound whose sources are all busy
    // takes over the oldest, unless its row says Overrun. Music always loops; asked for while it is off or paused, it
    // waits, and starts with the switch. The callback comes after the clip's length, even if the sound was stopped.
    engine::AudioSource* PlayAudio(int id, float volume = 1, Callback callback = {}, bool loop = false);

    // Whether it is the id of the last start, which it then is.
    bool CheckPlayDelay(int id) { return std::exchange(_lastPlayAudioId, id) == id; }

    void StopAudio(int id);
    void StopAudios();
    void StopAudios(AudioType type);
    void StopAudios(WhereAudioPlay scene);

    void MusicSetting(bool isPlaying);
    void SoundSetting(bool isPlaying) { isPlaySound = isPlaying; }  // what plays goes on
    void MusicPause(bool isPause);
    void PauseAndUnPauseAudios(bool isPause);  // music only

    void AddOrSubAudiosVolume(AudioType type, float volume);  // of later starts, and of the music that plays
    void SettingMusicAudioVolume(float volume);
    void FadeOutAudioVolume(float time);  // then stops the music

    void LoadAudio(int id, const std::function<void(engine::AudioClip*)>& callback) const;
    void PreloadAudioWhenLanguageChange();

    // Both destroy the sources and forget the rows.
    void UnLoadAudio(WhereAudioPlay scene);
    void RelaseAllAudios();

    bool isPlayMusic = true;
    bool isMusicPaused = false;
    bool isPlaySound = true;
    float musicVolume = 1;
    float soundVolume = 1;

private:
    using Queue = std::deque<Weak<engine::AudioSource>>;  // the oldest first
    using Action = std::function<void(engine::AudioSource&)>;

    struct Sources {
        void ForEach(const Action& action) const;

        Queue idle;
        Queue playing;
    };

    void OnFrame() override;

    engine::AudioClip* FindClip(int id) const;
    engine::AudioClip* MakeSource(int id);
    void SetAudioClip(int id, engine::AudioSource& source, engine::AudioClip& clip);
    engine::AudioSource* GetReadyPlayAudio(const Row& row);
    bool IsTooSoon(const Row& row) const;
    bool IsMusicPlaying() const;
    void ForPlayingMusic(const Action& action) const;

    ILDictionary<int, Ref<Row>> _audioDatas;
    ILDictionary<int, Sources> _sources;             // of the ids that have got one
    ILDictionary<int, double> _audioPlayTimestamps;  // scaled seconds
    int _lastPlayAudioId = -1;
    int _loadingMusicId = -1;  // asked for before it had a source; it starts whenever it gets one

    BOOST_DESCRIBE_CLASS(ZAudioManager, (ZSingleton::Singleton<ZAudioManager>),
                         (PlayAudio, isPlayMusic, isMusicPaused, isPlaySound, musicVolume, soundVolume, GetAudioData,
                          IsAudioLoad, GetAudioName, GetAudioIsLocalization, GetAudioCacheNum, GetAudioType,
                          IsAudioLoop, GetAudioDelay, GetAudioScenes, GetSuffix, GetAudioPath, PreloadAudioData,
                          (void(int))PreloadAudio, (void(WhereAudioPlay))PreloadAudio, PreloadAllAudio,
                          PreloadDefaultMusic, PreloadHomeMusic, CheckPlayDelay, StopAudio, (void())StopAudios,
                          (void(AudioType))StopAudios, (void(WhereAudioPlay))StopAudios, MusicSetting, SoundSetting,
                          MusicPause, PauseAndUnPauseAudios, AddOrSubAudiosVolume, SettingMusicAudioVolume,
                          FadeOutAudioVolume, LoadAudio, PreloadAudioWhenLanguageChange, UnLoadAudio, RelaseAllAudios),
                         (), ())
};

}  // namespace game
