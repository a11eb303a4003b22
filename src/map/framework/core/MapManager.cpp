#include "map/framework/core/MapManager.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/Prefetch.h"
#include "engine/time/Clock.h"
#include "foundation/threading/timers/RealTimer.h"
#include "map/framework/core/MapContents.h"
#include "map/framework/core/MapScheduler.h"
#include "map/framework/quadtree/QuadtreeManager.h"

namespace game::ZIV::Framework::Map {

MapManager::MapManager() {
    QuadtreeManager& tree = QuadtreeManager::instance();
    tree.OnQuadtreeRefreshEvent.Add(this, &MapManager::OnRefresh);
    tree.OnNodeRemovedEvent.Add(this, &MapManager::OnElementRemoved);
}

void MapManager::DestroyInstance() {
    if (!HasInstance()) return;
    QuadtreeManager::instance().Stop();  // its worker reports here

    // An element that drives its entity may hold it in turn, and nobody recycles that now.
    for (const Ref<MapEntity>& entity : Instance()._updates) entity->_context = {};
    Singleton::DestroyInstance();
}

// By position: a callback may add one, and none is ever removed.
void MapManager::ForEachCollection(const auto& visit) {
    for (int i = 0; i < _collections.Count(); ++i) visit(*_collections.At(i), _collections.Key(i));
}

void MapManager::AddPool(MapObjectDisplayType type, MapEntityPool& pool) {
    if (GetPool(ByteOf(type))) {
        throw std::invalid_argument("MapEntityPool with type " + DisplayTypeName(static_cast<int>(type)) +
                                    " is existed.");
    }
    _pools.Add(ByteOf(type), &pool);
}

void MapManager::CacheEntity() {
    for (const Ref<MapEntityPool>& pool : _pools.ToList()) pool->CacheEntity();
}

void MapManager::UpdateViewport(engine::RectInt viewport, engine::Rect bounds, float distance, int lod) {
    _viewport = viewport;
    _bounds = bounds;
    _distance = distance;
    _lod = lod;
    _needUpdate = true;
}

void MapManager::UpdateCameraDistance(float distance, int lod) {
    ForEachCollection([&](MapEntityCollection& all, int) { all.UpdateCameraDistance(distance, lod, *_visibilities); });
}

void MapManager::UpdateLod(int last, int lod) {
    ForEachCollection([&](MapEntityCollection& all, int) { all.UpdateLod(last, lod, *_visibilities); });
}

void MapManager::Update() {
    MapScheduler::instance().Notify();
    if (QuadtreeManager::instance().Update()) _needUpdate = true;
    QueryViewport();
    Reinitialised();
    UpdateEntities();
    if (_needUpdate || _visibilities->HasMore()) engine::MainThread::Wake();
}

bool MapManager::IsSettled() const {
    // The scheduler first, since its requests change the tree.
    return MapScheduler::instance().Idle() && QuadtreeManager::instance().IsSettled() && !_needUpdate &&
           !_visibilities->HasMore();
}

void MapManager::QueryViewport() {
    if (!_needUpdate || _lastUpdateFrame == engine::Clock::Frame()) return;
    MapContents::instance().UpdateViewport(_viewport, _distance, _lod);
    // A later removal must wait: its record may be in this query's result, and would get an entity again.
    TakeRemovals();
    if (!MapContents::instance().QueryDisplayData(_bounds, _lod, *_visibilities)) return;
    _needUpdate = false;
    _lastUpdateFrame = engine::Clock::Frame();

    std::vector<Ref<MapEntity>> outsides;
    ForEachCollection(
        [&](MapEntityCollection& all, int) { all.UpdateViewport(_distance, _lod, *_visibilities, outsides); });
    for (const Ref<MapEntity>& entity : outsides) RecycleById(entity->type, entity->identity);
    for (const Removal& gone : std::exchange(_removes, {})) RecycleById(gone.type, gone.signature);
}

void MapManager::OnElementRemoved(QuadtreeNode& node) {
    const auto records = MakeRef<VisibleQueue>();
    node.CollectDisplayData(*records);
    const std::lock_guard lock(_removalMutex);
    for (const Ref<MapDisplayData>& record : records->objects())
        _reported.push_back({record->type, record->signature()});
}

void MapManager::TakeRemovals() {
    const std::lock_guard lock(_removalMutex);
    _removes.insert(_removes.end(), _reported.begin(), _reported.end());
    _reported.clear();
}

void MapManager::RecycleById(int type, int64_t identity) {
    MapEntityCollection* collection = _collections[static_cast<uint8_t>(type)].Get();
    const Ref<MapEntity> entity = collection ? collection->Take(identity) : nullptr;
    if (entity) engine::Guarded([&] { Recycle(*entity); });
}

MapEntityCollection& MapManager::GetCollction(int type) {
    const int key = static_cast<uint8_t>(type);
    if (!_collections.ContainsKey(key)) _collections.Add(key, MapEntityCollection::Make(key));
    return *_collections[key];
}

void MapManager::Reinitialised() {
    const int64_t start = RealTimer::elapsedMilliseconds();
    for (int created = 0; created < FrameUpdateNumber && _visibilities->HasMore();) {
        const Ref<MapDisplayData> record = _visibilities->GetNext();
        engine::Guarded([&] { created += Reinitialised(*record, _distance, _lod); });
        if (static_cast<float>(RealTimer::elapsedMilliseconds() - start) >= FrameUpdateTime) return;
    }
}

void MapManager::ForceVisibile(MapDisplayData& record) {
    if (!_isClearing) _visibilities->Add(record);
}

bool MapManager::Reinitialised(MapDisplayData& record, float distance, int lod) {
    if (_isClearing) return false;
    MapEntityCollection& collection = GetCollction(record.type);
    if (MapEntity* shown = collection.Get(record.signature())) {
        if (shown->_edition == record.edition) {
            if (!shown->isOutsideRecyclable) Ref(shown)->SetVisibleToCamera(true, distance, lod);
            return false;
        }
        RecycleById(record.type, record.signature());
    }
    MapEntityPool* pool = GetPool(record.type);
    if (!pool) return false;

    const Ref<MapEntity> entity = pool->Get();
    try {
        entity->Reinitialize(record);
        entity->UpdateCameraDistance(distance, lod);
        entity->UpdateLod(lod, lod);
        collection.Add(*entity);
    } catch (...) {
        engine::Guarded([&] { pool->Recycle(*entity); });  // or it would stay on the screen, known to nobody
        throw;
    }
    return true;
}

void MapManager::Remove(MapEntity& entity) {
    if (const Ref collection = _collections[static_cast<uint8_t>(entity.type)]) collection->Remove(entity.identity);
}

void MapManager::Recycle(MapEntity& entity) {
    if (MapEntityPool* pool = GetPool(entity.type)) pool->Recycle(entity);
}

void MapManager::RequestUpdate(MapEntity& entity) {
    entity._isUpdating = true;
    if (!std::exchange(entity._inUpdateList, true)) _updates.emplace_back(&entity);
}

void MapManager::UpdateEntities() {
    const size_t count = _updates.size();  // those that join meanwhile begin with the next pass
    for (size_t i = 0; i < count && i < _updates.size(); ++i) {
        if (i + engine::lookAhead < _updates.size())
            engine::Prefetch(_updates[i + engine::lookAhead].Get(), sizeof(MapEntity));
        if (const Ref entity = _updates[i]; entity->_isUpdating) engine::Guarded([&] { entity->OnUpdate(); });
    }

    std::vector<Ref<MapEntity>> left;  // they end after the walk
    std::erase_if(_updates, [&](const Ref<MapEntity>& entity) {
        entity->_inUpdateList = entity->_isUpdating;
        if (!entity->_isUpdating) left.push_back(entity);
        return !entity->_isUpdating;
    });
}

void MapManager::Clear() {
    QuadtreeManager& tree = QuadtreeManager::instance();
    tree.CheckCaller();  // before anything is gone
    const bool wasClearing = std::exchange(_isClearing, true);
    _visibilities->Clear();
    MapContents::instance().Clear();
    ForEachCollection([&](MapEntityCollection& all, int type) { all.Clear(GetPool(type)); });
    tree.Clear();
    TakeRemovals();
    _removes.clear();
    _isClearing = wasClearing;
}

void MapManager::Stop() {
    QuadtreeManager::instance().Stop();
    MapScheduler::instance().Stop();
}

void MapManager::set_CityEntitySavedPosition(Vector3 position) {
    _cityEntitySavedPosition = position;
    if (position != BaseCityEntityPosition) GetOffsetX();
}

float MapManager::GetOffsetX() {
    const Vector3 moved = (_cityEntitySavedPosition - BaseCityEntityPosition) * 0.707f;
    lastOffsetY = moved.x + (moved.y - 0.32f);
    return lastOffsetX = (moved.y + 0.4f) - moved.x;
}

}  // namespace game::ZIV::Framework::Map
