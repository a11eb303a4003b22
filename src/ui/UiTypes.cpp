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
    AddUiPopupTypes();
    AddUiMenuTypes();
    AddUiParticleTypes();
}

}  // namespace game
