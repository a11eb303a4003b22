#include "FlowFixture.h"
#include "foundation/text/Split.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/flow/messages/ZPatternHelper.h"

namespace game {
namespace {

using testing::ElementsAre;

class ObstacleTest : public FlowFixture {
protected:
    int Count(ZElementName name, ZElementLayer layer = ZElementLayer::OBJECT) const {
        return map->CountElementOfName(name, layer);
    }

    // A whole move that touches nothing: a line that is tapped, in a cell of its own.
    void MoveElsewhere(ZCoordinate free) {
        map->CreateFixedElement(free, ZElementName::LINE_V, "", ZElementLayer::OBJECT);
        Tap(free);
    }
};

TEST_F(ObstacleTest, EachLosesALevelWithEachHitAndCountsOnceWhenItGoes) {
    const struct {
        std::string_view states, goal;
        bool feelsNeighbours = true;
    } cases[] = {
        {"SAND_L3 SAND_L2 SAND_L1", "SAND", false},
        {"SPREAD_SAND", "SPREAD_SAND", false},
        {"CIRRUS_L3 CIRRUS_L2 CIRRUS_L1", "CIRRUS"},
        {"JELLY_L3 JELLY_L2 JELLY_L1", "JELLY", false},
        {"HANOI_L3 HANOI_L2 HANOI_L1", "HANOI"},
        {"STONE_L2 STONE_L1", "STONE", false},
        {"BULB_2 BULB_1", "BULB"},
        {"ICE_2 ICE_1", "ICE"},
        {"WOOD_4 WOOD_3 WOOD_2 WOOD_1", "WOOD"},
        {"STATUE_3 STATUE_2 STATUE_1", "STATUE", false},
        {"MEDICALKIT_2 MEDICALKIT_1", "MEDICALKIT", false},
        {"MEDICALKIT_1", "MEDICALKIT"},
        {"SAFEBOX_4 SAFEBOX_3 SAFEBOX_2 SAFEBOX_1 SAFEBOX_0", "SAFEBOX", false},
        {"COLOR_BOX3 COLOR_BOX2 COLOR_BOX1", "COLORWOOD"},
        {"JEWELRY_BOX2 JEWELRY_BOX1", "JEWELRY_BOX"},
        {"GARDEN5 GARDEN4 GARDEN3 GARDEN2 GARDEN1", "GARDEN"},
        {"BALLOON", "BALLOON"},
        {"BALL", "BALL"},
        {"TIRE", "TIRE"},
        {"COIN", "COIN"},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.states);
        const std::vector<std::string> states = Split(row.states, ' ');
        const std::string sketch = fmt::format("X = {} 2\ngoal {} 9\nboard\n. .\n.X .", states[0], row.goal);
        BeginStill(sketch);
        Hit({0, 0}, "neighbor_notify", 2);
        EXPECT_EQ(Top({0, 0}) != states[0], row.feelsNeighbours);

        BeginStill(sketch);
        for (const std::string& state : states) {
            EXPECT_EQ(Top({0, 0}), state);
            EXPECT_EQ(runtime->goal->targets()[0]->current, 0);
            Hit({0, 0});
        }
        EXPECT_EQ(Top({0, 0}), row.goal == "GARDEN" ? "SAND_L2" : "");
        EXPECT_EQ(runtime->goal->targets()[0]->current, 1);
    }
}

TEST_F(ObstacleTest, AMatchWearsFloorsPopsBubblesAndHitsEachNeighbourOnce) {
    BeginStill(R"(S = SAND_L2
                  B = BUBBLE
                  J = JELLY_L1
                  G = GARDEN3
                  W = WOOD_2
                  board
                  .  . #  #
                  G  . #  #
                  aS aB b a
                  cW # aJ #)");
    Swap({3, 1}, {2, 1});
    EXPECT_EQ(Top({0, 1}), "SAND_L1");
    EXPECT_EQ(Top({1, 1}), "");
    EXPECT_EQ(Top({1, 3}), "GARDEN2");
    EXPECT_EQ(Top({0, 0}), "WOOD_1");
    EXPECT_EQ(Top({2, 0}), "JELLY_L1");
}

TEST_F(ObstacleTest, JellyTakesAMatchForItsPiece) {
    BeginStill("J = JELLY_L1\nboard\naJ a b a");
    Swap({3, 0}, {2, 0});
    EXPECT_EQ(Picture(), "a..b");
    EXPECT_EQ(Top({0, 0}), "NORMAL_A");
}

TEST_F(ObstacleTest, ABlastHitsALargeBoxOnceButADishOnEachCellAndStopsAtAStone) {
    BeginStill("S = SAFEBOX_3\nD = DISH 6\ngoal PLANT 9\nboard\n. . . . .\nS . * D .");
    Tap({2, 0});
    EXPECT_EQ(Top({0, 0}), "SAFEBOX_2");
    EXPECT_EQ(Reached(ZLvTarget::PLANT), 4);
    for (int i = 0; i < 3; ++i) Hit({4, 1});
    EXPECT_EQ(Reached(ZLvTarget::PLANT), 6);
    EXPECT_EQ(Picture(), "XX.../XX...");

    BeginStill("S = STONE_L1\nboard\na S b - c # d");
    Tap({3, 0});
    EXPECT_EQ(Picture(), "a....#.");
}

TEST_F(ObstacleTest, RaysOnAllSidesOfAnObstacleTakeOneLevelOffIt) {
    BeginStill(R"(W = WOOD_4
                  I = ICE_2
                  C = CIRRUS_L3
                  board
                  a .W a  .
                  # a  aI a
                  @ #  aC a)");
    Tap({0, 0});
    EXPECT_EQ(Layer(ZElementLayer::WOOD), ".3../..../....");
    EXPECT_EQ(Layer(ZElementLayer::ICE), "..../..1./....");
    EXPECT_EQ(Layer(ZElementLayer::CIRRUS), "..../..../..2.");
}

TEST_F(ObstacleTest, ColourBoxesAndCakesWantTheirColours) {
    BeginStill("B = COLOR_BOX2 2\nC = RAINBOW_CAKE 3:2|1:1\ngoal TOWEL 9\nboard\n. . .\n.B C .");
    Hit({0, 0}, "neighbor_notify", 1);
    EXPECT_EQ(Top({0, 0}), "COLOR_BOX2");

    const Ref cake = &Object<ZEraseTowelElement>({1, 0});
    Hit({1, 0}, "neighbor_notify", 2);
    Hit({2, 1}, "neighbor_notify", 3);
    EXPECT_THAT(cake->towelList, ElementsAre(1, -1, 3));
    Hit({1, 0});
    EXPECT_THAT(cake->towelList, ElementsAre(-1, -1, 3));
    Hit({1, 0});
    EXPECT_EQ(Picture(), ".../...");
    EXPECT_EQ(Reached(ZLvTarget::TOWEL), 3);
}

TEST_F(ObstacleTest, ShellsGoTogetherAndDiamondsAsSoonAsTheyAreFree) {
    BeginStill("S = SHELL1\nT = SHELL3\nD = DIAMOND\nW = WOOD_1\ngoal DIAMOND 9\nboard\nS T DW");
    Hit({0, 0});
    Hit({1, 0});
    EXPECT_EQ(Picture(), "XXX");
    Hit({1, 0});
    EXPECT_EQ(Picture(), "..X");
    Hit({2, 0});
    EXPECT_EQ(Picture(), "...");
    EXPECT_EQ(Reached(ZLvTarget::DIAMOND), 1);
}

TEST_F(ObstacleTest, CollectionItemsLeaveAtTheirExitsOnlyAlsoWhenTheyLandLast) {
    Begin("C = COLLECTION1\nx = in collectionTarget.collectPos\ngoal COLLECTION 9\nboard\nC C\nax .");
    Hit({0, 1});
    EXPECT_EQ(Picture(), "X./aX");
    Hit({0, 0});
    EXPECT_EQ(Picture(), "../.X");
    EXPECT_EQ(Reached(ZLvTarget::COLLECTION), 1);
}

TEST_F(ObstacleTest, ALogGetsShorterFromItsFarEnd) {
    BeginStill("L = LOGGERS 0:0:3:3\ngoal LOGGERS 9\nboard\nL . . .");
    for (std::string_view left : {"XXX.", "XX..", "...."}) {
        Hit({1, 0});
        EXPECT_EQ(Picture(), left);
    }
    EXPECT_EQ(Reached(ZLvTarget::LOGGERS), 3);
}

TEST_F(ObstacleTest, ARopeGoesWithItsHeadButLeavesWhatAnotherRopeCrosses) {
    BeginStill(R"(H = ROPE_HEAD2
                  h = ROPE_HEAD1
                  r = ROPE_BODY
                  rope 2 0,1 1,1 2,1
                  rope 3 1,2 1,1 1,0
                  goal ROPE_HEAD 9
                  board
                  .  .h .
                  .H .r .r
                  .  .r .)");
    Hit({1, 1});
    Hit({0, 1}, "neighbor_notify", 3);
    EXPECT_EQ(Layer(ZElementLayer::ROPE), ".1./211/.1.");
    Hit({0, 1}, "neighbor_notify", 2);
    EXPECT_EQ(Layer(ZElementLayer::ROPE), ".1./111/.1.");
    Hit({0, 1}, "neighbor_notify", 2);
    EXPECT_EQ(Layer(ZElementLayer::ROPE), ".1./.1./.1.");
    Hit({1, 2});
    EXPECT_EQ(Layer(ZElementLayer::ROPE), ".../.../...");
    EXPECT_EQ(Reached(ZLvTarget::ROPE_HEAD), 2);
}

TEST_F(ObstacleTest, JamSpreadsWithMatchesAndBlastsUntilSomethingCannotTakeIt) {
    const struct {
        std::string_view board, jam;
    } cases[] = {
        {"- a bJ c S d", "..JJ.."}, {"-J a S b cJ d", "JJ..JJ"}, {"*J a S b", "JJ.."},
        {"@J a b a", "JJ.J"},       {"+J S S a", "J..J"},
    };
    for (const auto& row : cases) {
        BeginStill(fmt::format("J = JAM\nS = STATUE_3\nboard\n{}", row.board));
        Tap({0, 0});
        EXPECT_EQ(Layer(ZElementLayer::SAND), row.jam) << row.board;
    }

    BeginStill("J = JAM\nS = STATUE_3\nboard\naJ b S c");
    ASSERT_TRUE(flow->LineEraseH({0, 0}));
    Settle();
    EXPECT_EQ(Layer(ZElementLayer::SAND), "JJ.J");

    BeginStill("B = JAM_BAG2\ngoal JAM 9\nboard\na b c\nd B e\nf a b");
    Hit({1, 1});
    EXPECT_EQ(Top({1, 1}), "JAM_BAG1");
    Hit({1, 1});
    EXPECT_EQ(Layer(ZElementLayer::SAND), ".J./JJJ/.J.");
    EXPECT_EQ(Picture(), "a.c/.../f.b");
    EXPECT_EQ(Reached(ZLvTarget::JAM), 5);
}

TEST_F(ObstacleTest, SandComesFromJarsAndGrowsWithEachMoveThatLeavesItAlone) {
    BeginStill("J = SPREAD_SAND_JAR2\nS = STATUE_3\ngoal SPREAD_SAND 20\nboard\nJ a b c # .\nS d # # # #");
    Hit({0, 1});
    Hit({0, 1});
    EXPECT_EQ(Layer(ZElementLayer::SAND), "11..../.1....");
    EXPECT_EQ(runtime->goal->targets()[0]->need, 20 - 9 + 3);

    MoveElsewhere({5, 1});
    EXPECT_EQ(Layer(ZElementLayer::SAND), "111.../.1....");
    MoveElsewhere({0, 1});
    EXPECT_EQ(Layer(ZElementLayer::SAND), ".11.../.1....");
}

TEST_F(ObstacleTest, GardensCountTheCellsThatTheyNewlyCover) {
    BeginStill("G = GARDEN1\nboard\n. . . . .\n. . . . .\nG . a G .");
    std::vector<int> added;
    const auto adding = GameEvents::AddCollectTarget::Listen([&](auto* event) { added.push_back(event->number); });
    Hit({0, 0});
    EXPECT_EQ(Layer(ZElementLayer::SAND), "222../222../222..");
    Hit({2, 2});
    Hit({2, 2});
    Hit({2, 1});
    Hit({3, 0});
    EXPECT_EQ(Layer(ZElementLayer::SAND), "22222/22222/22222");

    // Of the sand that lies there already, one is erased before the garden's comes. The flap is shut.
    BeginStill("G = GARDEN1\nS = SAND_L1\nF = FLAP true\nboard\n.S .S .F\n.  .  .\nG  .  .S");
    flow->InsertMsgsToTimeline(
        {{.msg = "bomb_erase", .elements = {{0, 0}}}, {.msg = "bomb_erase", .elements = {{0, 2}}, .segDelay = 20}});
    Settle();
    EXPECT_EQ(Layer(ZElementLayer::SAND), "22./222/222");
    EXPECT_THAT(added, ElementsAre(9, 6 + 1, 5 + 1));
    ZEventManager::Instance().RemoveListener(adding.Get());
}

TEST_F(ObstacleTest, AnIcebergFreezesANeighbourUnlessTheMoveMeltsOne) {
    BeginStill("I = ICEBERG\nboard\n. . a # .\nI . . # #");
    MoveElsewhere({4, 1});
    EXPECT_EQ(Layer(ZElementLayer::JELLY), "..1../.....");

    BeginStill("I = ICEBERG\nJ = JELLY_L2\nboard\n. . a #\nI . bJ -");
    Tap({3, 0});
    EXPECT_EQ(Layer(ZElementLayer::JELLY), "..../..1.");
}

TEST_F(ObstacleTest, AnOpenJewelryBoxClosesUnlessTheMoveReachesIt) {
    BeginStill("O = JEWELRY_BOX1\ngoal JEWELRY_BOX 9\nboard\nO a a b a O");
    Swap({4, 0}, {3, 0});
    EXPECT_EQ(Top({5, 0}), "JEWELRY_BOX2");
    EXPECT_EQ(Reached(ZLvTarget::JEWELRY_BOX), 1);
}

TEST_F(ObstacleTest, AFlapTurnsAfterEveryThirdMoveAndShieldsItsCellWhileShut) {
    BeginStill("F = FLAP true\nboard\naF .");
    Hit({0, 0});
    std::string tops;
    for (int move = 0; move < 7; ++move) {
        MoveElsewhere({1, 0});
        tops += Top({0, 0}).front();
        EXPECT_EQ(map->GetCell(0, 0)->canSwap(), tops.back() == 'N');
    }
    EXPECT_EQ(tops, "FFNNNFF");

    MoveElsewhere({1, 0});
    Resume();
    for (const int move : {9, 10}) {  // the second comes while it still turns
        flow->set_operationRound(move);
        flow->timeline().InsertSwapDoneSegment();
        Tick(10);
    }
    Settle();
    EXPECT_EQ(Top({0, 0}), "NORMAL_A");
}

TEST_F(ObstacleTest, MiceAreCaughtComeBackAndChangeHoles) {
    BeginStill("M = MOUSE_HOLE 1\nm = MOUSE_HOLE 0\nmouseRefreshCount = 2\ngoal MOUSE 9\nboard\nM M m m m # .");
    const auto mice = [&] {
        std::string holes;
        for (int x = 0; x < 5; ++x) holes += "M.."[int(Object<ZEraseMouseHoleElement>({x, 0}).holeState)];
        return holes;
    };
    Hit({2, 0});
    Hit({0, 0});
    EXPECT_EQ(Reached(ZLvTarget::MOUSE), 1);

    // The mouse that a plane is heading for stays.
    std::set<std::string> seen;
    for (int move = 0; move < 8; ++move) {
        Resume();
        flow->timeline().InsertRocketTargetSegment({1, 0}, 60);
        MoveElsewhere({6, 0});
        EXPECT_EQ(std::ranges::count(mice(), 'M'), 2);
        EXPECT_EQ(mice()[1], 'M');
        seen.insert(mice());
    }
    EXPECT_GT(seen.size(), 1);
}

TEST_F(ObstacleTest, AnEnergyBombCountsItsColourAndThenSweepsItsCross) {
    BeginStill("E = ENERGYBOMB_A 2\nC = CIRRUS_L3\nboard\na c d\nb EC e\na f b");
    Hit({0, 2});
    Hit({2, 0});
    EXPECT_EQ(Object<ZEraseEnergyBombElement>({1, 1}).energy, 1);
    Hit({0, 0});
    EXPECT_EQ(Picture(), "..d/.../...");
    EXPECT_EQ(Top({1, 1}), "");
}

TEST_F(ObstacleTest, MatchBombsSweepFromTheMiddleOfALongMatch) {
    const auto play = [&](std::string_view row) {
        BeginStill(fmt::format("M = MATCH_BOMB\nboard\na b c d\n{}\nb M d a", row));
        Swap({1, 0}, {1, 1});
        return Picture();
    };
    EXPECT_EQ(play("M e M f"), "abcd/...f/beda");
    EXPECT_EQ(play("M e M M"), "..../..../....");
}

TEST_F(ObstacleTest, BoxesAndGeneratorsThrowTheirItemOrBecomeIt) {
    const struct {
        std::string_view kind, board, left, item;
    } cases[] = {
        {"GIFT_BOX2", "# a\nX b", "#*/.b", "BOMB"},
        {"GIFT_BOX2", "# .\nX b", "#./*b", "BOMB"},  // never into the bottom row
        {"COLLECTION2_GEN2", "# a\nX b", "#X/.b", "COLLECTION2"},
        {"COLLECTION3_GEN2", "# ax\nX b", "#a/Xb", "COLLECTION3"},  // nor onto an exit
    };
    for (const auto& row : cases) {
        BeginStill(fmt::format("X = {}\nx = in collectionTarget.collectPos\ngifts *\nboard\n{}", row.kind, row.board));
        Hit({0, 0});
        EXPECT_EQ(Top({0, 0}), std::string(row.kind.substr(0, row.kind.size() - 1)) + "1");
        Hit({0, 0});
        EXPECT_EQ(Picture(), row.left);
        EXPECT_THAT(row.item, testing::AnyOf(Top({0, 0}), Top({1, 1})));
    }

    BeginStill("X = GIFT_BOX1\ngifts *\nboard\n# a #\nX b X");
    flow->collectionGen = {1, 0};
    Hit({0, 0});
    EXPECT_EQ(Picture(), "#a#/.*X");
    Hit({2, 0});
    EXPECT_EQ(Picture(), "#*#/.*.");
}

TEST_F(ObstacleTest, MachinesGiveBreadAtEachHitAndBubblesAtEveryThird) {
    BeginStill(R"(R = BREAD_MACHINE
                  M = BUBBLE_MACHINE
                  i = in introCells
                  goal BREAD 9
                  board
                  . . ai b c .i
                  M . d  e f R)");
    std::vector<int> bubbles;
    for (int hit = 0; hit < 6; ++hit) {
        Hit({0, 0});
        Hit({5, 0});
        bubbles.push_back(Count(ZElementName::BUBBLE, ZElementLayer::BUBBLE));
    }
    EXPECT_THAT(bubbles, ElementsAre(0, 0, 1, 1, 1, 5));
    EXPECT_EQ(Reached(ZLvTarget::BREAD), 6);
}

TEST_F(ObstacleTest, ABreadMachineGivesOnceForEachEventThatReachesIt) {
    BeginStill("R = BREAD_MACHINE\ngoal BREAD 9\nboard\na a b a\n# R a #\n# # a #");
    Swap({3, 2}, {2, 2});  // a corner, which touches it on two sides
    EXPECT_EQ(Reached(ZLvTarget::BREAD), 1);

    // The bomb, and then the line that it sets off.
    BeginStill("R = BREAD_MACHINE\ngoal BREAD 9\nboard\nR * -");
    Tap({1, 0});
    EXPECT_EQ(Reached(ZLvTarget::BREAD), 2);
}

TEST_F(ObstacleTest, AUniversalGeneratorFiresAtEveryThirdHitUntilItsLimitIsUsedUp) {
    BeginStill("U = UNIVERSALGEN1 BULB_1:2:2:2:create_universal_blub\nboard\nU a b . c d");
    std::string stages;
    std::vector<int> bulbs;
    for (int hit = 0; hit < 8; ++hit) {
        Hit({0, 0});
        stages += Top({0, 0}).back();
        bulbs.push_back(Count(ZElementName::BULB_1));
    }
    EXPECT_EQ(stages, "23123111");
    EXPECT_THAT(bulbs, ElementsAre(0, 0, 2, 2, 2, 4, 4, 4));
}

using CurtainTest = FlowFixture;

TEST_F(CurtainTest, ShieldsItsCellsUntilItHasOpened) {
    BeginStill("C = CURTAIN 2:1:1:2\nboard\ncC d b b # # *");
    Hit({2, 0});
    Hit({3, 0});
    Hit({0, 0});
    EXPECT_EQ(Picture(), "cd..##*");
    Tick(200);
    EXPECT_EQ(Layer(ZElementLayer::CURTAIN), ".......");
    Hit({0, 0});
    EXPECT_EQ(Picture(), ".d..##*");
}

TEST_F(CurtainTest, WhatItHidesMaySaveTheLevelAfterTheLastMove) {
    for (const auto& [hidden, end] : {std::pair("a", EraseEndType::SUCCESS), std::pair("c", EraseEndType::FAILED)}) {
        BeginStill(fmt::format("limit = 1\ngoal NORMAL_A 3\nC = CURTAIN 1:1:1:3\nboard\n{}C a a # b b d b", hidden));
        ASSERT_TRUE(flow->Swap({6, 0}, {7, 0}));
        Tick(150);
        EXPECT_THAT(listener->ends, testing::IsEmpty());
        Settle();
        EXPECT_THAT(listener->ends, ElementsAre(end));
    }
}

TEST_F(CurtainTest, NeitherACoinLevelNorAShuffleWaitsForIt) {
    Begin("limit = 1\ngoal COIN 0\nC = CURTAIN 1:1:1:3\nboard\naC # b b d b");
    ASSERT_TRUE(flow->Swap({4, 0}, {5, 0}));
    Tick(100);
    EXPECT_THAT(listener->ends, ElementsAre(EraseEndType::SUCCESS));

    Begin("levelProperty.isAutoShuffle = true\nC = CURTAIN 1:1:1:1\nboard\na b c # b\nb c a # |\nc a b # eC");
    ASSERT_TRUE(flow->DoubleTap({4, 1}));
    Tick(100);
    EXPECT_EQ(runtime->autoShuffCount, 1);
}

TEST_F(CurtainTest, HidesItsCellsFromTapsAndBombsFromTheirColour) {
    BeginStill("C = CURTAIN 2:1:0:9\nE = ENERGYBOMB_B 2\nboard\n*C E b");
    EXPECT_FALSE(flow->DoubleTap({0, 0}));
    EXPECT_FALSE(flow->BoomSet({0, 0}));
    Hit({2, 0});
    EXPECT_EQ(dynamic_cast<ZEraseEnergyBombElement&>(*map->GetElement({1, 0}, ZElementLayer::OBJECT)).energy, 2);
}

TEST_F(CurtainTest, AViewThatEndsAfterTheLevelDoesNotEndThatAgain) {
    std::function<void(ZEraseCurtainElement*)> end;
    const auto counting = GameEvents::CurtainEraseElement::Listen([&](auto* event) { end = event->EraseAction; });
    BeginStill("goal NORMAL_E 1\nC = CURTAIN 1:1:1:1\nboard\ncC b e # *");
    Hit({1, 0});
    Hit({2, 0});
    end(LevelContext::Instance().page().curCurtainInfo[ZElementName::NORMAL_B].Get());
    EXPECT_THAT(listener->ends, ElementsAre(EraseEndType::SUCCESS));
    EXPECT_EQ(Layer(ZElementLayer::CURTAIN), ".....");
    ZEventManager::Instance().RemoveListener(counting.Get());
}

}  // namespace
}  // namespace game
