#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/lists/popups/AbstractPopupView.h"
#include "ui/lists/popups/BasePopup.h"
#include "ui/lists/popups/DefaultPopupFacadeImplement.h"

namespace game {

void AddUiPopupTypes() {
    using engine::Types;
    Types::Add<PopupQueueMode, PopupAnimationType, PopupConfig, PopupParamKey, PopupAnimationDTO, PopupParam,
               IPopupFacade, PopupFacade, DefaultPopupFacadeImplement, AbstractPopupView, BaseGamePopupView>();
    Types::Add<IPopupView, BasePopup, BasePopupAction, AddMaskPopupAction, AutoHidePopupAction>();
    Types::Add<BasePopupAnimation, ShrinkPopupAnimation, ShrinkPopupAnimation::AnimType, ExpandPopupAnimation,
               ExpandPopupAnimation::AnimType, FlyingPopupAnimation, FloatingPopupAnimation>();
}

}  // namespace game
