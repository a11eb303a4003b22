#include "engine/script/machine/UnheldObjects.h"

#include "engine/script/machine/Inside.h"

namespace engine::script {

UnheldObjects::UnheldObjects() {
    static constinit thread_local UnheldObjects* noting = nullptr;
    noting = this;
    asOnRelease = [](asCScriptObject* object, asCAtomic& holders) {
        // The class is looked at first: once the count is down, another thread may end what isn't the engine's to end.
        const bool couldBeInCycle = (object->GetObjectType()->GetFlags() & asOBJ_GC) != 0;
        const asDWORD left = holders.atomicDec();
        if (couldBeInCycle && left == 1) noting->_objects.insert(object);
        if (couldBeInCycle && left == 0) noting->_objects.erase(object);
        return left;
    };
}

UnheldObjects::~UnheldObjects() {
    asOnRelease = nullptr;
}

void UnheldObjects::Empty() {
    while (!_objects.empty()) {
        auto* object = static_cast<asCScriptObject*>(*_objects.begin());
        // A native half could still be asked for the object by those that only look at it.
        if (!object->GetUserData() && object->GetRefCount() == 1) {
            object->CallDestructor();
            if (object->GetRefCount() == 1) object->ReleaseAllHandles(object->GetEngine());
        }
        _objects.erase(object);
    }
}

}  // namespace engine::script
