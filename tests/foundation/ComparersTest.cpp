#include "foundation/Comparers.h"

#include "engine/device/Application.h"

#include <gmock/gmock.h>

namespace game::DevCore {
namespace {

template <class Comparer, class T>
void ExpectAscending(const std::vector<T>& values) {
    for (int i = 0; i < std::ssize(values); ++i) {
        for (int j = 0; j < std::ssize(values); ++j) {
            EXPECT_EQ(Comparer::Instance().Compare(values[i], values[j]), (i > j) - (i < j)) << i << " with " << j;
        }
    }
}

TEST(Comparers, OrderTheirValues) {
    using V4 = IPEndPoint::V4;
    const __uint128_t most = (__uint128_t(1) << 96) - 1;
    ExpectAscending<UlongComparer, uint64_t>({0, 1, UINT64_MAX});
    ExpectAscending<SingleComparer, float>({NAN, -INFINITY, 0, 1});
    ExpectAscending<DecimalComparer, Decimal>({{15, 1, true}, {125, 2, true}, {1, 28}, {most, 28}, {8, 0}, {most, 0}});
    ExpectAscending<StringComparer, StringComparer::Text>({std::nullopt, "", "A", "B"});
    ExpectAscending<ProcessComparer, ProcessComparer::Maybe>({std::nullopt, Process{1}, Process{2}});
    ExpectAscending<IPEndPointComparer, IPEndPoint>(
        {{V4{10, 0, 0, 1}, 80}, {V4{10, 0, 0, 1}, 81}, {V4{192, 168, 1, 1}, 1}, {V4{10, 0, 0, 2}, 1}});
    const IPEndPoint v6{IPEndPoint::V6{}};
    EXPECT_THROW(IPEndPointComparer::Instance().Compare(v6, v6), std::domain_error);
}

TEST(Comparers, EqualValuesHashAlike) {
    const auto expectEqual = [](const auto& comparer, auto x, auto y) {
        EXPECT_TRUE(comparer.Equals(x, y));
        EXPECT_EQ(comparer.GetHashCode(x), comparer.GetHashCode(y));
    };
    expectEqual(SingleComparer(), 0.0f, -0.0f);
    expectEqual(DecimalComparer(), Decimal{15, 1}, Decimal{1500, 3});
    expectEqual(DecimalComparer(), Decimal{0, 0, true}, Decimal{0, 5});
    EXPECT_FALSE(SingleComparer().Equals(NAN, NAN));
    EXPECT_EQ(ShortComparer().GetHashCode(-1), -1);
    EXPECT_EQ(UshortComparer().GetHashCode(65535), 65535);
}

TEST(Comparers, BoxesMayBeEmptyButNotOfAnotherType) {
    const IComparerCommon<int>& ints = IntComparer::Instance();
    EXPECT_EQ(ints.CompareBoxed({}, {}), 0);
    EXPECT_EQ(ints.CompareBoxed({}, 5), -1);
    EXPECT_EQ(ints.CompareBoxed(5, {}), 1);
    EXPECT_TRUE(ints.EqualsBoxed(7, 7));
    EXPECT_EQ(ints.GetHashCodeBoxed({}), 0);
    EXPECT_THAT([&] { ints.CompareBoxed(5, "five"); },
                testing::ThrowsMessage<std::invalid_argument>(testing::StrEq("InvalidArgumentForComparison")));

    const std::any nan = NAN;
    EXPECT_TRUE(SingleComparer().EqualsBoxed(nan, nan));
    EXPECT_TRUE(StringComparer().EqualsBoxed(std::string("a"), std::string("a")));
}

TEST(Comparers, TextsAreOrderedAsTheDevicesLanguageDoes) {
    engine::Application::language = engine::Language::Swedish;
    ExpectAscending<StringComparer, StringComparer::Text>({"a", "z", "ä"});
    engine::Application::language = engine::Language::German;
    ExpectAscending<StringComparer, StringComparer::Text>({"a", "ä", "z"});
}

}  // namespace
}  // namespace game::DevCore
