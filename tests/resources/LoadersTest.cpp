#include "Houses.h"
#include "engine/assets/Bundle.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/templates/Template.h"
#include "resources/loaders/AssetLoadController.h"
#include "resources/loaders/LocalAsyncTemplate.h"
#include "resources/loaders/MeshResources.h"
#include "resources/loaders/MultipleLoads.h"
#include "resources/loaders/ZResourceManager.h"
#include "resources/loaders/ZResourceManagerEx.h"

namespace game {
namespace {

using namespace testing;
using engine::World;
using Loaders = Houses;

TEST_F(Loaders, AHolderImposesWhatWasSetAndTakesOverTheRest) {
    SceneObject *parent = World::Create(), *spinner = World::Create();
    LocalAsyncTemplate holder(parent->transform, "", false, false, false, spinner);
    EXPECT_FALSE(spinner->ActiveSelf());
    holder.set_scale({2, 2, 2});
    holder.set_visible(false);
    holder.set_path("Hut");
    EXPECT_TRUE(spinner->ActiveSelf());
    FinishLoads();

    const Weak<SceneObject> hut = holder.templateObject();
    ASSERT_TRUE(hut);
    EXPECT_EQ(hut->transform->Parent(), parent->transform);
    EXPECT_EQ(hut->transform->LocalScale(), Vector3(2, 2, 2));
    EXPECT_EQ(holder.position(), Vector3(1, 2, 3));
    EXPECT_FALSE(hut->ActiveSelf() || spinner->ActiveSelf());

    holder.Dispose();
    Step();
    EXPECT_FALSE(hut || holder.parent() || AnythingLoaded());
}

TEST_F(Loaders, AHolderShowsOnlyItsLastPathAndKeepsNothingOfTheOthers) {
    LocalAsyncTemplate holder;
    int loads = 0;
    holder.onLoadTemplateComplete.Add([&] { ++loads; }).Keep();
    holder.set_path("Hut");
    Step();
    holder.set_path("Barn");
    holder.set_path("Barn");
    FinishLoads();
    EXPECT_EQ(holder.templateObject()->name, "Barn(Clone)");
    EXPECT_EQ(loads, 1);

    holder.set_path("Castle");
    EXPECT_TRUE(holder.templateObject());
    FinishLoads();
    EXPECT_EQ(holder.path(), "");
    EXPECT_EQ(loads, 2);
    EXPECT_FALSE(holder.templateObject() || AnythingLoaded());
}

TEST_F(Loaders, AHolderThatGoesWhileItLoadsLeavesNothing) {
    auto holder = MakeRef<LocalAsyncTemplate>();
    holder->set_path("Hut");
    Step();
    holder = nullptr;
    FinishLoads();
    EXPECT_FALSE(World::Find("Hut(Clone)") || AnythingLoaded());
}

TEST_F(Loaders, AHolderThatEndsWithItsParentGivesItsTemplateBack) {
    struct Owner : Component {
        void OnDestroyed() override { holder->Dispose(); }
        Ref<LocalAsyncTemplate> holder;
    };
    SceneObject* parent = World::Create();
    parent->transform->SetPosition({10, 0, 0});
    const auto holder = parent->Add<Owner>()->holder = MakeRef<LocalAsyncTemplate>(parent->transform);
    holder->set_worldPosition({4, 0, 0});
    holder->set_path("Hut");
    FinishLoads();
    EXPECT_EQ(holder->templateObject()->transform->LocalPosition(), Vector3(-6, 0, 0));

    World::Destroy(parent);
    StepFrames(2);
    EXPECT_FALSE(AnythingLoaded());
}

TEST_F(Loaders, ArrivalsOfAnEarlierCallDoNotFinishTheNext) {
    using Resources = std::vector<Ref<Resource>>;
    Load("Barn"), Load("UI/Sign");
    const auto request = MakeRef<MultipleAsyncResLoadRequest>();
    request->LoadAsync({{"Prefabs/Barn"}}, [](const Resources&) { ADD_FAILURE(); });
    std::vector<bool> loaded;
    request->LoadAsync({{"Prefabs/UI/Sign"}, {"Prefabs/Hut"}}, [&](const Resources& all) {
        for (const auto& resource : all) loaded.push_back(resource->IsLoaded());
    });
    FinishLoads();
    EXPECT_THAT(loaded, ElementsAre(true, true));

    size_t count = 0;
    request->LoadAsync({{"Prefabs/UI/Sign"}, {"Prefabs/UI/Sign"}}, [&](const Resources& all) { count += all.size(); });
    EXPECT_EQ(count, 2u);
}

TEST_F(Loaders, TemplatesAreWarmedTogetherAndTheFirstFailureIsReportedOnce) {
    std::vector<std::string> errors;
    const auto note = [&](const std::string& error, const Value&) { errors.push_back(error); };
    const auto request = MakeRef<MultipleAsyncResourceLoadRequest>(true);
    request->LoadTemplatesAsync({"Castle"}, note);
    request->LoadTemplatesAsync({"Hut", "Barn"}, note);
    FinishLoads();
    request->LoadTemplatesAsync({"Hut", "Barn"}, note);
    EXPECT_THAT(errors, ElementsAre("", ""));

    request->LoadTemplatesAsync({"UI/Sign", "Castle", "Tower"}, note);
    FinishLoads();
    EXPECT_THAT(errors, ElementsAre("", "", "Load failed: Prefabs/Castle, True"));
}

TEST_F(Loaders, ObjectsAreLoadedInTurnWhetherOrNotTheyAreThere) {
    std::vector<std::string> ids;
    MakeRef<MultiLoadObjects>()->LoadObjectList(
        {"Art/Wood", "Gone"}, {typeid(engine::Material), typeid(engine::Shader)}, [&](const auto& all) { ids = all; });
    StepFrames(12);
    EXPECT_THAT(ids, ElementsAre("Art/Wood", "Gone"));
}

TEST_F(Loaders, TheDirectLoaderNumbersItsRoutinesAndAStoppedOneIsSilent) {
    using Pylon::CM::AssetLoadController;
    World::Create()->Add<AssetLoadController>();
    AssetLoadController& loader = *AssetLoadController::Instance();
    std::vector<std::string> heard;
    const auto note = [&](const std::string&, engine::EngineObject* result) {
        heard.push_back(result ? result->name : "null");
    };
    const std::string file = temporaryContent / "Bundles/Sign.template.bytes";

    EXPECT_EQ(loader.LoadAssetBundleAsync(file), 1);
    EXPECT_EQ(loader.PreLoadAssetBundleAsync(file, note), 2);
    EXPECT_EQ(loader.LoadResourceAsync("anything"), 3);
    loader.StopRoutineByIndex(2);
    loader.OnABCallBackAction(note), loader.OnResCallBackAction(note), loader.OnABAssetCallBackAction(note);
    Step();
    loader.LoadAssetAsync(loader.LoadAssetBundleSync(file), "Sign", "path");
    loader.LoadAssetAsync(nullptr, "Sign", "path");
    Step();
    loader.LoadAssetBundleAsyncWithCallBack(file, note);
    loader.Clear();
    FinishLoads();
    EXPECT_THAT(heard, ElementsAre("Sign.template.bytes", "null", "Sign"));

    int width = 0;
    loader.ReadPersistentDataPathTexture(dataFolder.Write("face.png", support::Png(5, 1)),
                                         [&](const std::string&, engine::Texture2D* face) { width = face->Width(); });
    EXPECT_TRUE(StepUntil([&] { return width == 5; }));
}

TEST_F(Loaders, ThePuzzleGetsPackagedAssetsOrCopiesOfThem) {
    temporaryContent.Write("Match3/Gem.template", R"({"name": "Gem"})");
    ZResourceManager& puzzle = ZResourceManager::Instance();
    EXPECT_TRUE(puzzle.CreateSync<SceneObject>("Match3/Gem", false)->IsTemplate());
    EXPECT_EQ(puzzle.CreateSync<SceneObject>("Match3/Gem", true)->name, "Gem(Clone)");
    for (const char* path : {"", "Match3/Gone", "../Gem"}) EXPECT_FALSE(puzzle.CreateSync<SceneObject>(path, true));
}

TEST_F(Loaders, OnlyTexturesDecodedFromRawBytesAreReleased) {
    temporaryContent.Write("raw.bytes", support::Png(4, 2));
    temporaryContent.Write("stored.png", support::Png(4, 2));
    temporaryContent.Write("text.bytes", "no picture");
    ZResourceManagerEx& pictures = ZResourceManagerEx::Instance();
    EXPECT_FALSE(pictures.LoadImageOrRaw("text"));
    EXPECT_FALSE(engine::Assets::FindLoaded(engine::IsA<engine::Texture>));

    auto* renderer = World::Create()->Add<engine::SpriteRenderer>();
    for (const auto& [path, stays] : {std::pair("raw", false), std::pair("stored", true)}) {
        renderer->SetSprite(pictures.LoadImageOrRaw(path, {0, 0, 0, 1}));
        EXPECT_EQ(renderer->GetSprite()->rect.Size(), Vector2(4, 2));
        EXPECT_EQ(renderer->GetSprite()->border.w, 1);
        const auto texture = renderer->GetSprite()->texture;
        pictures.DestroyRawSpriteTexture(renderer);
        Step();
        EXPECT_EQ(texture != nullptr, stays) << path;
        EXPECT_FALSE(engine::Assets::FindLoaded(engine::IsA<engine::Sprite>)) << path;
    }
}

TEST_F(Loaders, TheCollectorListsWhatIsSharedOnceAndPutsItBack) {
    SceneObject* hut = facade.LoadTemplate("Hut");
    SceneObject* barn = facade.LoadTemplate("Barn");
    barn->transform->SetParent(hut->transform, engine::Keep::LocalPose);
    auto* collector = hut->Add<MeshRendererResourceCollector>();
    collector->CollectResource();
    EXPECT_THAT(collector->materialIndexArr, ElementsAre(0, 0));
    EXPECT_FALSE(IsWhole(barn));
    Step();
    EXPECT_TRUE(IsWhole(barn));
}

TEST_F(Loaders, ThePackLoaderPassesOverAMissingPackAndWhatItLoadsStays) {
    Pack({{"Bundle_A/Packs/Plain.asset", R"({"type": "MeshResourcePack", "mat": "Packs/Paint"})"},
          {"Bundle_A/Packs/Paint.mat", "{}"}});
    const SceneObject* wall =
        World::Copy(*engine::MakeTemplate(R"({"name": "Wall", "components": [{"type": "MeshRenderer"},
        {"type": "MeshResourcePackLoader", "packGroups": [{"resPackPath": "Packs/Gone", "renderers": [""]},
                                                          {"resPackPath": "Packs/Plain", "renderers": [""]}]}]})"));
    Step();
    EXPECT_FALSE(wall->Get<MeshResourcePackLoader>()->Enabled());
    World::Destroy(wall->Get<MeshResourcePackLoader>());
    StepFrames(3);
    EXPECT_EQ(Weak(wall->Get<engine::MeshRenderer>()->SharedMaterial())->name, "Paint");
}

}  // namespace
}  // namespace game
