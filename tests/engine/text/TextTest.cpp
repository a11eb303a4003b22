#include "engine/text/Text.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Text, CountsAndCutsInUtf16UnitsWithoutSplittingAPair) {
    constexpr std::string_view text = "aé😀中";
    EXPECT_EQ(Utf16Length(text), 5u);

    const struct {
        size_t start, count;
        std::string_view cut;
    } cases[] = {{0, 3, "aé"}, {0, 4, "aé😀"},         {3, 2, "中"}, {3, 1, ""},
                 {3, 0, ""},   {1, SIZE_MAX, "é😀中"}, {9, 1, ""}};
    for (const auto& [start, count, cut] : cases)
        EXPECT_EQ(Utf16Cut(text, start, count), cut) << start << ", " << count;
}

TEST(Text, DamageReadsAsTheReplacementCharacter) {
    EXPECT_EQ(FromUtf16(ToUtf16("aé😀中")), "aé😀中");
    EXPECT_EQ(ToValidUtf8("a\xFFz\xF0\x9F"), "a\uFFFDz\uFFFD");
    EXPECT_EQ(FromUtf16(std::u16string{0xDE00, 'a', 0xD83D}), "\uFFFDa\uFFFD");
    EXPECT_FALSE(IsValidUtf8("\xC0\xAF"));
}

TEST(Text, TrimsUnicodeWhiteSpace) {
    EXPECT_EQ(Trim("\u3000\t a à\u00A0\r\n"), "a à");
    EXPECT_EQ(Trim(" \u2003"), "");
    EXPECT_EQ(Trim("a \xA0"), "a \xA0");
}

TEST(Text, ChangesCaseOneToOne) {
    EXPECT_EQ(ToUpper("straße iıж"), "STRAßE IıЖ");
    EXPECT_EQ(ToLower("IİЖ"), "iİж");
    EXPECT_TRUE(EqualsIgnoringCase("Жx", "жX"));
    EXPECT_FALSE(EqualsIgnoringCase("Жx", "ж"));
}

}  // namespace
}  // namespace engine
