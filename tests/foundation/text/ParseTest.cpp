#include "foundation/text/Parse.h"
#include "foundation/text/Split.h"

#include <gmock/gmock.h>

#include <map>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Parse, IntegersTakeBlanksAndOneSignButNothingElse) {
    EXPECT_EQ(Parse<int>(" \t+12\r\n"), 12);
    EXPECT_EQ(Parse<int>("-007 "), -7);
    for (const char* text :
         {"", " ", "-", "+-1", "--1", "- 1", "1.0", "1,000", "0x10", "1e3", "1 2", "99999999999999999999x"}) {
        EXPECT_THROW(Parse<int>(text), FormatError) << text;
        EXPECT_EQ(TryParse<int>(text), std::nullopt) << text;
    }
}

TEST(Parse, IntegersEndExactlyAtTheirRange) {
    EXPECT_EQ(Parse<int>(" -2147483648"), INT32_MIN);
    EXPECT_EQ(Parse<int64_t>(" -9223372036854775808"), INT64_MIN);
    EXPECT_EQ(Parse<uint64_t>("+18446744073709551615"), UINT64_MAX);
    EXPECT_EQ(Parse<uint8_t>("-0"), 0);
    for (const char* text : {"2147483648", "-2147483649", "4294967297", "18446744073709551615", "-18446744073709551615",
                             "99999999999999999999"}) {
        EXPECT_THROW(Parse<int>(text), std::overflow_error) << text;
    }
    EXPECT_THROW(Parse<int64_t>("9223372036854775808"), std::overflow_error);
    EXPECT_THROW(Parse<uint64_t>("-1"), std::overflow_error);
    EXPECT_THROW(Parse<uint8_t>("256"), std::overflow_error);
}

TEST(Parse, Floats) {
    const std::pair<const char*, float> cases[] = {{"0.1", 0.1f},        {" +.5 ", 0.5f},  {"-5.", -5},
                                                   {"1,234.5", 1234.5f}, {"25E-2", 0.25f}, {"1e-60", 0},
                                                   {"1e-99999999999", 0}};
    for (const auto& [text, value] : cases) EXPECT_EQ(Parse<float>(text), value) << text;
    for (const char* text : {"", ".", "-", "+-1", "1e", ",1", "1.2,3", "1.5f", "nan", "inf", "0x1p3"}) {
        EXPECT_THROW(Parse<float>(text), FormatError) << text;
    }
    EXPECT_THROW(Parse<float>("1e39"), std::overflow_error);
    EXPECT_THROW(Parse<double>("-0.001e400"), std::overflow_error);
}

TEST(Parse, TruthValuesAreWordsOnly) {
    EXPECT_EQ(TryParse<bool>(" TRUE "), true);
    EXPECT_EQ(TryParse<bool>("False"), false);
    EXPECT_EQ(TryParse<bool>("1"), std::nullopt);
}

TEST(Split, KeepsEmptyPartsButFindsNoneInTheEmptyText) {
    EXPECT_THAT(Split("", '|'), IsEmpty());
    EXPECT_THAT(Split(" abc", '|'), ElementsAre(" abc"));
    EXPECT_THAT(Split("|a||b|", '|'), ElementsAre("", "a", "", "b", ""));
    EXPECT_THAT(SplitAs<int>(" 1| -2 ", '|'), ElementsAre(1, -2));
    EXPECT_THROW(SplitAs<int>("1|2|", '|'), FormatError);
    EXPECT_THAT(SplitRows<int>("1:2||3", '|', ':'), ElementsAre(ElementsAre(1, 2), IsEmpty(), ElementsAre(3)));
}

TEST(Split, Pairs) {
    using Texts = std::map<std::string, int>;
    using Numbers = std::map<int, int>;
    EXPECT_EQ(ParsePairs<Texts>("\u3000a:1| b:2 ", '|', ':'), (Texts{{"a", 1}, {" b", 2}}));
    EXPECT_EQ(ParsePairs<Numbers>("x||5:7:x", '|', ':'), (Numbers{{5, 7}}));
    EXPECT_THAT(ParsePairs<Numbers>("   ", '|', ':'), IsEmpty());
    EXPECT_THROW(ParsePairs<Numbers>("5:", '|', ':'), FormatError);
    EXPECT_THROW(ParsePairs<Numbers>("1:2|1:3", '|', ':'), std::invalid_argument);
    EXPECT_EQ(ParsePairs<Numbers>("1:2|1:3", '|', ':', RepeatedKey::FirstWins).at(1), 2);
    EXPECT_EQ(ParsePairs<Numbers>("1:2|1:3", '|', ':', RepeatedKey::LastWins).at(1), 3);
}

}  // namespace
}  // namespace game
