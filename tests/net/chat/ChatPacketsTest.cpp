#include "net/chat/ChatPackets.h"

#include "foundation/io/codecs/Deflate.h"
#include "loopback/ChatServer.h"
#include "net/chat/ItemSpecMsg.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace game::GameBase {
namespace {

using Emberfall::Protocol::Structure::ItemSpecMsg;
using engine::AsBytes;
using namespace std::literals;

TEST(ChatFrameTest, WritesRequests) {
    SendPacketParser parser;
    const auto hex = [&](const SendPacketData& request) {
        return fmt::format("{:02X}", fmt::join(parser.Serialize(request), ""));
    };
    EXPECT_EQ(hex({1700, ItemSpecMsg::Make(300, -1)}), "BAFC0006A4000000000000000E08AC0210FFFFFFFFFFFFFFFFFF01");
    EXPECT_EQ(hex({98, ItemSpecMsg::Make(0, 0)}), "BAFC0000620000000000000000");
}

TEST(ChatFrameTest, ReadsAReplyWhateverItsMagic) {
    engine::ByteReader input(AsBytes("\x12\x34\x05\x29\x05\xFF\xFE\0\0\0\x07\0\0\0\x02hiREST"sv));
    const Packet reply = PacketParser::Parse(input).value();
    EXPECT_EQ(std::tuple(reply._MagicNum, reply._HeaderCMD, reply._PacketCmdID, reply._Status, reply._CheckNum),
              std::tuple(0x1234, 5, 10501, -2, 7));
    EXPECT_EQ(engine::AsText(reply.data), "hi");
    EXPECT_FALSE(PacketParser::Parse(input));
    EXPECT_EQ(input.Remaining(), 4u);
}

TEST(ChatFrameTest, UnpacksOnlyTheTwoMarkedLevels) {
    const Bytes plain(1000, std::byte('a'));
    for (const int level : {1, 6, 9}) {
        const Bytes packed = Deflate(DeflateFormat::Zlib, plain, level);
        const Bytes frame = loopback::ChatServer::Frame(1, packed);
        engine::ByteReader input(frame);
        EXPECT_EQ(PacketParser::Parse(input).value().data, level == 1 ? packed : plain) << level;
    }
}

}  // namespace
}  // namespace game::GameBase
