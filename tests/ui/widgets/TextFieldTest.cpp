#include "engine/device/AndroidTable.h"
#include "engine/device/Application.h"
#include "engine/device/Prefs.h"
#include "engine/scene/World.h"
#include "engine/widgets/WidgetEvents.h"
#include "platform/android/AndroidKeyboard.h"
#include "ui/widgets/ControlTest.h"
#include "ui/widgets/input/NumberInputs.h"
#include "ui/widgets/input/ValidatingInputs.h"
#include "ui/widgets/labels/LabelKeys.h"

namespace game {
namespace {

using engine::Key;
using engine::Label;
using testing::ElementsAre;
using testing::IsEmpty;

class TextFieldTest : public ControlTest {
protected:
    // At the middle of the screen, with room for ten letters.
    GorseUIInput& ShowField(std::string_view settings = "") {
        Show(R"({"name": "field", "components": [
            {"type": "Label", "text": "Name", "colour": "#808080", "width": 100, "height": 20, "fontSize": 20,
             "maxLines": 1, "overflow": "ClampContent", "alignment": "Left"},
            {"type": "GorseUIInput", "label": "field")" +
             std::string(settings) + "}]}");
        GorseUIInput& field = Part<GorseUIInput>("field");
        field.onChange.Add([this] { heard.push_back(GorseUIInput::current->value()); }).Keep();
        field.onSubmit.Add([this] { heard.push_back("submit " + GorseUIInput::current->value()); }).Keep();
        return field;
    }
    void BeginEditing() {
        player.Tap(Pixel(0, 0));
        Step();
    }
    const std::string& Shown() const { return Part<Label>("field").Text(); }
    static AndroidKeyboard& Keyboard() { return AndroidKeyboard::instance(); }

    std::vector<std::string> heard;
};

TEST_F(TextFieldTest, GoesFromOpeningTheKeyboardToSubmit) {
    GorseUIInput& field = ShowField(R"(, "mValue": "Sir", "validation": "Name", "characterLimit": 9)");
    player.Down(Pixel(0, 0));
    EXPECT_FALSE(Keyboard().IsOpen());
    player.Up();
    EXPECT_TRUE(Keyboard().IsOpen());
    EXPECT_EQ(Keyboard().Text(), "");
    Step();
    EXPECT_EQ(Keyboard().Text(), "Sir");
    EXPECT_EQ(std::pair(field.selectionStart(), field.cursorPosition()), std::pair(0, 3));

    player.Type("7");
    EXPECT_EQ(Keyboard().Text(), "Sir") << "what is refused leaves the keyboard too";
    player.Type("  lanCelot");
    EXPECT_EQ(Keyboard().Text(), "Sir Lance");
    player.Press(Key::Backspace);
    player.Press(Key::Return);
    EXPECT_THAT(heard, ElementsAre("Sir Lance", "Sir Lanc", "submit Sir Lanc"));
    EXPECT_FALSE(field.isSelected());
    EXPECT_FALSE(Keyboard().IsOpen());
    EXPECT_EQ(Shown(), "Sir Lanc");
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(TextFieldTest, WhatIsTypedInTheLastFrameIsSubmitted) {
    ShowField();
    BeginEditing();
    engine::Input::Type("quick");
    player.Press(Key::Return);
    EXPECT_THAT(heard, ElementsAre("quick", "submit quick"));
}

TEST_F(TextFieldTest, AHandlerThatThrowsGetsTheSubmitOnce) {
    GorseUIInput& field = ShowField();
    field.onSubmit.Add([] { throw std::runtime_error("broken"); }).Keep();
    BeginEditing();
    player.Press(Key::Return);
    StepFrames(3);
    EXPECT_THAT(heard, ElementsAre("submit "));
    EXPECT_FALSE(field.isSelected());
    EXPECT_THAT(log.Lines(), ElementsAre(testing::HasSubstr("broken")));
}

TEST_F(TextFieldTest, EveryOtherEndClosesTheKeyboardWithoutASubmit) {
    GorseUIInput& field = ShowField();
    const auto cancelOnPhone = [&] {
        engine::WidgetEvents::ForLayer(field.sceneObject->layer)->cancelKeys = {};  // the field hears only of the end
        player.Press(Key::Escape);
    };
    const std::function<void()> ends[] = {[&] { player.Press(Key::Escape); }, cancelOnPhone,
                                          [&] { player.Tap(Pixel(0, 500)); }, [&] { field.RemoveFocus(); },
                                          [&] { field.sceneObject->SetActive(false); }};
    for (const auto& end : ends) {
        BeginEditing();
        EXPECT_EQ(Shown(), "");
        ASSERT_TRUE(Keyboard().IsOpen());
        end();
        EXPECT_FALSE(Keyboard().IsOpen());
        EXPECT_FALSE(field.isSelected());
        EXPECT_EQ(Shown(), "Name");
        EXPECT_EQ(field.label->colour, field.defaultColor());
    }
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(TextFieldTest, WaitsForAKeyboardThatIsSlowToOpen) {
    GorseUIInput& field = ShowField();
    engine::Android::Table().Answer(AndroidKeyboard::className, "isOpen", false);
    BeginEditing();
    StepFrames(5);
    EXPECT_TRUE(field.isSelected());
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(TextFieldTest, NeverKeepsHalfAPair) {
    engine::Application::platform = engine::Platform::Other;
    GorseUIInput& field = ShowField(R"(, "characterLimit": 4, "selectAllTextOnFocus": false)");
    field.set_value("a😀😀");
    EXPECT_EQ(field.value(), "a😀");
    BeginEditing();
    player.Type("😁");
    EXPECT_EQ(field.value(), "a😀");
    player.Press(Key::Backspace);
    EXPECT_EQ(field.value(), "a");
}

TEST_F(TextFieldTest, WithoutAPhoneItEditsAtItsCaret) {
    engine::Application::platform = engine::Platform::Other;
    GorseUIInput& field = ShowField(R"(, "mValue": "old")");
    BeginEditing();
    EXPECT_EQ(field.GetSelection(), "old");
    player.Type("abcdef");
    EXPECT_EQ(field.value(), "abcdef");

    player.Tap(Pixel(-30, 0));
    player.Type("-");
    EXPECT_EQ(field.value(), "ab-cdef");
    EXPECT_TRUE(field.caret()->Enabled());
    StepSeconds(0.6f);
    EXPECT_FALSE(field.caret()->Enabled());

    field.set_value("0123456789abc");
    EXPECT_EQ(Shown(), "3456789abc") << "the caret stays in view";
    field.set_cursorPosition(1);
    EXPECT_EQ(Shown(), "123456789abc");
    player.Press(Key::Return);
    EXPECT_EQ(heard.back(), "submit 0123456789abc");
}

TEST_F(TextFieldTest, ATextOfAKeyIsTheDefaultAndCoversNothingTyped) {
    for (const std::string kind : {"InputField", "GorseUIInput"}) {
        SCOPED_TRACE(kind);
        Show(R"({"name": "field", "components": [{"type": "SpriteWidget"}, {"type": ")" + kind +
             R"(", "label": "field/text"}], "children": [{"name": "text", "components": [
                {"type": "Label"}, {"type": "LabelLanguage", "LanguageListID": "hint"}]}]})");
        const auto& label = Part<Label>("field/text");
        EXPECT_EQ(label.Text(), "hint");
        BeginEditing();
        EXPECT_EQ(label.Text(), "");
        player.Press(Key::Return);
        EXPECT_EQ(label.Text(), "hint");

        BeginEditing();
        player.Type("Gawain");
        player.Press(Key::Return);
        Part<LabelLanguage>("field/text").UpdateText();
        EXPECT_EQ(label.Text(), "Gawain");
    }
}

TEST_F(TextFieldTest, SavesItsValueUnlessItIsAPassword) {
    engine::Prefs::Set("name", std::string("Kay"));
    GorseUIInput& name = ShowField(R"(, "mValue": "unused", "savedAs": "name")");
    EXPECT_EQ(name.value(), "Kay");
    name.set_value("Bors");
    EXPECT_EQ(engine::Prefs::GetText("name"), "Bors");
    name.set_value("");
    EXPECT_FALSE(engine::Prefs::Has("name"));

    engine::Prefs::Set("secret", std::string("planted"));
    GorseUIInput& password = ShowField(R"(, "savedAs": "secret", "inputType": "Password")");
    EXPECT_EQ(password.value(), "");
    password.set_value("hunter2");
    password.Submit();
    EXPECT_EQ(Shown(), "*******");
    EXPECT_EQ(engine::Prefs::GetText("secret"), "planted");
}

TEST_F(TextFieldTest, TabMovesOnByOneField) {
    const auto field = [](std::string name, int y, std::string next) {
        return R"({"name": ")" + name + R"(", "position": [0, )" + std::to_string(y) + R"(, 0], "components": [
            {"type": "Label"}, {"type": "GorseUIInput", "label": ")" +
               name + R"(", "selectOnTab": ")" + next + "\"}]}";
    };
    Show(field("a", 0, "b") + "," + field("b", 200, "c") + "," + field("c", 400, "a"));
    BeginEditing();
    player.Press(Key::Tab);
    StepFrames(2);
    player.Type("x");
    EXPECT_EQ(Part<GorseUIInput>("b").value(), "x");
}

class ValidatedFieldTest : public TextFieldTest {
protected:
    ValidatingInput& ShowValidated(std::string field, std::string component, std::string type) {
        Show(R"({"name": "field", "components": [{"type": "Label"}, {"type": ")" + field + R"(", "label": "field"}]},
                {"name": "other", "position": [0, 300, 0], "components": [{"type": "InputField"}]},
                {"name": "frame", "active": false, "components": [{"type": "SpriteWidget"}]},
                {"name": "tip", "components": [{"type": "Label"}, {"type": ")" +
             component + R"(", "type_": ")" + type +
             R"(", "input": "field", "correctSprite": "frame", "errorLabel": "tip"}]})");
        ValidatingInput& input = Part<ValidatingInput>("tip");
        input.onValidResult
            .Add([this](std::string_view text, bool valid, std::string_view error) {
                heard.push_back(std::string(text) + (valid ? " ok" : " ") + std::string(error));
            })
            .Keep();
        input.onSubmit.Add([this] { heard.push_back("submit"); }).Keep();
        return input;
    }
};

TEST_F(ValidatedFieldTest, BothKindsOfFieldShowTheVerdict) {
    const auto validator = MakeRef<PlayerNameInputValidator>();
    ValidationInputComponent::RegisterValidator(*validator);
    ValidationGorseInputComponent::RegisterValidator(*validator);
    for (const auto& [field, component] : {std::pair("InputField", "ValidationInputComponent"),
                                           std::pair("GorseUIInput", "ValidationGorseInputComponent")}) {
        SCOPED_TRACE(field);
        heard.clear();
        ValidatingInput& input = ShowValidated(field, component, "PlayerName");
        BeginEditing();
        player.Type("  Ga");
        EXPECT_EQ(input.errorLabel->Text(), "public567");
        EXPECT_EQ(input.errorLabel->colour, Colour::Red());
        EXPECT_EQ(input.correctSprite->SpriteName(), "Ui_games_frame_QRV_003");
        EXPECT_TRUE(ObjectAt("frame").ActiveSelf());

        player.Type("wain of Orkney");
        EXPECT_EQ(input.errorLabel->Text(), "public370");
        EXPECT_EQ(input.correctSprite->SpriteName(), "Ui_common_frame_QRV_052");
        player.Press(Key::Return);
        input.Reset();
        EXPECT_THAT(heard, ElementsAre("Ga public567", "Gawain of Or ok", "submit", " public567"));
        EXPECT_EQ(input.errorLabel->colour, Colour::Grey());
        EXPECT_FALSE(ObjectAt("frame").ActiveSelf());
    }
}

TEST_F(ValidatedFieldTest, AnUnknownTypeAcceptsEverythingForGood) {
    ValidationInputComponent::RegisterValidator(*MakeRef<StringYESInputValidator>());
    ValidatingInput& input = ShowValidated("GorseUIInput", "ValidationGorseInputComponent", "StringYES");
    EXPECT_THAT(log.Lines(), ElementsAre("Don't have validator of type: StringYES"));
    EXPECT_THROW(input.ChangeValidator("StringYES"), std::out_of_range);

    ValidationGorseInputComponent::RegisterValidator(*MakeRef<StringYESInputValidator>());
    input.set_value("never");
    input.ChangeValidator("StringYES");
    input.set_value("nay");
    EXPECT_THAT(heard, ElementsAre("never ok", "nay "));
}

TEST_F(ValidatedFieldTest, AConfirmationMustEqualTheOtherField) {
    ValidationInputComponent::RegisterValidator(*MakeRef<ConfirmPasswordValidator>());
    ShowValidated("InputField", "ValidationInputComponent", "ConfirmPassword");
    auto& input = Part<ValidationInputComponent>("tip");
    input.compareInput = &Part<engine::InputField>("other");
    input.compareInput->SetValue("password1");
    BeginEditing();
    player.Type("password");
    EXPECT_FALSE(input.validateStatus);
    player.Type("1");
    EXPECT_TRUE(input.validateStatus);
}

class NumberFieldTest : public ControlTest {
protected:
    template <class Input>
    Input& ShowNumber(std::string type, int64_t least, int64_t most) {
        const auto button = [](std::string name, int x) {
            return R"({"name": ")" + name + R"(", "position": [)" + std::to_string(x) + R"(, 0, 0], "components": [
                {"type": "SpriteWidget"}, {"type": "ScaledLabelSpriteComponent", "bgSprite": ")" +
                   name + "\"}]},";
        };
        Show(button("sub", -200) + button("add", 200) + button("max", 400) + R"(
            {"name": "slider", "position": [0, 200, 0], "components": [
                {"type": "SpriteWidget", "width": 1000}, {"type": "Slider", "foreground": "slider"}]},
            {"name": "field", "components": [{"type": "Label"}, {"type": "InputField", "label": "field"},
                {"numInput": "field", "subButton": "sub", "addButton": "add", "setAddBtnInteractiveInternal": true,
                 "type": )" +
             type + "}]}");
        Input& input = Part<Input>("field");
        input.SetMinNum(least);
        input.SetMaxNum(most);
        input.SetVaule(static_cast<int>(least));
        input.onValueChange.Add([this](int value) { heard.push_back(value); }).Keep();
        return input;
    }
    IntSliderInputComponent& ShowSlider(int64_t least, int64_t most) {
        return ShowNumber<IntSliderInputComponent>(R"("IntSliderInputComponent", "slider": "slider")", least, most);
    }
    std::string Enter(std::string_view text) {
        auto& field = Part<engine::InputField>("field");
        player.Tap(Pixel(0, 0));
        field.SetValue("");
        player.Type(text);
        player.Press(Key::Return);
        return field.GetValue();
    }

    std::vector<int64_t> heard;
};

TEST_F(NumberFieldTest, ButtonsAndTypingStayWithinTheLimits) {
    InputComponent& input = ShowNumber<InputComponent>(R"("InputComponent", "maxButton": "max")", 1, 10);
    for (const float x : {-200, 200, 400, 200}) player.Tap(Pixel(x, 0));
    EXPECT_FALSE(input.addButton->interactive());
    player.Tap(Pixel(-200, 0));
    EXPECT_TRUE(input.addButton->interactive());
    EXPECT_THAT(heard, ElementsAre(2, 10, 9));

    const std::pair<const char*, const char*> entries[] = {
        {"0x4", "4"}, {"-", "4"}, {"12345678", "1234567"}, {"12", "10"}, {"", "1"}};
    for (const auto& [typed, shown] : entries) EXPECT_EQ(Enter(typed), shown) << typed;
    EXPECT_THAT(heard, ElementsAre(2, 10, 9, 4, 10, 1));

    // Without a submit the two buttons still go on from what the field says.
    for (const auto& [typed, x, chosen] : {std::tuple("5", 200, 6), {"3", -200, 2}, {"", 200, 1}, {"-", 200, 2}}) {
        player.Tap(Pixel(0, 0));
        Part<engine::InputField>("field").SetValue(typed);
        player.Tap(Pixel(x, 0));
        EXPECT_EQ(input.value(), chosen) << typed;
    }
}

TEST_F(NumberFieldTest, TheSliderSnapsToWholeNumbers) {
    IntSliderInputComponent& input = ShowSlider(0, 3);
    player.Drag(Pixel(-490, 200), Pixel(100, 200));
    EXPECT_THAT(heard, ElementsAre(1, 2));
    EXPECT_FLOAT_EQ(input.slider->GetValue(), 2 / 3.0f);
    EXPECT_EQ(input.numInput->GetValue(), "2");

    input.set_interactive(false);
    player.Tap(Pixel(-490, 200));
    player.Tap(Pixel(-200, 0));
    EXPECT_EQ(input.value(), 2);

    EXPECT_EQ(ShowSlider(5, 5).slider->GetValue(), 1);
    EXPECT_EQ(ShowSlider(0, 0).slider->GetValue(), 0);
}

TEST_F(NumberFieldTest, AWideRangeLosesNoDigitAndNeverPassesItsMaximum) {
    constexpr int64_t most = 99'999'999'999;
    IntSliderInputComponent& input = ShowSlider(0, most);
    std::vector<int64_t> whole;
    input.onValueChangeLong.Add([&](int64_t value) { whole.push_back(value); }).Keep();

    input.SetVaule((int64_t{1} << 32) + 5);
    EXPECT_EQ(Enter("1234567"), "1234567");
    player.Tap(Pixel(200, 0));
    player.Drag(Pixel(400, 200), Pixel(530, 200), 1);
    EXPECT_EQ(input.numInput->GetValue(), "99999999999");
    EXPECT_EQ(heard.front(), 5);
    EXPECT_THAT(whole, ElementsAre((int64_t{1} << 32) + 5, 1234567, 1234568, testing::Lt(most), most));
}

}  // namespace
}  // namespace game
