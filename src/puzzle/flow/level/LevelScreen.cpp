#include "puzzle/flow/level/LevelScreen.h"

#include "puzzle/flow/level/ZEraseMapController.h"

namespace game {

void LevelScreen::Open(ZEraseMapController& level) {
    _animations->Init(level.eraseRuntime());
}

void LevelScreen::AfterStep() {
    for (const Done& done : std::exchange(_pending, {})) done();
}

}  // namespace game
