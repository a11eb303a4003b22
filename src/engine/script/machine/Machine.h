#pragma once

#include "engine/script/machine/CallbackBridge.h"
#include "engine/script/machine/ContextPool.h"
#include "engine/script/machine/CycleSearch.h"
#include "engine/script/machine/Marshal.h"

namespace engine {
class ScriptClass;
class ScriptError;
class ScriptLink;
}  // namespace engine

namespace engine::script {

// What a Method points to.
struct Function {
    Machine& machine;
    asIScriptFunction* code;
    Signature signature;
    const asITypeInfo* owner;  // null for a static one
};

// What a StaticField points to.
struct Variable {
    Marshal& marshal;
    asIScriptModule& module;
    asUINT index;
    const Slot& slot;
    bool isConst;

    void* Address() const { return module.GetAddressOfGlobalVar(index); }
};

// One script engine: runs script functions on any thread, lets scripts call native ones, and knows all that native
// code holds of scripts, so that it can end cleanly. Registering is for one thread, before any script runs.
class Machine {
public:
    // `self` is the handle that a method was called on. The argument of a parameter such as `int&` is written back.
    using Body = std::function<Value(Object* self, std::span<Value> arguments)>;
    using MakeAdaptor = std::function<ScriptLink*(std::span<Value> arguments)>;

    Machine();
    ~Machine();

    static Machine& Of(const asIScriptEngine& engine) { return *static_cast<Machine*>(engine.GetUserData()); }

    asIScriptEngine& Engine() const { return *_engine; }
    Marshal& Values() { return _marshal; }
    CallbackBridge& Callbacks() { return _callbacks; }

    // Throws ScriptError with the engine's messages when the engine's answer is a failure.
    int Check(int answer);

    // From now on the engine's messages go there, and exceptions don't have them.
    using TellMessage = std::function<void(const std::string& line, bool isWarning)>;
    void TellMessages(TellMessage tell) { _tellMessage = std::move(tell); }

    // Messages say `meaning` in the place of a name that scripts never write.
    void Explain(std::string name, std::string meaning) { _meanings[std::move(name)] = std::move(meaning); }
    std::string Readable(std::string_view message) const;

    // Calls `add` with the last part of "A::B::Name" or "::Name" while the engine is in the namespace before it.
    int Register(std::string_view qualifiedName, const std::function<int(const char* name)>& add);

    asIScriptFunction& BindMethod(const std::string& type, const std::string& declaration, Body body);
    void BindFactory(const std::string& type, const std::string& declaration, Body body);
    void BindFunction(std::string_view space, const std::string& declaration, Body body);

    // For generated bases: a function that gives its first argument, a script object, its native half.
    void BindAttach(const std::string& declaration, MakeAdaptor makeAdaptor);

    // For generated bases: the first parameter is a script object, and the body gets its native half as `self`. While
    // it runs, the member of that name means its native body.
    void BindBaseCall(const std::string& declaration, std::string_view member, Body body);

    Value Call(asIScriptFunction& function, const Signature& signature, asIScriptObject* self,
               std::span<const Value> arguments);
    static bool TooDeep();  // whether Call refuses any call, since those around it have gone too deep
    static std::string StackTrace();

    // For a native function that has run script code in a context of its own: PassOn hands its exception on to the
    // caller. LogFailure does so only where calls have gone too deep, since endless recursion must end as a whole.
    static void PassOn(asIScriptContext& failed);
    static void LogFailure(asIScriptContext& failed);

    static void StopAll() { ContextPool::StopAll(); }  // see Domain::StopScripts

    // One without a native base gets a plain Object here.
    Object& NativeHalf(asIScriptObject& object);
    static asIScriptObject* ScriptHalf(const Object* object);

    // `letGo` is called at the machine's end, unless the holder was untracked before.
    void Track(void* holder, void (*letGo)(void* holder));
    void Untrack(void* holder);

    // For results that native code takes as plain pointers.
    void KeepForThisFrame(Value value);

    // Main thread.
    void CollectGarbage();
    void CollectCyclesSoon() { _cycles.FindAllSoon(); }

    // Lets go of all script objects and functions that native code holds, and ends them.
    void Close();
    bool Closing() const { return _closing; }

private:
    struct Binding;
    class Run;

    asIScriptFunction& Bind(Body body, const std::function<int(Binding*)>& add);
    static void KeepMessage(const asSMessageInfo* message, Machine* machine);
    static void CallNative(asIScriptGeneric* call);

    void EmptyVariables();

    Object& Attach(asIScriptObject& object, const std::function<ScriptLink*()>& makeAdaptor);
    static void Detach(asIScriptObject* object);
    static void Sever(void* link);

    asIScriptEngine* _engine;
    ContextPool _contexts{*_engine};
    CycleSearch _cycles{*_engine};
    Marshal _marshal{*this};
    CallbackBridge _callbacks{*this};
    std::vector<std::unique_ptr<Binding>> _bindings;
    std::string _messages;
    TellMessage _tellMessage;
    std::map<std::string, std::string, std::less<>> _meanings;
    std::atomic<bool> _closing = false;

    std::mutex _mutex;  // guards the two below
    std::unordered_map<void*, void (*)(void*)> _holders;
    std::vector<Value> _keptForThisFrame;

    std::mutex _attaching;  // so that a script object gets one native half only
};

}  // namespace engine::script
