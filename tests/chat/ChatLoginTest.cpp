#include "ChatFixture.h"

#include "chat/logic/ChatSocket.h"
#include "chat/logic/ChatViews.h"
#include "chat/records/ChatPlayerData.h"
#include "engine/core/types/TypeOf.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"
#include "net/chat/ProtoDef.h"
#include "ui/widgets/Indicator.h"

#include <thread>

namespace game {
namespace {

using namespace testing;
using loopback::ChatRoom;
using Door = loopback::FrameServer::Door;

using ChatLoginTest = ChatServerTest;
using ChatLoginThreads = ChatServerTest;

TEST_F(ChatLoginTest, OneLoginBringsLinesAndFriends) {
    const auto& successes = Hear("MSG_ON_CHAT_LOGIN_SUCCESS");
    Start();
    LogIn();
    engine::Dispatcher::SendNow("MSGP_10000");
    Push(ProtoDef::CHAT_LOGIN, MakeRef<Protocol::ChatLoginResq>());
    EXPECT_EQ(successes.size(), 1u);
    EXPECT_EQ(server.Frames().ConnectionCount(), 1);
    EXPECT_THAT(server.RequestsFor(ProtoDef::CHAT_LOGIN),
                ElementsAre(loopback::Encoded(*Protocol::ChatLoginReq::Make(
                    ann, 1, 1, 1646201709, 1646201709, "Ann", "7", "1", "OAK", "secret token", 0, "0&1.2", "pt"))));

    for (const int64_t channel : {ChatKey::world, ChatKey::alliance}) {
        EXPECT_EQ(LinesOf(channel)->items.size(), ChatRoom::linesAtLogin);
        EXPECT_EQ(Chat().GetChatTimeId(channel), LineOf(LinesOf(channel)->items.back()).send_time);
        EXPECT_EQ(Cache().GetCountByType(channel, ChatAllianceShowType::Nomal), 1000);
    }
    EXPECT_EQ(Chat().GetPrivateChatTypeList().at(0)->typeTitle(), "[K-1][OAK]Mira");
    EXPECT_TRUE(Chat().IsNewFriend(ChatRoom::Tove) && Chat().IsBlackFriend(ChatRoom::Grim));
    EXPECT_EQ(Chat().GetFriendTypeTitle(ChatPlayerType::MY_FRIEND, ""), "Friends(1/2)");
    EXPECT_EQ(Chat().GetFriendTypeTitle(ChatPlayerType::MY_FRIEND, "Br"), "Friends(0/1)");
    EXPECT_EQ(Chat().GetChatPlayerList("Tov").size(), 5u);  // and four headers
    EXPECT_THAT(server.RequestsFor(ProtoDef::CHAT_GET_ALLIANCE_INVITE_LIST), IsEmpty());
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(ChatLoginTest, ARefusedOrUnreadableLoginIsRepeatedEveryFifteenSeconds) {
    const auto& refusals = Hear("CHAT_NET_STATUSERROR");
    const auto& replies = Hear("MSG_CHAT_1700");
    server.AnswerNext(ProtoDef::CHAT_LOGIN, ChatRoom::NotAllowed);
    server.AnswerNext(ProtoDef::CHAT_LOGIN, 0, {std::byte(0x0A)});
    Start();
    for (size_t tries = 1; tries <= 2; ++tries) {
        ASSERT_TRUE(StepUntil([&] { return replies.size() == tries; }));
        Step(14.5);
        Settle();
        EXPECT_EQ(replies.size(), tries);
        EXPECT_FALSE(Chat().isConnect);
        Step(1);
    }
    EXPECT_TRUE(StepUntil([] { return Chat().isConnect; }));
    EXPECT_THAT(refusals, Contains(Value("Not allowed")));
}

TEST_F(ChatLoginThreads, WhatIsTypedWhileTheServerRestartsArrivesAtOnce) {
    LogIn();
    const auto& attempts = Hear("CHAT_CONNECTING");
    engine::Clock::Advance(3);  // so soon after the last it wouldn't connect
    Chat().CurrentTypeId = ChatKey::world;
    ChatSocket::instance().client->socketClient->set_CanSendMessage(false);
    Chat().SendMessage("the link didn't take it", false);
    server.Frames().Drop();
    ASSERT_TRUE(StepUntil([] { return !ChatSocket::instance().NetConnectState(); }));
    Chat().SendMessage("typed meanwhile", false);
    StepFrames(2, 1);
    EXPECT_EQ(attempts.size(), 1u);
    ASSERT_TRUE(StepUntil([] { return Chat().isConnect; }));
    Settle();
    EXPECT_EQ(Newest(ChatKey::world).Src_msg(), "typed meanwhile");
    EXPECT_EQ(TextsOf(ChatKey::world).at(1), "the link didn't take it");
}

TEST_F(ChatLoginTest, WhatIsTypedBeforeALoginWaitsUntilOneSucceeds) {
    server.AnswerNext(ProtoDef::CHAT_LOGIN, ChatRoom::NotAllowed);
    const auto& replies = Hear("MSG_CHAT_1700");
    Start();
    ASSERT_TRUE(StepUntil([&] { return !replies.empty(); }));
    Chat().CurrentTypeId = ChatKey::world;
    Chat().SendMessage("still here?", false);
    Settle();
    EXPECT_TRUE(ChatSocket::instance().ContainCMD(ProtoDef::SEND_WORLD_MESSAGE));
    Step(15.5);
    ASSERT_TRUE(StepUntil([] { return Chat().isConnect; }));
    Settle();
    EXPECT_EQ(Newest(ChatKey::world).Src_msg(), "still here?");
    EXPECT_FALSE(ChatSocket::instance().ContainCMD(ProtoDef::SEND_WORLD_MESSAGE));
}

// As after the phone has slept: replies from before are handled while the next link is made, or later.
TEST_F(ChatLoginTest, ALateReplyToTheLastLinksLoginDoesNotPassForTheNewOne) {
    LogIn();
    for (const std::string moment : {"CHAT_CONNECTING", "CHAT_CONNECT_SUCCESS"}) {
        const auto news = MakeRef<Protocol::ChatLoginResq>();
        news->WorldChatInfos.push_back(Info(1, bob, Newest(ChatKey::world).id + 1, moment));
        server.AnswerNext(ProtoDef::CHAT_LOGIN, 0, loopback::Encoded(*news));
        const Subscription late = engine::Dispatcher::Add(moment, [](const auto&) {
            engine::Dispatcher::SendNow("MSG_CHAT_1700",
                                        engine::ToValue(GameBase::Packet{._PacketCmdID = ProtoDef::CHAT_LOGIN}));
        });
        engine::Clock::Advance(3);
        server.Frames().Drop();
        ASSERT_TRUE(StepUntil([] { return !ChatSocket::instance().NetConnectState(); }));
        Step(1.1f);
        EXPECT_TRUE(StepUntil([&] { return Newest(ChatKey::world).Src_msg() == moment; })) << moment;
    }
}

TEST_F(ChatLoginTest, AnAllianceThatChangesWhileTheLinkIsDownBringsItsLines) {
    BecomePlayer(ann, "Ann", 8);
    LogIn();
    const auto joins = [](int64_t alliance) {
        ChatPlayerData::Instance()->AllianceId = alliance;
        engine::Dispatcher::SendNow("MSG_ALLIANCE_MYALLIANCE_UPDATE");
    };
    ChatSocket::instance().client->socketClient->set_CanSendMessage(false);  // the link doesn't take it
    joins(0);
    server.Frames().Drop();
    ASSERT_TRUE(StepUntil([] { return !ChatSocket::instance().NetConnectState(); }));
    joins(ChatRoom::seededAlliance);
    ASSERT_TRUE(StepUntil([] { return ChatSocket::instance().NetConnectState(); }, 0.5));
    ASSERT_TRUE(StepUntil([] { return Chat().isConnect; }));
    Settle();
    Say(ChatKey::alliance, "I am new here");
    EXPECT_EQ(Newest(ChatKey::alliance).Src_msg(), "I am new here");
    EXPECT_EQ(TextsOf(ChatKey::alliance).size(), ChatRoom::linesAtLogin + 1);
}

TEST_F(ChatLoginThreads, ACutLinkMendsItselfAndBringsWhatWasMissed) {
    LogIn();
    BobLogsIn();
    Chat().ReqChatListByType(ChatType::WORLD);
    Settle();
    const Value oldest = LinesOf(ChatKey::world)->items.back();
    const auto& attempts = Hear("CHAT_CONNECTING");
    server.Frames().SetDoor(Door::Refusing);
    server.Frames().Drop(1);
    ASSERT_TRUE(StepUntil([&] { return attempts.size() >= 2; }, 0.5));
    EXPECT_FALSE(Chat().isConnect);

    Chat().CurrentTypeId = ChatKey::world;
    Chat().SendMessage("from the dark", false);
    bobsLink->Send(ProtoDef::SEND_WORLD_MESSAGE, Protocol::SendMessage2WorldReq::Make(1, Info(1, bob, 0, "meanwhile")));
    ASSERT_TRUE(StepUntil([&] { return server.RequestsFor(ProtoDef::SEND_WORLD_MESSAGE).size() == 1; }));
    server.Frames().SetDoor(Door::Open);

    // The clock runs only up to the next attempt, which then takes the time it needs.
    const size_t failed = attempts.size();
    ASSERT_TRUE(StepUntil([&] { return attempts.size() > failed || ChatSocket::instance().NetConnectState(); }, 0.5));
    ASSERT_TRUE(StepUntil([] { return Chat().isConnect; }));
    Say(ChatKey::world, "back");
    EXPECT_THAT(TextsOf(ChatKey::world), IsSupersetOf({"meanwhile", "from the dark"}));
    EXPECT_EQ(Newest(ChatKey::world).Src_msg(), "back");
    EXPECT_EQ(LinesOf(ChatKey::world)->items.back(), oldest);
    EXPECT_EQ(Chat().GetChatTimeId(ChatKey::world), LineOf(oldest).id);
}

TEST_F(ChatLoginTest, EachErrorInARowWaitsFiveSecondsLongerUntilASuccess) {
    const auto& attempts = Hear("CHAT_CONNECTING");
    engine::Deployment::Set(ChatManager::hostSetting, "");  // such an attempt never ends by itself
    Start();
    Step(0);
    engine::Heartbeat::beat.Clear();  // the watch over the link would step in after 15 s
    ChatSocket& socket = ChatSocket::instance();
    const auto failAndAwaitTheNext = [&](float delay) {
        const size_t before = attempts.size();
        socket.client->onError("broken", false, 0);
        Step(delay - 0.5f);
        EXPECT_EQ(attempts.size(), before) << delay;
        Step(1);
        EXPECT_EQ(attempts.size(), before + 1) << delay;
    };
    for (const float delay : {10, 15, 20}) failAndAwaitTheNext(delay);
    EXPECT_THAT(log.Lines(), Contains("chatNewConnectError!!!broken"));

    socket.Connect("127.0.0.1", server.Port());  // from the next attempt on
    failAndAwaitTheNext(25);
    ASSERT_TRUE(StepUntil([&] { return socket.NetConnectState(); }));
    socket.Connect("", 0);
    socket.client->Disconnect();
    engine::Dispatcher::SendNow("CHAT_CONNECT_ERROR");
    failAndAwaitTheNext(10);
}

TEST_F(ChatLoginTest, TheIndicatorOfTheViewOnShowFollowsTheLink) {
    LogIn();
    Indicator& indicators = Indicator::Instance();
    ChatViews::Instance().isWindowOpen = [] { return true; };
    const auto& errors = Hear("CHAT_CONNECT_ERROR");
    const auto& successes = Hear("MSG_ON_CHAT_LOGIN_SUCCESS");

    engine::Application::reachability = engine::Reachability::NotReachable;
    Step(1.1f);
    for (const int key : {ChatSocket::CHAT_BAR, ChatSocket::CHAT_KEY}) {
        const auto request = MakeRef<IndicatorVO>();
        request->trigger = engine::World::Create("view");
        indicators.Show(key, request.Get());
    }
    Step(1.1f);
    EXPECT_EQ(errors.size(), 1u);

    engine::Application::reachability = engine::Reachability::Carrier;
    StepFrames(2, 1.1f);
    EXPECT_TRUE(indicators.GetIndicator(ChatSocket::CHAT_BAR_STRING));
    EXPECT_FALSE(indicators.GetIndicator(ChatSocket::CHAT_KEY_STRING));
    EXPECT_EQ(successes.size(), 1u);
}

TEST_F(ChatLoginTest, ARequestIsAwaitedOnlyUntilItIsSent) {
    LogIn();
    const ChatSocket& socket = ChatSocket::instance();
    socket.client->socketClient->set_CanSendMessage(false);
    Chat().SearchFriends("Mira");
    StepFrames(3);
    EXPECT_TRUE(socket.ContainCMD(ProtoDef::CHAT_SEARCH_FRIEND));

    // No frame passes, so the reply is not handled.
    socket.client->socketClient->set_CanSendMessage(true);
    while (server.RequestsFor(ProtoDef::CHAT_SEARCH_FRIEND).empty()) std::this_thread::yield();
    EXPECT_FALSE(socket.ContainCMD(ProtoDef::CHAT_SEARCH_FRIEND));
}

TEST_F(ChatLoginTest, AnotherAccountLogsInOnTheStandingLink) {
    LogIn();
    Chat().isConnect = false;  // as while a login is under way
    Chat().CurrentTypeId = ChatKey::world;
    Chat().SendMessage("in Ann's name", false);
    Chat().ClearData();
    BecomePlayer(bob, "Bob", 0);
    LogIn();
    EXPECT_THAT(server.RequestsFor(ProtoDef::SEND_WORLD_MESSAGE), IsEmpty());
    EXPECT_EQ(server.Frames().ConnectionCount(), 1);
    EXPECT_THAT(TextsOf(ChatKey::alliance), IsEmpty());
    EXPECT_EQ(Chat().GetAllianceInviteCount(), 2);
}

TEST_F(ChatLoginTest, WhatALinkDidNotTakeIsSentInNobodyElsesName) {
    LogIn();
    ChatSocket::instance().client->socketClient->set_CanSendMessage(false);
    Chat().CurrentTypeId = ChatKey::world;
    Chat().SendMessage("in Ann's name", false);
    server.Frames().Drop();
    ASSERT_TRUE(StepUntil([] { return !ChatSocket::instance().NetConnectState(); }));
    BecomePlayer(bob, "Bob", 0);
    Chat().ReqChatFriendsList();  // ahead of the new link
    ASSERT_TRUE(StepUntil([] { return ChatSocket::instance().NetConnectState(); }, 0.5));
    ASSERT_TRUE(StepUntil([] { return Chat().isConnect; }));
    Settle();
    EXPECT_THAT(server.RequestsFor(ProtoDef::SEND_WORLD_MESSAGE), IsEmpty());
}

}  // namespace
}  // namespace game
