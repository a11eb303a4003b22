#pragma once

#include "ui/lists/popups/IPopupMenuData.h"

namespace game {

// A cell of the world map, and the kind of what stands there, as a popup menu is told of them.
class ICoordinateVO : public IPopupMenuData {
public:
    virtual int x() const = 0;
    virtual int y() const = 0;
    virtual int type() const = 0;

    BOOST_DESCRIBE_CLASS(ICoordinateVO, (IPopupMenuData), (x, y, type), (), ())
};

}  // namespace game
