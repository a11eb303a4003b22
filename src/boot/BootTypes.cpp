#include "boot/BootTypes.h"

#include "boot/AppLaunch.h"
#include "boot/ErrorManager.h"
#include "boot/LoadingAnimation.h"
#include "boot/PreLoadView.h"
#include "boot/ScreenAdapter.h"
#include "boot/UIGameStart.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "puzzle/flow/level/MatchManager.h"

namespace game {

void AddBootTypes() {
    engine::Types::Add<AppLaunch, PreLoadView, LoadingAnimation, Game::Preloader::Skin::LoadingPanelAnimation,
                       ErrorManager, ErrorCode, ScreenAdapter, UIGameStart>();
}

}  // namespace game
