#include "engine/render/Draw.h"

#include "engine/time/Clock.h"

#include <vector>

namespace engine {
namespace {

std::vector<DebugLine> lines;
int tidiedInFrame = 0;

std::vector<DebugLine>& ShownLines() {
    if (std::exchange(tidiedInFrame, Clock::Frame()) != Clock::Frame()) {
        std::erase_if(lines, [](const DebugLine& line) { return Clock::Reached(Clock::Now(), line.shownUntil); });
    }
    return lines;
}

}  // namespace

void Draw::Line(Vector3 from, Vector3 to, Colour colour, float seconds) {
    ShownLines().push_back({from, to, colour, Clock::Now() + seconds});
}

std::span<const DebugLine> Draw::Lines() {
    return ShownLines();
}

void Draw::Clear() {
    lines.clear();
}

}  // namespace engine
