#pragma once

#include "engine/core/EngineObject.h"
#include "engine/core/Value.h"
#include "engine/core/math/Curve.h"
#include "engine/tween/Ease.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

template <class T>
concept Tweenable = FloatVector<T> || std::same_as<T, float> || std::same_as<T, int32_t> || std::same_as<T, int64_t> ||
                    std::same_as<T, Colour> || std::same_as<T, Quaternion>;

// A value that changes over time. It starts by itself in the frame loop's next tween step, never inside the call that
// makes it, and lives until it is killed, whether anyone holds it or not. Main thread only.
//
// A callback may make, play and kill tweens, its own included; an exception in one is logged and the tween goes on.
class Tween : public Object {
public:
    using Action = std::function<void()>;
    using Motion = std::function<void(float share)>;

    // `get` is asked for the start value after the delay. A duration of 0 or less gives the end value at once, in the
    // tween's first step. Rotations go the shorter way.
    template <Tweenable T>
    static Ref<Tween> To(std::type_identity_t<std::function<T()>> get, std::type_identity_t<std::function<void(T)>> set,
                         T end, float seconds);
    template <Tweenable T>
    static Ref<Tween> FromTo(T start, T end, float seconds, std::type_identity_t<std::function<void(T)>> set);
    static Ref<Tween> Call(float seconds, Action action);

    // For any other course: `begin` runs once, after the delay, and its result is given the eased share of the way.
    static Ref<Tween> Drive(float seconds, std::function<Motion()> begin);

    // Settings. Each returns the tween, and replaces what was set before.
    Ref<Tween> Delay(float seconds);
    Ref<Tween> Ease(EaseKind kind, std::optional<float> overshootOrFlashes = {});  // OutQuad by default
    Ref<Tween> Ease(Curve curve);                            // from time 0 to its last key, stretched over the duration
    Ref<Tween> Loops(int count, bool backAndForth = false);  // -1: endless
    Ref<Tween> Unscaled();
    Ref<Tween> Target(EngineObject* target);  // once that is destroyed, the tween ends without any callback
    Ref<Tween> Id(std::string id);
    Ref<Tween> Reusable();  // isn't killed when it completes
    Ref<Tween> OnStart(Action action);
    Ref<Tween> OnUpdate(Action action);  // once a step, after the value is set
    Ref<Tween> OnComplete(Action action);
    Ref<Tween> OnKill(Action action);

    // Of these, only Kill has an effect on a tween inside a sequence, and none on a killed one.
    void Play();
    void Pause();
    void Rewind();             // back to the start value, and paused
    void Goto(float seconds);  // counted after the delay; runs none of the callbacks that it passes

    // Keeps the value, and raises OnKill alone. With `complete` it first runs to the end, an endless one to the end
    // of its loop.
    void Kill(bool complete = false);

    // Begin a To or FromTo anew, ChangeEnd from the present value. The values must be of the tween's own kind.
    Ref<Tween> ChangeEnd(const Value& end, float seconds);
    Ref<Tween> ChangeValues(const Value& start, const Value& end, float seconds);

    bool IsAlive() const;  // not killed, and its target not destroyed
    bool IsPlaying() const { return IsAlive() && !_paused && !_complete; }
    bool IsComplete() const { return _complete; }
    float StartDelay() const { return static_cast<float>(_delay); }
    float Duration(bool withLoops = true) const;  // without the delay; infinite for endless loops

    // These never look inside a sequence. A null target and an empty id meet nothing.
    static void KillTarget(const EngineObject* target, bool complete = false);
    static void PauseTarget(const EngineObject* target);
    static void KillId(std::string_view id, bool complete = false);
    static void KillAll(std::string_view exceptId = {});

    // For the frame loop.
    static void StepAll();
    static void DropAll();  // without callbacks

protected:
    static constexpr double Never = std::numeric_limits<double>::infinity();

    // A place in the tween's time.
    struct Moment {
        int64_t loop = 0;
        double seconds = 0;  // within the loop; falling in one that runs backward
    };

    // One move through time, as the tweens that it reaches see it.
    struct Pass {
        explicit Pass(const Tween& mover, bool withCallbacks = false) : driver(mover), announces(withCallbacks) {}

        // Whether a callback has killed the driver or moved it elsewhere.
        bool Interrupted() const { return driver._killed || driver._jumps != jumps; }

        const Tween& driver;
        int jumps = driver._jumps;
        bool announces;
        bool updates = true;  // false on the way to a step's last stop
    };

    explicit Tween(float seconds);
    Tween(const Tween&) = delete;

    virtual void Show(Moment moment, const Pass& pass) = 0;
    virtual void ShowStart(const Pass& pass) { Show({}, pass); }
    virtual void Change(const Value* start, const Value& end);

    // The next time after the delay at which something happens inside it.
    virtual double NextInnerStop() const { return Never; }

    // The callables of a killed tween are dropped later, when none of them runs. They must be: they may hold it.
    virtual void KillParts(bool /*announce*/) {}
    virtual void DropCallables();

    float ShareAt(Moment moment) const;

private:
    friend class Sequence;

    static void KillEach(bool complete, const std::function<bool(const Tween&)>& matches);
    static void Sweep();
    static double UsableSeconds(float seconds);  // finite, and 0 for what the clock can't tell from that

    double Length() const;
    Moment MomentAt(double position) const;
    bool IsBackward(int64_t loop) const { return _backAndForth && loop % 2 == 1; }
    bool IsFree() const { return IsAlive() && !_nested; }
    Ref<Tween> Restart(const Value* start, const Value& end, float seconds);

    void Step();
    void RunTo(double time);
    double NextStop() const;
    void Seek(double time, const Pass& pass);
    void Undo(const Pass& pass);
    void End(bool announce);
    bool GoesOn(const Pass& pass) const { return IsAlive() && !pass.Interrupted(); }

    double _duration;
    double _delay = 0;
    int64_t _loops = 1;
    bool _backAndForth = false, _unscaled = false, _reusable = false;
    EaseKind _ease = EaseKind::OutQuad;
    std::optional<float> _overshootOrFlashes;
    Curve _curve;  // replaces the ease when it has keys
    std::optional<Weak<EngineObject>> _target;
    std::string _id;
    Action _onStart, _onUpdate, _onComplete, _onKill;

    double _time = 0;  // the delay included
    int _jumps = 0;    // how often it was moved by hand
    bool _hasParts = false, _nested = false;
    bool _paused = false, _begun = false, _complete = false, _finishing = false, _killed = false;

    // Scripts name the kind by the callbacks' types.
    template <class T>
    using ToFunction = Ref<Tween>(std::function<T()>, std::function<void(T)>, T, float);

    BOOST_DESCRIBE_CLASS(Tween, (),
                         ((ToFunction<float>)To, (ToFunction<int32_t>)To, (ToFunction<int64_t>)To,
                          (ToFunction<Vector3>)To, (ToFunction<Vector4>)To, (ToFunction<Colour>)To, Call, Drive, Delay,
                          (Ref<Tween>(EaseKind, std::optional<float>))Ease, Loops, Unscaled, Target, Id, Reusable,
                          OnStart, OnUpdate, OnComplete, OnKill, Play, Pause, Rewind, Goto, Kill, ChangeEnd,
                          ChangeValues, IsAlive, IsPlaying, IsComplete, StartDelay, Duration, KillTarget, PauseTarget,
                          KillId, KillAll),
                         (), ())
};

// Empties the place, and kills the tween that it held.
template <std::derived_from<Tween> T>
void Kill(Ref<T>& place) {
    if (const Ref<T> tween = std::exchange(place, nullptr)) tween->Kill();
}

}  // namespace engine
