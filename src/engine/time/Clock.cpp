#include "engine/time/Clock.h"

#include "engine/core/MainThread.h"

#include <algorithm>
#include <ctime>
#include <mutex>

namespace engine {
namespace {

using namespace std::chrono;

// Unlike the steady clock, this one goes on while the device sleeps, as the server's does.
nanoseconds SinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return seconds(time.tv_sec) + nanoseconds(time.tv_nsec);
}

struct FrameTime {
    int frame = 0;
    float delta = 0;
    float unscaledDelta = 0;
    float smoothDelta = 0;
    double now = 0;
    double unscaledNow = 0;
    double unspentOnFixedSteps = 0;
};

// Each reading is what the machine's clock says plus a shift; by hand it is the shift alone.
struct RealTime {
    bool byHand = false;
    nanoseconds start = SinceBoot();
    double shift = 0;
    system_clock::duration wallShift{};
    std::function<seconds(SystemTime)> zone;

    double Now() const { return shift + (byHand ? 0 : duration<double>(SinceBoot() - start).count()); }
    SystemTime Wall() const { return (byHand ? SystemTime() : system_clock::now()) + wallShift; }
    void SetWall(SystemTime wall) { wallShift += wall - Wall(); }

    void SetByHand(bool wanted) {
        if (wanted == byHand) return;
        const double now = Now();
        const SystemTime wall = Wall();
        byHand = wanted;
        shift += now - Now();
        SetWall(wall);
    }
};

FrameTime frameTime;
std::mutex realMutex;  // guards Real()

// Made at first use, since statics elsewhere may ask for the time while they are initialised.
RealTime& Real() {
    static RealTime real;
    return real;
}

}  // namespace

int Clock::Frame() {
    return frameTime.frame;
}

float Clock::Delta() {
    return frameTime.delta;
}

float Clock::UnscaledDelta() {
    return frameTime.unscaledDelta;
}

float Clock::SmoothDelta() {
    return frameTime.smoothDelta;
}

double Clock::Now() {
    return frameTime.now;
}

double Clock::UnscaledNow() {
    return frameTime.unscaledNow;
}

double Clock::RealNow() {
    const std::lock_guard lock(realMutex);
    return Real().Now();
}

SystemTime Clock::Wall() {
    const std::lock_guard lock(realMutex);
    return Real().Wall();
}

int Clock::TickCount() {
    const std::lock_guard lock(realMutex);
    const auto atStart = floor<milliseconds>(Real().start);
    return static_cast<int>((atStart + round<milliseconds>(duration<double>(Real().Now()))).count());
}

seconds Clock::ZoneOffset(SystemTime when) {
    std::unique_lock lock(realMutex);
    const auto zone = Real().zone;
    lock.unlock();
    if (zone) return zone(when);

    // A journey leads into another zone while the game runs, and localtime_r alone wouldn't look. One thread looks for
    // all.
    if (MainThread::IsCurrent()) tzset();
    const std::time_t time = system_clock::to_time_t(when);
    std::tm local{};
    return seconds(localtime_r(&time, &local) ? local.tm_gmtoff : 0);
}

void Clock::Advance(double seconds) {
    const std::lock_guard lock(realMutex);
    Real().shift += seconds;
    Real().wallShift += round<system_clock::duration>(duration<double>(seconds));
}

void Clock::SetWall(SystemTime now) {
    const std::lock_guard lock(realMutex);
    Real().SetWall(now);
}

void Clock::SetZone(seconds offset) {
    SetZone([offset](SystemTime) { return offset; });
}

void Clock::SetZone(std::function<seconds(SystemTime)> offsetAt) {
    const std::lock_guard lock(realMutex);
    Real().zone.swap(offsetAt);
}

void Clock::SetPace(Pace pace) {
    const std::lock_guard lock(realMutex);
    Real().SetByHand(pace == Pace::ByHand);
}

void Clock::BeginFrame(float seconds) {
    FrameTime& time = frameTime;
    time.unscaledDelta = std::max(0.0f, seconds);
    time.delta = time.unscaledDelta * std::max(0.0f, scale);
    time.smoothDelta = time.frame == 0 ? time.delta : time.smoothDelta + (time.delta - time.smoothDelta) / 5;
    time.now += time.delta;
    time.unscaledNow += time.unscaledDelta;
    time.unspentOnFixedSteps += time.delta;
    ++time.frame;
}

bool Clock::TakeFixedStep() {
    if (!(fixedStep > 0) || !Reached(frameTime.unspentOnFixedSteps, fixedStep)) return false;
    frameTime.unspentOnFixedSteps -= fixedStep;
    return true;
}

void Clock::Reset(Pace pace) {
    frameTime = {};
    scale = 1;
    fixedStep = 0.02f;

    const std::lock_guard lock(realMutex);
    Real() = {.byHand = pace == Pace::ByHand};
    if (Real().byHand) Real().SetWall(system_clock::now());
}

}  // namespace engine
