#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/lists/popups/menus/AbstractPopupMenu.h"
#include "ui/lists/popups/menus/MenuItemAnimations.h"
#include "ui/lists/popups/menus/PopupMenuItems.h"

namespace game {

void AddUiMenuTypes() {
    using engine::Types;
    using namespace Ruskwood::PopupMenu::Animation;
    Types::Add<IPopupMenuData, IPopupMenuItemAnimation, IPopupMenuItemFactory, IPopupMenuItemData, IPopupMenuItem,
               IPopupMenuItemFilter, IPopupMenuFacade, PopupMenuFacade>();
    Types::Add<AbstractPopupMenu, AbstractPopupMenuItemData, AbstractPopupMenuItem, AbstractPopupMenuItemFactory,
               PopupMenuItemPoolFacade>();
    Types::Add<PoseAnimation, Expand, ExpandWidth, FlyingIn, ExpandTo, ShrinkTo>();
}

}  // namespace game
