/*
 * Checks how ConfigUtil fills placeholders in texts from a reflected value, and how it reads
 * single members with a wanted type. The fixture turns one Offer into a Value, and from there its
 * members are found by their described names. A placeholder that finds no usable value must leave
 * the text as it was, while a typed read may throw.
 */
#include "config/ConfigUtil.h"

#include "engine/core/types/TypeOf.h"
#include "foundation/text/Parse.h"

#include <gmock/gmock.h>

namespace game {
namespace {

struct Prize {
    int count = 0;
};
BOOST_DESCRIBE_STRUCT(Prize, (), (count))

struct Offer {
    std::string name = "Gold";
    double pi = 3.14159;
    float rate = 0.125f;
    std::vector<Prize> items = {{3}, {7}};
    std::optional<int> none;

    int level() const { return 4; }
    std::vector<Prize> made() const { return items; }
    int broken() const { throw std::runtime_error("no"); }
    int Spend() { return --_secret; }

private:
    int _secret = 1;
    BOOST_DESCRIBE_CLASS(Offer, (), (name, pi, rate, items, none, level, made, broken, Spend), (), (_secret))
};

class ConfigUtilTest : public testing::Test {
protected:
    const Value offer = engine::ToValue(Offer());
};

TEST_F(ConfigUtilTest, FillsPlaceholders) {
    // A bare F or P writes two decimals, P multiplies by 100 (0.125 becomes 12.5%), and an
    // unreadable format such as F2x leaves the plain number.
    const std::pair<const char*, const char*> cases[] = {
        {"plain {0} $ {$} {$name", "plain {0} $ {$} {$name"},
        {"{$name} {$level} {$name}", "Gold 4 Gold"},
        {"{$pi:F2} {$pi:f0} {$pi:F} {$pi:F1,8}", "3.14 3 3.14 3.1"},
        {"{$rate:P1} {$rate:%2} {$rate:p}", "12.5% 12.50% 12.50%"},
        {"{$pi:X3} {$pi:F2x} {$pi:F2,} {$name:}", "3.14159 3.14159 3.14159 Gold"},
        {"{$items[1].count} {$items[0].count:F1}", "7 3.0"},
    };
    for (const auto& [text, filled] : cases) EXPECT_EQ(ConfigUtil::Format(offer, text), filled);
    EXPECT_THROW(ConfigUtil::Format(offer, "{$name:F2}"), FormatError);
}

TEST_F(ConfigUtilTest, WhatHasNoValueStays) {
    // Among the reasons: Spend isn't const, items[2] is one past the two prizes, and made is a
    // method, whose answer can't be indexed here.
    for (const char* text : {"{$missing}", "{$none}", "{$broken}", "{$_secret}", "{$Spend}", "{$items[2].count}",
                             "{$items[99999999999].count}", "{$made[0].count}", "{$name[0].count}", "{$[0].count}"}) {
        EXPECT_EQ(ConfigUtil::Format(offer, text), text);
    }
    EXPECT_EQ(ConfigUtil::Format(Value(), "{$name}"), "{$name}");
}

TEST_F(ConfigUtilTest, TypedReadsWantThatVeryType) {
    EXPECT_EQ(ConfigUtil::GetFieldValue<int>(offer, "level"), 4);
    // A pointer can say "nothing" with null; an int can't, so the next read throws.
    EXPECT_EQ(ConfigUtil::GetFieldValue<Object*>(offer, "missing"), nullptr);
    EXPECT_THROW(ConfigUtil::GetFieldValue<int>(offer, "missing"), engine::ValueError);
    EXPECT_THROW(ConfigUtil::GetFieldValue<int>(offer, "pi"), engine::ValueError);
}

TEST(ConfigUtil, WritesAnyReasonableNumberOfDecimals) {
    // 1.5 has one decimal already, so 399 zeros make up the 400.
    EXPECT_EQ(ConfigUtil::GetFormatValue("1.5", "F400"), "1.5" + std::string(399, '0'));
    EXPECT_EQ(ConfigUtil::GetFormatValue("1.5", "P2147483647"), "1.5");
}

}  // namespace
}  // namespace game
