#include "engine/script/machine/CallbackObject.h"

#include <fmt/format.h>

namespace engine::script {

void CallbackObject::Register(Machine& machine) {
    asIScriptEngine& engine = machine.Engine();
    const int typeId = machine.Register(name, [&](const char* simpleName) {
        engine.RegisterObjectType(simpleName, sizeInScripts<Value>, asOBJ_VALUE | asOBJ_ASHANDLE);
        return engine.GetTypeIdByDecl(simpleName);
    });
    const auto add = [&](asEBehaviours kind, auto lambda) {
        machine.Check(
            engine.RegisterObjectBehaviour(name, kind, "void f()", asFUNCTION(+lambda), asCALL_CDECL_OBJLAST));
    };
    add(asBEHAVE_CONSTRUCT, [](void* variable) { Construct(variable, Value()); });
    add(asBEHAVE_DESTRUCT, [](void* variable) { std::destroy_at(PlaceOf<Value>(variable)); });
    machine.Values().AddPlain(typeId, typeid(CallbackObject), PlainType::Of<Value>(name));
}

void CallbackObject::Accept(Machine& machine, const std::string& callbackType) {
    const auto make = [](asIScriptGeneric* call) {
        Marshal& marshal = Machine::Of(*call->GetEngine()).Values();
        Construct(call->GetObject(), marshal.Read(marshal.SlotOf(call->GetArgTypeId(0)), call->GetAddressOfArg(0)));
    };
    machine.Check(machine.Engine().RegisterObjectBehaviour(
        name, asBEHAVE_CONSTRUCT, fmt::format("void f({}@)", callbackType).c_str(), asFUNCTION(+make), asCALL_GENERIC));
}

std::vector<std::string> CallbackObject::FormsOf(const std::string& declaration) {
    constexpr std::string_view value = "const ::Value&in";
    const auto has = [&](std::string_view part) { return declaration.find(part) != declaration.npos; };
    std::vector<std::string> forms{declaration};
    if (has(" get_") || has(" set_")) return forms;  // a property has but one of each
    for (size_t at = 0; (at = declaration.find(value, at)) != declaration.npos; at += value.size()) {
        forms.push_back(std::string(declaration).replace(at, value.size(), fmt::format("const {}&in", name)));
    }
    return forms;
}

}  // namespace engine::script
