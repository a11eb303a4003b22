/*
 * Drives the started routines from the frame loop. Each run keeps a stack of levels, the innermost
 * routine last, and resumes that one until something sets a wait or the run ends. Begin drives a
 * routine to its first wait; after that ContinueDue and ContinueAtEndOfFrame resume it when the
 * wait is over. Stopping frees the frames, but not while their code is on the stack.
 */
#include "engine/scene/routines/RoutineRun.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"

namespace engine::detail {
namespace {

// Never destroyed: at the program's end there is nothing left for a routine's destructors to work on.
std::vector<Ref<RoutineRun>>& Runs() {
    static auto& runs = *new std::vector<Ref<RoutineRun>>;
    return runs;
}

}  // namespace

RoutineRun::RoutineRun(Routine routine) : _outermost(std::move(routine)), _ended(!_outermost._frame) {
    if (!_ended) Enter(_outermost._frame);
}

RoutineHandle RoutineRun::Handle() {
    RoutineHandle handle;
    handle._run = this;
    return handle;
}

// While the work runs, a stop only leaves a mark: the frames are freed once they have returned.
template <class Work>
void RoutineRun::Shielded(Work work) {
    _busy = true;
    // An exception that got out of the outermost routine ends the run.
    if (!Guarded(work)) _ended = true;
    _busy = false;
    if (_ended) Stop();
}

void RoutineRun::Begin() {
    // Goes into the list before the first step, so the list's Ref keeps the run alive from then
    // on.
    Runs().emplace_back(this);
    Shielded([this] { Drive(); });
}

void RoutineRun::Stop() {
    _ended = true;
    if (_busy) return;

    // Moved to locals first, so that the members are already empty when the routine's destructors
    // run on leaving; a Stop from one of them finds nothing left to free.
    const Routine frames = std::move(_outermost);
    const std::optional<Wait> wait = std::exchange(_wait, std::nullopt);
    _levels.clear();
}

void RoutineRun::Enter(Routine::Frame inner) {
    inner.promise().run = this;
    // Remembers the count of waits so far, by which Drive can tell whether the inner routine
    // waited at all.
    _levels.push_back({inner, _waits});
}

void RoutineRun::Await(const Wait& wait) {
    _wait = wait;
    _waitFrame = Clock::Frame();
    if (wait._kind == Wait::Kind::Seconds) _waitUntil = Clock::Now() + wait._seconds;
    if (wait._kind == Wait::Kind::RealSeconds) _waitUntil = Clock::RealNow() + wait._seconds;
    ++_waits;
}

bool RoutineRun::WaitIsOver() const {
    // Tested first, so that Seconds(0) lasts into a later frame and an Until isn't asked in the
    // frame it began.
    if (Clock::Frame() == _waitFrame) return false;
    switch (_wait->_kind) {
        case Wait::Kind::NextFrame: return true;
        // Left to ContinueAtEndOfFrame.
        case Wait::Kind::EndOfFrame: return false;
        case Wait::Kind::Seconds: return Clock::scale > 0 && Clock::Reached(Clock::Now(), _waitUntil);
        case Wait::Kind::RealSeconds: return Clock::Reached(Clock::RealNow(), _waitUntil);
        case Wait::Kind::Until: return _wait->_isOver();
    }
    return false;
}

void RoutineRun::Drive() {
    _wait.reset();
    while (!_ended && !_wait) {
        // A copy, because resuming may enter another routine and so reallocate the levels.
        const Level level = _levels.back();
        level.frame.resume();
        // Not done means that it set a wait, which ends the loop, or entered an inner routine,
        // which is now the last level and is resumed next.
        if (!level.frame.done()) continue;

        _levels.pop_back();
        if (_levels.empty()) _ended = true;
        const std::exception_ptr& exception = level.frame.promise().exception;
        // Thrown from here only once the run has ended; otherwise the next turn resumes the outer
        // routine, whose await_resume throws it.
        if (exception && _ended) std::rethrow_exception(exception);

        // Awaiting a routine that never waited takes a frame too, or a loop around it would never give way.
        if (!exception && !_ended && level.waitsBefore == _waits) Await(NextFrame());
    }
}

void RoutineRun::ContinueDue() {
    std::erase_if(Runs(), [](const auto& run) { return run->_ended; });
    // The count is fixed and the access is by index, because a routine may start others: they are
    // appended, may reallocate the list, and have their turn in a later pass.
    for (size_t i = 0, count = Runs().size(); i < count; ++i) {
        RoutineRun& run = *Runs()[i];
        if (run._ended) continue;
        run.Shielded([&run] {
            if (run.WaitIsOver()) run.Drive();
        });
    }
}

void RoutineRun::ContinueAtEndOfFrame() {
    for (size_t i = 0, count = Runs().size(); i < count; ++i) {
        RoutineRun& run = *Runs()[i];
        if (!run._ended && run._wait->_kind == Wait::Kind::EndOfFrame) run.Shielded([&run] { run.Drive(); });
    }
}

void RoutineRun::StopAll() {
    // The list is emptied first, so a routine started by a destructor goes into the new list and
    // not the one being walked.
    for (const auto& run : std::exchange(Runs(), {})) run->Stop();
}

}  // namespace engine::detail
