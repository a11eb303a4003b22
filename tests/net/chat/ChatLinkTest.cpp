#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "foundation/io/codecs/Deflate.h"
#include "foundation/threading/timers/RealTimer.h"
#include "loopback/ChatServer.h"
#include "net/chat/ItemSpecMsg.h"
#include "net/chat/NetworkService.h"
#include "net/chat/ProtoDef.h"
#include "support/EngineTest.h"
#include "support/OddHosts.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

#include <numeric>
#include <thread>

namespace game::GameBase {
namespace {

using namespace testing;
using enum EClientConnectState;
using Emberfall::Protocol::Structure::ItemSpecMsg;
using loopback::ChatRequest;
using loopback::ChatServer;
using loopback::FrameServer;

constexpr int echoed = 1701;
constexpr int ignored = 1702;
constexpr const char* unknownHost = "no..host";  // refused without a query

int NumberIn(const Packet& reply) {
    ItemSpecMsg message;
    NetObjDecoder::DeSerialize(reply.data, message);
    return message.ItemId;
}

class ChatLinkThreads : public support::OwnContentTest {
protected:
    ChatLinkThreads() {
        RealTimer::Reset();
        MakeClient(1);
    }

    void MakeClient(int id) {
        client = NetworkService::CreateClient(id);
        client->Register([this](const Packet& reply) { replies.push_back(reply); },
                         [this](const std::string& text, bool, float) { errors.push_back(text); });
    }

    // Late enough not to be ignored.
    void BeginConnect(std::function<void()> onConnected = {}, std::string_view host = "127.0.0.1") {
        engine::Clock::Advance(3);
        client->Connect(host, server.Port(), std::move(onConnected));
    }
    bool AwaitState(EClientConnectState state) {
        return StepUntil([&] { return client->state() == state; });
    }
    void StepWhenPosted() {
        engine::MainThread::AwaitPosted(60);
        Step(0);
    }
    bool AwaitReplies(size_t count) {
        return StepUntil([&] { return replies.size() >= count; });
    }

    // Until both sides know of the connection.
    bool Connect() {
        const int before = server.frames.ConnectionCount();
        BeginConnect();
        return AwaitState(ConnectStateConnected) && StepUntil([&] { return server.frames.ConnectionCount() > before; });
    }

    void Ask(int number, SocketClient::OnceCallback callback = {}) {
        client->Send(echoed, ItemSpecMsg::Make(number, 0), std::move(callback));
    }
    void Push(loopback::Reply reply) { server.frames.Send(FrameServer::everyone, std::move(reply)); }

    std::atomic<int> heartbeats = 0, forgotten = 0;
    std::atomic<bool> forgets = false;
    ChatServer server{[this](const ChatRequest& request) {
        heartbeats += request.command == ProtoDef::HEARTBEAT;
        if (request.command != echoed) return loopback::Reply();
        const bool forgetsThis = forgets;  // the test may change it as soon as it is counted
        forgotten += forgetsThis;
        return forgetsThis ? loopback::Reply() : ChatServer::Echo(request);
    }};
    Ref<NetClient> client;
    std::vector<Packet> replies;
    std::vector<std::string> errors;
};

TEST_F(ChatLinkThreads, RequestsWaitForTheConnectionWhichIsNotRemadeTooSoon) {
    Ask(1);
    EXPECT_TRUE(client->ContainCMD(echoed));
    BeginConnect(
        [&] {
            EXPECT_TRUE(client->connecting());
            Ask(2);
        },
        " 127.0.0.1 ");
    ASSERT_TRUE(AwaitReplies(2));
    EXPECT_THAT(replies, ElementsAre(ResultOf(NumberIn, 1), ResultOf(NumberIn, 2)));
    EXPECT_TRUE(SocketClient::dnsCache.contains("127.0.0.1"));

    engine::Clock::Advance(2);
    client->socketClient->ReConnect();
    EXPECT_EQ(client->state(), ConnectStateConnected);
    engine::Clock::Advance(1);
    client->socketClient->ReConnect();
    EXPECT_TRUE(client->connecting());
    EXPECT_TRUE(AwaitReplies(3));
}

TEST_F(ChatLinkThreads, ReachesAnIPv4AddressThatStandsAmongIPv6Ones) {
    SocketClient::dnsCache["mixed"] = {"127.0.0.1", "::1"};
    BeginConnect({}, "mixed");
    Ask(1);
    EXPECT_TRUE(AwaitReplies(1));
}

TEST_F(ChatLinkThreads, RefusedConnectsAreCountedAndLeaveItConnecting) {
    SocketClient::dnsCache[unknownHost] = {"127.0.0.1"};
    server.frames.SetDoor(FrameServer::Door::Refusing);
    for (int attempt = 0; attempt < 3; ++attempt) {
        BeginConnect([] { ADD_FAILURE(); }, unknownHost);
        StepWhenPosted();
    }
    EXPECT_TRUE(client->connecting());
    EXPECT_TRUE(client->socketClient->connectReachMaxCount());

    server.frames.SetDoor(FrameServer::Door::Open);
    ASSERT_TRUE(Connect());
    EXPECT_FALSE(client->socketClient->connectReachMaxCount());
}

TEST_F(ChatLinkThreads, AFailedLookupLeavesItConnectingAndIsNotKept) {
    BeginConnect([] { ADD_FAILURE(); }, unknownHost);
    StepWhenPosted();
    EXPECT_TRUE(client->connecting());
    EXPECT_FALSE(SocketClient::dnsCache.contains(unknownHost));
}

TEST_F(ChatLinkThreads, AServerThatWasNotReachedIsLookedUpAgain) {
    SocketClient::dnsCache = {
        {"127.0.0.1", {"127.0.0.9"}}, {unknownHost, {"127.0.0.1"}}, {support::silentHost, {"127.0.0.1"}}};
    for (const char* host : {"127.0.0.1", unknownHost, support::silentHost}) {  // the first has moved
        for (int attempt = 0; attempt < 2; ++attempt) BeginConnect({}, host);
        EXPECT_TRUE(AwaitState(ConnectStateConnected)) << host;
        client->Disconnect();
    }
    EXPECT_TRUE(StepUntil([] { return support::CountWhoAskForSilentHost() == 1; }))
        << "nobody waits for a silent name server";
}

TEST_F(ChatLinkThreads, FramesMayBeCutAtEveryByteAndBeLong) {
    ASSERT_TRUE(Connect());
    loopback::Reply cut{ChatServer::Frame(10501, engine::AsBytes("first"))};
    std::ranges::copy(ChatServer::Frame(10502, {}, 7), std::back_inserter(cut.bytes));
    cut.cutAt.resize(cut.bytes.size() - 1);
    std::iota(cut.cutAt.begin(), cut.cutAt.end(), 1);
    Push(cut);
    Push({.bytes = ChatServer::Frame(10503, Bytes(2 << 20)), .thenDrop = true});

    ASSERT_TRUE(AwaitReplies(3));
    EXPECT_EQ(engine::AsText(replies[0].data), "first");
    EXPECT_EQ(replies[1]._Status, 7);
    EXPECT_EQ(replies[2].data.size(), 2u << 20);
    EXPECT_TRUE(AwaitState(ConnectStateBreak));
    EXPECT_FALSE(client->socketClient->CheckNetState());
}

TEST_F(ChatLinkThreads, ALyingFrameBreaksTheLinkAndLeavesNothingToTheNext) {
    loopback::Reply flood{ChatServer::Frame(1, Deflate(DeflateFormat::Zlib, Bytes(40 << 20)))};
    std::ranges::copy(Bytes(flood.bytes), std::back_inserter(flood.bytes));
    const loopback::Reply lies[] = {
        flood,
        {ChatServer::Frame(1, {}, 0, -1)},
        {ChatServer::Frame(1, {}, 0, INT32_MAX)},
        {.bytes = ChatServer::Frame(1, Bytes(10), 0, 11), .thenDrop = true},
        {ChatServer::Frame(1, Bytes(20, std::byte(0xFF)), 0, 0)},  // its body is read as the next header
        {ChatServer::Frame(1, engine::AsBytes("\x78\x9C is no zlib"))},
    };
    for (loopback::Reply lie : lies) {
        ASSERT_TRUE(Connect());
        Ask(5);
        ASSERT_TRUE(AwaitReplies(1));
        EXPECT_THAT(replies, ElementsAre(ResultOf(NumberIn, 5)));
        const Bytes whole = ChatServer::Frame(10501);
        lie.bytes.insert(lie.bytes.begin(), whole.begin(), whole.end());
        Push(lie);
        while (client->state() != ConnectStateBreak) std::this_thread::yield();
        ASSERT_TRUE(AwaitReplies(2));
        EXPECT_EQ(replies[1]._PacketCmdID, 10501);
        client->Disconnect();
        replies.clear();
    }
}

TEST_F(ChatLinkThreads, AServerThatAnswersAndClosesAtOnceIsHeard) {
    SocketClient::dnsCache["known"] = {"127.0.0.1"};
    for (const int requests : {0, 50}) {  // writing to it then fails
        const int before = server.frames.ConnectionCount();
        BeginConnect({}, "known");
        for (int i = 0; i < requests; ++i) client->Send(ignored, nullptr);
        while (server.frames.ConnectionCount() == before) std::this_thread::yield();
        Push({.bytes = ChatServer::Frame(1, {}, 7), .thenDrop = true});
        while (server.frames.OpenCount() > 0) std::this_thread::yield();

        ASSERT_TRUE(AwaitState(ConnectStateBreak));
        ASSERT_TRUE(AwaitReplies(1));
        EXPECT_EQ(replies[0]._Status, 7);
        client->Disconnect();
        replies.clear();
    }
}

TEST_F(ChatLinkThreads, AThousandReconnectsAnswerEachRequestOnce) {
    engine::Log::toConsole = false;
    constexpr int rounds = 1000;
    for (int round = 1; round <= rounds; ++round) {
        if (round % 3 == 0) BeginConnect([] { ADD_FAILURE() << "a replaced attempt has come true"; });
        BeginConnect();
        Ask(round);
        ASSERT_TRUE(AwaitReplies(round));

        // These are somewhere on their way when the link goes, and must never show.
        for (int i = 0; i < round % 5; ++i) Ask(-1);
        if (round % 2 == 0) {
            server.frames.Drop();
            while (client->state() != ConnectStateBreak) std::this_thread::yield();
        }
        client->Disconnect();
    }
    ASSERT_THAT(replies, SizeIs(rounds));
    for (int i = 0; i < rounds; ++i) ASSERT_EQ(NumberIn(replies[i]), i + 1);
    EXPECT_TRUE(StepUntil([&] { return server.frames.OpenCount() == 0; }));
}

TEST_F(ChatLinkThreads, CallbacksMayCloseConnectAndDropTheClient) {
    bool closed = false;
    BeginConnect([&] {
        client->Disconnect();
        closed = true;
    });
    ASSERT_TRUE(StepUntil([&] { return closed; }));
    EXPECT_EQ(client->state(), ConnectStateNone);

    const auto dropClient = [&](bool, const Packet&) {
        NetworkService::RemoveClient(client.Get());
        client = nullptr;
    };
    const auto reconnect = [&](bool, const Packet&) {
        client->Disconnect();
        BeginConnect([&] { Ask(2, dropClient); });
    };
    BeginConnect([&] { BeginConnect([&] { Ask(1, reconnect); }); });
    ASSERT_TRUE(AwaitReplies(2));
    EXPECT_FALSE(client);
    EXPECT_TRUE(StepUntil([&] { return server.frames.OpenCount() == 0; }));
}

TEST_F(ChatLinkThreads, EachCallbackGetsTheReplyToItsOwnRequest) {
    std::vector<int> heard;
    const auto ask = [&](int number) {
        Ask(number, [&heard, number](bool, const Packet& reply) {
            EXPECT_EQ(NumberIn(reply), number);
            heard.push_back(number);
        });
    };
    const auto askInVain = [&](int number) {
        const int before = forgotten;
        forgets = true;
        ask(number);
        while (forgotten == before) std::this_thread::yield();
        forgets = false;
    };
    ASSERT_TRUE(Connect());
    ask(1);
    Ask(2);
    ask(3);
    while (client->socketClient->GetMsgCount() < 3) client->socketClient->HandleReceiveMessages();
    askInVain(4);
    server.frames.Drop();
    while (client->state() != ConnectStateBreak) std::this_thread::yield();
    ask(5);
    ASSERT_TRUE(Connect());
    ASSERT_TRUE(AwaitReplies(4));

    askInVain(6);
    engine::Clock::Advance(21);
    ask(7);
    while (client->socketClient->GetMsgCount() < 1) client->socketClient->HandleReceiveMessages();
    engine::Clock::Advance(21);  // as after a pause, in which the reply has come
    ask(8);
    ASSERT_TRUE(AwaitReplies(6));
    EXPECT_THAT(heard, ElementsAre(1, 3, 5, 7, 8));
}

TEST_F(ChatLinkThreads, AOneShotCallbackMayRegisterTheNextAndStaysWhenItThrows) {
    ASSERT_TRUE(Connect());
    std::vector<bool> heard;
    const auto second = [&](bool success, const Packet&) {
        heard.push_back(success);
        if (success) throw std::runtime_error("not yet");
    };
    Ask(1, [&](bool, const Packet&) { Ask(2, second); });
    ASSERT_TRUE(AwaitReplies(2));
    for (int i = 0; i < 2; ++i) Push({ChatServer::Frame(echoed, {}, 9)});
    ASSERT_TRUE(AwaitReplies(4));
    EXPECT_THAT(heard, ElementsAre(true, false));
}

TEST_F(ChatLinkThreads, AScriptsCallbackStaysWhenItThrows) {
    engine::Domain domain;
    support::CompileScript(domain, R"(
        funcdef void Answer(bool, const Value&in);
        int heard;
        void Hear(bool, const Value&in) { ++heard; throw("not yet"); }
        Value Hearer() { return Value(Answer(Hear)); }
        int Heard() { return heard; })");
    ASSERT_TRUE(Connect());
    Ask(1, engine::FromValue<SocketClient::OnceCallback>(support::CallScript(domain, "Hearer")));
    ASSERT_TRUE(AwaitReplies(1));
    Push({ChatServer::Frame(echoed)});
    ASSERT_TRUE(AwaitReplies(2));
    EXPECT_EQ(support::CallScript(domain, "Heard"), engine::Value(2));
}

TEST_F(ChatLinkThreads, ABacklogIsSpreadOverFrames) {
    ASSERT_TRUE(Connect());
    for (int i = 0; i < 130; ++i) Push({ChatServer::Frame(10501)});
    while (client->socketClient->GetMsgCount() < 130) client->socketClient->HandleReceiveMessages();
    StepFrames(6, 0);
    EXPECT_THAT(replies, SizeIs(12));
    StepFrames(6, 0);
    EXPECT_THAT(replies, SizeIs(18));
}

TEST_F(ChatLinkThreads, ThreeSilentHeartbeatsEndTheLinkAndAnyReplyStartsTheCountAnew) {
    ASSERT_TRUE(Connect());
    StepFrames(15, 1);
    Ask(1);
    ASSERT_TRUE(AwaitReplies(1));
    EXPECT_EQ(heartbeats, 3);

    StepFrames(19, 1);
    ASSERT_TRUE(StepUntil([&] { return heartbeats == 6; }));
    EXPECT_THAT(errors, IsEmpty());
    Step(1);
    EXPECT_THAT(errors, ElementsAre("HearBeat Time Out ~~~~!!! server disconnected"));
    EXPECT_FALSE(client->ConnectState());
}

TEST_F(ChatLinkThreads, ClientZeroIsGatedAndKnowsWhatWaits) {
    MakeClient(0);
    ASSERT_TRUE(Connect());
    client->socketClient->set_CanSendMessage(false);
    for (const int command : {ProtoDef::HEARTBEAT, ProtoDef::LOGIN_SUCCESSFUL, ignored}) client->Send(command, nullptr);
    Ask(1);
    Push({ChatServer::Frame(3, {}, 1)});
    ASSERT_TRUE(AwaitReplies(1));
    EXPECT_EQ(heartbeats, 0);
    Push({ChatServer::Frame(3)});
    ASSERT_TRUE(AwaitReplies(3));
    EXPECT_THAT(client->RecieveTimeOut(), ElementsAre(Key(ignored)));

    int timeOuts = 0;
    client->onHeartBeatTimeOut = [&] { ++timeOuts; };
    StepFrames(5, 5);
    EXPECT_EQ(timeOuts, 2);
    EXPECT_TRUE(client->NeedLagTips());

    NetworkService::instance().StartRoutine(client->socketClient->SafeCloseSocket({}));
    EXPECT_EQ(client->state(), ConnectStateCanConnect);
    EXPECT_FALSE(client->ContainCMD(ignored));
}

TEST_F(ChatLinkThreads, TheServiceTakesItsClientsAlong) {
    ASSERT_TRUE(Connect());
    EXPECT_EQ(client, NetworkService::ChatClient());
    engine::World::DestroyNow(NetworkService::instance().sceneObject);
    EXPECT_FALSE(client->ConnectState());
}

}  // namespace
}  // namespace game::GameBase
