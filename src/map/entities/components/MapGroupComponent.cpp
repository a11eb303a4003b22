/*
 * Turns a list of template names into instances under one object. New data only refreshes the
 * names and the permission to show; reinitialising makes one lease per name and starts the loads,
 * and each arrival is put under the group and handed to the transformer.
 */
#include "map/entities/components/MapGroupComponent.h"

namespace game {

void MapGroupComponent::set_data(const Value& value) {
    DisplayComponent::set_data(value);
    _paths = _getter->Get(display());
    if (_transformer) _allowed = _transformer->CanShow(display());
}

void MapGroupComponent::OnAdd(LodEntity& level) {
    DisplayComponent::OnAdd(level);
    PutUnderLevel(*gameObject);
}

void MapGroupComponent::OnReinitialize(LodEntity&) {
    if (_transformer) _transformer->OnReinitialize(display(), *gameObject->transform);
    // Clearing first gives each slot a fresh lease. The count then stays until the next
    // reinitialising or recycling, as the callbacks find their slot by index.
    _members.clear();
    _members.resize(_paths.size());
    for (size_t i = 0; i < std::min(_members.size(), _paths.size()); ++i) Load(i, _paths[i], false);
}

void MapGroupComponent::Load(size_t member, const std::string& name, bool isDefault) {
    if (isDefault && name.empty()) return;
    _members[member].Request(name, [this, member, isDefault](SceneObject* child) {
        // A failed name is tried once more with the default. There isDefault is true, so a second
        // failure leaves the slot empty instead of looping.
        if (!child) return isDefault ? void() : Load(member, _getter->GetDefaultAsset(display()), true);
        child->transform->SetParent(gameObject->transform, engine::Keep::LocalPose);
        child->transform->SetLocalScale(Vector3::One());
        child->SetActive(true);
        if (_transformer) _transformer->OnAddChild(*child->transform);
    });
}

void MapGroupComponent::OnUpdateCameraDistance(LodEntity&, float distance, int lod) {
    if (_transformer && std::ranges::any_of(_members, &InstanceLease::Get)) {
        _transformer->OnUpdateCameraDistance(*gameObject->transform, distance, lod);
    }
}

void MapGroupComponent::OnAppear() {
    gameObject->SetActive(true);
    if (_transformer) _transformer->OnAppear();
}

void MapGroupComponent::OnDisappear() {
    gameObject->SetActive(false);
    if (_transformer) _transformer->OnDisappear();
}

void MapGroupComponent::OnRecycle(LodEntity&) {
    if (_transformer) _transformer->OnRecycle(*gameObject->transform);
    _members.clear();
}

}  // namespace game
