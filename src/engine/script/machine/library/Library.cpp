#include "engine/script/machine/library/Library.h"

#include "engine/core/Log.h"
#include "engine/script/Adaptor.h"
#include "engine/script/machine/Access.h"
#include "engine/script/machine/Binder.h"
#include "engine/script/machine/CallbackObject.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

// Nothing is shared, so there is no table to guard.
class TextConstants final : public asIStringFactory {
public:
    const void* GetStringConstant(const char* data, asUINT length) override { return new std::string(data, length); }

    int ReleaseStringConstant(const void* text) override {
        delete static_cast<const std::string*>(text);
        return asSUCCESS;
    }

    int GetRawStringData(const void* constant, char* data, asUINT* length) const override {
        const auto& text = *static_cast<const std::string*>(constant);
        if (length) *length = static_cast<asUINT>(text.size());
        if (data) text.copy(data, text.size());
        return asSUCCESS;
    }
};
constinit TextConstants textConstants;

void RegisterErrorsAndLog(Machine& machine, Library& library, std::function<void(const Value&)> log) {
    library.Function("throw", [](const std::string& text) { asGetActiveContext()->SetException(text.c_str()); });
    library.Function("getExceptionInfo", [] {
        const char* text = asGetActiveContext()->GetExceptionString();
        return std::string(text ? text : "");
    });
    library.Function("Log::Warning", [](const Value& value) { Log::Warning(TextOf(value)); });
    library.Function("Log::Error", [](const Value& value) { Log::Error(TextOf(value)); });
    if (!log) log = [](const Value& value) { Log::Info(TextOf(value)); };
    machine.BindFunction("::Log", "void Info(const ::Value&in)", [log](Object*, std::span<const Value> arguments) {
        log(arguments[0]);
        return Value();
    });
}

}  // namespace

void RegisterLibrary(Machine& machine, const Words& words, const Offer& offer) {
    asIScriptEngine& engine = machine.Engine();
    Library library(machine, words);
    const auto isObject = [](const Value& value) { return value.If<Object>() != nullptr; };
    machine.Values().AddNative({"::Object", nullptr, isObject, &typeid(Object)});
    RegisterCasts(machine, "::Object", {});
    machine.Values().AddNative({.name = ValueBox::name, .id = &typeid(ValueBox)});
    machine.Explain("ValueBox", "Value");
    RegisterContainerTypes(machine, offer);
    library.Type<Value>("Value");
    CallbackObject::Register(machine);
    library.Type<std::string>("string");
    library.Type<Bytes>("Bytes");
    engine.RegisterStringFactory("string", &textConstants);
    RegisterArrays(machine);

    RegisterValues(library);
    RegisterContainers(machine, library, offer);
    RegisterTexts(library);
    RegisterMaths(library);
    RegisterErrorsAndLog(machine, library, offer.log);
}

std::string TextOf(const Value& value) {
    const auto* link = dynamic_cast<const ScriptLink*>(value.If<Object>());
    return link && link->Class() ? link->ScriptText() : value.ToText();
}

bool AnyOut::Takes(const Value& value) const {
    return slot.plain ? CanTake(slot.shape, value) : marshal.Fits(slot, value);
}

void AnyOut::Write(const Value& value) const {
    marshal.Write(slot, variable, value);
}

void AnyOut::Reset() const {
    if (slot.kind == Slot::Kind::Number) Write(DefaultOf(slot.shape));
}

std::string Library::NameOf(const std::type_info& type) const {
    if (type == typeid(void)) return "void";
    if (const PlainType* plain = _machine.Values().FindPlain(type)) return plain->name;
    return _machine.Values().FindNative(type)->name;
}

std::string Library::Declare(const Mention& mention, bool isResult) const {
    if (mention.type == typeid(AnyIn)) return "const ?&in";
    if (mention.type == typeid(AnyOut)) return "?&out";
    if (mention.type == typeid(UnsignedIn)) return "const uint64&";
    if (mention.type == typeid(ComparisonIn)) return "List::Difference@";
    if (mention.type == typeid(PredicateIn)) return "List::Predicate@";
    if (mention.type == typeid(ValueIn)) return fmt::format("const {}@", ValueBox::name);
    const std::string name = NameOf(mention.type);
    if (_machine.Values().FindNative(mention.type))
        return fmt::format("{}{}@", mention.isChanged ? "" : "const ", name);
    if (isResult) return mention.isReference ? name + "&" : name;
    return name.starts_with("::") ? fmt::format("const {}&in", name) : name;
}

void Library::Add(Use use, std::string_view name, Mention result, std::initializer_list<Mention> parameters,
                  std::string_view traits, asGENFUNC_t thunk, void* function) {
    const std::string_view simpleName = name.substr(name.rfind(':') + 1);
    const bool isOperator = use == Use::Constructor || simpleName.starts_with("op") || simpleName.ends_with("opIndex");
    const bool isProperty = simpleName.starts_with("get_") || simpleName.starts_with("set_");
    if (!isOperator && !_words.Has(simpleName.substr(isProperty ? 4 : 0))) return;

    std::vector<std::string> declared;
    for (const Mention& parameter : std::span(parameters).subspan(use == Use::Method ? 1 : 0)) {
        declared.push_back(Declare(parameter, false));
    }
    // With a const here, `cast<T>(list[0])` would be a const T.
    if (simpleName == "set_opIndex" && declared.back() == "const ::Value&in") declared.back() = "::Value&in";

    const bool isFactory = use == Use::Constructor && _machine.Values().FindNative(result.type);
    const bool isConst = use == Use::Method && !parameters.begin()->isChanged;
    const std::string declaration =
        fmt::format("{} {}({}) {} {}", use == Use::Constructor && !isFactory ? "void" : Declare(result, true),
                    simpleName, fmt::join(declared, ", "), isConst ? "const" : "", traits);

    asIScriptEngine& engine = _machine.Engine();
    if (use == Use::Constructor) {
        _machine.Check(engine.RegisterObjectBehaviour(
            NameOf(result.type).c_str(), isFactory ? asBEHAVE_FACTORY : asBEHAVE_CONSTRUCT, declaration.c_str(),
            asFUNCTION(thunk), asCALL_GENERIC, function));
    } else if (use == Use::Method) {
        engine.SetEngineProperty(asEP_ALLOW_UNSAFE_REFERENCES, true);  // for an UnsignedIn; see Machine::Bind
        for (const std::string& form : isOperator ? std::vector{declaration} : CallbackObject::FormsOf(declaration)) {
            _machine.Check(engine.RegisterObjectMethod(NameOf(parameters.begin()->type).c_str(), form.c_str(),
                                                       asFUNCTION(thunk), asCALL_GENERIC, function));
        }
        engine.SetEngineProperty(asEP_ALLOW_UNSAFE_REFERENCES, false);
    } else {
        _machine.Register(name, [&](const char*) {
            return engine.RegisterGlobalFunction(declaration.c_str(), asFUNCTION(thunk), asCALL_GENERIC, function);
        });
    }
}

void Library::AddType(const std::type_info& id, PlainType type, size_t size, bool isTrivial) {
    const int typeId = _machine.Register(type.name, [&](const char* name) {
        _machine.Engine().RegisterObjectType(name, static_cast<int>(size),
                                             isTrivial ? asOBJ_VALUE | asOBJ_POD : int(asOBJ_VALUE));
        return _machine.Engine().GetTypeIdByDecl(name);
    });
    _machine.Values().AddPlain(typeId, id, std::move(type));
}

void Library::AddDestructor(const std::type_info& id, void (*destroy)(void*)) {
    _machine.Check(_machine.Engine().RegisterObjectBehaviour(NameOf(id).c_str(), asBEHAVE_DESTRUCT, "void f()",
                                                             asFUNCTION(destroy), asCALL_CDECL_OBJLAST));
}

void Library::AddField(const std::type_info& owner, std::string_view name, const std::type_info& type, int offset) {
    if (!_words.Has(name)) return;
    const std::string declaration = fmt::format("{} {}", NameOf(type), name);
    _machine.Check(_machine.Engine().RegisterObjectProperty(NameOf(owner).c_str(), declaration.c_str(), offset));
}

Value Library::Read(asIScriptGeneric& call, int index, const void* variable) {
    Marshal& marshal = Machine::Of(*call.GetEngine()).Values();
    return marshal.Read(marshal.SlotOf(call.GetArgTypeId(index)), variable);
}

AnyOut Library::Target(asIScriptGeneric& call, int index) {
    Marshal& marshal = Machine::Of(*call.GetEngine()).Values();
    return {marshal, marshal.SlotOf(call.GetArgTypeId(index)), call.GetArgAddress(index)};
}

}  // namespace engine::script
