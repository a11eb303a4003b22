#include "GameFixture.h"

#include "engine/device/Deployment.h"
#include "engine/device/Prefs.h"
#include "engine/time/Clock.h"
#include "foundation/threading/Scheduler.h"
#include "net/game/GameNetTypes.h"
#include "support/LogCapture.h"

#include <numeric>
#include <random>

namespace game::net_test {
namespace {

using engine::Clock;
using loopback::GameFrame;
using loopback::GameServer;
using testing::Contains;
using testing::ElementsAre;
using testing::StartsWith;
using Door = loopback::FrameServer::Door;
using enum Communication::EClientConnectState;

std::vector<int> Upto(int count) {
    std::vector<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), 0);
    return numbers;
}

class GameConnectionThreads : public GameFixture {
protected:
    GameServer server;
};

TEST_F(GameConnectionThreads, RequestsSentWhileConnectingAreAnsweredInOrder) {
    AimAt(server);
    NetFacade::SERVER_ADDRESS = "localhost";
    EXPECT_TRUE(net.TryConnect(false, true));
    net.Update();
    net.SendMessage(MakeRef<Note>(0));
    net.SendMessage(MakeRef<Note>(1, std::string(300'000, 'x')));
    net.SendMessage(MakeRef<Note>(2));

    ASSERT_TRUE(AwaitNumbers(3));
    EXPECT_EQ(numbers, Upto(3));
    EXPECT_THAT(states, ElementsAre(ConnectStateTryConnect, ConnectStateConnected));
    EXPECT_EQ(NetFacade::connectedAddress, "127.0.0.1|" + NetFacade::SERVER_PORT);
    EXPECT_EQ(server.LastOrderId(), 2);
    EXPECT_EQ(net.lastServerSequence(), 3);
    EXPECT_EQ(net.ProcessedServerSeq(), 3);
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(GameConnectionThreads, WhatCannotBeReachedFailsTheConnect) {
    server.Frames().SetDoor(Door::Refusing);
    const std::string port = std::to_string(server.Port());
    const std::tuple<std::string, std::string, std::string> cases[] = {
        {"127.0.0.1", port, "Adress(127.0.0.1:" + port + ") connect failed"},
        {"", port, "ConnectStateFailed: "},
        {std::string(300, 'x'), port, "ConnectStateFailed: "},  // no host has such a name
        {"127.0.0.1", "eighty", "ConnectStateFailed: "},
        {"127.0.0.1", "65536", "ConnectStateFailed: "},
    };
    for (const auto& [address, portText, error] : cases) {
        states.clear();
        errors.clear();
        NetFacade::SERVER_ADDRESS = address;
        NetFacade::SERVER_PORT = portText;
        EXPECT_TRUE(net.TryConnect(false, true));
        ASSERT_TRUE(AwaitState(ConnectStateFailed));
        EXPECT_THAT(errors, ElementsAre(StartsWith(error)));
    }
}

TEST_F(GameConnectionThreads, FramesMayBeCutAtEveryByte) {
    ASSERT_TRUE(Connect(server));
    const size_t size = Frames(0, 2).size();
    std::vector<size_t> everywhere;
    int sent = 0;
    for (size_t cut = 1; cut < size; ++cut, sent += 2) {
        server.Send({.bytes = Frames(sent, 2), .cutAt = {cut}});
        everywhere.push_back(cut);
    }
    server.Send({GameFrame{Note::unknownCode, Body(-1)}.Encode()});
    server.Send({.bytes = Frames(sent, 2), .cutAt = everywhere});

    ASSERT_TRUE(AwaitNumbers(sent + 2));
    EXPECT_EQ(numbers, Upto(sent + 2));
}

TEST_F(GameConnectionThreads, ALengthThatNoFrameHasBreaksTheLink) {
    for (const int32_t length : {-1, -10, INT32_MIN, INT32_MAX, net::maxBodyLength + 1}) {
        ASSERT_TRUE(Connect(server));
        errors.clear();
        server.Send({GameFrame{.code = Note::usualCode, .body = Body(1), .claimedLength = length}.Encode()});
        ASSERT_TRUE(AwaitState(ConnectStateBreak)) << length;
        EXPECT_THAT(errors, Contains("Socket fatal exception, disconnect..."));
    }
    EXPECT_THAT(numbers, testing::IsEmpty());
}

TEST_F(GameConnectionThreads, WhatCameWholeBeforeABadFrameIsDispatched) {
    ASSERT_TRUE(Connect(server));
    Bytes bytes = Frames(0, 40);
    std::ranges::copy(GameFrame{.claimedLength = -1}.Encode(), std::back_inserter(bytes));
    server.Send({bytes});
    ASSERT_TRUE(StepUntil([&] { return net.socket().socketError(); }));
    ASSERT_TRUE(AwaitState(ConnectStateBreak));
    EXPECT_EQ(numbers, Upto(40));
}

TEST_F(GameConnectionThreads, AFrameThatNeverEndsLeavesNothingForTheNextConnection) {
    ASSERT_TRUE(Connect(server));
    server.Send({.bytes = GameFrame{.code = Note::usualCode, .body = Body(1), .claimedLength = 50'000'000}.Encode(),
                 .thenDrop = true});
    ASSERT_TRUE(AwaitState(ConnectStateBreak));

    ASSERT_TRUE(Connect(server));
    server.Send({Frames(2)});
    ASSERT_TRUE(AwaitNumbers(1));
    EXPECT_THAT(numbers, ElementsAre(2));
}

TEST_F(GameConnectionThreads, TheServersLastWordArrivesAndTheBreakIsToldTwice) {
    ASSERT_TRUE(Connect(server));
    states.clear();
    Clock::Advance(57);
    server.Send({.bytes = Frames(9), .thenDrop = true});
    ASSERT_TRUE(StepUntil([&] { return net.socket().socketError(); }));
    net.Update();
    net.Update();

    EXPECT_THAT(numbers, ElementsAre(9));
    EXPECT_THAT(states, ElementsAre(ConnectStateBreak, ConnectStateNone));
    EXPECT_THAT(errors, ElementsAre("Socket receive error: 0", "Socket Break, Time:50", "socket error"));
}

TEST_F(GameConnectionThreads, AFrameDispatchesSixteenMessagesAtMost) {
    ASSERT_TRUE(Connect(server));
    server.Send({Frames(0, 40)});
    server.Send({GameFrame{100}.Encode()});
    ASSERT_TRUE(StepUntil([&] { return CountOf("ReciveThread_PlayerInfo") == 1; }));
    for (const int handled : {16, 32, 40}) {
        net.Update();
        EXPECT_EQ(numbers, Upto(handled));
    }
}

TEST_F(GameConnectionThreads, SilenceBreaksTheLinkOnlyOnceTheGameIsEntered) {
    int beats = 0;
    net.heartBeatAction = [&] {
        if (++beats > 1) throw std::runtime_error("the scripts' fault");
    };
    const auto connectedAfter = [&](double seconds) {
        Clock::Advance(seconds);
        if (!engine::Guarded([&] { net.Update(); })) net.Update();  // the next frame's
        return net.isConnected();
    };
    EXPECT_FALSE(connectedAfter(100));
    EXPECT_EQ(beats, 0);
    ASSERT_TRUE(Connect(server));
    EXPECT_TRUE(connectedAfter(4.9));
    EXPECT_EQ(beats, 1);
    EXPECT_TRUE(connectedAfter(60.1)) << "nothing was received yet";
    EXPECT_EQ(beats, 2);

    HotFixUtilHelper::SetField("ClientStateManager", "state", 4);
    EXPECT_TRUE(connectedAfter(60));
    EXPECT_TRUE(connectedAfter(60));
    HotFixUtilHelper::SetField("ClientStateManager", "state", 5);
    EXPECT_TRUE(connectedAfter(30));

    Clock::Advance(500);
    net.ResetHeartTimeoutFromApplicationPause();
    EXPECT_TRUE(connectedAfter(10));
    EXPECT_FALSE(connectedAfter(1));
    EXPECT_EQ(states.back(), ConnectStateBreak);
    EXPECT_THAT(errors, Contains(StartsWith("socket heart timeout,current:")));
}

TEST_F(GameConnectionThreads, ASendFromAnotherThreadWaitsForTheScheduler) {
    ASSERT_TRUE(Connect(server));
    std::jthread([&] { net.SendMessage(MakeRef<Note>(1)); }).join();
    net.SendMessage(MakeRef<Note>(0));
    TaskScheduler::instance().Update();

    ASSERT_TRUE(AwaitNumbers(2));
    EXPECT_EQ(numbers, Upto(2));
    EXPECT_EQ(CountOf("MessageNotInMainThread"), 1);
}

TEST_F(GameConnectionThreads, AConnectThatWasGivenUpIsNeverRevived) {
    AimAt(server);
    net.TryConnect(false, true);
    while (server.Frames().ConnectionCount() == 0) std::this_thread::yield();
    net.CloseConnection();
    ASSERT_TRUE(AwaitOpen(server, 1, 0));

    server.Frames().SetDoor(Door::Silent);
    net.TryConnect(false, true);
    StepFrames(3);
    net.CloseConnection();  // must not wait for the connect
    StepFrames(3);
    EXPECT_EQ(net.socket().connectState(), ConnectStateNone);
    EXPECT_EQ(CountOf("ConnectCB_Succ") + CountOf("ConnectCB_Fail"), 0);
}

TEST_F(GameConnectionThreads, EveryCallbackMayCloseAndConnect) {
    std::string armed;
    const auto reached = [&](std::string_view place) {
        if (armed.empty() || !place.starts_with(armed)) return;
        armed.clear();
        net.CloseConnection();
        net.TryConnect(false, true);
    };
    net.onSocketErrorEvent = net.onSocketBILogEvent = reached;
    net.heartBeatAction = [&] { reached("heartbeat"); };
    net.SetUpdateCallback([&](auto) { reached("update"); });
    net.connectStateChangeEvent.Add([&](State state) { reached(engine::EnumName(state)); }).Keep();
    Handle("Other", [&](Note&) { reached("handler"); });

    AimAt(server);
    for (const char* place :
         {"Try connect", "SocketClient Close() start", "ConnectStateTryConnect", "update", "ConnectStateConnected",
          "heartbeat", "handler", "Socket receive error", "socket error", "ConnectStateBreak"}) {
        SCOPED_TRACE(place);
        armed = place;
        Clock::Advance(6);
        net.TryConnect(false, true);
        net.Update();
        ASSERT_TRUE(UpdateUntil([&] { return armed.empty() || net.isConnected(); }));
        if (!armed.empty()) {
            net.SendMessage(MakeRef<Note>(0, "", 8));
            ASSERT_TRUE(UpdateUntil([&] { return armed.empty() || net.ProcessedServerSeq() != 0; }));
        }
        if (!armed.empty()) server.Frames().Drop();
        ASSERT_TRUE(UpdateUntil([&] { return armed.empty(); }));

        numbers.clear();
        net.SendMessage(MakeRef<Note>(1));
        ASSERT_TRUE(AwaitNumbers(1));
        ASSERT_TRUE(UpdateUntil([&] { return server.Frames().OpenCount() == 1; }));
    }
}

TEST_F(GameConnectionThreads, AnEarlySocketIsTakenOverOnlyWhileItIsGood) {
    AimAt(server);
    engine::Prefs::Set("early", "127.0.0.1|" + NetFacade::SERVER_PORT);
    const auto preConnect = [&] {
        errors.clear();
        net.preConnect("early");
        return UpdateUntil([&] { return std::ranges::count(errors, "pre connect success") == 1; });
    };

    ASSERT_TRUE(preConnect() && preConnect());
    ASSERT_TRUE(AwaitOpen(server, 2, 1)) << "the first is closed";
    Clock::Advance(29.999);
    net.TryConnect(false, true);
    net.SendMessage(MakeRef<Note>(1));
    ASSERT_TRUE(AwaitNumbers(1));
    EXPECT_EQ(server.Frames().ConnectionCount(), 2);

    ASSERT_TRUE(preConnect());
    Clock::Advance(30);
    net.TryConnect(false, true);
    ASSERT_TRUE(AwaitOpen(server, 4, 1) && AwaitEvent("Close_PreSocket"));

    const support::LogCapture log;
    engine::Prefs::Set("early", "no address|80");
    net.preConnect("early");
    EXPECT_THAT(log.Lines(), Contains(StartsWith("SOCKET ADDRESS ERROR:")));
}

TEST_F(GameConnectionThreads, LateRequestsAndGapsInTheirOrderAreReported) {
    struct Broken : Note {
        void Encode(ProtoWriter&) override { throw std::runtime_error("its order id is used up"); }
    };
    AimAt(server);
    net.TryConnect(false, true);
    net.SendMessage(MakeRef<Note>(0));
    Clock::Advance(0.25);
    ASSERT_TRUE(UpdateUntil([&] { return !errors.empty(); }));
    net.SendMessageWithExtraParam(MakeRef<Note>(1, "", 8), true, false);
    EXPECT_THROW(net.SendMessage(MakeRef<Broken>()), std::runtime_error);
    net.SendMessage(MakeRef<Note>(2, "", 8));
    Step(0);
    EXPECT_THAT(errors, ElementsAre(StartsWith("Send Warning: > 200 EndSend OrderID[0] time:0, wait:2"),
                                    "orderId error, sendOrder:0 current:2 Other Note"));
}

TEST_F(GameFixture, ScriptsReachTheFacadeAndTheStreams) {
    AddGameNetTypes();
    engine::Domain domain;
    domain.AddListedTypes();
    support::CompileScript(domain, R"(
        ProtoWriter@ output;
        void Packed() { output.WriteSInt32(-2); }
        void Encode(ProtoWriter@ stream) {
            @output = stream;
            stream.WriteTag(1, WireType::LengthDelimited);
            stream.WriteString("name");
            stream.WriteTag(2, WireType::LengthDelimited);
            stream.WriteBlock(Packed);
        }
        void Decode(ProtoReader@ input) {
            Check(input.ReadTag() == ProtoWriter::MakeTag(1, WireType::LengthDelimited));
            Check(input.ReadString() == "name");
            input.ReadTag();
            input.SkipLastField();
            Check(input.ReadTag() == 0);
            NetFacade::SERVER_PORT = "81";
            Check(!NetFacade::instance().isConnected());
        })");
    const auto writer = MakeRef<ProtoWriter>();
    support::CallScript(domain, "Encode", {writer});
    support::CallScript(domain, "Decode", {MakeRef<ProtoReader>(writer->Written())});
    EXPECT_EQ(NetFacade::SERVER_PORT, "81");
}

// The client comes back as the scripts do: it says which message it handled last, hears which request the server got
// last, and each side sends the rest again.
using ReconnectThreads = GameFixture;

TEST_F(ReconnectThreads, EachRequestIsAnsweredExactlyOnceThroughAThousandBreaks) {
    constexpr int resumeCode = 9;
    constexpr int breaks = 1000;
    constexpr int inFlight = 8;
    std::vector<int> executed;
    std::mt19937 serverDice(1);
    GameServer server(
        [&](GameServer& self, const GameFrame& request) {
            Note note;
            ThriftSerialize::DeSerialize(&note, request.body, false);
            if (request.code == resumeCode) {
                self.ResendAfter(note.number);
                return self.Send({GameFrame{resumeCode, Body(self.LastOrderId())}.Encode()});
            }
            executed.push_back(note.number);
            const bool fatal = note.text == "fatal";
            if (fatal && serverDice() % 2) self.Frames().Drop();
            self.Push(request.code, request.body);
            if (fatal) self.Frames().Drop();
        },
        {.unorderedCodes = {resumeCode}});

    bool resumed = false;
    Handle("Other", [&](Note& note) { resumed = net.SendMessageReconnect(note.number); });
    ASSERT_TRUE(Connect(server));

    std::mt19937 dice(2);
    int sent = 0;
    for (int i = 0; i < breaks; ++i) {
        const bool serverDrops = i % 2 == 0;
        const int fatal = serverDrops ? static_cast<int>(dice() % inFlight) : -1;
        for (int k = 0; k < inFlight; ++k) net.SendMessage(MakeRef<Note>(sent++, k == fatal ? "fatal" : ""));
        if (serverDrops) {
            ASSERT_TRUE(AwaitState(ConnectStateBreak));
        } else if (dice() % 2) {
            std::this_thread::yield();
        }

        // Now and then the link goes again, with what was resent somewhere on its way.
        do {
            resumed = false;
            net.TryConnect(false, false);
            net.SendMessage(MakeRef<Note>(sent++));
            net.SendMessageWithExtraParam(MakeRef<Note>(net.ProcessedServerSeq(), "", resumeCode), true, false);
            ASSERT_TRUE(UpdateUntil([&] { return resumed; })) << i;
        } while (dice() % 4 == 0);
        ASSERT_TRUE(UpdateUntil([&] { return std::ssize(numbers) >= sent; })) << i;
    }
    server.Frames().SetDoor(Door::Refusing);  // waits for the server's thread
    EXPECT_EQ(numbers, Upto(sent));
    EXPECT_EQ(executed, Upto(sent));
}

class ProxyRaceThreads : public GameFixture {
protected:
    ProxyRaceThreads() {
        AimAt(direct);
        engine::Deployment::Set(NetFacade::proxyHostSetting, "127.0.0.1");
        NetFacade::serverId = front.ServerId();
        NetFacade::forceUseProxy = true;
    }

    void Start(Door directDoor, Door proxyDoor) {
        direct.Frames().SetDoor(directDoor);
        front.Frames().SetDoor(proxyDoor);
        net.TryConnect(false, true);
    }

    void ExpectWinner(GameServer& winner) {
        net.SendMessage(MakeRef<Note>(1));
        ASSERT_TRUE(AwaitNumbers(1));
        EXPECT_EQ(winner.LastOrderId(), 0);
        EXPECT_EQ(NetFacade::connectProxy, &winner == &front);
        EXPECT_EQ(NetFacade::connectedPort, std::to_string(winner.Port()));
    }

    GameServer direct;
    GameServer front{GameServer::Echo, {.asProxy = true}};
};

TEST_F(ProxyRaceThreads, ALateProxyBeatsAnEarlyDirectConnection) {
    Start(Door::Open, Door::Silent);
    ASSERT_TRUE(AwaitEvent("ConnectDirectlyCB_StartTimer"));
    front.Frames().SetDoor(Door::Open);
    ExpectWinner(front);

    Clock::Advance(60);
    ASSERT_TRUE(AwaitOpen(direct, 1, 0));
    EXPECT_TRUE(net.isConnected());
}

TEST_F(ProxyRaceThreads, TheDirectConnectionWaitsOutTheWindowThoughTheProxyFailed) {
    Start(Door::Open, Door::Refusing);
    ASSERT_TRUE(AwaitEvent("ConnectDirectlyCB_StartTimer") && AwaitEvent("ConnectProxyCB_Fail"));
    Step(59.9f);
    EXPECT_FALSE(net.isConnected());
    Step(0.2f);
    ExpectWinner(direct);
}

TEST_F(ProxyRaceThreads, ADirectConnectionAfterTheWindowWinsAtOnce) {
    Start(Door::Open, Door::Silent);
    Clock::Advance(60);
    ExpectWinner(direct);
    EXPECT_EQ(CountOf("ConnectDirectlyCB_UseThis"), 1);
}

TEST_F(ProxyRaceThreads, AnEarlySocketToEitherSideSparesTheRace) {
    for (GameServer* side : {&direct, &front}) {
        errors.clear();
        numbers.clear();
        engine::Prefs::Set("early", "127.0.0.1|" + std::to_string(side->Port()));
        net.preConnect("early");
        ASSERT_TRUE(UpdateUntil([&] { return std::ranges::count(errors, "pre connect success") == 1; }));
        net.TryConnect(false, true);
        ExpectWinner(*side);
    }
    EXPECT_EQ(CountOf("ConnectDirectly") + CountOf("ConnectProxy"), 0);
}

TEST_F(ProxyRaceThreads, TwoFailuresAreToldOnce) {
    Start(Door::Refusing, Door::Refusing);
    ASSERT_TRUE(AwaitState(ConnectStateFailed));
    EXPECT_EQ(CountOf("ConnectDirectlyCB") + CountOf("ConnectProxyCB"), 2);
    EXPECT_EQ(CountOf("ConnectCB_Fail"), 1);
}

TEST_F(ProxyRaceThreads, ClosingEndsTheRace) {
    Start(Door::Open, Door::Refusing);
    ASSERT_TRUE(AwaitEvent("ConnectDirectlyCB_StartTimer"));
    net.CloseConnection();
    ASSERT_TRUE(AwaitOpen(direct, 1, 0));
    Step(61);
    EXPECT_EQ(net.socket().connectState(), ConnectStateNone);
}

}  // namespace
}  // namespace game::net_test
