#include "LevelFixture.h"
#include "puzzle/events/BoosterEvents.h"

namespace game {
namespace {

using namespace GameEvents;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class LevelTest : public LevelFixture {
protected:
    LevelTest() {
        EraseGameFinish::Listen(
            [this](auto* end) { heard.push_back(fmt::format("finish {} {}", end->success, end->Settlement)); });
        EraseExitGame::Listen([this](auto*) { heard.push_back("exit"); });
        GameLevelPageStarted::Listen([this](auto* page) { pages.push_back(page->levelPageId); });
        UseBoosterItemDone::Listen([this](auto* used) { heard.push_back("used " + used->boosterId); });
    }

    // Swapping <2,0> up erases three a. The row of b is a second move.
    static std::string Small(std::string_view head) {
        return fmt::format("{}\nboard\nb b d b\nd e f e\nf d a f\na a e d", head);
    }
    static void Act(ZEraseActionType type, ZCoordinate cell, ZDirection direction = {}) {
        Send(EraseAction::Create(type, cell, direction));
    }
    static void Move() { Act(ZEraseActionType::DRAG, {2, 0}, ZDirection::TOP); }

    std::vector<std::string> heard, pages;
};

TEST_F(LevelTest, EachKindOfLevelEndsByItsOwnRoad) {
    const std::pair<const char*, const char*> cases[] = {
        {"limit = 1\ngoal NORMAL_A 4", "finish false false"},
        {"limit = 1\ngoal NORMAL_A 3", "finish true true"},
        {"limit = 3\ngoal NORMAL_A 3", "finish true true"},  // after a bonus run
        {"limit = 1\ngoal COIN 0", "finish true true"},
        {"goal NORMAL_A 3\nlevelProperty.levelType = 2", "finish true true"},
        {"goal NORMAL_A 3\nlevelProperty.levelType = 3", "exit"},
        {"goal NORMAL_A 3\nlevelProperty.levelType = 4", "finish true false"},
    };
    for (const auto& [head, end] : cases) {
        heard.clear();
        Start({Small(head)});
        Move();
        Wait(12);
        EXPECT_THAT(heard, ElementsAre(end)) << head;
        EXPECT_FALSE(Level().canOperate());
    }
}

TEST_F(LevelTest, TheBonusRunSpendsTheMovesThatAreLeft) {
    Start({Small("limit = 3\ngoal NORMAL_A 3")});
    Move();
    Wait(12);
    EXPECT_EQ(Level().eraseRuntime().successMoveLeft, 2);
    EXPECT_EQ(Level().eraseRuntime().moveLeft, 0);
    EXPECT_GE(Level().eraseRuntime().bonusScore, 4);
}

TEST_F(LevelTest, PagesFollowEachOtherAndBoostersWaitForTheLast) {
    Start({Small("goal NORMAL_A 3"), Small("limit = 9\ngoal NORMAL_B 3")}, {"pre_double_bomb"});
    EXPECT_THAT(heard, IsEmpty());
    Move();
    Wait(3);
    EXPECT_THAT(pages, ElementsAre("7_0", "7_1"));
    EXPECT_THAT(heard, ElementsAre("used pre_double_bomb"));
    EXPECT_EQ(Level().eraseRuntime().moveLeft, 9);
    EXPECT_THAT(Picture(*Level().eraseMap()), HasSubstr("*"));
    EXPECT_TRUE(Level().CanUserBooster());
}

TEST_F(LevelTest, TheClockRunsFromTheFirstMoveAndNotInAPause) {
    Start({Small("mode = 1\nlimit = 5\ngoal NORMAL_A 99\ncreator a b d e\nlevelProperty.isAutoShuffle = true")});
    Wait(6);
    EXPECT_EQ(Level().eraseRuntime().timeLeft, 5);
    Move();
    Wait(1);
    Level().Pause(true);
    Level().Pause(true);
    Wait(6);
    EXPECT_NEAR(Level().eraseRuntime().timeLeft, 4, 0.05);
    Level().Resume();
    Wait(4.5f);
    EXPECT_THAT(heard, ElementsAre("finish false false"));
}

TEST_F(LevelTest, MoreMovesLetALostLevelGoOn) {
    Start({Small("limit = 1\ngoal NORMAL_A 99")});
    Move();
    Wait(3);
    ASSERT_THAT(heard, ElementsAre("finish false false"));
    Send(EraseIncreaseMove::Create(5, {"line_h"}, false));
    Wait(1);
    EXPECT_EQ(Level().eraseRuntime().moveLeft, 5);
    EXPECT_THAT(Picture(*Level().eraseMap()), HasSubstr("-"));
    EXPECT_TRUE(Level().CanUserBooster());
}

TEST_F(LevelTest, AHammerStrikesThoughMovesAreGivenWhileItSwings) {
    Start({Small("limit = 3\ngoal NORMAL_A 99")});
    Level().OnBooster("in_one_erase", 0);
    Act(ZEraseActionType::TAP, {0, 3});
    Wait(0.1f);
    Send(EraseIncreaseMove::Create(5, {}, false));
    EXPECT_EQ(Level().state(), ZEraseMapController::State::INIT);
    Wait(4);
    EXPECT_EQ(Picture(*Level().eraseMap()), ".bdb/defe/fdaf/aaed");
    EXPECT_FALSE(Level().eraseMap()->GetCell(0, 3)->IsBlocked());
    Move();
    Wait(2);
    EXPECT_EQ(Level().eraseRuntime().moveLeft, 7);
}

TEST_F(LevelTest, MaskAndGuideConfineThePlayer) {
    Start({Small("goal NORMAL_A 99")});
    const auto isAccepted = [&] {
        Move();
        return !Level().isWaitingForInput();
    };
    Send(EraseSetActionAllowed::Create({ZEraseActionType::TAP}));
    EXPECT_FALSE(isAccepted());
    Send(EraseSetActionAllowed::Create({ZEraseActionType::ALL}));
    for (const std::vector<ZCoordinate>& guide :
         std::vector<std::vector<ZCoordinate>>{{}, {{2, 0}}, {{2, 0}, {1, 0}}}) {
        ZEraseManager::Instance().SetGuideElement(guide);
        EXPECT_FALSE(isAccepted()) << guide.size();
    }
    ZEraseManager::Instance().SetGuideElement({{{2, 1}, {2, 0}}});
    EXPECT_TRUE(isAccepted());

    Send(EraseSetActionAllowed::Create({ZEraseActionType::TAP}));
    Send(EraseEndGame::Create());
    Start({Small("goal NORMAL_A 99")});
    EXPECT_TRUE(isAccepted()) << "the mask outlives its level";
}

TEST_F(LevelTest, AnArmedBoosterTakesTheNextTap) {
    const struct {
        const char* id;
        int index;
        ZCoordinate cell;
        const char* board;  // null: refused
    } cases[] = {
        {"in_one_erase", 0, {0, 3}, ".bdb/defe/fdaf/aaed"},
        {"in_bomb_set", 0, {0, 3}, "*bdb/defe/fdaf/aaed"},
        {"in_line_erase_h", 0, {0, 3}, "..../defe/fdaf/aaed"},
        {"in_line_erase", 0, {0, 3}, "..../defe/fdaf/aaed"},
        {"in_line_erase_v", 0, {3, 3}, "b.../deb./fdaf/aaed"},
        {"in_one_erase", 0, {9, 9}, nullptr},
        {"bomb", 0, {0, 3}, nullptr},
    };
    for (const auto& [id, index, cell, board] : cases) {
        Start({Small("goal NORMAL_A 99")});
        heard.clear();
        Level().OnBooster(id, index);
        Move();  // refused meanwhile
        Act(ZEraseActionType::TAP, cell);
        EXPECT_EQ(heard, board ? std::vector{std::string("used ") + id} : std::vector<std::string>()) << id;
        EXPECT_FALSE(Level().boosterButtonPressed());
        Wait(4);
        EXPECT_EQ(Picture(*Level().eraseMap()), board ? board : "bbdb/defe/fdaf/aaed") << id;
        EXPECT_EQ(Level().eraseRuntime().moveUsed, 0);
    }
}

TEST_F(LevelTest, ACurtainOpensWithoutAViewAndIsForgottenWithItsLevel) {
    const std::string sketch = "goal NORMAL_B 99\nC = CURTAIN 2:1:0:3\nboard\nd e a\na a d\n*C . f";
    Start({sketch});
    EXPECT_TRUE(LevelContext::Instance().page().IsUnderCurtain({1, 0}));
    Start({Small("goal NORMAL_A 99")});
    EXPECT_FALSE(LevelContext::Instance().page().IsUnderCurtain({1, 0}));

    Start({sketch});
    Level().DragElement({2, 1}, ZDirection::TOP);
    Wait(5);
    EXPECT_FALSE(Level().eraseMap()->GetElement({1, 0}, ZElementLayer::CURTAIN));
    EXPECT_EQ(Picture(*Level().eraseMap()), ".../d.d/*ef");  // e has fallen in
    EXPECT_TRUE(Level().DoubleTapElement({0, 0}));
}

TEST_F(LevelTest, ACurtainOfALaterPageWaitsForIt) {
    Start({Small("goal NORMAL_A 3"), "goal NORMAL_B 99\nC = CURTAIN 3:1:0:3\nboard\nd e a\na a d\n*C e f"});
    const auto curtain = [] { return LevelContext::Instance().page().curCurtainInfo[ZElementName::NORMAL_A]; };
    EXPECT_FALSE(curtain());
    Move();
    Wait(4);
    ASSERT_EQ(Level().eraseRuntime().currentPage(), 1);
    EXPECT_EQ(curtain()->curtainEraseElementNumber, 3);
}

TEST_F(LevelTest, AChainDoesNotEndWhileAHoleSitsOutItsDelay) {
    Start({"goal NORMAL_A 99\ncreator b\nboard\nd # * *"});
    Level().eraseMap()->GetCell(0, 0)->DropDelay = 1;
    Level().OnBooster("in_one_erase", 0);
    ASSERT_TRUE(Level().BoosterTapElement({0, 0}));
    Wait(4);
    EXPECT_EQ(Picture(*Level().eraseMap()), "b#**");
}

TEST_F(LevelTest, AListenerMayEndTheGameFromInsideATick) {
    const auto endGame = [](auto*) { Send(EraseEndGame::Create()); };
    for (const auto& listen : std::vector<std::function<Ref<ZEventListener>()>>{
             [&] { return EraseGameFinish::Listen(endGame); }, [&] { return SwapFinish::Listen(endGame); },
             [&] { return EraseGamePageChanged::Listen(endGame); },
             [&] { return EraseLevelOperated::Listen(endGame); }}) {
        const Ref<ZEventListener> listener = listen();
        Start({Small("goal NORMAL_A 3"), "goal NORMAL_A 3\nboard\na b"});
        Move();
        Wait(3);
        EXPECT_FALSE(ZEraseManager::Instance().IsInM3());
        ZEventManager::Instance().RemoveListener(listener.Get());
    }
}

TEST_F(LevelTest, ALevelThatCannotBePlayedIsRefused) {
    support::LoadTables("[PuzzleMiniLevel_QRV]\n id=1 json=nowhere  id=2 json=plain");
    const auto game = MakeRef<PuzzleMiniBattleInitData>();
    game->StartGameCallBack = [&] { heard.push_back("started"); };
    for (const std::vector<int>& ids : std::vector<std::vector<int>>{{}, {1}, {2, 3}}) {
        game->LevelIds = ids;
        EXPECT_THROW(ZEraseManager::Instance().SendStartGameEvent(*game), LevelError);
        EXPECT_FALSE(ZEraseManager::Instance().IsInM3());
    }
    EXPECT_THAT(log.Lines(), Contains("GetLevelDataById error level=3"));
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("Level 3, layers: there is no layer OBJECT")));
    game->LevelIds = {2};
    ZEraseManager::Instance().SendStartGameEvent(*game);
    EXPECT_THAT(heard, ElementsAre("started"));
}

}  // namespace
}  // namespace game
