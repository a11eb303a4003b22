#pragma once

#include "map/framework/core/MapEntityPool.h"
#include "map/units/hordes/NoisyZombieElement.h"

namespace game {

// Shows a horde while the camera is far enough away. The first entity of an element makes its object, which then stays
// with the element.
class NoisyZombieEntity : public MapEntity {
public:
    static inline float INVISIBLE_DISTANCE = 10;

    NoisyZombieEntity() { set_name("NoisyZombieEntity"); }

    bool isVisible() const;  // or will be at once
    NoisyZombieElement* element() const { return _element; }

protected:
    void OnReinitialize(MapDisplayData& record) override;
    void OnRecycle() override;
    void OnUpdateCameraDistance(float distance, int lod) override;

private:
    NoisyZombieComponent* Horde() const;
    void OnInstanceLoaded(const SceneObject* instance);
    void Refresh();

    float _currentDistance = -1;
    Weak<NoisyZombieElement> _element;
    InstanceLease _request;

    BOOST_DESCRIBE_CLASS(NoisyZombieEntity, (MapEntity), (INVISIBLE_DISTANCE, isVisible, element), (), ())
};

// Keeps none: each entity that comes back is destroyed.
class NoisyZombieEntityPool : public MapEntityPool {
protected:
    Ref<MapEntity> Create() override { return MakeRef<NoisyZombieEntity>(); }
    bool OnRecycle(MapEntity& entity) override;

    BOOST_DESCRIBE_CLASS(NoisyZombieEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
