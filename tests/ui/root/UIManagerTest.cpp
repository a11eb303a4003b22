#include "ui/root/UIManager.h"

#include "config/Language.h"
#include "config/tables/settings/Settings.h"
#include "engine/assets/Assets.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/scene/World.h"
#include "support/UiTest.h"
#include "ui/root/BaseUI.h"
#include "ui/root/HUDRoot.h"
#include "ui/root/MaskContext.h"

namespace game {
namespace {

using engine::Rect;
using engine::screen;
using engine::World;

class UIManagerTest : public support::UiTest {
protected:
    static UIManager& Root() { return *UIManager::instance(); }
};

TEST_F(UIManagerTest, MeasuresTheLayersForEachKindOfScreen) {
    const struct {
        int height, safeHeight, notch, notchType;
        const char* phone;
        int kitHeight, offset, topOffset;
    } cases[] = {
        {1920, 1920, 0, 0, "phone", 1920, 0, 0},    {1920, 1920, 0, 0, "My Pixel 2 XL", 1836, 84, -42},
        {1901, 1800, 0, 0, "phone", 1901, 0, -9},   {2400, 2339, 0, -1, "Pixel 2 XL", 2339, -30, 209},
        {2400, 2400, 80, 0, "phone", 2320, 0, 200},
    };
    for (const auto& each : cases) {
        screen.height = each.height;
        screen.safeArea = {0, 0, 1080, float(each.safeHeight)};
        Settings::Current().screenNotchType = each.notchType;
        engine::device.name = each.phone;
        MakeRoot(each.notch);
        EXPECT_EQ(std::tuple(Root().kitHeight, Root().offsetHeight, Root().uiTopArchorOffset),
                  std::tuple(each.kitHeight, each.offset, each.topOffset));
        EXPECT_EQ(Root().matchLayer->clipRegion, (Vector4{0, float(each.offset), 1080, float(each.kitHeight)}));
        EXPECT_EQ(World::Find("NotchCamera") != nullptr, each.notch != 0);
    }

    // The layers fill exactly what the notch leaves, and the strip above is the other camera's.
    const Vector3 topRight = Root().uiCamera->ToScreen(Root().uiLayer->WorldCorners()[2]);
    EXPECT_NEAR(topRight.x, 1080, 0.1);
    EXPECT_NEAR(topRight.y, 2320, 0.1);
    EXPECT_NEAR(World::Find("NotchCamera")->Get<engine::Camera>()->PixelRect().height, 80, 0.1);
}

TEST_F(UIManagerTest, TheFirstRootStaysAndNamesTheHudsContainers) {
    const Weak first = UIManager::instance();
    const Weak second = World::Copy(*engine::Assets::Load<SceneObject>("UI/UIContainer"));
    Step();
    EXPECT_FALSE(second);
    EXPECT_EQ(UIManager::instance(), first);
    EXPECT_EQ(UIContainer::popLayer, first->popLayer);
    EXPECT_TRUE(HUDRoot::mapUIScaleRoot->transform->IsBelow(*first->sceneLayer->transform));
    EXPECT_EQ(HUDRoot::tipContainer->layer, HUDRoot::infoContainer->layer);

    SceneObject& child = *World::Create();
    const auto* widget = child.Add<engine::Widget>();
    UIManager::AddGuideChild(child, true);
    EXPECT_EQ(std::pair(widget->width, widget->height), std::pair(1080, 1920));
    EXPECT_THROW(UIManager::AddUIChild(*World::Create(), true), std::invalid_argument);
}

TEST_F(UIManagerTest, HidesAreCountedAlsoBelowZero) {
    std::string heard;
    const Subscription hides = Root().beforeHideMainUI.Add([&] { heard += 'h'; });
    const Subscription shows = Root().beforeShowMainUI.Add([&] { heard += 's'; });
    const auto hidden = [] {
        return (Root().uiLayer->transform->LocalPosition().y > 0) +
               (Root().popLayer->transform->LocalPosition().y > 0) + !Root().sceneLayer->sceneObject->ActiveSelf();
    };
    for (const auto& [hide, layers] :
         {std::pair{true, 3}, {true, 3}, {false, 3}, {false, 0}, {false, 0}, {true, 0}, {true, 3}}) {
        (hide ? UIManager::HideMainUI : UIManager::ShowMainUI)(false);
        (hide ? UIManager::HidePopUI : UIManager::ShowPopUI)();
        (hide ? UIManager::HideSceneUI : UIManager::ShowSceneUI)();
        EXPECT_EQ(hidden(), layers);
    }
    EXPECT_EQ(heard, "hsh");

    UIManager::HideMainUI(true);
    EXPECT_TRUE(UIManager::MainUIIsHide() && !Root().uiLayer->ActiveAndEnabled());
    UIManager::ShowMainUI(true);
    EXPECT_TRUE(!UIManager::mainUIVisible() && Root().uiLayer->ActiveAndEnabled());
    UIManager::ResetMainUIVisible();
    EXPECT_EQ(hidden(), 2);
    EXPECT_EQ(heard, "hsh");
}

TEST_F(UIManagerTest, TheModelCameraRunsWhileItHasUsers) {
    EXPECT_THROW(Root().RetriveUI3dModelCameraTexture(), std::invalid_argument);
    Show(R"({"name": "SceneExtraContext", "children": [
        {"name": "UI3DModelCamera", "components": [{"type": "Camera", "enabled": false}]}]})");
    Root().RetriveUI3dModelCameraTexture();
    Root().RetriveUI3dModelCameraTexture();
    for (const bool runs : {true, false, false}) {
        Root().ReleaseUI3dModelCameraTexture(nullptr);
        EXPECT_EQ(Root().ui3dModelCamera()->Enabled(), runs);
    }
    Root().RetriveUI3dModelCameraTexture();
    Root().ReleaseUI3dModelCameraTexture(nullptr);
    EXPECT_FALSE(Root().ui3dModelCamera()->Enabled());
}

TEST_F(UIManagerTest, APanelCatchesUpItsSecondsAndAMaskStaysBehindItsPopup) {
    struct Ticking : BasePanel {
        void OnShow(std::span<const Value>) override {}
        void SecUpdate() override { ++ticks; }
        int ticks = 0;
    };
    Show(R"({"name": "mask", "position": [3, 4, 5], "components": [{"type": "MaskContext", "syncZView": "popup"}]},
            {"name": "popup", "position": [0, 0, -30]})");
    EXPECT_EQ(ObjectAt("mask").transform->LocalPosition(), (Vector3{3, 4, -29}));

    const auto* panel = ObjectAt("popup").Add<Ticking>();
    for (const auto& [seconds, ticks] : {std::pair{2.5f, 1}, {0.0f, 2}, {0.25f, 2}, {0.25f, 3}}) {
        Step(seconds);
        EXPECT_EQ(panel->ticks, ticks);
    }
}

class LoadingScreenTest : public support::UiTest {
protected:
    LoadingScreenTest() { loading.SetActive(true); }

    LoadingComponent& loading = *UIManager::instance()->loadingComponent();
};

TEST_F(LoadingScreenTest, TheTextsFollowTheBarAndWaitForTheLocale) {
    loading.progressLabelKey = "busy";
    for (const auto& [value, text] :
         {std::pair{0.0501f, "05.0%"}, {0.0509f, "05.0%"}, {0.051f, "05.1%"}, {1.0f, "100.0%"}}) {
        loading.SetCurrentProgress(value);
        EXPECT_EQ(loading.percentLabel->Text(), text);
    }
    Step();
    EXPECT_EQ(loading.fullLabel->Text(), " 100.0%");

    Language::Texts texts;
    texts.Set("busy", "Loading");
    for (int i = 1; i <= 10; ++i) texts.Set("LoadingTips_" + std::to_string(i), std::to_string(i));
    Language::SetTexts(texts);
    Step();
    EXPECT_EQ(loading.fullLabel->Text(), "Loading 100.0%");
    loading.progressLabelKey = "busy";
    loading.setProgressText("It has failed.");
    Step();
    EXPECT_EQ(loading.fullLabel->Text(), "It has failed. 100.0%");
    StepSeconds(4, 0.25f);
    for (const char* tip : {"1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "1"}) {
        EXPECT_EQ(loading.infoLabel->Text(), tip);
        StepSeconds(8, 0.25f);
    }
    texts.Set("LoadingTips_2", "zwei");
    Language::SetTexts(texts);
    Step();
    EXPECT_EQ(loading.infoLabel->Text(), "zwei");

    loading.ClearProgress(0.2f);
    loading.TweenProgressTo(0.9f);
    loading.TweenProgressTo(0.4f);
    StepSeconds(1.3f);
    EXPECT_LT(loading.progressBar->GetValue(), 0.4f);
    StepSeconds(1);
    EXPECT_FLOAT_EQ(loading.progressBar->GetValue(), 0.4f);
}

TEST_F(LoadingScreenTest, OkRunsItsActionAndLeavesTheTipThatThisShows) {
    int support = 0, oks = 0;
    loading.keFuCallback = [&] { ++support; };
    loading.SetTip(
        "first",
        [&] {
            loading.SetTip(
                "second", [&] { ++oks; }, false);
        },
        true);
    Step();
    const Vector2 ok = PixelOf(*loading.tipOkButton->sceneObject);
    for (int i = 0; i < 3; ++i) player.Tap(ok);
    EXPECT_EQ(loading.tipContentLabel->Text(), "second");
    EXPECT_EQ(oks, 2);

    player.Tap(PixelOf(*loading.tipGMButton->sceneObject));
    player.Tap(PixelOf(*loading.keFuIcon->sceneObject));  // behind the panel
    EXPECT_EQ(support, 1);
    loading.SetTip("last", nullptr, true);
    player.Tap(ok);
    player.Tap(PixelOf(*loading.keFuIcon->sceneObject));
    EXPECT_EQ(support, 2);
}

}  // namespace
}  // namespace game
