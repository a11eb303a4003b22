/*
 * Links renderers to the culling list and works out their world bounds, materials and sorting
 * groups. Enabling and disabling enter and leave RendererList; a move or a changed group only
 * marks the renderer, and the list asks for bounds and group at its next refresh. Meshes and
 * materials are shared until someone asks for an own copy.
 */
#include "engine/render/renderers/Renderer.h"

#include "engine/render/Draw.h"
#include "engine/render/frame/Batch.h"
#include "engine/render/frame/Frustum.h"
#include "engine/render/frame/RendererList.h"
#include "engine/scene/SceneObject.h"

#include <boost/unordered/unordered_flat_map.hpp>

namespace engine {
namespace {

boost::unordered_flat_map<const SceneObject*, SortingGroup*> enabledGroups;

}  // namespace

Material* Renderer::SharedMaterial() const {
    return sharedMaterials.empty() ? nullptr : sharedMaterials.front().Get();
}

void Renderer::SetSharedMaterial(Material* material) {
    (sharedMaterials.empty() ? sharedMaterials.emplace_back() : sharedMaterials.front()) = material;
}

Material* Renderer::OwnMaterial() {
    Material* shared = SharedMaterial();
    // Copies only once: later calls find the copy in the first slot and return it. If another
    // material has been set since, that one is copied in turn.
    if (!shared || (_madeOwnMaterial && _ownMaterial == shared)) return shared;
    _ownMaterial = MakeRef<Material>(*shared);
    _madeOwnMaterial = true;
    SetSharedMaterial(_ownMaterial.Get());
    return _ownMaterial.Get();
}

Bounds Renderer::WorldBounds() const {
    return InWorld(LocalBounds());
}

Bounds Renderer::InWorld(const Bounds& local) const {
    if (InWorldSpace()) return local;
    const Matrix4& toWorld = transform->LocalToWorld();
    const Bounds world = TransformBounds(toWorld, local);
    if (!facesCamera) return world;

    const Vector3 pivot = toWorld.columns[3].XYZ();
    // Such a renderer is turned about its pivot differently for each camera, so the box has to
    // hold it at any angle. With its centre 3 from the pivot and extents of length 2, it reaches 5
    // to each side and the box is 10 wide.
    return {pivot, Vector3::One() * (2 * (Distance(world.centre, pivot) + world.extents.Length()))};
}

void Renderer::OnEnabled() {
    RendererList::Add(*this);
}

void Renderer::OnDisabled() {
    RendererList::Remove(*this);
}

// Its group is looked for anew before the next drawing. Until then it keeps its place: OnBeforeDraw may move it.
void Renderer::OnMoved() {
    BoundsChanged();
}

void Renderer::BoundsChanged() {
    // One that isn't listed needs no mark, as RendererList::Add calls this again once it has a
    // place.
    if (_place >= 0 && !_changed) RendererList::MarkChanged(*this);
}

Mesh* MeshHolder::OwnMesh() {
    // Works as OwnMaterial does: a mesh set from outside after the copy was made is copied anew.
    if (!mesh || (_madeOwnMesh && _ownMesh == mesh.Get())) return mesh;
    _ownMesh = MakeRef<Mesh>(*mesh);
    _madeOwnMesh = true;
    return mesh = _ownMesh;
}

void MeshRenderer::Fill(Batch& batch, Vector3) const {
    if (standIn) batch.AddSprite(*standIn, Colour::White());
}

Bounds MeshRenderer::LocalBounds() const {
    if (standIn) return standIn->LocalBounds();
    const Mesh* mesh = HeldMesh();
    return mesh ? mesh->bounds : Bounds();
}

bool MeshRenderer::Shows(DrawItem& item) const {
    item.sprite = standIn;
    if (item.sprite) return standInShown;
    item.mesh = HeldMesh();
    return item.mesh != nullptr;
}

const Mesh* MeshRenderer::HeldMesh() const {
    if (!_holder) _holder = sceneObject->Get<MeshHolder>();
    return _holder ? _holder->mesh.Get() : nullptr;
}

void SortingGroup::OnEnabled() {
    enabledGroups[sceneObject.Get()] = this;
    // Comes after the map has changed, here and in OnDisabled, so that a search started from now
    // on finds the new state.
    TellMembers();
}

void SortingGroup::OnDisabled() {
    enabledGroups.erase(sceneObject.Get());
    TellMembers();
}

SortingGroup* SortingGroup::AtOrAbove(const Transform* transform) {
    // Climbs from the object itself, so the nearest enabled group wins. With no groups at all it
    // doesn't climb.
    for (; transform && !enabledGroups.empty(); transform = transform->Parent()) {
        const auto found = enabledGroups.find(transform->sceneObject.Get());
        if (found != enabledGroups.end()) return found->second;
    }
    return nullptr;
}

void SortingGroup::TellMembers() const {
    for (Renderer* renderer : sceneObject->AllBelow<Renderer>(true)) {
        // Cleared at once, so that no renderer below goes on pointing to a group that was
        // disabled. The mark makes the next refresh search again; a disabled renderer gets its
        // mark when it is enabled.
        renderer->_group = nullptr;
        renderer->BoundsChanged();
    }
}

}  // namespace engine
