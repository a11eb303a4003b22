/*
 * Connects coroutines to the RoutineRun that drives them. Awaiting a routine or a Wait resumes
 * nothing by itself: it tells the run, found through the awaiting promise, what comes next, and
 * control falls back to the run's loop. The last part turns Steps into a routine, so that both
 * kinds go through the same machinery.
 */
#include "engine/scene/routines/Routine.h"

#include "engine/core/Log.h"
#include "engine/scene/routines/RoutineRun.h"

namespace engine {

// The parameter already owns the new frame; after the swap it destroys the old one as it goes out
// of scope.
Routine& Routine::operator=(Routine other) noexcept {
    std::swap(_frame, other._frame);
    return *this;
}

Routine::~Routine() {
    if (_frame) _frame.destroy();
}

void Routine::await_suspend(Frame awaiting) const {
    detail::RoutineRun& run = *awaiting.promise().run;
    if (_frame && !_frame.done()) {
        run.Enter(_frame);
    } else {
        // An empty or finished routine has nothing to resume, so awaiting it costs one frame.
        run.Await(NextFrame());
    }
}

void Routine::await_resume() const {
    // This is how an exception climbs: the inner frame stored it, and it is thrown again inside
    // the awaiting routine, which may catch it.
    if (_frame && _frame.promise().exception) std::rethrow_exception(_frame.promise().exception);
}

Ref<Wait> Wait::ForSeconds(float seconds) {
    return MakeRef<Wait>(Kind::Seconds, seconds);
}

Ref<Wait> Wait::ForRealSeconds(float seconds) {
    return MakeRef<Wait>(Kind::RealSeconds, seconds);
}

Ref<Wait> Wait::ForEndOfFrame() {
    return MakeRef<Wait>(Kind::EndOfFrame);
}

void Wait::await_suspend(Routine::Frame awaiting) const {
    awaiting.promise().run->Await(*this);
}

Wait NextFrame() {
    return Wait(Wait::Kind::NextFrame);
}

Wait EndOfFrame() {
    return Wait(Wait::Kind::EndOfFrame);
}

Wait Seconds(float seconds) {
    return Wait(Wait::Kind::Seconds, seconds);
}

Wait RealSeconds(float seconds) {
    return Wait(Wait::Kind::RealSeconds, seconds);
}

Wait Until(std::function<bool()> isOver) {
    return Wait(Wait::Kind::Until, 0, std::move(isOver));
}

Wait Until(Ref<WaitCondition> condition) {
    // A null condition counts as over.
    return Wait(Wait::Kind::Until, 0, [condition] { return !condition || !condition->KeepWaiting(); });
}

bool RoutineHandle::Running() const {
    return _run && _run->Running();
}

void RoutineHandle::Stop() const {
    // The locked Ref keeps the run alive until Stop returns.
    if (const auto run = _run.Lock()) run->Stop();
}

namespace {

// The steps that wait for each other, from the innermost.
struct Chain {
    bool Has(const Steps& wanted) const { return &steps == &wanted || (outer && outer->Has(wanted)); }

    const Steps& steps;
    const Chain* outer;
};

Routine Run(Ref<Steps> steps, const Chain* outer) {
    struct Disposal {
        Steps& steps;
        ~Disposal() {
            // An exception leaving a destructor would end the program, so it is caught here.
            Guarded([this] { steps.Dispose(); });
        }
    };

    if (!steps) co_return;
    const Disposal disposal{*steps};
    const Chain chain{*steps, outer};
    while (steps->Advance()) {
        // Kept in a local across the co_await, because the pointers below may point into it.
        const Value current = steps->Current();
        if (const Wait* wait = current.If<Wait>()) {
            // Steps that yield one of their own outer steps would wait for themselves. If A yields
            // B and B yields A, the chain finds A, and the last branch waits a frame with a null
            // condition instead.
            co_await *wait;
        } else if (Steps* inner = current.If<Steps>(); inner && !chain.Has(*inner)) {
            co_await Run(inner, &chain);
        } else {
            co_await Until(Ref(current.If<WaitCondition>()));
        }
    }
}

}  // namespace

Routine Run(Ref<Steps> steps) {
    return Run(std::move(steps), nullptr);
}

}  // namespace engine
