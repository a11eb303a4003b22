#include "ScriptingTest.h"
#include "boot/BootTypes.h"
#include "foundation/device/GameMain.h"

namespace game {
namespace {

// What scripts use though nothing native calls it. A row is the body of a function.
constexpr std::pair<const char*, const char*> snippets[] = {
    {"Archives", R"(
        const string folder = Application::dataFolder + "/archive";
        CommonUtil::CreateDirectory(folder);
        FileStream@ file = FileStream(folder + "/a", FileAccess::Write, FileMode::Create);
        file.WriteByte(97);
        file.Close();
        Check(FileUtils::CompressZip(folder, folder + ".zip", 5, ""));
        Check(FileUtils::DecompressZip(folder + ".zip", folder + "/out"));
        Check(FileManager::ReadAllBytes(folder + "/out/a").bytes().ToText() == "a");)"},
    {"Encodings", R"(
        Check(DCTranscoder::URLEncode("a b&é") == "a+b%26%c3%a9" && DCTranscoder::QPDecode("a_b=26") == "a b&");
        Check(DCTranscoder::DataEncode("é", TextEncoding::Utf16) == "%e9%00");
        Check(DCTranscoder::URLDecode(DCTranscoder::URLEncode(Bytes("a b"))).ToText() == "a b");
        Check(!DCTranscoder::SevenBitClean("é"));)"},
    {"Ciphers", R"(
        const Bytes secret = AESManager::Encrypt("key", Bytes("text"));
        Check(AESManager::Decrypt("key", secret).ToText() == "text");
        Check(CRC32Util::Compute(Bytes("123456789")) == int64(0xCBF43926));)"},
    {"EventsLoseAllHandlers", R"(
        GameMain::OnUpdateEvent.Add(function() { Reach::heard += "still there"; });
        GameMain::OnUpdateEvent.Clear();)"},
    {"EventBus", R"(
        GameEvents::EraseGameFinish::Listen(function(finish) { throw("still there"); });
        ZEventManager::Instance().RemoveAllListenersForEvent(GameEvents::EraseGameFinish::Create());
        ZEventManager::Instance().Send(GameEvents::EraseGameFinish::Create());)"},
    {"Hashtables", R"(
        IntHashtable_string_ table;
        table.Set(7, "b");
        table.Set(-1, "a");
        auto@ copy = table.Clone();
        table.Clear();
        Check(copy.Contains("b") && copy.GetKeys().Count() == 2 && int(copy.ToOrderedKeys()[0]) == -1);)"},
    {"PriorityQueues", R"(
        auto@ queue = ZPriorityQueue_Value_(function(a, b) { return int(a) - int(b); });
        for (int i = 3; i > 0; --i) queue.push(i);
        queue.push(Value());
        Check(queue.size() == 3 && int(queue.pop()) == 1 && int(queue.top()) == 2 && queue.isExist(3));)"},
    {"Records", R"(
        Check(ZNotification::sNotification(1, 2, 3, "title", "text").intervalSeconds == 0);
        LeaderboardReward@ reward = LeaderboardReward(1, 3, "old");
        reward.set_RewardObjects("new");
        Check(reward.RewardObjects() == "new" && reward.End() == 3);
        Check(StoryDialogueMeta("nobody").roleMeta() is null);)"},
    {"Settings", R"(
        BezierUtil::maxHeight = BezierUtil::curveRate + BezierUtil::straightThreshold;
        ZResourceManagerEx::Instance().RetryTime += 1;
        ZResourceManagerEx::Instance().InternetReachability = Reachability::Carrier;)"},
    {"Resources", R"(
        auto@ facade = ResourceFacade::instance();
        SceneObject@ owned = World::Create("owned");
        ResourceFacade::AddAutoUnloadObject(owned);
        ResourceFacade::RemoveAutoUnloadObject(owned);
        ResourceFacade::ClearAutoUnloadObjects();
        ResourceFacade::StartRecordSceneObjects();
        ResourceFacade::StopRecordSceneObjects();
        ResourceFacade::GC(true);
        facade.UnloadPrewarmedTemplate("none");
        facade.Tick();
        Check(facade.LoadLightProbes("none") is null && facade.IsInResListBundleA("none"));
        Check(facade.TryAccquireDownloader("none", ResourceType::Other) is null);
        facade.GetResPathfromResList("none", ".ab");)"},
    {"Loaders", R"(
        auto@ manager = ZResourceManager::Instance();
        Check(manager.CreateSync<TextAsset>("none", true) is null);
        manager.CreateAsync("TextAsset", "none", false, function(asset) { Check(asset is null); });
        MultiLoadObjects().LoadObjectList(List = {"none"}, List = {"Material"}, function(ids) {});
        auto@ loader = World::Create("loader").Add<Pylon::CM::AssetLoadController>();
        Check(loader.LoadResSync("none") is null && loader.LoadResourceAsync("none") == 1);
        Check(PathManager::PathBundle_A != PathManager::PathBundle_C && PathManager::PACKAGE_FILE_SIGN != "");)"},
    {"Connections", R"(
        auto@ facade = NetFacade::instance();
        facade.set_messageInterpretor(function(signature, message) { return true; });
        Check(facade.messageInterpretor() !is null);
        int64 position = 1;
        Bytes bytes = ByteArrayUtil::intCopyToBytes(0x01020304, Bytes("abcdefgh"), position);
        bytes = ByteArrayUtil::shortCopyToByteArray(0x0506, bytes, position);
        Check(position == 7 && ByteArrayUtil::bytesToInt(bytes) == 0x61010203);)"},
    {"Phone", R"(
        Check(PhotoUtil::CAMERA_PERMISSION != PhotoUtil::READ_EXTERNAL_STORAGE_PERMISSION);
        Check(PhotoUtil::CAMERA_REQUEST_CODE + 1 == PhotoUtil::READ_EXTERNAL_STORAGE_REQUEST_CODE);
        AndroidUtil::CallAndroidUtilStatic("none", List = {1, "two"});
        AndroidUtil::CallStatic("no.Class", "none", List());
        AndroidUtil::GetStatic("no.Class", "none");)"},
    {"Delays", R"(
        SceneObject@ host = World::Create("host");
        auto@ guard = host.Add<Guard>();
        guard.StartRoutine(BehaviourExt::DoDelay(1, function() { Reach::heard += "late"; }));
        guard.StartRoutine(BehaviourExt::DoDelay0(function() { Reach::heard += "soon "; }));
        host.Add<GPUInstanceRendererGroupUpdater>().Release();
        guard.DoAttack();
        guard.DoDeath();
        host.Add<TimelineRevMsg>().OnEffectEnd(host.transform, 1, 2);)"},
    {"Puzzle", R"(
        ZMapUtil_int_@ grid = ZMapUtil_int_(2, 3, 7);
        grid.Set(1, 2, 5);
        Check(grid.Get(1, 2) == 5 && grid.Get(9, 9) == 7);
        ZBotAI::decisionNormalMode.Insert(0, ZAiDecision::AiDecisionType::TARGET);
        Check(int(ZBotAI::decisionNormalMode[0]) == ZAiDecision::AiDecisionType::TARGET);
        Check(ZBotAI::decisionSuccessMode.Count() == 5);
        Check(ZTableBooster::KEY_RESOURCE_SUB_1 + ZTableBooster::KEY_RESOURCE_SUB_2 == "resource_sub_1resource_sub_2");
        ZTableBooster().LoadTable('[{"id": "a", "resource_sub_1": "b", "resource_sub_2": "c"}]');
        ZEraseMapBoard@ board;
        ZEraseCurtainElementView@ curtain;
        if (board !is null) board.bgSpriteRenderer();
        if (curtain !is null) curtain.zEraseCurtainRopeAnim();)"},
    {"Looks", R"(
        Vector2 place(0.5f, 0);
        Water::ScrollUV(Vector2(1, 1), place);
        auto@ label = World::Create("label").Add<UIStringBuilderNoWrapLabel>();
        Check(label.GetCharacterIndexAtPosition(Vector3(9, 9, 9), true) == -1);
        Check(label.GetUrlAtPosition(Vector3()) == "");)"},
    {"ChatLink", R"(
        GameBase::NetClient@ client;
        if (client !is null) {
            @client.onHeartBeatTimeOut = function() {};
            @client.SendDataQueuAdded = function() {};
            client.SetState(client.state());
        })"},
};

using testing::Contains;
using testing::HasSubstr;
using testing::Not;
using ReachableTest = ScriptingTest;

TEST_F(ReachableTest, WhatOnlyScriptsUse) {
    AddBootTypes();
    std::string text = "namespace Reach { string heard; string Heard() { return heard; }\n";
    for (const auto& [name, body] : snippets) text += fmt::format("void {}() {{{}}}\n", name, body);
    Compile(text + "}");
    for (const auto& [name, body] : snippets) EXPECT_EQ(FailureOf(std::string("Reach.") + name), "");
    EXPECT_THAT(log.Lines(), Not(Contains(HasSubstr("resource_sub"))));

    GameMain::OnUpdateEvent.Raise();
    StepSeconds(1.1f);
    EXPECT_EQ(Call("Reach.Heard"), Value("soon late"));
}

}  // namespace
}  // namespace game
