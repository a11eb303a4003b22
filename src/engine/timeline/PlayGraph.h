#pragma once

#include "engine/timeline/TimelineAsset.h"

namespace engine {

// The playables of one playing of a time line. For the Director.
class PlayGraph : public Object {
public:
    PlayGraph(Director& director, TimelineAsset& timeline);

    const TimelineAsset* Timeline() const { return _timeline; }
    double Duration() const { return _duration; }

    // Where a step must halt first, so that it passes over no clip unseen.
    double FirstHalt(double from, double to) const;

    // Each of the last two breaks off a Show that it is called from. A Show within a Show does nothing.
    void Begin();
    void Show(double time, float delta);
    void Pause();
    void End();

private:
    enum class State { Unborn, Outside, Playing, Paused };

    struct Node {
        Ref<Playable> playable;
        double start;
        double end;
        size_t inputs = 0;  // those just before it
        State state = State::Unborn;
    };

    void AddTrack(Director& director, Track& track);
    bool Covers(const Node& node, double time) const;
    static void Leave(Node& node);

    Weak<TimelineAsset> _timeline;
    double _duration;
    std::vector<Node> _nodes;
    std::vector<float> _weights;  // of the nodes
    bool _showing = false;
    bool _brokenOff = false;
    bool _ended = false;
};

}  // namespace engine
