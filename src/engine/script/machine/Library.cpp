#include "engine/script/machine/Library.h"

#include "engine/core/Log.h"
#include "engine/script/Adaptor.h"
#include "engine/script/machine/Binder.h"

#include <angelscript/scriptmath.h>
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

void RegisterValue(Library& library) {
    // A handle that is null can't be passed as a variable of any type; the second forms take those of native objects.
    library.Constructor([](AnyIn any) { return any.value; });
    library.Constructor([](const Object* object) { return ValueOfHandle(object); });
    library.Method("opAssign",
                   [](Value& self, const Object* object) -> Value& { return self = ValueOfHandle(object); });
    library.Method("opAssign", [](Value& self, AnyIn any) -> Value& { return self = any.value; });
    library.Method("opImplConv",
                   [](const Value& self, AnyOut out) { out.marshal.Write(out.slot, out.variable, self); });
    library.Method("opImplCast",
                   [](const Value& self, AnyOut out) { out.marshal.Write(out.slot, out.variable, self); });
    library.Method("opEquals", [](const Value& self, AnyIn any) { return self == any.value; });
    library.Method("opEquals", [](const Value& self, const Value& other) { return self == other; });
    library.Method("IsNone", [](const Value& self) { return self.IsNone(); });
    library.Method("TypeName", [](const Value& self) {
        const auto* link = dynamic_cast<const ScriptLink*>(self.If<Object>());
        return link && link->Class() ? link->Class()->Name() : self.TypeName();
    });
    library.Method("ToText", [](const Value& self) { return TextOf(self); });
    library.Method("TryGet", [](const Value& self, AnyOut out) {
        const bool fits = !self.IsNone() && out.marshal.Fits(out.slot, self);
        if (fits) out.marshal.Write(out.slot, out.variable, self);
        return fits;
    });
    library.Method("Call", [](const Value& self) { return self.As<Callback>()({}); });
    library.Method("Call", [](const Value& self, const List* arguments) {
        return self.As<Callback>()(arguments ? arguments->items : std::vector<Value>());
    });
}

// The elements of `{a, b, c}`: their number, then one variable after the other.
std::vector<Value> ListedValues(asIScriptGeneric& call, size_t valuesPerElement) {
    const auto* buffer = static_cast<const char*>(call.GetArgAddress(0));
    std::vector<Value> values(Load<asUINT>(buffer) * valuesPerElement);
    for (size_t i = 0; i < values.size(); ++i)
        values[i] = Load<Value>(buffer + sizeof(asUINT) + i * sizeInScripts<Value>);
    return values;
}

void MakeListed(asIScriptGeneric* call) {
    Construct<Object*>(call->GetAddressOfReturnLocation(), MakeRef<List>(ListedValues(*call, 1)).Detach());
}

void MakeMapped(asIScriptGeneric* call) {
    const std::vector<Value> values = ListedValues(*call, 2);
    auto map = MakeRef<Map>();
    for (size_t i = 0; i < values.size(); i += 2) map->Set(values[i], values[i + 1]);
    Construct<Object*>(call->GetAddressOfReturnLocation(), map.Detach());
}

// What is taken out of a list ends only when the list is whole again: its destructor may come back to it.
void RegisterList(Library& library) {
    library.Constructor([] { return MakeRef<List>(); });
    library.Constructor([](const List* other) { return other ? MakeRef<List>(*other) : MakeRef<List>(); }, "explicit");
    library.Method("Count", [](const List* self) { return static_cast<int>(self->items.size()); });
    library.Method("get_opIndex",
                   [](const List* self, int index) { return self->items[Within(index, self->items.size())]; });
    library.Method("set_opIndex", [](List* self, int index, const Value& item) {
        self->items[Within(index, self->items.size())] = item;
    });
    library.Method("Add", [](List* self, const Value& item) { self->items.push_back(item); });
    library.Method("Insert", [](List* self, int index, const Value& item) {
        self->items.insert(self->items.begin() + Within(index, self->items.size() + 1), item);
    });
    library.Method("RemoveAt", [](List* self, int index) {
        const Value removed = std::move(self->items[Within(index, self->items.size())]);
        self->items.erase(self->items.begin() + index);
    });
    library.Method("IndexOf", [](const List* self, const Value& item) {
        const auto found = std::ranges::find(self->items, item);
        return found == self->items.end() ? -1 : static_cast<int>(found - self->items.begin());
    });
    library.Method("Clear", [](List* self) { std::exchange(self->items, {}); });
}

void RegisterMap(Library& library) {
    library.Constructor([] { return MakeRef<Map>(); });
    library.Constructor([](const Map* other) { return other ? MakeRef<Map>(*other) : MakeRef<Map>(); }, "explicit");
    library.Method("Count", [](const Map* self) { return static_cast<int>(self->Count()); });
    library.Method("get_opIndex", [](const Map* self, const Value& key) {
        const Value* found = self->Find(key);
        return found ? *found : Value();
    });
    library.Method("set_opIndex", [](Map* self, const Value& key, const Value& value) { self->Set(key, value); });
    library.Method("Has", [](const Map* self, const Value& key) { return self->Find(key) != nullptr; });
    library.Method("Remove", [](Map* self, const Value& key) { return self->Remove(key); });
    library.Method("Clear", [](Map* self) { self->Clear(); });
    library.Method("Key",
                   [](const Map* self, int index) { return self->Entries()[Within(index, self->Count())].first; });
    library.Method("At",
                   [](const Map* self, int index) { return self->Entries()[Within(index, self->Count())].second; });
    library.Method("Keys", [](const Map* self) {
        auto keys = MakeRef<List>();
        for (const auto& [key, value] : self->Entries()) keys->items.push_back(key);
        return keys;
    });
}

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

template <class T>
void AddHandleType(Machine& machine, const char* name) {
    machine.Values().AddNative(
        {name, nullptr, [](const Value& value) { return value.If<T>() != nullptr; }, &typeid(T)});
    RegisterCasts(machine, name,
                  std::same_as<T, Object> ? std::vector<std::string>() : std::vector<std::string>{"::Object"});
}

}  // namespace

void RegisterLibrary(Machine& machine, const Words& words, std::function<void(const Value&)> log) {
    asIScriptEngine& engine = machine.Engine();
    Library library(machine, words);
    AddHandleType<Object>(machine, "::Object");
    AddHandleType<List>(machine, "::List");
    AddHandleType<Map>(machine, "::Map");
    library.Type<Value>("Value");
    library.Type<std::string>("string");
    library.Type<Bytes>("Bytes");
    engine.RegisterStringFactory("string", &textConstants);
    engine.RegisterObjectBehaviour("List", asBEHAVE_LIST_FACTORY, "List@ f(int&in) {repeat Value}",
                                   asFUNCTION(MakeListed), asCALL_GENERIC);
    engine.RegisterObjectBehaviour("Map", asBEHAVE_LIST_FACTORY, "Map@ f(int&in) {repeat {Value, Value}}",
                                   asFUNCTION(MakeMapped), asCALL_GENERIC);
    RegisterArrays(machine);
    RegisterScriptMath(&engine);

    RegisterValue(library);
    RegisterList(library);
    RegisterMap(library);
    RegisterTexts(library);
    RegisterMaths(library);
    RegisterErrorsAndLog(machine, library, std::move(log));
}

std::string TextOf(const Value& value) {
    const auto* link = dynamic_cast<const ScriptLink*>(value.If<Object>());
    return link && link->Class() ? link->ScriptText() : value.ToText();
}

size_t Within(int index, size_t count) {
    if (index < 0 || static_cast<size_t>(index) >= count)
        throw std::out_of_range(fmt::format("index {} is out of range", index));
    return index;
}

std::string Library::NameOf(const std::type_info& type) const {
    if (type == typeid(void)) return "void";
    if (const PlainType* plain = _machine.Values().FindPlain(type)) return plain->name;
    return _machine.Values().FindNative(type)->name;
}

std::string Library::Declare(const Mention& mention, bool isResult) const {
    if (mention.type == typeid(AnyIn)) return "const ?&in";
    if (mention.type == typeid(AnyOut)) return "?&out";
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
    if (!isOperator && !_words.Has(simpleName)) return;

    std::vector<std::string> declared;
    for (const Mention& parameter : std::span(parameters).subspan(use == Use::Method ? 1 : 0)) {
        declared.push_back(Declare(parameter, false));
    }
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
        _machine.Check(engine.RegisterObjectMethod(NameOf(parameters.begin()->type).c_str(), declaration.c_str(),
                                                   asFUNCTION(thunk), asCALL_GENERIC, function));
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

Value Library::Read(asIScriptGeneric& call, int index) {
    const AnyOut source = Target(call, index);
    return source.marshal.Read(source.slot, source.variable);
}

AnyOut Library::Target(asIScriptGeneric& call, int index) {
    Marshal& marshal = Machine::Of(*call.GetEngine()).Values();
    return {marshal, marshal.SlotOf(call.GetArgTypeId(index)), call.GetArgAddress(index)};
}

}  // namespace engine::script
