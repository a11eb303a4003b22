#include "ui/UiTypes.h"

namespace game {

void AddUiTypes() {
    AddUiRootTypes();
    AddUiViewTypes();
    AddUiControlTypes();
    AddUiInputTypes();
    AddUiTweenTypes();
    AddUiSkinTypes();
    AddUiUtilTypes();
    AddUiListTypes();
    AddUiAnimationTypes();
    AddUiPopupTypes();
    AddUiMenuTypes();
    AddUiParticleTypes();
}

}  // namespace game
