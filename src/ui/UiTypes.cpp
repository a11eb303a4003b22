#include "ui/UiTypes.h"

namespace game {

void AddUiTypes() {
    AddUiRootTypes();
    AddUiViewTypes();
    AddUiUtilTypes();
    AddUiListTypes();
}

}  // namespace game
