#pragma once

#include "engine/core/Describe.h"
#include "engine/core/math/Rect.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Orientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight)

// The display, in pixels. Plain values, which the start or a test sets.
struct Screen {
    static constexpr int neverSleep = -1;
    static constexpr int systemSleepTimeout = -2;

    static const Screen& Current();  // `screen`, for scripts

    int width = 1080;
    int height = 1920;
    Rect safeArea{0, 0, 1080, 1920};  // what no notch or rounded corner hides, from the bottom left
    float dpi = 420;                  // never 0, since clicks are measured by it
    int refreshRate = 60;
    Orientation orientation = Orientation::Portrait;
    int sleepTimeout = systemSleepTimeout;  // seconds, or one of the two constants
};
BOOST_DESCRIBE_STRUCT(Screen, (), (Current, width, height, safeArea, dpi, refreshRate, orientation, sleepTimeout))

inline Screen screen;

inline const Screen& Screen::Current() {
    return screen;
}

}  // namespace engine
