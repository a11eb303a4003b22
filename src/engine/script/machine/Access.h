#pragma once

#include "engine/script/machine/Machine.h"

// What happens when a script uses a native member, with the checks that keep it from harming native code.

namespace engine::script {

// Whether a native variable of that shape could be given the value.
bool CanTake(const Shape& shape, const Value& value);

// What the arguments hold decides between overloads. The first that can take them is called.
Machine::Body Calling(const TypeInfo& type, std::vector<const MethodInfo*> overloads);

Machine::Body Reading(const TypeInfo& type, const FieldInfo& field);
Machine::Body Writing(const TypeInfo& type, const FieldInfo& field);

// Not where the field would hold a plain pointer to an object, which could outlive it.
bool MayBeWritten(const FieldInfo& field);

// Whether scripts may change a container or record that they use in place.
bool MayBeChangedInPlace(const FieldInfo& field);
bool MayBeChangedInPlace(const MethodInfo& accessor);

// Whether what a call with so many arguments gives is used in place.
bool GivesInPlace(const MethodInfo& method, size_t arguments);

// Readies a script's arguments for native code.
void FitArguments(std::span<const Shape* const> parameters, std::span<Value> arguments);

// Not components: their scene object makes them.
bool MayBeMade(const TypeInfo& type);

// An event field, as scripts hold it.
struct EventHandle final : Object {
    EventHandle(Object* owner, void* event, const Shape& shape) : owner(owner), event(event), shape(shape) {}

    const Ref<Object> owner;
    void* const event;
    const Shape& shape;
};

}  // namespace engine::script
