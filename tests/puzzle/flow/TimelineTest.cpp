#include "FlowFixture.h"
#include "puzzle/core/board/ZSegmentConfig.h"
#include "puzzle/flow/timeline/ZTimelineSegmentBase.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {
namespace {

using testing::ElementsAre;

class TimelineTest : public FlowFixture {
protected:
    struct Probe : ZTimelineSegmentBase {
        Probe(ETimelineSegmentType type, int count, std::function<void()> start, std::function<void()> end)
            : ZTimelineSegmentBase(type, count), start(std::move(start)), end(std::move(end)) {}
        void OnSegmentTriggered(ZEraseFlow&) override { start(); }
        void OnSegmentEnd(ZEraseFlow&) override { end(); }

        std::function<void()> start, end;
    };

    // A bare timeline, without the cycle of falling.
    TimelineTest() {
        Begin("a b");
        Timeline().StartTimeline();
    }

    ZTimelineExecutor& Timeline() { return flow->timeline(); }

    void Insert(
        int countdown, int count, std::function<void()> start, std::function<void()> end = [] {},
        ETimelineSegmentType type = ETimelineSegmentType::Match) {
        Timeline().InsertTimelineSeg(MakeRef<Probe>(type, count, std::move(start), std::move(end)), countdown);
    }
};

TEST_F(TimelineTest, StartAndEndFollowFromWhereASegmentIsInserted) {
    enum From { BetweenTicks, AStart, AnEnd };
    const struct {
        From from;
        int countdown, count, startsAfter, endsAfter;
    } cases[] = {
        {BetweenTicks, 0, 0, 1, 2}, {BetweenTicks, 1, 1, 1, 2}, {BetweenTicks, 2, 3, 2, 5},
        {AStart, 0, 1, 1, 2},       {AStart, 1, 0, 1, 2},       {AStart, 5, 20, 5, 25},
        {AnEnd, 0, 2, 0, 2},        {AnEnd, 1, 0, 0, 1},        {AnEnd, 5, 10, 4, 14},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        int inserted = -1, started = -1, ended = -1;
        const std::function<void()> nothing = [] {}, insert = [&] {
            inserted = Timeline().CurrentTick();
            Insert(
                row.countdown, row.count, [&] { started = Timeline().CurrentTick(); },
                [&] { ended = Timeline().CurrentTick(); });
        };
        if (row.from == BetweenTicks) insert();
        Insert(0, 3, row.from == AStart ? insert : nothing, row.from == AnEnd ? insert : nothing);
        Tick(40);
        EXPECT_EQ(started - inserted, row.startsAfter);
        EXPECT_EQ(ended - inserted, row.endsAfter);
    }
}

TEST_F(TimelineTest, EndsComeFirstThenStartsByTypeAndThoseStillToStartAreNotCounted) {
    using enum ETimelineSegmentType;
    std::vector<std::string> order;
    const auto note = [&](std::string name) {
        return [&, name] { order.push_back(fmt::format("{} {}", name, Timeline().AllSegmentCount())); };
    };
    Insert(
        2, 9, note("anims"), [] {}, Anims);
    Insert(
        2, 9, note("drop"), [] {}, Drop);
    Insert(
        2, 9, note("match"), [] {}, Match);
    Insert(
        2, 9, note("later match"), [] {}, Match);
    Insert(
        0, 1, [] {}, note("end"), NextTick);
    Tick(2);
    EXPECT_THAT(order, ElementsAre("end 4", "match 1", "later match 2", "drop 3", "anims 4"));
}

TEST_F(TimelineTest, CellsAreHeldFromInsertionToEndAndStayHeldWhenTheTimelineStartsAnew) {
    const ZEraseCell& cell = *map->GetCell(0, 0);
    Timeline().InsertCellBlockSegmeng({0, 0}, 20, 5);
    Timeline().InsertMatchSegment({.msg = "empty", .elements = {{0, 0}, {7, 7}}, .segDelay = 5, .segCount = 10});
    Timeline().InsertRocketTargetSegment({0, 0}, 3);
    EXPECT_EQ(std::pair(cell.BlockCount, cell.rocketTarget), std::pair(2, 1));
    Tick(14);
    EXPECT_EQ(std::pair(cell.BlockCount, cell.rocketTarget), std::pair(2, 0));
    Tick();
    EXPECT_EQ(cell.BlockCount, 1);

    Timeline().StopTimeline();
    Tick(30);
    EXPECT_EQ(Timeline().AllSegmentCount(), 1);
    Timeline().StartTimeline();
    Tick(30);
    EXPECT_EQ(cell.BlockCount, 1);
    EXPECT_THROW(Timeline().InsertMatchSegment(ZEraseMsgs()), std::out_of_range);
}

TEST_F(TimelineTest, ATickOutlivesASegmentThatThrowsOrReleasesTheFlow) {
    const Ref<ZTimelineExecutor> timeline = &Timeline();
    int ran = 0;
    Insert(0, 1, [] { throw std::runtime_error("broken"); });
    Insert(0, 1, [&] { flow = nullptr; });
    Insert(
        0, 1, [&] { ++ran; }, [&] { ++ran; });
    timeline->Tick();
    timeline->Tick();
    EXPECT_EQ(ran, 1);
    EXPECT_THAT(log.Lines(), testing::Contains(testing::HasSubstr("broken")));
}

TEST_F(TimelineTest, AFlowThatStartsAnewInsideATickKeepsOneCycleOfFalling) {
    for (const bool fromAnEnd : {true, false}) {
        Begin("*");
        const auto startAnew = [&] { flow->Start(*map, false); };
        // Its end or its start comes just before that of a drop segment.
        fromAnEnd ? Insert(
                        1, 2, [] {}, startAnew)
                  : Insert(3, 1, startAnew);
        Tick(10);
        EXPECT_EQ(Timeline().AllSegmentCount(), 1) << fromAnEnd;
        EXPECT_TRUE(flow->isWaitingForInput());
    }
}

TEST_F(TimelineTest, WhatAMessageErasesOnABoardAtRestLetsTheOthersFall) {
    Begin("a b *\nb a d");
    Settle();
    flow->InsertMsgsToTimeline({{.msg = "bomb_erase", .elements = {{1, 0}}, .group_id = 1}});
    Tick(2);
    Settle();
    EXPECT_EQ(Picture(), "a.*/bbd");
}

TEST_F(TimelineTest, ASwapTakesTenTicksAndOnlyOneThatStaysCostsAMove) {
    Begin("a a b a c\n# # # # *");
    Settle();

    ASSERT_TRUE(flow->Swap({1, 1}, {2, 1}));
    Tick(10);
    EXPECT_EQ(Picture(), "abaac/####*");
    EXPECT_FALSE(flow->Swap({2, 1}, {3, 1}));
    Tick();
    EXPECT_EQ(Picture(), "aabac/####*");
    Settle();
    EXPECT_EQ(runtime->moveUsed, 0);

    ASSERT_TRUE(flow->Swap({3, 1}, {2, 1}));
    Tick(10);
    EXPECT_EQ(Picture(), "aaabc/####*");
    EXPECT_EQ(runtime->moveUsed, 0);
    Tick();
    EXPECT_EQ(Picture(), "...bc/####*");
    EXPECT_EQ(runtime->moveUsed, 1);
    Settle();
    EXPECT_EQ(listener->waits, 3);
}

TEST_F(TimelineTest, AFallOfOneCellTakesThreeDropStepsAndAChainWaitsForTheViews) {
    ZEraseConfig::segConfig().FALL_INIT_SPEED = ZEraseConfig::segConfig().FALL_ACCELERATION = 30;
    Begin("*\n.");
    EXPECT_EQ(Settle(), 1 + 3 * 2);
    EXPECT_EQ(Picture(), "./*");

    Begin("*\n.");
    flow->prefinedAnim().isEmptyAnim = false;
    Tick(100);
    EXPECT_EQ(listener->waits, 0);
    Object<ZEraseElement>({0, 0}).dropInfo.finishCurrentMove();
    Tick(2);
    EXPECT_EQ(listener->waits, 1);
}

}  // namespace
}  // namespace game
