#include "foundation/geometry/ColorUtil.h"
#include "foundation/geometry/RectExtensions.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(RectExtensions, SubsetMeansTheOtherLiesInside) {
    using enum RectExtensions::IntersectsResult;
    const engine::Rect rect{0, 0, 10, 10};
    const std::pair<engine::Rect, RectExtensions::IntersectsResult> cases[] = {{{2, 2, 3, 3}, Subset},
                                                                               {rect, Subset},
                                                                               {{-5, -5, 3, 3}, Null},
                                                                               {{10, 0, 5, 5}, Intersection},
                                                                               {{-1, -1, 20, 20}, Intersection}};
    for (const auto& [other, result] : cases) EXPECT_EQ(RectExtensions::Intersect(rect, other), result) << other.x;
    EXPECT_EQ(RectExtensions::Intersect(rect, QuadtreeBounds()), Null);
}

TEST(ColorUtil, MakesColoursAndTheirCodes) {
    const std::pair<Colour, const char*> cases[] = {
        {ColorUtil::CreateColor(0x7F66CCFF, 1), "66ccffff"}, {ColorUtil::CreateColor(257, 0, 0, 0.5f), "0100007f"},
        {ColorUtil::CreateColor("#f008"), "ff000088"},       {ColorUtil::CreateColor("Navy"), "000080ff"},
        {ColorUtil::CreateColor("nope"), "ffffffff"},        {ColorUtil::PureTransBlack, "00000000"}};
    for (const auto& [colour, code] : cases) EXPECT_EQ(ColorExtensions::ToKitCode(colour), code);
}

TEST(ColorUtil, ReplacesTheFirstCodeEverywhere) {
    EXPECT_EQ(ColorExtensions::ChangeBBcode("[u][ff0000]a[0000ff]b[ff0000]", "[X]"), "[u][X]a[0000ff]b[X]");
    EXPECT_EQ(ColorExtensions::ChangeBBcode("[[12,4,6]", "X"), "[X");
    EXPECT_EQ(ColorExtensions::ChangeBBcode("[ff0000ff][ff0000", "X"), "[ff0000ff][ff0000");
}

}  // namespace
}  // namespace game
