#pragma once

#include "city/fog/FogObjects.h"

namespace game {

class UnlockLandVO;

// Keeps one fog object in step with a configuration. Its owner calls Dispose.
class FogEventProcessor : public Object {
public:
    // Borrows a configuration, and sets its reveal to last 3 seconds.
    void UpdateProcesser(Transform* fogParent, FogConfigVO& config);

    // These fill the configuration that it has, or a new one. The first is for a parent at the area's centre, the
    // others for the city's container. The last leaves it without one for all types but RevealDisplay.
    void RefreshRevealingFogConfig(const UnlockLandVO& area, Transform* fogParent);
    void RefreshAreaTransparentFogConfig(const UnlockLandVO& area, Transform* fogParent);
    void RefreshFogConfig(FogObjectType fogType, int cityX, int cityY, int fogX, int fogY, Transform* fogParent,
                          int fogSquareRange, float fadeOutDuration);

    // Places the fog object. Another type gets a new one, which is hidden; without a configuration it goes.
    void RefreshAndLoad();
    IFogObject* activeFog() const { return _activeFog.Get(); }

    // Passed on to the fog object, if there is one.
    void FadeIn();
    void FadeOut() { Tell(&IFogObject::FadeOut); }
    void Appear() { Tell(&IFogObject::Appear); }
    void Disappear() { Tell(&IFogObject::Disappear); }
    void PlayAnim(int animId) { Tell(&IFogObject::PlayAnim, animId); }

    void SetUnlockAreaFlag(int64_t /*flag*/) {}  // all fog reads the areas' own

    void RemoveFog();
    void Dispose() { RemoveFog(); }

private:
    void Tell(auto operation, auto... arguments) {
        if (const Ref<IFogObject> fog = _activeFog) (*fog.*operation)(arguments...);
    }
    FogConfigVO& Begin(FogObjectType type, Transform* fogParent, float revealDuration);
    void UnloadFog();

    Ref<IFogObject> _activeFog;
    Ref<FogConfigVO> _config;
    Weak<Transform> _fogParent;

    BOOST_DESCRIBE_CLASS(FogEventProcessor, (),
                         (UpdateProcesser, RefreshRevealingFogConfig, RefreshAreaTransparentFogConfig, RefreshFogConfig,
                          RefreshAndLoad, activeFog, FadeIn, FadeOut, Appear, Disappear, PlayAnim, SetUnlockAreaFlag,
                          RemoveFog, Dispose),
                         (), ())
};

}  // namespace game
