#include "engine/script/machine/Program.h"

#include "engine/core/io/ByteReader.h"
#include "engine/script/machine/Binder.h"
#include "engine/script/machine/library/Library.h"
#include "engine/script/machine/translation/Translation.h"

#include <fmt/format.h>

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
    CompleteRegistration();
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
    const std::string bases = binder.Bind();
    _module = _machine.Engine().GetModule("scripts", asGM_ALWAYS_CREATE);
    CompleteRegistration();
    _code = code.empty() ? Translate(_machine, *_module, binder, bases, offer.sources) : ToBytes(code);
    LoadCode(bases);
    binder.BindMemberCopies();
    CompleteRegistration();
}

// The engine would do it when it first compiles or makes a context: in the compiler's copy of this process and here
// once more, and then for native callers perhaps on two threads at once.
void Program::CompleteRegistration() {
    _machine.Engine().CreateContext()->Release();  // a new one: those on a shelf are taken as they are
}

void Program::LoadCode(std::string_view bases) {
    ByteReader reader(_code);
    // The code calls the native functions of the bases by numbers, which this text gives their meaning.
    if (reader.ReadText() != bases) throw ScriptError("the code was made for other native bases");
    _orders.resize(reader.CheckCount(reader.Read7Bit()));
    for (Order& order : _orders) {
        order.resize(reader.CheckCount(reader.Read7Bit()));
        for (asUINT& place : order) place = reader.Read7Bit();
    }
    CodeReader stream(reader);
    if (!reader.AtEnd()) _machine.Check(_module->LoadByteCode(&stream));
    if (_module->GetObjectTypeCount() != _orders.size()) throw ScriptError("the code has other classes");
}

void Program::Start() {
    {
        const std::lock_guard lock(TheStarted().mutex);
        TheStarted().programs.push_back(this);  // first values may ask for classes by their names
    }
    _machine.Check(_module->ResetGlobalVars());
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
