#pragma once

#include "engine/core/Describe.h"

#include <chrono>
#include <functional>

namespace engine {

using SystemTime = std::chrono::system_clock::time_point;

// All time comes from here. Scaled, smoothed, unscaled and real time are four clocks, and not interchangeable.
//
// Real time and the wall clock run by themselves, also while the device sleeps, unless frames are stepped by hand: then
// they move by the steps and by Advance alone.
class Clock {
public:
    static int Frame();

    // This frame's step in seconds. The smooth one moves a fifth of the way to Delta each frame.
    static float Delta();
    static float UnscaledDelta();
    static float SmoothDelta();

    // Seconds since the start, as of this frame's begin.
    static double Now();
    static double UnscaledNow();

    // Any thread.
    static double RealNow();  // seconds since the start, running on inside a frame
    static SystemTime Wall();
    static int TickCount();                                   // milliseconds since boot; wraps
    static std::chrono::seconds ZoneOffset(SystemTime when);  // the device's zone with daylight saving

    // Whether a time has come. Forgives what steps lose by rounding: fifty of 0.02 s reach one second.
    static bool Reached(double now, double due) { return now >= due - 1e-5; }

    static inline float scale = 1;
    static inline float fixedStep = 0.02f;

    // For tests. Any thread.
    static void Advance(double seconds);  // moves real time and the wall clock without a frame
    static void SetWall(SystemTime now);
    static void SetZone(std::chrono::seconds offset);
    static void SetZone(std::function<std::chrono::seconds(SystemTime)> offsetAt);  // empty: the device's again

    // For the frame loop.
    enum class Pace { ByItself, ByHand };
    static void SetPace(Pace pace);
    static void BeginFrame(float seconds);
    static bool TakeFixedStep();                    // whether one more is due in this frame
    static void Reset(Pace pace = Pace::ByItself);  // everything as at the start of the program

    BOOST_DESCRIBE_CLASS(Clock, (),
                         (Frame, Delta, UnscaledDelta, SmoothDelta, Now, UnscaledNow, RealNow, TickCount, scale,
                          fixedStep),
                         (), ())
};

}  // namespace engine
