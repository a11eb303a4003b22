#pragma once

#include "net/chat/MessageBase.h"
#include "net/protocol/ProtoStreams.h"

// The frames of the chat server, big-endian:
//
//   request   u16 0xBAFC, u8 0, i16 command, i32 0, i32 body size, body
//   reply     u16 magic, u8 header command, i16 command, i16 status, i32 check number, i32 body size, body
//
// A body is a Chat::MessageBase; that of a reply may be packed as a zlib stream.

namespace game::GameBase {

// One reply or push.
struct Packet {
    uint16_t _MagicNum = 0;  // not tested, like the next and the check number
    uint8_t _HeaderCMD = 0;
    int16_t _PacketCmdID = 0;
    int16_t _Status = 0;  // 0 is success
    int32_t _CheckNum = 0;
    int32_t _PacketDataSize = 0;  // as it was sent
    Bytes data;                   // unpacked
};
BOOST_DESCRIBE_STRUCT(Packet, (), (_MagicNum, _HeaderCMD, _PacketCmdID, _Status, _CheckNum, _PacketDataSize, data))

// One request.
struct SendPacketData {
    int16_t cmdID = 0;
    Ref<Chat::MessageBase> protoData;  // null: an empty body
};

// Writes requests. It keeps its room, so steady traffic allocates nothing.
class SendPacketParser {
public:
    static constexpr size_t HeaderLength = 13;

    // Valid until the next call.
    ByteSpan Serialize(const SendPacketData& request);

private:
    ProtoWriter _body;
    engine::ByteWriter _frame;
};

class PacketParser {
public:
    static constexpr size_t HeaderLength = 15;

    // Takes the next reply; nothing, and no byte, while it isn't there whole. A body that is negative or too long in
    // size, or doesn't unpack, is an engine::DataError.
    static std::optional<Packet> Parse(engine::ByteReader& input);
};

class DataHelper {
public:
    // Whether it begins like a zlib stream of the default or the best level.
    static bool ChcekUnpress(ByteSpan body);

    // Any other body comes back as it is.
    static Bytes Uncompress(ByteSpan body);
};

class NetObjDecoder {
public:
    // Throws engine::DataError for a body that can't be read.
    static void DeSerialize(ByteSpan body, Chat::MessageBase& message);

    BOOST_DESCRIBE_CLASS(NetObjDecoder, (), (DeSerialize), (), ())
};

}  // namespace game::GameBase
