#include "Houses.h"
#include "net/http/WWWRequest.h"

namespace game {
namespace {

using namespace testing;

class ResourceFacadeTest : public Houses {
protected:
    int HutReferences() { return Record("Hut.template").refCount; }

    void ReceiveList(std::string_view json) {
        WWWResponse response;
        response.www = MakeRef<WWWResponse::WWWTool>();
        response.www->bytes = engine::ToBytes(json);
        facade.InitResList(response);
    }
};

TEST_F(ResourceFacadeTest, AnInstanceKeepsItsReferenceUntilItGoesHoweverThatHappens) {
    const Weak<SceneObject> delayed = facade.LoadTemplate("Hut"), child = facade.LoadTemplate("Hut");
    const Weak copy = dynamic_cast<SceneObject*>(ResourceFacade::Instantiate(*delayed));
    SceneObject* parent = engine::World::Create();
    child->transform->SetParent(parent->transform, engine::Keep::LocalPose);
    EXPECT_EQ(HutReferences(), 3);

    ResourceFacade::Destroy(delayed, 2);
    engine::World::Destroy(parent);
    Step(1.5f);
    EXPECT_TRUE(IsWhole(delayed));
    EXPECT_EQ(HutReferences(), 2);
    Step(1);
    EXPECT_FALSE(delayed);

    EXPECT_TRUE(IsWhole(copy));
    facade.Unload(copy);
    facade.Unload(copy);
    Step();
    EXPECT_FALSE(copy || AnythingLoaded());
}

TEST_F(ResourceFacadeTest, AnAssetIsReleasedAsOftenAsItWasLoadedByAnyOfItsNames) {
    for (const auto& [name, other, type] : {std::tuple("Art/Grain", "By/Name/Grain", ResourceType::Texture),
                                            std::tuple("Prefabs/Hut", "Prefabs/Hut", ResourceType::Template)}) {
        const Weak asset = facade.LoadObject(name, type, "", true);
        EXPECT_EQ(facade.LoadObject(other, type, "", true), asset) << name;
        facade.Unload(asset);
        EXPECT_TRUE(asset) << name;
        facade.Unload(asset);
        EXPECT_FALSE(asset || AnythingLoaded()) << name;
    }
}

TEST_F(ResourceFacadeTest, AFailedLoadLeavesNothingAndDoesNotSpoilTheName) {
    EXPECT_FALSE(facade.LoadTextAsset("Art/Wood"));
    EXPECT_FALSE(facade.LoadComponent("Hut", "Camera"));
    EXPECT_FALSE(facade.LoadLightProbes("Art/Wood"));
    facade.LoadObjectAsync("Art/Wood", typeid(engine::Shader))->set_callback([](IAsyncResourceRequest&) {});
    FinishLoads();
    EXPECT_FALSE(AnythingLoaded());
    EXPECT_FALSE(manager.Load("Art/Wood", ResourceType::Texture)->IsLoaded());  // and is never given back
    EXPECT_TRUE(facade.LoadMaterial("Art/Wood"));
}

TEST_F(ResourceFacadeTest, InstantiateCopiesTheAssetOfARecordedObjectAndAnyOtherAsItIs) {
    engine::Material* wood = facade.LoadMaterial("Art/Wood");
    const Weak copy = dynamic_cast<engine::Material*>(ResourceFacade::Instantiate(*wood));
    EXPECT_NE(copy, wood);
    facade.Unload(wood);
    EXPECT_TRUE(copy->MainTexture());
    facade.Unload(copy);
    Step();
    EXPECT_FALSE(copy || AnythingLoaded());

    SceneObject* hut = facade.LoadTemplate("Hut");
    hut->name = "Renamed";
    EXPECT_EQ(ResourceFacade::Instantiate(*hut)->name, "Hut(Clone)");
    EXPECT_EQ(ResourceFacade::Instantiate(*engine::World::Create("Own"))->name, "Own(Clone)");

    engine::Mesh mesh;
    mesh.vertices = {{1, 2, 3}};
    EXPECT_EQ(dynamic_cast<engine::Mesh*>(ResourceFacade::Instantiate(mesh))->vertices, mesh.vertices);
    EXPECT_TRUE(
        dynamic_cast<engine::MeshRenderer*>(ResourceFacade::Instantiate(*facade.LoadComponent("Hut", "MeshRenderer"))));
}

TEST_F(ResourceFacadeTest, TheAutoUnloadListReleasesWhatIsStillOnIt) {
    const Weak<SceneObject> listed = facade.LoadTemplate("Hut"), struck = facade.LoadTemplate("Hut");
    for (SceneObject* hut : {listed, listed, struck}) ResourceFacade::AddAutoUnloadObject(hut);
    ResourceFacade::RemoveAutoUnloadObject(struck);
    ResourceFacade::ClearAutoUnloadObjects();
    Step();
    EXPECT_FALSE(listed);
    EXPECT_TRUE(IsWhole(struck));
}

TEST_F(ResourceFacadeTest, ARequestWaitsForItsCallbackAndThenNeedsNoHolder) {
    auto request = facade.LoadTemplateAsync("Hut");
    FinishLoads();
    EXPECT_EQ(HutReferences(), 0);

    SceneObject* hut = nullptr;
    request->set_callback([&](IAsyncResourceRequest& done) { hut = dynamic_cast<SceneObject*>(done.asset()); });
    request = nullptr;
    FinishLoads();
    ASSERT_TRUE(IsWhole(hut));
    EXPECT_FALSE(hut->IsTemplate());
    facade.Unload(hut);
    EXPECT_EQ(HutReferences(), 0);
}

TEST_F(ResourceFacadeTest, OnlyTheExactClassChoosesAKind) {
    std::vector<bool> found;
    for (const auto& request : {facade.LoadObjectAsync("Grain", typeid(engine::Texture), "Art/"),
                                facade.LoadObjectAsync("Grain", "Texture", "By/Name/", false),
                                facade.LoadObjectAsync("Grain", typeid(engine::Texture2D), "Subclass/")}) {
        request->set_callback([&](IAsyncResourceRequest& done) { found.push_back(done.asset()); });
        FinishLoads();
        EXPECT_FALSE(request->asset() || request->callback());
    }
    EXPECT_THAT(found, ElementsAre(true, true, false));
}

TEST_F(ResourceFacadeTest, ADisposedRequestStaysQueuedOnceAndGivesItsReferencesBackWhenItGoes) {
    auto request = facade.LoadTemplateAsync("Hut");
    for (const int references : {1, 2, 2}) {
        request->set_callback([](IAsyncResourceRequest&) { ADD_FAILURE(); });
        facade.Update();
        request->Dispose();
        FinishLoads();
        EXPECT_EQ(HutReferences(), references);
    }
    EXPECT_THAT(log.Lines(), ElementsAre("OnAsyncLoadComplete callback is null res 2:Prefabs/Hut"));
    request = nullptr;
    Step();
    EXPECT_FALSE(AnythingLoaded());
}

TEST_F(ResourceFacadeTest, AnImmediateLoadHandsOutTheTemplateItself) {
    SceneObject* hut = nullptr;
    facade.LoadResAsync<SceneObject>("Hut", false, [&](SceneObject* loaded) { hut = loaded; });
    facade.LoadResAsync<SceneObject>("Barn", true, [](SceneObject*) { ADD_FAILURE(); });
    FinishLoads();
    EXPECT_TRUE(hut && hut->IsTemplate());
    EXPECT_TRUE(facade.HasTemplate("Barn"));
}

TEST_F(ResourceFacadeTest, ABundleIsReadyOnceItsFileIsThereIntact) {
    ReceiveList(temporaryContent.Read("Config/Common/ResList.json"));
    const auto ready = [&](const char* name) {
        return facade.CheckResDownLoadReady(name, ResourceType::Template, (dataFolder / "Bundles").string());
    };
    EXPECT_TRUE(ready("Prefabs/Hut"));
    EXPECT_TRUE(ready("Prefabs/Unknown"));
    EXPECT_FALSE(ready("Prefabs/Tent"));

    const std::string file = temporaryContent.Read("Downloads/Tent.template.bytes");
    dataFolder.Write("Bundles/Tent.template.bytes", file.substr(0, file.size() / 2));
    EXPECT_FALSE(ready("Prefabs/Tent"));
    EXPECT_FALSE(facade.LoadTemplate("Tent"));
    dataFolder.Write("Bundles/Tent.template.bytes", file);
    EXPECT_TRUE(ready("Prefabs/Tent"));
    EXPECT_TRUE(IsWhole(facade.LoadTemplate("Tent")));
}

TEST_F(ResourceFacadeTest, AGroupOfTheDownloadedListHoldsOverThePackage) {
    ReceiveList(R"({"ListBundle_A": [{"Name": "Wood.mat.bytes", "Md5": "old", "Length": 1}], "other": 1,
                    "DicBundle_C": {"none": null, "g": [{"Name": "Wood.mat.bytes", "Md5": "new", "Length": 2}]}})");
    EXPECT_ANY_THROW(ReceiveList("{"));

    EXPECT_THAT(facade.GetUpdateInfoListByResFileName({"Hut.template", "Castle", "Tent.template"}),
                ElementsAre(GameUpdate::UpdateFileInfo("Wood.mat.bytes", "new", 2)));
    EXPECT_THAT(log.Lines(),
                ElementsAre("得不到BundleInfo: Castle", "得不到UpdateFileInfo: Tent.template   Tent.template.bytes"));
    EXPECT_FALSE(facade.CheckResDownLoadReady("Hut.template", dataFolder.Path().string()));
    EXPECT_FALSE(facade.LoadMaterial("Art/Wood"));  // looked for among the downloads
}

}  // namespace
}  // namespace game
