#pragma once

#include "city/areas/UnlockLandVO.h"
#include "city/fog/FogEventProcessor.h"
#include "map/framework/core/LodEntity.h"
#include "map/framework/core/MapEntityPool.h"

namespace game {

// Stands at the centre of an unlock area, and shows its components and the clearings in its fog, inside the city only.
// With a record that has no area it shows nothing.
class CityUnlockEntity : public MapLodEntity {
public:
    CityUnlockEntity();

    // Brings the clearings into step with the area's. Nothing outside the city.
    void RefreshDisplayFog(bool doFadeIn);
    void RefreshOnLodChange(int newLod);
    void FadeOnSwitchCityMode(bool fadeIn);

    void PlayAnim(int animId) override;
    void PlayRevealAnim();  // of the fog that lifts
    void RemoveRevealAnim();
    void RefreshState() {}

    std::vector<Ref<FogEventProcessor>> fogDisplays;  // they stay for the next area

protected:
    void OnReinitialize(MapDisplayData& record) override;
    void OnUpdateCameraDistance(float distance, int lod) override;
    void OnRecycle() override;

private:
    void UnlockLandOnOnFieldChanged(const std::string& field);
    void TellDisplays(void (FogEventProcessor::*operation)()) const;

    const Ref<LodEntity> _lodEntity = LodEntity::Make(0, 0);
    Ref<UnlockLandVO> _unlockLand;
    Subscription _areaChanges;
    Ref<FogEventProcessor> _reveal;
    int _shownLod = -1;
    bool _fogEventsInited = false, _fadedIn = false;

    BOOST_DESCRIBE_CLASS(CityUnlockEntity, (MapLodEntity),
                         (RefreshDisplayFog, RefreshOnLodChange, FadeOnSwitchCityMode, PlayRevealAnim, RemoveRevealAnim,
                          RefreshState, fogDisplays),
                         (), ())
};

class CityUnlockEntityPool : public PoolOfEntity<CityUnlockEntity, 13> {
    BOOST_DESCRIBE_CLASS(CityUnlockEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
