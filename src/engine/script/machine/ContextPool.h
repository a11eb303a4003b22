#pragma once

#include <angelscript.h>

#include <array>
#include <atomic>

namespace engine::script {

using namespace AngelScript;

// The contexts in which one script engine runs its calls. Any thread.
class ContextPool {
public:
    explicit ContextPool(asIScriptEngine& engine) : _engine(engine) {}

    asIScriptContext& Take();
    void GiveBack(asIScriptContext& context);
    void Clear();

    // One outside of any pool.
    static asIScriptContext& Make(asIScriptEngine& engine);
    static void Release(asIScriptContext& context);

    // Ends what runs in all contexts, also in those of other engines.
    static void StopAll();

    // The same as MainThread::IsCurrent, but known beforehand.
    static bool IsMainThread();

private:
    // Each thread has a shelf, shared with few others, for the contexts that it isn't using.
    struct alignas(64) Shelf {
        std::array<std::atomic<asIScriptContext*>, 8> contexts{};
    };
    Shelf& Own();

    asIScriptEngine& _engine;
    std::array<Shelf, 16> _shelves;
};

}  // namespace engine::script
