/*
 * Gives an object the mesh and material of one sprite from a shared pack. OnStarted loads the pack
 * if no instance has yet, finds the sprite by spriteName, and gets its mesh from a cache that
 * counts users. Dispose gives back what OnStarted took, so _holder and _renderer are set only once
 * all of it has succeeded.
 */
#include "map/framework/pools/SingleSpriteRenderer.h"

#include "engine/scene/World.h"
#include "foundation/geometry/MathUtil.h"
#include "map/framework/pools/SpritePacks.h"
#include "resources/ResourceFacade.h"
#include "resources/caches/RefCacheFacade.h"

namespace game {
namespace {

constexpr std::string_view buildingPack = "WorldMap/UniversalBuildingItemInfoPack";

// With one more user. Null when there is none yet and no sprite to make it from.
engine::Mesh* SharedMeshOf(const SingleSpriteInfo& info) {
    RefCacheFacade& cache = RefCacheFacade::instance();
    // The template path is the key, so a mesh made for one renderer serves all later ones with
    // that sprite.
    if (auto* mesh = dynamic_cast<engine::Mesh*>(cache.RetrieveCache(EngineObjectType::Mesh, info.path))) return mesh;
    if (!info.sprite) return nullptr;

    const auto mesh = MakeRef<engine::Mesh>();
    for (const Vector2 corner : info.sprite->Vertices()) mesh->vertices.push_back(engine::ToVector3(corner));
    mesh->uvs = info.sprite->Uvs();
    mesh->SetTriangles(info.sprite->Triangles());
    mesh->RecalculateBounds();
    cache.SaveCache(mesh.Get(), info.path, -1, [](engine::EngineObject* old) { engine::World::Destroy(old); });
    return mesh.Get();  // the cache holds it
}

}  // namespace

void SingleSpriteRenderer::OnStarted() {
    // One reference serves all. Giving it back first would unload the sprites and materials that the others show.
    if (!_pack) {
        const SceneObject* holder = ResourceFacade::instance().LoadTemplateWithoutInstantiate(buildingPack);
        _pack = holder ? holder->Get<AdvancedEngineSpritePack>() : nullptr;
    }
    auto* holder = sceneObject->Get<engine::MeshHolder>();
    auto* renderer = sceneObject->Get<engine::MeshRenderer>();
    const SingleSpriteInfo* info = _pack && holder && renderer ? _pack->GetSprite(spriteName) : nullptr;
    // Asked for only when holder and renderer exist, because it counts a user that Dispose can
    // give back only through _holder.
    engine::Mesh* mesh = info ? SharedMeshOf(*info) : nullptr;
    if (!mesh) return;

    using engine::Matrix4;
    const auto own = Matrix4::Compose(transform->LocalPosition(), transform->LocalRotation(), transform->LocalScale());
    // The combined pose replaces the object's own, and Dispose does not undo it. Without rotation,
    // an object scaled by 2 and a sprite scaled by 3 give 6.
    MathUtil::SetTransformFromMatrix(*transform, own * Matrix4::Compose(info->pos, info->rotation, info->scale));
    holder->mesh = mesh;
    renderer->SetSharedMaterial(info->mat);
    _holder = holder;
    _renderer = renderer;
}

void SingleSpriteRenderer::Dispose() {
    // The exchange empties the member, so a second Dispose does not release the mesh twice.
    if (engine::MeshHolder* holder = std::exchange(_holder, nullptr)) {
        RefCacheFacade::instance().ReleaseCache(std::exchange(holder->mesh, nullptr));
    }
    if (engine::MeshRenderer* renderer = std::exchange(_renderer, nullptr)) renderer->SetSharedMaterial(nullptr);
    if (const auto* pack = std::exchange(_pack, nullptr).Get()) ResourceFacade::instance().Unload(pack->sceneObject);
}

}  // namespace game
