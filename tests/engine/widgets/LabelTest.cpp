#include "engine/widgets/Label.h"

#include "engine/widgets/text/Markup.h"
#include "support/WidgetTest.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace engine {
namespace {

class LabelTest : public support::WidgetTest {
protected:
    // A character is 10 wide, a line 20 high, and the top left corner is the origin.
    Label& ShowLabel(std::string_view settings) {
        Show(fmt::format(R"({{"name": "a", "components": [{{"type": "SymbolSource"}},
            {{"type": "Label", "fontSize": 20, "pivot": "TopLeft", "symbols": "a", {}}}]}})",
                         settings));
        Part<SymbolSource>("a").atlas = faces;
        faces->texture = Texture2D::White();
        faces->entries = {{"#001", 0, 0, 1, 1}};
        return Part<Label>("a");
    }

    Ref<Atlas> faces = MakeRef<Atlas>();
};

TEST_F(LabelTest, GivesWayAsItsOverflowSaysInsideSetText) {
    const struct {
        const char *settings, *text, *processed;
        Vector2Int size;
        int fontSize = 20;
    } cases[] = {
        {R"("overflow": "ResizeFreely")", "ab\n[FF0000]c你好[-]", "ab\n[FF0000]c你好[-]", {50, 40}},
        {R"("overflow": "ResizeFreely", "overflowWidth": 55)", "one two", "one\ntwo", {30, 40}},
        {R"("overflow": "ResizeFreely", "markup": false)", "[b]", "[b]", {30, 20}},
        {R"("overflow": "ResizeFreely")", "a[#001][#002]", "a[#001][#002]", {90, 20}},
        {R"("overflow": "ResizeFreely")", "", "", {2, 20}},
        {R"("overflow": "ResizeHeight", "width": 70)", "one two  [u]three[/u]", "one two\n[u]three[/u]", {70, 40}},
        {R"("overflow": "ResizeHeight", "width": 40, "spacing": [0, 5])", "abcdef你好", "abcd\nef你\n好", {40, 70}},
        {R"("overflow": "ResizeHeight", "width": 2)", "ab\n", "a\nb\n", {2, 60}},
        {R"("overflow": "ClampContent", "height": 45, "width": 30)", "aa bb cc", "aa\nbb", {30, 45}},
        {R"("overflow": "ClampContent", "maxLines": 1, "ellipsis": true)", "one twothree", "one two...", {100, 100}},
        {R"("height": 20)", "twenty letters stand", "twenty letters stand", {100, 20}, 10},
        {R"("width": 50)", "unbreakable", "unbreakable", {50, 100}, 9},
    };
    for (const auto& [settings, text, processed, size, fontSize] : cases) {
        Label& label = ShowLabel(settings);
        label.SetText(text);
        EXPECT_EQ((Vector2Int{label.width, label.height}), size) << text;
        EXPECT_EQ(label.ProcessedText(), processed);
        EXPECT_EQ(label.FinalFontSize(), fontSize) << text;
    }
}

TEST_F(LabelTest, FindsCharactersAndLinksUnderAPoint) {
    Label& label = ShowLabel(R"("text": "😀 [url=to*1]here[/url]\nx")");
    const auto at = [&](float x, float y) { return label.transform->ToWorld({x, y}); };
    EXPECT_EQ(label.CharacterAt(at(25, -10), true), 2);
    EXPECT_EQ(label.CharacterAt(at(38, -10), true), 13);
    EXPECT_EQ(label.CharacterAt(at(38, -10), false), 14);
    EXPECT_EQ(label.CharacterAt(at(90, -30), true), -1);
    EXPECT_EQ(label.CharacterAt(at(90, -90), false), 25);
    EXPECT_EQ(label.LinkAt(at(65, -10)), "to*1");
    EXPECT_EQ(label.LinkAt(at(22, -10)) + label.LinkAt(at(75, -10)) + label.LinkAt(at(5, -30)), "");
    EXPECT_THAT(label.RangeRects(25, 14), testing::ElementsAre(Rect{40, -20, 30, 20}, Rect{0, -40, 10, 20}));
    EXPECT_EQ(CharactersToCut("0123456789abc", label.Style()), 3);
}

TEST_F(LabelTest, DrawsColoursAndSymbolsInOneRunAndALinkWhereItIsFound) {
    Label& label = ShowLabel(R"("colour": "#0000FF", "alpha": 0.5, "text": "[FFFFFF]a[FF0000][u]b[-][#001]c[url=x]d")");
    Step();
    const Batch& call = *label.GetDrawCall();
    ASSERT_EQ(call.glyphs.size(), 5);
    EXPECT_EQ(call.glyphs[0].colour, (Colour32{0, 0, 255, 128}));
    EXPECT_EQ(call.glyphs[1].colour, (Colour32{255, 0, 0, 128}));
    EXPECT_EQ(call.glyphs[2].colour, (Colour32{255, 255, 255, 128}));
    EXPECT_TRUE(call.glyphs[2].picture.width > 0 && call.texture == faces->texture);
    EXPECT_TRUE(call.glyphs[3].colour == call.glyphs[0].colour && call.glyphs[3].underlined);

    ASSERT_EQ(call.runs.size(), 2);
    const TextRun& link = call.runs[1];
    const auto linkAt = [&](float x) { return label.LinkAt(label.transform->ToWorld(link.origin + Vector3{x, 10})); };
    EXPECT_EQ(linkAt(-1) + linkAt(1) + linkAt(link.width - 1) + linkAt(link.width + 1), "xx");
}

TEST_F(LabelTest, ABitmapFontBringsItsAdvancesAndPictures) {
    Label& label = ShowLabel(R"("overflow": "ResizeFreely")");
    faces->entries = {{"1", 0, 0, 1, 4}, {"万", 0, 0, 2, 1}};
    label.bitmapFont = faces;
    label.SetText("1万?");
    EXPECT_EQ(label.PrintedSize(), (Vector2{5 + 40 + 10, 20}));

    Step();
    const Batch& call = *label.GetDrawCall();
    ASSERT_EQ(call.glyphs.size(), 3);
    EXPECT_EQ(call.texture, faces->texture);
    EXPECT_TRUE(call.glyphs[1].picture.width > 0 && call.glyphs[2].picture.width == 0);
}

TEST_F(LabelTest, JustifiesAllButTheLastLineOfAParagraph) {
    const Label& label = ShowLabel(R"("alignment": "Justified", "width": 60, "text": "a b cdef\ng h ijkl")");
    Step();
    std::vector<bool> spread;
    for (const TextRun& run : label.GetDrawCall()->runs) spread.push_back(run.spreads);
    EXPECT_THAT(spread, testing::ElementsAre(true, false, true, false));
}

TEST(MarkupTest, StrippingLeavesNoTagBehind) {
    const std::pair<const char*, const char*> cases[] = {
        {"[url=a][u][00519d]1:2[-][/u][/url]", "1:2"},
        {"[TAG] [#003] [12345] [", "[TAG] [#003] [12345] ["},
        {"[FF[b]0000]red[[[-]-]-]", "red"},
    };
    for (const auto& [text, plain] : cases) EXPECT_EQ(StripMarkup(text), plain);
}

}  // namespace
}  // namespace engine
