#pragma once

#include "collections/Singleton.h"
#include "map/framework/core/MapEntityCollection.h"
#include "map/framework/core/MapEntityPool.h"

namespace game::ZIV::Framework::Map {

// Keeps an entity for every display record in view. Scripts give it the pools, tell it of the camera, and call Update
// once a frame. docs/map.md has the whole way. Main thread only.
class MapManager : public Object, public Singleton<MapManager> {
public:
    // What the making of entities may take in one frame: so many, and so many milliseconds.
    static constexpr int FrameUpdateNumber = 20;
    static constexpr float FrameUpdateTime = 5;

    // For other map code and the scripts.
    static inline bool IsEnabled = true;
    static inline std::vector<int> UnLockedListData;

    static MapManager& instance() { return Instance(); }
    static void DestroyInstance();

    // Only the low byte of a type counts. A second pool for one throws; a record without a pool gets no entity.
    void AddPool(MapObjectDisplayType type, MapEntityPool& pool);
    MapEntityPool* GetPool(int type) const { return _pools[static_cast<uint8_t>(type)].Get(); }
    void CacheEntity();

    // `viewport` is in global cells, for the providers; `bounds` is the same in the plane, for the query. The next
    // Update sees to it.
    void UpdateViewport(engine::RectInt viewport, engine::Rect bounds, float distance, int lod);
    void OnRefresh() { _needUpdate = true; }  // the same view again
    int GetLod() const { return _lod; }
    float GetDIstance() const { return _distance; }

    // These two reach the entities at once, and store nothing.
    void UpdateCameraDistance(float distance, int lod);
    void UpdateLod(int last, int lod);

    // Notifies finished requests, queries the tree if it or the view has changed, recycles and makes entities, and
    // updates those that asked for it. It never waits for a worker. What one of them throws is logged, and holds up no
    // other.
    void Update();

    // Whether workers and entities have caught up with all changes. Instances may still be loading.
    bool IsSettled() const;

    // Both make the type's collection on first use.
    MapEntityCollection& GetCollction(int type);
    MapEntity* GetEntity(int type, int64_t identity) { return GetCollction(type).Get(identity); }
    bool IsEntityExisted(int64_t signature) const { return _visibilities->Contains(signature); }  // in view

    // Makes entities for waiting records within the frame's budget; or for one now, if it has none yet and a pool.
    void Reinitialised();
    bool Reinitialised(MapDisplayData& record, float distance, int lod);

    void ForceVisibile(MapDisplayData& record);  // until the next query
    void Remove(MapEntity& entity);              // from its collection
    void Recycle(MapEntity& entity);             // to its pool

    // However often it asks, an entity is updated once a frame.
    void RequestUpdate(MapEntity& entity);
    void UnrequestUpdate(MapEntity& entity) { entity.UnrequestUpdate(); }

    // Clears the providers, gives every entity back and drops the tree with its roots. Pools and the view stay. What
    // ends in it makes no new entity. From within GetDisplayData it throws, and clears nothing.
    void Clear();
    void Stop();  // both workers, for good

    // How far the city has moved, for its fog. GetOffsetX, and a position other than the base, compute both offsets.
    Vector3 CityEntitySavedPosition() const { return _cityEntitySavedPosition; }
    void set_CityEntitySavedPosition(Vector3 position);
    float GetOffsetX();
    float GetOffsetY() const { return lastOffsetY; }
    Vector3 BaseCityEntityPosition{-0.5f, 0.5f, 0};
    float lastOffsetX = 0.4f, lastOffsetY = -0.32f;

private:
    friend Singleton;

    struct Removal {
        uint8_t type;
        int64_t signature;
    };

    MapManager();

    void OnElementRemoved(QuadtreeNode& node);  // on the tree's worker
    void QueryViewport();
    void TakeRemovals();
    void RecycleById(int type, int64_t identity);
    void UpdateEntities();
    void ForEachCollection(const auto& visit);

    ILDictionary<int, Ref<MapEntityPool>> _pools;
    ILDictionary<int, Ref<MapEntityCollection>> _collections;
    const Ref<VisibleQueue> _visibilities = MakeRef<VisibleQueue>();
    std::vector<Ref<MapEntity>> _updates;

    std::mutex _removalMutex;  // guards _reported
    std::vector<Removal> _reported;
    std::vector<Removal> _removes;  // taken from there before a query, and recycled after one that succeeds

    engine::RectInt _viewport;
    engine::Rect _bounds;
    float _distance = 0;
    int _lod = 0;
    bool _needUpdate = false;
    bool _isClearing = false;
    int _lastUpdateFrame = -1;
    Vector3 _cityEntitySavedPosition = BaseCityEntityPosition;

    // clang-format off
    BOOST_DESCRIBE_CLASS(MapManager, (),
                         (FrameUpdateNumber, FrameUpdateTime, IsEnabled, UnLockedListData, instance, AddPool, GetPool,
                          CacheEntity, UpdateViewport, OnRefresh, GetLod, GetDIstance, UpdateCameraDistance, UpdateLod,
                          Update, IsSettled, GetCollction, GetEntity, IsEntityExisted, (void ()) Reinitialised,
                          (bool (MapDisplayData&, float, int)) Reinitialised, ForceVisibile, Remove, Recycle,
                          RequestUpdate, UnrequestUpdate, Clear, Stop, CityEntitySavedPosition,
                          set_CityEntitySavedPosition, GetOffsetX, GetOffsetY, BaseCityEntityPosition, lastOffsetX,
                          lastOffsetY),
                         (), ())
    // clang-format on
};

}  // namespace game::ZIV::Framework::Map
