#pragma once

#include "engine/script/machine/Marshal.h"

namespace engine::script {

// Makes script functions callable by native code and native callbacks by scripts, and keeps track of the handlers that
// scripts put on events. Any thread, once the scripts are compiled.
class CallbackBridge {
public:
    explicit CallbackBridge(Machine& machine) : _machine(machine) {}

    // For the function types known so far. Called once, after compiling.
    void RegisterNativeCallers();

    // The callback keeps the function, and so its object, alive. After the machine's end it does nothing.
    Callback ToNative(asIScriptFunction& function, const Signature& signature);

    // With one count taken. Throws ValueError for a function type that names script classes.
    asIScriptFunction* ToScript(const Callback& callback, const Slot& slot);

    // A handler stays until it is removed, its event ends, or the component whose method it is gets destroyed.
    void Subscribe(void* event, const Shape& shape, const Callback& handler);
    void Unsubscribe(const void* event, const Callback& handler);

private:
    class Held;

    // Empty when native code can't have a function of that signature.
    std::string DeclarationOf(const asIScriptFunction& function, std::string_view name) const;

    Machine& _machine;
    std::unordered_map<std::string, asIScriptFunction*> _nativeCallers;  // by declaration

    std::mutex _mutex;                            // guards _handlers and their subscriptions
    std::multimap<const void*, Held*> _handlers;  // by event, in the order of adding
};

}  // namespace engine::script
