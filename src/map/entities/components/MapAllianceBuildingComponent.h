#pragma once

#include "map/framework/core/IMapEntityComponent.h"
#include "map/nodes/MapComponentType.h"

namespace game {

// Has its entity draw the border of its territory, at each appearance. One may serve all levels of the entity.
class MapAllianceBuildingComponent : public MapEntityComponent {
public:
    class BoundEntity : public virtual Object {
    public:
        virtual void RefreshComponent(bool active) = 0;

        BOOST_DESCRIBE_CLASS(BoundEntity, (), (RefreshComponent), (), ())
    };

    explicit MapAllianceBuildingComponent(Ref<BoundEntity> bound) : _bound(std::move(bound)) {}
    static Ref<MapAllianceBuildingComponent> Make(Ref<BoundEntity> bound) {
        return MakeRef<MapAllianceBuildingComponent>(std::move(bound));
    }

    uint8_t type() const override { return MapComponentType::MAP_ALLIANCE_BUILDING_BOUND; }
    void OnAppear() override {
        if (_bound) _bound->RefreshComponent(true);
    }

private:
    const Ref<BoundEntity> _bound;

    BOOST_DESCRIBE_CLASS(MapAllianceBuildingComponent, (MapEntityComponent), (Make), (), ())
};

}  // namespace game
