#pragma once

#include "engine/scene/routines/Routine.h"

#include <optional>
#include <vector>

namespace engine::detail {

// One started routine, with the chain of routines that it is awaiting.
class RoutineRun : public Object {
public:
    explicit RoutineRun(Routine routine);

    RoutineHandle Handle();
    void Begin();
    void Stop();
    bool Running() const { return !_ended; }

    // For what is awaited.
    void Enter(Routine::Frame inner);
    void Await(const Wait& wait);

    // For the frame loop. In the order of starting.
    static void ContinueDue();
    static void ContinueAtEndOfFrame();
    static void StopAll();

private:
    struct Level {
        Routine::Frame frame;
        int waitsBefore;
    };

    template <class Work>
    void Shielded(Work work);
    bool WaitIsOver() const;
    void Drive();

    Routine _outermost;  // owns the inner ones, which are its temporaries
    std::vector<Level> _levels;
    std::optional<Wait> _wait;
    int _waitFrame = 0;
    double _waitUntil = 0;
    int _waits = 0;
    bool _busy = false;  // its code is on the stack
    bool _ended = false;
};

}  // namespace engine::detail
