#include "engine/assets/Assets.h"
#include "engine/scene/World.h"
#include "resources/ResourceFacade.h"
#include "resources/caches/RefCacheFacade.h"
#include "support/ResourceTest.h"
#include "ui/widgets/ControlTest.h"
#include "ui/widgets/sprites/AtlasMeshes.h"
#include "ui/widgets/sprites/MultipleAtlasSpriteWrapper.h"
#include "ui/widgets/sprites/UIStarSprite.h"

namespace game {
namespace {

using engine::World;

class MultipleAtlasTest : public support::ResourceTest {
protected:
    MultipleAtlasTest() : ResourceTest(Content::Default) {
        AddUiTypes();
        auto& collector = UIAtlasSpriteInfoCollector::instace();
        collector.AddSpriteInfo("Icon01Atlas", {"item_food", "item_wood"});
        collector.AddSpriteInfo("SoldierAtlas", {"soldier_archer", "item_wood"});
        collector.AddSpriteInfo("AbsentAtlas", {"lost"});
    }
    static Ref<MultipleAtlasSpriteWrapper> Wrap(const std::vector<Value>& atlases = {}) {
        return MultipleAtlasSpriteWrapper::Make(World::Create()->Add<engine::SpriteWidget>(), atlases);
    }
    static void LetLivesRunOut() {
        for (int tick = 0; tick < 6; ++tick) RefCacheFacade::instance().Tick();
    }
    static bool IsCached(std::string_view atlas) {
        engine::EngineObject* cached = RefCacheFacade::instance().RetrieveCache(EngineObjectType::Other, atlas);
        if (cached) RefCacheFacade::instance().ReleaseCache(cached);
        return cached;
    }
};

TEST_F(MultipleAtlasTest, AnAtlasGoesSomeTimeAfterItsLastUser) {
    const auto first = Wrap();
    auto second = Wrap();
    for (const char* name : {"item_food", "item_wood", "soldier_archer", "item_food"}) {
        first->set_spriteName(name);
        EXPECT_TRUE(first->isValid()) << name;
    }
    second->set_spriteName("item_food");
    first->Dispose();
    first->Dispose();
    LetLivesRunOut();
    EXPECT_TRUE(IsCached("Icon01Atlas") && !IsCached("SoldierAtlas"));
    EXPECT_FALSE(first->sprite()->atlas);

    const Weak sprite = second->sprite();
    second = nullptr;
    LetLivesRunOut();
    EXPECT_TRUE(sprite->IsValid()) << "its wrapper was needed only to choose the picture";
    const Weak copy = World::Copy(*sprite->sceneObject)->Get<engine::SpriteWidget>();
    for (const auto& user : {sprite, copy}) {
        EXPECT_TRUE(user->IsValid());
        World::Destroy(user->sceneObject);
        StepFrames(2);
        LetLivesRunOut();
    }
    EXPECT_FALSE(IsCached("Icon01Atlas"));
    first->set_spriteName("item_food");
    EXPECT_TRUE(first->isValid()) << "it is loaded anew";
}

TEST_F(MultipleAtlasTest, OnlyItsOwnAtlasesAreSearched) {
    const auto soldiers =
        Wrap({7, MakeRef<engine::List>(std::vector<Value>{"Unknown", "SoldierAtlas"}), "AbsentAtlas"});
    soldiers->set_spriteName("");
    EXPECT_EQ(soldiers->spriteName(), "") << "it has that name already";
    soldiers->set_spriteName("item_food");
    EXPECT_EQ(soldiers->spriteName(), "ui_daoju_jianying");
    EXPECT_TRUE(soldiers->isValid());

    EXPECT_THROW(soldiers->set_spriteName("lost"), std::runtime_error);
    EXPECT_TRUE(soldiers->isValid());
    soldiers->set_spriteName(std::nullopt);
    EXPECT_FALSE(soldiers->isValid());
}

using AtlasSpritesTest = ControlTest;

TEST_F(AtlasSpritesTest, AStarIsAFanOfQuads) {
    Show(R"({"name": "s", "components": [{"type": "UIStarSprite", "atlas": "UI/Atlas/CommonAtlas", "sprite": "white",
                                          "NormalizedValue": [2, 1, 1, 1, 1, 0.5]}]})");
    auto& star = Part<UIStarSprite>("s");
    std::vector<engine::Vertex> drawn;
    star.afterFill = [&](engine::Widget&, engine::Geometry& geometry) { drawn = geometry.vertices; };
    for (const auto& [points, quads] : {std::pair(2, 0u), {7, 0u}, {6, 3u}, {5, 3u}, {3, 2u}}) {
        drawn.clear();
        star.PointsCount = points;
        Step();
        EXPECT_EQ(drawn.size(), 4 * quads) << points;
    }
    EXPECT_NEAR(drawn[1].position.y, 50, 0.001);
    EXPECT_GT(drawn[2].position.x, 40);
    EXPECT_EQ(drawn.back().position, drawn[1].position);
}

TEST_F(AtlasSpritesTest, ASpriteOnAMeshFadesInSteps) {
    Show(R"({"name": "s", "components": [{"type": "MeshHolder"}, {"type": "MeshRenderer"},
        {"type": "SingleUISpriteRenderer", "atlas": "UI/Atlas/CommonAtlas", "spriteName": "field"}]})");
    const Weak<engine::Mesh> mesh = Part<engine::MeshHolder>("s").mesh;
    EXPECT_EQ(mesh->vertices[0], Vector3(0.4f, -0.5f, 0));
    EXPECT_LT(mesh->uvs[0].x, mesh->uvs[3].x);
    for (const auto& [alpha, shown] : {std::pair(0.501f, 0.501f), {0.509f, 0.501f}, {-1.f, 0.501f}, {0.2f, 0.2f}}) {
        Part<SingleUISpriteRenderer>("s")._alpha = alpha;
        Step();
        EXPECT_EQ(mesh->colours.at(3).a, shown);
    }
    World::Destroy(&ObjectAt("s"));
    StepFrames(2);
    EXPECT_FALSE(mesh);
}

TEST_F(AtlasSpritesTest, AMeshShowsAPartOfItsMaterial) {
    Show(R"({"name": "s", "active": false, "components": [{"type": "MeshRenderer"}, {"type": "UIAtlasWithMeshRenderer",
        "meshRenderer": "s", "sprites": [{"name": "DE", "x": 50, "y": 10, "width": 25, "height": 20}]}]})");
    const auto texture = MakeRef<engine::Texture2D>(100, 100);
    const auto material = MakeRef<engine::Material>();
    material->SetMainTexture(texture.Get());
    auto& flag = Part<UIAtlasWithMeshRenderer>("s");
    flag.material = material.Get();
    flag.sceneObject->SetActive(true);
    Step();
    EXPECT_FALSE(flag.meshRenderer->Enabled());

    flag.set_spName("DE");
    engine::Properties properties;
    flag.meshRenderer->GetProperties(properties);
    EXPECT_EQ(properties.Get<Vector4>(engine::Shader::PropertyId("_MainTex_ST")), Vector4(0.25f, 0.2f, 0.5f, 0.7f));
    EXPECT_TRUE(flag.meshRenderer->Enabled());
}

}  // namespace
}  // namespace game
