#pragma once

#include "engine/animation/Animated.h"
#include "engine/core/Event.h"
#include "engine/timeline/PlayGraph.h"

#include <map>

namespace engine {

// Plays a time line. The playables are made when it starts, and destroyed when it stops or is destroyed.
//
// A step enters every clip and calls every mark that it passes, in order; pausing in one holds the time there. Past the
// end it stops, and its time stays the end's.
class Director : public Animated {
public:
    void Play();  // from where it stands; after the end, from the start
    void Pause();
    void Resume();
    void Stop();  // back to the start
    bool IsPlaying() const { return _state == State::Playing; }

    double Time() const { return _time; }
    void SetTime(double seconds);  // shows in the next step; the clips and marks on the way are left out
    void Evaluate();               // shows the time now, as a step of no length

    // What a clip means by a name: the object in `references`, or else the one at that path below. May be null.
    SceneObject* Resolve(const std::string& reference) const;

    Weak<TimelineAsset> timeline;
    std::map<std::string, Weak<SceneObject>> references;
    bool playWhenCreated = false;
    Event<Director&> onStopped;  // at the end, and by Stop

protected:
    void OnCreated() override;
    void OnDestroyed() override { EndGraph(); }
    void Advance(float seconds) override;

private:
    enum class State { Stopped, Playing, Paused };

    Ref<PlayGraph> Graph();
    void EndGraph();
    void Halt();

    State _state = State::Stopped;
    double _time = 0;
    Ref<PlayGraph> _graph;
    std::vector<Mark> _marksAhead;  // the next one last
    int _breaks = 0;                // lets a step see that a call has moved the time or paused

    BOOST_DESCRIBE_CLASS(Director, (Animated),
                         (Play, Pause, Resume, Stop, IsPlaying, Time, SetTime, Evaluate, Resolve, timeline, references,
                          playWhenCreated, onStopped),
                         (), ())
};

}  // namespace engine
