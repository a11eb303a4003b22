#include "engine/script/machine/CycleSearch.h"

#include <algorithm>
#include <bit>
#include <thread>

namespace engine::script {
namespace {

// A search takes some six steps for each object. It goes on slowly at rest, and faster when more objects stay than
// before, so that the garbage never outgrows what is in use.
constexpr asUINT fewestSteps = 400, mostExtraSteps = 20'000, mostToCatchUp = 200'000;
constexpr asUINT stepsForNewObject = 32;
constexpr asUINT framesToVisitAll = 32;
constexpr int mostSearchesInAFrame = 32;

}  // namespace

CycleSearch::OtherThread::OtherThread(CycleSearch* search) : _search(search) {
    if (!search) return;
    ++search->_otherThreads;
    while (Clock::now() < search->_othersWaitUntil.load()) {
        ++search->_othersWaiting;
        std::this_thread::sleep_for(std::chrono::microseconds(50));
        --search->_othersWaiting;
    }
}

void CycleSearch::GoOn() {
    const bool isAlone = Search();
    const bool isBehind = _stepsDue > mostExtraSteps;
    // Work that never pauses would keep the search off for ever. So for an eighth of the frames nothing new begins; and
    // while garbage may be piling up, that comes round sooner.
    _framesMissed = !isAlone ? _framesMissed + 1 : isBehind ? std::min(_framesMissed, 32u) * 3 / 4 : 0;
    const asUINT firstToWait = std::bit_floor(_framesMissed);
    const bool othersWait = firstToWait >= 32 && 8 * (_framesMissed - firstToWait) < firstToWait;
    if (othersWait) _othersWaitUntil = Clock::now() + std::chrono::milliseconds(50);
}

bool CycleSearch::Search() {
    const bool isFull = _fullSearches > 0;
    // The last full search leaves nothing, however deep it lies; but destructors might make ever more.
    int searches = _fullSearches == 1 ? mostSearchesInAFrame : 1;
    asUINT all = 0, ended = 0, endedBefore = 0;
    do {
        const bool isAlone = Detect(isFull);
        if (isAlone && _fullSearches > 0) --_fullSearches;  // now, since others may keep off those that follow
        _engine.GetGCStatistics(&all, &endedBefore);
        // Others go on meanwhile: this runs destructors, and one may want a lock that another thread has.
        const bool isAtOnce = isFull && !HasOtherThreads();
        _engine.GarbageCollect(asGC_DESTROY_GARBAGE, isAtOnce ? ~0u : std::max(mostExtraSteps, StepsAFrame()));
        if (!isAlone) return false;
        _engine.GetGCStatistics(&all, &ended);
    } while (--searches > 0 && ended != endedBefore);

    const uint64_t due = _stepsDue + uint64_t(stepsForNewObject) * (std::max(all, _objects) - _objects);
    _stepsDue = static_cast<asUINT>(std::min<uint64_t>(due, uint64_t(stepsForNewObject) * all));
    _objects = all;
    return true;
}

asUINT CycleSearch::StepsAFrame() const {
    return std::max(fewestSteps, _objects / framesToVisitAll);
}

bool CycleSearch::Detect(bool isFull) {
    _othersWaitUntil = Clock::time_point::max();
    const int waiting = _othersWaiting;
    const bool isAlone = _otherThreads == waiting;
    if (isAlone && isFull) {
        _engine.GarbageCollect(asGC_DETECT_GARBAGE | asGC_FULL_CYCLE);
    } else if (isAlone) {
        const asUINT extra = std::min(_stepsDue, mostExtraSteps);
        _stepsDue -= extra;
        const uint64_t missed = std::min<uint64_t>(uint64_t(_framesMissed) * StepsAFrame(), mostToCatchUp);
        _engine.GarbageCollect(asGC_DETECT_GARBAGE, StepsAFrame() + static_cast<asUINT>(missed) + extra);
    }
    _othersWaitUntil = Clock::time_point();
    return isAlone;
}

}  // namespace engine::script
