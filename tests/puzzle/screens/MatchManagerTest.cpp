#include "GameFixture.h"
#include "map/framework/camera/MainCameraManager.h"
#include "puzzle/events/ShopEvents.h"
#include "puzzle/events/StoryEvents.h"
#include "puzzle/flow/screens/dialogs/ZM3ContinueBaseDialog.h"
#include "puzzle/flow/screens/dialogs/ZM3GameSuccessDialog.h"
#include "puzzle/flow/story/SmallPuzzleStoryControl.h"
#include "puzzle/view/elements/SimpleViews.h"

namespace game {
namespace {

using namespace GameEvents;
using engine::World;
using testing::IsEmpty;

class MatchManagerTest : public GameFixture {
protected:
    // All that a game may not leave behind.
    static std::string Remains() {
        std::string names;
        const auto list = [&](const Transform& parent, std::set<std::string> lasting) {
            for (const Transform* child : parent.Children()) {
                if (!lasting.contains(child->sceneObject->name)) names += child->sceneObject->name + " ";
            }
        };
        list(*UIManager::instance()->matchLayer->transform, {});
        list(*Mode().transform, {"ElementPool(Clone)", "SegmentConsts(Clone)"});
        if (ZEventManager::HasInstance() || World::FindFirst<ZEraseLogic>()) names += "logic ";
        if (World::FindFirst<ZEraseElementView>() || World::FindFirst<engine::ParticleSystem>()) names += "views ";
        return names + (UIManager::mainUIVisible() ? "" : "hidden");
    }

    bool WaitForDialog(std::string_view name) {
        return WaitFor([name] { return Stack().FindDialogByName(name) != nullptr; });
    }
};

TEST_F(MatchManagerTest, EachKindOfLevelEndsByItsOwnRoad) {
    const std::pair<const char*, const char*> cases[] = {
        {"limit = 1\ngoal NORMAL_A 4", "fail"},
        {"limit = 1\ngoal NORMAL_A 3", "victory finish"},
        {"limit = 3\ngoal NORMAL_A 3", "victory finish"},          // after a bonus run
        {"goal NORMAL_A 3\nlevelProperty.levelType = 3", "exit"},  // from inside its tick
        {"goal NORMAL_A 3\nlevelProperty.levelType = 4", "victory"},
    };
    for (const auto& [head, end] : cases) {
        Play({Small(head)});
        Move();
        WaitFor([&] { return !heard.empty(); });
        Wait(1.5f);
        EXPECT_EQ(Heard(), end) << head;
        if (Mode().isFighting) EXPECT_EQ(Stack().GetDialogDepth(), 1) << head;
        Mode().ExitGame();
        Step();
        EXPECT_EQ(Remains(), "") << head;
    }
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(MatchManagerTest, TheNextPageComesWithItsOwnTargets) {
    Play({Small("goal NORMAL_A 3"), Small("limit = 9\ngoal NORMAL_B 7")});
    Move();
    ASSERT_TRUE(WaitFor([] { return Level().eraseRuntime().isInMainPage() && Level().CanUserBooster(); }));
    EXPECT_EQ(Heard(), "");
    EXPECT_TRUE(Hud().isContentShown());
    EXPECT_EQ(Hud().limitLabelMove->Text(), "9");
    EXPECT_EQ(Hud().targetsRealTime[0].icon->SpriteName(), "NORMAL_B");
    EXPECT_EQ(Hud().targetsRealTime[0].num->Text(), "7");
}

TEST_F(MatchManagerTest, ATapSkipsTheBonusRunOfATowerOnly) {
    for (const auto type : {PuzzleMiniBattleType::GroundLock, PuzzleMiniBattleType::MiniTower}) {
        data->BattleType = type;
        Play({Small("limit = 40\ngoal NORMAL_A 3\ncreator a b d e f")});
        Move();
        ASSERT_TRUE(WaitForDialog("Game_Success_Dialog"));
        EXPECT_FALSE(Hud().returnButton->IsInteractive());
        Wait(0.5f);
        player.Tap({540, 960});
        player.Tap({540, 960});
        Wait(1.2f);
        const bool skips = type == PuzzleMiniBattleType::MiniTower;
        Level().CheckSkipEnd();
        EXPECT_EQ(Heard(), skips ? "victory finish" : "");
        EXPECT_EQ(Level().state() == ZEraseMapController::State::ENDED, skips);
        Mode().ExitGame();
    }
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(MatchManagerTest, ACoinLevelAsksFirstAndThenMultipliesItsCoins) {
    Play({Small("limit = 1\ngoal COIN 0")});
    Send(GoldMultiply::Create(3));
    Level().eraseRuntime().goal->IncreaseTarget(ZLvTarget::COIN, 12);
    Move();
    ASSERT_TRUE(WaitForDialog("Game_Gold_Level_Add_Time_Dialog"));
    Wait(1);
    EXPECT_TRUE(Top<ZGameGoldLevelAddTimeDialog>().goldX3->ActiveSelf());
    EXPECT_EQ(Heard(), "");

    auto& question = Top<ZGameGoldLevelAddTimeDialog>();
    Tap("card/yes");
    question.OnClose();
    ASSERT_TRUE(WaitForDialog("Game_Success_Dialog"));
    const Weak<engine::Label> coins = Top<ZM3GameSuccessDialog>().coinLabel;
    EXPECT_EQ(coins->Text(), "12");
    WaitFor([&] { return heard.ends_with("finish"); });
    EXPECT_EQ(Heard(), "try victory finish");
    EXPECT_EQ(coins->Text(), "36");
}

TEST_F(MatchManagerTest, AFestivalsCurrencyIsHandedOverAndPaidOut) {
    const auto extra = MakeRef<ZEraseMapExtraData>(*Page(Small("goal NORMAL_A 3")));
    extra->currencyId = 77;
    extra->currencyPercent = 1;
    Play({Small("limit = 1\ngoal NORMAL_A 3")}, extra);
    UserAddItem::Listen([this](auto* paid) { Note(fmt::format("{}x{}", paid->count, paid->itemId)); });
    Level().eraseRuntime().festivalCurrencyCount = 7;
    Send(EraseFestivalCurrency::Create(nullptr));
    EXPECT_EQ(Hud().festivalText->Text(), "1");
    Move();
    ASSERT_TRUE(WaitForDialog("Game_Success_Dialog"));
    const Weak<engine::Label> handed = Top<ZM3GameSuccessDialog>().festivalCurrencyLabel;
    Wait(4.8f);
    EXPECT_EQ(Hud().festivalText->Text(), "0");
    EXPECT_EQ(Heard(), "");
    WaitFor([&] { return !heard.empty(); });
    EXPECT_EQ(handed->Text(), "7");
    EXPECT_EQ(Heard(), "victory finish 7x77");
}

TEST_F(MatchManagerTest, AFestivalsPiecesBearItsCurrencyAndYieldItInTheBonusRun) {
    const auto extra = MakeRef<ZEraseMapExtraData>(*Page(Small("goal NORMAL_A 3")));
    extra->currencyId = 77;
    extra->currencyPercent = 100;
    extra->currencyIcon = "Match3/Texture/Parts#cake";
    Play({Small("limit = 9\ngoal NORMAL_A 3\ncreator a b d e f")}, extra);
    int yielded = 0;
    EraseAddFestivalCurrency::Listen([&](auto*) { ++yielded; });
    Move();
    ASSERT_TRUE(WaitFor([] { return World::FindFirst<ZEraseCurrencyElementView>() != nullptr; }));
    EXPECT_TRUE(World::FindFirst<ZEraseCurrencyElementView>()->currencyIcon->GetSprite());
    ASSERT_TRUE(WaitForDialog("Game_Success_Dialog"));
    const Weak<engine::Label> shown = Top<ZM3GameSuccessDialog>().festivalCurrencyLabel;
    WaitFor([&] { return heard.ends_with("finish"); });
    EXPECT_GT(yielded, 0);
    EXPECT_EQ(shown->Text(), std::to_string(yielded));
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(MatchManagerTest, GivingUpReportsByItsFlagsAndThenExits) {
    Play({Small("goal NORMAL_A 99")});
    Script("Calls");
    Tap(Hud().returnButton);
    EXPECT_EQ(Script("Calls"), Value("resume uncover "));
    ZEraseManager::Instance().EraseExitGame(true, true, true);
    ZEraseManager::Instance().ExitGameScene();
    EXPECT_EQ(Heard(), "try fail finish exit");
    EXPECT_EQ(Script("Calls"), Value("resume "));
}

TEST_F(MatchManagerTest, ASecondStartOnlyGivesControlBackAndARestartKeepsTheFirstCallbacks) {
    Mode().PlayGame(*data);
    const Weak<ZEraseGameDialog> hud = &Hud();
    const auto other = MakeRef<PuzzleMiniBattleInitData>();
    other->LevelIds = {2};
    Mode().set_CanCtrl(false);
    Mode().PlayGame(*other);
    EXPECT_TRUE(ZGestureRecognizer2d::CanCtrl);
    EXPECT_EQ(Mode().BattleInitData, data);

    SmallPuzzleStoryControl& story = SmallPuzzleStoryControl::Instance();
    story.OpenPuzzleMiniStory(15, {}, {}, 0);
    story.OpenPuzzleMiniView({101}, {}, {});
    EXPECT_FALSE(story.isMask || story.IsInMiniPuzzle);
    EXPECT_THAT(story.puzzleMinimetaData, IsEmpty());

    ZEraseManager::Instance().EraseRestart(*other);
    Wait(1);
    EXPECT_EQ(hud->controller(), &Level());
    EXPECT_EQ(Stack().GetDialogDepth(), 1);
    ZEraseManager::Instance().ExitGameScene();
    EXPECT_EQ(Heard(), "exit");
}

// Curtains and generators listen on the bus, and their views come from the pool that the games share.
TEST_F(MatchManagerTest, TheExitCallbackMayBeginTheNextGame) {
    data->ExitGameCallBack = [this] { Mode().PlayGame(*data); };
    const std::string sketch = "goal NORMAL_B 99\nC = CURTAIN 2:1:0:3\nboard\nd e a\na a d\n*C e f";
    Play({sketch});
    const Weak<SceneObject> pool = Mode().pool;
    ZEraseManager::Instance().ExitGameScene();
    Play({sketch});
    EXPECT_EQ(UIManager::instance()->matchLayer->transform->Children().size(), 1u);
    EXPECT_EQ(Mode().pool, pool);

    player.Drag(Pixel(2, 1), Pixel(2, 2));
    Wait(6);
    EXPECT_FALSE(Level().eraseMap()->GetElement({1, 0}, ZElementLayer::CURTAIN));
    EXPECT_EQ(FaultOfViews(), "");
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(MatchManagerTest, AnExitAtAnyMomentLeavesNothing) {
    // In the swap, the flights to the counter, the dialog's opening, the bonus run, its coins, and a skip.
    for (const float seconds : {0.05f, 0.4f, 1.3f, 2.2f, 3.2f, -2.2f}) {
        Play({Small("limit = 6\ngoal NORMAL_A 3\ncreator b d e f")});
        Move();
        Wait(std::abs(seconds));
        if (seconds < 0) Top<ZM3GameSuccessDialog>().OnTapContinue();
        Mode().ExitGame();
        Mode().ExitGame();
        Step();
        EXPECT_EQ(Remains(), "") << seconds;
        StepSeconds(3, 0.1f);
        EXPECT_EQ(Remains(), "") << seconds;
    }
    EXPECT_EQ(Heard(), "");
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(MatchManagerTest, ATowersGameKeepsTheWorldsCamerasOff) {
    auto* cameras = World::Create()->Add<MainCameraManager>();
    cameras->LogicMainCamera = World::Create()->Add<engine::Camera>();
    for (const bool isPaTa : {true, false}) {
        Mode().PlayGame(*data, {}, isPaTa);
        EXPECT_EQ(cameras->LogicMainCamera->Enabled(), !isPaTa);
        ZEraseManager::Instance().ExitGameScene();
        EXPECT_TRUE(cameras->LogicMainCamera->Enabled());
    }
}

TEST_F(MatchManagerTest, ALevelThatCannotBePlayedLeavesNoGame) {
    data->LevelIds = {999};
    EXPECT_THROW(Mode().PlayGame(*data), LevelError);
    Step();
    EXPECT_FALSE(Mode().isFighting);
    EXPECT_EQ(Remains(), "");
}

TEST_F(MatchManagerTest, AChallengeHasItsOwnCountersAndIsEndedByTheScripts) {
    Mode().PlayGame(*data);
    bool isAllowed = false;  // by the tutorial
    IsCoordsValidInFTE::Listen([&](auto* question) { question->validCallback(isAllowed); });
    EraseChallengeFinish::Listen([this](auto* end) { Note(end->success ? "passed" : "failed"); });
    const auto extra = MakeRef<ZEraseMapExtraData>(*Page(Small("goal NORMAL_A 3")));
    extra->moveLeft = 1;
    Send(EraseStartChallenge::Create(1, 2, 0, {Page(Small("limit = 1\ngoal NORMAL_A 3\nlevelProperty.levelType = 2"))},
                                     extra, {}, {}));
    Wait(1);
    EXPECT_EQ(Stack().GetDialogDepth(), 1);  // no story, whatever the level's type
    EXPECT_TRUE(Hud().challenge->ActiveSelf());
    EXPECT_FALSE(Hud().normal->ActiveSelf());
    Tap(Hud().boosterBtnList[0]->button);  // still being unlocked
    EXPECT_EQ(Hud().boosterId, "");

    for (const char* used : {"0", "-1"}) {
        Move();
        Wait(3);
        EXPECT_EQ(Hud().challengeUsedMove->Text(), used);
        isAllowed = true;
    }
    EXPECT_EQ(Heard(), "");
    Level().ExitChallengeMap(true);
    EXPECT_EQ(Stack().GetDialogDepth(), 0);
    Wait(1);
    EXPECT_EQ(Heard(), "passed");
    EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
}  // namespace game
