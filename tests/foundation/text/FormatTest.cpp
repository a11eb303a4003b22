#include "foundation/text/Format.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

namespace game {
namespace {

TEST(FormatNumber, Patterns) {
    const struct {
        Number number;
        const char* pattern;
        const char* text;
    } cases[] = {
        {INT64_MIN, "", "-9223372036854775808"},
        {0.1f, "", "0.1"},
        {1 / 3.0f, "", "0.3333333"},
        {0.1 + 0.2, "", "0.3"},
        {0.1 + 0.2, "R", "0.30000000000000004"},
        {1e7f, "", "1E+07"},
        {1200.0f, "", "1200"},
        {0.0001, "", "0.0001"},
        {-0.000015, "", "-1.5E-05"},
        {-0.0, "", "0"},
        {-INFINITY, "F2", "-Infinity"},
        {-7, "D3", "-007"},
        {0, "d0", "0"},
        {10, "x2", "0a"},
        {-1, "X", "FFFFFFFF"},
        {2.675f, "F2", "2.68"},
        {2.5, "F0", "3"},
        {-0.004, "F2", "0.00"},
        {0.005, "F", "0.01"},
        {0.0005, "F2", "0.00"},
        {999999.995, "N2", "1,000,000.00"},
        {-123456, "N0", "-123,456"},
        {0.125f, "P1", "12.5 %"},
        {1234.5, "E2", "1.23E+003"},
        {-5, "00", "-05"},
        {125, "00", "125"},
        {999.999f, "0.00", "1000.00"},
        {5, "0,0", "05"},
        {1234567, "0,0", "1,234,567"},
        {0, "##,###", ""},
        {1234, "##,###", "1,234"},
        {0.5, "#.##", ".5"},
        {12.0, "0.##", "12"},
        {12.5, ".00", "12.50"},
        {0.05, "0.0#", "0.05"},
        {0.256, "0.#%", "25.6%"},
        {1560, "0.0,K", "1560.0K"},
        {1560, "0,.0K", "1.6K"},
        {12345, "00-00", "123-45"},
        {7, "\\#0' of 10;'", "#7 of 10;"},
        {3, "+0;(0);nil", "+3"},
        {-3, "+0;(0);nil", "(3)"},
        {-0.2, "+0;(0);nil", "nil"},
    };
    for (const auto& [number, pattern, text] : cases) EXPECT_EQ(FormatNumber(number, pattern), text) << pattern;
    EXPECT_THROW(FormatNumber(1.5, "D2"), FormatError);
    EXPECT_THROW(FormatNumber(1, "Q"), FormatError);
}

TEST(Format, FillsPlaceholders) {
    EXPECT_EQ(Format("{1}{0}{1} {{{2:N2}}} {3}", "a", std::string("{0}"), 1234.5, true), "{0}a{0} {1,234.50} True");
    EXPECT_EQ(Format("[{0,4}|{0 , -4 }|{1,1:00}]", "语言", 7), "[  语言|语言  |07]");
    EXPECT_EQ(Format("{0:00} {1:yyyy-M-d HH:mm}", "5", DateTime(2024, 2, 9, 7, 5)), "5 2024-2-9 07:05");
    EXPECT_EQ(Format("%s %n"), "%s %n");
}

TEST(Format, RefusesBadFormats) {
    for (const char* format : {"{", "}", "{}", "{1}", "{-0}", "{ 0}", "{a}", "{0", "{0,}", "{0:{}", "{0,1000000}",
                               "{99999999999999999999999}"}) {
        EXPECT_THROW(Format(format, 1), FormatError) << format;
    }
}

// The sanitizers are the judge of this one.
TEST(Format, RandomPatternsFailOnlyWithFormatError) {
    constexpr std::string_view symbols = "{}0019#.,;%'\"\\-EGNXDyf \xE8";
    std::mt19937 random(1);
    for (int round = 0; round < 10'000; ++round) {
        std::string format = "{" + FormatNumber(round % 4) + ":";
        for (size_t count = random() % 7; count > 0; --count) format += symbols[random() % symbols.size()];
        try {
            Format(format + "}", INT64_MIN, -9.99e-300, 3e38f, DateTime());
        } catch (const FormatError&) {
        }
    }
}

}  // namespace
}  // namespace game
