#pragma once

// The ground lives on the map like all else: one element that is always in view, and one entity.

#include "map/framework/core/LodEntity.h"
#include "map/framework/core/MapContents.h"
#include "map/framework/core/MapEntityPool.h"
#include "map/framework/terrain/TerrainComponent.h"

namespace game {

class MapTerrainVO : public MapElement {
public:
    MapTerrainVO() { Cover(6000); }

    void Initialise(int centerX, int centerY);
    void GetDisplayData(VisibleQueue& queue) override { queue.Add(*_display); }

private:
    void Cover(float side);

    const Ref<MapDisplayData> _display = MakeRef<MapDisplayData>();

    BOOST_DESCRIBE_CLASS(MapTerrainVO, (MapElement), (Initialise), (), ())
};

// The tree must have a root at the origin.
class MapTerrainVOContent : public IMapContent, public Singleton<MapTerrainVOContent> {
public:
    static MapTerrainVOContent& instance() { return Instance(); }

    void Initialise(int centerX, int centerY);  // in place of an earlier element
    void UpdateViewport(engine::RectInt, float, int) override {}
    void Clear() override;

    Ref<MapTerrainVO> terrain;

private:
    friend Singleton;

    MapTerrainVOContent() = default;

    BOOST_DESCRIBE_CLASS(MapTerrainVOContent, (IMapContent), (instance, Initialise, terrain), (), ())
};

class MapTerrainEntity : public MapLodEntity {
public:
    MapTerrainEntity();

    const Ref<TerrainComponent> component = MakeRef<TerrainComponent>();

private:
    void OnReinitialize(MapDisplayData& record) override;
    void OnUpdate() override { component->OnUpdate(); }

    BOOST_DESCRIBE_CLASS(MapTerrainEntity, (MapLodEntity), (component), (), ())
};

// For the display type TERRAIN.
class MapTerrainEntityPool : public MapEntityPool {
    Ref<MapEntity> Create() override { return MakeRef<MapTerrainEntity>(); }

    BOOST_DESCRIBE_CLASS(MapTerrainEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
