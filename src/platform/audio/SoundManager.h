#pragma once

#include "collections/ILDictionary.h"
#include "engine/media/AudioSource.h"
#include "foundation/Engine.h"

namespace game {

// Plays clips that its caller holds: on two music channels, and as any number of sounds, each known by its id. It needs
// the TimerManager, and belongs to the scene in which it was first used. Main thread only.
//
// A callback comes after the clip's length plus the delay, in unscaled seconds; for a loop again and again. It may
// start and stop anything. Where a sound or a callback has no clip, that is a std::invalid_argument.
class SoundManager : public Component {
public:
    using Callback = std::function<void()>;
    using AudioClip = engine::AudioClip;

    // As preSoundID, a new id; as index, whatever the channel plays.
    static constexpr int noId = -1;

    static SoundManager& Instance();

    int PreGetSoundID() { return ++_audioSourceIndex; }

    // Only the next Play cancels a channel's callback: it comes also when the music was paused or stopped.
    int PlayBGM(AudioClip* clip, float volume, bool loop, float delay, Callback callBack, int preSoundID = noId);
    int PlayBGM2(AudioClip* clip, float volume, bool loop, float delay, Callback callBack, int preSoundID = noId);
    void PauseBGM(int index) { Pause(_bgm, index); }
    void PauseBGM2(int index) { Pause(_bgm2, index); }
    void ResumeBGM(int index) { Resume(_bgm, index); }
    void ResumeBGM2(int index) { Resume(_bgm2, index); }
    void StopBGM(int index) { Stop(_bgm, index); }
    void StopBGM2(int index) { Stop(_bgm2, index); }
    bool IsBGMPlaying(int index) const { return _bgm.Has(index) && _bgm.Source().IsPlaying(); }
    bool IsBGM2Playing(int index) const { return _bgm2.Has(index) && _bgm2.Source().IsPlaying(); }

    // Fades the first channel in scaled time; the last step may pass `to`. Equal volumes only set it: no callback.
    void TweenVolumeBGM(float from, float to, float dur, Callback callBack);

    void SetBGMVolume(float volume);
    float GetBGMVolume() const { return _bgmVolume; }
    float GetCurrentBGMVolume() const { return _bgm.Source().volume; }
    void MuteBGM(bool mute) { _bgm.Source().mute = _bgm2.Source().mute = mute; }

    // While sounds are muted a new one gets its id and its callback, but isn't started. One that has the id is stopped.
    int PlaySound(AudioClip* audioClip, float volume, bool loop, float delay, Callback callBack, int preSoundID = noId);
    void StopSound(int soundId);
    void PauseSound(int soundId);
    void ResumeSound(int soundId);
    bool IsPlaying(int soundId) const;
    float GetSoundVolume(int soundId) const;
    void SetSoundVolumeById(int soundId, float volume);

    void SetAllSoundVolume(float volume);
    void MuteAll(bool mute, bool includeBGM);
    void PauseAllSound();   // and the first channel
    void ResumeAllSound();  // and the first channel
    void StopAllSound();    // and both channels, which keep their clips

    // Forgets all sounds without stopping them.
    void Dispose();

private:
    struct Channel {
        bool Has(int index) const { return index == noId || index == id; }
        engine::AudioSource& Source() const;

        Weak<engine::AudioSource> source;
        int id = noId;
        int endTimer = noId;
        int fadeTimer = noId;
    };

    struct Sound {
        Weak<engine::AudioSource> source;
        int endTimer = noId;
    };

    void OnCreated() override;
    void OnDestroyed() override;

    engine::AudioSource* TakeSource();
    int Play(Channel& channel, AudioClip* clip, float volume, bool loop, float delay, Callback callBack,
             int preSoundID);
    int StartEndTimer(float seconds, bool loop, Callback finish, Callback callBack);
    static void Pause(const Channel& channel, int index);
    static void Resume(const Channel& channel, int index);
    static void Stop(const Channel& channel, int index);

    static inline Weak<SoundManager> _instance;
    Channel _bgm;
    Channel _bgm2;
    float _bgmVolume = 1;
    ILDictionary<int, Sound> _sounds;
    std::vector<Weak<engine::AudioSource>> _freeSources;
    int _audioSourceIndex = 0;  // the last id
    bool _isMuteSound = false;

    BOOST_DESCRIBE_CLASS(SoundManager, (Component),
                         (Instance, PreGetSoundID, PlayBGM, PlayBGM2, PauseBGM, PauseBGM2, ResumeBGM, ResumeBGM2,
                          StopBGM, StopBGM2, IsBGMPlaying, IsBGM2Playing, TweenVolumeBGM, SetBGMVolume, GetBGMVolume,
                          GetCurrentBGMVolume, MuteBGM, PlaySound, StopSound, PauseSound, ResumeSound, IsPlaying,
                          GetSoundVolume, SetSoundVolumeById, SetAllSoundVolume, MuteAll, PauseAllSound, ResumeAllSound,
                          StopAllSound, Dispose),
                         (), ())
};

}  // namespace game
