#include "map/framework/core/MapEntityCollection.h"

#include "engine/core/Log.h"
#include "map/framework/core/MapEntityPool.h"
#include "map/framework/core/MapRoot.h"
#include "map/framework/pools/SceneObjectPool.h"

#include <fmt/format.h>

namespace game::ZIV::Framework::Map {

std::string DisplayTypeName(int type) {
    const std::string_view name = engine::EnumName(static_cast<MapObjectDisplayType>(type));
    return name.empty() ? std::to_string(type) : std::string(name);
}

MapEntityCollection::MapEntityCollection(int type) : _type(type) {
    Root();
}

SceneObject& MapEntityCollection::Root() {
    if (!_root) {
        _root = SceneObjectPool::instance().Get();
        _root->name = fmt::format("Map Entity Root:{}({})", DisplayTypeName(_type), _type);
        _root->SetActive(true);
        const SceneObject* city = MapRoot::cityRoot ? MapRoot::cityRoot() : nullptr;
        if (city) _root->transform->SetParent(city->transform, engine::Keep::WorldPose);
    }
    return *_root;
}

// Those that are there at the start, and still at their turn. What one throws keeps none of the others waiting.
void MapEntityCollection::ForEach(const auto& visit) {
    for (const auto& [id, entity] : std::vector(_entities.begin(), _entities.end())) {
        if (_entities[id] == entity) engine::Guarded([&] { visit(id, *entity); });
    }
}

void MapEntityCollection::Add(MapEntity& entity) {
    if (Exists(entity.identity)) {
        throw std::invalid_argument(
            fmt::format("type {}MapEntity with id {} is existed.", entity.type, entity.identity));
    }
    _entities.Add(entity.identity, &entity);
    entity.transform->SetParent(Root().transform, engine::Keep::WorldPose);
}

Ref<MapEntity> MapEntityCollection::Take(int64_t id) {
    const Ref<MapEntity> entity = _entities[id];
    _entities.Remove(id);
    if (entity && entity->sceneObject) CacheRoot::Detach(*entity->sceneObject);
    return entity;
}

void MapEntityCollection::UpdateViewport(float distance, int lod, const VisibleQueue& visibilities,
                                         std::vector<Ref<MapEntity>>& removes) {
    for (const auto& [id, entity] : _entities) {
        if (visibilities.Contains(id)) continue;
        if (entity->isOutsideRecyclable) removes.push_back(entity);
        entity->SetVisibleToCamera(false, distance, lod);
    }
    UpdateCameraDistance(distance, lod, visibilities);
}

void MapEntityCollection::UpdateCameraDistance(float distance, int lod, const VisibleQueue& visibilities) {
    if (distance == _lastDistance) return;
    ForEach([&](int64_t id, MapEntity& entity) {
        if (visibilities.Contains(id)) entity.UpdateCameraDistance(distance, lod);
    });
    _lastDistance = distance;
}

void MapEntityCollection::UpdateLod(int last, int lod, const VisibleQueue& visibilities) {
    ForEach([&](int64_t id, MapEntity& entity) {
        if (lod >= last || visibilities.Contains(id)) entity.UpdateLod(last, lod);
    });
}

void MapEntityCollection::Clear(MapEntityPool* pool) {
    ForEach([&](int64_t id, MapEntity& entity) {
        Remove(id);
        if (pool) pool->Recycle(entity);
    });
}

}  // namespace game::ZIV::Framework::Map
