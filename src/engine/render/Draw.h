#pragma once

#include "engine/core/math/Colour.h"

#include <span>

namespace engine {

struct DebugLine {
    Vector3 from, to;
    Colour colour;
    double shownUntil;  // by Clock::Now
};

// Drawing without a renderer. It is recorded, for tests and tools to read.
class Draw {
public:
    // With 0 seconds it shows for this frame.
    static void Line(Vector3 from, Vector3 to, Colour colour, float seconds = 0);
    static std::span<const DebugLine> Lines();

    // For the engine's end.
    static void Clear();
};

}  // namespace engine
