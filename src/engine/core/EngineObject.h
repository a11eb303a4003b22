#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

#include <string>

namespace engine {

// What the scene and the asset store own: scene objects, components, assets. Everyone else holds them by Weak.
class EngineObject : public virtual Object {
public:
    EngineObject() = default;
    EngineObject(const EngineObject& other) : Object(), name(other.name), flags(other.flags) {}
    EngineObject& operator=(const EngineObject&) = delete;

    // Above 0, and never used twice in a run.
    int32_t Id() const { return _id; }

    // A destroyed object keeps its memory while somebody holds a Ref, but no Weak finds it.
    bool Destroyed() const { return Expired(); }

    // For the owner; others go through World::Destroy and Assets::Unload.
    void MarkDestroyed() { ExpireWeaks(); }

    std::string name;
    int flags = 0;  // stored only

private:
    static inline std::atomic<int32_t> _lastId = 0;
    const int32_t _id = ++_lastId;

    BOOST_DESCRIBE_CLASS(EngineObject, (), (name, flags, Id, Destroyed), (), ())
};

}  // namespace engine
