#include "net/chat/ChatPackets.h"

#include "foundation/io/codecs/Deflate.h"
#include "net/link/TcpLink.h"

namespace game::GameBase {

constexpr uint16_t requestMagic = 0xBAFC;

ByteSpan SendPacketParser::Serialize(const SendPacketData& request) {
    _body.Clear();
    if (request.protoData) request.protoData->Encode(_body);

    _frame.Clear();
    _frame.WriteBig<uint16_t>(requestMagic);
    _frame.WriteBig<uint8_t>(0);
    _frame.WriteBig<int16_t>(request.cmdID);
    _frame.WriteBig<int32_t>(0);
    _frame.WriteBig<int32_t>(_body.Written().size());
    _frame.WriteBytes(_body.Written());
    return _frame.Written();
}

std::optional<Packet> PacketParser::Parse(engine::ByteReader& input) {
    if (input.Remaining() < HeaderLength) return std::nullopt;

    engine::ByteReader frame = input;
    Packet packet;
    packet._MagicNum = frame.ReadBig<uint16_t>();
    packet._HeaderCMD = frame.ReadBig<uint8_t>();
    packet._PacketCmdID = frame.ReadBig<int16_t>();
    packet._Status = frame.ReadBig<int16_t>();
    packet._CheckNum = frame.ReadBig<int32_t>();
    const int32_t size = packet._PacketDataSize = frame.ReadBig<int32_t>();
    if (size < 0 || size > net::maxBodyLength) {
        throw engine::DataError("a chat reply claims a body of " + std::to_string(size) + " bytes");
    }
    if (frame.Remaining() < size_t(size)) return std::nullopt;

    packet.data = DataHelper::Uncompress(frame.ReadBytes(size));
    input = frame;
    return packet;
}

bool DataHelper::ChcekUnpress(ByteSpan body) {
    return engine::AsText(body).starts_with("\x78\xDA") || engine::AsText(body).starts_with("\x78\x9C");
}

Bytes DataHelper::Uncompress(ByteSpan body) {
    return ChcekUnpress(body) ? Inflate(DeflateFormat::Zlib, body, net::maxBodyLength) : engine::ToBytes(body);
}

void NetObjDecoder::DeSerialize(ByteSpan body, Chat::MessageBase& message) {
    ProtoReader input(body);
    message.Decode(input);
}

}  // namespace game::GameBase
