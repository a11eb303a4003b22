#include "engine/script/machine/UnheldObjects.h"

#include "engine/script/machine/Inside.h"
#include "engine/script/machine/Marshal.h"

#include <as_scriptengine.h>

namespace engine::script {
namespace {

// Of those that only the object and the garbage collector hold.
void ReleaseHandlesOfMembers(asCScriptObject& object) {
    auto& engine = static_cast<asCScriptEngine&>(*object.GetEngine());
    const auto& properties = static_cast<asCObjectType*>(object.GetObjectType())->properties;
    for (asUINT i = 0; i < properties.GetLength(); ++i) {
        const asCDataType& type = properties[i]->type;
        if (!type.IsObject() || type.IsObjectHandle()) continue;
        const asCObjectType& member = *CastToObjectType(type.GetTypeInfo());
        if ((member.flags & (asOBJ_REF | asOBJ_GC)) != (asOBJ_REF | asOBJ_GC)) continue;
        auto* place = Load<void*>(reinterpret_cast<char*>(&object) + properties[i]->byteOffset);  // four bytes apart
        if (!place || engine.CallObjectMethodRetInt(place, member.beh.gcGetRefCount) != 2) continue;
        engine.CallObjectMethod(place, &engine, member.beh.gcReleaseAllReferences);
    }
}

}  // namespace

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
            if (object->GetRefCount() == 1) {
                object->ReleaseAllHandles(object->GetEngine());
                ReleaseHandlesOfMembers(*object);
            }
        }
        _objects.erase(object);
    }
}

}  // namespace engine::script
