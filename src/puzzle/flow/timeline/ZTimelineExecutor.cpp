#include "puzzle/flow/timeline/ZTimelineExecutor.h"

#include "engine/core/Log.h"
#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/flow/rules/ZEraseFlow.h"
#include "puzzle/flow/rules/ZStableUtil.h"
#include "puzzle/flow/timeline/BonusSegments.h"
#include "puzzle/flow/timeline/ChainSegments.h"
#include "puzzle/flow/timeline/MoveSegments.h"

namespace game {
namespace {

// Raises a counter of a cell from its insertion to its end.
class CellCountSegment : public ZTimelineSegmentBase {
public:
    CellCountSegment(ETimelineSegmentType type, int count, ZEraseCell* cell, int ZEraseCell::*counter)
        : ZTimelineSegmentBase(type, count), _cell(cell), _counter(counter) {
        if (_cell) ++(*_cell.*_counter);
    }

    void OnSegmentEnd(ZEraseFlow&) override {
        if (_cell) --(*_cell.*_counter);
    }

private:
    Ref<ZEraseCell> _cell;
    int ZEraseCell::*_counter;
};

class CallSegment : public ZTimelineSegmentBase {
public:
    CallSegment(ETimelineSegmentType type, std::function<void()> action)
        : ZTimelineSegmentBase(type, 1), _action(std::move(action)) {}

    void OnSegmentTriggered(ZEraseFlow&) override {
        if (_action) _action();
    }

private:
    std::function<void()> _action;
};

class ZBlockOperationSegment : public ZTimelineSegmentBase {
public:
    explicit ZBlockOperationSegment(int count) : ZTimelineSegmentBase(ETimelineSegmentType::BlockOperation, count) {}

    void OnSegmentTriggered(ZEraseFlow& flow) override { ++flow.operationBlockCount; }
    void OnSegmentEnd(ZEraseFlow& flow) override {
        --flow.operationBlockCount;
        ZStableUtil::ChangeIconLayer(flow);
    }
};

}  // namespace

struct ZTimelineExecutor::Entry {
    uint64_t due;
    ETimelineSegmentType type;
    uint64_t insertion;
    Ref<ZTimelineSegmentBase> segment;

    static bool IsLater(const Entry& a, const Entry& b) {
        return std::tie(a.due, a.type, a.insertion) > std::tie(b.due, b.type, b.insertion);
    }

    void PushOnto(std::vector<Entry>& heap) && {
        heap.push_back(std::move(*this));
        std::ranges::push_heap(heap, IsLater);
    }
};

ZTimelineExecutor::ZTimelineExecutor(ZEraseFlow& flow) : _flow(&flow) {}
ZTimelineExecutor::~ZTimelineExecutor() = default;

void ZTimelineExecutor::StartTimeline() {
    engine::Log::Warning("StartTimeline");
    _waiting.clear();
    _running.clear();
    _due.clear();  // else the old cycle of falling would run on beside the new one, and no chain would end
    _currentTick = 0;
    _started = true;
}

void ZTimelineExecutor::StopTimeline() {
    engine::Log::Warning("StopTimeline");
    _currentTick = 0;
    _started = false;
}

void ZTimelineExecutor::Tick() {
    if (!_started || _ticking) return;
    const Ref<ZEraseFlow> flow = _flow.Get();  // which holds this
    if (!flow) return;
    ++_now;
    ++_currentTick;

    _ticking = _ending = true;
    TakeDue(_running);
    for (size_t i = 0; i < _due.size(); ++i) {
        const Entry entry = std::move(_due[i]);
        engine::Guarded([&] { entry.segment->OnSegmentEnd(*flow); });
    }

    _ending = false;
    TakeDue(_waiting);
    for (size_t i = 0; i < _due.size(); ++i) {
        const Entry entry = std::move(_due[i]);
        const uint64_t end = _now + std::max(entry.segment->SegCount(), 1);
        Entry{end, entry.type, entry.insertion, entry.segment}.PushOnto(_running);
        engine::Guarded([&] { entry.segment->OnSegmentTriggered(*flow); });
    }
    _due.clear();
    _ticking = false;
}

void ZTimelineExecutor::TakeDue(std::vector<Entry>& heap) {
    _due.clear();
    while (!heap.empty() && heap.front().due <= _now) {
        std::ranges::pop_heap(heap, Entry::IsLater);
        _due.push_back(std::move(heap.back()));
        heap.pop_back();
    }
}

int ZTimelineExecutor::AllSegmentCount() const {
    return static_cast<int>(_waiting.size() + _running.size());
}

bool ZTimelineExecutor::IsBusy() const {
    return _started && (_ticking || AllSegmentCount() > 1);
}

void ZTimelineExecutor::InsertTimelineSeg(Ref<ZTimelineSegmentBase> segment, int countdown) {
    const uint64_t start = _now - _ending + std::max(countdown, 1);
    Entry{start, segment->SegType(), _insertions++, std::move(segment)}.PushOnto(_waiting);
}

void ZTimelineExecutor::DiscardSince(uint64_t mark) {
    std::erase_if(_waiting, [mark](const Entry& entry) { return entry.insertion >= mark; });
    std::ranges::make_heap(_waiting, Entry::IsLater);
}

void ZTimelineExecutor::InsertSwapSegment(ZCoordinate from, ZCoordinate to) {
    InsertTimelineSeg(MakeRef<ZSwapSegment>(*_flow, from, to), 0);
}

void ZTimelineExecutor::InsertDoubleTapSegment(ZEraseElement& tapped) {
    InsertTimelineSeg(MakeRef<ZDoubleTapSegment>(tapped), 0);
}

void ZTimelineExecutor::InsertMatchSegment(ZEraseMsgs messages, std::function<void()> onTrigger) {
    if (messages.empty()) throw std::out_of_range("A match segment needs a message");
    const int delay = messages.front().segDelay;
    InsertTimelineSeg(MakeRef<ZMatchSegment>(*_flow, std::move(messages), std::move(onTrigger)), delay);
}

void ZTimelineExecutor::InsertMatchSegment(ZEraseMsg message, std::function<void()> onTrigger) {
    ZEraseMsgs messages;
    messages.push_back(std::move(message));
    InsertMatchSegment(std::move(messages), std::move(onTrigger));
}

void ZTimelineExecutor::InsertMagicTurnSegment(ZCoordinate cell, int delay) {
    InsertTimelineSeg(MakeRef<ZMagicTurnSegment>(*_flow, cell), delay);
}

void ZTimelineExecutor::InsertMagicExploreSegment() {
    InsertTimelineSeg(MakeRef<ZMagicExploreSegment>(*_flow), 0);
}

void ZTimelineExecutor::InsertSwapDoneSegment() {
    InsertTimelineSeg(MakeRef<ZSwapDoneSegment>(), 0);
}

void ZTimelineExecutor::InsertCellBlockSegmeng(ZCoordinate cell, int count, int countdown) {
    InsertTimelineSeg(MakeRef<CellCountSegment>(ETimelineSegmentType::CellBlock, count, _flow->eraseMap().GetCell(cell),
                                                &ZEraseCell::BlockCount),
                      countdown);
}

void ZTimelineExecutor::InsertRocketTargetSegment(ZCoordinate cell, int count) {
    InsertTimelineSeg(MakeRef<CellCountSegment>(ETimelineSegmentType::RocketTarget, count,
                                                _flow->eraseMap().GetCell(cell), &ZEraseCell::rocketTarget),
                      0);
}

void ZTimelineExecutor::InsertDropSegment() {
    InsertTimelineSeg(MakeRef<ZDropSegment>(), 0);
}

void ZTimelineExecutor::InsertAnimSegment(EraseAnims anims) {
    const auto play = [this, anims = std::move(anims)] { _flow->Play(anims); };
    InsertTimelineSeg(MakeRef<CallSegment>(ETimelineSegmentType::Anims, play), 0);
}

void ZTimelineExecutor::InsertBlockOperationSegment(int count) {
    InsertTimelineSeg(MakeRef<ZBlockOperationSegment>(count), 0);
}

void ZTimelineExecutor::InsertNextTickSegment(std::function<void()> action) {
    InsertTimelineSeg(MakeRef<CallSegment>(ETimelineSegmentType::NextTick, std::move(action)), 0);
}

}  // namespace game
