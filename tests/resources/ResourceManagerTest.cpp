#include "Houses.h"
#include "engine/time/Clock.h"
#include "loopback/HttpServer.h"

#include <random>

namespace game {
namespace {

using namespace testing;
using ResourceManagerTest = Houses;

TEST_F(ResourceManagerTest, ASharedBundleGoesWithItsLastUser) {
    const auto hut = Load("Hut"), barn = Load("Barn");
    EXPECT_TRUE(manager.Unload(*hut));
    EXPECT_FALSE(hut->Asset);
    EXPECT_FALSE(manager.Exists("Prefabs/Hut"));
    EXPECT_TRUE(IsWhole(barn->Asset));

    EXPECT_FALSE(manager.Unload(*hut));
    EXPECT_TRUE(manager.Unload(*barn));
    EXPECT_FALSE(AnythingLoaded());
}

TEST_F(ResourceManagerTest, LoadsOfOneNameAreMergedAndAllHearOfItInOrder) {
    std::string heard;
    LoadAsync("Hut", [&](Resource& hut) { heard += IsWhole(hut.Asset) ? "a" : "?"; });
    LoadAsync("Hut", [](Resource&) { throw std::runtime_error("a careless caller"); });
    const auto hut = LoadAsync("Hut", [&](Resource&) { heard += "b"; });
    FinishLoads();
    EXPECT_EQ(heard, "ab");
    EXPECT_EQ(hut->ReferenceCount(), 3);
}

TEST_F(ResourceManagerTest, ALoadedResourceCallsBackLaterUnlessToldOrOfTheInterface) {
    Load("Hut"), Load("UI/Sign");
    std::string heard;
    const auto note = [&](char letter) { return [&, letter](Resource&) { heard += letter; }; };
    LoadAsync("Hut", note('L'));
    LoadAsync("UI/Sign", note('u'));
    manager.LoadAsync("Prefabs/Hut", ResourceType::Template, note('s'), true);
    manager.LoadOptimize("Prefabs/Hut", ResourceType::Template, note('o'));
    manager.LoadOptimize("Prefabs/Barn", ResourceType::Template, note('n'));
    EXPECT_EQ(heard, "uson");
    Step();
    EXPECT_EQ(heard, "usonL");
}

TEST_F(ResourceManagerTest, ACountThatFallsToZeroAtAnyStepOfALoadLeavesNothingBehind) {
    for (const auto& [frames, overtaken] : {std::pair(0, false), {1, false}, {0, true}, {1, true}}) {
        SCOPED_TRACE(Message() << frames << " frames, overtaken: " << overtaken);
        const auto hut = LoadAsync("Hut", [](Resource&) { ADD_FAILURE(); });
        StepFrames(frames);
        ASSERT_EQ(hut->State(), Resource::LoadingState::Loading);
        if (overtaken) manager.Unload(*Load("Hut"));
        EXPECT_TRUE(manager.Unload(*hut));
        FinishLoads();
        EXPECT_EQ(hut->State(), Resource::LoadingState::Unloaded);
        EXPECT_FALSE(AnythingLoaded());
    }
}

TEST_F(ResourceManagerTest, WhatIsReleasedWhileLoadingAndTakenAgainStaysWhole) {
    for (const bool synchronously : {false, true}) {
        manager.Unload(*LoadAsync("Hut"));
        const auto hut = synchronously ? Load("Hut") : LoadAsync("Hut");
        FinishLoads();
        manager.Unload(*Load("UI/Sign"));  // walks the recycle list
        EXPECT_TRUE(IsWhole(hut->Asset)) << synchronously;
        manager.Unload(*hut);
    }
}

TEST_F(ResourceManagerTest, AHandleIsParkedForFifteenScaledSeconds) {
    const auto hut = Load("Hut");
    manager.Unload(*hut);
    StepFrames(14, 1);
    EXPECT_EQ(Load("Hut"), hut);
    EXPECT_TRUE(IsWhole(hut->Asset));
    manager.Unload(*hut);

    engine::Clock::scale = 0;
    StepFrames(20, 1);
    engine::Clock::scale = 1;
    StepFrames(14, 1);
    EXPECT_EQ(hut->UnloadDelayTime, 14);
    Step(1);
    const auto next = Load("Hut");
    EXPECT_NE(next, hut);
    EXPECT_FALSE(manager.Unload(*hut));  // the old handle can't release the new one
    EXPECT_TRUE(IsWhole(next->Asset));
}

TEST_F(ResourceManagerTest, AHandleStaysParkedWhileItsLoadRuns) {
    manager.Unload(*LoadAsync("Hut"));
    StepFrames(6, 20);
    EXPECT_FALSE(AnythingLoaded());
}

TEST_F(ResourceManagerTest, ALoadFromBeforeAClearDoesNotAnswerOneFromAfterIt) {
    const auto before = LoadAsync("Hut", [](Resource&) { ADD_FAILURE(); });
    manager.Clear();
    Resource* heard = nullptr;
    const auto after = LoadAsync("Hut", [&](Resource& hut) { heard = &hut; });
    FinishLoads();
    EXPECT_EQ(after, heard);
    EXPECT_TRUE(IsWhole(after->Asset));
    EXPECT_FALSE(before->IsLoaded());
}

TEST_F(ResourceManagerTest, AFailedLoadCallsBackAndMayBeTriedAgainFromThere) {
    bool whole = false;
    LoadAsync("Tent", [&](Resource& tent) {
        EXPECT_EQ(tent.State(), Resource::LoadingState::Failed);
        dataFolder.Write("Bundles/Tent.template.bytes", temporaryContent.Read("Downloads/Tent.template.bytes"));
        LoadAsync("Tent", [&](Resource& again) { whole = IsWhole(again.Asset); });
    });
    FinishLoads();
    EXPECT_TRUE(whole);
}

TEST_F(ResourceManagerTest, ANameThatLeavesTheRootIsRefused) {
    using enum ResourceStorageType;
    const auto secret = dataFolder.Write("secret.txt", "!").replace_extension();
    const std::string upwards = secret.lexically_relative(temporaryContent.Path());
    temporaryContent.Write("open.txt", "hello");

    EXPECT_TRUE(manager.Load("open", ResourceType::TextAsset, Local)->IsLoaded());
    EXPECT_FALSE(manager.Load(upwards, ResourceType::TextAsset, Local)->IsLoaded());
    EXPECT_FALSE(manager.Load(secret.string(), ResourceType::TextAsset, Local)->IsLoaded());
    const auto overWeb =
        manager.LoadAsync("file://" + secret.string() + ".txt", ResourceType::TextAsset, {}, false, Web);
    EXPECT_EQ(overWeb->State(), Resource::LoadingState::Failed);

    EXPECT_TRUE(facade.LoadTemplate("UI/../Hut"));
    EXPECT_FALSE(facade.LoadTemplate("../../Hut"));
    EXPECT_FALSE(facade.LoadTemplate("..\\..\\x/Hut"));
}

TEST_F(ResourceManagerTest, LoadsTextsAndTexturesFromTheWeb) {
    loopback::HttpServer server([](const loopback::HttpRequest& request) {
        loopback::HttpReply reply;
        reply.status = request.Path() == "/gone" ? 404 : 200;
        reply.body = support::Png(3, 1);
        return reply;
    });
    const std::tuple<const char*, ResourceType, bool> cases[] = {{"/text", ResourceType::TextAsset, true},
                                                                 {"/picture", ResourceType::Texture, true},
                                                                 {"/material", ResourceType::Material, false},
                                                                 {"/gone", ResourceType::Texture, false}};
    for (const auto& [path, type, loads] : cases) {
        bool over = false;
        const auto resource = manager.LoadAsync(
            server.Url(path), type, [&](Resource&) { over = true; }, false, ResourceStorageType::Web);
        ASSERT_TRUE(StepUntil([&] { return over; }));
        EXPECT_EQ(resource->IsLoaded(), loads) << path;
        manager.Unload(*resource);
    }
    Step();
    EXPECT_FALSE(AnythingLoaded());
}

TEST_F(ResourceManagerTest, AStorageHasExactlyOneFactory) {
    EXPECT_THAT([&] { manager.AddFactory(ResourceStorageType::Web, {}); },
                ThrowsMessage<std::invalid_argument>(StrEq("The WebResourceFactory is exsited.")));
    EXPECT_THAT([&] { manager.Load("x", ResourceType::Other, ResourceStorageType::Manual); },
                ThrowsMessage<std::invalid_argument>(StrEq("The ManualResourceFactory is not exsited.")));
}

TEST_F(ResourceManagerTest, InAnyOrderOfLoadsAndReleasesWhatIsHeldIsWholeAndEveryWaitEnds) {
    std::mt19937 random(7 + GTEST_FLAG_GET(random_seed));
    std::vector<Ref<Resource>> held;
    for (int turn = 0; turn < 4000; ++turn) {
        const std::string name = random() % 2 ? "Hut" : "Barn";
        switch (random() % 9) {
            case 0: held.push_back(Load(name)); break;
            case 1: held.push_back(LoadAsync(name)); break;
            case 2: held.push_back(manager.LoadOptimize("Prefabs/" + name, ResourceType::Template, {})); break;
            case 3: Step(random() % 2 ? 0.01f : 20); break;
            case 4:
                if (random() % 4) break;
                FinishLoads();
                for (const auto& house : held) ASSERT_TRUE(house->IsLoaded()) << turn;
                break;
            default:
                if (held.empty()) break;
                std::swap(held[random() % held.size()], held.back());
                manager.Unload(*held.back());
                held.pop_back();
        }
        for (const auto& house : held) ASSERT_TRUE(!house->IsLoaded() || IsWhole(house->Asset)) << turn;
    }
    for (const auto& house : held) manager.Unload(*house);
    EXPECT_EQ(Record("Grain.tex").refCount, 0);
    EXPECT_THAT(log.Lines(), IsEmpty());
}

}  // namespace
}  // namespace game
