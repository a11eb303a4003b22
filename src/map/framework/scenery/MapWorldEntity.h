#pragma once

#include "map/framework/core/MapEntityPool.h"
#include "map/framework/pools/InstanceLease.h"
#include "map/framework/scenery/MapWorldComponents.h"
#include "map/framework/scenery/MapWorldElement.h"

namespace game {

// Shows one object or sprite of the scenery by an instance of its template. Its own object stays at the origin.
class MapWorldEntity : public MapEntity {
public:
    MapWorldEntity() { set_name("MapWorldEntity"); }

private:
    void OnReinitialize(MapDisplayData& record) override;  // throws for a record that isn't the scenery's
    void OnUpdateCameraDistance(float distance, int lod) override;
    void OnRecycle() override;

    void Show(std::string_view path, Vector3 place, Quaternion rotation, Vector3 size);
    void FitToCamera();

    InstanceLease _instance;
    Weak<MapWorldEntityComponent> _component;  // a template may go without
    float _distance = 0;
    int _lod = 0;

    BOOST_DESCRIBE_CLASS(MapWorldEntity, (MapEntity), (), (), ())
};

// For the display type MOUNTAIN.
class MapWorldEntityPool : public MapEntityPool {
    Ref<MapEntity> Create() override { return MakeRef<MapWorldEntity>(); }
    int defaultCacheCount() const override { return 20; }

    BOOST_DESCRIBE_CLASS(MapWorldEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
