#include "config/time/TimeUtil.h"
#include "ui/widgets/ArtStandardUtil.h"
#include "ui/widgets/ControlTest.h"
#include "ui/widgets/GreyLook.h"
#include "ui/widgets/labels/LabelKeys.h"
#include "ui/widgets/labels/PropertyLabels.h"
#include "ui/widgets/labels/TextFitting.h"

namespace game {
namespace {

using engine::Label;

class BufferLabelTest : public ControlTest {
protected:
    UIStringBuilderNoWrapLabel& ShowLabel() {
        Show(R"({"name": "l", "components": [{"type": "UIStringBuilderNoWrapLabel", "fontSize": 20}]})");
        return Part<UIStringBuilderNoWrapLabel>("l");
    }

    UIStringBuilderNoWrapLabel& label = ShowLabel();
};

TEST_F(BufferLabelTest, NumbersArePaddedAndLoseTheirSign) {
    const std::tuple<int64_t, int, const char*> cases[] = {{7, 2, "07"},
                                                           {-7, 0, "7"},
                                                           {0, 0, "0"},
                                                           {0, 3, "000"},
                                                           {123, 2, "123"},
                                                           {5, -1, "5"},
                                                           {INT32_MIN, 0, "2147483648"},
                                                           {INT64_MIN, 0, "9223372036854775808"}};
    for (const auto& [number, width, text] : cases) EXPECT_EQ(label.SetIntNumber(number, width).printedText(), text);
}

TEST_F(BufferLabelTest, EditsShowWhenAppliedAndAreNeitherWrappedNorShrunk) {
    label.SetString("far too long for its width").AppendChar(u'城');
    Step();
    EXPECT_EQ(label.PrintedSize(), Vector2());
    label.ApplyTextChange();
    EXPECT_EQ(label.PrintedSize(), Vector2(280, 20));
    label.Clear(true);
    EXPECT_EQ(label.PrintedSize(), Vector2());
}

TEST_F(BufferLabelTest, WhatDoesNotFitChangesNothing) {
    for (int i = 0; i < 49; ++i) label.AppendChar(u'城');
    const std::string before(label.printedText());
    EXPECT_THROW(label.AppendString("😀"), std::out_of_range);
    EXPECT_THROW(label.AppendIntNumber(10), std::out_of_range);
    EXPECT_THROW(label.SetIntNumber(1, 51), std::out_of_range);
    EXPECT_THROW(label.SetString(std::string(51, 'a')), std::out_of_range);
    EXPECT_EQ(label.printedText(), before);
    EXPECT_EQ(label.AppendChar(u'堡').printedText(), before + "堡");
}

TEST_F(BufferLabelTest, FindsWordsLinksAndCaretPlaces) {
    label.SetString("go [url=a*b]here[/url], now or never").ApplyTextChange();
    EXPECT_EQ(label.GetWordAtCharacterIndex(13), "here");
    EXPECT_EQ(label.GetWordAtCharacterIndex(2), "");
    for (const int index : {3, 13, 16}) EXPECT_EQ(label.GetUrlAtCharacterIndex(index), "a*b");
    for (const int index : {-1, 1, 24, 99}) EXPECT_EQ(label.GetUrlAtCharacterIndex(index), "");

    label.SetString("abc\ndef").ApplyTextChange();
    using enum engine::Key;
    for (const auto& [from, key, to] :
         {std::tuple(1, DownArrow, 5), {5, UpArrow, 1}, {5, DownArrow, 7}, {6, Home, 4}, {2, Tab, 2}})
        EXPECT_EQ(label.GetCharacterIndex(from, key), to) << from << engine::EnumName(key);
}

TEST_F(BufferLabelTest, TakesDurations) {
    using enum TimeUtil::TimeStyle;
    const std::tuple<int64_t, TimeUtil::TimeStyle, const char*> cases[] = {{3'723'000, DDHHMMSS, "01:02:03"},
                                                                           {500, DDHHMMSS, "00:00:00"},
                                                                           {90'061'000, DDHHMMSS, "keyItemcontent089"},
                                                                           {90'000'000, HHMMSS, "25:00:00"},
                                                                           {90'000'000, DDHHMM, "keyItemcontent090"},
                                                                           {3'723'000, DDHHMM, "01:02"},
                                                                           {3'723'000, MMSS, "62:03"},
                                                                           {-5, SS, "00"},
                                                                           {5'123, YYYYMMDD, "05.0123"},
                                                                           {INT64_MAX, HHMM, "public107"}};
    for (const auto& [milliseconds, style, text] : cases) {
        TimeUtil::ParseMillisecondToStringBuilderLabel(label.SetChar('>'), milliseconds, style);
        EXPECT_EQ(label.printedText(), std::string(">") + text);
        EXPECT_EQ(label.PrintedSize().x, 10 * label.printedText().size());
    }
}

using LabelsTest = ControlTest;

TEST_F(LabelsTest, ARowIsCentredAndItsLabelShrinksAtTheLimit) {
    Show(R"({"name": "row", "components": [{"type": "LabelSpriteCentering", "labelMaxWidth": 100}], "children": [
        {"name": "icon", "components": [{"type": "SpriteWidget", "width": 40, "height": 40}]},
        {"name": "text", "components": [{"type": "Label", "text": "sixsix", "fontSize": 20, "pivot": "Left"}]}]})");
    auto& row = Part<LabelSpriteCentering>("row");
    row.Execute();
    EXPECT_EQ(ObjectAt("row/icon").transform->LocalPosition(), Vector3(-30, 0, 0));
    EXPECT_EQ(ObjectAt("row/text").transform->LocalPosition(), Vector3(-10, 0, 0));

    row.label->SetText("twenty letters in it");
    row.Execute();
    EXPECT_EQ(row.label->width, 100);
    EXPECT_EQ(row.label->FinalFontSize(), 10);
    EXPECT_EQ(ObjectAt("row/icon").transform->LocalPosition(), Vector3(-50, 0, 0));
}

TEST_F(LabelsTest, AFrameFollowsItsTextInsideTheCall) {
    Show(R"({"name": "text", "components": [{"type": "Label", "fontSize": 20, "overflow": "ResizeFreely"},
                {"type": "UpdateAnchorsWhenTextChange", "label": "text", "bgs": ["frame"]}]},
            {"name": "frame", "components": [{"type": "Widget", "anchors": {"target": "text", "inset": -5}}]})");
    Part<UpdateAnchorsWhenTextChange>("text").set_text("four");
    EXPECT_EQ(Part<engine::Widget>("frame").width, 50);
}

TEST_F(LabelsTest, GreyLeavesShadowsAndGoesBackToTheTemplatesColours) {
    Show(R"({"name": "shadow", "components": [{"type": "Label", "effect": "Shadow", "effectColour": "#0000FF"}]},
            {"name": "outline", "components": [{"type": "Label", "effect": "Outline8"}]},
            {"name": "icon", "components": [{"type": "SpriteWidget"}, {"type": "EasyGray", "allNodes": [{"sprite": "icon"},
                {"label": "shadow", "originColor": "#FF0000"}, {"label": "outline", "originEffectColor": "#00FF00"}]}]})");
    Part<EasyGray>("icon").set_Gray(true);
    EXPECT_EQ(Part<Label>("shadow").colour, Colour(0.299f, 0.299f, 0.299f));
    EXPECT_EQ(Part<Label>("shadow").effectColour, Colour::Blue());
    EXPECT_EQ(Part<Label>("outline").effectColour, Colour(0.587f, 0.587f, 0.587f));
    EXPECT_TRUE(Part<engine::SpriteWidget>("icon").IsDisabled());
    Part<EasyGray>("icon").set_Gray(false);
    EXPECT_EQ(Part<Label>("shadow").colour, Colour::Red());
    EXPECT_FALSE(Part<engine::SpriteWidget>("icon").IsDisabled());
}

TEST_F(LabelsTest, OnlyLabelsWithAKeyAreFilled) {
    Show(R"({"name": "a", "components": [{"type": "Label"}, {"type": "SelectLanguageComponent", "language": "韩语"},
                {"type": "LabelKeySetter", "labels": ["a", "b", "c"], "keys": ["first", ""]}]},
            {"name": "b", "components": [{"type": "Label", "text": "own"}]},
            {"name": "c", "components": [{"type": "Label"}, {"type": "LabelLanguage", "LanguageListID": "third"}]},
            {"name": "d", "components": [{"type": "Label"},
                {"type": "GuideLanguageLabels", "labels": [{"label": "d", "key": "4"}, {"label": "b"}, {"key": "5"}]}]})");
    std::string texts;
    for (const char* name : {"a", "b", "c", "d"}) texts += Part<Label>(name).Text();
    EXPECT_EQ(texts, "firstownthird4");
    EXPECT_EQ(Part<SelectLanguageComponent>("a").LanguageKey(), "kr");
}

TEST_F(LabelsTest, AnUnknownButtonColourChangesNothing) {
    Show(R"({"name": "b", "components": [{"type": "SpriteWidget"}]})");
    auto& sprite = Part<engine::SpriteWidget>("b");
    for (const int colour : {2, 4, -1}) ArtStandardUtil::FormatButtonLabelSprite(colour, nullptr, &sprite);
    EXPECT_EQ(sprite.SpriteName(), "Btn_bule_big");
}

TEST_F(LabelsTest, APropertyIsWrittenWithoutThePartsThatMayBeMissing) {
    Show(
        R"({"name": "icon", "components": [{"type": "SpriteWidget"}, {"type": "PropertyProgressLabel", "valueLbl": "value"},
                {"type": "IconPropertyLabel", "icon": "icon", "nameLbl": "name", "valueLbl": "value"},
                {"type": "Property2ValLabel", "nameLbl": "name", "valueLbl1": "value"}]},
            {"name": "name", "components": [{"type": "Label"}]}, {"name": "value", "components": [{"type": "Label"}]})");
    const auto shown = [&] {
        return Part<engine::SpriteWidget>("icon").SpriteName() + Part<Label>("name").Text() +
               Part<Label>("value").Text();
    };
    Part<IconPropertyLabel>("icon").SetContent("a", "b", "c", "d");
    EXPECT_EQ(shown(), "abc");
    Part<PropertyProgressLabel>("icon").SetContent("e", "f");
    EXPECT_EQ(shown(), "abf");
    EXPECT_ANY_THROW(Part<Property2ValLabel>("icon").SetContent("g", "h", "i"));
}

TEST_F(LabelsTest, APlayersCardIsAsWideAsItsLongerText) {
    Show(
        R"({"name": "name", "components": [{"type": "CanvasText"}]}, {"name": "tag", "components": [{"type": "CanvasText"}]},
            {"name": "card", "components": [{"type": "RectTransform"}, {"type": "PvpPlayerInfoAutoSize", "namePanel": "card",
                "nameText": "name", "allianceNameText": "tag", "nameLength": 5, "allianceLength": 8}]})");
    Part<PvpPlayerInfoAutoSize>("card").ReSize();
    for (const auto& [name, width] : {std::pair{"name", 96.0f}, {"tag", 96.0f}, {"card", 106.0f}}) {
        EXPECT_EQ(Part<engine::RectTransform>(name).SizeDelta(), Vector2(width, 100)) << name;
    }
}

}  // namespace
}  // namespace game
