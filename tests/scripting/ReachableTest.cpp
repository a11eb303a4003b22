#include "ScriptingTest.h"
#include "boot/BootTypes.h"
#include "engine/device/AndroidTable.h"
#include "foundation/device/GameMain.h"
#include "platform/android/AndroidUtil.h"

#include <fmt/format.h>

namespace game {
namespace {

// Nothing native calls these operations, and the sample has no use for them: only the scripts of a release name them.
// A row is the body of a function.
constexpr std::pair<const char*, const char*> uses[] = {
    {"Archives", R"(
        const string folder = Application::dataFolder + "/archive";
        CommonUtil::CreateDirectory(folder);
        FileStream@ file = FileStream(folder + "/a", FileAccess::Write, FileMode::Create);
        file.WriteByte(97);
        file.Close();
        Check(FileUtils::CompressZip(folder, folder + ".zip", 5, "word"));
        Check(!FileUtils::DecompressZip(folder + ".zip", folder + "/wrong", "sword"));
        Check(FileUtils::DecompressZip(folder + ".zip", folder + "/out", "word"));
        Check(FileManager::ReadAllBytes(folder + "/out/a").bytes().ToText() == "a");)"},
    {"Encodings", R"(
        Check(DCTranscoder::URLEncode("a b&é") == "a+b%26%c3%a9" && DCTranscoder::QPDecode("a_b=26") == "a b&");
        Check(DCTranscoder::DataEncode("é", TextEncoding::Utf16) == "%e9%00");
        Check(DCTranscoder::URLDecode(DCTranscoder::URLEncode(Bytes("a b"))).ToText() == "a b");
        Check(DCTranscoder::Encode(Bytes("a-b"), 43, Bytes(), Bytes("-"), true).ToText() == "a+2Db");
        Check(!DCTranscoder::SevenBitClean("é"));)"},
    {"Ciphers", R"(
        const Bytes secret = AESManager::Encrypt("key", Bytes("text"));
        Check(AESManager::Decrypt("key", secret).ToText() == "text");
        bool refused = false;
        try { AESManager::Decrypt("key", secret, 1, 1 << 30); } catch { refused = true; }
        Check(refused && CRC32Util::Compute(Bytes("123456789")) == int64(0xCBF43926));)"},
    {"EventsLoseAllHandlers", R"(
        GameMain::OnUpdateEvent.Add(function() { Reach::heard += "still there "; });
        GameMain::OnUpdateEvent.Clear();
        GameMain::OnUpdateEvent.Add(function() { Reach::heard += "updated "; });)"},
    {"TheBusToo", R"(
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
        Check(ZNotification::sNotification(1, 2, 3, "title", "text").title == "title");
        LeaderboardReward@ reward = LeaderboardReward(1, 3, "old");
        reward.set_RewardObjects("new");
        Check(reward.RewardObjects() == "new" && reward.End() == 3);
        Check(StoryDialogueMeta("nobody").roleMeta() is null);
        Check(ZTableBooster::KEY_RESOURCE_SUB_1 + ZTableBooster::KEY_RESOURCE_SUB_2 == "resource_sub_1resource_sub_2");
        ZTableBooster().LoadTable('[{"id": "a", "resource_sub_1": "b", "resource_sub_2": "c"}]');)"},
    {"Curves", R"(
        BezierUtil::curveRate = 2;
        BezierUtil::maxHeight = 5;
        Check(BezierUtil::GetMiddlePosition(Vector3(), Vector3(2, 0, 0), -1) == Vector3(1, 4, 0));
        Check(BezierUtil::GetMiddlePosition(Vector3(), Vector3(8, 0, 0), -1).y == 5);)"},
    {"Resources", R"(
        auto@ facade = ResourceFacade::instance();
        @owned = World::Create("owned");
        @kept = World::Create("kept");
        ResourceFacade::AddAutoUnloadObject(owned);
        ResourceFacade::AddAutoUnloadObject(kept);
        ResourceFacade::RemoveAutoUnloadObject(kept);
        ResourceFacade::ClearAutoUnloadObjects();
        Check(facade.LoadLightProbes("none") is null && facade.IsInResListBundleA("none"));
        Check(facade.TryAccquireDownloader("none", ResourceType::Other) is null);
        Check(ZResourceManager::Instance().CreateSync<TextAsset>("none", true) is null);
        ZResourceManager::Instance().CreateAsync("TextAsset", "none", false, function(asset) { Reach::heard += "none "; });
        MultiLoadObjects().LoadObjectList(List(), List(), function(ids) { Reach::heard += "all "; });)"},
    {"Numbers", R"(
        int64 position = 1;
        Bytes bytes("abcdefgh");
        ByteArrayUtil::intCopyToBytes(0x01020304, bytes, position);
        ByteArrayUtil::shortCopyToByteArray(0x6162, bytes, position);
        Check(position == 7 && ByteArrayUtil::bytesToInt(bytes) == 0x61010203 && bytes.ToText().substr(5) == "abh");)"},
    {"Phone", R"(
        Check(int(AndroidUtil::CallAndroidUtilStatic("twice", List = {4})) == 8);
        Check(int(AndroidUtil::CallStatic("Other", "twice", List = {5})) == 10);
        Check(AndroidUtil::CallStatic("Other", "unknown", List()).IsNone());
        Check(AndroidUtil::GetStatic("Other", "self") !is null);
        Check(AndroidUtil::GetStatic(AndroidUtil::GetStatic("Other", "self"), "self") !is null);)"},
    {"Routines", R"(
        auto@ guard = World::Create("guard").Add<Guard>();
        @guard.smartRenderer = guard.sceneObject.Add<SmartZombieRenderer>();
        Check(guard.DoAttack().Running() && guard.currentState == Guard::State::Attack);
        Check(guard.DoDeath().Running() && guard.currentState == Guard::State::Death);
        guard.StartRoutine(BehaviourExt::DoDelay(1, function() { Reach::heard += "late"; }));
        guard.StartRoutine(BehaviourExt::DoDelay0(function() { Reach::heard += "soon "; }));)"},
    {"Puzzle", R"(
        ZMapUtil_int_@ grid = ZMapUtil_int_(2, 3, 7);
        grid.Set(1, 2, 5);
        Check(grid.Get(1, 2) == 5 && grid.Get(9, 9) == 7);
        Check(int(ZBotAI::decisionSuccessMode[1]) == ZAiDecision::AiDecisionType::TARGET);)"},
    {"Chat", R"(
        auto@ client = GameBase::NetworkService::CreateClient(0);
        @client.SendDataQueuAdded = function() { Reach::heard += "sent "; };
        @client.onHeartBeatTimeOut = function() {};
        client.Send(1, Emberfall::Protocol::Structure::AcceptReq());
        client.set_state(GameBase::EClientConnectState::ConnectStateBreak);
        Check(client.state() == GameBase::EClientConnectState::ConnectStateBreak);)"},
};

using testing::Contains;
using testing::HasSubstr;
using testing::Not;
using ReachableTest = ScriptingTest;

TEST_F(ReachableTest, WhatOnlyScriptsUse) {
    AddBootTypes();
    engine::AndroidTable& phone = engine::Android::Table();
    for (const std::string_view name : {AndroidUtil::utilClass, std::string_view("Other")}) {
        phone.Handle(name, "twice", [](auto arguments) { return Value(2 * arguments[0].template As<int>()); });
    }
    phone.SetField("Other", "self", phone.Class("Other"));

    std::string text = "namespace Reach { string heard; SceneObject@ owned; SceneObject@ kept;\n";
    for (const auto& [name, body] : uses) text += fmt::format("void {}() {{{}}}\n", name, body);
    Compile(text +
            "void Unloaded() { Check(owned.Destroyed() && !kept.Destroyed()); } string Heard() { return heard; } }");
    for (const auto& [name, body] : uses) EXPECT_EQ(FailureOf(std::string("Reach.") + name), "") << name;
    EXPECT_THAT(log.Lines(), Not(Contains(HasSubstr("resource_sub"))));

    GameMain::Update();
    StepSeconds(1.1f);
    EXPECT_EQ(FailureOf("Reach.Unloaded"), "");
    EXPECT_EQ(Call("Reach.Heard"), Value("none all sent updated soon late"));
}

}  // namespace
}  // namespace game
