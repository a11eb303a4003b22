#include "engine/script/machine/Access.h"

#include "engine/core/NumberKinds.h"
#include "engine/scene/Component.h"
#include "engine/script/machine/ContainerView.h"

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

bool IsReadOnlyRecord(const Object& self) {
    return IsExactly<RecordBox>(self) && static_cast<const RecordBox&>(self).readOnly;
}

// To a part of `self`.
Rights RightsOf(const Object* self, bool writable) {
    if (self && IsExactly<RowBox>(*self)) return Rights::ReadForever;
    return writable && !(self && IsReadOnlyRecord(*self)) ? Rights::Change : Rights::Read;
}

template <class Member>
void* AddressFor(const TypeInfo& type, const Member& member, Object* self, bool changes) {
    if (member.isStatic) return nullptr;
    if (IsExactly<RowBox>(*self)) {
        if (changes) throw ValueError(fmt::format("{}.{}: a row can only be read", type.Name(), member.name));
        return type.AddressOf(Value(static_cast<RowBox*>(self)->row));
    }
    if (changes && IsReadOnlyRecord(*self)) {
        throw ValueError(
            fmt::format("{0}.{1}: this record can only be read; copy it with {0}(…)", type.Name(), member.name));
    }
    if (self->Expired() && !IsAlwaysSafe(*member.owner)) {
        throw ValueError(fmt::format("{}.{}: the object was destroyed", type.Name(), member.name));
    }
    return type.AddressOf(*self);
}

// What a number may become on its way.
enum class Fit { SameKind, SameNumber, Rounded };

// Looks at all that it holds.
bool TakesWholly(Fit fit, const Shape* shape, const Value& value) {
    if (const View* view = value.If<View>(); view && shape->kind != ShapeKind::Any) {
        return TakesWholly(fit, shape, Container(view).Copy());
    }
    if (fit != Fit::SameKind && IsNumber(shape->plain)) {
        const Value number = NumberAs(shape->plain, value);
        if (fit == Fit::SameNumber && NumberAs(value.Kind(), number) != value) return false;
        return TakesWholly(Fit::SameKind, shape, number);
    }
    if (!shape->Accepts(value)) return false;
    if (value.IsNone()) return true;
    const auto takes = std::bind_front(TakesWholly, fit);
    if (shape->kind == ShapeKind::Optional) return takes(shape->element, value);
    if (shape->kind == ShapeKind::List) {
        return std::ranges::all_of(value.If<List>()->items, std::bind_front(takes, shape->element));
    }
    if (shape->kind == ShapeKind::Map) {
        for (const auto& [key, element] : value.If<Map>()->Entries()) {
            if (!takes(shape->key, key) || !takes(shape->element, element)) return false;
        }
    }
    const auto inRange = [&](const auto* number) {
        return !number || (*number >= shape->least && *number <= shape->greatest);
    };
    return shape->kind != ShapeKind::Plain || (inRange(value.If<int32_t>()) && inRange(value.If<int64_t>()));
}

const MethodInfo& Choose(const std::vector<const MethodInfo*>& overloads, std::span<const Value> arguments) {
    if (overloads.size() == 1) return *overloads[0];
    for (const Fit fit : {Fit::SameKind, Fit::SameNumber, Fit::Rounded}) {
        for (const MethodInfo* method : overloads) {
            const auto parameters = method->parameters.first(arguments.size());
            if (std::ranges::equal(parameters, arguments, std::bind_front(TakesWholly, fit))) return *method;
        }
    }
    return *overloads.back();
}

bool HoldsPlainPointer(const Shape* shape) {
    if (!shape || shape->kind == ShapeKind::Callback) return false;
    if (shape->kind == ShapeKind::Object) return !shape->owning && !shape->weak;
    return HoldsPlainPointer(shape->element) || HoldsPlainPointer(shape->key);
}

// A record is changed in its box.
bool IsInOut(const Shape* parameter) {
    return parameter->byReference && parameter->kind != ShapeKind::Record;
}

// A container gets its new contents here; any other variable is written by the machine, from the argument.
Value CallChanging(const TypeInfo& type, void* address, const MethodInfo& method, std::span<Value> arguments) {
    std::vector<Value> passed(arguments.begin(), arguments.end());
    FitArguments(method.parameters, passed);
    const auto containerAt = [&](size_t i) {
        const ShapeKind kind = method.parameters[i]->kind;
        return kind == ShapeKind::List || kind == ShapeKind::Map ? arguments[i].If<Object>() : nullptr;
    };
    for (size_t i = 0; i < passed.size(); ++i) {
        if (!IsInOut(method.parameters[i])) continue;
        if (containerAt(i)) Container(containerAt(i)).RequireWritable();
        passed[i] = MakeRef<InOut>(passed[i]);
    }

    Value result;
    std::exception_ptr failure;  // what was changed before it stays changed
    try {
        result = type.Call(address, method, passed);
    } catch (...) {
        failure = std::current_exception();
    }
    for (size_t i = 0; i < passed.size(); ++i) {
        if (!IsInOut(method.parameters[i])) continue;
        const Value& changed = passed[i].If<InOut>()->value;
        containerAt(i) ? Container(containerAt(i)).Assign(changed) : void(arguments[i] = changed);
    }
    if (failure) std::rethrow_exception(failure);
    return result;
}

Value ResultInPlace(const TypeInfo& type, const MethodInfo& accessor, Object* self, std::span<const Value> arguments) {
    Locator locate = [&type, &accessor, owner = Ref(self), kept = std::vector(arguments.begin(), arguments.end()),
                      room = MethodInfo::Room()]() mutable {
        return type.Locate(AddressFor(type, accessor, owner.Get(), false), accessor, kept.data(), room);
    };
    locate();  // what the call does or throws, it does now
    const Rights rights = RightsOf(accessor.isStatic ? nullptr : self, MayBeChangedInPlace(accessor));
    return ShownInPlace(*accessor.result, std::move(locate), rights);
}

}  // namespace

bool CanTake(const Shape& shape, const Value& value) {
    return TakesWholly(Fit::Rounded, &shape, value);
}

void FitArguments(std::span<const Shape* const> parameters, std::span<Value> arguments) {
    for (size_t i = 0; i < arguments.size(); ++i) {
        const Shape& parameter = *parameters[i];
        if (parameter.kind == ShapeKind::Plain || parameter.kind == ShapeKind::Enum) continue;
        arguments[i] = Fitted(parameter, arguments[i]);
        if (parameter.kind == ShapeKind::Object && !parameter.owning) RequirePlaced(arguments[i].If<Component>());
    }
}

Machine::Body Calling(const TypeInfo& type, std::vector<const MethodInfo*> overloads) {
    const auto has = [&](auto test) { return std::ranges::any_of(overloads, test); };
    const bool needsPlace = !overloads[0]->isStatic && !IsAlwaysSafe(*overloads[0]->owner) && IsComponent(type);
    const bool changesArguments = has([](auto* method) { return std::ranges::any_of(method->parameters, IsInOut); });
    const bool givesInPlace = has([](auto* method) { return GivesInPlace(*method, method->parameters.size()); });

    return [=, &type](Object* self, std::span<Value> arguments) {
        const MethodInfo& method = Choose(overloads, arguments);
        void* address = AddressFor(type, method, self, !method.isConst);
        if (needsPlace) RequirePlaced(dynamic_cast<Component*>(self));
        if (changesArguments) return CallChanging(type, address, method, arguments);

        FitArguments(method.parameters, arguments);
        if (givesInPlace && GivesInPlace(method, arguments.size())) return ResultInPlace(type, method, self, arguments);
        return type.Call(address, method, arguments);
    };
}

Machine::Body Reading(const TypeInfo& type, const FieldInfo& field) {
    if (IsUsedInPlace(*field.shape)) {
        return [&type, &field, writable = MayBeChangedInPlace(field)](Object* self, std::span<const Value>) {
            const auto locate = [&type, &field, owner = Ref(self)] {
                return type.Address(AddressFor(type, field, owner.Get(), false), field);
            };
            return ShownInPlace(*field.shape, locate, RightsOf(field.isStatic ? nullptr : self, writable));
        };
    }
    return [&type, &field](Object* self, std::span<const Value>) -> Value {
        const bool isEvent = field.shape->kind == ShapeKind::Event;
        void* variable = type.Address(AddressFor(type, field, self, isEvent), field);
        if (isEvent) return MakeRef<EventHandle>(self, variable, *field.shape);
        return ShownAsCopy(*field.shape, variable);
    };
}

Machine::Body Writing(const TypeInfo& type, const FieldInfo& field) {
    return [&type, &field](Object* self, std::span<const Value> arguments) {
        const Value fitted = Fitted(*field.shape, arguments[0]);
        type.Set(AddressFor(type, field, self, true), field, fitted);
        return Value();
    };
}

bool MayBeChangedInPlace(const FieldInfo& field) {
    return IsUsedInPlace(*field.shape) && !field.shape->constant && MayBeWritten(field);
}

bool MayBeChangedInPlace(const MethodInfo& accessor) {
    return accessor.locatesWritable && accessor.result->write && !HoldsPlainPointer(accessor.result);
}

bool GivesInPlace(const MethodInfo& method, size_t arguments) {
    return method.locate && arguments == method.parameters.size() && IsUsedInPlace(*method.result);
}

bool MayBeWritten(const FieldInfo& field) {
    return field.Writable() && !HoldsPlainPointer(field.shape);
}

bool MayBeMade(const TypeInfo& type) {
    return (type.Own().makeObject || type.Own().makeRecord) && !IsComponent(type);
}

}  // namespace engine::script
