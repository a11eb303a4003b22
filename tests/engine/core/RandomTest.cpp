#include "engine/core/Random.h"

#include <gmock/gmock.h>

#include <set>

namespace engine {
namespace {

TEST(Random, StaysWithinItsEnds) {
    Random::Seed(1);
    std::set<int> rising, falling;
    for (int i = 0; i < 200; ++i) {
        rising.insert(Random::Int(-1, 2));
        falling.insert(Random::Int(2, -1));
        EXPECT_NEAR(Random::Float(3, 1), 2, 1);
        EXPECT_LE(Random::InDisc().Length(), 1);
        EXPECT_NE(Random::Int(INT32_MIN, INT32_MAX), INT32_MAX);
    }
    EXPECT_THAT(rising, testing::ElementsAre(-1, 0, 1));
    EXPECT_THAT(falling, testing::ElementsAre(0, 1, 2));
    EXPECT_EQ(Random::Int(7, 7), 7);
}

TEST(Random, ASeedRepeatsItsNumbers) {
    const auto firstOf = [](uint32_t seed) {
        Random::Seed(seed);
        return Random::Int(0, INT32_MAX);
    };
    EXPECT_EQ(firstOf(5), firstOf(5));
    EXPECT_NE(firstOf(5), firstOf(6));
}

}  // namespace
}  // namespace engine
