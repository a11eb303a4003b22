#pragma once

#include "engine/timeline/Director.h"
#include "foundation/Engine.h"

namespace game {

BOOST_DEFINE_ENUM_CLASS(EffectType, None, Animation, Particle)

// An effect that flies along a curve, in the space of its carrier's parent.
struct EffectInfo {
    std::string effectName;  // of its template below "Effects/Building/"
    EffectType effectType{};
    float durationTime = 0;
    float delayTime = 0;
    Vector3 startPos, endPos, controlpos;
    std::string followEffect;  // a child of the time line's object that is shown on arrival,
    float skipTime = -1;       // and where the time line then jumps to
};
BOOST_DESCRIBE_STRUCT(EffectInfo, (),
                      (effectName, effectType, durationTime, delayTime, startPos, endPos, controlpos, followEffect,
                       skipTime))

// Steers the story's time line, beside whose Director it stands: that repeats the current loop window until the story
// moves on to the next, and runs freely after the last.
class TimelineRevMsg : public Component {
public:
    void Play();
    void Stop();
    bool Playing() const { return director && director->IsPlaying(); }
    void Next(int index) { _currentIndex = index; }
    bool IsInLoopClip() const;  // always, without windows
    bool IsEndTime() const;

    // The carrier flies, with the effect as its child, and is given back. By a name that no entry has, nothing happens;
    // by such an index, or without the template, the result is null.
    SceneObject* PlayEffect(std::string_view effectname, SceneObject* effectobject);
    SceneObject* PlayEffect(int index, Transform& parent);

    // Waits, jumps to that time and shows the effect.
    engine::RoutineHandle OnEffectEnd(Transform& effect, float skiptime, float delaytime);

    // Of an entry of `effects`. One that can't be read throws, and is named.
    Vector3 GetEffectEndPos(int index) const;  // zero past the last
    void OnPlayEffectEnd(int index);

    void RevMessage(std::string_view) {}

    std::vector<EffectInfo> effectInfos;
    std::vector<std::string> loopcliptime;  // "start,end"
    std::vector<std::string> effects;       // "x,y|child|time"
    int stopIndex = -1;                     // from the start of this window on the background stands still,
    float bgResumeTime = 24.566668f;        // until this time

    Weak<engine::Director> director;
    int _currentIndex = 0;
    std::vector<float> startLooptime, endLooptime;
    bool bgStop = false;

private:
    void OnStarted() override;
    void OnFrame() override;

    size_t WindowCount() const { return std::min(startLooptime.size(), endLooptime.size()); }
    float NumberOf(int entry, std::string_view part) const;
    void JumpTo(double time);

    BOOST_DESCRIBE_CLASS(TimelineRevMsg, (Component),
                         (Play, Stop, Playing, Next, IsInLoopClip, IsEndTime,
                          (SceneObject * (std::string_view, SceneObject*)) PlayEffect,
                          (SceneObject * (int, Transform&)) PlayEffect, OnEffectEnd, GetEffectEndPos, OnPlayEffectEnd,
                          RevMessage, effectInfos, loopcliptime, effects, stopIndex, bgResumeTime, director,
                          _currentIndex, startLooptime, endLooptime, bgStop),
                         (), ())
};

}  // namespace game
