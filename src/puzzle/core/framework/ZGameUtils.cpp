#include "puzzle/core/framework/ZGameUtils.h"

#include "engine/core/Random.h"

#include <fmt/format.h>

namespace game::QelSDK {

int ZGameUtils::NextRandom(int min, int max) {
    if (max < min) throw std::out_of_range(fmt::format("There is no number from {} to below {}", min, max));
    return engine::Random::Int(min, max);
}

double ZGameUtils::NextDouble() {
    constexpr int steps = 1 << 30;
    return engine::Random::Int(0, steps) / double{steps};
}

void ZGameUtils::Shuffle(engine::List& list) {
    std::vector<Value>& items = list.items;
    for (int left = static_cast<int>(items.size()); left > 1; --left)
        std::swap(items[left - 1], items[engine::Random::Int(0, left)]);
}

}  // namespace game::QelSDK
