#include "puzzle/core/level/ZEraseRandom.h"

#include "foundation/text/DateTime.h"

#include <fmt/format.h>

#include <numeric>

namespace game {

double ZConsistentRandom::Random() {
    const double value = std::abs(std::sin(double(seed)) * 10000);
    seed = int(unsigned(seed) + 1);
    return value - std::trunc(value);
}

int ZConsistentRandom::Range(int min, int max) {
    return int(min + int64_t(Random() * (double(max) - min + 1)));
}

ZConsistentRandom& ZEraseRandom::Generator() {
    static ZConsistentRandom generator(DateTime::Now().Millisecond());
    return generator;
}

std::vector<bool> ZEraseRandom::RandomPut(int size, int count) {
    if (size < 0 || size > 1 << 20) throw std::out_of_range(fmt::format("RandomPut can't make {} flags", size));
    std::vector<bool> flags(size);
    std::fill_n(flags.begin(), std::clamp(count, 0, size), true);
    if (count < size) ArrayShuffle(flags);
    return flags;
}

size_t ZEraseRandom::Index(size_t count) {
    if (count == 0) throw std::out_of_range("There is nothing to draw from");
    return Range(0, int(count) - 1);
}

size_t ZEraseRandom::IndexByWeight(size_t count, std::span<const int> weights) {
    if (count == 0 || weights.size() > count) throw std::out_of_range("There are fewer items to draw than weights");
    float rest = float(Generator().Random() * double(std::accumulate(weights.begin(), weights.end(), int64_t())));
    for (size_t i = 0; i < weights.size(); ++i) {
        if (rest < float(weights[i])) return i;
        rest -= float(weights[i]);
    }
    return count - 1;
}

}  // namespace game
