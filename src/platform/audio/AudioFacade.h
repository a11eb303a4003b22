#pragma once

#include "collections/ILDictionary.h"
#include "platform/audio/AudioSourceData.h"

#include <array>

namespace game {

// The strategy game's sound player: plays clips by name on pooled sources, and keeps the player's switches and volumes.
// Main thread only.
//
// A sound is active from its start, when its clip may still be loading, to its end. Only one that plays to its end
// calls OnComplete. The callback may stop any sound, and start others. But its own sound is still active then, so a
// long one can't start itself again, nor one that has reached its count limit: let it loop, or wait for the next frame.
class AudioFacade : public Singleton<AudioFacade> {
public:
    using Callback = std::function<void()>;

    // Keys of preferences.
    static constexpr std::string_view SOUND_SWITCH_KEY = "soundEnabled";
    static constexpr std::string_view MUSIC_SWITCH_KEY = "musicEnabled";
    static constexpr std::string_view SOUND_VOLUME_KEY = "soundVolume";
    static constexpr std::string_view MUSIC_VOLUME_KEY = "musicVolume";

    static constexpr float defaultMaxDistance = 0.5f;

    // Null without a name. With a count limit above 0 also null when so many sounds of the name are active, or the
    // oldest of them began less than minLnterval milliseconds ago. Each start stops the interruptible sounds that have
    // their clip.
    static Ref<AudioSourceData> PlayOnce(const std::string& audioName, bool loop = false, bool IsCanIterrupt = false,
                                         Callback OnComplete = {}, int countLimit = 0, int minLnterval = 0,
                                         float Volume = 1);
    static Ref<AudioSourceData> PlayOnce3D(const std::string& audioName, Vector3 position, bool loop = false,
                                           bool IsCanIterrupt = false, Callback OnComplete = {}, int countLimit = 0,
                                           int minLnterval = 0, float Volume = 1);

    // A name has one long sound at most: while that is active it is given back unchanged.
    static Ref<AudioSourceData> PlayLong(const std::optional<std::string>& audioName, bool loop = false,
                                         float delay = 0, bool IsCanIterrupt = false, Callback OnComplete = {},
                                         int countLimit = 0, float Volume = 1);

    // Asks the scripts to play it, by the notification "PlayAudioByMusicName".
    static void PlayAudioByMetaMusicName(const std::string& musicName, int index, Vector3 pos, float maxDistance);

    static void StopSound(AudioSourceData* data);
    static void ClearAll();

    // These act on the name's long sound.
    static void Stop(std::string_view audioName);
    static void Pause(std::string_view audioName);
    static void Resume(std::string_view audioName);
    static float GetAudioVolume(std::string_view audioName);

    static bool IsPlaying(std::string_view audioName);
    static std::vector<Ref<AudioSourceData>> GetAudioSourceDataListByAudioName(std::string_view audioName);

    // For all sounds of the name: from 0 to 1, as a share of the player's volume.
    static void SetAudioVolume(std::string_view audioName, float volume);

    // Multiplies the volume of every active sound.
    static void SetActionVolume(float factor);

    // Sounds whose switch is off play muted. A new volume replaces that of every active sound of its kind.
    static bool GetSoundEnabled() { return SettingsOf(GameAudioType::Sound).enabled; }
    static bool GetMusicEnabled() { return SettingsOf(GameAudioType::Music).enabled; }
    static float GetSoundVolume() { return SettingsOf(GameAudioType::Sound).volume; }
    static float GetMusicVolume() { return SettingsOf(GameAudioType::Music).volume; }
    static void SetSoundEnabled(bool value, bool save) { SetEnabled(GameAudioType::Sound, value, save); }
    static void SetMusicEnabled(bool value, bool save) { SetEnabled(GameAudioType::Music, value, save); }
    static void SetSoundVolume(float volume, bool save) { SetVolume(GameAudioType::Sound, volume, save); }
    static void SetMusicVolume(float volume, bool save) { SetVolume(GameAudioType::Music, volume, save); }

    static Transform* audioManager() { return Instance()._audioManger; }
    static Transform* audioListenr() { return Instance()._audioListenr; }
    static void SetAudioListenerPos(Vector3 centre);

    // For scripts to keep their state in.
    static inline int64_t timeSinceStartup = 0;
    static inline int32_t DELAY_PLAY_AUDIO_TIME = 10000;

private:
    friend Singleton;
    friend AudioSourceData;
    struct Request;

    struct Settings {
        std::string_view switchKey;
        std::string_view volumeKey;
        bool enabled = true;
        float volume = 1;
    };

    // One-shot sounds count up from 0 and stay below this; a name's long sounds have one id from here on.
    static constexpr int32_t firstLongId = 1 << 30;

    AudioFacade();

    static Settings& SettingsOf(GameAudioType kind) { return Instance()._settings[static_cast<size_t>(kind)]; }
    static void SetEnabled(GameAudioType kind, bool value, bool save);
    static void SetVolume(GameAudioType kind, float volume, bool save);
    static void RecyleAudioSource(const Ref<AudioSourceData>& data);

    Ref<AudioSourceData> StartOnce(Request request, int countLimit, int minInterval);
    Ref<AudioSourceData> Start(int32_t id, GameAudioType kind, Request request);
    bool ReachCountLimit(std::string_view name, int countLimit, int minInterval) const;
    void InterruptAudio(int32_t startedId);
    void Retire(Ref<AudioSourceData> data);
    Ref<AudioSourceData> LongSound(std::string_view name) const;

    std::array<Settings, 2> _settings{{{MUSIC_SWITCH_KEY, MUSIC_VOLUME_KEY}, {SOUND_SWITCH_KEY, SOUND_VOLUME_KEY}}};
    int32_t _onceAudioCounter = 0;
    ILDictionary<std::string, int32_t> _longIds;
    ILDictionary<int32_t, Ref<AudioSourceData>> _activeAudioMap;

    // What the count limit counts, in the order of starting. Stop and an interruption drop a name's whole list.
    ILDictionary<std::string, std::vector<int32_t>> _playingAudioMap;

    Weak<Transform> _audioManger;
    Weak<Transform> _audioListenr;

    BOOST_DESCRIBE_CLASS(AudioFacade, (),
                         (SOUND_SWITCH_KEY, MUSIC_SWITCH_KEY, SOUND_VOLUME_KEY, MUSIC_VOLUME_KEY, PlayOnce, PlayOnce3D,
                          PlayLong, PlayAudioByMetaMusicName, StopSound, ClearAll, Stop, Pause, Resume, GetAudioVolume,
                          IsPlaying, GetAudioSourceDataListByAudioName, SetAudioVolume, SetActionVolume,
                          GetSoundEnabled, GetMusicEnabled, GetSoundVolume, GetMusicVolume, SetSoundEnabled,
                          SetMusicEnabled, SetSoundVolume, SetMusicVolume, audioManager, audioListenr,
                          SetAudioListenerPos, timeSinceStartup, DELAY_PLAY_AUDIO_TIME),
                         (), ())
};

}  // namespace game
