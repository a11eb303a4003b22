#include "engine/device/AndroidTable.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "engine/scene/World.h"
#include "engine/widgets/WidgetEvents.h"
#include "engine/widgets/controls/InputField.h"
#include "platform/PlatformTypes.h"
#include "platform/android/AndroidKeyboard.h"
#include "platform/android/AndroidStandIn.h"
#include "platform/android/IosNativeInput.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::Application;
using engine::screen;
using engine::World;

class KeyboardTest : public support::EngineTest {
protected:
    KeyboardTest() { AddPlatformTypes(); }
    ~KeyboardTest() override {
        screen = {};
        Application::platform = engine::Platform::Android;
    }

    engine::AndroidTable& table = engine::Android::Table();
    AndroidKeyboard& keyboard = AndroidKeyboard::instance();
    int raised = 0;
};

TEST_F(KeyboardTest, TalksWithTheAndroidSide) {
    EXPECT_THROW(keyboard.Open(), engine::AndroidError);
    InstallAndroidStandIn();
    keyboard.Open();
    keyboard.SetText("hello");
    EXPECT_TRUE(keyboard.IsOpen() && keyboard.IsVisible() && !keyboard.IsDone() && !keyboard.IsCanceled());
    keyboard.Close();
    EXPECT_FALSE(keyboard.IsOpen());
    EXPECT_EQ(keyboard.Text(), "hello");
    keyboard.SetInputAndSendBtnLayout(1, 2, 3, 4, 5);
    EXPECT_THAT(table.Calls().back().arguments, testing::ElementsAre(1.0f, 2.0f, 3.0f, 4.0f, 5.0f));

    const auto listening = AndroidKeyboard::instance().onSendButtonClickEvent.Add([this] { ++raised; });
    World::Call("AndroidKeyboard", "OnSendButtonClick");
    EXPECT_EQ(raised, 1);
}

TEST_F(KeyboardTest, TheStandInTakesTheDesksKeysWhileItIsOpen) {
    InstallAndroidStandIn();
    const auto asksEachFrame = TheEngine().afterFrame.Add([this] { keyboard.Text(), keyboard.IsDone(); });
    player.Type("unheard");
    keyboard.Open();
    player.Type("hi😀");
    player.Press(engine::Key::Backspace);
    player.Press(engine::Key::Return);
    EXPECT_EQ(keyboard.Text(), "hi");
    EXPECT_TRUE(keyboard.IsDone() && !keyboard.IsOpen() && !keyboard.IsCanceled());
    keyboard.Open();
    player.Press(engine::Key::Escape);
    EXPECT_TRUE(keyboard.IsCanceled() && !keyboard.IsDone());
}

TEST_F(KeyboardTest, GivesItsHeightInTheUnitsOfTheUi) {
    for (const auto& [width, height, pixels, units] :
         {std::array{2400, 1080, 540, 540}, {1080, 2400, 900, 720}, {1080, 2400, 901, 720}}) {
        screen.width = width;
        screen.height = height;
        table.Answer(AndroidKeyboard::className, "getKeyboardHeight", pixels);
        EXPECT_EQ(keyboard.KeyboardHeight(), units);
    }
}

TEST_F(KeyboardTest, TheNativeFieldTakesOverOnAnIPhoneOnly) {
    auto* camera = World::Create("Camera")->Add<engine::Camera>();
    camera->orthographic = true;
    camera->size = 960;
    SceneObject* object = World::Create("Input");
    object->transform->SetPosition({0, 100, 10});
    object->Add<engine::Label>()->SetSize(200, 40);
    const auto* input = object->Add<engine::InputField>();
    auto* native = object->Add<IosNativeInput>();
    const auto listening = native->mKeyboardWillHideHandler.Add([this] { ++raised; });
    engine::WidgetEvents::Select(object);
    Step();
    native->CloseNativeInput();
    EXPECT_TRUE(input->Enabled() && input->IsSelected());

    Application::platform = engine::Platform::IPhone;
    Step();
    EXPECT_FALSE(input->Enabled());
    const engine::Rect frame = native->LabelScreenBounds();
    EXPECT_THAT((std::array{frame.x, frame.y, frame.width, frame.height}),
                testing::Pointwise(testing::FloatNear(0.01f), {440, 840, 200, 40}));
    object->Send("OnKeyboardShow");
    native->SetEnabled(false);
    native->CloseNativeInput();
    EXPECT_FALSE(input->IsSelected());
    EXPECT_EQ(raised, 1);
}

}  // namespace
}  // namespace game
