#include "engine/animation/Animated.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"

#include <map>

namespace engine {
namespace {

std::map<int32_t, Weak<Animated>> liveAnimated;  // by id

}  // namespace

void Animated::AdvanceAll() {
    static std::vector<Weak<Animated>> due;  // keeps its memory
    for (const auto& [id, animated] : liveAnimated) due.push_back(animated);
    for (Animated* animated : due) {
        if (animated && animated->ActiveAndEnabled()) Guarded([animated] { animated->Advance(Clock::Delta()); });
    }
    due.clear();
}

void Animated::OnEnabled() {
    liveAnimated[Id()] = this;
}

void Animated::OnDisabled() {
    liveAnimated.erase(Id());
}

}  // namespace engine
