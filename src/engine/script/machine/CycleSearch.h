#pragma once

#include <angelscript.h>

#include <atomic>
#include <chrono>

namespace engine::script {

using namespace AngelScript;

// Has the script engine's collector look for objects that only hold each other, a little in each frame. The search
// reads what other threads change while they run scripts, so the two wait for each other.
class CycleSearch {
public:
    // Stands where another thread than the main one runs scripts or ends their objects; null on the main thread.
    class OtherThread {
    public:
        explicit OtherThread(CycleSearch* search);
        ~OtherThread() {
            if (_search) --_search->_otherThreads;
        }
        OtherThread(const OtherThread&) = delete;

    private:
        CycleSearch* _search;
    };

    explicit CycleSearch(asIScriptEngine& engine) : _engine(engine) {}

    // Main thread, at each frame's end.
    void GoOn();
    void FindAllSoon() { _fullSearches = 3; }  // what one has ended may have held more cycles

    // For the engine's end: from now on nobody waits for a search.
    void KeepOffNobody() { _othersWaitUntil = Clock::time_point(); }
    bool HasOtherThreads() const { return _otherThreads > 0; }

private:
    using Clock = std::chrono::steady_clock;

    bool Search();  // false when other threads keep it off
    bool Detect(bool isFull);
    asUINT StepsAFrame() const;

    asIScriptEngine& _engine;
    std::atomic<int> _otherThreads = 0, _othersWaiting = 0;
    std::atomic<Clock::time_point> _othersWaitUntil{};
    asUINT _framesMissed = 0;  // because of them
    int _fullSearches = 0;     // that are due, one in each frame
    asUINT _stepsDue = 0;
    asUINT _objects = 0;  // that could be in a cycle, when the last frame ended
};

}  // namespace engine::script
