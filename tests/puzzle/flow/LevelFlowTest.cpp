// Boosters, shuffles, the ends of a level and its bonus run.

#include "FlowFixture.h"
#include "puzzle/core/board/ZPatternUtil.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using LevelFlowTest = FlowFixture;

TEST_F(LevelFlowTest, EachBoosterOfTheLevelWorksAndCostsNoMove) {
    const struct {
        bool (ZEraseFlow::*use)(ZCoordinate);
        ZCoordinate cell;
        std::string_view left;  // empty: refused
    } cases[] = {
        {&ZEraseFlow::Spade, {1, 1}, "abcX/d.fX/bc#a"},
        {&ZEraseFlow::Spade, {3, 1}, "abcX/def./bc#a"},
        {&ZEraseFlow::Spade, {3, 2}, ""},  // an energy bomb
        {&ZEraseFlow::Spade, {3, 0}, ""},  // under a curtain
        {&ZEraseFlow::Spade, {2, 0}, ""},
        {&ZEraseFlow::BoomSet, {1, 1}, "abcX/d*fX/bc#a"},
        {&ZEraseFlow::BoomSet, {3, 1}, ""},
        {&ZEraseFlow::LineEraseH, {0, 1}, "abcX/..../bc#a"},
        {&ZEraseFlow::LineEraseV, {1, 1}, "a.cX/d.fX/b.#a"},
        {&ZEraseFlow::LineEraseV, {2, 0}, ""},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        BeginStill(R"(E = ENERGYBOMB_A 9
                      S = STATUE_1
                      C = CURTAIN 1:1:5:9
                      board
                      a b c E
                      d e f S
                      b c # aC)");
        const std::string before = Picture();
        EXPECT_EQ((*flow.*row.use)(row.cell), !row.left.empty());
        Settle();
        EXPECT_EQ(Picture(), row.left.empty() ? before : row.left);
        EXPECT_EQ(runtime->moveUsed, 0);
    }
}

TEST_F(LevelFlowTest, TheHammerLandsAfterItsSwingAndLaysJamWhereThatIsTheGoal) {
    BeginStill("goal JAM 2\nboard\na b");
    ASSERT_TRUE(flow->Spade({0, 0}));
    Tick(69);
    EXPECT_EQ(Picture(), "ab");
    Tick();
    EXPECT_EQ(Picture(), ".b");
    EXPECT_EQ(Layer(ZElementLayer::SAND), "J.");
    EXPECT_EQ(Reached(ZLvTarget::JAM), 1);
}

TEST_F(LevelFlowTest, BoostersPutTheirSpecialsOnTheBoardTheDearestFirst) {
    const struct {
        bool before;
        std::vector<std::string> ids;
        std::string_view placed;  // a pattern
    } cases[] = {
        {true, {"pre_line_erase"}, "[-|]"},
        {true, {"pre_double_bomb"}, "[*]"},
        {true, {"pre_line_erase", "pre_color_erase", "pre_double_bomb"}, "@"},
        {false, {"square_erase", "color_erase"}, "[+]"},
        {false, {"line_h"}, "-"},
        {false, {"line_v"}, "[|]"},
        {true, {"in_shuffle"}, "a"},
        {true, {}, "a"},
    };
    for (const auto& row : cases) {
        BeginStill("goal NORMAL_A 5\nboard\na");
        const bool places = row.placed != "a";
        EXPECT_EQ(flow->ReplaceBoosterItems(row.before, row.ids, false), places);
        EXPECT_THAT(Picture(), testing::MatchesRegex(std::string(row.placed)));
        EXPECT_EQ(Reached(ZLvTarget::NORMAL_A), places);
    }

    BeginStill("a b c d e f a b c");
    EXPECT_TRUE(flow->ReplaceBoosterItems(false, {"bomb", "color_erase"}, true));
    EXPECT_THAT(Picture(), testing::ContainsRegex("[*]@|@[*]"));
}

TEST_F(LevelFlowTest, TheHintIsAMoveThatTheFlowAccepts) {
    BeginStill("a a b a a\nc d a d c\nd c b c d");
    const auto hint = map->GetHintMove();
    ASSERT_TRUE(hint);
    Swap(hint->from, hint->to);
    EXPECT_EQ(Picture(), "..@../cdbdc/dcbcd");
}

TEST_F(LevelFlowTest, ABoardLeftWithoutAMoveIsShuffledAndOperationsWaitForThat) {
    Begin("levelProperty.isAutoShuffle = true\nboard\na b c # |\nb c a # #\nc a b # #");
    ASSERT_TRUE(flow->DoubleTap({4, 2}));
    while (runtime->autoShuffCount == 0 && flow->timeline().CurrentTick() < 500 && listener->ends.empty()) Tick();
    Tick(140);
    EXPECT_FALSE(flow->operatableWhileSegmentsNotEmpty());
    Tick();
    EXPECT_TRUE(flow->operatableWhileSegmentsNotEmpty());
    Settle();
    EXPECT_TRUE(flow->isWaitingForInput());
    EXPECT_TRUE(map->HasPossibleMove());
    EXPECT_THAT(ZPatternUtil::FindErasePatterns(*map), IsEmpty());

    const std::string before = Picture();
    EXPECT_TRUE(flow->Shuffle());
    Settle();
    EXPECT_NE(Picture(), before);
    EXPECT_EQ(runtime->autoShuffCount, 1);
}

TEST_F(LevelFlowTest, AShuffleThatFailsEndsTheLevel) {
    Begin("levelProperty.isAutoShuffle = true\nboard\na b c\nd e f");
    EXPECT_FALSE(flow->Shuffle());
    Settle();
    EXPECT_THAT(listener->ends, ElementsAre(EraseEndType::FAILED));
    EXPECT_EQ(runtime->autoShuffCount, 0);
    EXPECT_EQ(Picture(), "abc/def");
}

TEST_F(LevelFlowTest, AKingLevelWithoutAMoveEndsInsteadOfBeingShuffled) {
    Begin("levelProperty.isAutoShuffle = true\nlevelProperty.levelType = 2\nboard\na b c # |\nb c a # #\nc a b # #");
    Tap({4, 2});
    EXPECT_THAT(listener->ends, ElementsAre(EraseEndType::FAILED));
    EXPECT_EQ(runtime->autoShuffCount, 0);
    EXPECT_EQ(Picture().substr(0, 3), "abc");
}

TEST_F(LevelFlowTest, TheLastMoveWinsOrLoses) {
    using enum EraseEndType;
    const struct {
        std::string_view head;
        bool hasBonusMode;
        std::vector<EraseEndType> ends;
    } cases[] = {
        {"limit = 1\ngoal NORMAL_A 4", true, {FAILED}},
        {"limit = 2\ngoal NORMAL_A 4", true, {}},
        {"limit = 1\ngoal NORMAL_A 3", false, {SUCCESS}},
        {"limit = 1\ngoal NORMAL_A 3", true, {BONUS_TIME}},  // for the bomb that is left
        {"limit = 1\ngoal COIN 0", false, {SUCCESS}},
    };
    for (const auto& row : cases) {
        Begin(fmt::format("{}\nboard\na a b a # *", row.head), row.hasBonusMode);
        Swap({3, 0}, {2, 0});
        Tick(10);
        EXPECT_EQ(listener->ends, row.ends) << row.head;
    }
}

TEST_F(LevelFlowTest, TimeEndsALevelOnlyWhenTheBoardRests) {
    Begin("mode = 1\nlimit = 10\nboard\na a b a # *");
    Settle();
    flow->DecreaseTime(9);
    ASSERT_TRUE(flow->Swap({3, 0}, {2, 0}));
    flow->DecreaseTime(2);
    EXPECT_THAT(listener->ends, IsEmpty());
    Settle();
    EXPECT_THAT(listener->ends, ElementsAre(EraseEndType::FAILED));

    Begin("mode = 1\nlimit = 10\ngoal COIN 0\nboard\n*", true);
    Settle();
    flow->DecreaseTime(11);
    flow->DecreaseTime(1);
    EXPECT_THAT(listener->ends, ElementsAre(EraseEndType::BONUS_TIME));

    Begin("mode = 1\nlimit = 10\ngoal COIN 0\nboard\na a b a", true);
    Settle();
    flow->DecreaseTime(11);
    flow->DecreaseTime(1);
    EXPECT_THAT(listener->ends, ElementsAre(EraseEndType::SUCCESS));
}

TEST_F(LevelFlowTest, CombosCountWhileTheyComeQuickly) {
    Begin("a");
    std::vector<int> counts;
    for (float pause : {2.f, 1.4f, 1.4f, 1.6f}) {
        StepSeconds(pause, 0.2f);
        counts.push_back(flow->Combo());
    }
    EXPECT_THAT(counts, ElementsAre(1, 2, 3, 1));
}

class BonusRunTest : public FlowFixture {
protected:
    // A level that is won from the start.
    void Win(std::string_view sketch, ZGameMode mode = ZGameMode::NORMAL) {
        Begin(fmt::format("goal NORMAL_A 0\n{}", sketch), true, mode);
        EXPECT_FALSE(flow->EnterBonusMode());
        Settle();
        EXPECT_TRUE(flow->EnterBonusMode());
    }

    void Finish() {
        Settle();
        EXPECT_THAT(listener->ends, ElementsAre(EraseEndType::BONUS_TIME, EraseEndType::SUCCESS));
    }
};

TEST_F(BonusRunTest, MovesBecomeSpecialsNineTicksApartAndThenThoseGoOffColumnByColumn) {
    Win("limit = 3\nboard\na # # b # # c");
    EXPECT_FALSE(flow->EnterBonusMode());
    std::vector<int> spent, columns;
    const Subscription spending =
        runtime->MoveChangeEvent.Add([&] { spent.push_back(flow->timeline().CurrentTick()); });
    const auto blasts = GameEvents::EraseMagicExplore::Listen([&](auto* event) {
        columns.push_back(event->element->coordinate().x);
        EXPECT_EQ(runtime->moveLeft, 0);
    });
    const int start = flow->timeline().CurrentTick();
    Finish();
    EXPECT_THAT(spent, ElementsAre(start + 1, start + 9, start + 18));
    ASSERT_EQ(columns.size(), 3);
    EXPECT_EQ(columns.front(), 0);
    EXPECT_EQ(Picture(), ".##.##.");
    EXPECT_GE(runtime->bonusScore, 3 * 2);
    EXPECT_EQ(runtime->successMoveLeft, 3);
    ZEventManager::Instance().RemoveListener(blasts.Get());
}

TEST_F(BonusRunTest, ASpecialThatCannotGoOffIsPassedOverAndOneUnderACoverIsTriedAgain) {
    Win(R"(limit = 0
           C = CURTAIN 1:1:5:9
           W = WOOD_1
           J = JELLY_L2
           board
           |C |W |J |)");
    Finish();
    EXPECT_EQ(Picture(), "||..");
    EXPECT_EQ(runtime->bonusScore, 2 * 2);
}

TEST_F(BonusRunTest, ALevelThatIsWonStaysWon) {
    // Sand that is spilt during the run raises the goal again.
    Win("limit = 0\ngoal SPREAD_SAND 0\nboard\na # |");
    runtime->goal->GenerateElement(ZElementName::SPREAD_SAND);
    Finish();

    // A coin level that has run out of moves keeps one second, and the special that the run makes is a move again.
    Begin("mode = 1\nlimit = 4\ngoal COIN 0\nboard\na", true);
    Settle();
    ASSERT_TRUE(flow->EnterBonusMode());
    Finish();
}

TEST_F(BonusRunTest, KingLevelsAndChallengesTurnNothing) {
    Win("limit = 3\nlevelProperty.levelType = 2\nboard\na b |");
    Finish();
    EXPECT_EQ(Picture(), "ab|");

    Win("limit = 3\nboard\na b |", ZGameMode::CHALLENGE);
    Finish();
    EXPECT_EQ(Picture(), "ab.");
}

TEST_F(BonusRunTest, MatchingStopsAtTheLimitOfNewSpecials) {
    for (const auto& [made, left] : {std::pair(9, "#.#/..."), std::pair(10, "#.#/aaa")}) {
        Win("limit = 0\nW = WOOD_1\nboard\n# | #\na aW a");
        runtime->bonusTimeSpecial = made;
        Finish();
        EXPECT_EQ(Picture(), left);
    }
}

}  // namespace
}  // namespace game
