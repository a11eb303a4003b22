#pragma once

#include "../PuzzleFixture.h"
#include "foundation/events/ZEventManager.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/rules/ZEraseFlow.h"

namespace game {

// One page with its flow, without controller or views. Its ticks are made by hand.
class FlowFixture : public PuzzleFixture {
protected:
    struct Listener : IEraseFlowListener {
        void EraseEnd(EraseEndType type) override { ends.push_back(type); }
        void WaitForInput() override { ++waits; }

        std::vector<EraseEndType> ends;
        int waits = 0;
    };

    // Without a goal of its own the page gets one that can't be reached. No tick has run yet.
    void Begin(std::string_view sketch, bool hasBonusMode = false, ZGameMode mode = ZGameMode::NORMAL);

    // The same where nothing falls, so that the holes show what was erased.
    void BeginStill(std::string_view sketch);

    void Tick(int ticks = 1);

    // Ticks until the flow waits for input or reports an end; gives their number.
    int Settle();

    // Tiny boards run out of moves. These take the page up again, as after a continue, do their work, and settle.
    void Swap(ZCoordinate from, ZCoordinate to);
    void Tap(ZCoordinate cell);
    void Hit(ZCoordinate cell, std::string_view message = "bomb_erase", int color = 0);
    void Resume();

    std::string Picture() const { return PuzzleFixture::Picture(*map); }

    // A character for each cell: the level of what lies on the layer, 'J' for jam, '.' for nothing.
    std::string Layer(ZElementLayer layer) const;

    // The name of the cell's top piece; empty without one.
    std::string Top(ZCoordinate cell) const;

    template <class Piece>
    Piece& Object(ZCoordinate cell) const {
        return dynamic_cast<Piece&>(*map->GetElementOrEmpty(cell, ZElementLayer::OBJECT));
    }

    int Reached(ZLvTarget target) const { return runtime->goal->FindTarget(target)->current; }

    Ref<ZEraseMap> map;
    Ref<ZEraseRuntimeData> runtime;
    Ref<Listener> listener;
    Ref<ZEraseFlow> flow;
};

}  // namespace game
