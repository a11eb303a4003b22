#pragma once

#include "engine/animation/Animated.h"
#include "engine/animation/ClipRun.h"

#include <deque>
#include <map>

namespace engine {

// Plays named clips, one at a time. What a clip has changed stays so. An empty name means the default clip.
class ClipPlayer : public Animated {
public:
    // Takes the place of a clip of that name.
    void Add(AnimationClip* added, std::string name);
    AnimationClip* Find(std::string_view name) const;

    // A missing clip plays nothing and gives false; one that is playing goes on. All three end any other clip and the
    // queue, and nothing is blended.
    bool Play(std::string_view name = {});
    bool PlayAlone(std::string_view name) { return Play(name); }
    void CrossFade(std::string_view name, float /*seconds*/ = 0.3f) { Play(name); }

    void Queue(std::string_view name);                 // plays when those before it have ended
    bool IsPlaying(std::string_view name = {}) const;  // without a name: any
    void Rewind();
    void Stop();  // also when it is disabled

    // Of each clip. The time of one that isn't playing is where it will start.
    float Speed(std::string_view name) const;
    void SetSpeed(std::string_view name, float speed);
    float Time(std::string_view name) const;
    void SetTime(std::string_view name, float seconds);

    Ref<AnimationClip> clip;                // the default
    std::vector<Ref<AnimationClip>> clips;  // like the default, known by their own names
    bool playWhenCreated = true;            // the default clip, each time it is enabled

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void Advance(float seconds) override;

private:
    struct Setting {
        float speed = 1;
        float startTime = 0;
    };

    std::string Named(std::string_view name) const;
    Setting SettingOf(std::string_view name) const;
    bool Start(const std::string& name);

    std::map<std::string, Ref<AnimationClip>> _added;
    std::map<std::string, Setting> _settings;
    std::deque<std::string> _queue;
    std::string _playing;
    Ref<ClipRun> _run;

    BOOST_DESCRIBE_CLASS(ClipPlayer, (Animated),
                         (Add, Find, Play, PlayAlone, CrossFade, Queue, IsPlaying, Rewind, Stop, Speed, SetSpeed, Time,
                          SetTime, clip, clips, playWhenCreated),
                         (), (_added))
};

}  // namespace engine
