// Terrain, mask, fog, clouds and effects, on the sample's content.

#include "config/ClientConfig.h"
#include "engine/time/Clock.h"
#include "foundation/device/GameMain.h"
#include "map/CameraRig.h"
#include "map/framework/CityFacts.h"
#include "map/framework/effects/EffectManager.h"
#include "map/framework/effects/MapCloudManager.h"
#include "map/framework/terrain/EditorTerrain.h"
#include "map/framework/terrain/FogUtil.h"
#include "map/framework/terrain/MapMaskUtil.h"
#include "map/framework/terrain/MapTerrain.h"

namespace game {
namespace {

using testing::ElementsAre;

// The materials reach to 4, 22.5, 50, 120 and 1000.
class TerrainTest : public CameraRig {
protected:
    TerrainTest() {
        StartCamera(10);
        map.AddPool(MapObjectDisplayType::TERRAIN, *MakeRef<MapTerrainEntityPool>());
        MapTerrainVOContent::instance().Initialise(600, 600);
        map.UpdateViewport({}, {0, 0, 1, 1}, 10, 8);
        Settle();
    }

    void LoadMaterials() {
        TerrainComponent::InitMaterials();
        ASSERT_TRUE(StepUntil([&] { return map.Update(), !Tiles().empty(); }));
    }

    std::vector<engine::MeshRenderer*> Tiles() const {
        return map.GetEntity(100, 100)->sceneObject->AllBelow<engine::MeshRenderer>();
    }

    // How many tiles have which material, render queue and number of quads.
    std::map<std::string, int> Looks() const {
        std::map<std::string, int> looks;
        for (const engine::MeshRenderer* tile : Tiles()) {
            const size_t quads = tile->sceneObject->Get<engine::MeshHolder>()->mesh->vertices.size() / 4;
            ++looks[fmt::format("{} {} {}", tile->SharedMaterial()->name, tile->SharedMaterial()->renderQueue, quads)];
        }
        return looks;
    }
    static auto Are(auto... looks) { return ElementsAre(testing::Pair(looks, 16)...); }
};

TEST_F(TerrainTest, WaitsForItsMaterialsAndFollowsTheCamera) {
    BuildingConfigAsset::Shipped()->terrainLodConfigs.assign(7, {1});  // more steps than materials
    EXPECT_TRUE(Tiles().empty());
    LoadMaterials();
    EXPECT_THAT(Looks(), Are("Terrain4 1000 1"));

    manager.MoveCameraQuickToPosition(MapUtils::GlobalGridPosToWorldPos(1500, 1649));
    Frame();
    EXPECT_EQ(Tiles().at(0)->transform->Position(), MapUtils::GlobalGridPosToWorldPos(1350, 1350));
    EXPECT_EQ(Tiles().at(7)->transform->Position(), MapUtils::GlobalGridPosToWorldPos(1500, 1800));
}

TEST_F(TerrainTest, ANewMaterialFadesInOverTheOld) {
    LoadMaterials();
    map.UpdateCameraDistance(20, 4);
    EXPECT_THAT(Looks(), Are("Terrain1 1000 225"));

    map.UpdateCameraDistance(30, 5);
    Step(0.25f);
    EXPECT_THAT(Looks(), Are("Terrain1 1000 225", "Terrain2 1001 25"));
    EXPECT_FLOAT_EQ(Tiles().back()->SharedMaterial()->GetFloat("_Alpha"), 0.5f);

    map.UpdateCameraDistance(2, 0);  // completes that fade first
    EXPECT_THAT(Looks(), Are("Terrain0 1001 225", "Terrain2 1000 25"));
    Step(0.5f);
    map.UpdateCameraDistance(5, 1);  // out of the city it is quick
    Step(0.06f);
    EXPECT_THAT(Looks(), Are("Terrain1 1000 225"));
}

TEST_F(TerrainTest, OnlyFadesInWhereTheOldTilesLie) {
    LoadMaterials();
    map.UpdateCameraDistance(20, 4);
    const auto jump = [&](int column, float distance, int lod) {
        manager.MoveCameraQuickToPosition(MapUtils::GlobalGridPosToWorldPos(column * TerrainComponent::tileSize, 600));
        map.UpdateCameraDistance(distance, lod);
    };
    jump(3, 30, 5);
    EXPECT_THAT(Looks(), Are("Terrain1 1000 225", "Terrain2 1001 25"));
    jump(6, 20, 4);
    EXPECT_THAT(Looks(), Are("Terrain1 1000 225"));
    jump(5, 21, 4);
    EXPECT_THAT(Looks(), Are("Terrain1 1000 225"));
}

TEST_F(TerrainTest, AFadeThatWasCutShortIsFinishedByTheNextUse) {
    LoadMaterials();
    map.UpdateCameraDistance(30, 5);
    Step(0.25f);
    map.Clear();

    tree.CreateRoot({-600, -600});
    MapTerrainVOContent::instance().Initialise(600, 600);
    map.UpdateViewport({}, {0, 0, 1, 1}, 30, 5);
    Settle();
    EXPECT_THAT(Looks(), Are("Terrain2 1000 25"));
}

using GroundMeshTest = CameraRig;

TEST_F(GroundMeshTest, TilesMaskAndEditorsGroundLieWhereTheyShould) {
    const auto tile = MapMaskUtil::CreateTerrianMesh(150, 1, 1);
    EXPECT_EQ(tile->vertices, (std::vector<Vector3>{{0, 0}, {-150, 0}, {0, 150}, {-150, 150}}));
    EXPECT_THAT(tile->Triangles(), ElementsAre(2, 1, 0, 2, 3, 1));
    EXPECT_EQ(MapMaskUtil::CreateTerrianMesh(10, 15, 15)->bounds, engine::Bounds::FromMinMax({-10, 0}, {140, 150}));

    ClientConfig::mapBlockIndex = 5;
    const auto mask = MapMaskUtil::CreateMapMaskMesh();
    ClientConfig::mapBlockIndex = 0;
    std::set<std::pair<int, int>> covered;
    for (size_t quad = 0; quad < 24; ++quad) {
        const Vector3 middle = (mask->vertices.at(4 * quad) + mask->vertices.at(4 * quad + 2)) / 2;
        const Vector2Int cell = MapUtils::WorldPosToGlobalGridPos(middle.x, middle.y);
        covered.emplace(engine::Floor(cell.x / 1200.0), engine::Floor(cell.y / 1200.0));
    }
    EXPECT_EQ(covered.size(), 24u);
    EXPECT_FALSE(covered.contains({2, 1}));
    EXPECT_EQ(mask->Triangles().size(), 150u);

    auto* ground = engine::World::Create()->Add<EditorTerrain>();
    const engine::Mesh& mesh = *ground->sceneObject->Get<engine::MeshHolder>()->mesh;
    EXPECT_EQ(mesh.vertices.size(), 6400u);
    EXPECT_EQ(mesh.bounds, mask->bounds);
    for (const auto& [level, material] : {std::pair{0, 0}, {2, 1}, {4, 2}, {5, 3}, {8, 4}}) {
        ground->OnUpdateCameraDistance(level);
        EXPECT_EQ(ground->sceneObject->Get<engine::MeshRenderer>()->SharedMaterial(),
                  ground->materials[material].Get());
    }

    auto* holder = engine::World::Create()->Add<engine::MeshHolder>();
    holder->sceneObject->Add<EditorMeshMask>();
    const engine::Mesh& frame = *holder->mesh;
    float area = 0;
    for (size_t i = 0; i < frame.Triangles().size(); i += 3) {
        const auto corner = [&](size_t nth) { return frame.vertices.at(frame.Triangles()[i + nth]).XY(); };
        area += std::abs(engine::Cross(corner(1) - corner(0), corner(2) - corner(0))) / 2;
    }
    EXPECT_FLOAT_EQ(area, 8 * 1200 * 1200);
}

TEST(Fog, IndicesCountRowByRow) {
    int a = 0, b = 0, c = 0;
    FogUtil::ConvertCellCoord(23, 41, a, b, c);
    EXPECT_THAT((std::array{a, b, c}), ElementsAre(25, 0, 7));
    FogUtil::UnpackIndex(3599, a, b);
    EXPECT_THAT((std::array{a, b}), ElementsAre(143, 24));
    FogUtil::TryGetBlockXY(FogUtil::GetBlockKey(12, 7), a, b);
    EXPECT_THAT((std::array{a, b, FogUtil::GetBlockKey(12, 7)}), ElementsAre(12, 7, 12007));
    EXPECT_EQ(FogUtil::GetFirstBlockIndexByGroup(13), 305);
    EXPECT_FALSE(FogUtil::IsBlockAvailable(-1, 0) || FogUtil::IsBlockAvailable(0, 60) ||
                 FogUtil::CheckBlockIndexValid(3600));
}

TEST_F(GroundMeshTest, AFogTileIsSolidTowardTheNeighbourOfEachBit) {
    const Vector2 sides[] = {{-1, -1}, {1, -1}, {-1, 1}, {1, 1}, {-1, 0}, {0, -1}, {1, 0}, {0, 1}};
    for (int bit = 0; bit < 8; ++bit) {
        const engine::Mesh& tile = *FogUtil::GetMesh(1 << bit);
        ASSERT_EQ(tile.colours.size(), 16u);
        for (size_t i = 0; i < 16; ++i) {
            const Vector2 side{std::trunc(tile.vertices[i].x / 2), std::trunc(tile.vertices[i].y / 2)};
            EXPECT_EQ(tile.colours[i].a, side == Vector2() || side == sides[bit]) << bit << " " << i;
            EXPECT_EQ(tile.uvs[i], tile.vertices[i].XY() / 5 + Vector2::One() / 2);
        }
        EXPECT_EQ(FogUtil::GetMesh(1 << bit), &tile);
    }
    EXPECT_EQ(FogUtil::CreateUV().at(4), (Vector2{0.7f, 0.4f}));
}

class SkyTest : public CameraRig {
protected:
    SkyTest() {
        StartCamera(30);
        EachFrame([] { GameMain::Update(); });
    }

    void FinishInstances() {
        ASSERT_TRUE(StepUntil([&] { return instances.PendingCount() == 0; }));
    }

    MapCloudManager& clouds = MapCloudManager::instance();
    EffectManager& effects = EffectManager::instance();
    InstantiatedObjectManager& instances = InstantiatedObjectManager::instance();
};

TEST_F(SkyTest, CloudsGoByTheCamerasHeightAndWay) {
    clouds.Initialize();
    StepSeconds(0.9f);
    EXPECT_TRUE(clouds.cloudList().empty());

    const std::tuple<float, float, std::vector<Vector3>> ride[] = {
        {30, 0, {{0, -11, 14.5f}}},
        {30, 16, {{0, -11, 14.5f}}},
        {30, 18, {{0, -11, 14.5f}, {18, -11, 14.5f}}},
        {20, 99, {{0, -11, 14.5f}, {18, -11, 14.5f}}},  // level 4 leaves them
        {55, 41, {{18, -11, 14.5f}, {41, -50, 50}}},
        {130, 41, {{53, -120, 120}}},
        {110, 41, {{41, -50, 50}}},
        {45, 41, {{41, -11, 14.5f}}},
        {12, 41, {}},
    };
    for (const auto& [scale, x, expected] : ride) {
        manager.ChangeCameraScale(scale);
        manager.MoveCameraQuickToPosition({x, 0, 0});
        Step(0.2f);
        FinishInstances();
        std::vector<Vector3> places;
        for (const Transform* cloud : clouds.root()->Children()) places.push_back(cloud->Position());
        EXPECT_EQ(places, expected) << scale << " " << x;
    }
}

TEST_F(SkyTest, AnEffectLastsItsRealTime) {
    constexpr std::string_view tap = "Effects/Map/effect_map_tap";
    EXPECT_THROW(effects.Spawn(tap, {}, 1, 1), std::logic_error);
    effects.Initialize();
    engine::Clock::scale = 0;
    effects.Spawn(tap, {}, 1, 0.01f);  // over before it has loaded
    effects.Spawn(tap, {1, 2, 3}, 4, 2);
    Step();
    FinishInstances();
    ASSERT_EQ(effects.root()->transform->ChildCount(), 1);
    EXPECT_EQ(effects.root()->transform->Child(0)->ToWorld({1, 0, 0}), (Vector3{5, 2, 3}));
    Step(1.9f);
    EXPECT_EQ(instances.HandedOutCount(), 1);
    Step(0.1f);
    EXPECT_EQ(instances.HandedOutCount(), 0);
}

}  // namespace
}  // namespace game
