#pragma once

#include "engine/core/Value.h"
#include "engine/scene/routines/WaitCondition.h"

#include <coroutine>
#include <exception>
#include <functional>

namespace engine {

namespace detail {
class RoutineRun;
}

// A coroutine that waits across frames. It does nothing until a component starts it or another routine awaits it.
//
//     Routine Pulse(Weak<Label> label) {
//         co_await Seconds(1);
//         if (label) label->SetText("1");
//     }
//
// Take parameters by value, and never write one as a lambda with captures: they die with the lambda. When a routine is
// stopped its destructors run. An exception passes up through the routines that await it, and is logged at the top.
class [[nodiscard]] Routine {
public:
    struct promise_type {
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { exception = std::current_exception(); }

        detail::RoutineRun* run = nullptr;
        std::exception_ptr exception;
    };
    using Frame = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : _frame(std::exchange(other._frame, {})) {}
    Routine& operator=(Routine other) noexcept;
    ~Routine();

    bool await_ready() const { return false; }
    void await_suspend(Frame awaiting) const;
    void await_resume() const;

private:
    friend class detail::RoutineRun;

    explicit Routine(Frame frame) : _frame(frame) {}

    Frame _frame;
};

// What a routine awaits; made by the functions below. All but EndOfFrame end on a later frame, however short they are.
class [[nodiscard]] Wait : public Object {
public:
    enum class Kind { NextFrame, EndOfFrame, Seconds, RealSeconds, Until };

    explicit Wait(Kind kind, float seconds = 0, std::function<bool()> isOver = {})
        : _kind(kind), _seconds(seconds), _isOver(std::move(isOver)) {}

    // For the Steps of scripts.
    static Ref<Wait> ForSeconds(float seconds);
    static Ref<Wait> ForRealSeconds(float seconds);
    static Ref<Wait> ForEndOfFrame();

    bool await_ready() const { return false; }
    void await_suspend(Routine::Frame awaiting) const;
    void await_resume() const {}

private:
    friend class detail::RoutineRun;

    Kind _kind;
    float _seconds;
    std::function<bool()> _isOver;

    BOOST_DESCRIBE_CLASS(Wait, (), (ForSeconds, ForRealSeconds, ForEndOfFrame), (), ())
};

Wait NextFrame();
Wait EndOfFrame();
Wait Seconds(float seconds);  // scaled: never over while the scale is 0
Wait RealSeconds(float seconds);
Wait Until(Ref<WaitCondition> condition);
Wait Until(std::function<bool()> isOver);

template <std::derived_from<WaitCondition> T>
Wait operator co_await(const Ref<T>& condition) {
    return Until(Ref<WaitCondition>(condition));
}

// A look at a started routine. An empty one is legal, and is not running.
class RoutineHandle {
public:
    RoutineHandle() = default;

    bool Running() const;

    // From inside the routine itself, it goes on to its next wait and ends there.
    void Stop() const;

private:
    friend class detail::RoutineRun;

    Weak<detail::RoutineRun> _run;

    BOOST_DESCRIBE_CLASS(RoutineHandle, (), (Running, Stop), (), ())
};

// A routine as scripts write it: an iterator over what it waits for.
class Steps : public virtual Object {
public:
    // Runs up to the next wait; false at the end.
    virtual bool Advance() { return false; }

    // A Wait, a WaitCondition or other Steps. Anything else waits for the next frame, as do steps that wait for these.
    virtual Value Current() { return {}; }

    virtual void Reset() {}
    virtual void Dispose() {}

    BOOST_DESCRIBE_CLASS(Steps, (), (Advance, Current, Reset, Dispose), (), ())
};

// Once it has begun, the steps are disposed of when the routine ends, however it does.
Routine Run(Ref<Steps> steps);

}  // namespace engine
