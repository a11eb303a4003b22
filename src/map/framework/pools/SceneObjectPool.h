#pragma once

#include "collections/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// An inactive root that hides what is put under it, and outlasts the scenes. It is made when it is needed.
class CacheRoot {
public:
    explicit CacheRoot(std::string name) : _name(std::move(name)) {}

    // Both keep the object's pose in the world, and its own active flag.
    void Park(SceneObject& object);
    static void Detach(SceneObject& object);

    bool Holds(const SceneObject& object) const;
    SceneObject& Get();

private:
    std::string _name;
    Weak<SceneObject> _root;
};

// Empty scene objects, for anchors and containers. Main thread only.
class SceneObjectPool : public Object, public Singleton<SceneObjectPool> {
public:
    static SceneObjectPool& instance() { return Instance(); }

    // The one parked last, or a new one: without parent, in the identity pose. Name, layer and active flag are as its
    // last user left them.
    SceneObject* Get();

    // One that is parked already, or destroyed, is ignored.
    void Recycle(SceneObject* object);
    void Allocate();  // parks a new one

private:
    friend Singleton;

    SceneObjectPool() = default;

    CacheRoot _root{"Cached Game Objects"};
    std::vector<Weak<SceneObject>> _free;

    BOOST_DESCRIBE_CLASS(SceneObjectPool, (), (instance, Get, Recycle, Allocate), (), ())
};

}  // namespace game
