#include "engine/script/machine/Properties.h"

namespace engine::script {

std::vector<Property> PropertiesOf(const Object& self) {
    std::vector<Property> properties;
    asIScriptObject* object = Machine::ScriptHalf(&self);
    for (asUINT i = 0; object && i < object->GetPropertyCount(); ++i) {
        Marshal& marshal = Machine::Of(*object->GetEngine()).Values();
        const Slot& slot = marshal.SlotOf(object->GetPropertyTypeId(i));
        const Slot* element = &slot;
        while (element->element) element = element->element;
        const bool takesValues = element->plain || (element->isHandle && element->kind != Slot::Kind::Function);
        bool isPrivate = false, isProtected = false;
        object->GetObjectType()->GetProperty(i, nullptr, nullptr, &isPrivate, &isProtected);
        properties.push_back({object->GetPropertyName(i), !isPrivate && !isProtected, takesValues, marshal, slot,
                              object->GetAddressOfProperty(i)});
    }
    return properties;
}

}  // namespace engine::script
