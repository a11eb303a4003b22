/*
 * Keeps a square of ground tiles around the camera and changes their mesh, material and height
 * with its distance. Materials arrive asynchronously into state that all terrains share, along
 * with the meshes and a pool of unused tiles. A new distance is only noted until materials and
 * camera are ready; then it either lays the tiles out anew or starts a cross-fade, during which a
 * second set lies under the first. The update each frame follows the camera from tile to tile and
 * clears up after a fade that was stopped early.
 */
#include "map/framework/terrain/TerrainComponent.h"

#include "config/PlatformManager.h"
#include "engine/core/Log.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "foundation/helpers/CommonUtils.h"
#include "map/framework/CityFacts.h"
#include "map/framework/camera/CameraManager.h"
#include "map/framework/core/LodEntity.h"
#include "map/framework/layout/MapUtils.h"
#include "map/framework/pools/SceneObjectPool.h"
#include "map/framework/terrain/MapMaskUtil.h"
#include "resources/ResourceManager.h"
#include "resources/loaders/MeshResources.h"

namespace game {
namespace {

constexpr int tilesAlong = 4;  // one before the camera's, and two after

// Cell (460, 149) is in tile (3, 0). Division truncates toward zero, so cells from -149 to 149 all
// count as tile 0 on that axis.
Vector2Int CameraTile() {
    const Vector3 position = CameraManager::instance().GetCameraPosition();
    const Vector2Int cell = MapUtils::WorldPosToGlobalGridPos(position.x, position.y);
    return {cell.x / TerrainComponent::tileSize, cell.y / TerrainComponent::tileSize};
}

}  // namespace

// Tiles return to this pool after a fade, and any terrain may take them again.
struct TerrainComponent::Shared : Singleton<Shared> {
    // The full material belongs to the loaded asset and is only watched here. The transition is a
    // copy of our own, because fading writes its alpha.
    struct Look {
        Weak<engine::Material> material;
        Ref<engine::Material> transition;
        float height = 0;
    };

    std::vector<Look> looks;  // none, or materialCount
    std::vector<Ref<engine::Mesh>> meshes;
    std::vector<TerrainInfo> freeTiles;
    CacheRoot cacheRoot{"TerrainCache"};
};

void TerrainComponent::InitMaterials() {
    ResourceManager::Instance().LoadAsync(assetPath, ResourceType::Other, OnLoadMaterialComplete);
}

void TerrainComponent::OnLoadMaterialComplete(Resource& resource) {
    std::vector<Shared::Look>& looks = Shared::Instance().looks;
    const bool isHeld = !looks.empty() && looks.front().material;
    if (isHeld || !resource.Asset) ResourceManager::Instance().Unload(resource);  // one reference keeps it
    const auto* pack = dynamic_cast<const MeshResourceSetPack*>(resource.Asset.Get());
    // A pack that fails here leaves the looks as they were, so they never hold only some of the
    // materials.
    if (!pack || pack->materials.size() < 2 * materialCount ||
        std::ranges::count(pack->materials, nullptr, &Weak<engine::Material>::Get) > 0) {
        return engine::Log::Error(fmt::format("the asset \"{}\" lacks the terrain's materials", resource.Name));
    }
    // Must precede the copying below, so that the transitions get the replaced shaders too.
    if (PlatformManager::IsEditor()) {
        for (engine::Material* material : pack->materials) CommonUtils::ReplaceShaders(material);
    }
    looks.resize(materialCount);
    for (size_t i = 0; i < materialCount; ++i) {
        looks[i].material = pack->materials[i];
        looks[i].transition = MakeRef<engine::Material>(*pack->materials[i + materialCount]);
        // Drawn just after the full material, so the new ground blends over the old.
        looks[i].transition->renderQueue = looks[i].material->renderQueue + 1;
        looks[i].height = i < pack->terrainHeight.size() ? pack->terrainHeight[i] : 0;
    }
}

void TerrainComponent::CreateTerrainMesh() {
    std::vector<Ref<engine::Mesh>>& meshes = Shared::Instance().meshes;
    if (!meshes.empty()) return;  // tiles may be showing them
    // Four meshes of equal extent, with 15 by 15, 5 by 5, 1 and 1 quads. Materials 0 and 1 share
    // the first, and each later one has its own.
    for (const int quad : {10, 30, tileSize, tileSize}) {
        meshes.push_back(MapMaskUtil::CreateTerrianMesh(quad, tileSize / quad, tileSize / quad));
    }
}

void TerrainComponent::OnAdd(LodEntity& level) {
    _meshContainer = level.sceneObject->transform.Get();
}

void TerrainComponent::OnUpdateCameraDistance(LodEntity&, float distance, int lod) {
    // Adds to the flag rather than setting it, as an earlier change may still be waiting for
    // materials or camera.
    _distanceIsNew |= distance != _lastDistance || lod != _lastLod;
    _lastDistance = distance;
    _lastLod = lod;
    FollowDistance();
}

void TerrainComponent::OnUpdate() {
    // Must run before a new fade can start, or the leftover tiles would be mixed with those of the
    // next one.
    if (!_fade && !_fadingTerrains.empty()) OnTerrainFadeComplete();  // it was recycled in the middle of one
    FollowDistance();
    // Tiles exist only once a material has been chosen, so the index below is never -1. Crossing
    // into another tile during a fade shows the full material at once.
    if (_activeTerrains.empty() || !CameraManager::instance().Initialized() || CameraTile() == _currentTile) return;
    UpdateRenderer(CameraTile(), Shared::Instance().looks[_lastMaterialId].material);
}

// With upper limits 20, 40 and 80, a distance of 30 gives step 1 and stores the range 20 to 40.
// Past 80 it gives step 2 and leaves the stored range alone, so ChooseMaterial asks again at the
// next change. The limits must ascend.
int TerrainComponent::GetNewTerrainMatIndex(float distance) {
    const BuidlingConfig* config = BuildingConfigAsset::Shipped();
    if (!config || config->terrainLodConfigs.empty()) return 0;
    const std::vector<TerrainLODConfig>& steps = config->terrainLodConfigs;
    for (int i = 0; i < std::ssize(steps); ++i) {
        if (distance > steps[i].maxZ) continue;
        _curMinDistance = i == 0 ? 0 : steps[i - 1].maxZ;
        _curMaxDistance = steps[i].maxZ;
        return i;
    }
    return static_cast<int>(steps.size()) - 1;
}

void TerrainComponent::FollowDistance() {
    // Returns with the flag still set, so OnUpdate tries again each frame until everything is
    // there.
    if (!_distanceIsNew || !_meshContainer || Shared::Instance().looks.empty() ||
        !CameraManager::instance().Initialized())
        return;
    _distanceIsNew = false;
    const Vector2Int tile = CameraTile(), way = tile - _currentTile;
    const bool isOther = ChooseMaterial();
    if (!isOther && way == Vector2Int()) return;

    // Where the old tiles no longer lie, a new one that fades in would show nothing behind it.
    const bool isNear = std::max(std::abs(way.x), std::abs(way.y)) <= 1;
    // The first layout has no earlier material to fade from and goes straight to the full one
    // below.
    if (isOther && isNear && _fromMaterialId >= 0) return CrossFade(tile);
    StopFade(/*complete=*/true);
    UpdateRenderer(tile, Shared::Instance().looks[_lastMaterialId].material);
}

// Whether it is another.
bool TerrainComponent::ChooseMaterial() {
    // Both ends are included, so at exactly 20 between two steps the material already showing
    // stays.
    if (_lastMaterialId >= 0 && _lastDistance >= _curMinDistance && _lastDistance <= _curMaxDistance) return false;
    // The configuration may have more steps than there are materials; the surplus uses the last.
    const int chosen = std::min(GetNewTerrainMatIndex(_lastDistance), materialCount - 1);
    if (chosen == _lastMaterialId) return false;
    _fromMaterialId = std::exchange(_lastMaterialId, chosen);
    return true;
}

// Lays all tiles out around the given one. The material is a parameter because a fade passes the
// transition, while mesh and height always go by _lastMaterialId.
void TerrainComponent::UpdateRenderer(Vector2Int cameraTile, engine::Material* material) {
    CreateTerrainMesh();
    const Shared& shared = Shared::Instance();
    _currentTile = cameraTile;
    while (_activeTerrains.size() < tilesAlong * tilesAlong) _activeTerrains.push_back(TakeTile());
    for (int slot = 0; const TerrainInfo& tile : _activeTerrains) {
        // Slot 6 is offset (0, 1), so with the camera in tile (5, 3) it covers tile (5, 4), from
        // cell (750, 600).
        const Vector2 tiles = (cameraTile + Vector2Int{slot / tilesAlong - 1, slot % tilesAlong - 1}).ToFloat();
        const Vector3 place = MapUtils::GlobalGridPosToWorldPos(engine::Truncate(tiles.x * tileSize),
                                                                engine::Truncate(tiles.y * tileSize));
        tile.filter->mesh = shared.meshes[std::max(_lastMaterialId - 1, 0)].Get();
        tile.renderer->SetSharedMaterial(material);
        tile.renderer->transform->SetPosition({place.x, place.y, shared.looks[_lastMaterialId].height});
        ++slot;
    }
}

// A new object passes through the pool as well, so both cases end in the same steps. The caller
// still has to set mesh, material and position.
TerrainComponent::TerrainInfo TerrainComponent::TakeTile() {
    std::vector<TerrainInfo>& freeTiles = Shared::Instance().freeTiles;
    if (freeTiles.empty()) {
        SceneObject* object = engine::World::Create(fmt::format("TerrainFragment{}", _activeTerrains.size()));
        object->layer = engine::Layers::Terrain;
        freeTiles.push_back({object->Add<engine::MeshRenderer>(), object->Add<engine::MeshHolder>()});
        freeTiles.back().renderer->castsShadows = false;
    }
    const TerrainInfo tile = freeTiles.back();
    freeTiles.pop_back();
    tile.renderer->transform->SetParent(_meshContainer, engine::Keep::LocalPose);
    tile.renderer->transform->SetLocalRotation({});
    return tile;
}

void TerrainComponent::CrossFade(Vector2Int cameraTile) {
    // Ends an earlier fade first, so that only one set of tiles is ever fading.
    StopFade(/*complete=*/true);
    const std::vector<Shared::Look>& looks = Shared::Instance().looks;
    for (const TerrainInfo& tile : std::exchange(_activeTerrains, {})) {
        Transform& transform = *tile.renderer->transform;
        // Slightly off the new height, so that the two layers don't fight for the same depth.
        transform.SetPosition(engine::ToVector3(transform.Position().XY(), looks[_lastMaterialId].height - 0.02f));
        tile.renderer->SetSharedMaterial(looks[_fromMaterialId].material);
        _fadingTerrains.push_back(tile);
    }

    const Ref<engine::Material> transition = looks[_lastMaterialId].transition;
    // Holds its own reference, which keeps the material alive for the tween even if the looks are
    // loaded again.
    const auto setAlpha = [transition](float alpha) { transition->SetFloat("_Alpha", alpha); };
    // The last fade left the shared alpha high, so it is reset before the tiles show this
    // material.
    setAlpha(0);
    // The active list was emptied above, so this takes a fresh set of sixteen tiles.
    UpdateRenderer(cameraTile, transition.Get());
    const bool leavesCity = _fromMaterialId == 0 && _lastMaterialId == 1;
    _fade = engine::Tween::FromTo(0.0f, 1.0f, leavesCity ? 0.05f : 0.5f, setAlpha)->Ease(engine::EaseKind::Linear);
    // The callback holds a bare this, which is why recycling and destruction both stop the fade.
    _fade->Target(_meshContainer)->OnComplete([this] { OnTerrainFadeComplete(); });
}

void TerrainComponent::StopFade(bool complete) {
    // The member is cleared first, and the local reference keeps the tween alive during Kill.
    if (const auto fade = std::exchange(_fade, nullptr)) fade->Kill(complete);
}

// Gives the new tiles their full material before the old ones beneath are parked, so no gap shows.
// Also called by OnUpdate when no tween is left to do it.
void TerrainComponent::OnTerrainFadeComplete() {
    Shared& shared = Shared::Instance();
    _fade = nullptr;
    for (const TerrainInfo& tile : _activeTerrains)
        tile.renderer->SetSharedMaterial(shared.looks[_lastMaterialId].material);
    for (const TerrainInfo& tile : std::exchange(_fadingTerrains, {})) {
        shared.cacheRoot.Park(*tile.renderer->sceneObject);
        shared.freeTiles.push_back(tile);
    }
}

}  // namespace game
