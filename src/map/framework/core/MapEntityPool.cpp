#include "map/framework/core/MapEntityPool.h"

#include "engine/core/types/TypeInfo.h"
#include "map/framework/pools/SceneObjectPool.h"

namespace game::ZIV::Framework::Map {

Ref<MapEntity> MapEntityPool::Get() {
    while (!_caches.empty()) {
        const Ref<MapEntity> entity = std::move(_caches.back());
        _caches.pop_back();
        entity->_parked = false;
        if (!entity->sceneObject) continue;  // it went with its scene
        CacheRoot::Detach(*entity->sceneObject);
        return entity;
    }
    return Make();
}

void MapEntityPool::Recycle(MapEntity& entity) {
    const Ref<MapEntity> held(&entity);
    if (entity._parked || !OnRecycle(entity)) return;
    if (!entity.sceneObject) return entity.UnrequestUpdate();
    try {
        entity.Recycle();
    } catch (...) {  // half recycled it is of no use, and nobody would take it off the screen any more
        entity.UnrequestUpdate();
        if (entity.sceneObject) entity.set_active(false);
        throw;
    }
    Park(entity);
}

void MapEntityPool::CacheEntity() {
    for (int count = defaultCacheCount(); count > 0; --count) Park(*Make());
}

std::string MapEntityPool::RootName() const {
    return "RecycledEntity Root:" + engine::NameOf(typeid(*this));
}

Ref<MapEntity> MapEntityPool::Make() {
    Ref<MapEntity> entity = Create();
    if (!entity) throw std::logic_error("Create gave no entity for " + RootName());
    return entity;
}

void MapEntityPool::Park(MapEntity& entity) {
    if (std::exchange(entity._parked, true)) return;
    _caches.emplace_back(&entity);
    entity.transform->SetParent(&Root(), engine::Keep::WorldPose);
}

Transform& MapEntityPool::Root() {
    if (!_root) {
        _root = SceneObjectPool::instance().Get();
        _root->name = RootName();
        _root->SetActive(false);
    }
    return *_root->transform;
}

}  // namespace game::ZIV::Framework::Map
