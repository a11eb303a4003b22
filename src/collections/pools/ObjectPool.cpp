#include "collections/pools/ObjectPool.h"

#include "engine/scene/World.h"

#include <algorithm>

namespace game::GameBase {

using engine::World;

namespace {

auto Find(auto& objects, const SceneObject* object) {
    return object ? std::ranges::find(objects, object, &Weak<SceneObject>::Get) : objects.end();
}

}  // namespace

ObjectPool::ObjectPool(SceneObject* objectTemplate, Transform* parent, int preallocate)
    : Template(objectTemplate), Parent(parent), _keptTemplate(objectTemplate) {
    if (!Template) throw std::invalid_argument("the template parameter can not be null in the object pool");
    for (int i = 0; i < preallocate; ++i) _idle.emplace_back(CreateListening());
}

SceneObject* ObjectPool::Spawn(std::optional<Vector3> position, std::optional<Quaternion> rotation) {
    const Ref self(this);
    SceneObject* object = nullptr;
    for (; !object && !_idle.empty(); _idle.pop_front()) object = _idle.front();
    if (!object) object = CreateListening();

    _active.emplace_back(object);
    if (position) object->transform->SetPosition(*position);
    if (rotation) object->transform->SetRotation(*rotation);
    object->SetActive(true);
    OnObjectSpawn.Raise(object, this);
    return object;
}

bool ObjectPool::Despawn(SceneObject* object, bool destroy) {
    std::erase_if(_active, [](const Weak<SceneObject>& active) { return !active; });
    if (destroy) return TakeBack(object, [](ObjectPool& pool, SceneObject& taken) { pool.DestroyInstance(taken); });
    return TakeBack(object, [](ObjectPool& pool, SceneObject& taken) {
        taken.SetActive(false);
        pool._idle.emplace_back(&taken);
    });
}

bool ObjectPool::DespawnPosOut(SceneObject* object) {
    return TakeBack(object, [](ObjectPool& pool, SceneObject& taken) {
        const Vector3 position = taken.transform->LocalPosition();
        taken.transform->SetLocalPosition({position.x, -10000, position.z});
        pool._idle.emplace_back(&taken);
    });
}

bool ObjectPool::DespawnForce(SceneObject* object) {
    const auto found = Find(_active, object);
    if (found == _active.end()) return false;
    _active.erase(found);
    return true;
}

bool ObjectPool::DespawnAllActiveObjects(bool destroy) {
    const Ref self(this);
    // Despawn also drops those that were destroyed meanwhile, so the list shrinks either way.
    while (!_active.empty()) Despawn(_active.front(), destroy);
    return true;
}

void ObjectPool::Allocate(int count) {
    for (int i = 0; i < count; ++i) _idle.emplace_back(Instantiate());
}

void ObjectPool::DeAllocate(int count) {
    for (; count > 0 && !_idle.empty(); --count, _idle.pop_front()) {
        if (_idle.front()) DestroyInstance(*_idle.front());
    }
}

bool ObjectPool::ContainsActive(const SceneObject* object) const {
    return Find(_active, object) != _active.end();
}

bool ObjectPool::ContainsInactive(const SceneObject* object) const {
    return Find(_idle, object) != _idle.end();
}

SceneObject* ObjectPool::Instantiate() const {
    if (!Template) throw std::logic_error("the template of the object pool is destroyed");
    SceneObject* object = World::Copy(*Template);
    if (Parent) object->transform->SetParent(Parent, engine::Keep::WorldPose);
    object->SetActive(false);
    return object;
}

SceneObject* ObjectPool::CreateListening() {
    SceneObject* object = Instantiate();
    if (auto* listener = object->Get<ISpawnEvent>()) OnObjectSpawn.Add(listener, &ISpawnEvent::OnSpawned);
    if (auto* listener = object->Get<IDespawnEvent>()) OnObjectDeSpawn.Add(listener, &IDespawnEvent::OnDespawned);
    return object;
}

void ObjectPool::DestroyInstance(SceneObject& object) {
    if (auto* listener = object.Get<ISpawnEvent>()) OnObjectSpawn.Remove(listener, &ISpawnEvent::OnSpawned);
    if (auto* listener = object.Get<IDespawnEvent>()) OnObjectDeSpawn.Remove(listener, &IDespawnEvent::OnDespawned);
    World::Destroy(&object);
}

bool ObjectPool::TakeBack(SceneObject* object, void (*putAway)(ObjectPool&, SceneObject&)) {
    if (!DespawnForce(object)) return false;
    const Ref self(this);
    OnObjectDeSpawn.Raise(object, this);
    if (!object->Destroyed()) putAway(*this, *object);
    return true;
}

ObjectPoolManager& ObjectPoolManager::instance() {
    if (!_instance) _instance = World::FindFirst<ObjectPoolManager>();
    if (!_instance) _instance = World::Create("ObjectPoolManager")->Add<ObjectPoolManager>();
    return *_instance;
}

void ObjectPoolManager::AddObjectPool(std::string name, Ref<ObjectPool> pool) {
    if (!pool) throw std::invalid_argument("the object pool \"" + name + "\" is null");
    instance()._pools.push_back({std::move(name), std::move(pool)});
}

void ObjectPoolManager::AddObjectPool(std::string name, SceneObject* objectTemplate, Transform* parent,
                                      int preallocate) {
    AddObjectPool(std::move(name), MakeRef<ObjectPool>(objectTemplate, parent, preallocate));
}

void ObjectPoolManager::AddObjectPool(std::string name, SceneObject* objectTemplate, int preallocate) {
    AddObjectPool(std::move(name), objectTemplate, nullptr, preallocate);
}

ObjectPool* ObjectPoolManager::Get(int index) {
    const std::vector<Named>& pools = instance()._pools;
    return index >= 0 && index < std::ssize(pools) ? pools[index].pool.Get() : nullptr;
}

bool ObjectPoolManager::RemoveObjectPool(int index, bool destroy) {
    const Ref<ObjectPool> pool = Get(index);
    if (!pool) return false;
    // Taken out first: those who hear of the despawns may add and remove pools.
    instance()._pools.erase(instance()._pools.begin() + index);
    if (destroy) pool->DespawnAllActiveObjects(true);
    return true;
}

int ObjectPoolManager::IndexOf(std::string_view name) {
    const std::vector<Named>& pools = instance()._pools;
    const auto found = std::ranges::find(pools, name, &Named::name);
    return found == pools.end() ? -1 : static_cast<int>(found - pools.begin());
}

}  // namespace game::GameBase
