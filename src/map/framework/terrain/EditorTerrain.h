#pragma once

// The ground of the scene in which scenery is placed.

#include "engine/render/renderers/Renderer.h"
#include "foundation/Engine.h"

namespace game {

// One mesh under the whole map and a ring of blocks around it. It sets itself up when it is created.
class EditorTerrain : public Component {
public:
    void InitMaterials();      // throws without the terrain's asset
    void CreateTerrainMesh();  // unless its object has one
    void OnUpdateCameraDistance(int level);

    std::vector<Ref<engine::Material>> materials;  // copies of the asset's
    int materialCount = 0;                         // half of them

private:
    void OnCreated() override;

    Ref<engine::Mesh> _mesh;
    Weak<engine::MeshRenderer> _renderer;

    BOOST_DESCRIBE_CLASS(EditorTerrain, (Component),
                         (InitMaterials, CreateTerrainMesh, OnUpdateCameraDistance, materials, materialCount), (), ())
};

// Gives the MeshHolder beside it a black frame around one block of the map.
class EditorMeshMask : public Component {
public:
    void CreateMesh();

private:
    void OnCreated() override { CreateMesh(); }

    Ref<engine::Mesh> _mesh;

    BOOST_DESCRIBE_CLASS(EditorMeshMask, (Component), (CreateMesh), (), ())
};

}  // namespace game
