#pragma once

#include "engine/script/machine/Machine.h"

namespace engine::script {

// A variable of a script object.
struct Property {
    std::string_view name;
    bool isPublic;
    bool takesValues;  // else it can only be read
    Marshal& marshal;
    const Slot& slot;
    void* address;

    Value Get() const { return marshal.ReadSettled(slot, address); }
    void Set(const Value& value) const { marshal.Write(slot, address, value); }
};

// None for an object that is no script object's native half.
std::vector<Property> PropertiesOf(const Object& self);

}  // namespace engine::script
