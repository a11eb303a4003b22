#include "engine/script/machine/UnheldObjects.h"

#include "engine/script/machine/Inside.h"
#include "engine/script/machine/Marshal.h"

// The engine's counts of holders. The packaged library's have an assertion that ends the process at a million: of
// handles to one object, or of objects of one class. With all of that file defined here, the linker leaves it out.
namespace AngelScript {

int asAtomicInc(int& count) {
    return ++std::atomic_ref(count);
}

int asAtomicDec(int& count) {
    return --std::atomic_ref(count);
}

struct asCAtomic {
    asCAtomic();
    asDWORD get() const;
    void set(asDWORD to);
    asDWORD atomicInc();
    asDWORD atomicDec();

    std::atomic<asDWORD> count;
};

// clang-format off
asCAtomic::asCAtomic() : count(0) {}
asDWORD asCAtomic::get() const { return count; }
void asCAtomic::set(asDWORD to) { count.store(to, std::memory_order_relaxed); }
asDWORD asCAtomic::atomicInc() { return ++count; }
// clang-format on

asDWORD asCAtomic::atomicDec() {
    engine::script::UnheldObjects* const noting = engine::script::UnheldObjects::noting;
    return noting ? noting->Decrease(count) : --count;
}

}  // namespace AngelScript

namespace engine::script {

// The class is looked at first: once the count is down, another thread may end what isn't the engine's to end.
asDWORD UnheldObjects::Decrease(std::atomic<asDWORD>& holders) {
    // An object begins with its table of methods, its class and this count.
    std::byte* const place = reinterpret_cast<std::byte*>(&holders) - sizeof(void*);
    const bool couldBeInCycle = _classes.contains(Load<const asITypeInfo*>(place));
    const asDWORD left = --holders;
    if (couldBeInCycle && left <= 1) {
        auto* object = reinterpret_cast<asIScriptObject*>(place - sizeof(void*));
        left == 1 ? void(_objects.insert(object)) : void(_objects.erase(object));
    }
    return left;
}

void UnheldObjects::Empty() {
    while (!_objects.empty()) {
        asIScriptObject* object = *_objects.begin();
        auto& inside = reinterpret_cast<asCScriptObject&>(*object);
        // A native half could still be asked for the object by those that only look at it.
        if (!object->GetUserData() && inside.GetRefCount() == 1) {
            inside.CallDestructor();
            if (inside.GetRefCount() == 1) inside.ReleaseAllHandles(object->GetEngine());
        }
        _objects.erase(object);
    }
}

}  // namespace engine::script
