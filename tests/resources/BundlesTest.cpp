#include "Houses.h"
#include "config/files/ConfigFormatter.h"
#include "engine/assets/Bundle.h"
#include "resources/bundles/AssetList.h"
#include "resources/bundles/BundleShaderCollection.h"

namespace game {
namespace {

using namespace testing;

class Bundles : public Houses {
protected:
    // Nodes named by their positions.
    void List(const std::vector<std::vector<int>>& needs) {
        AssetConfig config;
        for (const auto& positions : needs) {
            AssetNode& node = config.assetList.nodes.emplace_back();
            node.id = "some/folder/" + std::to_string(config.assetList.nodes.size() - 1);
            node.dependIndexes = positions;
        }
        bundles.InitAssetConfig(config);
    }
};

TEST_F(Bundles, DependenciesAreExpandedDepthFirstAndRepeatsCountRepeatedly) {
    List({{1, 2, 9, -1}, {3}, {3}, {}});
    EXPECT_THAT(Record("0").dependence(), ElementsAre("1", "3", "2", "3"));
    bundles.Reference("0");
    EXPECT_EQ(Record("3").refCount, 2);
    bundles.Unreference("0");
    EXPECT_EQ(Record("3").refCount, 0);
}

TEST_F(Bundles, ANewListKeepsTheCountsOfWhatIsHeldRight) {
    const auto counts = [&] { return std::vector{Record("0").refCount, Record("1").refCount, Record("2").refCount}; };
    bundles.Reference("0");  // a failed load keeps its reference
    List({{1}, {}, {}});
    bundles.Reference("0");
    EXPECT_THAT(counts(), ElementsAre(2, 2, 0));

    List({{2}, {}, {}});
    EXPECT_THAT(counts(), ElementsAre(2, 2, 2)) << "what is loaded still uses its old dependency";
    for (int i = 0; i < 2; ++i) bundles.Unreference("0");
    EXPECT_THAT(counts(), ElementsAre(0, 0, 0));
    bundles.Reference("0");
    EXPECT_THAT(counts(), ElementsAre(1, 0, 1));
}

TEST_F(Bundles, ACircleOrALongChainInTheListDoesNoHarm) {
    std::vector<std::vector<int>> needs = {{1}, {0, 1}};
    for (int i = 2; i < 100; ++i) needs.push_back({i - 1});
    List(needs);
    EXPECT_THAT(Record("0").dependence(), ElementsAre("1"));
    EXPECT_EQ(Record("99").dependencies.size(), 99u);
}

TEST_F(Bundles, AListMayUseShortNamesButNotLeadOutOfTheBundleFolder) {
    temporaryContent.Write("Sign.template.bytes", temporaryContent.Read("Bundles/Sign.template.bytes"));
    bundles.InitAssetConfig(AssetConfig::Decode(ConfigFormatter::SerializeAssetsList(R"({"assetList": {"nodes": [
        {"id": "Good", "_a": "x/Sign.template.bytes", "_e": null, "extractFromPackage": true},
        {"id": "Evil", "_a": "..\\Sign.template.bytes", "extractFromPackage": true}]}})")));
    EXPECT_TRUE(bundles.Load("Good"));
    EXPECT_FALSE(bundles.Load("Evil"));
    const auto request = bundles.LoadAsync("Evil");
    Step();
    EXPECT_TRUE(request->isDone);
    EXPECT_EQ(Record("Evil").loadState, AssetBundleLoadState::LoadError);
}

TEST_F(Bundles, AskersOfOneFrameShareARequestThatEndsAlsoWithoutARecord) {
    EXPECT_EQ(bundles.LoadAsync("Hut.template"), bundles.LoadAsync("Hut.template"));
    EXPECT_TRUE(bundles.IsLoading("Barn.template"));  // its dependencies are

    const auto unknown = bundles.LoadAsync("Castle");
    Step();
    EXPECT_TRUE(unknown->isDone);
    EXPECT_THAT(log.Lines(), ElementsAre("Load AssetBundle AssetBundleInfo Not Found res:Castle"));
}

TEST_F(Bundles, WhatIsReleasedWhileItLoadsGoesOnceThatHasEnded) {
    bundles.Reference("Hut.template");
    bundles.LoadAsync("Hut.template");
    bundles.Unreference("Hut.template");
    manager.Unload(*Load("UI/Sign"));  // frees what it can
    FinishLoads();
    EXPECT_FALSE(AnythingLoaded());
}

TEST_F(Bundles, ClosingOneKeepsItsAssetAndLetsItLoadAgain) {
    engine::EngineObject* hut = bundles.Load("Hut.template");
    bundles.UnloadAssetBundle("Hut.template");
    EXPECT_TRUE(Record("Wood.mat").IsNotLoaded());
    const auto again = LoadAsync("Hut");
    FinishLoads();
    EXPECT_EQ(again->Asset, hut);
    EXPECT_TRUE(IsWhole(hut));
}

TEST_F(Bundles, TheShaderBundleIsWarmedUpInsteadOfLoaded) {
    Pack({{"Bundle_A/AllShaders.shader/a.shader", R"({"name": "Lit"})"},
          {"Bundle_A/AllShaders.shader/b.shader", R"({"name": "Flat"})"},
          {"Bundle_A/AllShaders.shader/v.asset", R"({"type": "ShaderVariants"})"}});
    EXPECT_FALSE(manager.Load("AllShaders", ResourceType::Shader)->IsLoaded());
    EXPECT_THAT(BundleShaderCollection::shaderMap.KeyList(), ElementsAre("Lit", "Flat"));
    EXPECT_TRUE(Record("AllShaders.shader").bundle->Get<engine::ShaderVariants>("v")->warmedUp);
    const SceneObject* triangle = engine::World::Roots().back()->sceneObject;
    EXPECT_EQ(triangle->name, "WarmShader");
    EXPECT_FALSE(triangle->ActiveSelf());
}

TEST_F(Bundles, ThePackerRefusesTwoAssetsWithOneId) {
    EXPECT_THROW(Pack({{"Bundle_A/a/Note.txt", "1"}, {"Bundle_C/g/b/Note.json", "2"}}), std::invalid_argument);
}

TEST_F(Bundles, ThePackerRefusesAFolderWithoutSources) {
    EXPECT_THROW(Pack({{"a/Note.txt", "1"}}), std::invalid_argument);
}

struct DefaultBundles : support::ResourceTest {
    DefaultBundles() : ResourceTest(Content::Default) {}
};

TEST_F(DefaultBundles, LoadWithTheirDependenciesAndAreInThePackagedList) {
    ResourceFacade& facade = ResourceFacade::instance();
    const SceneObject* pavement = facade.LoadTemplate("City/Pavement");
    ASSERT_TRUE(pavement);
    EXPECT_EQ(pavement->Get<engine::MeshRenderer>()->SharedMaterial()->shader->name, "Plain");

    facade.InitResListLocal();
    EXPECT_EQ(facade.GetResPathfromResList("Pavement", ".template"), "Bundle_A");
    EXPECT_EQ(facade.GetResPathfromResList("Stage", ".template"), "Bundle_C/Festival");
    EXPECT_EQ(facade.GetResPathfromResList("Stage", ".mat"), "");
}

}  // namespace
}  // namespace game
