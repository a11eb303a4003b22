#pragma once

#include "engine/render/renderers/Renderer.h"
#include "engine/tween/Tween.h"
#include "map/framework/core/IMapEntityComponent.h"

namespace game {

class Resource;

// The ground: 4 by 4 tiles that follow the camera. Mesh and material go by its distance, and a new material fades in
// over the old one. Nothing is laid out until the materials are there and the CameraManager is initialised.
class TerrainComponent : public MapEntityComponent {
public:
    static constexpr std::string_view assetPath = "Serialized/WorldMap/TerrainAsset";
    static constexpr int materialCount = 5;  // the asset has these, then one to fade each in with
    static constexpr int tileSize = 150;     // in cells

    // What all terrains share. The first loads the asset, for good.
    static void InitMaterials();
    static void OnLoadMaterialComplete(Resource& resource);
    static void CreateTerrainMesh();

    ~TerrainComponent() override { StopFade(false); }

    uint8_t type() const override { return 3; }
    void OnAdd(LodEntity& level) override;
    void OnUpdateCameraDistance(LodEntity&, float distance, int lod) override;
    void OnUpdate();  // each frame
    void OnRecycle(LodEntity&) override { StopFade(false); }

    // The step of the building configuration that the distance lies in, else the last.
    int GetNewTerrainMatIndex(float distance);

private:
    struct Shared;

    struct TerrainInfo {
        Weak<engine::MeshRenderer> renderer;
        Weak<engine::MeshHolder> filter;
    };

    void FollowDistance();
    bool ChooseMaterial();
    void UpdateRenderer(Vector2Int cameraTile, engine::Material* material);
    TerrainInfo TakeTile();
    void CrossFade(Vector2Int cameraTile);
    void StopFade(bool complete);
    void OnTerrainFadeComplete();

    Weak<Transform> _meshContainer;
    std::vector<TerrainInfo> _activeTerrains, _fadingTerrains;
    Vector2Int _currentTile;

    float _lastDistance = -1;
    int _lastLod = -1;
    bool _distanceIsNew = false;
    float _curMinDistance = 0, _curMaxDistance = 0;  // of the material
    int _lastMaterialId = -1, _fromMaterialId = -1;
    Ref<engine::Tween> _fade;

    BOOST_DESCRIBE_CLASS(TerrainComponent, (MapEntityComponent),
                         (InitMaterials, OnLoadMaterialComplete, CreateTerrainMesh, OnUpdate, GetNewTerrainMatIndex),
                         (), ())
};

// A data asset that scripts may read.
class MapMountainAssetPack : public engine::DataAsset {
public:
    std::vector<Weak<engine::Material>> materials;

private:
    BOOST_DESCRIBE_CLASS(MapMountainAssetPack, (engine::DataAsset), (materials), (), ())
};

}  // namespace game
