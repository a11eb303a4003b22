#include "engine/tween/Tween.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/time/Clock.h"

#include <vector>

namespace engine {
namespace {

// In the order of making. Only Sweep takes any out, so a walk by index survives every callback.
std::vector<Ref<Tween>> allTweens;

// Out of its slot meanwhile, so it may replace itself and is never entered twice.
void Raise(Tween::Action& slot) {
    if (!slot) return;
    Tween::Action action = std::exchange(slot, nullptr);
    Guarded(action);
    if (!slot) slot = std::move(action);
}

}  // namespace

Tween::Tween(float seconds) : _duration(UsableSeconds(seconds)) {
    MainThread::Require("makes tweens");
    allTweens.emplace_back(this);
}

Ref<Tween> Tween::Delay(float seconds) {
    _delay = UsableSeconds(seconds);
    return this;
}

Ref<Tween> Tween::Ease(EaseKind kind, std::optional<float> overshootOrFlashes) {
    _ease = kind;
    _overshootOrFlashes = overshootOrFlashes;
    _curve = {};
    return this;
}

Ref<Tween> Tween::Ease(Curve curve) {
    _curve = std::move(curve);
    return this;
}

Ref<Tween> Tween::Loops(int count, bool backAndForth) {
    _loops = count == 0 ? 1 : count;
    _backAndForth = backAndForth;
    return this;
}

Ref<Tween> Tween::Unscaled() {
    _unscaled = true;
    return this;
}

Ref<Tween> Tween::Target(EngineObject* target) {
    _target = target ? std::optional<Weak<EngineObject>>(target) : std::nullopt;
    return this;
}

Ref<Tween> Tween::Id(std::string id) {
    _id = std::move(id);
    return this;
}

Ref<Tween> Tween::Reusable() {
    _reusable = true;
    return this;
}

Ref<Tween> Tween::OnStart(Action action) {
    if (!_killed) _onStart = std::move(action);
    return this;
}

Ref<Tween> Tween::OnUpdate(Action action) {
    if (!_killed) _onUpdate = std::move(action);
    return this;
}

Ref<Tween> Tween::OnComplete(Action action) {
    if (!_killed) _onComplete = std::move(action);
    return this;
}

Ref<Tween> Tween::OnKill(Action action) {
    if (!_killed) _onKill = std::move(action);
    return this;
}

void Tween::Play() {
    _paused = false;
}

void Tween::Pause() {
    if (IsFree()) _paused = true;
}

void Tween::Rewind() {
    if (!IsFree()) return;
    ++_jumps;
    _paused = true;
    Undo(Pass(*this));
}

void Tween::Goto(float seconds) {
    if (!IsFree()) return;
    ++_jumps;
    Seek(_delay + UsableSeconds(seconds), Pass(*this));
}

void Tween::Kill(bool complete) {
    if (complete && _finishing) return;
    if (complete && IsAlive() && !_complete) {
        ++_jumps;
        _finishing = true;
        if (_loops < 0) _loops = MomentAt(_time - _delay).loop + 1;
        RunTo(_delay + Length());
    }
    End(IsAlive());
}

Ref<Tween> Tween::ChangeEnd(const Value& end, float seconds) {
    return Restart(nullptr, end, seconds);
}

Ref<Tween> Tween::ChangeValues(const Value& start, const Value& end, float seconds) {
    return Restart(&start, end, seconds);
}

bool Tween::IsAlive() const {
    return !_killed && (!_target || _target->Get());
}

float Tween::Duration(bool withLoops) const {
    return static_cast<float>(withLoops ? Length() : _duration);
}

void Tween::KillTarget(const EngineObject* target, bool complete) {
    if (target) KillEach(complete, [&](const Tween& tween) { return tween._target && tween._target->Get() == target; });
}

void Tween::PauseTarget(const EngineObject* target) {
    for (const Ref<Tween>& tween : allTweens) {
        if (target && tween->_target && tween->_target->Get() == target) tween->Pause();
    }
}

void Tween::KillId(std::string_view id, bool complete) {
    if (!id.empty()) KillEach(complete, [id = std::string(id)](const Tween& tween) { return tween._id == id; });
}

void Tween::KillAll(std::string_view exceptId) {
    KillEach(false, [id = std::string(exceptId)](const Tween& tween) { return id.empty() || tween._id != id; });
}

void Tween::StepAll() {
    // Those that callbacks make wait for the next step.
    for (size_t i = 0, count = allTweens.size(); i < count; ++i) allTweens[i]->Step();
    Sweep();
}

void Tween::DropAll() {
    while (!allTweens.empty()) {
        for (const auto& tween : allTweens) tween->End(false);
        Sweep();
    }
}

void Tween::Change(const Value*, const Value&) {
    throw std::logic_error("only a tween from one value to another can change its values");
}

void Tween::DropCallables() {
    _onStart = _onUpdate = _onComplete = _onKill = nullptr;
}

float Tween::ShareAt(Moment moment) const {
    const float progress = _duration > 0 ? static_cast<float>(moment.seconds / _duration) : 1;
    if (!_curve.keys.empty()) return _curve.Evaluate(progress * _curve.keys.back().time);
    return Eased(_ease, progress, _overshootOrFlashes);
}

void Tween::KillEach(bool complete, const std::function<bool(const Tween&)>& matches) {
    for (size_t i = 0, count = allTweens.size(); i < count; ++i) {
        Tween& tween = *allTweens[i];
        if (tween.IsFree() && matches(tween)) tween.Kill(complete);
    }
}

void Tween::Sweep() {
    // Dropping a callable may run any destructor, and that may make or kill tweens: the list is put right first.
    std::vector<Ref<Tween>> killed;
    std::erase_if(allTweens, [&](const Ref<Tween>& tween) {
        if (tween->_killed) killed.push_back(tween);
        return tween->_killed || tween->_nested;
    });
    for (const auto& tween : killed) tween->DropCallables();
}

double Tween::UsableSeconds(float seconds) {
    return Clock::Reached(0, seconds) || std::isnan(seconds) ? 0 : std::min(seconds, std::numeric_limits<float>::max());
}

double Tween::Length() const {
    return _loops < 0 && _duration > 0 ? Never : _duration * static_cast<double>(std::abs(_loops));
}

Tween::Moment Tween::MomentAt(double position) const {
    if (_duration == 0) return {};

    Moment moment{_loops - 1, _duration};
    if (!Clock::Reached(position, Length())) {
        moment.loop = Floor<int32_t>(std::max(position, 0.0) / _duration);
        if (Clock::Reached(position, static_cast<double>(moment.loop + 1) * _duration)) ++moment.loop;
        moment.seconds = Clamp(position - static_cast<double>(moment.loop) * _duration, 0, _duration);
    }
    if (IsBackward(moment.loop)) moment.seconds = _duration - moment.seconds;
    return moment;
}

Ref<Tween> Tween::Restart(const Value* start, const Value& end, float seconds) {
    if (!IsFree()) return this;
    Change(start, end);
    ++_jumps;
    _duration = UsableSeconds(seconds);
    _time = 0;
    _begun = _complete = false;
    return this;
}

void Tween::Step() {
    if (_nested) return;
    if (!IsAlive()) return End(false);
    if (!IsPlaying() || (!_unscaled && Clock::scale <= 0)) return;

    RunTo(_time + (_unscaled ? Clock::UnscaledDelta() : Clock::Delta()));
    if (_complete && !_reusable) Kill();
}

// A sequence stops wherever something happens in it, so that callbacks come in the order of their times and each
// sees the values of its own moment.
void Tween::RunTo(double time) {
    Pass pass(*this, true);
    double earliest = _time;
    do {
        const double stop = _hasParts ? std::max(NextStop(), earliest) : time;
        pass.updates = stop >= time;
        Seek(std::min(stop, time), pass);
        earliest = std::nextafter(stop + 1e-6, Never);
    } while (!pass.updates && GoesOn(pass) && !_complete && (!_paused || _finishing));
}

double Tween::NextStop() const {
    if (!IsAlive() || _complete) return Never;
    return _begun ? _delay + std::min(Length(), NextInnerStop()) : _delay;
}

void Tween::Seek(double time, const Pass& pass) {
    if (!GoesOn(pass)) return;
    const double position = time - _delay;
    if (!Clock::Reached(position, 0)) {
        Undo(pass);
        if (GoesOn(pass)) _time = std::max(time, 0.0);
        return;
    }
    const bool atEnd = Clock::Reached(position, Length());
    if (atEnd && _complete) return;

    _time = time;
    _complete = false;
    if (!std::exchange(_begun, true) && pass.announces) Raise(_onStart);
    if (GoesOn(pass)) Show(MomentAt(position), pass);
    if (GoesOn(pass) && (pass.updates || atEnd)) Raise(_onUpdate);
    if (!GoesOn(pass) || !atEnd) return;

    // One that Goto took to its end completes, with its callback, in its next step.
    _complete = pass.announces || _nested;
    if (pass.announces) Raise(_onComplete);
}

void Tween::Undo(const Pass& pass) {
    _time = 0;
    _complete = false;
    if (std::exchange(_begun, false) && GoesOn(pass)) ShowStart(pass);
}

void Tween::End(bool announce) {
    if (std::exchange(_killed, true)) return;
    KillParts(announce);
    if (announce) Raise(_onKill);
}

}  // namespace engine
