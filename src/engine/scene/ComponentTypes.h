#pragma once

#include "engine/core/types/TypeInfo.h"
#include "engine/scene/Component.h"

namespace engine {

// Components by name, whether their class is a listed or a foreign one. For the scene's own use.
class ComponentTypes {
public:
    // These throw for a type that is unknown or no component.
    static Ref<Component> Make(const TypeInfo& type);
    static Ref<Component> Make(std::string_view typeName);

    // Whether a component is of that type. The name must outlive the test.
    static std::function<bool(const Component&)> TestFor(std::string_view typeName);

    // Calls the method on each of the object's components that has it, with what argumentFor gives for the shape of
    // its parameter. Returns whether any had it.
    static bool Send(SceneObject& object, std::string_view method,
                     const std::function<Value(const Shape&)>& argumentFor);
};

}  // namespace engine
