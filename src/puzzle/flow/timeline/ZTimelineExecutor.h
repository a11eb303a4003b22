#pragma once

#include "puzzle/flow/messages/ZEraseMsg.h"
#include "puzzle/view/anim/IEraseAnim.h"

namespace game {

class ZEraseFlow;
class ZTimelineSegmentBase;

// The clock of the rules. Whatever takes time on the board is a segment, which waits, starts, lasts and ends at whole
// ticks. A tick first ends what is due and then starts what is due, each in the order of the segment types, equal
// types in the order of inserting.
//
// Inserted in tick T or after it, with the countdown c, a segment starts in T + max(c, 1); inserted by another's end,
// one tick sooner. It ends max(count, 1) ticks after its start.
class ZTimelineExecutor : public Object {
public:
    explicit ZTimelineExecutor(ZEraseFlow& flow);
    ~ZTimelineExecutor() override;

    void StartTimeline();  // drops the segments that it holds, without their ends
    void StopTimeline();

    // Does nothing while stopped, or inside a tick. A segment may end the level and release the flow. What a segment
    // throws is logged, and the tick goes on.
    void Tick();

    bool IsStarted() const { return _started; }
    int CurrentTick() const { return _currentTick; }

    // Waiting and running ones. Those that are still to start in the running tick don't count.
    int AllSegmentCount() const;
    bool IsBusy() const;  // with more than the cycle of falling, which StartTimeline would drop

    void InsertTimelineSeg(Ref<ZTimelineSegmentBase> segment, int countdown);

    void InsertSwapSegment(ZCoordinate from, ZCoordinate to);
    void InsertDoubleTapSegment(ZEraseElement& tapped);
    void InsertMatchSegment(ZEraseMsgs messages, std::function<void()> onTrigger = {});  // at least one message
    void InsertMatchSegment(ZEraseMsg message, std::function<void()> onTrigger = {});
    void InsertMagicTurnSegment(ZCoordinate cell, int delay);
    void InsertMagicExploreSegment();
    void InsertSwapDoneSegment();
    void InsertCellBlockSegmeng(ZCoordinate cell, int count, int countdown);
    void InsertRocketTargetSegment(ZCoordinate cell, int count);
    void InsertDropSegment();
    void InsertAnimSegment(EraseAnims anims);
    void InsertBlockOperationSegment(int count);
    void InsertNextTickSegment(std::function<void()> action);

    // To take back what the trial of a move has inserted, before the next tick. Such segments hold no cells.
    uint64_t InsertionMark() const { return _insertions; }
    void DiscardSince(uint64_t mark);

private:
    struct Entry;

    void TakeDue(std::vector<Entry>& heap);

    Weak<ZEraseFlow> _flow;
    std::vector<Entry> _waiting, _running;  // heaps, the next due on top
    std::vector<Entry> _due;
    uint64_t _now = 0;  // unlike _currentTick it never starts anew
    uint64_t _insertions = 0;
    int _currentTick = 0;
    bool _started = false;
    bool _ticking = false;
    bool _ending = false;

    BOOST_DESCRIBE_CLASS(ZTimelineExecutor, (),
                         (StartTimeline, StopTimeline, Tick, IsStarted, CurrentTick, AllSegmentCount, InsertSwapSegment,
                          InsertDoubleTapSegment, (void(ZEraseMsgs, std::function<void()>))InsertMatchSegment,
                          InsertMagicTurnSegment, InsertMagicExploreSegment, InsertSwapDoneSegment,
                          InsertCellBlockSegmeng, InsertRocketTargetSegment, InsertDropSegment, InsertAnimSegment,
                          InsertBlockOperationSegment, InsertNextTickSegment),
                         (), ())
};

}  // namespace game
