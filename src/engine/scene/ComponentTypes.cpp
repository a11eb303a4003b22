#include "engine/scene/ComponentTypes.h"

#include "engine/core/Log.h"
#include "engine/scene/ForeignComponent.h"
#include "engine/scene/SceneObject.h"

#include <fmt/format.h>

namespace engine {
namespace {

using ArgumentFor = std::function<Value(const Shape&)>;

bool SendToForeign(Component& component, std::string_view method, const ArgumentFor& argumentFor) {
    auto* foreign = dynamic_cast<ForeignComponent*>(&component);
    const Shape* parameter = foreign ? foreign->ParameterOf(method) : nullptr;
    if (!parameter) return false;

    Guarded([&] {
        if (parameter->kind == ShapeKind::Void) return foreign->CallMethod(method, {});
        foreign->CallMethod(method, std::array{argumentFor(*parameter)});
    });
    return true;
}

bool SendToDescribed(Component& component, std::string_view method, const ArgumentFor& argumentFor) {
    const TypeInfo& type = TypeOf(static_cast<const Object&>(component));
    const MethodInfo* withOne = type.FindMethod(method, 1);
    const MethodInfo* withNone = type.FindMethod(method, 0);
    if (!withOne && !withNone) return false;

    Guarded([&] {
        const std::array arguments{withOne ? argumentFor(*withOne->parameters[0]) : Value()};
        const bool leaveOut = withNone && arguments[0].IsNone();
        type.Call(type.AddressOf(component), method, std::span(arguments).first(leaveOut ? 0 : 1));
    });
    return true;
}

}  // namespace

Ref<Component> ComponentTypes::Make(const TypeInfo& type) {
    Ref<Component> made = RefCast<Component>(type.Make());
    if (!made) throw std::invalid_argument(fmt::format("{} is no component", type.Name()));
    return made;
}

Ref<Component> ComponentTypes::Make(std::string_view typeName) {
    if (const TypeInfo* type = Types::Find(typeName)) return Make(*type);
    Ref<Component> made = ForeignComponent::make ? ForeignComponent::make(typeName) : nullptr;
    if (!made) throw std::invalid_argument(fmt::format("there is no component type \"{}\"", typeName));
    return made;
}

std::function<bool(const Component&)> ComponentTypes::TestFor(std::string_view typeName) {
    if (const TypeInfo* type = Types::Find(typeName)) {
        return [type](const Component& component) { return type->AddressOf(component) != nullptr; };
    }
    return [typeName](const Component& component) {
        const auto* foreign = dynamic_cast<const ForeignComponent*>(&component);
        return foreign && foreign->IsA(typeName);
    };
}

bool ComponentTypes::Send(SceneObject& object, std::string_view method, const ArgumentFor& argumentFor) {
    bool received = false;
    for (Component* component : object.All<Component>()) {
        if (component->Destroyed()) continue;
        received |= SendToForeign(*component, method, argumentFor) || SendToDescribed(*component, method, argumentFor);
    }
    return received;
}

}  // namespace engine
