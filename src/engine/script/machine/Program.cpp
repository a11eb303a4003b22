#include "engine/script/machine/Program.h"

#include "engine/core/io/ByteReader.h"
#include "engine/script/machine/Binder.h"
#include "engine/script/machine/library/Library.h"

#include <fmt/format.h>

#include <ranges>

namespace engine::script {
namespace {

struct Started {
    std::mutex mutex;  // guards programs
    std::vector<Program*> programs;
};

// Never destroyed: a static Domain may end after it would.
Started& TheStarted() {
    static Started& started = *new Started;
    return started;
}

std::string FullName(const asITypeInfo& type) {
    return WithPoints(fmt::format("{}::{}", type.GetNamespace(), type.GetName()));
}

bool IsGenerated(const asITypeInfo& type) {
    return FullName(type).starts_with("Base.");
}

// The compiler would silently read and write the native field in its place.
void RefuseHiddenVariables(const asITypeInfo& type) {
    const asITypeInfo* base = type.GetBaseType();
    while (base && !IsGenerated(*base)) base = base->GetBaseType();
    for (asUINT i = 0; base && i < type.GetPropertyCount(); ++i) {
        const char* name = nullptr;
        type.GetProperty(i, &name);
        if (!base->GetMethodByName(fmt::format("get_{}", name).c_str())) continue;
        throw ScriptError(fmt::format("{}.{} has the name of a field of its native base", FullName(type), name));
    }
}

// Native code would go on calling its own. A method stands in the place of the one that it overrides.
void WarnOfUnheardOverrides(const asITypeInfo& type, const Binder& binder) {
    const asITypeInfo* base = type.GetBaseType();
    for (asUINT i = 0; base && i < base->GetMethodCount(); ++i) {
        const asIScriptFunction& method = *type.GetMethodByIndex(i, false);
        const asIScriptFunction& overridden = *base->GetMethodByIndex(i, false);
        if (method.GetObjectType() != &type || binder.IsHeard(overridden)) continue;
        Log::Warning(fmt::format("{}: native code never calls {}.{}, since no override of {}.{} reaches it",
                                 method.GetScriptSectionName(), FullName(type), method.GetName(),
                                 FullName(*overridden.GetObjectType()), overridden.GetName()));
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

bool CallsCast(const asIScriptEngine& engine, const asDWORD* instruction) {
    const asBYTE code = Load<asBYTE>(instruction);
    if (code != asBC_CALL && code != asBC_CALLINTF && code != asBC_CALLSYS) return false;
    const std::string_view name = engine.GetFunctionById(asBC_INTARG(instruction))->GetName();
    return name == "opCast" || name == "opImplCast";
}

// To cast a parameter `T@&in` or `T@&out`, the compiler takes the reference for the handle itself, which crashes.
void RefuseCastsOfReferences(asIScriptFunction& function) {
    const std::vector<int> places = HandleReferencesOf(function);
    asUINT length = 0;
    const asDWORD* instruction = places.empty() ? nullptr : function.GetByteCode(&length);
    bool pushedReference = false;
    for (const asDWORD* end = instruction + length; instruction < end;) {
        if (pushedReference && CallsCast(*function.GetEngine(), instruction)) {
            throw ScriptError(
                fmt::format("{}: {} casts a handle that it takes by reference; copy it to a variable first",
                            function.GetScriptSectionName(), function.GetDeclaration()));
        }
        const asBYTE code = Load<asBYTE>(instruction);
        if (code != asBC_GETREF) {  // which only readies an argument
            pushedReference = code == asBC_PshVPtr && std::ranges::count(places, asBC_SWORDARG0(instruction)) > 0;
        }
        instruction += asBCTypeSize[asBCInfo[code].type];
    }
}

// Ids are given in the order of the text, but anew to code that is loaded. Overrides stand in their base's place.
std::vector<asUINT> MethodsAsDeclared(const asITypeInfo& type) {
    std::map<int, asUINT> declared;
    for (asUINT i = 0; i < type.GetMethodCount(); ++i) {
        const asIScriptFunction& body = *type.GetMethodByIndex(i, false);
        if (body.GetObjectType() == &type) declared[body.GetId()] = i;
    }
    const auto places = std::views::values(declared);
    return {places.begin(), places.end()};
}

class CodeWriter final : public asIBinaryStream {
public:
    explicit CodeWriter(ByteWriter& writer) : _writer(writer) {}
    int Write(const void* data, asUINT size) override {
        _writer.WriteBytes({static_cast<const std::byte*>(data), size});
        return asSUCCESS;
    }
    int Read(void*, asUINT) override { return asNOT_SUPPORTED; }

private:
    ByteWriter& _writer;
};

class CodeReader final : public asIBinaryStream {
public:
    explicit CodeReader(ByteReader& reader) : _reader(reader) {}
    int Read(void* data, asUINT size) override {
        if (size > _reader.Remaining()) return asERROR;
        std::memcpy(data, _reader.ReadBytes(size).data(), size);
        return asSUCCESS;
    }
    int Write(const void*, asUINT) override { return asNOT_SUPPORTED; }

private:
    ByteReader& _reader;
};

}  // namespace

Program::Program(const Offer& offer, ByteSpan code) {
    if (offer.sources.empty()) throw ScriptError("no script text was loaded");
    Build(offer, code);
    for (asUINT i = 0; i < _module->GetObjectTypeCount(); ++i) {
        IndexClass(*_module->GetObjectTypeByIndex(i), _orders[i]);
    }
    IndexStatics();
    _machine.Callbacks().RegisterNativeCallers();

    // The engine completes what was registered when it makes a context, which must not happen on two threads at once.
    _machine.Engine().ReturnContext(_machine.Engine().RequestContext());
}

Program::~Program() {
    {
        const std::lock_guard lock(TheStarted().mutex);
        std::erase(TheStarted().programs, this);
    }
    _machine.Close();
}

void Program::Build(const Offer& offer, ByteSpan code) {
    const Words words(_machine.Engine(), offer.sources);
    RegisterLibrary(_machine, words, offer);
    Binder binder(_machine, words, offer);
    _bases = binder.Bind();
    _module = _machine.Engine().GetModule("scripts", asGM_ALWAYS_CREATE);
    code.empty() ? Translate(offer, binder) : LoadCode(code);
}

void Program::Translate(const Offer& offer, const Binder& binder) {
    _machine.Check(_module->AddScriptSection("Base", _bases.c_str(), _bases.size()));
    std::deque<std::string> texts;  // the module doesn't copy them
    for (const auto& [name, written] : offer.sources) {
        const std::string& text = texts.emplace_back(binder.Shorthands().WrittenOut(_machine.Engine(), written));
        _machine.Check(_module->AddScriptSection(name.c_str(), text.c_str(), text.size()));
    }
    _machine.Check(_module->Build());
    for (const std::string& warning : _machine.TakeWarnings()) Log::Warning(warning);

    // By id, since the module doesn't list its lambdas. Nothing tells the last id, but freed ones are soon used again.
    constexpr int longestGap = 10'000;
    for (int id = 0, last = 0; id < last + longestGap; ++id) {
        asIScriptFunction* function = _machine.Engine().GetFunctionById(id);
        if (function) last = id;
        if (function && function->GetFuncType() == asFUNC_SCRIPT) RefuseCastsOfReferences(*function);
    }
    for (asUINT i = 0; i < _module->GetObjectTypeCount(); ++i) {
        const asITypeInfo& type = *_module->GetObjectTypeByIndex(i);
        _orders.push_back(MethodsAsDeclared(type));
        WarnOfUnheardOverrides(type, binder);
    }
}

Bytes Program::Code() const {
    ByteWriter writer;
    writer.WriteText(_bases);
    writer.Write7Bit(_orders.size());
    for (const Order& order : _orders) {
        writer.Write7Bit(order.size());
        for (const asUINT place : order) writer.Write7Bit(place);
    }
    CodeWriter stream(writer);
    if (_module->SaveByteCode(&stream) < 0) throw ScriptError("the script engine can't save its code");
    return writer.Take();
}

void Program::LoadCode(ByteSpan code) {
    ByteReader reader(code);
    // The code calls the native functions of the bases by numbers, which this text gives their meaning.
    if (reader.ReadText() != _bases) throw ScriptError("the code was made for other native bases");
    _orders.resize(reader.CheckCount(reader.Read7Bit()));
    for (Order& order : _orders) {
        order.resize(reader.CheckCount(reader.Read7Bit()));
        for (asUINT& place : order) place = reader.Read7Bit();
    }
    CodeReader stream(reader);
    _machine.Check(_module->LoadByteCode(&stream));
    if (_module->GetObjectTypeCount() != _orders.size()) throw ScriptError("the code has other classes");
}

void Program::Start() {
    _machine.Check(_module->ResetGlobalVars());
    _machine.NoteClasses(*_module);
    const std::lock_guard lock(TheStarted().mutex);
    TheStarted().programs.push_back(this);
}

boost::container::small_vector<Program*, 4> Program::Running() {
    const std::lock_guard lock(TheStarted().mutex);
    return {TheStarted().programs.begin(), TheStarted().programs.end()};
}

// The namespaces around it are classes too.
ScriptClass& Program::ClassNamed(const std::string& name) {
    if (const size_t point = name.rfind('.'); point != name.npos) ClassNamed(name.substr(0, point));
    ScriptClass& type = _classes[name];
    type._name = name;
    return type;
}

const Function* Program::Keep(asIScriptFunction& code, const asITypeInfo* owner) {
    return &_functions.emplace_back(_machine, &code, _machine.Values().SignatureOf(code), owner);
}

void Program::IndexClass(asITypeInfo& type, const Order& declared) {
    if (IsGenerated(type)) return;
    RefuseHiddenVariables(type);
    ScriptClass& indexed = ClassNamed(FullName(type));
    type.SetUserData(&indexed);
    if (const asITypeInfo* base = type.GetBaseType(); base && !IsGenerated(*base)) {
        indexed._base = &ClassNamed(FullName(*base));
    }

    for (const asUINT place : declared) {
        asIScriptFunction* method = type.GetMethodByIndex(place, true);
        indexed._methods[method->GetName()].push_back(Keep(*method, &type));
    }

    if (type.GetFlags() & asOBJ_ABSTRACT) return;
    for (asUINT i = 0; i < type.GetFactoryCount(); ++i) {
        indexed._constructors.push_back(Keep(*type.GetFactoryByIndex(i), nullptr));
    }
}

void Program::IndexStatics() {
    for (asUINT i = 0; i < _module->GetFunctionCount(); ++i) {
        asIScriptFunction& function = *_module->GetFunctionByIndex(i);
        ClassNamed(WithPoints(function.GetNamespace()))._statics[function.GetName()].push_back(Keep(function, nullptr));
    }
    for (asUINT i = 0; i < _module->GetGlobalVarCount(); ++i) {
        const char* name = nullptr;
        const char* space = nullptr;
        int typeId = 0;
        bool isConst = false;
        _module->GetGlobalVar(i, &name, &space, &typeId, &isConst);
        Marshal& marshal = _machine.Values();
        ClassNamed(WithPoints(space))._variables[name] =
            &_variables.emplace_back(marshal, *_module, i, marshal.SlotOf(typeId), isConst);
    }
}

const ScriptClass* Program::FindClass(std::string_view fullName) const {
    const auto found = _classes.find(WithPoints(fullName));
    return found == _classes.end() ? nullptr : &found->second;
}

Ref<Object> Program::Make(const ScriptClass& type, std::span<const Value> arguments) {
    for (const Function* constructor : type._constructors) {
        const auto fits = [&](const Parameter& parameter, const Value& argument) {
            return constructor->machine.Values().Fits(*parameter.slot, argument);
        };
        if (!std::ranges::equal(constructor->signature.parameters, arguments, fits)) continue;
        return Method(constructor).Call(nullptr, arguments).As<Ref<Object>>();
    }
    throw ScriptError(fmt::format("no constructor of {} takes these {} arguments", type.Name(), arguments.size()));
}

}  // namespace engine::script
