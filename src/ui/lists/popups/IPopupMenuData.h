#pragma once

#include "foundation/Engine.h"

namespace game {

// What a popup menu is opened for.
class IPopupMenuData : public virtual Object {
public:
    virtual int menuType() const = 0;  // chooses the menu

    BOOST_DESCRIBE_CLASS(IPopupMenuData, (), (menuType), (), ())
};

}  // namespace game
