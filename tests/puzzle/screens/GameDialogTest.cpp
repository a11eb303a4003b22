#include "GameFixture.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/screens/ZCommonPromptLayer.h"
#include "puzzle/flow/screens/ZIntroMask.h"
#include "puzzle/flow/screens/dialogs/ZM3GameTargetDisplayDialog.h"

namespace game {
namespace {

using namespace GameEvents;
using State = ZEraseMapController::State;
using testing::ElementsAre;
using testing::IsEmpty;

class GameDialogTest : public GameFixture {
protected:
    static ZM3BoosterBtn& Booster(std::string_view id) { return *Weak(Hud().GetBoosterBtnById(id)); }
    static std::string Board() { return Picture(*Level().eraseMap()); }

    // Each text once, as long as it changes.
    std::vector<std::string> TextsOf(const engine::Label& label, float seconds) {
        std::vector<std::string> texts = {label.Text()};
        for (float gone = 0; gone < seconds; gone += 0.02f) {
            Step(0.02f);
            if (label.Text() != texts.back()) texts.push_back(label.Text());
        }
        return texts;
    }
};

TEST_F(GameDialogTest, TargetsCountDownAsTheirPiecesArrive) {
    Play({Small("limit = 9\ngoal NORMAL_A 5\ngoal NORMAL_B 3")});
    const M3Target &first = Hud().targetsRealTime[0], &second = Hud().targetsRealTime[1];
    EXPECT_FALSE(Hud().targetsRealTime[2].root->ActiveSelf());
    const auto hasSome = [] { return Level().eraseRuntime().goal->targets()[0]->current > 0; };
    Move();
    WaitFor(hasSome);
    EXPECT_EQ(first.num->Text(), "5");
    Wait(2);
    EXPECT_EQ(first.num->Text(), "2");
    EXPECT_EQ(Hud().limitLabelMove->Text(), "8");

    // Nothing flies for what has no view.
    Level().eraseRuntime().goal->IncreaseTarget(ZLvTarget::NORMAL_A, 1);
    Step();
    EXPECT_EQ(first.num->Text(), "1");

    int cheers = 0;
    PlaySound::Listen([&](auto* sound) { cheers += sound->audioName == "m_goal_finish"; });
    ASSERT_EQ(Board(), "...b/bbde/deff/fded");
    Level().eraseRuntime().goal->IncreaseTarget(ZLvTarget::NORMAL_B, 3);
    for (int arrival = 0; arrival < 3; ++arrival) Send(EraseIncreaseTargetDisplay::Create(ZLvTarget::NORMAL_B));
    EXPECT_EQ(second.num->Text(), "");
    EXPECT_TRUE(second.reach->ActiveSelf());
    EXPECT_FALSE(first.reach->ActiveSelf());
    EXPECT_EQ(cheers, 1);

    Play({"goal COIN 0\nC = COIN\nboard\nb b d b\nd e f e\nf C a f\na a e d"});
    Move();
    WaitFor(hasSome);
    Step();
    EXPECT_THAT(TextsOf(*Hud().coinText, 3), testing::ElementsAre("0", "1"));
}

TEST_F(GameDialogTest, TargetsWithoutASlotAreLoggedAndStillPlayed) {
    Play({Small("goal NORMAL_B 9\ngoal NORMAL_C 9\ngoal NORMAL_D 9\ngoal NORMAL_E 9\ngoal NORMAL_A 9")});
    Move();
    Wait(2);
    EXPECT_EQ(Level().eraseRuntime().goal->targets()[4]->current, 3);
    EXPECT_THAT(errors, testing::AllOf(testing::Not(IsEmpty()), testing::Each(testing::HasSubstr("slots for 4"))));
}

TEST_F(GameDialogTest, WhatIsAddedIsCountedUpAndThePlayGoesOn) {
    Play({"limit = 1\ngoal NORMAL_A 99\nboard\nf d a *\na a e d"});
    Move();
    Wait(5);
    ASSERT_EQ(Heard(), "fail");
    EXPECT_EQ(Hud().girlIconSkeleton->Current(), "jusang");
    Send(AddMoveOrTime::Create());
    ZEraseManager::Instance().EraseIncreaseMove(3);
    EXPECT_THAT(TextsOf(*Hud().limitLabelMove, 1), ElementsAre("0", "1", "2", "3"));
    EXPECT_TRUE(Level().CanUserBooster());

    Play({Small("mode = 1\nlimit = 35\ngoal NORMAL_A 99")});
    Send(AddMoveOrTime::Create());
    ZEraseManager::Instance().EraseIncreaseMove(30);
    EXPECT_THAT(TextsOf(*Hud().limitLabelTime, 1),
                ElementsAre("0 : 35", "0 : 41", "0 : 47", "0 : 53", "0 : 59", "1 : 05"));
}

TEST_F(GameDialogTest, EachBoosterWorksByItsButton) {
    const std::pair<const char*, const char*> cases[] = {
        {"in_one_erase", "bbd./defe/fdaf/aaed"},
        {"in_line_erase_h", "..../defe/fdaf/aaed"},
        {"in_line_erase_v", "b.../deb./fdaf/aaed"},
        {"in_bomb_set", "bbd*/defe/fdaf/aaed"},
    };
    for (const auto& [id, board] : cases) {
        data->BoosterInitDict.Set(id, 2);
        Play({Small("goal NORMAL_A 99")});
        Tap(Booster(id).button);
        EXPECT_EQ(Level().state(), State::PAUSED);
        Tap(Booster("in_shuffle").button);  // masked
        player.Tap(Pixel(3, 3));
        Wait(3);
        EXPECT_EQ(Board(), board) << id;
        EXPECT_EQ(Booster(id).num->Text(), "1") << id;
        EXPECT_NE(Level().state(), State::PAUSED);
        EXPECT_FALSE(Booster("in_shuffle").mask->ActiveSelf());
        EXPECT_EQ(FaultOfViews(), "");
    }
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(GameDialogTest, ASecondClickDisarmsAndAWrongCellGivesATip) {
    data->BoosterInitDict.Set("in_bomb_set", 1);
    Play({"goal NORMAL_A 99\nboard\na * b\nb a *"});
    ZM3BoosterBtn& bomb = Booster("in_bomb_set");
    Tap(bomb.button);
    Tap(bomb.button);
    EXPECT_FALSE(Level().boosterButtonPressed());
    EXPECT_EQ(Level().state(), State::INIT);

    // As without an opening clip: it has appeared when it is filled.
    auto& dialog = dynamic_cast<ZM3GameTargetDisplayDialog&>(*Stack().PushDialog("Game_Target_Display_Dialog"));
    dialog.OnAppearFinished();
    dialog.Init(Level().eraseRuntime(), false);
    Wait(0.5f);
    EXPECT_EQ(Stack().GetDialogDepth(), 1);

    const Weak<SceneObject> tip = engine::World::FindFirst<ZCommonPromptLayer>()->tip->sceneObject;
    Tap(bomb.button);
    Stack().PopDialog(Stack().PushDialog("Game_Question"));
    Wait(1);
    EXPECT_EQ(Level().state(), State::PAUSED);
    player.Tap(Pixel(1, 1));
    EXPECT_TRUE(tip->ActiveSelf());
    EXPECT_FALSE(bomb.choose->ActiveSelf());
    EXPECT_EQ(bomb.num->Text(), "1");
    Wait(2.6f);
    EXPECT_FALSE(tip->ActiveSelf());
}

TEST_F(GameDialogTest, ABoosterThatHasRunOutIsBoughtAndAShuffleIsUsedAtOnce) {
    std::function<void(int, int)> answer;
    data->BoosterBuyCallBack = [&](EraseBuyBooster* request) { answer = request->BuyCallback; };
    Mode().PlayGame(*data);
    Wait(1);
    const std::string before = Board();
    ZM3BoosterBtn& shuffle = Booster("in_shuffle");
    Tap(shuffle.button);
    ASSERT_TRUE(answer);
    EXPECT_TRUE(shuffle.buy->ActiveSelf());
    answer(1, 20);
    EXPECT_FALSE(shuffle.buy->ActiveSelf());
    EXPECT_EQ(Level().eraseRuntime().CostBooster, 20);

    Tap(shuffle.button);
    EXPECT_TRUE(shuffle.buy->ActiveSelf());
    EXPECT_FALSE(Level().boosterButtonPressed());
    Wait(4);
    EXPECT_NE(Board(), before);

    Mode().ExitGame();
    Step();
    answer(1, 20);  // too late to be shown
}

TEST_F(GameDialogTest, AnIdlePlayerGetsAHintButNotUnderADialog) {
    Play({Small("goal NORMAL_A 99")});
    const auto hints = [] {
        return std::ranges::any_of(TheBoard().currentMapGrid().views(),
                                   [](auto* view) { return view->root()->LocalPosition() != Vector3(); });
    };
    Stack().PushDialog("Game_Question");
    Move();
    Wait(6);
    EXPECT_FALSE(hints());
    EXPECT_EQ(Level().eraseRuntime().moveUsed, 0);
    Stack().PopDialog("Game_Question");
    EXPECT_TRUE(WaitFor(hints, 6));

    Stack().PushDialog("Game_Question");
    Send(GameEvents::EraseStartGame::Create(7, std::vector{Page(Small("goal NORMAL_A 99"))}, {}, {}, {}, true, true));
    Wait(1);
    EXPECT_EQ(Level().state(), State::PAUSED);
    Stack().PopDialog("Game_Question");
    EXPECT_TRUE(WaitFor(hints, 7));
}

TEST_F(GameDialogTest, TheTargetDialogClosesByItselfUnlessThereIsAMultiplierToChoose) {
    Play({Small("goal NORMAL_A 12")});
    Level().DisplayLevelTarget([this] { Note("begun"); });
    EXPECT_EQ(Top<ZM3GameTargetDisplayDialog>().targets[0].num->text, "12");
    EXPECT_EQ(Level().state(), State::PAUSED);
    Wait(2);
    EXPECT_EQ(Heard(), "begun");
    EXPECT_EQ(Level().state(), State::INIT);

    ZTableManager::Instance().GetGameConfigByID(1)->M3CoinLevelMultiplyStart = 7;
    for (const auto& [isEditor, multiplier] : {std::pair{true, 1}, {false, 2}}) {
        Play({Small("goal COIN 0")});
        Level().isEditor = isEditor;
        Level().DisplayLevelTarget([this] { Note("begun"); });
        Wait(3);
        EXPECT_EQ(Top<ZM3GameTargetDisplayDialog>().gemText[1]->text, "40");
        Tap("card/coins/x2");
        Top<ZM3GameTargetDisplayDialog>().OnClickX3();
        Wait(1);
        EXPECT_EQ(Heard(), "begun");
        EXPECT_EQ(Level().eraseRuntime().glodMultiply, multiplier);
        EXPECT_TRUE(Hud().goldMuls[multiplier - 1]->ActiveSelf());
    }
}

TEST_F(GameDialogTest, TheTutorialsMaskLetsOnlyItsCellsBeTouched) {
    Play({Small("goal NORMAL_A 99")});
    auto& mask = *Stack().CreateIntroMaskLayer()->Get<ZIntroMask>();
    const auto holes = [&] {
        Step();
        return mask.sceneObject->Get<engine::Graphic>()->material->values.Get<std::vector<Vector4>>(
            engine::Shader::PropertyId("_RectArr"));
    };
    mask.set_CoordAreas({{2, 0, 1, 2}, {2.5f, 0, 1, 1}});
    const Vector2 corner = Pixel(1.5f, -0.5f) - Vector2{540, 960};
    const float cell = Pixel(1, 0).x - Pixel(0, 0).x;
    EXPECT_NEAR(mask.CoordRects()[1].x, corner.x + cell / 2, 0.1);
    EXPECT_LT((holes()[0] - Vector4{corner.x - 20, corner.y - 20, cell + 40, 2 * cell + 40}).Length(), 0.1);
    EXPECT_EQ(holes()[2], Vector4());

    Move();
    EXPECT_TRUE(Level().isWaitingForInput());
    mask.TouchableWorldRects = mask.CoordRects();
    ZEraseManager::Instance().SetGuideElement({{{2, 0}, {2, 1}}});
    player.Drag(Pixel(2, 1), Pixel(3, 1));
    EXPECT_TRUE(Level().isWaitingForInput());
    Move();
    EXPECT_FALSE(Level().isWaitingForInput());

    mask.set_CoordAreas(ZIntroMask::Areas(12, {0, 0, 1, 1}));
    mask.set_InclickableCoordAreas(ZIntroMask::Areas(3, {0, 0, 2, 2}));
    ASSERT_EQ(holes().size(), 10u);
    EXPECT_GT(holes()[9].z, holes()[8].z);

    Send(EraseEndGame::Create());
    mask.set_CoordAreas({{1, 1, 1, 1}});
    EXPECT_EQ(mask.CoordAreas().size(), 12u);
    EXPECT_THAT(errors, ElementsAre("Not in game, invalid coords"));
}

}  // namespace
}  // namespace game
