#include "engine/timeline/Director.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

#include <map>

namespace engine {
namespace {

std::map<int32_t, Weak<Director>> directors;  // by id: the order in which they were made

}  // namespace

void Director::Play() {
    if (!timeline) return;
    if (_state == State::Stopped) SetTime(_time < timeline->duration ? _time : 0);
    _state = State::Playing;
}

void Director::Pause() {
    if (_state == State::Playing) _state = State::Paused;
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
    ++_jumps;
    _marksAhead = timeline ? timeline->marks : std::vector<Mark>();
    std::erase_if(_marksAhead, [this](const Mark& mark) { return !(mark.time >= _time); });
    std::ranges::stable_sort(_marksAhead, {}, &Mark::time);
    std::ranges::reverse(_marksAhead);
}

void Director::AdvanceAll() {
    std::erase_if(directors, [](const auto& entry) { return !entry.second; });
    std::vector<Ref<Director>> playing;
    for (const auto& [id, director] : directors) {
        if (director->IsPlaying()) playing.push_back(director.Lock());
    }
    for (const Ref<Director>& director : playing) Guarded([&director] { director->Advance(Clock::Delta()); });
}

void Director::OnCreated() {
    directors[Id()] = this;
    if (playWhenCreated) Play();
}

void Director::Advance(double seconds) {
    const auto goesOn = [this, jumps = _jumps] { return IsPlaying() && ActiveAndEnabled() && _jumps == jumps; };
    const double end = timeline ? timeline->duration : _time;
    const double goal = std::min(_time + seconds, end);
    while (goesOn() && !_marksAhead.empty() && Clock::Reached(goal, _marksAhead.back().time)) {
        const Mark mark = std::move(_marksAhead.back());
        _marksAhead.pop_back();
        _time = mark.time;
        sceneObject->Send(mark.method, mark.argument);
    }
    if (!goesOn()) return;

    const bool over = Clock::Reached(goal, end);
    _time = over ? end : goal;
    if (over) Halt();
}

void Director::Halt() {
    if (std::exchange(_state, State::Stopped) != State::Stopped) onStopped.Raise(*this);
}

}  // namespace engine
