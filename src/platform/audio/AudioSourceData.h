#pragma once

#include "collections/Singleton.h"
#include "engine/media/AudioSource.h"
#include "engine/time/Timer.h"
#include "foundation/Engine.h"

#include <deque>

namespace game {

// Says which switch and which volume apply. Long sounds count as music.
BOOST_DEFINE_ENUM_CLASS(GameAudioType, Music, Sound)

// The steps through which scripts take a long sound.
BOOST_DEFINE_ENUM_CLASS(LongAudioStatus, Invalid, NewInit, NewNormal, NewWaitForEnd, NewStopToEnd, NewEnd)

// One of AudioFacade's pooled sources with the sound that it plays, and the handle of the timer that ends that sound.
// Don't use it after its sound has ended: it serves others then.
class AudioSourceData : public engine::TimerHandle {
public:
    explicit AudioSourceData(Transform* parent);

    void SetData(std::string newPath, float newVolume, bool newLoop, float newDelay);

    // Without a clip it loads the one named `path` and plays that; unless it loops, the sound then ends after the
    // clip's length. With a clip it only starts the source again.
    void Play();

    // These three do nothing while a pause flag is set. The first two hold and free the timer too.
    void Pause();
    void UnPause();
    void SetEnabled(bool mute);

    void ResetPause() { userPaused = bufferedPaused = false; }
    bool isAudioPaused() const { return userPaused || bufferedPaused; }

    void SetMaxDistance(float maxDistance);
    float length() const;  // seconds; 0 without a clip

    std::string path;  // the sound's name
    int32_t audioId = 0;
    GameAudioType audioType = GameAudioType::Music;
    Weak<engine::AudioSource> source;
    Weak<SceneObject> sourceObject;
    float volume = 1;  // the source gets it when the clip starts
    bool loop = false;
    float delay = 0;
    bool isCanInterrupt = false;  // a newer sound stops it, if `isAuto` is set too
    bool userPaused = false;
    bool bufferedPaused = false;
    std::function<void()> complete;  // called when it has played to its end
    bool isAuto = true;
    double createTime = 0;  // real seconds; 0 while it is free

    // For scripts to keep their state in.
    LongAudioStatus longAudioStatus = LongAudioStatus::Invalid;
    double nextStatusTime = 0;

private:
    friend class AudioFacade;

    void Play(engine::AudioClip* clip);
    void StartSource();
    void Silence();

    static inline int32_t _index = 0;  // numbers the objects

    // Grows when a sound ends, so that what was meant for it doesn't reach the next.
    uint64_t _startNumber = 0;

    BOOST_DESCRIBE_CLASS(AudioSourceData, (engine::TimerHandle),
                         ((void())Play, Pause, UnPause, isAudioPaused, SetMaxDistance, length, path, audioId, audioType,
                          source, sourceObject, volume, loop, longAudioStatus, nextStatusTime),
                         (), ())
};

// The free sources, the oldest first. It has no limit, and destroys none.
class AudioSourceFactory : public Singleton<AudioSourceFactory> {
public:
    static AudioSourceFactory& instance() { return Instance(); }

    // Never paused. The parent is for a new one.
    Ref<AudioSourceData> CreateOrRetrive(Transform* parent);

    // One that is free already is ignored.
    void Recyle(const Ref<AudioSourceData>& data);

private:
    std::deque<Ref<AudioSourceData>> _cacheAudioSourceList;
};

}  // namespace game
