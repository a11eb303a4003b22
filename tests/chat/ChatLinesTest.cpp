#include "ChatFixture.h"

#include "chat/records/ChatPlayerData.h"
#include "chat/store/BroadCastManager.h"
#include "chat/text/WordFilter.h"
#include "config/ClientConfig.h"
#include "config/time/TimeUtils.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "engine/widgets/text/Markup.h"
#include "net/chat/ProtoDef.h"

#include <fmt/format.h>

#include <random>

namespace game {
namespace {

using namespace testing;
using namespace Protocol;
using loopback::ChatRoom;

class ChatLinesTest : public ChatServerTest {
protected:
    using Infos = std::vector<Ref<ChatInfo>>;

    static int Total(int64_t key) { return Cache().GetCountByType(key, ChatAllianceShowType::Nomal); }

    static Ref<SendMessage2WorldResp> News(Infos lines, std::string key = {}, std::string_view parameters = "{}") {
        return SendMessage2WorldResp::Make(std::move(lines), std::move(key), Chat().ParseParams(parameters));
    }

    void AskForOlder(int64_t key) {
        if (ChatKey::IsChannel(key)) {
            Chat().ReqChatListByType(ChatType(key), [this](ChatType type) { answered.push_back(int(type)); });
        } else {
            Chat().ReqPrivateChatListByType(key, [this](int64_t partner) { answered.push_back(partner); });
        }
    }

    // By more than the age of most lines.
    static void SetBehindTheServer() { ClientConfig::serverBaseTime -= 90 * 60 * 1000; }

    std::vector<int64_t> answered;
};

TEST_F(ChatLinesTest, TwoPlayersHearEachOtherAsTheyWrote) {
    const std::string odd = R"(O'Neil "&" 100%s {0} {{ \ [#003])";
    BecomePlayer(ann, odd);
    WordFilter::Instance().AddWord("noob");
    LogIn();
    BobLogsIn();
    const auto& appended = Hear("MSG_APPEND");

    const auto his = Info(0, ann, 0, "[FF0000]" + odd + "[-]", "en&4&900&0&0");  // he claims to be her, in vain
    BobSends(ProtoDef::SEND_WORLD_MESSAGE, SendMessage2WorldReq::Make(1, his));
    BobSends(ProtoDef::SEND_ALLIANCE_MESSAGE, SendMessage2AllianceReq::Make(1, his));
    BobSends(ProtoDef::SEND_PERSONAL, SendMessage2PlayerReq::Make(ann, his));
    bobsPushes.clear();
    for (const int64_t key : {ChatKey::world, ChatKey::alliance, bob}) {
        EXPECT_EQ(std::tuple(Newest(key).Src_msg(), Newest(key).from_id, Newest(key).vipLevel()),
                  std::tuple(odd, bob, 4));
        Say(key, "NOOB " + odd);
        EXPECT_EQ(std::tuple(Newest(key).Src_msg(), Newest(key).from_name), std::tuple("**** " + odd, odd));
        EXPECT_EQ(Total(key), 1002);
    }
    EXPECT_EQ(appended.size(), 6u);

    ASSERT_EQ(bobsPushes.size(), 3u);
    for (const GameBase::Packet& push : bobsPushes) {
        SendMessage2PlayerResp first;  // each of the three has its lines in field 1
        GameBase::NetObjDecoder::DeSerialize(push.data, first);
        EXPECT_EQ(*first.ChatInfo->Message, "**** " + odd);
        EXPECT_EQ(*first.ChatInfo->FromAllianceTag, push._PacketCmdID == ProtoDef::PUSH_ALLIANCE_MESSAGE ? "" : "OAK");
    }
    const auto sent = LastRequest<SendMessage2PlayerReq>(ProtoDef::SEND_PERSONAL).ChatInfo;
    EXPECT_EQ(std::tuple(*sent->Type, *sent->ToUid, *sent->ToName, *sent->Source),
              std::tuple(bob, bob, "Bob", "en&-1&0&0&0"));
}

TEST_F(ChatLinesTest, SeededPlayersAnswer) {
    LogIn();
    Chat().GetChatTypeList();
    for (const auto& [key, text, who] :
         {std::tuple<int64_t, const char*, const char*>{ChatKey::world, "Hi, Tove", "Tove"},
          {ChatKey::alliance, "hello all", "Mira"},
          {ChatRoom::Mira, "psst", "Mira"}}) {
        Say(key, text);
        EXPECT_EQ(Newest(key).from_name, who);
        EXPECT_EQ(TextsOf(key).at(1), text);
    }
}

TEST_F(ChatLinesTest, HistoryComesPageByPageAndARefusalIsNotItsEnd) {
    SetBehindTheServer();
    LogIn();
    const std::tuple<int64_t, int, int> cases[] = {
        {ChatKey::world, ProtoDef::CHAT_GET_WORLD_LIST, ChatRoom::seededWorldLines},
        {ChatKey::alliance, ProtoDef::CHAT_GET_ALLIANCE_LIST, ChatRoom::seededAllianceLines},
        {ChatRoom::Mira, ProtoDef::CHAT_GET_PRIVATE_LIST, ChatRoom::seededPrivateLines}};
    for (const auto& [key, command, count] : cases) {
        answered.clear();
        server.AnswerNext(command, ChatRoom::NotAllowed);
        size_t asked = 0;
        for (; std::ssize(LinesOf(key)->items) < Total(key) && asked < 20; ++asked) {
            AskForOlder(key);
            Settle();
        }
        EXPECT_EQ(answered, std::vector(asked, key));
        EXPECT_EQ(Total(key), count);
        const Ref<engine::List> lines = LinesOf(key);
        EXPECT_EQ(std::ssize(lines->items), count);
        EXPECT_TRUE(std::ranges::is_sorted(lines->items, std::greater(), [](auto& line) { return LineOf(line).id; }));
    }

    const auto& changes = Hear("MSG_APPEND");
    server.AnswerNext(ProtoDef::CHAT_CLEAR_LIST, ChatRoom::NotAllowed);
    for (const bool cleared : {false, true}) {
        Chat().ClearChatById(ChatRoom::Mira);
        Settle();
        EXPECT_EQ(TextsOf(ChatRoom::Mira).empty(), cleared);
        EXPECT_EQ(!changes.empty(), cleared);
    }
}

TEST_F(ChatLinesTest, APageThatWasAskedForBeforeALoginLeavesNoGap) {
    LogIn();
    const auto total = [] { return LinesOf(ChatKey::world)->items.size(); };
    Chat().isConnect = false;  // as while the link is away
    AskForOlder(ChatKey::world);
    auto news = MakeRef<ChatLoginResq>();
    for (int second = 0; second < 3; ++second)
        news->WorldChatInfos.push_back(Info(1, bob, Newest(ChatKey::world).id + 1000 + second));
    Push(ProtoDef::CHAT_LOGIN, news);
    EXPECT_THAT(answered, ElementsAre(ChatKey::world));
    EXPECT_EQ(total(), 3u);
    AskForOlder(ChatKey::world);
    Settle();
    EXPECT_EQ(total(), 3 + ChatRoom::linesPerPage);
}

TEST_F(ChatLinesTest, PrivateLinesStayWithTheirPartner) {
    constexpr int64_t large = int64_t(9) << 32 | 1;  // its low half is the world's key
    BecomePlayer(large);
    LogIn();
    BobLogsIn();
    BobSends(ProtoDef::SEND_PERSONAL, SendMessage2PlayerReq::Make(large, Info(0, bob, 0, "for you")));
    // A line without a receiver names him by its type.
    Push(ProtoDef::PUSH_PERSONAL_MESSAGE, SendMessage2PlayerResp::Make(Info(77, bob, 5, "for nobody")));
    Push(ProtoDef::PUSH_PERSONAL_MESSAGE, SendMessage2PlayerResp::Make(Info(1, bob, 6, "for you too")));
    Push(ProtoDef::PUSH_PERSONAL_MESSAGE, SendMessage2PlayerResp::Make(Info(int(bob), large, 7, "for him")));
    const auto late = Info(int(ann), bob, 8, "for the account before");
    late->ToUid = ann;
    Push(ProtoDef::PUSH_PERSONAL_MESSAGE, SendMessage2PlayerResp::Make(late));
    EXPECT_EQ(Total(bob), 1003);
    EXPECT_EQ(Total(ChatKey::world), 1000);
    EXPECT_EQ(Chat().GetChatTimeId(ChatKey::world), LineOf(LinesOf(ChatKey::world)->items.back()).id);
    EXPECT_THAT(TextsOf(0), IsEmpty());

    AskForOlder(ChatRoom::Mira);
    AskForOlder(bob);
    Settle();
    EXPECT_THAT(answered, ElementsAre(ChatRoom::Mira, bob));
    EXPECT_THAT(TextsOf(bob), UnorderedElementsAre("for you", "for you too", "for him"));
    EXPECT_EQ(TextsOf(ChatRoom::Mira).size(), ChatRoom::linesPerPage);

    const auto hers = MakeRef<ChatLoginResq>();
    hers->PlayersChatInfos.push_back(Info(1, ChatRoom::Mira, 1, "hers"));
    server.AnswerNext(ProtoDef::CHAT_GET_PRIVATE_LIST, 0, loopback::Encoded(*hers));
    AskForOlder(bob);
    Settle();
    EXPECT_EQ(TextsOf(ChatRoom::Mira).back(), "hers");
}

TEST_F(ChatLinesTest, WhatIsRefusedBannedOrUnreadableChangesNothing) {
    LogIn();
    Chat().SearchFriends("o");
    Settle();
    const auto state = [] {
        return std::tuple(TextsOf(1), TextsOf(2), TextsOf(5), Total(1), Total(2), Chat().GetChatTypeList()->items,
                          Chat().GetChatPlayerList(), Chat().searchPlayers);
    };
    const auto before = state();
    const auto& appended = Hear("MSG_APPEND");

    // A good beginning, then a cut.
    Bytes cut = loopback::Encoded(*News({Info(1, bob, 1), Info(1, bob, 2)}));
    cut.pop_back();
    for (const int command : {1701, 1702, 1703, 1704, 1705, 1707, 1716, 1722}) {
        server.Push(ann, command, cut);
        server.Push(ann, command, {}, ChatRoom::NotAllowed);
    }
    for (int command = 10501; command <= 10508; ++command) server.Push(ann, command, cut);
    for (const int command : {10501, 10502}) Push(command, News({Info(9, bob, 1), Info(1, bob, 2)}));
    Push(ProtoDef::PUSH_PERSONAL_MESSAGE, MakeRef<SendMessage2PlayerResp>());
    Push(ProtoDef::PUSH_ALLIANCE_INVITE, MakeRef<SendMessage2PlayerAllianceResp>());
    server.AnswerNext(ProtoDef::SEND_WORLD_MESSAGE, ChatRoom::NotAllowed);
    Say(ChatKey::world, "refused");
    Say(777, "to nobody");
    ChatPlayerData::Instance()->AllianceId = 0;
    Push(ProtoDef::PUSH_ALLIANCE_MESSAGE, News({Info(2, bob, 1)}));

    EXPECT_EQ(state(), before);
    EXPECT_THAT(appended, IsEmpty());
    EXPECT_FALSE(BroadCastManager::instance().GetBroadMessage());
    EXPECT_THAT(log.Lines(), AllOf(SizeIs(16), Each(HasSubstr("is dropped"))));
}

// Most changes leave a body readable, so they reach the records with odd numbers and broken texts.
TEST_F(ChatLinesTest, WhateverGarbledBodiesBringCanBeShown) {
    engine::Log::toConsole = false;
    LogIn();
    const auto report = Info(1, bob, 5, "[url=7*True*Orc*2*1*t*s*9*c*p*]名[/url]", "en&5&1200&3&0&2");
    const auto notice = Info(2, -1000, 6, "[FF0000]名 1:2",
                             "en&-1&0&0&0&0&" + Chat().PackJson(PackChatJsonType::ALLIANCE_PROMOTE, {"rank"},
                                                                "chat.system.promote", {"A", "B", "x"}));
    report->ToUid = ann;
    const Infos lines = {report, notice};
    const auto player = ChatPlayerInfo::Make(bob, 2, std::vector<std::string>{"1"}, "Bob", 1, "1", "OAK", true);
    const auto alliance = ChatAllianceInfo::Make(2, "f", "TAG", "Ash Riders", bob, "Bob", 3, 50, 5);
    const std::pair<int, Ref<Chat::MessageBase>> bodies[] = {
        {ProtoDef::CHAT_LOGIN, ChatLoginResq::Make(lines, lines, std::vector{player}, lines)},
        {ProtoDef::PUSH_WORLD_MESSAGE, News(lines, "notice", R"({"0": ["a"], "1": []})")},
        {ProtoDef::PUSH_ALLIANCE_MESSAGE, News(lines)},
        {ProtoDef::PUSH_PERSONAL_MESSAGE, SendMessage2PlayerResp::Make(report)},
        {ProtoDef::PUSH_ALLIANCE_INVITE, SendMessage2PlayerAllianceResp::Make(report, alliance)},
        {ProtoDef::PUSH_BROADCAST_MESSAGE, News(lines, "notice", R"({"0": ["a"], "1": []})")},
    };

    std::mt19937 random(1);
    const auto& appended = Hear("MSG_APPEND");
    for (int round = 0; round < 1200; ++round) {
        const auto& [command, body] = bodies[round % std::size(bodies)];
        GameBase::Packet packet{._PacketCmdID = int16_t(command), .data = loopback::Encoded(*body)};
        for (int i = 0; i < 3; ++i) packet.data[random() % packet.data.size()] = std::byte(random());
        Chat().isConnect = false;
        Cache().InitCache();
        engine::Dispatcher::SendNow(fmt::format("MSG_CHAT_{}", command), engine::ToValue(packet));

        for (const auto& each : Chat().GetChatPlayerList()) each->title();
        for (const Ref<engine::List> conversations = Chat().GetChatTypeList();
             const Value& item : conversations->items) {
            const ChatTypeVO& conversation = ConversationOf(item);
            std::string shown = conversation.typeTitle() + conversation.lastMesageTime();
            for (const Ref<engine::List> all = LinesOf(conversation.typeid_); const Value& line : all->items)
                shown += LineOf(line).title() + LineOf(line).messageSummaryWithName();
            engine::StripMarkup(MapLinks::MarkCoordinates(shown));
        }
    }
    EXPECT_GT(appended.size(), 120u);
}

TEST_F(ChatLinesTest, TheServersNoticesAreSystemLinesInThePlayersLanguage) {
    LogIn();
    const auto& banners = Hear("MSG_BROADCAST_MESSAGE");
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"notice", R"({"0": ["[FF0000]{1}[-] & Co", "x"], "item#3": ["y"]})", "{1} & Co won"},
        {"notice", R"({"0": [], "1": []})", ""},
        {"notice", "{}", ""},
        {"no such key {0", R"({"0": ["a"]})", ""},
        {"no such key {0}", R"({"0": ["a"]})", "no such key a"},
    };
    for (const auto& [key, parameters, text] : cases) {
        const int total = Total(ChatKey::world);
        const auto notice = News({Info(1, bob, 5, "first"), Info(1, bob, 5, "second")}, key, parameters);
        Push(ProtoDef::PUSH_WORLD_MESSAGE, notice, 5);  // a push's status means nothing
        EXPECT_EQ(Total(ChatKey::world), total + 2);
        EXPECT_EQ(std::tuple(TextsOf(1)[0], TextsOf(1)[1], Newest(1).title(), Newest(1).signVo->type),
                  std::tuple(text, text, "System", ChatSignType::WORLD_BROADCAST));

        Push(ProtoDef::PUSH_BROADCAST_MESSAGE, notice);
        EXPECT_EQ(BroadCastManager::instance().GetBroadMessage()->Src_msg(), text);
        EXPECT_EQ(BroadCastManager::instance().GetBroadMessage()->Src_msg(), "second");
    }
    EXPECT_EQ(banners.size(), 2 * std::size(cases));

    Chat().CurrentTypeId = ChatKey::world;
    Chat().SendMessage("hear me", true);
    Settle();
    EXPECT_EQ(BroadCastManager::instance().GetBroadMessage()->messageSummaryWithName(), "[OAK]Ann:hear me");
}

TEST_F(ChatLinesTest, AnAlliancesNoticeSurvivesAnyName) {
    LogIn();
    Chat().SendAlliancePosToMessage(AllianceBehaviourType::PROMOTE, "[b]Salt & \"Pepper\"", "{0}<JSON>", "rank");
    Settle();
    EXPECT_TRUE(Newest(ChatKey::alliance).HavePack());
    EXPECT_EQ(Newest(ChatKey::alliance).messageSummaryWithName(), "System:{0}<JSON> made Salt & \"Pepper\" Officer");
}

TEST_F(ChatLinesTest, OneBookmarkIsSharedAMinute) {
    BecomePlayer(ann, "Ann", 0);
    LogIn();
    const auto& tips = Hear("MSG_LOG_UIMSG");
    Chat().ShareBookMarks(12, 300, 400);
    Chat().ShareBookMarksTo(ChatType::ALLIANCE);
    Chat().ShareBookMarksTo(ChatType::WORLD);
    Settle();
    EXPECT_EQ(Newest(1).Src_msg(),
              "[000000]See [url=vavedu_zozirara*12*300*400*$][u][AEE75C]K12 X300 Y400[-][/u][/url]");
    for (const double seconds : {59.5, 1.0}) {
        engine::Clock::Advance(seconds);
        Chat().ShareBookMarksTo(ChatType::WORLD);
    }
    EXPECT_THAT(tips, ElementsAre("chat.sharebookmark.tip", "chat.sharebookmark.world.success",
                                  "chat.sharebookmark.time", "chat.sharebookmark.world.success"));
}

TEST_F(ChatLinesTest, AnotherAllianceBringsItsOwnLines) {
    SetBehindTheServer();
    BecomePlayer(ann, "Ann", 8);
    LogIn();
    Say(ChatKey::alliance, "of the old one");
    ChatPlayerData::Instance()->AllianceId = ChatRoom::seededAlliance;
    server.AnswerNext(ProtoDef::CHAT_CHANGE_ALLIANCE, ChatRoom::NotAllowed);
    engine::Dispatcher::SendNow("MSG_ALLIANCE_MYALLIANCE_UPDATE");
    Settle();
    Push(ProtoDef::CHAT_CHANGE_ALLIANCE, MakeRef<TrumpetResp>());  // nobody waits for it any more
    EXPECT_THAT(TextsOf(ChatKey::alliance), ElementsAre("of the old one"));

    engine::Dispatcher::SendNow("MSG_ALLIANCE_MYALLIANCE_UPDATE");
    Settle();
    EXPECT_THAT(TextsOf(ChatKey::alliance), AllOf(SizeIs(ChatRoom::linesPerPage), Not(Contains("of the old one"))));
    EXPECT_GT(Newest(ChatKey::alliance).id, TimeUtils::ServerTime());
    EXPECT_EQ(Chat().GetChatPlayerListByType(ChatPlayerType::ALLIANCE).size(), 2u);

    ChatPlayerData::Instance()->AllianceId = 0;
    engine::Dispatcher::SendNow("MSG_ALLIANCE_MYALLIANCE_UPDATE");
    Settle();
    EXPECT_THAT(Chat().GetChatPlayerListByType(ChatPlayerType::ALLIANCE), IsEmpty());
}

}  // namespace
}  // namespace game
