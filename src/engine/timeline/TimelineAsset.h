#pragma once

#include "engine/animation/Mark.h"
#include "engine/assets/Asset.h"

#include <span>

namespace engine {

class Director;

// What a clip does, or as a mixer what a whole track does, during one playing of a time line. Each call is guarded
// alone, and may move, pause, stop or destroy the director.
class Playable : public virtual Object {
public:
    virtual void OnGraphCreated() {}

    // At each entry into the clip, and when playing goes on there after a pause. A mixer's clip is the whole line.
    virtual void OnPlay() {}

    // A mixer comes after its inputs, and gets a weight for each: 1 while the time is in its clip, else 0.
    virtual void OnFrame(float /*delta*/, std::span<const float> /*weights*/) {}

    // With true when the director pauses within the clip; with false when the clip is left or the director stops.
    virtual void OnPause(bool /*stillPlaying*/) {}

    virtual void OnGraphDestroyed() {}

    // Set before the first call.
    Weak<Director> director;
    std::vector<Ref<Playable>> inputs;  // of a mixer, one for each clip of its track
    double time = 0;                    // since the clip's start

    BOOST_DESCRIBE_CLASS(Playable, (),
                         (OnGraphCreated, OnPlay, OnFrame, OnPause, OnGraphDestroyed, director, inputs, time), (), ())
};

// The authored settings of a clip, which all directors share.
class ClipAsset : public virtual Object {
public:
    virtual Ref<Playable> CreateBehaviour(Director&) { return nullptr; }

    BOOST_DESCRIBE_CLASS(ClipAsset, (), (CreateBehaviour), (), ())
};

struct TimelineClip {
    double start = 0;  // seconds
    double end = 0;    // isn't in it any more
    std::string displayName;
    Ref<ClipAsset> asset;
};
BOOST_DESCRIBE_STRUCT(TimelineClip, (), (start, end, displayName, asset))

class Track : public virtual Object {
public:
    virtual Ref<Playable> CreateMixer(Director&, int /*inputs*/) { return nullptr; }

    std::string name;
    std::vector<TimelineClip> clips;

    BOOST_DESCRIBE_CLASS(Track, (), (CreateMixer, name, clips), (), ())
};

// Tracks and clips' assets name their listed class by "type".
class TimelineAsset : public DataAsset {
public:
    double Duration() const;

    double duration = 0;  // seconds; with 0, up to the last clip's end or mark
    std::vector<Ref<Track>> tracks;
    std::vector<Mark> marks;

    BOOST_DESCRIBE_CLASS(TimelineAsset, (DataAsset), (Duration, duration, tracks, marks), (), ())
};

}  // namespace engine
