#pragma once

#include "city/buildings/DefaultBuildingEntity.h"

namespace game {

// The hall, which stands for the whole city when seen from outside, and grows there. While it is bound it is among
// CityUtils::scalingCities; scripts tell those of the camera, since the map's own call does next to nothing.
class CityHallEntity : public DefaultBuildingEntity {
public:
    static inline Weak<CityHallEntity> selfCityHall;  // the player's last, also after its recycling

    CityHallEntity() { set_name("CityHallEntity"); }

    // At the levels 1 to 5 it throws unless the camera's configuration has a scale for that one and the next.
    void UpdateViewDistance(float scaleZ, int lod);

    void set_gridPos(Vector2Int tile) override;  // nothing for its own
    void ValidatePosition() override;
    void Dispose() override;
    void SetLayer() {}

protected:
    void OnReinitialize(MapDisplayData& record) override;
    void OnUpdateCameraDistance(float, int) override { SortRenderer(); }
    void OnRecycle() override;

private:
    void FollowCamera();
    void SortRenderer() const;
    void Grow(float scale);

    Weak<Transform> _scaleAnimRoot;  // between it and its level
    bool _scaleStart = false;

    BOOST_DESCRIBE_CLASS(CityHallEntity, (DefaultBuildingEntity), (selfCityHall, UpdateViewDistance, SetLayer), (), ())
};

class CityHallEntityPool : public PoolOfEntity<CityHallEntity, 1> {
    BOOST_DESCRIBE_CLASS(CityHallEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
