#pragma once

#include "map/framework/core/MapEntity.h"

namespace game::ZIV::Framework::Map {

// Makes the entities of one class, and parks the idle ones under a hidden root. Main thread only.
class MapEntityPool : public virtual Object {
public:
    // Unbound, and without parent. Throws when Create gives none.
    Ref<MapEntity> Get();

    // One that is parked already is ignored.
    void Recycle(MapEntity& entity);

    void CacheEntity();  // makes and parks defaultCacheCount of them

    int ParkedCount() const { return static_cast<int>(_caches.size()); }

protected:
    virtual Ref<MapEntity> Create() = 0;
    virtual int defaultCacheCount() const { return 0; }

    // False: the entity is neither recycled nor kept.
    virtual bool OnRecycle(MapEntity&) { return true; }

    virtual std::string RootName() const;

private:
    Ref<MapEntity> Make();
    void Park(MapEntity& entity);
    Transform& Root();  // made on first use, since a constructor doesn't know its final class

    std::vector<Ref<MapEntity>> _caches;
    Weak<SceneObject> _root;

    BOOST_DESCRIBE_CLASS(MapEntityPool, (), (Get, Recycle, CacheEntity, ParkedCount),
                         (Create, defaultCacheCount, OnRecycle), ())
};

template <class Entity, int cacheCount = 0>
class PoolOfEntity : public MapEntityPool {
    Ref<MapEntity> Create() override { return MakeRef<Entity>(); }
    int defaultCacheCount() const override { return cacheCount; }
};

}  // namespace game::ZIV::Framework::Map
