/*
 * Shows an unlock area's components and fog clearings while the camera is inside the city, that is
 * at lod 0. Binding subscribes to the area, and each changed field refreshes the components that
 * the area lists for it. Camera updates pass on only real changes of lod: the first arrival at 0
 * loads the clearings, later ones fade them in or out. The displays are reused from area to area,
 * while the reveal animation has a display of its own that goes when the camera leaves.
 */
#include "city/buildings/CityUnlockEntity.h"

#include "city/buildings/AbstractBuildingEntity.h"
#include "city/components/BaseInnerCityComponent.h"
#include "engine/core/Log.h"
#include "map/framework/camera/CameraManager.h"

namespace game {

CityUnlockEntity::CityUnlockEntity() {
    set_name("UnlockEntity");
    AddLod(*_lodEntity);
}

void CityUnlockEntity::OnReinitialize(MapDisplayData& record) {
    // Ends the last area's subscription first, since a binding without an area returns early and
    // must not go on hearing the old one.
    _areaChanges.End();
    _fogEventsInited = false;
    // No real lod equals -1, so the next camera update counts as a change.
    _shownLod = -1;
    _fadedIn = CameraManager::instance().GetCurrentLod() < 1;
    const Ref<UnlockLandVO> area = _unlockLand = record.context().If<UnlockLandVO>();
    isOutsideRecyclable = !area || !area->isSelf;
    if (!area) return;

    _areaChanges =
        area->onFieldChanged.Add([this](const std::string& field) { Ref(this)->UnlockLandOnOnFieldChanged(field); });
    BaseInnerCityComponent::AddConfigured(*_lodEntity, *area);
    MapLodEntity::OnReinitialize(record);
    set_position(area->centerWorldPosition);
}

void CityUnlockEntity::UnlockLandOnOnFieldChanged(const std::string& field) {
    // Loops over a copy, so that a refresh which alters the list can't break the iteration.
    for (const uint8_t component : std::vector(_unlockLand->filedUpdateComponents[field])) {
        RefreshComponent(component, {});
    }
}

void CityUnlockEntity::OnUpdateCameraDistance(float distance, int lod) {
    MapLodEntity::OnUpdateCameraDistance(distance, lod);
    if (std::exchange(_shownLod, lod) != lod) RefreshOnLodChange(lod);
}

void CityUnlockEntity::OnRecycle() {
    RemoveRevealAnim();
    RecycleAllComponent(true);
    TellDisplays(&FogEventProcessor::Dispose);
    _areaChanges.End();
    _unlockLand = nullptr;
    MapLodEntity::OnRecycle();
}

void CityUnlockEntity::RefreshOnLodChange(int newLod) {
    FadeOnSwitchCityMode(newLod == 0);
    if (newLod != 0) return RemoveRevealAnim();
    // On the first arrival the fade above did nothing, as no clearing was loaded yet; loading them
    // here brings its own fade-in.
    if (!_fogEventsInited) RefreshDisplayFog(true);
}

void CityUnlockEntity::FadeOnSwitchCityMode(bool fadeIn) {
    // The first test comes before the exchange, so _fadedIn isn't touched until the clearings are
    // loaded. Going from lod 2 to 3 asks for a fade-out twice, and the second is dropped.
    if (!_fogEventsInited || std::exchange(_fadedIn, fadeIn) == fadeIn) return;
    TellDisplays(fadeIn ? &FogEventProcessor::FadeIn : &FogEventProcessor::FadeOut);
}

void CityUnlockEntity::TellDisplays(void (FogEventProcessor::*operation)()) const {
    for (const Ref<FogEventProcessor>& display : std::vector(fogDisplays)) {
        if (display) (*display.*operation)();
    }
}

void CityUnlockEntity::RefreshDisplayFog(bool doFadeIn) {
    // Returns before the flag is set, so the clearings are still loaded on the next arrival at lod
    // 0.
    if (CameraManager::instance().GetCurrentLod() > 0) return;
    _fogEventsInited = true;
    _fadedIn |= doFadeIn;  // also where it was bound outside the city
    std::vector<Ref<FogConfigVO>> fogs;
    if (_unlockLand) fogs = _unlockLand->eventFogs;
    // Both lists get the longer length. With 5 old displays and 2 fogs the last 3 fogs are null,
    // and their displays remove what they showed; with 2 displays and 4 fogs two displays are
    // made.
    fogDisplays.resize(std::max(fogDisplays.size(), fogs.size()));
    fogs.resize(fogDisplays.size());

    for (size_t i = 0; i < fogs.size(); ++i) {
        Ref<FogEventProcessor>& display = fogDisplays[i];
        if (!display) display = MakeRef<FogEventProcessor>();
        if (!fogs[i]) {
            display->RemoveFog();
            continue;
        }
        display->UpdateProcesser(transform, *fogs[i]);
        display->RefreshAndLoad();
        display->PlayAnim(-1);
        if (doFadeIn) display->FadeIn();
    }
}

void CityUnlockEntity::PlayAnim(int animId) {
    engine::Log::Info(fmt::format("PlayAnim==={}", animId));
    if (animId == EntityAnimConst::FOG_REVEAL) PlayRevealAnim();
}

void CityUnlockEntity::PlayRevealAnim() {
    const Ref<UnlockLandVO> area = _unlockLand;
    if (!area) return;
    if (!_reveal) _reveal = MakeRef<FogEventProcessor>();
    const Ref<FogEventProcessor> reveal = _reveal;
    reveal->RefreshRevealingFogConfig(*area, transform);
    reveal->RefreshAndLoad();
    reveal->FadeOut();
    // The area is marked as seen only after the reveal has been set up from it.
    area->isNewExplored = false;
    area->styleBeforeFogReveal = 0;
}

void CityUnlockEntity::RemoveRevealAnim() {
    if (const auto reveal = std::exchange(_reveal, nullptr)) reveal->Dispose();
}

}  // namespace game
