#include "engine/script/machine/translation/Checks.h"

#include "engine/script/machine/Binder.h"
#include "engine/script/machine/Inside.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

std::string PlaceIn(const asIScriptFunction& function) {
    constexpr int lineBits = 20;  // the column stands above them
    auto& inside = const_cast<asCScriptFunction&>(static_cast<const asCScriptFunction&>(function));
    const int line = inside.GetLineNumber(0, nullptr) & ((1 << lineBits) - 1);
    return fmt::format("{}:{}", function.GetScriptSectionName(), line);
}

std::string PlaceOf(const asITypeInfo& type) {
    for (asUINT i = 0; i < type.GetBehaviourCount(); ++i) {
        asEBehaviours kind;
        const asIScriptFunction* function = type.GetBehaviourByIndex(i, &kind);
        if (kind == asBEHAVE_CONSTRUCT) return PlaceIn(*function);
    }
    return "";
}

}  // namespace

bool FindHiddenVariables(const asIScriptModule& module, const Tell& tell) {
    bool found = false;
    for (asUINT at = 0; at < module.GetObjectTypeCount(); ++at) {
        const asITypeInfo& type = *module.GetObjectTypeByIndex(at);
        const asITypeInfo* base = type.GetBaseType();
        while (base && !IsGenerated(*base)) base = base->GetBaseType();
        for (asUINT i = 0; base && i < type.GetPropertyCount(); ++i) {
            const char* name = nullptr;
            type.GetProperty(i, &name);
            if (!base->GetMethodByName(fmt::format("get_{}", name).c_str())) continue;
            tell(fmt::format("{}: {}.{} has the name of a field of its native base", PlaceOf(type), FullName(type),
                             name));
            found = true;
        }
    }
    return found;
}

void FindPartialCopies(const asIScriptModule& module, const Tell& tell) {
    for (asUINT at = 0; at < module.GetObjectTypeCount(); ++at) {
        const asITypeInfo& type = *module.GetObjectTypeByIndex(at);
        const asITypeInfo* copied = &type;  // of which the object is copied as one
        for (asUINT i = 0; i < type.GetMethodCount(); ++i) {
            const asIScriptFunction& method = *type.GetMethodByIndex(i, false);
            const asITypeInfo* owner = method.GetObjectType();
            int typeId = 0;
            if (method.GetName() != std::string_view("opAssign") || method.GetParam(0, &typeId) < 0) continue;
            if (typeId != owner->GetTypeId()) continue;
            copied = owner;
            if (owner == &type) break;
        }
        if (copied->GetPropertyCount() == type.GetPropertyCount()) continue;
        tell(fmt::format("{}: {} is copied by the opAssign of {}, so without its own members", PlaceOf(type),
                         FullName(type), FullName(*copied)));
    }
}

// A method stands in the place of the one that it overrides.
void FindUnheardOverrides(const asIScriptModule& module, const Binder& binder, const Tell& tell) {
    for (asUINT at = 0; at < module.GetObjectTypeCount(); ++at) {
        const asITypeInfo& type = *module.GetObjectTypeByIndex(at);
        const asITypeInfo* base = type.GetBaseType();
        for (asUINT i = 0; base && i < base->GetMethodCount(); ++i) {
            const asIScriptFunction& method = *type.GetMethodByIndex(i, false);
            const asIScriptFunction& overridden = *base->GetMethodByIndex(i, false);
            if (method.GetObjectType() != &type || binder.IsHeard(overridden)) continue;
            tell(fmt::format("{}: native code never calls {}.{}, since no override of {}.{} reaches it",
                             PlaceIn(method), FullName(type), method.GetName(), FullName(*overridden.GetObjectType()),
                             overridden.GetName()));
        }
    }
}

}  // namespace engine::script
