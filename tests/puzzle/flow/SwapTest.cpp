#include "FlowFixture.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/rules/ZSwapOverUtil.h"

namespace game {
namespace {

using testing::Contains;

class SwapTest : public FlowFixture {
protected:
    // Nine by seven statues that any blast breaks. The pair lies at (2, 3) and (3, 3), the only colour at (5, 5).
    static std::string Statues(char moved, char onto, const std::vector<ZCoordinate>& balls) {
        std::vector<std::string> rows(7, "SSSSSSSSS");
        rows[3].replace(2, 2, {moved, onto});
        rows[5][5] = 'a';
        for (ZCoordinate at : balls) rows[at.y][at.x] = 'B';
        std::string sketch = "S = STATUE_1\nB = BALL\nK = MEDICALKIT_1\ngoal BALL 9\nboard\n";
        for (int y = 6; y >= 0; --y) sketch += fmt::format("{}\n", fmt::join(rows[y], " "));
        return sketch;
    }
};

TEST_F(SwapTest, EachPairHasItsBlast) {
    const struct {
        char moved, onto;
        std::string_view action;
        std::vector<ZCoordinate> balls;  // what planes go for
        std::string_view left;
    } cases[] = {
        {'-', 'b', "LineH", {{0, 6}}, "XXXXXXXXX/XXXXXaXXX/XXXXXXXXX/........./XXXXXXXXX/XXXXXXXXX/XXXXXXXXX"},
        {'b', '|', "LineV", {{0, 6}}, "XX.XXXXXX/XX.XXaXXX/XX.XXXXXX/XX.bXXXXX/XX.XXXXXX/XX.XXXXXX/XX.XXXXXX"},
        {'*', 'b', "Bomb", {{0, 6}}, "XXXXXXXXX/X.....XXX/X.....XXX/X.....XXX/X.....XXX/X.....XXX/XXXXXXXXX"},
        {'+', 'b', "SquareBase", {{0, 6}}, ".XXXXXXXX/XXXXXaXXX/XXX.XXXXX/XX...XXXX/XXX.XXXXX/XXXXXXXXX/XXXXXXXXX"},
        {'+', 'K', "medicalkit", {{0, 6}}, ".XXXXXXXX/XXXXXaXXX/XXX.XXXXX/XX...XXXX/XXX.XXXXX/XXXXXXXXX/XXXXXXXXX"},
        {'a', '@', "EraseColor", {{0, 6}}, "XXXXXXXXX/XXXXX.XXX/XXXXXXXXX/XX..XXXXX/XXXXXXXXX/XXXXXXXXX/XXXXXXXXX"},
        {'-', '-', "LineCross", {{0, 6}}, "XXX.XXXXX/XXX.XaXXX/XXX.XXXXX/........./XXX.XXXXX/XXX.XXXXX/XXX.XXXXX"},
        {'|', '*', "LineBomb", {{0, 6}}, "XX...XXXX/XX...aXXX/........./........./........./XX...XXXX/XX...XXXX"},
        {'*', '*', "SuperBomb", {{0, 6}}, "........X/........X/........X/........X/........X/........X/........X"},
        {'@', '@', "FullScreen", {{0, 6}}, "........./........./........./........./........./........./........."},
        {'@', '|', "LineColor", {{0, 6}}, "XXXXXXXXX/........./XXXXXXXXX/XX..XXXXX/XXXXXXXXX/XXXXXXXXX/XXXXXXXXX"},
        {'*', '@', "BombColor", {{0, 6}}, "XXX.....X/XXX.....X/XXX.....X/XX......X/XXXXXXXXX/XXXXXXXXX/XXXXXXXXX"},
        {'@', '+', "SquareColor", {{0, 6}}, ".XXXXXXXX/XXXXX.XXX/XXXXXXXXX/XX..XXXXX/XXXXXXXXX/XXXXXXXXX/XXXXXXXXX"},
        {'+', '-', "SquareLineH", {{0, 6}}, "........./XXXXXaXXX/XXX.XXXXX/XX...XXXX/XXX.XXXXX/XXXXXXXXX/XXXXXXXXX"},
        {'|', '+', "SquareLineV", {{0, 6}}, ".XXXXXXXX/.XXXXaXXX/.XX.XXXXX/.X...XXXX/.XX.XXXXX/.XXXXXXXX/.XXXXXXXX"},
        {'+',
         '*',
         "SquareBomb",
         {{4, 0}, {8, 4}},
         "XXXXXXXXX/XXXXXaXXX/XXX....../XX......./XXX....../XXXX...../XXXX....."},
        {'+',
         '+',
         "SuperSquare",
         {{0, 0}, {0, 6}, {8, 0}},
         ".XXXXXXXX/XXXXXaXXX/XXX.XXXXX/XX...XXXX/XXX.XXXXX/XXXXXXXXX/.XXXXXXX."},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.action);
        BeginStill(Statues(row.moved, row.onto, row.balls));
        Seed(2);  // a line that a colour special makes lies flat
        EXPECT_EQ(ZSwapOverUtil::GetActionName(Object<ZEraseElement>({2, 3}).GetGroupString(),
                                               Object<ZEraseElement>({3, 3}).GetGroupString()),
                  row.action);
        Swap({2, 3}, {3, 3});
        EXPECT_EQ(Picture(), row.left);
        EXPECT_EQ(runtime->moveUsed, 1);
    }
}

TEST_F(SwapTest, EachShapeLeavesItsSpecialWhereThePieceWasMoved) {
    const struct {
        std::string_view board, left;
    } cases[] = {
        {"a b a # #\n# a # # #", "...##/#b###"},
        {"a b a a #\n# a # # #", ".|..#/#b###"},
        {"a a # # #\na b # # #\n# a # # #", "..###/.+###/#b###"},
        {"# a # # #\n# a # # #\na b a # #\n# a # # #", "#.###/#.###/.*.##/#b###"},
        {"# a # # #\n# a # # #\n# b a a #\n# a # # #", "#.###/#.###/#*..#/#b###"},
    };
    for (const auto& row : cases) {
        BeginStill(row.board);
        Swap({1, 0}, {1, 1});
        EXPECT_EQ(Picture(), row.left);
    }
    BeginStill("a a b a a\n# # a # #");
    Swap({2, 0}, {2, 1});
    EXPECT_EQ(Picture(), "..@../##b##");
    EXPECT_EQ(runtime->combineSpecial, 1);
}

TEST_F(SwapTest, ASpecialMadeByTheSwapOutlivesTheBlastOfTheSwappedOne) {
    BeginStill("a | a a\n# a # #\n# c # #");
    Swap({1, 1}, {1, 2});
    EXPECT_EQ(Picture(), ".|../#.##/#.##");
}

TEST_F(SwapTest, AColourSwapLeavesAPlainThreeToItsRaysButLetsAFourMakeItsSpecial) {
    BeginStill("a @ a a\n# a # #");
    Swap({1, 0}, {1, 1});
    EXPECT_EQ(Picture(), ".|../#.##");

    BeginStill("a @ a\n# a #");
    ASSERT_TRUE(flow->Swap({1, 0}, {1, 1}));
    Tick(60);
    EXPECT_EQ(Picture(), "aaa/#.#");
    Settle();
    EXPECT_EQ(Picture(), ".../#.#");
}

TEST_F(SwapTest, WithoutComposingASpecialIsCountedAndTakenOutButJamStillSpreads) {
    BeginStill("levelProperty.isComposeTNT = false\nJ = JAM\nboard\naJ b a a\n# a # c");
    Swap({1, 0}, {1, 1});
    EXPECT_EQ(Picture(), "..../#b#c");
    EXPECT_EQ(runtime->combineSpecial, 1);

    Hit({3, 0}, "create_jam");
    EXPECT_EQ(Layer(ZElementLayer::SAND), "JJJJ/...J");
    EXPECT_EQ(Picture(), "..../#b#c");
}

TEST_F(SwapTest, ActionsThatNobodyKnowsAreLoggedAndChangeNothing) {
    ZTableManager::Instance().LoadOneTable("m3_swap", R"([{"id": "bomb", "normal": "Dance"}])");
    ZTableManager::Instance().LoadOneTable("m3_msg", R"([{"id": "normal", "bomb_erase": "sing"},
                                                         {"id": "collection", "bomb_erase": "default"}])");
    BeginStill("C = COLLECTION1\nboard\n* a C");
    Swap({0, 0}, {1, 0});
    Hit({1, 0});
    Hit({2, 0});
    EXPECT_EQ(Picture(), "*aX");
    EXPECT_EQ(runtime->moveUsed, 0);
    EXPECT_THAT(log.Lines(), testing::IsSupersetOf({"No swap action: Dance", "No msg action: sing, group: NORMAL",
                                                    "No msg action: default, group: COLLECTION"}));
}

TEST_F(SwapTest, TwoTapsSwapNeighboursAndOneSetsASpecialOff) {
    BeginStill("a b a -\nc a d #");
    EXPECT_FALSE(flow->SingleTap({0, 0}));
    EXPECT_FALSE(flow->SingleTap({1, 1}));  // diagonal
    EXPECT_FALSE(flow->SingleTap({3, 0}));  // a hole forgets the first tap
    EXPECT_FALSE(flow->SingleTap({1, 0}));
    EXPECT_TRUE(flow->SingleTap({1, 1}));
    Settle();
    EXPECT_EQ(Picture(), "...-/cbd#");

    EXPECT_TRUE(flow->SingleTap({3, 1}));
    Settle();
    EXPECT_EQ(Picture(), "..../cbd#");
    EXPECT_EQ(runtime->moveUsed, 2);
}

TEST_F(SwapTest, APlaneWithoutATargetStillClearsItsCross) {
    BeginStill("S = STATUE_1\nboard\nS + S S");
    Tap({1, 0});
    EXPECT_EQ(Picture(), "...X");
    EXPECT_THAT(log.Lines(), Contains("Square_Erase"));
}

}  // namespace
}  // namespace game
