#include "engine/script/SceneAdaptors.h"

#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "engine/script/machine/Properties.h"

#include <fmt/format.h>

namespace engine {
namespace {

using script::PropertiesOf;
using script::Property;

class StepsAdaptor : public Adaptor<Steps> {
    bool Advance() override { return Implement<bool>({"Advance", "MoveNext"}); }
    Value Current() override {
        const auto explicitly = [this] { return Implement<Value>("IEnumerator_Current"); };
        return Override(Marked(Marking::None, {"Current", "get_Current"}), explicitly);
    }
    void Reset() override { Implement("Reset"); }
    void Dispose() override { Implement({"Dispose", "IDisposable_Dispose"}); }
};

class WaitConditionAdaptor : public Adaptor<WaitCondition> {
    bool KeepWaiting() override { return Implement<bool>(MemberName::Own("KeepWaiting")); }
};

Ref<Component> MakeComponent(std::string_view className) {
    return RefCast<Component>(TypeArgument::foreign.make(className));
}

Property PropertyOf(const Object& self, std::string_view name) {
    for (const Property& property : PropertiesOf(self)) {
        if (property.takesValues && property.name == name) return property;
    }
    throw ValueError(fmt::format("the script component has no field {}", name));
}

}  // namespace

std::string ScriptComponent::ClassName() const {
    const ScriptClass* type = Domain::ClassOf(_self);
    return type ? type->Name() : "";
}

bool ScriptComponent::IsA(std::string_view className) const {
    return TypeArgument::foreign.isInstance(_self, className);
}

const Shape* ScriptComponent::ParameterOf(std::string_view name) const {
    const ScriptClass* type = Domain::ClassOf(_self);
    if (!type) return nullptr;
    if (const Method method = type->Find(name, 1)) return &method.ParameterShape(0);
    return type->Find(name, 0) ? shapeOf<void> : nullptr;
}

void ScriptComponent::CallMethod(std::string_view name, std::span<const Value> arguments) {
    const ScriptClass* type = Domain::ClassOf(_self);
    if (type) type->Find(name, static_cast<int>(arguments.size())).Call(&_self, arguments);
}

std::vector<ForeignComponent::Field> ScriptComponent::Fields() const {
    std::vector<Field> fields;
    for (const Property& property : PropertiesOf(_self)) {
        if (property.takesValues) fields.push_back({std::string(property.name), &property.slot.shape});
    }
    return fields;
}

Value ScriptComponent::GetField(std::string_view name) const {
    return PropertyOf(_self, name).Get();
}

void ScriptComponent::SetField(std::string_view name, const Value& value) {
    PropertyOf(_self, name).Set(value);
}

void AddSceneBases(Domain& domain) {
    ForeignComponent::make = MakeComponent;
    domain.AddBase<Component, ComponentAdaptor<Component>>();
    domain.AddBase<Steps, StepsAdaptor>();
    domain.AddBase<WaitCondition, WaitConditionAdaptor>();
}

}  // namespace engine
