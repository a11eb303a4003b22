/*
 * Tests map scenery from its binary files to the objects on screen. The first tests pin the byte
 * layout and how damaged data is refused. The streaming tests pack small block files, move a
 * viewport with Look and wait until loading has settled, then count blocks, elements and handed
 * out instances. The last ones use the sample's own map and ride a camera across it, clearing the
 * map several times to see that pooled objects come back. The managers are shared instances, so
 * what a test leaves in them would outlast it.
 */
#include "config/ClientConfig.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/render/Draw.h"
#include "engine/time/Timer.h"
#include "foundation/device/GameMain.h"
#include "map/CameraRig.h"
#include "map/framework/core/MapScheduler.h"
#include "map/framework/effects/EffectManager.h"
#include "map/framework/effects/MapCloudManager.h"
#include "map/framework/scenery/MapWorldContent.h"
#include "map/framework/scenery/MapWorldEntity.h"
#include "map/framework/scenery/MapWorldTool.h"
#include "map/framework/terrain/MapTerrain.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"

#include <random>

namespace game {
namespace {

namespace fs = std::filesystem;
using BlockState = MapWorldBlock::BlockState;
using testing::ElementsAre;

// Asset 0 is "rock" in the table that PackBlocks writes, and 6 is the highest level. The bounds
// are 4 wide, so a rock at x 40 reaches from 38 to 42.
World3DElemData RockAt(int id, float x, float y) {
    return {id, {{x, y, 0}, {4, 6, 2}}, {x, y, 1}, {}, {2, 2, 2}, 0, 6};
}

// A group of two trees with ids id + 1 and id + 2, both asset 1. They stand a quarter apart, which
// keeps them in one cell for the positions used here.
World2DElemData GroveAt(int id, float x, float y) {
    return {id, {{x, y, 0}, {2, 2, 2}}, {x, y, 0}, {{id + 1, {x, y, 0}, 1}, {id + 2, {x + 0.25f, y, 0}, 1}}, 5};
}

std::string FileOf(const SceneryBlockData& block) {
    return std::string(engine::AsText(block.Encode()));
}

// ---- The files

TEST(SceneryFiles, ABlockHasItsFieldsWhereOthersExpectThem) {
    const Bytes file = SceneryBlockData{{RockAt(7, 10, 20)}, {GroveAt(30, 1, 2)}}.Encode();
    // The second argument serves just to choose the type that is read: 0 reads an int, 0.0f a
    // float.
    const auto at = [&]<class T>(size_t offset, T) {
        return engine::ByteReader(ByteSpan(file).subspan(offset)).Read<T>();
    };
    // Two section heads of 5 bytes each, a tag and a count, then 73 bytes for the rock, 45 for the
    // group and 20 for each of its two trees: 168 in all.
    ASSERT_EQ(file.size(), 10 + 73 + 45 + 2 * 20u);
    for (const auto& [offset, number] : {std::pair{1, 1}, {5, 7}, {79, 1}, {83, 30}, {124, 2}, {128, 31}, {164, 1}})
        EXPECT_EQ(at(offset, 0), number) << offset;
    for (const auto& [offset, number] : {std::pair{9, 10}, {21, 4}, {25, 6}, {41, 1}, {57, 1}, {61, 2}, {115, 2}})
        EXPECT_EQ(at(offset, 0.0f), number) << offset;
    for (const auto& [offset, number] : {std::pair{0, 0}, {77, 6}, {78, 1}, {123, 5}})
        EXPECT_EQ(at(offset, uint8_t()), number) << offset;

    EXPECT_EQ(SceneryBlockData::Decode(file).Encode(), file);
    // A file cut at any length, even to nothing, has to be refused rather than read as a shorter
    // list.
    for (size_t size = 0; size < file.size(); ++size)
        EXPECT_THROW(SceneryBlockData::Decode(ByteSpan(file).first(size)), engine::DataError);
}

TEST(SceneryFiles, AssetNamesOutsideTheirTableAreSkipped) {
    engine::ByteWriter writer;
    // The first number is the size of the table, so places 0 to 3 exist. "beyond" at 4 and
    // "before" at -1 fall outside, and places 1 and 3 stay empty because no entry names them.
    writer.Write<int32_t>(4);
    for (const auto& [name, number] : {std::pair{"a", 2}, {"beyond", 4}, {"before", -1}, {"b", 0}}) {
        writer.WriteText(name);
        writer.Write<int32_t>(number);
    }
    const auto table = SceneryAssetNames::Decode(writer.Written());
    EXPECT_THAT(table.names, ElementsAre("b", "", "a", ""));
    EXPECT_EQ(table.At(4) + table.At(-1), "");
    // These bytes claim 2,147,483,647 names. The claim has to end in a DataError, not in an
    // attempt to make room for them.
    EXPECT_THROW(SceneryAssetNames::Decode(engine::AsBytes("\xFF\xFF\xFF\x7F and little else")), engine::DataError);
}

TEST(SceneryFiles, TheFlatListHasTheAssetSecond) {
    engine::ByteWriter writer;
    for (const int32_t number : {1, 7, 9}) writer.Write<int32_t>(number);
    // Sixteen floats are bounds, position, rotation and scale, 6 + 3 + 4 + 3, so the scale is the
    // last three: 13, 14 and 15.
    for (int i = 0; i < 16; ++i) writer.Write<float>(i);
    // The flag is written as 2 to show that a value other than 1 also counts as true.
    for (const uint8_t number : {5, 2}) writer.Write<uint8_t>(number);
    const MapWorldElemData element = MapWorldTool::ReadMapFromBytes(writer.Written()).at(0);
    EXPECT_EQ(std::tuple(element.id, element.assetId, element.maxLodLevel, element.isBlock), std::tuple(7, 9, 5, true));
    EXPECT_EQ(element.scale, (Vector3{13, 14, 15}));
}

// ---- Streaming

class SceneryTest : public MapFixture {
protected:
    SceneryTest() {
        map.AddPool(MapObjectDisplayType::MOUNTAIN, *MakeRef<MapWorldEntityPool>());
        MapContents::instance().AddContents(scenery);
    }

    // By key.
    void PackBlocks(const std::map<int, std::string>& blocks) {
        // The order of the names gives the asset numbers that the block files use: rock is 0, tree
        // is 1.
        std::map<std::string, std::string> sources{
            {"Bundle_A/Bytes/Map_Asset_Path.bytes",
             std::string(engine::AsText(SceneryAssetNames{{"rock", "tree"}}.Encode()))},
            {"Bundle_A/Prefabs/WorldMap/Terrain/rock.template", R"({ "name": "rock",
                "components": [ { "type": "MapWorld3DComponent", "minLod": 1, "maxLod": 7, "lods": ["a", "a", "a", "a", "a", "a", "b"] } ],
                "children": [ { "name": "a" }, { "name": "b" } ] })"},
            {"Bundle_A/Prefabs/WorldMap/Terrain/tree.template", R"({ "name": "tree",
                "components": [ { "type": "MapWorld2DComponent", "maxLod": 5, "lodScales": [1, 1, 1, 1, 1, 0.5, 0.5] } ],
                "children": [ { "name": "a", "position": [1, 0, 0], "scale": [2, 2, 2] } ] })"},
            {"Bundle_A/Serialized/WorldMap/CameraConfig.asset",
             R"({ "type": "CameraConfigData", "config": { "MAP_NORMAL_SCALE": 45,
                "mapCameraInfo": [ { "z": 1 }, { "z": 2 }, { "z": 3 }, { "z": 4 }, { "z": 30 }, { "z": 60 } ] } })"}};
        for (const auto& [key, file] : blocks) sources[fmt::format("Bundle_A/Bytes/Map_{}.bytes", key)] = file;
        Pack(sources);
        scenery.LoadAssetIdMap();
    }

    // Moves the viewport and steps until the map, the block loading and the pending instances have
    // all come to rest. On a timeout the ASSERT leaves just this helper, and the test goes on to
    // its own checks.
    void Look(engine::RectInt cells, int lod = 5, float distance = 60) {
        const Vector2 corner = MapUtils::GlobalGridToMinimum(cells.x, cells.y).XY();
        map.UpdateViewport(cells, {corner.x, corner.y, 1.0f * cells.width, 1.0f * cells.height}, distance, lod);
        ASSERT_TRUE(StepUntil([&] {
            map.Update();
            return map.IsSettled() && !scenery.IsLoading() && instances.PendingCount() == 0;
        }));
    }

    // A map of 1200 by 1200 cells has 30 by 30 blocks of 40 cells. The key is 30 * (x / 40) + y /
    // 40, so the block right of 0 is 30 and the one above it is 1.
    std::vector<int> Keys() const {
        std::vector<int> keys;
        for (int key = 0; key < 900; ++key) {
            if (scenery.FindBlock(key)) keys.push_back(key);
        }
        return keys;
    }

    // The signature holds the id above a low byte with the type 3, so element 1 is looked up as
    // 259. The entity's first child is the instance made from the template.
    Transform* Shown(int id) const {
        const MapEntity* entity = map.GetEntity(3, id << 8 | 3);
        return entity ? entity->transform->Child(0) : nullptr;
    }

    MapWorldContent& scenery = MapWorldContent::instance();
    InstantiatedObjectManager& instances = InstantiatedObjectManager::instance();
};
using SceneryThreads = SceneryTest;

TEST_F(SceneryTest, KeepsTheBlocksOfTheViewportUpToLevel6) {
    PackBlocks({});
    // The cases build on each other: at level 7 the viewport moves to 500 but the blocks of the
    // case before stay. The later ones reach past the far corner, where key 899 is the last, and
    // past the near one, and the last has numbers whose sums would overflow an int.
    const std::tuple<engine::RectInt, int, std::vector<int>> cases[] = {
        {{0, 0, 100, 100}, 6, {0, 1, 2, 30, 31, 32, 60, 61, 62}},
        {{500, 500, 10, 10}, 7, {0, 1, 2, 30, 31, 32, 60, 61, 62}},
        {{3580, 3590, 40, 40}, 6, {899}},
        {{-50, -50, 60, 60}, 0, {0}},
        {{INT_MAX, INT_MIN, INT_MAX, INT_MIN}, 0, {}},
    };
    for (const auto& [viewport, lod, keys] : cases) {
        scenery.UpdateViewport(viewport, 0, lod);
        EXPECT_EQ(Keys(), keys);
    }
}

TEST_F(SceneryThreads, ShowsWhatTheFilesListInThePlayersBlock) {
    ClientConfig::mapBlockIndex = 4;
    MapUtils::userMapCityX = MapUtils::userMapCityY = 1200;
    PackBlocks({{0, FileOf({{RockAt(1, 10, 20)}, {GroveAt(30, 5.5f, 6.5f)}})}});
    Look({1200, 1200, 39, 39}, 4, 50);
    ASSERT_EQ(instances.HandedOutCount(), 3);
    // x changes its sign between file and world: 10 in the file is -10 here.
    EXPECT_EQ(Shown(1)->Position(), (Vector3{-10, 20, 1}));
    EXPECT_EQ(Shown(1)->LocalScale(), (Vector3{2, 2, 2}));
    EXPECT_EQ(Shown(32)->Position(), (Vector3{-5.75f, 6.5f, 0}));
    // The tree's scale goes from 1 at distance 30 to 0.5 at 60, so 45 gives 0.75 for a child whose
    // own scale is 2.
    EXPECT_EQ(Shown(32)->Child(0)->LocalScale().x, 2 * 0.75f);  // the distance counts as 45: half way to level 5
    EXPECT_FALSE(Shown(1)->Find("b")->sceneObject->ActiveSelf());

    // The function is asked with cells of the whole map. Both trees stand in cell (5, 6) of a
    // block that starts at 1200, so a node there removes the group and leaves the rock.
    scenery.BindNodeContainsFunc([](int x, int y) { return x == 1205 && y == 1206; });
    Look({1200, 1200, 39, 39}, 5);
    EXPECT_EQ(instances.HandedOutCount(), 1);
    EXPECT_TRUE(Shown(1)->Find("b")->sceneObject->ActiveSelf());
    // A static value outlasts the test, so it is put back for those that follow.
    ClientConfig::mapBlockIndex = 0;
}

TEST_F(SceneryThreads, AnObjectOfTwoBlocksGoesWithTheSecond) {
    // The rock lies across the border between blocks 0 and 30, so both files list it under the
    // same id, and it must count as one element.
    const std::string file = FileOf({{RockAt(1, 40, 20)}, {}});
    PackBlocks({{0, file}, {30, file}});
    Look({0, 0, 79, 39});
    // A weak reference would turn null if the object were destroyed, so the comparison below shows
    // that the same instance stayed when block 0 went.
    const Weak<Transform> rock = Shown(1);
    EXPECT_EQ(scenery.ElementCount(), 1);
    Look({40, 0, 39, 39});
    EXPECT_EQ(Shown(1), rock.Get());
    Look({80, 0, 39, 39});
    EXPECT_EQ(scenery.ElementCount(), 0);
    EXPECT_EQ(instances.HandedOutCount(), 0);
    EXPECT_FALSE(ResourceManager::Instance().Exists("Bytes/Map_30"));
}

TEST_F(SceneryThreads, ABadFileIsABlockWithoutSceneryAndTheWorkerLivesOn) {
    const std::string good = FileOf({{RockAt(1, 10, 20)}, {GroveAt(30, 5, 6)}});
    // Overwrites one of the counts in a good file: at 1 that of the elements, at 79 that of the
    // groups, at 124 that of a group's children. The offsets hold because this file has the same
    // make-up as the one in the layout test.
    const auto lying = [&](size_t offset, std::string_view count) {
        return std::string(good).replace(offset, 4, count);
    };
    PackBlocks({{0, good},  // 1 is missing
                {2, ""},
                {3, good.substr(0, good.size() - 1)},
                {4, lying(1, "\xFF\xFF\xFF\x7F")},
                {5, lying(79, "\xFF\xFF\xFF\xFF")},
                {6, lying(124, "\x01\x01\x01\x01")}});
    for (int key = 1; key <= 6; ++key) {
        Look({0, 0, 39, 39});
        // Coming back to the good block each time proves that the bad file before it didn't stop
        // the worker.
        EXPECT_EQ(instances.HandedOutCount(), 3);
        Look({0, 2000, -1, -99});  // nothing: the next block is this one, used again
        Look({0, 40 * key, 39, 39});
        EXPECT_EQ(scenery.FindBlock(key)->state(), BlockState::LoadDone);
        // File 3 lacks just its last byte, and the rock before that is complete. Even so nothing
        // of it may be shown: a file counts as a whole or not at all.
        EXPECT_EQ(scenery.ElementCount(), 0) << key;
    }
}

TEST_F(SceneryTest, ABlockWhoseDownloadFailedIsAskedForAgainAfterAWhile) {
    PackBlocks({});
    int asked = 0;
    auto result = GameUpdate::Result::Failed;
    ResourceFacade::MainProjectDownloadResCustomize = [&](auto, auto, auto done, Value) {
        // The exception comes before done is called. It has to be treated like a failed download,
        // which the third request below shows.
        if (++asked == 2) throw std::runtime_error("the script's fault");
        done(result, 0, {});
        return true;
    };
    const auto askedAfter = [&](float seconds) {
        StepSeconds(seconds);
        Look({0, 0, 1 + asked, 1});
        return asked;
    };
    EXPECT_EQ(askedAfter(0), 1);
    // The block isn't asked for again after 5 seconds but is after 11, so the pause lies in
    // between. Once a download has succeeded without bringing the file, a further 20 seconds bring
    // no new request.
    EXPECT_EQ(askedAfter(5), 1);
    EXPECT_EQ(askedAfter(6), 2);
    result = GameUpdate::Result::Succeed;
    EXPECT_EQ(askedAfter(11), 3);
    EXPECT_EQ(askedAfter(20), 3);  // the server has none
}

TEST_F(SceneryThreads, ABlockThatGoesWhileItLoadsLeavesNothing) {
    PackBlocks({{0, FileOf({{RockAt(1, 10, 20)}, {}})}});
    ResourceFacade::DownloadFinish finish;
    ResourceFacade::MainProjectDownloadResCustomize = [&](auto files, auto, auto done, Value user) {
        EXPECT_THAT(files, ElementsAre("Map_0.bytes"));
        EXPECT_EQ(user, Value("C_Map_Custom_Map_0.bytes"));
        finish = done;
        return true;
    };
    for (const BlockState reached : {BlockState::LoadingData, BlockState::LoadingElement}) {
        scenery.UpdateViewport({0, 0, 1, 1}, 0, 0);
        // This reference keeps the block alive after Clear, so that its way from NeedDestroy to
        // Destroyed can be watched.
        const Ref<MapWorldBlock> block = scenery.FindBlock(0);
        // Reporting twice must do no harm, and a failed download still lets the block go on to
        // load the file that is already packed.
        for (int calls = 0; calls < 2; ++calls) finish(GameUpdate::Result::Failed, 0, {});
        ASSERT_TRUE(StepUntil([&] { return block->state() == reached; }));
        scenery.Clear();
        EXPECT_EQ(block->state(), BlockState::NeedDestroy);
        ASSERT_TRUE(StepUntil([&] {
            MapScheduler::instance().Notify();  // not the map's Update: its own viewport would use the block again
            return block->state() == BlockState::Destroyed;
        }));
        EXPECT_EQ(scenery.ElementCount(), 0);
    }
}

TEST_F(SceneryTest, TheEditorGroupsTheSpritesOfACell) {
    PackBlocks({});
    std::vector<MapWorldElemData> placed;
    // The first and third place share cell (10, 5). The other two share (0, 3), since -0.5 is cut
    // towards zero. That makes two groups from four trees.
    for (const Vector2 place : {Vector2{10.7f, 5.2f}, {-0.5f, 3}, {10.1f, 5.9f}, {0.4f, 3.2f}}) {
        auto* tree = ResourceFacade::instance().LoadTemplate("WorldMap/Terrain/tree")->Get<MapWorldEntityComponent>();
        tree->transform->SetPosition({-place.x, place.y, 0});
        // The levels run from 0 to 3 in the order of placing, so the first group has 0 and 2 and
        // must take the higher.
        tree->maxLod = placed.size();
        placed.push_back(MapWorldTool::GenerateData(*tree, 1, 10 + placed.size()));
    }
    placed.push_back({1, {}, {3, 4, 5}, {}, {}, 0, 6, true});

    const fs::path before = fs::current_path();
    // The tool writes relative to the current directory, which belongs to the whole process, so it
    // is moved into the test's folder and back. The check between them is an EXPECT, which doesn't
    // return early.
    fs::current_path(dataFolder.Path());
    int groupId = 100;
    // Three entries are written: two groups and the one block. The group number is advanced past
    // the ids used, from 100 to 102.
    EXPECT_EQ(MapWorldTool::WriteMapToFile(placed, 7, groupId), 3);
    fs::current_path(before);
    EXPECT_EQ(groupId, 102);
    const std::string file = dataFolder.Read("Assets/BundleResources/Resources/Bytes/Map_7.bytes");
    const World2DElemData group = SceneryBlockData::Decode(engine::AsBytes(file)).groups.at(0);
    EXPECT_EQ(std::tuple(group.id, group.children.at(1).id, group.maxLodLevel), std::tuple(100, 12, 2));
    // These are the bounds of the first tree alone, not of both. Its sprite sits 1 to the side,
    // which with the mirrored x turns 10.7 into 9.7.
    EXPECT_EQ(group.bounds, engine::Bounds({9.7f, 5.2f, 0}, {2, 2, 2}));

    PackBlocks({{7, file}});
    const std::vector<MapWorldElemData> readBack = MapWorldTool::ReadMapFromFile(7);
    ASSERT_EQ(readBack.size(), 5u);
    // Blocks are read back before the groups, and each group's trees follow together, so index 2
    // is the tree that was placed third.
    EXPECT_EQ(readBack[0].pos, (Vector3{-3, 4, 5}));
    EXPECT_EQ(readBack[2].pos, (Vector3{-10.1f, 5.9f, 0}));
}

// ---- The sample's world

using WorldTest = CameraRig;
using WorldThreads = CameraRig;

TEST_F(WorldTest, EveryBlockOfTheMapHasTheSameBlockedCells) {
    MapWorldContent& scenery = MapWorldContent::instance();
    const Bytes cells = LoadResourceBytes("Bytes/map");
    // Cells are stored row by row, 1200 to a row. This takes the first one with the value 51, so
    // its left neighbour has another value.
    const auto index = static_cast<int>(std::ranges::find(cells, std::byte{51}) - cells.begin());
    const int x = index % 1200, y = index / 1200;
    EXPECT_TRUE(scenery.IsGridFree(x, y));

    const auto [path, type] = scenery.GetLoadResourceList().at(0);
    scenery.OnLoadResourcesComplete({ResourceManager::Instance().Load(path, type)});
    EXPECT_FALSE(scenery.IsGridFree(x, y) || scenery.IsGridFree(x + 1200, y + 2400));
    // Outside the map counts as free: x is -5 in one case, and 1,440,000 is one past the last of
    // 1200 * 1200 cells.
    EXPECT_TRUE(scenery.IsGridFree(x - 1, y) && scenery.IsGridFree(-5, y) && scenery.IsGridFreeByIndex(1'440'000));
}

TEST_F(WorldThreads, AfterAWildRideAndClearingAllIsBackInItsPool) {
    std::mt19937 random(1);
    const auto upTo = [&](int limit) { return static_cast<int>(random() % limit); };
    ResourceFacade::MainProjectDownloadResCustomize = [&](auto files, auto, auto done, Value) {
        const std::string name = files.at(0) + ".bytes";
        fs::create_directories(dataFolder.Path() / "Bundles");
        // Later rides ask for the same files again, and copying over an existing file would throw
        // without this option.
        fs::copy_file(support::ContentFolder() / "Downloads" / name, dataFolder.Path() / "Bundles" / name,
                      fs::copy_options::skip_existing);
        // Answers arrive up to 9 frames later, so blocks can leave the viewport, or the map be
        // cleared, before their download is done.
        engine::Timer::Schedule(upTo(10) / 60.0f, [done] { done(GameUpdate::Result::Succeed, 0, {}); });
        return true;
    };
    // Counts what was created, so that made - ParkedCount() is the number of entities in use, and
    // equality means that none is lost.
    struct CountingPool : MapEntityPool {
        Ref<MapEntity> Create() override { return ++made, MakeRef<MapWorldEntity>(); }
        int made = 0;
    };
    const auto pool = MakeRef<CountingPool>();
    const auto terrainPool = MakeRef<MapTerrainEntityPool>();
    MapWorldContent& scenery = MapWorldContent::instance();
    InstantiatedObjectManager& instances = InstantiatedObjectManager::instance();
    map.AddPool(MapObjectDisplayType::MOUNTAIN, *pool);
    map.AddPool(MapObjectDisplayType::TERRAIN, *terrainPool);
    MapContents::instance().AddContents(scenery);
    MapContents::instance().AddContents(MapTerrainVOContent::instance());
    scenery.LoadAssetIdMap();
    TerrainComponent::InitMaterials();
    StartCamera(30);

    const auto frame = [&] {
        manager.Update();
        const Vector3 at = manager.GetCameraPosition();
        const Vector2Int cell = MapUtils::WorldPosToGlobalGridPos(at.x, at.y);
        // Both rects are centred on the camera, one in cells and one in map units. The second
        // turns the sign of x, as the world runs the other way.
        map.UpdateViewport({cell.x - 15, cell.y - 20, 30, 40}, {-at.x - 15, at.y - 20, 30, 40},
                           manager.GetCurrentScale(), manager.GetCurrentLod());
        GameMain::Update();
        map.Update();
    };
    const auto shownAtHome = [&] {
        manager.MoveCameraToPositionWithScale({}, 30, 1);
        for (int i = 0; i < 3; ++i) frame(), Step();
        EXPECT_TRUE(StepUntil(
            [&] { return map.Update(), map.IsSettled() && !scenery.IsLoading() && instances.PendingCount() == 0; },
            1 / 60.0f));
        return pool->made - pool->ParkedCount();
    };

    // The first ride ends while the first templates load. The map opens again at once, while blocks are on their way
    // out.
    std::set<int> counts;
    for (const int frames : {0, 200, 200}) {
        tree.CreateRoot({-600, -600});
        MapTerrainVOContent::instance().Initialise(600, 600);
        MapCloudManager::instance().Initialize();
        EffectManager::instance().Initialize();
        if (frames > 0) counts.insert(shownAtHome());
        // With frames at 0 the loop runs until the first entity is made. The break skips the Step,
        // so the map is cleared within that same frame.
        for (int i = 0; i < frames || frames == 0; ++i, Step()) {
            if (frames > 0 && i % 8 == 0)
                manager.MoveCameraToPositionWithScale({upTo(200) - 100.0f, upTo(200) - 100.0f, 0},
                                                      2 + upTo(i % 3 ? 45 : 200), 0.3f);
            if (frames > 0 && i % 5 == 0) EffectManager::instance().Spawn("Effects/Map/effect_map_tap", {}, 1, upTo(3));
            frame();
            if (frames == 0 && pool->made > 0) break;
        }
        if (frames > 0) counts.insert(shownAtHome());
        // An effect and a cloud are started right before clearing, so that there is something
        // alive to be cleaned up.
        EffectManager::instance().Spawn("Effects/Map/effect_map_tap", {}, 1, 9);
        MapCloudManager::instance().CreateCloud(8, 200, {});
        map.Clear();
        MapCloudManager::instance().Dispose();
        EffectManager::instance().Clear();
        // No step lies between clearing and these checks: entities must be parked and instances
        // returned at once, also those still pending.
        EXPECT_EQ(pool->ParkedCount(), pool->made);
        EXPECT_EQ(instances.HandedOutCount() + instances.PendingCount(), 0);
    }
    // A set with a single number means that home showed the same count before and after both
    // rides. More than 30 rules out that it was simply empty.
    EXPECT_THAT(counts, ElementsAre(testing::Gt(30)));

    // Not the map's Update: after a late pass of the tree, its viewport would bring the scenery back.
    ASSERT_TRUE(StepUntil([] { return MapScheduler::instance().Notify(), MapScheduler::instance().Idle(); }));
    // Downloads still under way report within this second, and their late answers must bring
    // nothing back.
    StepSeconds(1);
    EXPECT_EQ(terrainPool->ParkedCount(), 1);
    EXPECT_EQ(instances.HandedOutCount() + scenery.ElementCount(), 0);
    EXPECT_THAT(engine::Draw::Frame(), testing::IsEmpty());
    EXPECT_THAT(log.Lines(), ElementsAre(testing::StartsWith("_minScale")));
}

}  // namespace
}  // namespace game
