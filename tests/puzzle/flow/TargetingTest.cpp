// Which cells a blast or a plane reaches, and when.

#include "FlowFixture.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TargetingTest : public FlowFixture {
protected:
    using Cells = std::vector<ZCoordinate>;

    static std::string Blank(int width, int height) {
        const std::string row = fmt::format("{}\n", fmt::join(std::string(width, '.'), " "));
        return fmt::to_string(fmt::join(std::vector(height, row), ""));
    }

    // "x,y@delay" for each message of that name, in order.
    static std::string Wave(const ZEraseMsgs& messages, std::string_view name) {
        std::vector<std::string> hits;
        for (const ZEraseMsg& message : messages) {
            const ZCoordinate at = message.elements.at(0);
            if (message.msg == name) hits.push_back(fmt::format("{},{}@{}", at.x, at.y, message.segDelay));
        }
        return fmt::to_string(fmt::join(hits, " "));
    }

    Cells Planes(int count, std::string_view kind) {
        return ZMapPickeUtil::GetRocketTarget(*runtime, *map, false, count, kind);
    }
};

TEST_F(TargetingTest, ALineRunsOutwardsPastHolesAndEnergyBombsAndStopsAtStones) {
    Begin("S = STONE_L1\nE = ENERGYBOMB_A 1\nboard\n. S . . . # E .");
    const auto row = ZPatternHelper::EraseH(*map, {3, 0}, false, false, false);
    EXPECT_EQ(Wave(row.messages, "line_erase"), "3,0@0 2,0@14 1,0@17 4,0@14 7,0@20");
    EXPECT_EQ(row.firstEnd, (ZCoordinate{1, 0}));
    EXPECT_EQ(row.secondEnd, (ZCoordinate{37, 0}));

    Begin("B = SAFEBOX_1\nboard\n. .\n. .\nB .\n. .\n. .");
    const auto column = ZPatternHelper::EraseV(*map, {0, 1}, true, false, true);
    EXPECT_EQ(Wave(column.messages, "line_erase"), "0,1@14 0,2@17 0,4@20 0,0@14");
    EXPECT_EQ(Wave(column.messages, "create_jam"), "0,1@0 0,1@12 0,4@18 0,0@12");
    EXPECT_EQ(column.secondEnd, (ZCoordinate{0, -30}));
}

TEST_F(TargetingTest, AreasGoOffRowByRowInSquaresCirclesOrDiamonds) {
    Begin(Blank(5, 5));
    const Cells cells = {{3, 4}, {2, 2}, {1, 0}, {0, 0}, ZCoordinate::invalid};
    EXPECT_EQ(Wave(ZPatternHelper::EraseBomb(*map, {0, 0}, cells, false), "bomb_erase"), "0,0@12 1,0@17 2,2@22 3,4@32");
    EXPECT_EQ(Wave(ZPatternHelper::EraseSuperBomb(*map, {0, 0}, cells, false), "line_erase"),
              "0,0@22 1,0@27 2,2@36 3,4@47");
    EXPECT_EQ(Wave(ZPatternHelper::EraseFullScreen(*map, cells, {0, 0}), "line_erase"), "0,0@2 1,0@4 2,2@10 3,4@16");

    // A box is hit once, also where the area meets only its upper right cell, and hides none of its neighbours.
    Begin("B = SAFEBOX_1\nboard\n. . .\n. . .\nB . .");
    EXPECT_THAT(ZPatternHelper::GetCFilterSafeBox(*map, {{1, 1}, {2, 1}, {0, 1}, {1, 2}}),
                testing::ElementsAreArray(Cells{{0, 1}, {2, 1}, {1, 2}}));
}

TEST_F(TargetingTest, ThreeLinesStopLaneByLaneAndCarryJamFromTheirMiddle) {
    Begin(R"(S = STONE_L2
             J = JAM
             board
             . . . . .  . .
             . S . . .  . .
             . . . . .  . .
             . . . . .J S .
             . . . . .  . .)");
    const Cells cells = ZMapPickeUtil::ThreeLine(*map, {3, 2});
    EXPECT_EQ(cells.size(), 3 * 7 + 3 * 2 - 2);
    const auto edges = ZMapPickeUtil::GetThreeLineEdges(*map, cells, {3, 2});
    EXPECT_THAT(edges[0], ElementsAre(-30, -30, 1));
    EXPECT_THAT(edges[1], ElementsAre(5, 36, 36));
    EXPECT_THAT(edges[3], ElementsAre(34, 34, 34));
    EXPECT_EQ(Wave(ZPatternHelper::CreateJamThreeLine(*map, {3, 2}), "create_jam"), "4,0@16");
    EXPECT_EQ(Wave(ZPatternHelper::CreateJamThreeLine(*map, {4, 2}), "create_jam"),
              "3,1@8 2,1@11 1,1@14 0,1@17 3,0@16 4,0@16");
}

TEST_F(TargetingTest, RaysLeaveOneAfterAnotherForWhatIsInSight) {
    Begin("I = ICE_1\nW = WOOD_1\nboard\n@ b e bI e bW b e");
    ZEraseElement& magic = Object<ZEraseElement>({0, 0});
    const auto rays = ZPatternHelper::MagicTurnSpecial("magic_turn_bomb", *map, magic, magic, false);
    EXPECT_EQ(rays.color, 5);
    EXPECT_EQ(Wave(rays.messages, "magic_turn_bomb"), "2,0@68 4,0@77 7,0@82");
    EXPECT_EQ(Wave(rays.messages, "trigger"), "2,0@102 4,0@105 7,0@108");
    EXPECT_EQ(rays.triggerFinishTime, 111);

    const auto erasing = ZPatternHelper::EraseColor(*map, magic, Object<ZEraseElement>({1, 0}), true);
    EXPECT_EQ(Wave(erasing.messages, "same_color_erase"), "0,0@97 1,0@97 6,0@97");
    EXPECT_EQ(Wave(erasing.messages, "create_jam"), "0,0@0 1,0@64 6,0@77");

    Begin("e b e b");
    EXPECT_EQ(ZMapPickeUtil::MaxColor(*map).color, 2);
}

TEST_F(TargetingTest, PlanesGoForWhatIsMostUrgentUntilEnoughAreOnTheirWay) {
    Begin(R"(W = WOOD_2
             B = BALL
             T = TIRE
             S = SAND_L1
             goal WOOD 1
             goal BALL 1
             goal SAND 1
             goal TIRE 0
             board
             T aS B .W)");
    EXPECT_THAT(Planes(6, "SuperSquare"),
                testing::ElementsAreArray(Cells{{3, 0}, {3, 0}, {2, 0}, {1, 0}, {1, 0}, {1, 0}}));

    // A large piece gets no more than it takes.
    Begin("S = SAFEBOX_1\nF = SAND_L1\ngoal SAFEBOX 1\ngoal SAND 1\nboard\n. . .F\nS . .");
    EXPECT_THAT(Planes(9, "SquareBase"), ElementsAre(ZCoordinate{2, 1}, ZCoordinate{0, 0}, ZCoordinate{0, 0}));

    // A collection item is helped by hitting what it stands on.
    Begin("C = COLLECTION1\nT = TIRE\ngoal COLLECTION 1\nboard\nC a\n. b\nT c");
    EXPECT_THAT(Planes(1, "SquareBase"), ElementsAre(ZCoordinate{0, 0}));

    EXPECT_EQ(ZMapPickeUtil::CalculateSquareFlyTime({0, 0}, {1, 0}, false), 40);
    EXPECT_EQ(ZMapPickeUtil::CalculateSquareFlyTime({0, 0}, {0, 1}, true), 25);
}

// Its flight over five cells takes 59 ticks, and over six 63. A bomb that it has carried goes off 12 later.
TEST_F(TargetingTest, APlaneHitsWhenItArrivesAndNotBefore) {
    const struct {
        std::string_view row;
        ZCoordinate swapped;  // with the first; none is a tap
        int ticks;
    } cases[] = {
        {"+ # # # # # .W", ZCoordinate::invalid, 1 + 63},
        {"a + # # # # .W", {1, 0}, 10 + 63},
        {"+ + # # # # .W", {1, 0}, 10 + 59 + 25},
        {"+ * # # # # .W", {1, 0}, 10 + 140 + 12},
    };
    for (const auto& [row, swapped, ticks] : cases) {
        BeginStill(fmt::format("W = WOOD_1\ngoal WOOD 1\nboard\n{}", row));
        Settle();
        ASSERT_TRUE(swapped == ZCoordinate::invalid ? flow->DoubleTap({0, 0}) : flow->Swap({0, 0}, swapped));
        int passed = 0;
        for (; Reached(ZLvTarget::WOOD) == 0 && passed < 500; ++passed) Tick();
        EXPECT_EQ(passed, ticks) << row;
    }
}

TEST_F(TargetingTest, APlaneWithALineTakesTheFullestOneAndUsesItUp) {
    Begin("B = BALL\ngoal BALL 9\nboard\n. a B B\nB c d e");
    EXPECT_THAT(Planes(3, "SquareLineH"), ElementsAre(ZCoordinate{1, 1}));
    EXPECT_THAT(Planes(3, "SquareLineH"), ElementsAre(ZCoordinate{0, 0}));

    Begin("B = BALL\ngoal TIRE 9\nboard\nB B");
    EXPECT_THAT(Planes(3, "SquareBomb"), IsEmpty());
}

TEST_F(TargetingTest, AGeneratorTakesEarlierTargetsAgainOnlyWhenFreshOnesRunOut) {
    Begin("U = UNIVERSALGEN1\nboard\nU a b c d e");
    const auto send = [&](int count) {
        return ZPatternHelper::UniversalGen(Object<ZEraseElement>({0, 0}), count, ZElementName::BOMB, *map).targets;
    };
    const Cells first = send(4), second = send(3);
    const Cells fresh = ZPatternHelper::GetListRemoveList({{1, 0}, {2, 0}, {3, 0}, {4, 0}, {5, 0}}, first);
    ASSERT_EQ(fresh.size(), 1);
    EXPECT_THAT(second, ElementsAre(fresh[0], first[0], first[1]));
    EXPECT_EQ(ZPatternHelper::curTargets(), second);
}

TEST_F(TargetingTest, BubblesGoToBarePiecesFirst) {
    Begin("B = BUBBLE\nJ = JELLY_L1\nW = WOOD_1\nboard\naB bB cJ dW e f");
    EXPECT_THAT(ZMapPickeUtil::GenBubble(*map), testing::ElementsAreArray(Cells{{4, 0}, {5, 0}, {2, 0}, {0, 0}}));
}

}  // namespace
}  // namespace game
