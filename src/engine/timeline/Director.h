#pragma once

#include "engine/animation/Mark.h"
#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {

class TimelineAsset : public DataAsset {
public:
    double duration = 0;  // seconds
    std::vector<Mark> marks;

private:
    BOOST_DESCRIBE_CLASS(TimelineAsset, (DataAsset), (duration, marks), (), ())
};

// Plays a time line by the scaled clock, while it is active and enabled.
//
// A step calls every mark that it passes, in order; pausing in one holds the time there. Past the end it stops, and
// its time stays the end's.
class Director : public Component {
public:
    void Play();  // from where it stands; after the end, from the start
    void Pause();
    void Resume();
    void Stop();  // back to the start
    bool IsPlaying() const { return _state == State::Playing; }

    double Time() const { return _time; }
    void SetTime(double seconds);  // the marks on the way aren't called

    // For the frame loop.
    static void AdvanceAll();

    Weak<TimelineAsset> timeline;
    bool playWhenCreated = false;
    Event<Director&> onStopped;  // at the end, and by Stop

protected:
    void OnCreated() override;

private:
    enum class State { Stopped, Playing, Paused };

    void Advance(double seconds);
    void Halt();

    State _state = State::Stopped;
    double _time = 0;
    std::vector<Mark> _marksAhead;  // the next one last
    int _jumps = 0;                 // lets a step see that a mark has moved the time

    BOOST_DESCRIBE_CLASS(Director, (Component),
                         (Play, Pause, Resume, Stop, IsPlaying, Time, SetTime, timeline, playWhenCreated, onStopped),
                         (), ())
};

}  // namespace engine
