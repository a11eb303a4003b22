#include "foundation/threading/timers/RealTimer.h"

#include "engine/time/Clock.h"

#include <atomic>

namespace game {

namespace {

constexpr double notStarted = -1;
std::atomic<double> origin = notStarted;  // on the engine's real clock

double Elapsed() {
    double start = origin.load();
    const double now = engine::Clock::RealNow();
    // The engine's clock begins again with each run of the application, and then so does this one.
    if (start == notStarted || start > now) {
        origin.compare_exchange_strong(start, now);
        return 0;
    }
    return now - start;
}

}  // namespace

void RealTimer::Reset() {
    origin = engine::Clock::RealNow();
}

int64_t RealTimer::elapsedMilliseconds() {
    // The small addend keeps a difference such as 0.3 - 0.1 from falling short of its millisecond.
    return static_cast<int64_t>(Elapsed() * 1000 + 1e-4);
}

float RealTimer::elapsedSeconds() {
    return static_cast<float>(Elapsed());
}

}  // namespace game
