/*
 * Moves a time line's clock on. A step goes in parts, from one halt to the next; at each the graph
 * shows its playables, and then the marks that are due are sent. The graph is made when first
 * needed, and dropped on halting or when another time line is set. Playables and marks may call
 * back into the director, so a step holds its own reference to the graph and compares _breaks to
 * know whether it may go on.
 */
#include "engine/timeline/Director.h"

#include "engine/core/Log.h"
#include "engine/scene/ScenePath.h"
#include "engine/time/Clock.h"

#include <fmt/format.h>

namespace engine {

void Director::Play() {
    if (!timeline) return;
    // Only a stopped director gathers its marks anew. After a pause the list stays as it is, so no
    // mark already sent comes again.
    if (_state == State::Stopped) SetTime(_time < timeline->Duration() ? _time : 0);
    _state = State::Playing;
    Graph();
}

void Director::Pause() {
    if (_state != State::Playing) return;
    _state = State::Paused;
    ++_breaks;
    if (_graph) _graph->Pause();
}

void Director::Resume() {
    if (_state == State::Paused) _state = State::Playing;
}

void Director::Stop() {
    SetTime(0);
    Halt();
}

void Director::SetTime(double seconds) {
    _time = std::max(0.0, seconds);
    ++_breaks;
    _marksAhead = timeline ? timeline->marks : std::vector<Mark>();
    // Put this way round, the test also drops a mark whose time is NaN, which the sort couldn't
    // order. A mark exactly at the new time stays and is still to come.
    std::erase_if(_marksAhead, [this](const Mark& mark) { return !(mark.time >= _time); });
    std::ranges::stable_sort(_marksAhead, {}, &Mark::time);
    // The next mark is then cheap to take off the back, and marks of equal time still come in
    // their authored order.
    std::ranges::reverse(_marksAhead);
}

void Director::Evaluate() {
    if (const Ref<PlayGraph> graph = Graph()) graph->Show(_time, 0);
}

SceneObject* Director::Resolve(const std::string& reference) const {
    if (const auto known = references.find(reference); known != references.end()) return known->second;
    if (!transform || reference.empty()) return nullptr;
    if (const Transform* below = transform->Find(reference)) return below->sceneObject;
    Log::Warning(fmt::format("{}: the time line finds no \"{}\"", PathOf(*sceneObject), reference));
    return nullptr;
}

void Director::OnCreated() {
    if (playWhenCreated) Play();
}

void Director::Advance(float seconds) {
    if (!IsPlaying()) return;
    const Ref<PlayGraph> graph = Graph();
    if (!graph) return Halt();

    const auto goesOn = [&, breaks = _breaks] {
        return IsPlaying() && ActiveAndEnabled() && _breaks == breaks && _graph == graph;
    };
    const double reach = _time + seconds;
    const bool over = Clock::Reached(reach, graph->Duration());
    const double goal = over ? graph->Duration() : reach;
    const auto markIsDue = [this](double time) {
        return !_marksAhead.empty() && Clock::Reached(time, _marksAhead.back().time);
    };
    for (bool arrived = false; !arrived && goesOn();) {
        // From 1 to 3 with a mark at 1.5, the loop first shows 1.5 with a delta of 0.5, sends the
        // mark, and then shows 3 with 1.5.
        double halt = graph->FirstHalt(_time, goal);
        if (markIsDue(halt)) halt = std::min(halt, _marksAhead.back().time);
        arrived = !(halt < goal);

        // The last part is not cut at the end, so that a playable's own clock gets there too, and may jump back.
        const double from = std::exchange(_time, halt);
        graph->Show(_time, static_cast<float>((arrived ? reach : halt) - from));
        while (goesOn() && markIsDue(_time)) {
            // Taken off before it is sent, as its method may set the time, which fills the list
            // anew.
            const Mark mark = std::move(_marksAhead.back());
            _marksAhead.pop_back();
            sceneObject->Send(mark.method, mark.argument);
        }
    }
    if (over && goesOn()) Halt();
}

Ref<PlayGraph> Director::Graph() {
    if (_graph && (!timeline || _graph->Timeline() != timeline)) {
        EndGraph();
        SetTime(_time);
    }
    if (!_graph && timeline && !Destroyed()) {
        _graph = MakeRef<PlayGraph>(*this, *timeline);
        _graph->Begin();
    }
    return _graph;
}

void Director::EndGraph() {
    // The member is cleared first, so a playable that stops the director from within End finds no
    // graph to end again.
    if (const Ref<PlayGraph> graph = std::exchange(_graph, nullptr)) graph->End();
}

void Director::Halt() {
    const bool wasOn = std::exchange(_state, State::Stopped) != State::Stopped;
    EndGraph();
    // Stopping a director that wasn't on still ends a graph made by Evaluate, but raises nothing.
    if (wasOn) onStopped.Raise(*this);
}

}  // namespace engine
