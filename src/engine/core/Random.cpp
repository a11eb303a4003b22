#include "engine/core/Random.h"

#include <atomic>
#include <random>

namespace engine {
namespace {

std::atomic<uint64_t>& State() {
    static std::atomic<uint64_t> state = std::random_device()();
    return state;
}

// SplitMix64: its state is a counter, so threads need no lock.
uint64_t NextBits() {
    constexpr uint64_t step = 0x9E3779B97F4A7C15;
    uint64_t bits = State().fetch_add(step, std::memory_order_relaxed) + step;
    bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
    return bits ^ bits >> 31;
}

}  // namespace

void Random::Seed(uint32_t seed) {
    State() = seed;
}

int Random::Int(int from, int below) {
    if (from == below) return from;
    const auto count = static_cast<uint64_t>(std::abs(int64_t{below} - from));
    const auto offset = static_cast<int64_t>(NextBits() % count);
    return static_cast<int>(from < below ? from + offset : from - offset);
}

float Random::Float(float a, float b) {
    constexpr uint32_t steps = (1 << 24) - 1;
    return static_cast<float>(std::lerp(double{a}, double{b}, static_cast<double>(NextBits() & steps) / steps));
}

Vector2 Random::InDisc() {
    while (true) {
        const Vector2 point{Float(-1, 1), Float(-1, 1)};
        if (point.SquaredLength() <= 1) return point;
    }
}

}  // namespace engine
