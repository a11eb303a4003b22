#pragma once

#include "map/framework/core/MapElement.h"

namespace game::ZIV::Framework::Map {

// When a component of the city shows, and with which view. Scripts derive from it; a node of the city keeps one for
// each type of component.
class BaseComponentConfig : public Object {
public:
    virtual bool IsCompleted() = 0;
    virtual void Recycle() = 0;
    virtual void Reset(MapElement* host) = 0;  // that node

    uint8_t compType = 0;
    std::string viewPath;
    bool refreshOnAppear = false;
    bool defaultCondition = false;
    Value view;  // the component's script view

private:
    BOOST_DESCRIBE_CLASS(BaseComponentConfig, (),
                         (IsCompleted, Recycle, Reset, compType, viewPath, refreshOnAppear, defaultCondition, view), (),
                         ())
};

}  // namespace game::ZIV::Framework::Map
