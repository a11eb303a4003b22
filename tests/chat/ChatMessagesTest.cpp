#include "chat/protocol/Messages.h"
#include "loopback/chat/ChatRoom.h"
#include "net/chat/ChatPackets.h"

#include <chat.pb.h>
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <random>

namespace game::Emberfall::Protocol::Structure {
namespace {

using namespace std::literals;
using testing::ElementsAre;

std::string BodyText(MessageBase& message) {
    return std::string(engine::AsText(loopback::Encoded(message)));
}

template <class Body>
Ref<Body> Decode(std::string_view body) {
    const auto message = MakeRef<Body>();
    GameBase::NetObjDecoder::DeSerialize(engine::AsBytes(body), *message);
    return message;
}

Ref<ChatInfo> FullLine() {
    return ChatInfo::Make(-1, INT64_MIN, "名", "4", INT32_MAX, 6, "7", INT64_MAX, "9", "10", 11, 12, "13", 14,
                          std::string(300, 'x'), "a\0b"s);
}

Ref<ChatLoginResq> FullReply() {
    const auto player = ChatPlayerInfo::Make(1, 2, std::vector{"3"s, ""s}, "4", 5, "6", "7", true);
    return ChatLoginResq::Make(std::vector{FullLine(), MakeRef<ChatInfo>()}, std::vector{FullLine()},
                               std::vector{player}, std::vector{FullLine()});
}

TEST(ChatMessagesTest, WritesTheBytesThatTheServerKnows) {
    const auto world = MakeRef<ChatInfo>();
    world->Type = 1;
    const auto reset = MakeRef<ChatInfo>();
    reset->FromUid = -1000;
    reset->FromUid.Reset();
    reset->FromName = "";
    reset->Source = "1";
    const std::pair<Ref<MessageBase>, std::string_view> cases[] = {
        {MakeRef<ChatLoginReq>(), ""},
        {MakeRef<TrumpetResp>(), ""},
        {reset, "1098F8FFFFFFFFFFFFFF0182010131"},
        {SendMessage2WorldReq::Make(3, world), "08031282808080000801"},
        {SendMessage2PlayerResp::Make(MakeRef<ChatInfo>()), "0A8080808000"},
        {SendMessage2AllianceResp::Make(std::vector<Ref<ChatInfo>>(1)), "0A8080808000"},
        {AcceptReq::Make(5, false), "0805"},
        {AcceptReq::Make(5, true), "08051001"},
        {MakeRef<GetUserListResq>(), "0A8080808000"},
        {GetUserListResq::Make(std::vector<int64_t>{5, 300}), "0A838080800005AC02"},
    };
    for (const auto& [message, hex] : cases) {
        EXPECT_EQ(fmt::format("{:02X}", fmt::join(loopback::Encoded(*message), "")), hex);
    }
}

TEST(ChatMessagesTest, GeneratedCodeReadsWhatWeWriteAndWeWhatItWrites) {
    generated::ChatLoginResq theirs;
    ASSERT_TRUE(theirs.ParseFromString(BodyText(*FullReply())));
    ASSERT_EQ(std::tuple(theirs.world_chat_infos_size(), theirs.alliance_chat_infos_size(), theirs.players_size(),
                         theirs.players_chat_infos_size()),
              std::tuple(2, 1, 1, 1));
    const generated::ChatInfo& line = theirs.world_chat_infos(0);
    EXPECT_EQ(std::tuple(line.type(), line.from_uid(), line.from_name(), line.from_ico(), line.from_server_id(),
                         line.from_alliance_id(), line.from_alliance_tag(), line.to_uid(), line.to_name(),
                         line.to_ico(), line.to_server_id(), line.to_alliance_id(), line.to_alliance_id_tag(),
                         line.time(), line.message(), line.source()),
              std::tuple(-1, INT64_MIN, "名", "4", INT32_MAX, 6, "7", INT64_MAX, "9", "10", 11, 12, "13", 14,
                         std::string(300, 'x'), "a\0b"s));
    const generated::ChatPlayerInfo& player = theirs.players(0);
    EXPECT_EQ(std::tuple(player.id(), player.type(), player.name(), player.server_id(), player.server_name(),
                         player.alliance_tag(), player.is_online()),
              std::tuple(1, 2, "4", 5, "6", "7", true));
    EXPECT_THAT(player.ico(), ElementsAre("3", ""));
    EXPECT_LT(theirs.ByteSizeLong(), BodyText(*FullReply()).size());  // its lengths are short
    EXPECT_EQ(BodyText(*Decode<ChatLoginResq>(theirs.SerializeAsString())), BodyText(*FullReply()));

    generated::SendMessage2PlayerReq record;
    const auto request = SendMessage2PlayerReq::Make(9, FullLine());
    ASSERT_TRUE(record.ParseFromString(BodyText(*request)));
    EXPECT_EQ(record.chat_info().time(), 14);
    EXPECT_EQ(BodyText(*Decode<SendMessage2PlayerReq>(record.SerializeAsString())), BodyText(*request));

    generated::GetUserListResq packed;
    ASSERT_TRUE(packed.ParseFromString(BodyText(*GetUserListResq::Make(std::vector<int64_t>{-1, 0, 300}))));
    EXPECT_THAT(packed.ids(), ElementsAre(-1, 0, 300));
    EXPECT_THAT(Decode<GetUserListResq>(packed.SerializeAsString() + "\x08\x07")->Ids, ElementsAre(-1, 0, 300, 7));
}

TEST(ChatMessagesTest, TheLastValueCountsAndStrangersAreDropped) {
    // Id twice and once as a text, an unknown field, IsOnline as 0.
    const auto player = Decode<ChatPlayerInfo>("\x08\x01\x08\x07\x0A\x01x\x78\x05\x40\0"sv);
    EXPECT_EQ(BodyText(*player), "\x08\x07");
    EXPECT_TRUE(player->Isset("isOnline"));
    EXPECT_FALSE(player->Isset("name") || player->Isset("ico"));
    EXPECT_THROW(player->Isset("nothing"), std::invalid_argument);

    const auto twice = Decode<SendMessage2PlayerResp>("\x0A\x02\x08\x01\x0A\x02\x10\x02");
    EXPECT_EQ(BodyText(*twice->ChatInfo), "\x10\x02");

    player->Ico = {"old"};
    GameBase::NetObjDecoder::DeSerialize({}, *player);
    EXPECT_THAT(player->Ico, ElementsAre());
}

TEST(ChatMessagesTest, CutAndRandomBodiesAreReadOrRefused) {
    const auto readable = [](std::string_view body) {
        try {
            return static_cast<bool>(Decode<ChatLoginResq>(body));
        } catch (const engine::DataError&) {
            return false;
        }
    };
    const std::string whole = BodyText(*FullReply());
    for (size_t size = 0; size <= whole.size(); ++size) {
        const std::string cut = whole.substr(0, size);
        EXPECT_EQ(readable(cut), generated::ChatLoginResq().ParseFromString(cut)) << size;
    }

    std::mt19937 random(1);
    int refused = 0;
    constexpr int rounds = 3000;
    for (int round = 0; round < rounds; ++round) {
        std::string body = whole;
        for (int changes = 1 << round % 9; changes > 0; --changes) body[random() % body.size()] = char(random());
        refused += !readable(body);
    }
    EXPECT_THAT(refused, testing::AllOf(testing::Gt(0), testing::Lt(rounds)));
}

}  // namespace
}  // namespace game::Emberfall::Protocol::Structure
