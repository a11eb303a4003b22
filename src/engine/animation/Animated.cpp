#include "engine/animation/Animated.h"

#include "engine/core/Log.h"
#include "engine/core/Prefetch.h"
#include "engine/time/Clock.h"

#include <boost/container/flat_map.hpp>

namespace engine {
namespace {

boost::container::flat_map<int32_t, Animated*> liveAnimated;  // by id
bool anyAnimatedLeft = false;                                 // since this step began

}  // namespace

void Animated::AdvanceAll() {
    static std::vector<std::pair<int32_t, Animated*>> due;  // keeps its memory
    due.assign(liveAnimated.begin(), liveAnimated.end());
    anyAnimatedLeft = false;
    const float seconds = Clock::Delta();
    for (size_t i = 0; i < due.size(); ++i) {
        const auto [id, animated] = due[i];
        if (i + lookAhead < due.size()) Prefetch(due[i + lookAhead].second, 2 * sizeof(Animated));
        if (!anyAnimatedLeft || liveAnimated.contains(id)) Guarded([&, next = animated] { next->Advance(seconds); });
    }
}

void Animated::OnEnabled() {
    liveAnimated[Id()] = this;
}

void Animated::OnDisabled() {
    liveAnimated.erase(Id());
    anyAnimatedLeft = true;
}

}  // namespace engine
