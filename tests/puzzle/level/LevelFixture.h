#pragma once

#include "../BotGame.h"
#include "../PuzzleFixture.h"
#include "engine/scene/World.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/level/ZEraseLogic.h"
#include "support/Tables.h"

namespace game {

// The puzzle's logic in the frame loop, without a screen.
class LevelFixture : public PuzzleFixture {
protected:
    LevelFixture() { engine::World::Create("ZEraseLogic")->Add<ZEraseLogic>(); }

    static void Send(Ref<ZGameEvent> event) { ZEventManager::Instance().Send(std::move(event)); }
    static ZEraseMapController& Level() { return *ZEraseManager::Instance().eraseController; }

    // Starts a level of sketched pages, and lets it come to rest.
    void Start(const std::vector<std::string>& sketches, std::vector<std::string> boosters = {}) {
        std::vector<Ref<ZEraseMapData>> pages;
        for (const std::string& sketch : sketches) pages.push_back(Page(sketch));
        Send(GameEvents::EraseStartGame::Create(7, pages, boosters, {}, nullptr, true, true));
        Wait(0.2f);
    }
    void Wait(float seconds) { StepSeconds(seconds, BotGame::tickSeconds); }
};

}  // namespace game
