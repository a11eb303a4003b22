/*
 * Lays one fixed sheet of ground quads under the map, with a material picked by level, and
 * separately builds a black frame around a square hole. The terrain sets itself up in a strict
 * order: materials are copied from the asset, then mesh and renderer are made, and the first
 * material is set last because it needs both. Each component owns the mesh it builds, since the
 * holder gets only a pointer.
 */
#include "map/framework/terrain/EditorTerrain.h"

#include "engine/scene/Layers.h"
#include "foundation/scene/Live.h"
#include "map/framework/layout/MapUtils.h"
#include "map/framework/terrain/QuadMesh.h"
#include "map/framework/terrain/TerrainComponent.h"
#include "resources/ResourceFacade.h"
#include "resources/loaders/MeshResources.h"

namespace game {

void EditorTerrain::OnCreated() {
    sceneObject->name = "Terrain";
    sceneObject->layer = engine::Layers::Terrain;
    InitMaterials();
    CreateTerrainMesh();
    OnUpdateCameraDistance(2);
}

void EditorTerrain::InitMaterials() {
    auto* asset = ResourceFacade::instance().LoadObject(TerrainComponent::assetPath, ResourceType::Other);
    const MeshResourceSetPack& pack = Live(dynamic_cast<MeshResourceSetPack*>(asset));
    // The second half holds the materials for fading in, so ten in the asset give 5 here, though
    // all ten are copied.
    materialCount = static_cast<int>(pack.materials.size() / 2);
    materials.clear();
    for (const Weak<engine::Material>& material : pack.materials)
        materials.push_back(MakeRef<engine::Material>(*material));
}

void EditorTerrain::CreateTerrainMesh() {
    // An object that already has a mesh keeps it, and _mesh then stays empty.
    if (sceneObject->Get<engine::MeshHolder>()) {
        _renderer = sceneObject->Get<engine::MeshRenderer>();
        return;
    }
    constexpr int blocksAlong = 5, quadsAlong = 8;
    const Vector2 block{-1.0f * MapPlaceConfig::mapBlockGridWidth, 1.0f * MapPlaceConfig::mapBlockGridHeight};
    const Vector2 quad{-TerrainComponent::tileSize, TerrainComponent::tileSize};
    // Block (-1, -1), where the surrounding ring starts. Columns run toward negative x, hence the
    // negative widths above.
    const Vector2 first = MapUtils::GlobalGridPosToWorldPos(0, 0).XY() - block;
    // Turns a running index into an offset: index 7 with 5 along is column 2, row 1.
    const auto nth = [](int index, int along, Vector2 size) {
        return engine::Scale(size, Vector2Int{index % along, index / along}.ToFloat());
    };

    QuadMesh mesh("terrain", QuadMesh::ground);
    for (int inMap = 0; inMap < blocksAlong * blocksAlong; ++inMap) {
        for (int inBlock = 0; inBlock < quadsAlong * quadsAlong; ++inBlock) {
            mesh.Add(first + nth(inMap, blocksAlong, block) + nth(inBlock, quadsAlong, quad), quad);
        }
    }
    _mesh = mesh.Finish();
    sceneObject->Add<engine::MeshHolder>()->mesh = _mesh.Get();
    _renderer = sceneObject->Add<engine::MeshRenderer>();
}

void EditorTerrain::OnUpdateCameraDistance(int level) {
    constexpr size_t materialOfLevel[] = {0, 1, 1, 2, 2, 3, 4};
    // Level 4 gives material 2; level 9 is clamped to 6 and gives material 4.
    const size_t index = materialOfLevel[engine::Clamp<int>(level, 0, std::size(materialOfLevel) - 1)];
    if (index >= materials.size()) throw std::out_of_range(fmt::format("the terrain has no material {}", index));
    _renderer->SetSharedMaterial(materials[index].Get());
}

void EditorMeshMask::CreateMesh() {
    _mesh = MakeRef<engine::Mesh>();
    // The first four vertices bound the hole, 1200 on a side, and the last four the outer square
    // of 3600. The triangles below only join one to the other, two per side, so none covers the
    // hole.
    _mesh->vertices = {{0, 0},        {0, 1200},    {-1200, 1200}, {-1200, 0},
                       {1200, -1200}, {1200, 2400}, {-2400, 2400}, {-2400, -1200}};
    _mesh->colours.assign(_mesh->vertices.size(), Colour::Black());
    _mesh->SetTriangles({0, 4, 5, 0, 5, 1, 1, 5, 6, 1, 6, 2, 2, 6, 3, 3, 6, 7, 3, 7, 4, 0, 3, 4});
    _mesh->RecalculateNormals();
    _mesh->RecalculateBounds();
    Live(sceneObject->Get<engine::MeshHolder>()).mesh = _mesh.Get();
}

}  // namespace game
