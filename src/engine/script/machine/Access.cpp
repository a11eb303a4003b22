#include "engine/script/machine/Access.h"

#include "engine/scene/Component.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

bool IsComponent(const TypeInfo& type) {
    const TypeInfo* component = Types::Find(typeid(Component));
    return component && type.Is(*component);
}

// The members of these two classes are made to be used at any time.
bool IsAlwaysSafe(const TypeInfo& owner) {
    return *owner.Own().id == typeid(EngineObject) || *owner.Own().id == typeid(Component);
}

void RequirePlaced(const Component* component) {
    if (component && !component->sceneObject) throw ValueError("the component is on no scene object");
}

template <class Member>
void* AddressFor(const TypeInfo& type, const Member& member, Object* self, bool changes) {
    if (member.isStatic) return nullptr;
    if (typeid(*self) == typeid(RowBox)) {
        if (changes) throw ValueError(fmt::format("{}.{}: a row can only be read", type.Name(), member.name));
        return type.AddressOf(Value(static_cast<RowBox*>(self)->row));
    }
    if (self->Expired() && !IsAlwaysSafe(*member.owner)) {
        throw ValueError(fmt::format("{}.{}: the object was destroyed", type.Name(), member.name));
    }
    return type.AddressOf(*self);
}

bool TakesWholly(const Shape* shape, const Value& value) {
    if (!shape->Accepts(value)) return false;
    if (value.IsNone()) return true;
    if (shape->kind == ShapeKind::Optional) return TakesWholly(shape->element, value);
    if (shape->kind == ShapeKind::List) {
        return std::ranges::all_of(value.If<List>()->items, std::bind_front(TakesWholly, shape->element));
    }
    if (shape->kind == ShapeKind::Map) {
        return std::ranges::all_of(value.If<Map>()->Entries(), [&](const Map::Entry& entry) {
            return TakesWholly(shape->key, entry.first) && TakesWholly(shape->element, entry.second);
        });
    }
    const auto inRange = [&](const auto* number) {
        return !number || (*number >= shape->least && *number <= shape->greatest);
    };
    return shape->kind != ShapeKind::Plain || (inRange(value.If<int32_t>()) && inRange(value.If<int64_t>()));
}

const MethodInfo& Choose(const std::vector<const MethodInfo*>& overloads, std::span<const Value> arguments) {
    for (const MethodInfo* method : std::span(overloads).first(overloads.size() - 1)) {
        if (std::ranges::equal(method->parameters, arguments, TakesWholly)) return *method;
    }
    return *overloads.back();
}

bool HoldsPlainPointer(const Shape* shape) {
    if (!shape || shape->kind == ShapeKind::Callback) return false;
    if (shape->kind == ShapeKind::Object) return !shape->owning && !shape->weak;
    return HoldsPlainPointer(shape->element) || HoldsPlainPointer(shape->key);
}

}  // namespace

Machine::Body Calling(const TypeInfo& type, std::vector<const MethodInfo*> overloads) {
    const bool needsPlace = !overloads[0]->isStatic && !IsAlwaysSafe(*overloads[0]->owner) && IsComponent(type);
    return [&type, overloads = std::move(overloads), needsPlace](Object* self, std::span<const Value> arguments) {
        const MethodInfo& method = Choose(overloads, arguments);
        void* address = AddressFor(type, method, self, !method.isConst);
        if (needsPlace) RequirePlaced(dynamic_cast<Component*>(self));
        for (size_t i = 0; i < arguments.size(); ++i) {
            const Shape& parameter = *method.parameters[i];
            if (parameter.kind == ShapeKind::Object && !parameter.owning) RequirePlaced(arguments[i].If<Component>());
        }
        return type.Call(address, method, arguments);
    };
}

Machine::Body Reading(const TypeInfo& type, const FieldInfo& field) {
    return [&type, &field](Object* self, std::span<const Value>) -> Value {
        const bool isEvent = field.shape->kind == ShapeKind::Event;
        void* address = AddressFor(type, field, self, isEvent);
        if (isEvent) return MakeRef<EventHandle>(self, type.Address(address, field), *field.shape);
        return type.Get(address, field);
    };
}

Machine::Body Writing(const TypeInfo& type, const FieldInfo& field) {
    return [&type, &field](Object* self, std::span<const Value> arguments) {
        type.Set(AddressFor(type, field, self, true), field, arguments[0]);
        return Value();
    };
}

bool MayBeWritten(const FieldInfo& field) {
    return field.Writable() && !HoldsPlainPointer(field.shape);
}

bool MayBeMade(const TypeInfo& type) {
    return (type.Own().makeObject || type.Own().makeRecord) && !IsComponent(type);
}

}  // namespace engine::script
