#include "resources/loaders/MeshResources.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "resources/ResourceFacade.h"

namespace game {

using engine::MeshHolder;
using engine::MeshRenderer;

namespace {

void Dress(MeshRenderer* renderer, engine::Material* material, engine::Mesh* mesh) {
    if (!renderer) return;
    renderer->SetSharedMaterial(material);
    if (auto* holder = renderer->sceneObject->Get<MeshHolder>()) holder->mesh = mesh;
}

// Appends it when it isn't there.
template <class T>
int PositionIn(std::vector<Weak<T>>& list, T* asset) {
    const auto position = std::ranges::find(list, asset, &Weak<T>::Get) - list.begin();
    if (position == std::ssize(list)) list.emplace_back(asset);
    return static_cast<int>(position);
}

}  // namespace

void MeshRendererResourceCollector::CollectResource() {
    const auto found = sceneObject->AllBelow<MeshRenderer>();
    renderers.assign(found.begin(), found.end());
    if (found.empty()) return;

    materialIndexArr = meshIndexArr = {};
    materials.clear();
    meshes.clear();
    for (MeshRenderer* renderer : found) {
        const auto* holder = renderer->sceneObject->Get<MeshHolder>();
        materialIndexArr.push_back(PositionIn(materials, renderer->SharedMaterial()));
        meshIndexArr.push_back(PositionIn(meshes, holder ? holder->mesh.Get() : nullptr));
        Dress(renderer, nullptr, nullptr);
    }
}

void MeshRendererResourceCollector::OnStarted() {
    // The lists come from a file.
    for (size_t i = 0; i < renderers.size(); ++i) {
        Dress(renderers[i], materials.at(materialIndexArr.at(i)), meshes.at(meshIndexArr.at(i)));
    }
}

void MeshResourcePackLoader::LoadNextResource() {
    while (_currentIndex < packGroups.size()) {
        const PackGroup& group = packGroups[_currentIndex++];
        const auto* pack = dynamic_cast<MeshResourcePack*>(
            ResourceFacade::instance().LoadObject(group.resPackPath, ResourceType::Other));
        if (!pack) continue;
        for (MeshRenderer* renderer : group.renderers) Dress(renderer, pack->mat, pack->mesh);
    }
    SetEnabled(false);
}

void MeshResourcePackLoader::OnStarted() {
    engine::Log::Error("MeshResourcePackLoader is not needed any more: " + sceneObject->name);
    LoadNextResource();
}

}  // namespace game
