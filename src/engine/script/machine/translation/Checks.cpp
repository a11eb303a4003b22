#include "engine/script/machine/translation/Checks.h"

#include "engine/script/machine/Binder.h"
#include "engine/script/machine/Inside.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

std::string PlaceIn(const asIScriptFunction& function, int position = 0) {
    constexpr int lineBits = 20;  // the column stands above them
    auto& inside = const_cast<asCScriptFunction&>(static_cast<const asCScriptFunction&>(function));
    const int line = inside.GetLineNumber(position, nullptr) & ((1 << lineBits) - 1);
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

// The compiler would silently read and write the native field in its place.
void FindHiddenVariables(const asITypeInfo& type, const Tell& tell) {
    const asITypeInfo* base = type.GetBaseType();
    while (base && !IsGenerated(*base)) base = base->GetBaseType();
    for (asUINT i = 0; base && i < type.GetPropertyCount(); ++i) {
        const char* name = nullptr;
        type.GetProperty(i, &name);
        if (!base->GetMethodByName(fmt::format("get_{}", name).c_str())) continue;
        tell(fmt::format("{}: {}.{} has the name of a field of its native base", PlaceOf(type), FullName(type), name));
    }
}

// It would crash the game.
void FindFalseCasts(asIScriptFunction& function, const Tell& tell) {
    asUINT length = 0;
    asDWORD* const code = function.GetByteCode(&length);
    for (asDWORD* at = code; at < code + length; at += asBCTypeSize[asBCInfo[Load<asBYTE>(at)].type]) {
        const asBYTE instruction = Load<asBYTE>(at);
        const asITypeInfo* wanted =
            instruction == asBC_Cast ? function.GetEngine()->GetTypeInfoById(asBC_INTARG(at)) : nullptr;
        if (wanted && !(wanted->GetFlags() & asOBJ_SCRIPT_OBJECT)) {
            tell(fmt::format("{0}: a script's own object can be cast to {1} only as a Value: cast<{1}>(Value(@object))",
                             PlaceIn(function, static_cast<int>(at - code)), FullName(*wanted)));
        }
    }
}

}  // namespace

bool FindMistakes(const asIScriptModule& module, const Tell& tell) {
    bool found = false;
    const Tell complain = [&](const std::string& complaint) {
        found = true;
        tell(complaint);
    };
    // By id, since the module doesn't list its lambdas. Nothing tells the last id, but freed ones are soon used again.
    constexpr int longestGap = 10'000;
    for (int id = 0, last = 0; id < last + longestGap; ++id) {
        asIScriptFunction* function = module.GetEngine()->GetFunctionById(id);
        if (function) last = id;
        if (function && function->GetFuncType() == asFUNC_SCRIPT) FindFalseCasts(*function, complain);
    }
    for (asUINT i = 0; i < module.GetObjectTypeCount(); ++i)
        FindHiddenVariables(*module.GetObjectTypeByIndex(i), complain);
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
