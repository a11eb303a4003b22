#include "engine/render/Renderer.h"

#include "engine/scene/SceneObject.h"

namespace engine {

Material* Renderer::SharedMaterial() const {
    return sharedMaterials.empty() ? nullptr : sharedMaterials.front().Get();
}

void Renderer::SetSharedMaterial(Material* material) {
    (sharedMaterials.empty() ? sharedMaterials.emplace_back() : sharedMaterials.front()) = material;
}

Material* Renderer::OwnMaterial() {
    Material* shared = SharedMaterial();
    if (!shared || (_madeOwnMaterial && _ownMaterial == shared)) return shared;
    _ownMaterial = MakeRef<Material>(*shared);
    _madeOwnMaterial = true;
    SetSharedMaterial(_ownMaterial.Get());
    return _ownMaterial.Get();
}

Bounds Renderer::WorldBounds() const {
    const Bounds local = LocalBounds();
    const Matrix4 toWorld = transform->LocalToWorld();
    Bounds world(toWorld.TransformPoint(local.centre), {});
    for (int axis = 0; axis < 3; ++axis) {
        const Vector3 reach = toWorld.columns[axis].XYZ() * local.extents[axis];
        world.extents += Max(reach, -reach);
    }
    return world;
}

Bounds MeshRenderer::LocalBounds() const {
    const auto* holder = sceneObject->Get<MeshHolder>();
    return holder && holder->mesh ? holder->mesh->bounds : Bounds();
}

}  // namespace engine
