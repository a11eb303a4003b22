#include "engine/core/types/Shape.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "map/MapFixture.h"
#include "map/framework/core/MapRoot.h"
#include "map/framework/pools/MapModelPool.h"
#include "map/framework/pools/MapSpriteManager.h"
#include "map/framework/pools/SingleSpriteRenderer.h"
#include "resources/ResourceFacade.h"
#include "support/Pictures.h"

namespace game {
namespace {

using engine::World;
using testing::ElementsAre;

class SpritesTest : public MapFixture {
protected:
    SpritesTest() {
        Pack({{"Bundle_A/Art/Items.png", support::Png(8, 4)},
              {"Bundle_A/Art/Sheet.spriteatlas", R"({"texture": "Art/Items", "pixelsPerUnit": 2, "entries": [
                   {"name": "farm", "width": 4, "height": 4}, {"name": "mine", "x": 4, "width": 4, "height": 2}]})"},
              {"Bundle_A/Art/Dull.mat", "{}"},
              {"Bundle_A/Art/Bright.mat", "{}"},
              {"Bundle_A/Prefabs/WorldMap/UniversalBuildingItemInfoPack.template", R"({"name": "Pack", "components": [
                   {"type": "AdvancedEngineSpritePack", "groups": [
                       {"mat": "Art/Dull", "sprites": [{"path": "Farm", "sprite": "Art/Sheet#farm", "pos": [1, 0, 0]},
                                                       {"path": "Mine", "sprite": "Art/Sheet#farm"}]},
                       {"sprites": [{"path": "Bare", "sprite": "Art/Sheet#farm"}]},
                       {"mat": "Art/Bright", "sprites": [{"path": "Mine", "sprite": "Art/Sheet#mine"}]}]},
                   {"type": "EngineSpritePack", "groups": [{"mat": "Art/Dull", "sprites": ["Art/Sheet#mine"]}]}]})"}});
    }

    static SceneObject& LoadPack() {
        return *ResourceFacade::instance().LoadTemplateWithoutInstantiate("WorldMap/UniversalBuildingItemInfoPack");
    }
};

TEST_F(SpritesTest, TheLaterRecordWinsAndAGroupNeedsAMaterial) {
    auto& pack = *LoadPack().Get<AdvancedEngineSpritePack>();
    EXPECT_EQ(pack.GetSprite("Mine")->sprite->name, "mine");
    EXPECT_EQ(pack.GetSpriteMat("Mine")->name, "Bright");
    EXPECT_FALSE(pack.HasSprite("Bare"));

    auto& plain = *pack.sceneObject->Get<EngineSpritePack>();
    EXPECT_EQ(plain.GetSpriteMat("mine")->name, "Dull");
    EXPECT_FALSE(plain.GetSprite("farm"));
}

TEST_F(SpritesTest, EveryWaitingRequestForASpriteThatExistsIsAnswered) {
    const std::string pack = "Prefabs/WorldMap/UniversalBuildingItemInfoPack";
    MapSpriteManager& sprites = MapSpriteManager::instance();
    std::vector<std::string> answers;
    const auto note = [&](SingleSpriteInfo& info) { answers.push_back(info.path); };
    for (const char* path : {"Farm", "Absent", "Mine"}) sprites.Load(pack, path, note);
    sprites.Request(pack, "Farm", note).End();
    const Value scripted = engine::ToValue(MapSpriteManager::Callback(note));  // as a script's, it has an identity
    for (const char* path : {"Farm", "Mine"})
        sprites.Load(pack, path, engine::FromValue<MapSpriteManager::Callback>(scripted));
    sprites.Unload(pack, engine::FromValue<MapSpriteManager::Callback>(scripted));
    sprites.Load("NoPack", "Farm", note);
    FinishLoads();
    FinishLoads();
    sprites.Load(pack, "Farm", note);
    EXPECT_THAT(answers, ElementsAre("Farm", "Mine", "Mine", "Farm"));
}

TEST_F(SpritesTest, AModelIsReusedAndGoesToOneOwnerOnly) {
    World::Create("Map")->Add<MapRoot>();
    const auto pool = MapModelPool::Make(LoadPack().Get<AdvancedEngineSpritePack>());
    EXPECT_FALSE(pool->GetTemplateFromPool("Absent", 8));
    const auto farm = pool->GetTemplateFromPool("Farm", 8), mine = pool->GetTemplateFromPool("Mine", 8);
    EXPECT_EQ(World::Find("Map/MapModelPoolRoot/MapModelTemplate/model"), farm->renderer->sceneObject);
    EXPECT_EQ(farm->modelTrans->LocalPosition(), (Vector3{1, 0, 0}));

    farm->containerTrans->SetPosition({5, 5, 0});
    pool->RecycleTemplate(farm.Get());
    pool->RecycleTemplate(farm.Get());
    MapModelPool::Make(nullptr)->RecycleTemplate(mine.Get());
    EXPECT_EQ(std::tuple(mine->id, farm->id, pool->liveCount()), std::tuple(0, 1, 1));
    EXPECT_FALSE(farm->renderer->GetSprite());

    EXPECT_EQ(pool->GetTemplateFromPool("Mine", 9), farm);
    EXPECT_EQ(farm->modelTrans->Position(), Vector3());
    EXPECT_EQ(farm->renderer->SharedMaterial()->name, "Bright");
    EXPECT_FALSE(farm->container->ActiveSelf());

    pool->RecycleTemplate(mine.Get());
    World::DestroyNow(mine->container);
    SceneObject* parent = World::Create();
    EXPECT_EQ(pool->GetTemplateFromPool("Farm", 8, parent->transform)->container, parent);
}

TEST_F(SpritesTest, RenderersOfOneSpriteShareItsMeshAndAddItsPoseToTheirOwn) {
    const Ref<SceneObject> source = engine::MakeTemplate(R"({"name": "Farm", "position": [0, 3, 0], "scale": [2, 2, 2],
        "components": [{"type": "MeshHolder"}, {"type": "MeshRenderer"},
                       {"type": "SingleSpriteRenderer", "spriteName": "Farm"}]})");
    const SceneObject *first = World::Copy(*source), *second = World::Copy(*source);
    Step();
    EXPECT_EQ(second->transform->LocalPosition(), (Vector3{2, 3, 0}));
    EXPECT_EQ(first->Get<engine::MeshHolder>()->mesh->bounds.Size(), (Vector3{2, 2, 0}));
    EXPECT_EQ(first->Get<engine::MeshHolder>()->mesh.Get(), second->Get<engine::MeshHolder>()->mesh.Get());
    EXPECT_EQ(first->Get<engine::MeshRenderer>()->SharedMaterial()->name, "Dull");

    first->Get<SingleSpriteRenderer>()->Dispose();
    EXPECT_FALSE(first->Get<engine::MeshHolder>()->mesh);
    EXPECT_TRUE(second->Get<engine::MeshHolder>()->mesh);
}

}  // namespace
}  // namespace game
