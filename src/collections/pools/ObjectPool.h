#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

#include <deque>
#include <optional>
#include <vector>

namespace game::GameBase {

using engine::Component;
using engine::Event;
using engine::MakeRef;
using engine::Object;
using engine::Quaternion;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector3;
using engine::Weak;

class ObjectPool;

// A component of a pooled object that implements one of these hears the pool's event of that kind: for every object of
// the pool, not only for its own.
class ISpawnEvent : public virtual Object {
public:
    virtual void OnSpawned(SceneObject* target, ObjectPool* sender) = 0;
};

class IDespawnEvent : public virtual Object {
public:
    virtual void OnDespawned(SceneObject* target, ObjectPool* sender) = 0;
};

// Hands out instances of one template and takes them back. The scene owns them: one that is destroyed meanwhile counts
// as missing, and all stay when the pool goes. Main thread only.
class ObjectPool : public Object {
public:
    // A missing template is a std::invalid_argument.
    explicit ObjectPool(SceneObject* objectTemplate, Transform* parent = nullptr, int preallocate = 0);
    ObjectPool(SceneObject* objectTemplate, int preallocate) : ObjectPool(objectTemplate, nullptr, preallocate) {}

    static Ref<ObjectPool> Make(SceneObject* objectTemplate, Transform* parent, int preallocate) {
        return MakeRef<ObjectPool>(objectTemplate, parent, preallocate);
    }

    // The oldest idle object or a new one, put at the given world pose and activated.
    SceneObject* Spawn(std::optional<Vector3> position = {}, std::optional<Quaternion> rotation = {});

    // These three give false, and do nothing, for an object that is not handed out.
    bool Despawn(SceneObject* object, bool destroy = false);
    bool DespawnPosOut(SceneObject* object);  // idle but still active, far below its parent
    bool DespawnForce(SceneObject* object);   // the pool just forgets it

    bool DespawnAllActiveObjects(bool destroy = false);

    // Makes idle objects whose components don't hear the events, and destroys the oldest idle ones.
    void Allocate(int count);
    void DeAllocate(int count);

    bool Contains(const SceneObject* object) const { return ContainsActive(object) || ContainsInactive(object); }
    bool ContainsActive(const SceneObject* object) const;
    bool ContainsInactive(const SceneObject* object) const;

    int Count() const { return static_cast<int>(_active.size()); }
    int CountInactive() const { return static_cast<int>(_idle.size()); }
    int CountAll() const { return Count() + CountInactive(); }
    const std::vector<Weak<SceneObject>>& ActiveObject() const { return _active; }
    const std::deque<Weak<SceneObject>>& DespawnedElements() const { return _idle; }  // oldest first

    Event<SceneObject*, ObjectPool*> OnObjectSpawn;
    Event<SceneObject*, ObjectPool*> OnObjectDeSpawn;

    Weak<SceneObject> Template;
    Weak<Transform> Parent;  // of new instances, which keep their world pose

private:
    SceneObject* Instantiate() const;
    SceneObject* CreateListening();
    void DestroyInstance(SceneObject& object);
    bool TakeBack(SceneObject* object, void (*putAway)(ObjectPool&, SceneObject&));

    Ref<SceneObject> _keptTemplate;  // one that no asset store holds would end with the caller's Ref
    std::vector<Weak<SceneObject>> _active;
    std::deque<Weak<SceneObject>> _idle;

    BOOST_DESCRIBE_CLASS(ObjectPool, (),
                         (Make, Spawn, OnObjectSpawn, OnObjectDeSpawn, Template, Parent, Despawn, DespawnPosOut,
                          DespawnForce, DespawnAllActiveObjects, Allocate, DeAllocate, Contains, ContainsActive,
                          ContainsInactive, Count, CountInactive, CountAll, ActiveObject, DespawnedElements),
                         (), ())
};

// Keeps pools by name, until its object goes with the scene. Of two equal names the first counts.
class ObjectPoolManager : public Component {
public:
    // The one in the scene, or a new one on an object of its own.
    static ObjectPoolManager& instance();

    static void AddObjectPool(std::string name, Ref<ObjectPool> pool);
    static void AddObjectPool(std::string name, SceneObject* objectTemplate, Transform* parent = nullptr,
                              int preallocate = 0);
    static void AddObjectPool(std::string name, SceneObject* objectTemplate, int preallocate);

    // Null when there is none. Indexes follow the order of adding.
    static ObjectPool* Get(std::string_view name) { return Get(IndexOf(name)); }
    static ObjectPool* Get(int index);

    // With `destroy`, the objects that the pool has handed out are destroyed. False when there is no such pool.
    static bool RemoveObjectPool(std::string_view name, bool destroy = false) {
        return RemoveObjectPool(IndexOf(name), destroy);
    }
    static bool RemoveObjectPool(int index, bool destroy = false);

private:
    struct Named {
        std::string name;
        Ref<ObjectPool> pool;
    };

    static int IndexOf(std::string_view name);

    static inline Weak<ObjectPoolManager> _instance;
    std::vector<Named> _pools;

    BOOST_DESCRIBE_CLASS(ObjectPoolManager, (Component),
                         (instance, (void(std::string, Ref<ObjectPool>))AddObjectPool,
                          (void(std::string, SceneObject*, Transform*, int))AddObjectPool,
                          (void(std::string, SceneObject*, int))AddObjectPool, (ObjectPool * (std::string_view)) Get,
                          (ObjectPool * (int)) Get, (bool(std::string_view, bool))RemoveObjectPool,
                          (bool(int, bool))RemoveObjectPool),
                         (), ())
};

}  // namespace game::GameBase
