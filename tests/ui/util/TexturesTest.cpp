#include "engine/assets/Assets.h"
#include "engine/scene/World.h"
#include "loopback/HttpServer.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"
#include "support/Pictures.h"
#include "support/UiTest.h"
#include "ui/util/UIUtil.h"
#include "ui/views/skins/IconSkins.h"

namespace game {
namespace {

using engine::TextureWidget;
using engine::World;
using testing::ElementsAre;

constexpr const char *queenPath = "UITexture/Head/head_queen", *knightPath = "UITexture/Head/head_knight";
constexpr const char* elfPath = "Serialized/Hero/hero_elf";

class TexturesTest : public support::UiTest {
protected:
    TexturesTest() {
        Show(R"({"name": "a", "components": [{"type": "TextureWidget"}]}, {"name": "wheel"},
                {"name": "b", "components": [{"type": "TextureWidget"}]}, {"name": "label", "components": [{"type": "Label"}]},
                {"name": "c", "components": [{"type": "TextureWidget"}]})");
    }

    void Count(AsyncTexture& loader) {
        loader.onLoadTextureComplete.Add([this] { heard += "complete "; }).Keep();
        loader.onLoadTextureFailed.Add([this] { heard += "failed "; }).Keep();
    }

    bool IsHeld(std::string_view resource) {
        StepSeconds(1);
        return ResourceManager::Instance().Exists(resource);
    }

    TextureWidget* At(std::string_view path) const { return &Part<TextureWidget>(path); }
    std::string Shows(std::string_view path) const { return At(path)->texture ? At(path)->texture->name : ""; }

    std::vector<std::string> Asked() const {
        std::vector<std::string> targets;
        for (const auto& request : server.Requests()) targets.push_back(request.target);
        return targets;
    }

    std::string heard;
    std::atomic<bool> broken = true;
    loopback::HttpServer server{[this](const loopback::HttpRequest& request) -> loopback::HttpReply {
        if (request.target == "/text" && broken) return {.body = "<html>"};
        return {.body = support::Png(4, 4), .held = request.target == "/slow"};
    }};
};

TEST_F(TexturesTest, APathReplacesThePictureAndReleasesTheOneBefore) {
    const auto loader = AsyncTexture::Make(At("a"), {}, true, &ObjectAt("wheel"), true);
    Count(*loader);
    At("a")->uvRect = {1, 0, -1, 1};  // mirrored
    loader->set_path(queenPath);
    loader->set_path(queenPath);
    EXPECT_TRUE(loader->indicator->ActiveSelf());
    FinishLoads();
    EXPECT_EQ(std::tuple(Shows("a"), At("a")->width, At("a")->IsDisabled()), std::tuple("head_queen", 128, true));
    EXPECT_FALSE(loader->indicator->ActiveSelf());

    loader->set_path(knightPath);
    Step();
    loader->set_path("UITexture/Head/nobody");
    EXPECT_FALSE(IsHeld(queenPath) || IsHeld(knightPath));
    EXPECT_EQ(std::tuple(heard, Shows("a"), loader->path()), std::tuple("complete failed ", "", ""));
}

TEST_F(TexturesTest, APictureGoesWithTheLastWidgetThatShowsIt) {
    auto a = AsyncTexture::Make(At("a"));
    const auto b = AsyncTexture::Make(At("b"));
    for (const auto& loader : {a, b}) loader->set_path(queenPath);
    FinishLoads();
    for (const char* path : {knightPath, queenPath}) a->set_path(path);  // back again before the other has come
    EXPECT_TRUE(IsHeld(queenPath) && Shows("a") == "head_queen");
    a = AsyncTexture::Make(At("a"));  // finds the picture of the one before
    for (const char* path : {knightPath, ""}) {
        a->set_path(path);
        EXPECT_TRUE(IsHeld(queenPath) && Shows("b") == "head_queen") << path;
    }
    b->Dispose();
    EXPECT_FALSE(IsHeld(queenPath) || IsHeld(knightPath));

    auto web = WebTexture::Make(At("a"));
    const auto other = WebTexture::Make(At("b"));
    for (const auto& loader : {web, other}) loader->SetTexture("Head", "head_queen", false);
    web = WebTexture::Make(At("a"));
    web->Reset();
    EXPECT_TRUE(IsHeld(queenPath) && Shows("b") == "head_queen");
}

TEST_F(TexturesTest, OnlyWhatALoaderHasPutOnAWidgetGoesWithIt) {
    constexpr const char* leaderPath = "Serialized/LeaderHead/leader_queen";
    for (const char* place : {"a", "b"}) {
        UIUtil::LoadTexture(At(place), "Head", "head_queen");
        UIUtil::LoadETC1Info(At(place), "LeaderHead", "leader_queen");  // refused beside a plain texture
    }
    auto web = WebTexture::Make(At("a"));
    web->SetTexture("LeaderHead", "leader_queen", true);
    const auto neighbour = WebTexture::Make(At("c"));
    neighbour->SetTexture("LeaderHead", "leader_queen", true);
    web = WebTexture::Make(At("a"));
    web->SetTexture("Head", "head_knight", false);
    EXPECT_TRUE(IsHeld(queenPath) && Shows("b") == "head_queen");
    EXPECT_TRUE(IsHeld(leaderPath) && At("c")->splitAlpha && Shows("a") == "head_knight" && !At("a")->splitAlpha);

    UIUtil::UnloadTexture(At("a"));
    EXPECT_FALSE(IsHeld(knightPath));
    World::Destroy(&ObjectAt("b"));
    EXPECT_FALSE(IsHeld(queenPath));

    const Weak scripts = ResourceFacade::Instance().LoadTexture2D(knightPath);
    At("a")->texture = scripts.Get();
    UIUtil::LoadTexture(At("a"), "Head", "head_queen");
    EXPECT_TRUE(IsHeld(knightPath)) << "who has loaded it gives it back";
    ResourceFacade::Destroy(scripts);
    EXPECT_TRUE(IsHeld(queenPath) && !IsHeld(knightPath));
}

TEST_F(TexturesTest, TheFallbackIsTriedOnceForEachPath) {
    const auto good = AsyncEtc1Texture::Make(At("a"), elfPath),
               bad = AsyncEtc1Texture::Make(At("b"), "Serialized/none");
    Count(*bad);
    for (const auto& loader : {good, bad}) loader->set_path("Serialized/missing");
    StepSeconds(1);
    EXPECT_EQ(At("a")->MainTexture()->name, "picture_elf");
    EXPECT_EQ(heard, "failed failed ");
    bad->set_path("Serialized/missing");
    StepSeconds(1);
    EXPECT_EQ(heard, "failed failed failed failed ");
}

TEST_F(TexturesTest, WhatArrivesForNobodyIsReleased) {
    for (int frames = 0; frames < 6; ++frames) {
        for (const bool disposed : {true, false}) {
            const Weak view = ComHeroSkin::Make(ShowTemplate("UI/Skins/ComHero"));
            view->SetHead(elfPath);
            StepFrames(frames);
            if (disposed) view->Dispose();
            World::Destroy(&ObjectAt("it"));
            EXPECT_FALSE(IsHeld(elfPath)) << frames << disposed;
            EXPECT_FALSE(view);
        }
    }

    Show(R"({"name": "a", "components": [{"type": "TextureWidget"}]})");
    const auto loader = AsyncTexture::Make(At("a"));
    Count(*loader);
    loader->set_path(queenPath);
    loader->Dispose();
    EXPECT_EQ(loader->path(), "");
    EXPECT_FALSE(IsHeld(queenPath));
    EXPECT_EQ(std::pair(heard, Shows("a")), (std::pair<std::string, std::string>("failed ", "")));
}

TEST_F(TexturesTest, DownloadsAreSharedAndRunOneAfterTheOther) {
    const auto a = WebTexture::Make(At("a"), &Part<engine::Label>("label"));
    const auto b = WebTexture::Make(At("b")), c = WebTexture::Make(At("c"));
    a->SetTexture(server.Url("/slow"), "Head", "head_queen", false);
    b->SetTexture(server.Url("/next"));
    c->SetTexture(server.Url("/slow"));
    ASSERT_TRUE(StepUntil([&] { return !Asked().empty(); }));
    StepFrames(20);
    EXPECT_THAT(Asked(), ElementsAre("/slow"));

    ASSERT_TRUE(StepUntil([&] { return !Shows("b").empty(); })) << "the next waits only some seconds";
    EXPECT_THAT(Asked(), ElementsAre("/slow", "/next"));
    EXPECT_TRUE(Shows("a") == "head_queen" && ObjectAt("label").ActiveSelf());
    server.Release();
    ASSERT_TRUE(StepUntil([&] { return !Shows("c").empty(); }));
    EXPECT_FALSE(IsHeld(queenPath) || ObjectAt("label").ActiveSelf());
    b->SetTexture(server.Url("/slow"));
    const Weak shared = At("a")->texture;
    for (const auto& user : {a, b, c}) {
        EXPECT_TRUE(shared && At("c")->texture == shared);
        user->Dispose();
    }
    EXPECT_FALSE(shared);
}

TEST_F(TexturesTest, AViewThatGoesGivesUpItsDownloadAndTheNextStarts) {
    const Weak other = At("a");
    const auto waiting = WebTexture::Make(other);
    ComPlayerHeadSkin::Make(ShowTemplate("UI/Skins/ComPlayerHead"))->SetHead(server.Url("/slow"), "Head", false);
    waiting->SetTexture(server.Url("/next"));
    ASSERT_TRUE(StepUntil([&] { return !Asked().empty(); }));
    World::Destroy(&ObjectAt("it"));
    EXPECT_TRUE(StepUntil([&] { return other->texture != nullptr; }));
}

TEST_F(TexturesTest, AFailureKeepsTheDefaultAndIsTriedAgainForTheNextWhoAsks) {
    const auto a = WebTexture::Make(At("a")), b = WebTexture::Make(At("b"));
    a->SetTexture(server.Url("/text"), "Head", "head_queen", false);
    b->SetTexture(server.Url("/next"));
    ASSERT_TRUE(StepUntil([&] { return !Shows("b").empty(); }));
    EXPECT_EQ(Shows("a"), "head_queen");

    broken = false;
    b->SetTexture(server.Url("/text"));
    ASSERT_TRUE(StepUntil([&] { return !Shows("b").empty(); }));
    EXPECT_THAT(Asked(), ElementsAre("/text", "/next", "/text"));
}

TEST_F(TexturesTest, AnotherPlayersHeadReachesNoLocalFile) {
    const auto secret = dataFolder.Write("secret.png", support::Png(4, 4));
    const auto climb = std::filesystem::relative(dataFolder / "secret", support::ContentFolder() / "UITexture/Head");
    const auto web = WebTexture::Make(At("a")), later = WebTexture::Make(At("b"));
    const auto head =
        ComPlayerHeadSkin::Make(*engine::World::Copy(*engine::Assets::Load<SceneObject>("UI/Skins/ComPlayerHead")));
    int round = 0;
    for (const std::string& text : {"file://" + secret.string(), secret.string(), climb.string()}) {
        web->SetTexture(text);
        head->SetHead(text, "Head", false);
        later->SetTexture(server.Url("/" + std::to_string(++round)));
        ASSERT_TRUE(StepUntil([&] { return !Shows("b").empty(); }));
        EXPECT_FALSE(At("a")->texture || head->head->texture) << text;
    }
}

}  // namespace
}  // namespace game
