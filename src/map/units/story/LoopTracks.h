#pragma once

#include "map/units/story/StoryListener.h"

#include <map>

// A time line can't wait, so these tracks make its director go back until the story may go on.

namespace game {

// A section of a time line, in seconds.
struct CircleData {
    std::string marker;
    float start = 0, end = 0;
};
BOOST_DESCRIBE_STRUCT(CircleData, (), (marker, start, end))

// Repeats one of some named sections, at first the first. "TimelineLoopEvent" names another; a name that it doesn't
// know lets the time run on. It counts the time by a clock of its own, which other tracks' jumps don't move.
class SectionRepeater : public StoryListener {
public:
    std::string curMarker;  // empty while it repeats none
    float timer = 0;

protected:
    SectionRepeater() : StoryListener(StoryEvents::loop) {}

    virtual std::vector<CircleData> Sections() const = 0;  // of equal markers the last counts
    bool Select(const std::string& marker);                // whether it knows it
    void JumpToStart();

private:
    void OnPlay() override;
    void OnFrame(float delta, std::span<const float>) override;

    std::map<std::string, CircleData> _sections;
    bool _init = false;

    BOOST_DESCRIBE_CLASS(SectionRepeater, (StoryListener), (curMarker, timer), (), ())
};

// ---- The loop track: each clip is a section. The event's body is a marker, in lower case; it jumps there at once.
// None counts as an empty one.

struct LoopBehaviour {
    std::string marker;
};
BOOST_DESCRIBE_STRUCT(LoopBehaviour, (), (marker))

class LoopClip : public engine::ClipAsset {
public:
    LoopBehaviour behavior;

    BOOST_DESCRIBE_CLASS(LoopClip, (engine::ClipAsset), (behavior), (), ())
};

class LoopMixerBehaviour : public SectionRepeater {
public:
    std::vector<engine::TimelineClip> clips;

private:
    std::vector<CircleData> Sections() const override;
    void Hear(const Value& body) override;

    BOOST_DESCRIBE_CLASS(LoopMixerBehaviour, (SectionRepeater), (clips), (), ())
};

class LoopTrack : public engine::Track {
    Ref<engine::Playable> CreateMixer(engine::Director&, int) override;

    BOOST_DESCRIBE_CLASS(LoopTrack, (engine::Track), (), (), ())
};

// ---- The cycle track: one clip lists the sections. The event's body is what a dialogue sends at its end: a list of a
// marker, whether to jump there at once, and the sender, whose director it takes.

struct CycleSettings {
    std::vector<CircleData> circleDatas;
};
BOOST_DESCRIBE_STRUCT(CycleSettings, (), (circleDatas))

class CycleBehaviour : public SectionRepeater, public CycleSettings {
    std::vector<CircleData> Sections() const override { return circleDatas; }
    void Hear(const Value& body) override;

    BOOST_DESCRIBE_CLASS(CycleBehaviour, (SectionRepeater, CycleSettings), (), (), ())
};

class CycleClip : public engine::ClipAsset {
public:
    CycleSettings behavior;

private:
    Ref<engine::Playable> CreateBehaviour(engine::Director&) override;

    BOOST_DESCRIBE_CLASS(CycleClip, (engine::ClipAsset), (behavior), (), ())
};

class CycleTrack : public engine::Track {
    BOOST_DESCRIBE_CLASS(CycleTrack, (engine::Track), (), (), ())
};

// ---- The time machine: clips that name a time, jump each time they are reached, or pause once.

struct TimeMachineSettings {
    enum class TimeMachineAction { Marker, JumpToTime, JumpToMarker, Pause };
    BOOST_DESCRIBE_NESTED_ENUM(TimeMachineAction, Marker, JumpToTime, JumpToMarker, Pause)

    enum class Condition { Always, Never, Event };  // the last: until "CycleFrameEvent" has named markerToJumpTo
    BOOST_DESCRIBE_NESTED_ENUM(Condition, Always, Never, Event)

    TimeMachineAction action = TimeMachineAction::Marker;
    Condition condition = Condition::Always;
    std::string markerToJumpTo;
    std::string markerLabel;  // of equal ones the first counts
    float timeToJumpTo = 0;
};
BOOST_DESCRIBE_STRUCT(TimeMachineSettings, (), (action, condition, markerToJumpTo, markerLabel, timeToJumpTo))

class TimeMachineMixerBehaviour : public StoryListener {
public:
    TimeMachineMixerBehaviour() : StoryListener(StoryEvents::cycleFrame) {}

    std::map<std::string, double> markerClips;
    std::map<std::string, bool> markerBlocks;

private:
    void OnGraphCreated() override { Listen(); }
    void OnFrame(float, std::span<const float> weights) override;
    void Hear(const Value& body) override;
    double TimeOf(const std::string& marker) const;

    BOOST_DESCRIBE_CLASS(TimeMachineMixerBehaviour, (StoryListener), (markerClips, markerBlocks), (), ())
};

class TimeMachineBehaviour : public engine::Playable, public TimeMachineSettings {
public:
    bool ConditionMet(const TimeMachineMixerBehaviour& mixer) const;

    bool clipExecuted = false;

    BOOST_DESCRIBE_CLASS(TimeMachineBehaviour, (engine::Playable, TimeMachineSettings), (ConditionMet, clipExecuted),
                         (), ())
};

class TimeMachineClip : public engine::ClipAsset, public TimeMachineSettings {
public:
    std::string receiveEvent;  // authored, but not used

private:
    Ref<engine::Playable> CreateBehaviour(engine::Director&) override;

    BOOST_DESCRIBE_CLASS(TimeMachineClip, (engine::ClipAsset, TimeMachineSettings), (receiveEvent), (), ())
};

class TimeMachineTrack : public engine::Track {
    Ref<engine::Playable> CreateMixer(engine::Director&, int) override;  // and names its clips for an editor

    BOOST_DESCRIBE_CLASS(TimeMachineTrack, (engine::Track), (), (), ())
};

}  // namespace game
