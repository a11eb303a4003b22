#include "engine/core/types/TypeArgument.h"

#include "engine/core/types/TypeInfo.h"

#include <fmt/format.h>

namespace engine {

const TypeInfo* TypeArgument::Native() const {
    return Types::Find(name);
}

Ref<Object> TypeArgument::Make() const {
    if (const TypeInfo* type = Native()) return type->Make();
    Ref<Object> made = foreign.make ? foreign.make(name) : nullptr;
    if (!made)
        throw std::invalid_argument(
            fmt::format("there is no class \"{}\"; its full name is wanted, also inside its namespace", name));
    return made;
}

bool TypeArgument::IsInstance(const Object& object) const {
    if (const TypeInfo* type = Native()) return type->AddressOf(object) != nullptr;
    return foreign.isInstance && foreign.isInstance(object, name);
}

}  // namespace engine
