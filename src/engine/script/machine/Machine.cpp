#include "engine/script/machine/Machine.h"

#include "engine/core/Log.h"
#include "engine/script/Adaptor.h"
#include "engine/script/Domain.h"
#include "engine/script/machine/Inside.h"
#include "engine/script/machine/Shorthand.h"

#include <fmt/format.h>

#include <forward_list>
#include <ranges>
#include <thread>

namespace engine::script {
namespace {

constexpr std::pair<asEEngineProp, asPWORD> engineSettings[] = {
    {asEP_AUTO_GARBAGE_COLLECT, false},          // it would run destructors on any thread, at any time
    {asEP_INIT_GLOBAL_VARS_AFTER_BUILD, false},  // they may call native code, which may look for script classes
    // get_ and set_ make a property without the keyword, each use of which costs a search through all functions.
    {asEP_PROPERTY_ACCESSOR_MODE, 2},
    {asEP_COPY_SCRIPT_SECTIONS, false},
    {asEP_BUILD_WITHOUT_LINE_CUES, true},
    {asEP_REQUIRE_ENUM_SCOPE, true},
    {asEP_ALLOW_UNICODE_IDENTIFIERS, true},  // some enumerators are Chinese
    {asEP_DISALLOW_EMPTY_LIST_ELEMENTS, true},
    {asEP_COMPILER_WARNINGS, 1},
    {asEP_GENERIC_CALL_MODE, 0},  // the engine releases the handles that it passes to native functions
    {asEP_MAX_STACK_SIZE, 4 << 20},
    {asEP_MAX_CALL_STACK_SIZE, 10'000},
    {asEP_MAX_NESTED_CALLS, 100},  // each way through native code and back costs native stack
};

constexpr const char* tooManyNestedCalls = "Too many nested calls";  // as the engine says it
constexpr asUINT longestTrace = 40;                                  // lines of one context

bool IsOver(void* end) {
    return std::chrono::steady_clock::now() >= *static_cast<std::chrono::steady_clock::time_point*>(end);
}

void AbortWhenOver(asIScriptContext* context, void* end) {
    if (IsOver(end)) context->Abort();
}

asIScriptEngine* MakeEngine() {
    [[maybe_unused]] static const int prepared = asPrepareMultithread();
    return asCreateScriptEngine();
}

std::string AsWritten(std::string declarations) {
    const std::string_view spare = spareParameters;
    for (size_t at = 0; (at = declarations.find(spare, at)) != declarations.npos;) declarations.erase(at, spare.size());
    return declarations;
}

void AppendTrace(std::string& trace, asIScriptContext& context) {
    for (asUINT level = 0; level < std::min(context.GetCallstackSize(), longestTrace); ++level) {
        const asIScriptFunction* function = context.GetFunction(level);
        const char* file = nullptr;
        // The innermost call is already past what threw, and might name the next statement.
        const bool hasThrown = level == 0 && context.GetState() == asEXECUTION_EXCEPTION;
        const int line = hasThrown  ? context.GetExceptionLineNumber(nullptr, &file)
                         : function ? context.GetLineNumber(level, nullptr, &file)
                                    : 0;
        if (file) trace += fmt::format("at {} ({}:{})\n", AsWritten(function->GetDeclaration(true, true)), file, line);
    }
}

ScriptError ErrorOf(asIScriptContext& failed) {
    const bool stopped = failed.GetState() == asEXECUTION_ABORTED;
    std::string trace;
    AppendTrace(trace, failed);
    return ScriptError(stopped ? "the script was stopped" : failed.GetExceptionString(), trace + Machine::StackTrace());
}

std::string DeclarationsOf(const asITypeInfo& type, std::string_view methodName) {
    std::string declarations;
    for (asUINT i = 0; i < type.GetMethodCount(); ++i) {
        const asIScriptFunction& method = *type.GetMethodByIndex(i, false);
        if (method.GetName() != methodName) continue;
        declarations += fmt::format("{}'{}'", declarations.empty() ? "" : " and ", method.GetDeclaration(false));
    }
    return declarations;
}

// For the complaint that a method overrides nothing: what its base has of that name.
std::string OverridableOf(std::string_view complaint, const asIScriptModule* module) {
    if (!module || complaint.find("marked as override but") == complaint.npos) return "";
    for (asUINT i = 0; i < module->GetObjectTypeCount(); ++i) {
        const asITypeInfo& type = *module->GetObjectTypeByIndex(i);
        for (asUINT place = 0; type.GetBaseType() && place < type.GetMethodCount(); ++place) {
            const asIScriptFunction& method = *type.GetMethodByIndex(place, false);
            if (complaint.find(fmt::format("'{}'", method.GetDeclaration())) == complaint.npos) continue;
            const std::string meant = DeclarationsOf(*type.GetBaseType(), method.GetName());
            return meant.empty() ? "" : fmt::format("; the base has {}", meant);
        }
    }
    return "";
}

ScriptLink* LinkOf(const asIScriptObject& object) {
    return static_cast<ScriptLink*>(object.GetUserData());
}

// What an argument that is passed by reference points to.
struct Temporary {
    ~Temporary() {
        if (slot.kind != Slot::Kind::Number) marshal.Release(slot, cell);
    }

    Marshal& marshal;
    const Slot& slot;
    void* cell = nullptr;  // the number, or the pointer to the object
};

// Values that are made where they lie, since moving one takes as long as making it.
class Arguments {
public:
    explicit Arguments(size_t most) : _many(most > std::size(_few) ? std::make_unique<Cell[]>(most) : nullptr) {}
    ~Arguments() { std::destroy_n(First(), _count); }

    void Add(const auto& make) {
        new (First() + _count) Value(make());
        ++_count;
    }
    std::span<Value> All() { return {First(), _count}; }

private:
    struct alignas(Value) Cell {
        std::byte bytes[sizeof(Value)];
    };

    Value* First() { return reinterpret_cast<Value*>(_many ? _many.get() : _few); }

    Cell _few[16];
    const std::unique_ptr<Cell[]> _many;
    size_t _count = 0;
};

// The arguments of a native call. The engine finds each by going through all before it, so it is asked for the first
// only; and that doesn't help where this is an object, of which it shows the place that it lies at.
class ArgumentStack {
public:
    ArgumentStack(asIScriptGeneric& call, const Signature& signature)
        : _call(call),
          _signature(signature),
          _first(signature.parameters.empty() ||
                         (signature.parameters[0].IsPointedTo() && !signature.parameters[0].byReference)
                     ? nullptr
                     : static_cast<std::byte*>(call.GetAddressOfArg(0))) {}

    void* At(asUINT index) const {
        const Parameter& parameter = _signature.parameters[index];
        if (!_first) return parameter.byReference ? _call.GetArgAddress(index) : _call.GetAddressOfArg(index);
        std::byte* argument = _first + parameter.place;
        return parameter.IsPointedTo() ? Load<void*>(argument) : argument;
    }

private:
    asIScriptGeneric& _call;
    const Signature& _signature;
    std::byte* const _first;
};

}  // namespace

struct Machine::Binding {
    Machine& machine;
    Body body;
    Signature signature;
    std::optional<std::string_view> baseMember;
    MakeAdaptor makeAdaptor;  // in the place of a body
};

// One call from native code into a script.
class Machine::Run {
public:
    explicit Run(Machine& machine) : _machine(machine), _context(machine._contexts.Take()) { innermost = this; }

    // A context that holds no objects stays prepared, which makes the next call of the same function cheaper.
    ~Run() {
        innermost = _outer;
        if (!_outer || !_outer->_outer) tooDeep = false;
        if (_holdsObjects) _context.Unprepare();
        _temporaries.clear();
        _machine._contexts.GiveBack(_context);
    }

    // Of a delegate, the method itself is called: asked for a delegate's result, the engine gives its object for a
    // text.
    Value Call(asIScriptFunction& given, const Signature& signature, asIScriptObject* self,
               std::span<const Value> arguments) {
        const bool isDelegate = given.GetFuncType() == asFUNC_DELEGATE;
        asIScriptFunction& function = isDelegate ? *given.GetDelegateFunction() : given;
        void* object = isDelegate ? given.GetDelegateObject() : self;
        if (_context.Prepare(&function) < 0) throw ScriptError(fmt::format("{} can't be called", function.GetName()));
        if (object) _context.SetObject(object);
        for (asUINT i = 0; i < arguments.size(); ++i) {
            try {
                Pass(signature.parameters[i], arguments[i], _context.GetAddressOfArg(i));
            } catch (const ValueError& error) {
                throw ValueError(fmt::format("argument {} of {}: {}", i + 1, function.GetDeclaration(), error.what()));
            }
        }
        if (_context.Execute() != asEXECUTION_FINISHED) ThrowFailure();

        const Slot& slot = *signature.result.slot;
        _holdsObjects = object || slot.type;
        if (slot.kind == Slot::Kind::Nothing) return {};
        void* result = _context.GetAddressOfReturnValue();
        return _machine._marshal.ReadSettled(slot, signature.result.byReference ? Load<void*>(result) : result);
    }

    // Called by the engine inside its catch block.
    static void TranslateException(asIScriptContext* context, void*) {
        try {
            throw;
        } catch (const ScriptError& error) {
            PassOn(error, *context);
        } catch (const std::exception& error) {
            context->SetException(error.what());
        } catch (...) {
            context->SetException("an exception of unknown type");
        }
    }

    static void PassOn(const ScriptError& error, asIScriptContext& context) {
        if (innermost) innermost->_passingThrough = error;
        context.SetException(error.what());
    }

    static bool TooDeep() { return tooDeep; }

    // Called by the engine for each script object that nobody holds any more.
    static void End(void* object, void (*end)(void*)) {
        const CycleSearch::OtherThread counted(
            IsFirstOfOtherThread() ? &Of(*static_cast<asCScriptObject*>(object)->GetEngine())._cycles : nullptr);
        detail::EndInTurn(object, end);
    }

    static bool IsFirstOfOtherThread() { return !innermost && !ContextPool::IsMainThread(); }

    static std::string Trace() {
        // Destructors and the first values of variables run in contexts that the engine takes by itself.
        std::string trace;
        asIScriptContext* active = asGetActiveContext();
        for (const Run* run = innermost; run && active; run = run->_outer) {
            if (active == &run->_context) active = nullptr;
        }
        if (active) AppendTrace(trace, *active);
        for (const Run* run = innermost; run; run = run->_outer) AppendTrace(trace, run->_context);
        return trace;
    }

private:
    // What lies on the script's stack is released with it, also when a later argument is refused.
    void Pass(const Parameter& parameter, const Value& value, void* place) {
        const Slot& slot = *parameter.slot;
        if (!parameter.byReference) return Fill(slot, value, place);

        void*& cell = _temporaries.emplace_front(_machine._marshal, slot).cell;
        Fill(slot, value, &cell);
        Construct<void*>(place, slot.isHandle || slot.kind == Slot::Kind::Number ? &cell : cell);
    }

    void Fill(const Slot& slot, const Value& value, void* place) {
        if (slot.kind == Slot::Kind::Number) return slot.plain->write(place, value);
        if (slot.kind != Slot::Kind::Plain) return Construct(place, _machine._marshal.MakeHandle(slot, value));

        void* object = _machine._engine->CreateScriptObject(slot.type);
        Construct(place, object);
        slot.plain->write(object, value);
    }

    [[noreturn]] void ThrowFailure() {
        const char* text = _context.GetExceptionString();
        if (!text || _context.GetState() == asEXECUTION_ABORTED) throw ScriptError("the script was stopped", Trace());
        if (_passingThrough && _passingThrough->what() == std::string_view(text)) throw *_passingThrough;
        tooDeep |= text == std::string_view(tooManyNestedCalls);
        throw ScriptError(text, Trace());
    }

    static inline thread_local Run* innermost = nullptr;

    // Endless recursion ends as a whole: no further call is made until only the outermost is left. Else each level that
    // goes on could begin it anew.
    static inline thread_local bool tooDeep = false;

    Machine& _machine;
    asIScriptContext& _context;
    Run* const _outer = innermost;
    bool _holdsObjects = true;
    std::forward_list<Temporary> _temporaries;
    std::optional<ScriptError> _passingThrough;  // from a script further in, whose trace is the longer one
};

Machine::Machine() : _engine(MakeEngine()) {
    for (const auto& [setting, value] : engineSettings) _engine->SetEngineProperty(setting, value);
    _engine->SetUserData(this);
    _engine->SetMessageCallback(asFUNCTION(KeepMessage), this, asCALL_CDECL);
    _engine->SetTranslateAppExceptionCallback(asFUNCTION(Run::TranslateException), nullptr, asCALL_CDECL);
    _engine->SetScriptObjectUserDataCleanupCallback(Detach);
    asEndInTurn = Run::End;
    _engine->SetContextCallbacks(
        [](asIScriptEngine*, void* machine) { return &static_cast<Machine*>(machine)->_contexts.Take(); },
        [](asIScriptEngine*, asIScriptContext* context, void* machine) {
            context->Unprepare();
            static_cast<Machine*>(machine)->_contexts.GiveBack(*context);
        },
        this);
}

Machine::~Machine() {
    Close();
}

void Machine::Close() {
    if (!_engine) return;
    _closing = true;
    // The variables' first values may have set other threads going before one of them failed.
    _cycles.KeepOffNobody();
    for (; _cycles.HasOtherThreads(); std::this_thread::yield()) StopAll();

    // Destructors can still log what was left undone. But one may never end, or keep objects, which then go without.
    auto endOfDestructors = std::chrono::steady_clock::now() + Domain::timeForDestructors;
    _engine->SetContextCallbacks(
        [](asIScriptEngine* engine, void* end) -> asIScriptContext* {
            if (IsOver(end)) return nullptr;
            asIScriptContext& context = ContextPool::Make(*engine);
            context.SetLineCallback(asFUNCTION(AbortWhenOver), end, asCALL_CDECL);
            return &context;
        },
        [](asIScriptEngine*, asIScriptContext* context, void*) { ContextPool::Release(*context); }, &endOfDestructors);
    std::exchange(_keptForThisFrame, {});

    // One at a time: letting one go may end others.
    while (!_holders.empty()) {
        const auto held = _holders.extract(_holders.begin());
        held.mapped()(held.key());
    }
    EmptyVariables();
    _engine->GarbageCollect();
    endOfDestructors = {};

    _contexts.Clear();
    while (_engine->GetModuleCount() > 0) _engine->GetModuleByIndex(0)->Discard();
    _engine->ShutDownAndRelease();
    _engine = nullptr;
}

// The engine would do it, but a destructor that looks at the variable would still find its object there.
void Machine::EmptyVariables() {
    auto* module = static_cast<asCModule*>(_engine->GetModuleByIndex(0));
    if (!module || !module->m_isGlobalVarInitialized) return;
    std::vector<asCGlobalProperty*> variables;
    for (auto at = module->m_scriptGlobals.List(); at; at++) variables.push_back(*at);
    for (asCGlobalProperty* variable : std::views::reverse(variables)) {  // what a destructor uses has come before it
        const asCTypeInfo* type = variable->type.GetTypeInfo();
        if (!type || !(type->flags & asOBJ_REF)) continue;
        void*& cell = *static_cast<void**>(variable->GetAddressOfValue());
        _engine->ReleaseScriptObject(std::exchange(cell, nullptr), type);
    }
}

void Machine::KeepMessage(const asSMessageInfo* message, Machine* machine) {
    if (std::string_view(message->message).starts_with("Compiling ")) return;
    const std::string place = *message->section ? fmt::format("{}:{}: ", message->section, message->row) : "";
    const std::string hint = OverridableOf(message->message, machine->_engine->GetModuleByIndex(0));
    const std::string line = place + machine->Readable(AsWritten(message->message + hint));
    if (machine->_tellMessage) return machine->_tellMessage(line, message->type == asMSGTYPE_WARNING);
    machine->_messages += machine->_messages.empty() ? line : '\n' + line;
}

std::string Machine::Readable(std::string_view message) const {
    constexpr std::string_view hiddenSpace = "Base::Native::";
    const auto inName = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
    std::string text;
    for (auto rest = message.begin(); rest != message.end();) {
        const std::string_view name(rest, std::max(rest + 1, std::find_if_not(rest, message.end(), inName)));
        const auto known = _meanings.find(name);
        if (known != _meanings.end() && text.ends_with(hiddenSpace)) text.resize(text.size() - hiddenSpace.size());
        text += known == _meanings.end() ? name : known->second;
        rest = name.end();
    }
    return text;
}

int Machine::Check(int answer) {
    if (answer >= 0) return answer;
    throw ScriptError(_messages.empty() ? fmt::format("the script engine failed with {}", answer) : _messages);
}

int Machine::Register(std::string_view qualifiedName, const std::function<int(const char*)>& add) {
    if (qualifiedName.starts_with("::")) qualifiedName.remove_prefix(2);
    const size_t cut = qualifiedName.rfind(':') + 1;
    const std::string space(qualifiedName.substr(0, cut > 0 ? cut - 2 : 0));
    Check(_engine->SetDefaultNamespace(space.c_str()));
    const int answer = add(std::string(qualifiedName.substr(cut)).c_str());
    _engine->SetDefaultNamespace("");
    return Check(answer);
}

asIScriptFunction& Machine::Bind(Body body, const std::function<int(Binding*)>& add) {
    Binding& binding = *_bindings.emplace_back(new Binding{*this, std::move(body)});

    // Native functions may take `int&`. Scripts must not declare such, and the setting would drop their safeguards.
    _engine->SetEngineProperty(asEP_ALLOW_UNSAFE_REFERENCES, true);
    const int id = add(&binding);
    _engine->SetEngineProperty(asEP_ALLOW_UNSAFE_REFERENCES, false);

    asIScriptFunction& function = *_engine->GetFunctionById(Check(id));
    binding.signature = _marshal.SignatureOf(function);
    return function;
}

asIScriptFunction& Machine::BindMethod(const std::string& type, const std::string& declaration, Body body) {
    return Bind(std::move(body), [&](Binding* binding) {
        return _engine->RegisterObjectMethod(type.c_str(), declaration.c_str(), asFUNCTION(CallNative), asCALL_GENERIC,
                                             binding);
    });
}

void Machine::BindFactory(const std::string& type, const std::string& declaration, Body body) {
    Bind(std::move(body), [&](Binding* binding) {
        return _engine->RegisterObjectBehaviour(type.c_str(), asBEHAVE_FACTORY, declaration.c_str(),
                                                asFUNCTION(CallNative), asCALL_GENERIC, binding);
    });
}

void Machine::BindFunction(std::string_view space, const std::string& declaration, Body body) {
    Bind(std::move(body), [&](Binding* binding) {
        return Register(fmt::format("{}::", space), [&](const char*) {
            return _engine->RegisterGlobalFunction(declaration.c_str(), asFUNCTION(CallNative), asCALL_GENERIC,
                                                   binding);
        });
    });
}

void Machine::BindAttach(const std::string& declaration, MakeAdaptor makeAdaptor) {
    BindFunction("", declaration, nullptr);
    _bindings.back()->makeAdaptor = std::move(makeAdaptor);
}

void Machine::BindBaseCall(const std::string& declaration, std::string_view member, Body body) {
    BindFunction("", declaration, std::move(body));
    _bindings.back()->baseMember = member;
}

// The result is made last, and only on success: after an exception the engine doesn't destroy it.
void Machine::CallNative(asIScriptGeneric* call) {
    const auto& [machine, body, signature, baseMember, makeAdaptor] =
        *static_cast<const Binding*>(call->GetAuxiliary());
    if (machine._closing) throw ScriptError("the scripts have ended");

    const ArgumentStack stack(*call, signature);
    Arguments arguments(signature.parameters.size());
    const asUINT first = baseMember || makeAdaptor ? 1 : 0;
    for (asUINT i = first; i < signature.parameters.size(); ++i) {
        arguments.Add([&] { return machine._marshal.Read(*signature.parameters[i].slot, stack.At(i)); });
    }
    const std::span<Value> given = arguments.All();

    auto* object = first > 0 ? Load<asIScriptObject*>(stack.At(0)) : nullptr;
    if (makeAdaptor) {
        if (!object) return;
        machine.Attach(*object, std::bind_front(makeAdaptor, given));
        Construct(object->GetAddressOfProperty(0), object);  // whose copies find it there: see Binder
        return;
    }

    auto* self = static_cast<Object*>(call->GetObject());
    std::optional<ScriptLink::Mark> mark;
    if (baseMember) {
        ScriptLink* link = object ? LinkOf(*object) : nullptr;
        if (!link) throw ScriptError("the native base isn't constructed");
        self = &link->NativeHalf();
        mark.emplace(*link, *baseMember, given.size(), true);
    }
    const Value result = body(self, given);
    for (asUINT i = first; i < signature.parameters.size(); ++i) {
        const Parameter& parameter = signature.parameters[i];
        if (parameter.changed) machine._marshal.Write(*parameter.slot, stack.At(i), given[i - first]);
    }

    const Slot& slot = *signature.result.slot;
    if (slot.kind == Slot::Kind::Nothing) return;
    if (slot.plain) return slot.plain->construct(call->GetAddressOfReturnLocation(), result);
    Construct(call->GetAddressOfReturnLocation(), machine._marshal.MakeHandle(slot, result));
}

Value Machine::Call(asIScriptFunction& function, const Signature& signature, asIScriptObject* self,
                    std::span<const Value> arguments) {
    // From now on Close waits for it.
    const CycleSearch::OtherThread counted(Run::IsFirstOfOtherThread() ? &_cycles : nullptr);
    if (_closing) return {};
    if (TooDeep()) throw ScriptError(tooManyNestedCalls);
    if (arguments.size() != signature.parameters.size()) {
        throw ValueError(fmt::format("{} was given {} arguments", function.GetDeclaration(), arguments.size()));
    }
    return Run(*this).Call(function, signature, self, arguments);
}

bool Machine::TooDeep() {
    return Run::TooDeep();
}

std::string Machine::StackTrace() {
    return Run::Trace();
}

void Machine::PassOn(asIScriptContext& failed) {
    Run::PassOn(ErrorOf(failed), *asGetActiveContext());
}

void Machine::LogFailure(asIScriptContext& failed) {
    const ScriptError error = ErrorOf(failed);
    if (error.what() == std::string_view(tooManyNestedCalls)) return PassOn(failed);
    Log::Unhandled(error);
}

Object& Machine::Attach(asIScriptObject& object, const std::function<ScriptLink*()>& makeAdaptor) {
    if (_closing) throw ScriptError("the scripts have ended");
    if (LinkOf(object)) throw ScriptError("the object was handed to native code before its base was constructed");

    ScriptLink& link = *makeAdaptor();
    for (int32_t holders = link.NativeHolders(); holders > 0; --holders) object.AddRef();  // taken in its constructor
    link._class = static_cast<const ScriptClass*>(object.GetObjectType()->GetUserData());
    link._ending = object.GetWeakRefFlag();
    link._ending->AddRef();
    link._script = &object;
    Track(&link, Sever);
    object.SetUserData(&link);
    return link.NativeHalf();
}

Object& Machine::NativeHalf(asIScriptObject& object) {
    if (ScriptLink* link = LinkOf(object)) return link->NativeHalf();
    const std::lock_guard lock(_attaching);
    if (ScriptLink* link = LinkOf(object)) return link->NativeHalf();
    return Attach(object, []() -> ScriptLink* { return new Adaptor<Object>(); });
}

asIScriptObject* Machine::ScriptHalf(const Object* object) {
    const auto* link = dynamic_cast<const ScriptLink*>(object);
    return link ? link->_script.load() : nullptr;
}

// The script object ends, so no native holder is left either.
void Machine::Detach(asIScriptObject* object) {
    ScriptLink& link = *LinkOf(*object);
    Of(*object->GetEngine()).Untrack(&link);
    link._script = nullptr;
    link.NativeHalf().Release();
}

// The native half goes on alone, for as long as native code holds it.
void Machine::Sever(void* held) {
    ScriptLink& link = *static_cast<ScriptLink*>(held);
    asIScriptObject& object = *link._script.exchange(nullptr);
    object.SetUserData(nullptr);
    std::exchange(link._ending, nullptr)->Release();
    for (int32_t holders = link.NativeHolders(); holders > 0; --holders) object.Release();
    link.NativeHalf().Release();
}

void Machine::Track(void* holder, void (*letGo)(void*)) {
    const std::lock_guard lock(_mutex);
    _holders.emplace(holder, letGo);
}

void Machine::Untrack(void* holder) {
    const std::lock_guard lock(_mutex);
    _holders.erase(holder);
}

void Machine::KeepForThisFrame(Value value) {
    const std::lock_guard lock(_mutex);
    _keptForThisFrame.push_back(std::move(value));
}

void Machine::CollectGarbage() {
    std::vector<Value> kept;
    {
        const std::lock_guard lock(_mutex);
        kept.swap(_keptForThisFrame);
    }
    kept.clear();

    _cycles.GoOn();
}

}  // namespace engine::script
