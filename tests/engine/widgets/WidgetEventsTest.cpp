#include "engine/widgets/WidgetEvents.h"

#include "engine/scene/World.h"
#include "engine/widgets/WidgetListener.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/controls/InputField.h"
#include "engine/widgets/controls/ProgressBar.h"
#include "engine/widgets/controls/Toggle.h"
#include "support/WidgetTest.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace engine {
namespace {

class WidgetEventsTest : public support::WidgetTest {
protected:
    void ListenToAll() {
        for (Widget* widget : ObjectAt("").AllBelow<Widget>()) {
            WidgetListener& listener = *WidgetListener::Get(widget->sceneObject);
            const auto note = [this](const char* what) {
                return [this, what](SceneObject* object) { heard += object->name + what; };
            };
            listener.onDown.Add(note(" down, ")).Keep();
            listener.onDragStart.Add(note(" drag, ")).Keep();
            listener.onDragEnd.Add(note(" drop, ")).Keep();
            listener.onUp.Add(note(" up, ")).Keep();
            listener.onClick.Add(note(" click")).Keep();
            listener.onDrag.Add([this](SceneObject*, Vector2 delta) { dragged += delta; }).Keep();
        }
    }

    std::string heard;
    Vector2 dragged;
};

TEST_F(WidgetEventsTest, ATapReachesWhatIsDrawnOnTopThroughNestedAndClippedPanels) {
    Show(R"(
        {"name": "back", "components": [{"type": "Widget", "width": 900, "height": 900, "depth": 50, "resizesCollider": true}]},
        {"name": "outer", "components": [{"type": "Panel", "depth": 1, "clipping": "SoftClip", "clipRegion": [0, 0, 400, 400]}],
         "children": [
            {"name": "inner", "position": [100, 0, 0], "components": [
                {"type": "Panel", "depth": 2, "clipping": "SoftClip", "clipRegion": [0, 0, 600, 100]}], "children": [
                {"name": "deep", "position": [-200, 0, 50], "components": [{"type": "Widget", "depth": 1, "resizesCollider": true}]},
                {"name": "wide", "components": [{"type": "Widget", "width": 800, "height": 300, "resizesCollider": true}]},
                {"name": "later", "components": [{"type": "Widget", "resizesCollider": true}]},
                {"name": "faded", "components": [{"type": "Widget", "alpha": 0, "resizesCollider": true}]}]},
            {"name": "middle", "components": [
                {"type": "Widget", "width": 600, "height": 200, "depth": 9, "resizesCollider": true}]}]})");
    ListenToAll();

    const std::tuple<float, float, std::string> cases[] = {{-100, 0, "deep"}, {0, 0, "wide"},   {100, 0, "later"},
                                                           {0, 75, "middle"}, {250, 0, "back"}, {0, 125, "back"}};
    for (const auto& [x, y, name] : cases) {
        player.Tap(Pixel(x, y));
        EXPECT_EQ(std::exchange(heard, ""), fmt::format("{0} down, {0} up, {0} click", name));
        EXPECT_EQ(WidgetEvents::Selected()->name, name);
    }
    player.Down(Pixel(0, 0), 0);
    player.Down(Pixel(500, 0), 1);
    EXPECT_TRUE(Input::IsOverUi(0));
    EXPECT_FALSE(Input::IsOverUi(1));
}

TEST_F(WidgetEventsTest, ATouchStaysWithWhatItPressedAndIsAClickOnlyIfItRests) {
    Show(R"({"name": "a", "components": [{"type": "Widget", "resizesCollider": true}]},
            {"name": "b", "position": [100, 0, 0], "components": [{"type": "Widget", "resizesCollider": true}]})");
    ListenToAll();

    player.Drag(Pixel(0, 0), Pixel(100, 20));
    EXPECT_EQ(std::exchange(heard, ""), "a down, a drag, a drop, a up, ");
    EXPECT_LT(Distance(dragged, {100, 20}), 0.01f);
    player.Drag(Pixel(0, 0), Pixel(20, 0));
    EXPECT_EQ(std::exchange(heard, ""), "a down, a up, a click");
    player.Drag(Pixel(40, 0), Pixel(60, 0));
    EXPECT_EQ(std::exchange(heard, ""), "a down, a up, ");

    player.Down(Pixel(0, 0));
    Input::FingerCancel(0);
    StepFrames(2);
    EXPECT_EQ(std::exchange(heard, ""), "a down, a up, ");

    Part<WidgetListener>("a").onDragStart.Add([](SceneObject* object) { World::DestroyNow(object); }).Keep();
    player.Drag(Pixel(0, 0), Pixel(100, 0));
    EXPECT_EQ(heard, "a down, a drag, ");
}

TEST_F(WidgetEventsTest, AButtonShowsItsStateAndRunsItsWiredCalls) {
    Show(R"({"name": "toggle", "components": [{"type": "Toggle"}]},
            {"name": "a", "components": [{"type": "SpriteWidget", "sprite": "up", "colour": "#FF0000"},
                {"type": "Button", "pressedSprite": "down", "calls": [["toggle", "OnClick"]]}]})");
    const auto& sprite = Part<SpriteWidget>("a");
    player.Down(Pixel(0, 0));
    StepSeconds(0.2f);
    EXPECT_EQ(sprite.SpriteName(), "down");
    EXPECT_EQ(sprite.colour, (Colour{0.8f, 0, 0}));
    player.Up();
    EXPECT_TRUE(Part<Toggle>("toggle").GetValue());

    player.Down(Pixel(0, 0));
    Part<Button>("a").SetInteractive(false);
    player.Up();
    StepSeconds(0.2f);
    EXPECT_EQ(sprite.colour, Part<Button>("a").disabledColour * Colour::Red());
    player.Tap(Pixel(0, 0));
    EXPECT_TRUE(Part<Toggle>("toggle").GetValue());
    Part<Button>("a").SetInteractive(true);
    StepSeconds(0.2f);
    EXPECT_EQ(sprite.SpriteName(), "up");
    EXPECT_EQ(sprite.colour, Colour::Red());
}

TEST_F(WidgetEventsTest, OfAGroupOfTogglesOneIsOn) {
    Show(
        R"({"name": "a", "components": [{"type": "Widget"}, {"type": "Toggle", "group": 1, "value": true, "mark": "mark"}]},
            {"name": "b", "position": [100, 0, 0], "components": [{"type": "Widget"}, {"type": "Toggle", "group": 1}]},
            {"name": "mark"})");
    for (const char* name : {"a", "b"}) {
        const auto note = [this] {
            heard += Toggle::current->sceneObject->name + (Toggle::current->GetValue() ? "+" : "-");
        };
        Part<Toggle>(name).onChange.Add(note).Keep();
    }
    player.Tap(Pixel(100, 0));
    player.Tap(Pixel(100, 0));
    EXPECT_EQ(heard, "a-b+");
    EXPECT_FALSE(ObjectAt("mark").ActiveSelf() || Toggle::current);
}

TEST_F(WidgetEventsTest, ASliderFollowsTheFingerInStepsAndNotifiesOnARealChangeOnly) {
    Show(R"({"name": "a", "components": [{"type": "Widget", "width": 400},
                {"type": "Slider", "foreground": "a", "thumb": "thumb", "steps": 5, "direction": "RightToLeft"}]},
            {"name": "thumb"})");
    std::vector<float> seen;
    Part<Slider>("a").onChange.Add([&] { seen.push_back(ProgressBar::current->GetValue()); }).Keep();
    player.Drag(Pixel(190, 0), Pixel(-20, 300), 20);

    EXPECT_THAT(seen, testing::ElementsAre(0, 0.25f, 0.5f));
    EXPECT_EQ(Part<Widget>("a").drawRegion, (Vector4{0.5f, 0, 1, 1}));
    EXPECT_EQ(ObjectAt("thumb").transform->LocalPosition().x, 0);
}

TEST_F(WidgetEventsTest, AnInputFieldTakesTypingWhileItIsSelected) {
    Show(R"({"name": "a", "components": [{"type": "Label", "text": "Name", "colour": "#808080"},
                                         {"type": "InputField", "label": "a", "characterLimit": 4}]})");
    auto& field = Part<InputField>("a");
    const auto& label = Part<Label>("a");
    field.onSubmit.Add([&] { heard += InputField::current->GetValue(); }).Keep();

    player.Type("no");
    player.Tap(Pixel(0, 0));
    EXPECT_EQ(label.Text(), "");
    player.Type("a😀😀");
    EXPECT_EQ(label.Text(), "a😀");
    player.Press(Key::Backspace);
    player.Press(Key::Return);
    EXPECT_EQ(heard, "a");
    EXPECT_FALSE(field.IsSelected());

    field.SetValue("");
    EXPECT_EQ(label.Text(), "Name");
    EXPECT_NE(label.colour, field.activeColour);

    field.characterLimit = 0;
    const std::tuple<CharacterRule, const char*, const char*> cases[] = {
        {CharacterRule::Integer, "-1-2.x", "-12"},
        {CharacterRule::Float, "1-.5.0", "1.50"},
        {CharacterRule::Username, "Ab_1", "ab1"},
        {CharacterRule::Name, "anN  o'Neil'", "Ann O'Neil"},
        {CharacterRule::Filename, "../a b:ä", "..a bä"}};
    for (const auto& [rule, typed, value] : cases) {
        field.validation = rule;
        field.SetValue(typed);
        EXPECT_EQ(field.GetValue(), value);
    }

    field.filter = [](const std::string&, int, int unit) { return unit == 0xD83D ? 0 : unit; };  // half of a pair
    field.SetValue("a😀b");
    EXPECT_EQ(field.GetValue(), "ab");

    int changes = 0;
    field.onChange.Add([&] { field.SetValue(std::string(++changes, 'x')); }).Keep();
    field.SetValue("c");
    EXPECT_EQ(field.GetValue(), "x") << "what its handler makes of it is no news to the handler";
}

TEST_F(WidgetEventsTest, KeysTouchesAndTextOfOneSlowFrameKeepTheirOrder) {
    Show(R"({"name": "a", "components": [{"type": "InputField"}, {"type": "KeyNavigation", "onDown": "b"}]},
            {"name": "b", "components": [{"type": "InputField"}, {"type": "KeyNavigation", "onUp": "a"}]})");
    auto &first = Part<InputField>("a"), &second = Part<InputField>("b");
    first.onSubmit.Add([&] { heard = first.GetValue(); }).Keep();
    first.SetSelected(true);

    for (const auto& [text, key] :
         {std::pair{"ax", Key::Backspace}, {"b", Key::Tab}, {"c", Key::UpArrow}, {"d", Key::Return}}) {
        Input::Type(text);
        Input::Press(key);
        Input::Release(key);
    }
    StepFrames(12);
    EXPECT_EQ(heard, "abd");
    EXPECT_EQ(second.GetValue(), "c");

    second.SetSelected(true);
    Input::Type("e");
    Input::FingerDown(0, Pixel(900, 900));  // which leaves the field
    StepFrames(2);
    EXPECT_EQ(second.GetValue(), "ce");
    EXPECT_FALSE(second.IsSelected());
}

}  // namespace
}  // namespace engine
