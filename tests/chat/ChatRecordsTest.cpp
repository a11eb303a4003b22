#include "ChatFixture.h"

#include "chat/records/ChatPlayerData.h"
#include "chat/records/ChatSource.h"
#include "chat/store/LocalDataManager.h"
#include "engine/device/Prefs.h"

#include <random>
#include <set>

namespace game {
namespace {

using namespace testing;

class ChatRecordsTest : public ChatTest {
protected:
    ChatRecordsTest() { Cache().InitCache(); }

    static engine::List At(int64_t key, std::initializer_list<int64_t> times) {
        engine::List lines;
        for (const int64_t time : times) {
            const int64_t sender = ChatKey::IsChannel(key) ? bob : key;
            lines.items.emplace_back(ChatVO::Make(*Info(int(key), sender, time, std::to_string(time)), key));
        }
        return lines;
    }
};

TEST_F(ChatRecordsTest, ALineShowsWhatItsKindAndSourceSay) {
    const auto packed = [](std::string_view json) { return "en&-1&0&0&0&0&<JSON>" + std::string(json) + "<JSON>"; };
    const std::string promotion = R"({"key":"chat.system.promote","pars":["A","B","x"],"otherPars":["rank"],"type":2})";
    struct Case {
        int type;
        int64_t from;
        std::string text, source, shown;
        std::optional<ChatSignType> sign;
        bool signHeight = false;
    };
    using enum ChatSignType;
    const Case cases[] = {
        {1, bob, "[FF0000]red[-] [url=x][u]link[/u][/url] [#003]", "en", "red link [#003]"},
        {1, bob, "[67ad3d]place", "en&5&1200&3&0&1", "[007625]place", BOOKMARK},
        {1, -1000, "[FF0000]news", "en&-1&0&0&1", "[FF0000]news", WORLD_BROADCAST},
        {6, bob, "[FF0000]news", "en", "[FF0000]news"},
        {2, bob, "mine", "en&x&&0&0&2", "chat.power.title", ASSISTANT, true},
        {1, bob, "[url=7*True*[b]Orc*2*1*t*s*9*c*p*]x[/url]", "en", "Beat Orc", REPORT, true},
        {1, bob, "[url=7*False*{0}*2*1*t*s*9*c*p*]x[/url]", "en", "Lost to {0}", REPORT, true},
        {1, bob, "[url=7*True*Orc*2*1*t*s*9*c*p]x[/url]", "en", "x"},
        {1, bob, "[url=id*True*Orc*2*1*t*s*9*c*p*]x[/url]", "en", ""},
        {2, -1000, "theirs", packed(promotion), "B made A Officer", ALLIANCE_BEHAVIOUR},
        {2, bob, "his", packed(promotion), "his"},
        {2, -1000, "theirs", packed(R"({"key":"k","pars":["A"],"type":2})"), "", ALLIANCE_BEHAVIOUR},
        {2, -1000, "theirs", packed(R"({"key":"{0} {","pars":["A"]})"), "", ALLIANCE_BEHAVIOUR},
        {2, -1000, "theirs", packed(""), "", ALLIANCE_BEHAVIOUR},
    };
    for (const auto& [type, from, text, source, shown, sign, signHeight] : cases) {
        SCOPED_TRACE(text + " " + source);
        const Ref<ChatVO> line = ChatVO::Make(*Info(type, from, 5, text, source), type);
        EXPECT_EQ(line->Src_msg(), shown);
        EXPECT_EQ(line->HasSign() ? std::optional(line->signVo->type) : std::nullopt, sign);
        EXPECT_EQ(line->HasSignHeight(), signHeight);
    }
}

TEST_F(ChatRecordsTest, ALineKnowsItsSender) {
    const auto info = Info(4, bob, 5, "hi", "de&5&1200&3");
    info->FromAllianceTag = "OAK";
    info->FromName = "[FF0000]Bob";
    const Ref<ChatVO> line = ChatVO::Make(*info, bob);
    EXPECT_EQ(std::tuple(line->type, line->source, line->vipLevel(), line->power, line->from_skinId),
              std::tuple(ChatType::PERSONAL, "de", 5, 1200, 3));
    EXPECT_EQ(line->title(), "[K-7][OAK][FF0000]Bob");
    EXPECT_EQ(line->messageSummaryWithName(), "[OAK]Bob:hi");
    EXPECT_TRUE(line->IsVIP());

    line->set_Trans_msg("hallo");
    line->set_IsShowTranslation(true);
    EXPECT_TRUE(line->IsShowTranslation());
    line->from_id = ann;
    EXPECT_FALSE(line->IsShowTranslation() || line->IsVIP());

    EXPECT_EQ(ChatSource::Read("en").skinId, 0);
    EXPECT_EQ(ChatSource::Read("en&1").skinId, -1);
}

TEST_F(ChatRecordsTest, ATimeIsShownEveryQuarterOfAnHour) {
    Cache().AppendChatList(1, At(1, {1500, 1000, 1800}), true);
    for (const int64_t time : {1899, 1900}) Cache().AppendChatList(1, At(1, {time}), true);
    Cache().AppendHistoryChatList(1, At(1, {INT64_MIN, 10, 20}));

    std::vector<int64_t> stamped;
    for (const Ref<engine::List> lines = LinesOf(1); const Value& line : lines->items) {
        if (LineOf(line).displayTime) stamped.push_back(LineOf(line).send_time);
    }
    EXPECT_THAT(stamped, ElementsAre(1900, 1000, 10, INT64_MIN));
}

TEST_F(ChatRecordsTest, AHeldListNeverShiftsAndRepeatsAreDropped) {
    Cache().AppendLoginChatList(1, At(1, {1, 2}));
    const Ref<engine::List> held = LinesOf(1);
    Cache().AppendChatList(1, At(1, {3, 3}), false);
    EXPECT_THAT(TextsOf(1), ElementsAre("3", "3", "2", "1"));
    const Ref<engine::List> newer = LinesOf(1);
    Cache().AppendHistoryChatList(1, At(1, {0, 1}));
    EXPECT_THAT(TextsOf(1), ElementsAre("3", "2", "1", "0"));
    EXPECT_EQ(held->items.size(), 2u);
    EXPECT_EQ(newer->items.size(), 4u);

    LinesOf(1)->items.back() = 7;  // by a script's mistake
    EXPECT_ANY_THROW(Cache().RemoveDuplicate(1, true));
    LinesOf(1)->items.pop_back();
    EXPECT_THAT(TextsOf(1), ElementsAre("3", "2", "1"));
    Cache().AppendLoginChatList(1, At(1, {9}));
    EXPECT_THAT(TextsOf(1), ElementsAre("9"));
}

// Beside the rules as one would say them: what is asked for, and when, makes no difference.
TEST_F(ChatRecordsTest, LinesFollowTheirRulesWhoeverReadsThem) {
    std::mt19937 random(1);
    const auto chance = [&](int one, int of) { return int(random() % of) < one; };
    std::vector<Value> expected;
    const auto keepFirstOfEach = [&] {
        std::set<std::pair<int64_t, int64_t>> seen;
        std::erase_if(expected,
                      [&](const Value& line) { return !seen.emplace(LineOf(line).id, LineOf(line).from_id).second; });
    };
    int64_t now = 10'000, past = now;
    for (int round = 0; round < 400; ++round) {
        const bool older = chance(1, 10), filters = older || chance(3, 4);
        engine::List lines;
        for (int count = 1 + random() % 3; count > 0; --count) {
            const int64_t time = older ? past -= random() % 2 : now += random() % 2;
            lines.items.emplace_back(ChatVO::Make(*Info(1, chance(1, 3) ? ann : bob, time), 1));
        }
        if (older) std::ranges::reverse(lines.items);
        older ? Cache().AppendHistoryChatList(1, lines) : Cache().AppendChatList(1, lines, filters);
        expected.insert(older ? expected.end() : expected.begin(), lines.items.rbegin(), lines.items.rend());
        if (filters) keepFirstOfEach();

        if (chance(1, 5)) {
            const bool unread =
                std::ranges::any_of(expected, [](const Value& line) { return LineOf(line).read_at == 0; });
            EXPECT_EQ(Cache().ReadChatType(1), unread);
        }
        if (chance(1, 20)) {
            const auto place = random() % expected.size();
            LinesOf(1)->items.erase(LinesOf(1)->items.begin() + place);
            expected.erase(expected.begin() + place);
        }
        const size_t shown = std::min<size_t>(3, expected.size());
        ASSERT_THAT(Cache().GetNewestLines(1, 3)->items, ElementsAreArray(expected.begin(), expected.begin() + shown));
        if (chance(1, 10)) ASSERT_EQ(LinesOf(1)->items, expected);
    }
}

TEST_F(ChatRecordsTest, WhatALoginAddsStandsInItsPlace) {
    Cache().AppendLoginChatList(1, At(1, {1, 2}));
    Cache().AppendChatList(1, At(1, {5}), true);
    Cache().AppendLoginChatList(1, At(1, {2, 3, 5, 6}));  // a blocked player's 3 wasn't pushed
    EXPECT_THAT(TextsOf(1), ElementsAre("6", "5", "3", "2", "1"));
}

TEST_F(ChatRecordsTest, TheAlliancesChannelShowsPleasAmongItsLines) {
    using enum ChatAllianceShowType;
    ChatCache::GetAllianceHelpList = [] { return MakeRef<engine::List>(At(2, {5})); };
    Cache().AppendLoginChatList(2, At(2, {1, 9}));
    EXPECT_EQ(Cache().GetCountByType(2, All), 0);
    Cache().SetCountByType(2, 10);
    for (const auto& [show, size, count] : {std::tuple{All, 3u, 11}, {Nomal, 2u, 10}, {OnlyHelp, 1u, 1}}) {
        EXPECT_EQ(Cache().GetChatListByType(2, show)->items.size(), size);
        EXPECT_EQ(Cache().GetCountByType(2, show), count);
    }
    EXPECT_EQ(LineOf(Cache().GetChatListByType(2, All)->items[1]).id, 5);

    EXPECT_EQ(Cache().GetNewestLines(2, 1)->items.size(), 0u);  // all of another alliance
    Newest(2).from_allianceid = 1;
    EXPECT_EQ(Chat().GetChatListByType(2, Nomal)->items.size(), 1u);
    EXPECT_EQ(LinesOf(2)->items.size(), 2u);
}

TEST_F(ChatRecordsTest, ConversationsAreListedByTheirLastLine) {
    const auto& added = Hear("MSG_CHAT_TYPE_APPEND");
    Cache().AppendChatList(50, At(50, {1}), true);
    Cache().AppendLoginChatList(60, At(60, {2}));
    EXPECT_EQ(added.size(), 1u);
    const auto stranger = MakeRef<ChatPlayerVO>();
    stranger->id = 4097;
    stranger->name = "Cy";
    Chat().AppendTempPersonalChatType(*stranger);

    const auto listed = [] {
        std::vector<std::string> rows;
        for (const auto& each : Chat().GetPrivateChatTypeList())
            rows.push_back(each->typeTitle() + each->lastMessageSummary());
        return rows;
    };
    EXPECT_THAT(listed(), ElementsAre("[K-1]Cychat.tip.empty", "[K-60]Sender2", "[K-50]Sender1"));
    Cache().ClearChatById(50);
    EXPECT_THAT(listed(), ElementsAre("[K-50]Senderchat.tip.empty", "[K-1]Cychat.tip.empty", "[K-60]Sender2"));
}

TEST_F(ChatRecordsTest, RedPointsAndTheBarsChannelAreEachPlayersOwnAndOutlastTheRun) {
    const auto& read = Hear("chat_read_success");
    Cache().AppendChatList(50, At(50, {1}), true);
    EXPECT_TRUE(Chat().HasNewPrivateChat());
    Chat().ReadChatType(50, true);
    Chat().ReadChatType(50, true);
    EXPECT_FALSE(Chat().HasNewPrivateChat());
    EXPECT_EQ(read.size(), 1u);
    EXPECT_EQ(Chat().CurrentChatBarType(), ChatType::ALLIANCE);
    EXPECT_TRUE(LocalDataManager::GetBool("sound", true));

    Restart();
    EXPECT_EQ(engine::Prefs::GetInt("409601chat_redpoint_50"), 1);
    EXPECT_EQ(engine::Prefs::GetText("409601soundBool"), "True");
    ChatPlayerData::Instance()->AllianceId = 0;
    EXPECT_EQ(Chat().CurrentChatBarType(), ChatType::ALLIANCE);
    EXPECT_FALSE(Chat().HaveNewChatByTypeId(50));
    BecomePlayer(bob, "Bob", 0);
    EXPECT_EQ(Chat().CurrentChatBarType(), ChatType::WORLD);
    EXPECT_TRUE(Chat().HaveNewChatByTypeId(50));
}

}  // namespace
}  // namespace game
