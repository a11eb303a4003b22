/*
 * Loads one named template through the lease and hands the placed instance to the transformer. A
 * failed name is tried once more with the getter's default; when that fails too, or is empty,
 * nothing is shown.
 */
#include "map/entities/components/MapTemplateComponent.h"

namespace game {

void MapTemplateComponent::OnReinitialize(LodEntity&) {
    Load(_getter->Get(display()), false);
}

void MapTemplateComponent::Load(const std::string& name, bool isDefault) {
    if (name.empty()) return;
    _lease.Request(name, [this, isDefault](SceneObject* arrived) {
        if (arrived) {
            Place(*arrived);
            if (_transformer) _transformer->OnReinitialize(*arrived->transform);
        } else if (!isDefault) {
            Load(_getter->GetDefaultAsset(display()), true);
        }
    });
}

void MapTemplateComponent::OnUpdateCameraDistance(LodEntity&, float distance, int lod) {
    if (_transformer && instance()) _transformer->OnUpdateCameraDistance(*instance()->transform, distance, lod);
}

void MapTemplateComponent::OnRecycle(LodEntity& level) {
    // Comes before the base's recycling, while the instance is still held.
    if (_transformer && instance()) _transformer->OnRecycle(*instance()->transform);
    InstanceComponent::OnRecycle(level);
}

}  // namespace game
