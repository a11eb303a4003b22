#include "engine/core/Value.h"

#include "engine/core/EngineObject.h"

#include <gmock/gmock.h>

#include <cmath>
#include <limits>
#include <random>

namespace engine {
namespace {

TEST(Value, TheKindIsPartOfTheValue) {
    const Value ones[] = {true, 1, int64_t{1}, 1.0f, 1.0, "1", ToBytes("1"), Vector2{1, 1}, {}};
    for (const Value& a : ones) {
        for (const Value& b : ones) EXPECT_EQ(a == b, &a == &b) << a.TypeName() << " and " << b.TypeName();
    }
    EXPECT_EQ(ones[1].If<int64_t>(), nullptr);
    EXPECT_THAT([&] { ones[1].As<int64_t>(); }, testing::ThrowsMessage<ValueError>("the value is int32, not int64"));
    EXPECT_THROW(Value().As<std::string>(), ValueError);
}

TEST(Value, ANumberIsReadAsAnyKindThatHoldsIt) {
    const Value whole = int64_t{1} << 24;
    EXPECT_EQ(whole.Number<int32_t>(), 1 << 24);
    EXPECT_EQ(whole.Number<float>(), 1 << 24);
    EXPECT_EQ(Value(3.0).Number<int32_t>(), 3);
    EXPECT_EQ(Value(0.1).Number<float>(), 0.1f);

    constexpr double beyond = 9223372036854775808.0;  // by one
    EXPECT_EQ(Value(-beyond).Number<int64_t>(), std::numeric_limits<int64_t>::min());
    EXPECT_THROW(Value(beyond).Number<int64_t>(), ValueError);
    EXPECT_THROW(Value(std::nan("")).Number<int32_t>(), ValueError);
    EXPECT_THROW(Value(1e39).Number<float>(), ValueError);
    EXPECT_EQ(Value((1 << 24) + 1).Number<float>(), 1 << 24);
    EXPECT_THROW(Value(true).Number<int32_t>(), ValueError);
    EXPECT_THAT([] { Value(2.5).Number<int32_t>("the count"); },
                testing::ThrowsMessage<ValueError>("the count is 2.5, which int32 can't hold"));
    EXPECT_THAT([] { Value("2").Number<float>("the time"); },
                testing::ThrowsMessage<ValueError>("the time is text, not a number"));
}

TEST(Value, EqualOnesHaveTheSameHashAndOthersDoNot) {
    const std::tuple<Value, Value, bool> pairs[] = {
        {0.0, -0.0, true},
        {ToBytes("ab"), ToBytes("ab"), true},
        {ToBytes("ab"), ToBytes("ba"), false},
        {Vector2{0.1f + 0.2f, -0.0f}, Vector2{0.3f, 0}, true},
        {Vector2{1, 2}, Vector2{2, 1}, false},
        {Vector3{1, 2, 3}, Vector3{0.999995f, 2, 3.000005f}, true},
        {Colour{0.2f, 0.4f, 1}, Colour{51 / 255.0f, 102 / 255.0f, 1}, true},
        {Colour::Red(), Colour::Blue(), false},
        {Quaternion::Euler(0, 90, 0), Quaternion::Euler(0, 90.05f, 0), true}};
    for (const auto& [a, b, areEqual] : pairs) {
        EXPECT_EQ(a == b, areEqual) << a.ToText();
        EXPECT_EQ(a.Hash() == b.Hash(), areEqual) << a.ToText();
    }
}

TEST(Value, ListsAreSharedAndComparedByIdentity) {
    Value list = MakeRef<List>();
    const Value same = list;
    list.As<List*>()->items.push_back("only item");
    EXPECT_EQ(same, list);
    EXPECT_NE(Value(MakeRef<List>(same.As<List*>()->items)), list);

    list = list.As<Ref<List>>()->items[0];
    EXPECT_EQ(list.ToText(), "only item");
}

TEST(Value, ADestroyedObjectReadsAsNone) {
    const auto object = MakeRef<EngineObject>();
    const Value value = object;
    EXPECT_EQ(value.As<EngineObject*>(), object.Get());
    object->MarkDestroyed();
    EXPECT_EQ(value, Value());
    EXPECT_EQ(value.As<EngineObject*>(), nullptr);
}

TEST(Map, KeepsTheOrderOfInsertion) {
    Map map;
    for (const char* key : {"c", "a", "d", "b"}) map.Set(key, key);
    map.Set("c", 1);
    EXPECT_TRUE(map.Remove("a"));
    map.Set("a", 2);

    std::string walked;
    for (const auto& [key, value] : map.Entries()) walked += key.ToText() + map.Find(key)->ToText();
    EXPECT_EQ(walked, "c1ddbba2");
    EXPECT_EQ(map.Find(1), nullptr);
}

TEST(ValueTest, AMapKeepsItsPositionsThroughRemovals) {
    Map map;
    std::vector<int> keys;
    std::minstd_rand random;
    for (int next = 0; next < 3000; ++next) {
        const size_t position = random() % (keys.size() + 1);
        if (position == keys.size() || random() % 100 < (next < 1000 ? 70u : 40u)) {
            map.Set(keys.emplace_back(next), {});
        } else {
            ASSERT_TRUE(map.Remove(keys[position]));
            keys.erase(keys.begin() + position);
        }
        ASSERT_EQ(map.Count(), keys.size());
        if (position < keys.size()) ASSERT_EQ(map.At(position).first, Value(keys[position]));
    }
}

}  // namespace
}  // namespace engine
