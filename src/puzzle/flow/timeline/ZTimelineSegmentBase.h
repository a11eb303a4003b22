#pragma once

#include "puzzle/core/board/ZEraseCell.h"

namespace game {

class ZEraseFlow;

// In the order in which segments start, and end, within one tick.
BOOST_DEFINE_ENUM_CLASS(ETimelineSegmentType, None, Swap, DoubleTap, Match, MagicTurn, MagicExplore, SwapDone,
                        CellBlock, RocketTarget, Drop, Anims, BlockOperation, NextTick)

// Something that takes time on the board. Its constructor runs when it is inserted.
class ZTimelineSegmentBase : public Object {
public:
    ETimelineSegmentType SegType() const { return _segType; }
    int SegCount() const { return _segCount; }  // ticks from its start to its end

    virtual void OnSegmentTriggered(ZEraseFlow&) {}
    virtual void OnSegmentEnd(ZEraseFlow&) {}

protected:
    ZTimelineSegmentBase(ETimelineSegmentType type, int count) : _segType(type), _segCount(count) {}

private:
    ETimelineSegmentType _segType;
    int _segCount;
};

// What a segment keeps from swaps, falls and other matches: blocked cells, and pieces marked as MATCHING. Null is
// ignored. Only Release gives them back; a segment that is dropped leaves them as they are.
class BoardHold {
public:
    void Block(ZEraseCell* cell) {
        if (!cell) return;
        ++cell->BlockCount;
        _cells.push_back(cell);
    }

    void Mark(ZEraseElement* piece) {
        if (!piece) return;
        piece->SetCommonValue(ZEraseElement::CommonIntKey::MATCHING, 1);
        _pieces.push_back(piece);
    }

    void Release() {
        for (const auto& cell : _cells) --cell->BlockCount;
        for (const auto& piece : _pieces) piece->SetCommonValue(ZEraseElement::CommonIntKey::MATCHING, 0);
        _cells.clear();
        _pieces.clear();
    }

private:
    std::vector<Ref<ZEraseCell>> _cells;
    std::vector<Ref<ZEraseElement>> _pieces;
};

}  // namespace game
