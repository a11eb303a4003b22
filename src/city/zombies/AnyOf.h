#pragma once

#include "engine/core/Random.h"
#include "foundation/Engine.h"

namespace game {

// One at random; null when there are none, or that one is gone.
template <class T>
T* AnyOf(const std::vector<Weak<T>>& choices) {
    return choices.empty() ? nullptr : choices[engine::Random::Int(0, choices.size())].Get();
}

}  // namespace game
