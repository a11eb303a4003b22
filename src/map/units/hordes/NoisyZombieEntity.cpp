/*
 * Connects a horde's element with its figures on the map. OnReinitialize finds the element through
 * the display record and either uses the figures it already has or requests them; OnInstanceLoaded
 * then hands them to the element and fills them. Camera distance decides whether they show.
 */
#include "map/units/hordes/NoisyZombieEntity.h"

#include "engine/scene/World.h"
#include "map/framework/camera/CameraManager.h"
#include "map/units/hordes/NoisyZombieComponent.h"

namespace game {

void NoisyZombieEntity::OnReinitialize(MapDisplayData& record) {
    const Value context = record.context();

    _element = context.If<NoisyZombieElement>();
    if (!_element) throw std::invalid_argument("the record of a NoisyZombieEntity names no NoisyZombieElement");
    set_position(ToVector3(_element->position()));
    if (Horde()) return Refresh();
    if (!_element->Args()) return;

    _element->Args()->rendererType = static_cast<int>(NoisyZombieAnimateType::NZA_2D);
    _request.Request(
        "City/ZombieGroup/NoisyZombie_2D", [this](SceneObject* instance) { OnInstanceLoaded(instance); },
        InstantiatedCachedType::Never);
}

void NoisyZombieEntity::OnInstanceLoaded(const SceneObject* instance) {
    auto* horde = instance ? instance->Get<NoisyZombieComponent>() : nullptr;
    const Ref<ZombiePartyArgs> args = _element ? _element->Args() : nullptr;
    // The element may have been returned, or got its figures elsewhere, while the load ran; the
    // instance is then given up.
    if (!horde || !args || Horde()) return _request.End();

    // This comes before Refresh, which finds the figures only through the element's Component.
    _element->TakeHorde(*horde, std::move(_request));
    horde->GenerateZombies(args->zombieAmountInGroup, _element->WorldStartPos(), _element->WorldStopPos(),
                           args->startSize, args->endSize, args->gatherTime, args->stayTime);
    horde->UpdateTimer(_element->Timer());
    Refresh();
    if (!isVisible()) horde->SetZombieVisibleImmediately(false);  // and not for a moment before
}

NoisyZombieComponent* NoisyZombieEntity::Horde() const {
    return _element ? _element->Component.Get() : nullptr;
}

bool NoisyZombieEntity::isVisible() const {
    return Horde() && Horde()->WillBeVisible();
}

void NoisyZombieEntity::Refresh() {
    const CameraManager& camera = CameraManager::instance();
    if (camera.Initialized()) OnUpdateCameraDistance(camera.GetCurrentScale(), camera.GetCurrentLod());
}

void NoisyZombieEntity::OnUpdateCameraDistance(float distance, int) {
    NoisyZombieComponent* horde = Horde();
    // Without figures the distance is not stored, so the Refresh after loading is not mistaken for
    // a repeat.
    if (!horde || std::abs(distance - _currentDistance) <= 0.001f) return;
    _currentDistance = distance;
    if (distance < INVISIBLE_DISTANCE) return horde->OnInvisible();
    if (!horde->WillBeVisible()) horde->OnVisible(_element->Timer());
    horde->OnUpdateCameraDistance(distance);
}

void NoisyZombieEntity::OnRecycle() {
    // This ends a load still under way. Figures already taken over are not affected, since their
    // lease has moved to the element.
    _request.End();
    if (Horde()) Horde()->OnInvisible();
    // No real distance is near -1, so the next Refresh gets through even if the camera has not
    // moved.
    _currentDistance = -1;
}

bool NoisyZombieEntityPool::OnRecycle(MapEntity& entity) {
    if (entity.sceneObject) entity.Recycle();
    engine::World::Destroy(entity.sceneObject);
    return false;
}

}  // namespace game
