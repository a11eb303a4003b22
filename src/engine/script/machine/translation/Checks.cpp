#include "engine/script/machine/translation/Checks.h"

#include "engine/script/machine/Binder.h"

#include <fmt/format.h>

// What the engine itself asks for the place of a call.
namespace AngelScript {
struct asCScriptFunction {
    int GetLineNumber(int position, int* section);
};
}  // namespace AngelScript

namespace engine::script {
namespace {

std::string PlaceIn(const asIScriptFunction& function, int position = 0) {
    constexpr int lineBits = 20;  // the column stands above them
    auto& inside = const_cast<asCScriptFunction&>(reinterpret_cast<const asCScriptFunction&>(function));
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

// Where on its stack a function has the parameters that are references to handles.
std::vector<int> HandleReferencesOf(const asIScriptFunction& function) {
    constexpr int pointerSize = sizeof(void*) / sizeof(asDWORD);
    const asIScriptEngine& engine = *function.GetEngine();
    asDWORD flags = 0;
    const asITypeInfo* result = engine.GetTypeInfoById(function.GetReturnTypeId(&flags));
    const bool resultHasPlace = result && (result->GetFlags() & asOBJ_VALUE) && !(flags & asTM_INOUTREF);
    int place = -pointerSize * ((function.GetObjectType() != nullptr) + resultHasPlace);

    std::vector<int> places;
    for (asUINT i = 0; i < function.GetParamCount(); ++i) {
        int typeId = 0;
        function.GetParam(i, &typeId, &flags);
        if ((flags & asTM_INOUTREF) && (typeId & asTYPEID_OBJHANDLE)) places.push_back(place);
        const bool isPointer = (flags & asTM_INOUTREF) || (typeId & asTYPEID_MASK_OBJECT);
        place -= isPointer ? pointerSize : engine.GetSizeOfPrimitiveType(typeId) > 4 ? 2 : 1;
    }
    return places;
}

std::vector<const asDWORD*> InstructionsOf(asIScriptFunction& function) {
    std::vector<const asDWORD*> instructions;
    asUINT length = 0;
    const asDWORD* next = function.GetByteCode(&length);
    for (const asDWORD* end = next + length; next < end; next += asBCTypeSize[asBCInfo[Load<asBYTE>(next)].type]) {
        instructions.push_back(next);
    }
    return instructions;
}

// Whether it calls a method of something that scripts hold by handle.
bool CallsOnHandle(const asIScriptEngine& engine, const asDWORD* instruction) {
    const asBYTE code = Load<asBYTE>(instruction);
    if (code != asBC_CALL && code != asBC_CALLINTF && code != asBC_CALLSYS && code != asBC_Thiscall1) return false;
    const asITypeInfo* type = engine.GetFunctionById(asBC_INTARG(instruction))->GetObjectType();
    return type && (type->GetFlags() & asOBJ_REF);
}

// Native handles are all alike, and the compiler has seen to it that their types fit.
bool PassesFor(const asITypeInfo& type, const asITypeInfo* wanted) {
    if (type.GetFlags() & asOBJ_VALUE) return false;
    const bool fits = !wanted || &type == wanted || type.DerivesFrom(wanted) || type.Implements(wanted);
    return fits || !(wanted->GetFlags() & asOBJ_SCRIPT_OBJECT);
}

// All of these would crash the game.
void FindFalseHandles(asIScriptFunction& function, const Tell& tell) {
    const asIScriptEngine& engine = *function.GetEngine();
    const std::vector<int> handleReferences = HandleReferencesOf(function);
    const auto isHandleReference = [&](int variable) { return std::ranges::count(handleReferences, variable) > 0; };
    const auto instructions = InstructionsOf(function);
    std::unordered_map<int, const asITypeInfo*> variables;  // where the function goes on, by their place

    for (size_t i = instructions.size(); i-- > 0;) {
        const asDWORD* const instruction = instructions[i];
        const auto complain = [&](const std::string& complaint) {
            tell(fmt::format("{}: {}", PlaceIn(function, int(instruction - instructions[0])), complaint));
        };
        const asBYTE code = Load<asBYTE>(instruction);
        const int variable = asBC_SWORDARG0(instruction);
        if (code == asBC_FREE) variables[variable] = Load<const asITypeInfo*>(instruction + 1);
        if (code == asBC_RefCpyV && !PassesFor(*Load<const asITypeInfo*>(instruction + 1), variables[variable])) {
            complain(
                "a handle is taken by reference here, as insertLast does; put this into a variable of its type first");
        }
        if (code == asBC_Cast) {
            const asITypeInfo& type = *engine.GetTypeInfoById(asBC_INTARG(instruction));
            if (type.GetFlags() & asOBJ_SCRIPT_OBJECT) continue;
            complain(fmt::format("a script's own object can be cast to {0} only as a Value: cast<{0}>(Value(@object))",
                                 FullName(type)));
        }
        // Sometimes the compiler takes the address of a handle for the handle.
        bool usesAddress = code == asBC_CallPtr && isHandleReference(variable);
        if (i > 1 && CallsOnHandle(engine, instruction)) {
            const bool readiesArgument = Load<asBYTE>(instructions[i - 1]) == asBC_GETREF;
            const asDWORD* const pushing = instructions[i - (readiesArgument ? 2 : 1)];
            const asBYTE push = Load<asBYTE>(pushing);
            usesAddress = push == asBC_PSF || (push == asBC_PshVPtr && isHandleReference(asBC_SWORDARG0(pushing)));
        }
        if (usesAddress) {
            complain("what was cast, or is taken by reference, must be copied to a variable before it is used so");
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
        if (function && function->GetFuncType() == asFUNC_SCRIPT) FindFalseHandles(*function, complain);
    }
    for (asUINT i = 0; i < module.GetObjectTypeCount(); ++i)
        FindHiddenVariables(*module.GetObjectTypeByIndex(i), complain);
    return found;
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
