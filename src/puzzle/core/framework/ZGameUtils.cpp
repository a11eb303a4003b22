#include "puzzle/core/framework/ZGameUtils.h"

#include "foundation/text/DateTime.h"

#include <fmt/format.h>

#include <random>

namespace game::QelSDK {
namespace {

std::mt19937& OwnGenerator() {
    static std::mt19937 generator(uint32_t(DateTime::UtcNow().Ticks()));
    return generator;
}

}  // namespace

int ZGameUtils::NextRandom(int min, int max) {
    if (max < min) throw std::out_of_range(fmt::format("There is no number from {} to below {}", min, max));
    return min == max ? min : std::uniform_int_distribution(min, max - 1)(OwnGenerator());
}

double ZGameUtils::NextDouble() {
    return std::uniform_real_distribution<double>()(OwnGenerator());
}

void ZGameUtils::Shuffle(engine::List& list) {
    std::ranges::shuffle(list.items, OwnGenerator());
}

}  // namespace game::QelSDK
