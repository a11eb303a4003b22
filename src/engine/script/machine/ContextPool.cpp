#include "engine/script/machine/ContextPool.h"

#include "engine/core/MainThread.h"

#include <mutex>
#include <unordered_set>

namespace engine::script {
namespace {

// What a thread that runs scripts needs to know of itself.
struct ThreadFacts {
    ~ThreadFacts() {
        if (!isMain) asThreadCleanup();
    }

    static inline std::atomic<size_t> count = 0;
    const size_t number = count++;
    const bool isMain = MainThread::IsCurrent();
};
thread_local ThreadFacts thisThread;

// Those of all engines. Never destroyed: a static Domain may end after it would.
struct Contexts {
    std::atomic<bool> anyStopped = false;
    std::mutex mutex;  // guards the two below
    std::unordered_set<asIScriptContext*> living, stopped;
};
Contexts& All() {
    static Contexts& all = *new Contexts;
    return all;
}

// For one that was idle: what has stopped an earlier call mustn't stop the next.
void Renew(asIScriptContext& context) {
    Contexts& all = All();
    if (!all.anyStopped) return;
    {
        const std::lock_guard lock(all.mutex);
        const bool wasStopped = all.stopped.erase(&context) > 0;
        all.anyStopped = !all.stopped.empty();
        if (!wasStopped) return;
        context.ClearLineCallback();
    }
    context.Unprepare();
}

void Abort(asIScriptContext* context, void*) {
    context->Abort();
}

}  // namespace

asIScriptContext& ContextPool::Make(asIScriptEngine& engine) {
    asIScriptContext* context = engine.CreateContext();
    const std::lock_guard lock(All().mutex);
    return **All().living.insert(context).first;
}

void ContextPool::Release(asIScriptContext& context) {
    {
        const std::lock_guard lock(All().mutex);
        All().living.erase(&context);
        All().stopped.erase(&context);
    }
    context.Release();
}

// A context forgets an abort when it begins a destructor or constructor, so what it runs next aborts it again.
void ContextPool::StopAll() {
    Contexts& all = All();
    const std::lock_guard lock(all.mutex);
    all.anyStopped = true;
    for (asIScriptContext* context : all.living) {
        if (all.stopped.insert(context).second) context->SetLineCallback(asFUNCTION(Abort), nullptr, asCALL_CDECL);
        context->Abort();
    }
}

bool ContextPool::IsMainThread() {
    return thisThread.isMain;
}

ContextPool::Shelf& ContextPool::Own() {
    return _shelves[thisThread.number % _shelves.size()];
}

asIScriptContext& ContextPool::Take() {
    for (auto& place : Own().contexts) {
        if (!place.load(std::memory_order_relaxed)) continue;
        if (asIScriptContext* context = place.exchange(nullptr, std::memory_order_acquire)) {
            Renew(*context);
            return *context;
        }
    }
    return Make(_engine);
}

void ContextPool::GiveBack(asIScriptContext& context) {
    for (auto& place : Own().contexts) {
        asIScriptContext* empty = nullptr;
        if (place.compare_exchange_strong(empty, &context, std::memory_order_release)) return;
    }
    Release(context);
}

void ContextPool::Clear() {
    for (Shelf& shelf : _shelves) {
        for (auto& place : shelf.contexts) {
            if (asIScriptContext* context = place.exchange(nullptr)) Release(*context);
        }
    }
}

}  // namespace engine::script
