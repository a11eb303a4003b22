/*
 * Flattens a time line into one list of nodes, each track's clips followed by their mixer, and
 * takes these through their states. A Show makes two passes: the first sets times and weights and
 * leaves the clips that are over, the second plays those that cover the time. Thus a clip is left
 * before the next one is entered. The playables' calls may come back into the graph, so a walk
 * over the nodes keeps the graph alive, and flags tell it to break off.
 */
#include "engine/timeline/PlayGraph.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "engine/timeline/Director.h"

namespace engine {

PlayGraph::PlayGraph(Director& director, TimelineAsset& timeline)
    : _timeline(&timeline), _duration(timeline.Duration()) {
    for (const Ref<Track>& track : std::vector(timeline.tracks)) {
        if (track) AddTrack(director, *track);
    }
    _weights.resize(_nodes.size());
}

void PlayGraph::AddTrack(Director& director, Track& track) {
    const auto make = [&director](auto create) {
        Ref<Playable> made;
        Guarded([&] { made = create(); });
        // A creation that gives null or fails is replaced by a playable that does nothing, so that
        // inputs and weights still match the clips one to one.
        if (!made) made = MakeRef<Playable>();
        made->director = &director;
        return made;
    };
    const std::vector<TimelineClip> clips = track.clips;
    const Ref<Playable> mixer = make([&] { return track.CreateMixer(director, static_cast<int>(clips.size())); });
    for (const TimelineClip& clip : clips) {
        const Ref<Playable> input = make([&] { return clip.asset ? clip.asset->CreateBehaviour(director) : nullptr; });
        mixer->inputs.push_back(input);
        _nodes.push_back({input, clip.start, clip.end});
    }
    // The count lets Show find the inputs' weights: with clips at 0 to 2 and their mixer at 3, the
    // span starts at 3 - 3 and has three entries.
    _nodes.push_back({mixer, 0, _duration, clips.size()});
}

double PlayGraph::FirstHalt(double from, double to) const {
    double halt = to;
    for (const Node& node : _nodes) {
        const double entry = std::max(node.start, from);
        // In a line of 10, a step from 1 to 5 halts at 2 for a clip from 2 to 3. A clip from 2 to
        // 6 needs no halt, since the step's goal lies in it.
        if (node.state == State::Outside && Covers(node, entry) && !Covers(node, to)) halt = std::min(halt, entry);
    }
    return halt;
}

void PlayGraph::Begin() {
    const Ref<PlayGraph> self(this);
    _showing = true;
    for (Node& node : _nodes) {
        if (_ended) break;
        node.state = State::Outside;
        Guarded([&] { node.playable->OnGraphCreated(); });
    }
    _showing = false;
}

void PlayGraph::Show(double time, float delta) {
    // An inner Show returns without clearing the flag, which belongs to the outer call. Begin sets
    // it too, so a Show from OnGraphCreated does nothing.
    if (_ended || std::exchange(_showing, true)) return;
    const Ref<PlayGraph> self(this);
    _brokenOff = false;
    for (size_t at = 0; at < _nodes.size() && !_brokenOff; ++at) {
        // Held within the clip: for one from 2 to 4, the times 1, 3 and 7 give 0, 1 and 2.
        _nodes[at].playable->time = std::max(0.0, std::min(time, _nodes[at].end) - _nodes[at].start);
        _weights[at] = Covers(_nodes[at], time);
        if (_weights[at] == 0) Leave(_nodes[at]);
    }
    for (size_t at = 0; at < _nodes.size() && !_brokenOff; ++at) {
        Node& node = _nodes[at];
        if (_weights[at] == 0) continue;
        // The state changes before the call, so that a pause from within OnPlay finds this node
        // playing and reaches it.
        if (std::exchange(node.state, State::Playing) != State::Playing) Guarded([&] { node.playable->OnPlay(); });
        const auto weights = std::span(_weights).subspan(at - node.inputs, node.inputs);
        if (!_brokenOff) Guarded([&] { node.playable->OnFrame(delta, weights); });
    }
    _showing = false;
}

void PlayGraph::Pause() {
    const Ref<PlayGraph> self(this);
    _brokenOff = true;
    for (Node& node : _nodes) {
        if (node.state != State::Playing) continue;
        node.state = State::Paused;
        Guarded([&] { node.playable->OnPause(true); });
    }
}

void PlayGraph::End() {
    const Ref<PlayGraph> self(this);
    // The first flag breaks off a Show that is under way, the second bars later ones and stops
    // Begin.
    _brokenOff = _ended = true;
    for (Node& node : _nodes) Leave(node);
    for (Node& node : _nodes) {
        // Nodes that Begin hasn't reached yet were never told of their creation, so they aren't
        // told of the end either.
        if (std::exchange(node.state, State::Unborn) == State::Unborn) continue;
        Guarded([&] { node.playable->OnGraphDestroyed(); });
    }
}

// What lasts to the line's end is still there in its last frame.
bool PlayGraph::Covers(const Node& node, double time) const {
    return Clock::Reached(time, node.start) && (!Clock::Reached(time, node.end) || node.end >= _duration);
}

void PlayGraph::Leave(Node& node) {
    if (node.state != State::Playing && node.state != State::Paused) return;
    node.state = State::Outside;
    Guarded([&] { node.playable->OnPause(false); });
}

}  // namespace engine
