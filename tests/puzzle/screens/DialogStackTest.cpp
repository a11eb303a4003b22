#include "GameFixture.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasText.h"
#include "engine/render/Camera.h"
#include "engine/scene/templates/Template.h"
#include "puzzle/core/framework/ZLocalizationManager.h"
#include "puzzle/events/DialogEvents.h"
#include "puzzle/flow/screens/ZLocalizeLabel.h"

namespace game {
namespace {

using engine::World;
using namespace ZUIEvents;

class DialogStackTest : public GameFixture {
protected:
    DialogStackTest() {
        Play({Small("goal NORMAL_A 99")});
        DialogPush::Listen([this](auto* event) { Note(event->dialog ? "push" : "insert"); });
        DialogPushFinish::Listen([this](auto*) { Note("pushed"); });
        DialogPop::Listen([this](auto*) { Note("pop"); });
        DialogPopFinish::Listen([this](auto*) { Note("popped"); });
    }

    Weak<ZGameDialogBase> Push() {
        return Stack().PushDialog("Game_Question", [this] { Note("open"); });
    }
    static bool IsPaused() { return Level().state() == ZEraseMapController::State::PAUSED; }
};

TEST_F(DialogStackTest, StepsFollowTheClipsOrComeAtOnceWithoutThem) {
    for (const bool hasClip : {true, false}) {
        const Weak<ZGameDialogBase> dialog = Push();
        const Subscription watches[] = {dialog->AppearEvent.Add([this] { Note("appeared"); }),
                                        dialog->DisappearEvent.Add([this] { Note("disappeared"); }),
                                        dialog->ClosedEvent.Add([this] { Note("closed"); })};
        EXPECT_EQ(Heard(), "push");
        Wait(1);
        EXPECT_EQ(Heard(), "pushed open appeared");

        if (!hasClip) dialog->closeAnimName.clear();
        EXPECT_TRUE(Stack().PopDialog(dialog.Get(), [this] { Note("back"); }));
        EXPECT_EQ(IsPaused(), hasClip);
        EXPECT_FALSE(Stack().PopDialog(dialog.Get(), [this] { Note("again"); }));
        Wait(1);
        EXPECT_EQ(Heard(), hasClip ? "pop again disappeared back popped closed" : "pop back popped closed again");
        EXPECT_FALSE(dialog);
        EXPECT_FALSE(IsPaused());
    }
}

TEST_F(DialogStackTest, AMissingTemplateChangesNothing) {
    EXPECT_THROW(Stack().PushDialog("Nowhere"), std::invalid_argument);
    EXPECT_THROW(Stack().InsertDialogBelow(Hud(), "Nowhere"), std::invalid_argument);
    EXPECT_THAT(log.Lines(), testing::Contains("Dialog load Nowhere failed"));
    EXPECT_EQ(Stack().DumpUIStack(), "Game_Dialog_Copy\n");
    EXPECT_FALSE(IsPaused());
    EXPECT_FALSE(Stack().PopDialog("Nowhere", [this] { Note("back"); }));
    EXPECT_EQ(Heard(), "");
}

TEST_F(DialogStackTest, AFullScreenDialogHidesThoseBelowWhichStillFinishTheirPush) {
    const Weak<SceneObject> hud = Hud().sceneObject;
    const Weak<ZGameDialogBase> covered = Push(), cover = Push();
    cover->isFullScreen = true;
    Stack().OptimizeFullScreenDialog();
    Wait(1);
    EXPECT_EQ(Heard(), "push push pushed open pushed open");
    EXPECT_FALSE(hud->ActiveSelf() || covered->sceneObject->ActiveSelf());
    cover->CloseDialog();
    EXPECT_TRUE(hud->ActiveSelf() && covered->sceneObject->ActiveSelf());
}

TEST_F(DialogStackTest, TheObjectsKeepTheOrderOfTheStackWithAPlaceForAMask) {
    const Transform* mask = World::Copy(*engine::MakeTemplate(R"({"name": "mask"})"), Stack().contentTrans)->transform;
    const Weak<ZGameDialogBase> upper = Push(), lower = Stack().InsertDialogBelow(*upper, "Game_Question");
    const auto places = [&] {
        return std::vector{Hud().transform->SiblingIndex(), lower->transform->SiblingIndex(),
                           upper->transform->SiblingIndex(), mask->SiblingIndex()};
    };
    EXPECT_EQ(Stack().FindDialogByName("Game_Question"), lower.Get());
    EXPECT_EQ(Stack().PushDialogIfNotExist("Game_Question"), nullptr);
    EXPECT_THAT(places(), testing::ElementsAre(0, 1, 3, 2));
    upper->set_isIgnoreMask(true);
    EXPECT_THAT(places(), testing::ElementsAre(0, 2, 3, 1));
    Stack().ForceDialogTop("Game_Question");
    EXPECT_THAT(places(), testing::ElementsAre(0, 3, 1, 2));

    Wait(1);
    Heard();
    Stack().ClearDialogsTillLevel(1);
    EXPECT_FALSE(IsPaused());
    Wait(1);
    EXPECT_FALSE(lower || upper);
    EXPECT_EQ(Heard(), "");
}

TEST_F(DialogStackTest, TheBackKeyPressesTheMarkedButtonAndMayGoOn) {
    for (const char* name : {"lower", "upper"}) {
        const SceneObject* marked = Push()->transform->Find("card/back")->sceneObject;
        marked->Get<engine::CanvasButton>()->onClick.Add([=, this] { Note(name); }).Keep();
    }
    Heard();
    Stack().OnBackKey();
    Stack().GetTop()->isPassBackButtonEvent = true;
    Stack().OnBackKey();
    EXPECT_EQ(Heard(), "upper upper lower");
}

using PuzzleScreenTest = GameFixture;

TEST_F(PuzzleScreenTest, ItsShapeChoosesATemplateThatElseIsThePlainOne) {
    World::Copy(*engine::MakeTemplate(R"({"name": "stack", "components": [{"type": "ZUIManager", "_uiResoutions": [
        {"type": "SQUARE", "minAspectRatio": 0.6, "maxAspectRatio": 1, "suffix": "_Dialog_Copy"},
        {"type": "SQUARE", "minAspectRatio": 0.5, "maxAspectRatio": 0.5625, "suffix": "_Question"}]}]})"));
    const ZGameDialogBase* fitting = Stack().PushDialog("Game");
    EXPECT_TRUE(fitting->transform->Find("card/yes"));
    EXPECT_EQ(fitting->resolutionType, UIResolutionType::SQUARE);
    EXPECT_EQ(Stack().PushDialog("Game_Question")->resolutionType, UIResolutionType::DEFAULT);
    EXPECT_EQ(Stack().DumpUIStack(), "Game_Question\nGame\n");
    EXPECT_THAT(log.Lines(), testing::Each(testing::Not(testing::HasSubstr("Game_Question_Question"))));
}

TEST_F(PuzzleScreenTest, TheScriptsChooseWhichCameraIsDrawnLast) {
    auto* main = World::Create()->Add<engine::Camera>();
    auto* kit = World::Create("UICamera")->Add<engine::Camera>();
    kit->sceneObject->layer = 9;
    ZUICamera::UICamera()->sceneObject->name = "MatchCamera";
    ZUICamera::SwitchUICameraStackIndex(true);
    World::Create()->Add<ZUICamera>()->_mainCamera = main;
    main->overlays = {kit, nullptr, ZUICamera::UICamera()};
    for (const bool isFirst : {true, true, false, false}) {
        ZUICamera::SwitchUICameraStackIndex(isFirst);
        EXPECT_EQ(main->overlays[isFirst ? 0 : 2], ZUICamera::UICamera());
        EXPECT_EQ(main->overlays[isFirst ? 2 : 0], kit);
    }
}

using PuzzleLanguageTest = PuzzleFixture;

TEST_F(PuzzleLanguageTest, LabelsFollowALanguageThatIsSupportedAndAllElseIsEnglish) {
    ZLocalizationManager& texts = ZLocalizationManager::Instance();
    auto* label = World::Create()->Add<engine::CanvasText>();
    label->text = "as made";
    ZLocalizeLabel::SetText(*label, "TID_A");
    EXPECT_EQ(label->text, "");
    ZLocalizeLabel::SetText(*label, "TID_A", 5);
    EXPECT_EQ(label->text, "TID_A");
    EXPECT_FALSE(label->font);

    texts.set_CurrentLang("DE");
    EXPECT_EQ(texts.GetCurrentLanBundleName(), "localize_en");
    EXPECT_TRUE(label->font);

    texts._langCols.Set("DE", 4);
    texts._langValid.Set("DE", true);
    texts.reverseLangMap.Set("DE", "de-DE");
    texts.InitSpecificCultures();
    texts.set_CurrentLang("DE");
    EXPECT_EQ(texts.CurrentLang(), "DE");
    EXPECT_EQ(texts.CurrentCulture(), "de-DE");
}

}  // namespace
}  // namespace game
