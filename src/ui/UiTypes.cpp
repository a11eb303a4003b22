#include "ui/UiTypes.h"

namespace game {

void AddUiTypes() {
    AddUiRootTypes();
    AddUiViewTypes();
    AddUiControlTypes();
    AddUiInputTypes();
    AddUiTweenTypes();
    AddUiUtilTypes();
    AddUiListTypes();
}

}  // namespace game
