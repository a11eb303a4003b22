#include "puzzle/flow/level/LevelScreen.h"

#include "foundation/events/ZEventManager.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/level/ZEraseMapController.h"

namespace game {

LevelScreen::LevelScreen() = default;

LevelScreen::~LevelScreen() {
    LevelScreen::Close();
}

void LevelScreen::Open(ZEraseMapController& level) {
    using namespace GameEvents;
    animations().Init(display(), level.eraseRuntime());

    _listeners.push_back(AddCollectTarget::Listen([goal = level.eraseRuntime().goal](AddCollectTarget* sand) {
        if (sand) goal->IncreaseTargetNeed(ZLvTarget::SAND, sand->number);
    }));
    _listeners.push_back(ElementFallEnd::Listen([](ElementFallEnd*) {
        for (const auto& [cell, generator] : LevelContext::Instance().page().universalGenDict) {
            if (!generator->view && !generator->param.empty()) generator->ResetUniversalGenLimit(*generator);
        }
    }));
}

void LevelScreen::Close() {
    _pending.clear();
    for (const Ref<ZEventListener>& listener : std::exchange(_listeners, {})) {
        if (ZEventManager::HasInstance()) ZEventManager::Instance().RemoveListener(listener.Get());
    }
}

void LevelScreen::AfterStep() {
    for (const Done& done : std::exchange(_pending, {})) done();
}

}  // namespace game
