#include "net/game/codec/GameFrame.h"

#include "net/game/codec/ByteArrayUtil.h"
#include "net/link/TcpLink.h"

#include <fmt/format.h>

namespace game::Communication {

FrameHeader FrameHeader::Read(engine::ByteSpan bytes) {
    engine::ByteReader reader(bytes);
    return {.compressed = reader.ReadBool(),
            .remembered = reader.Read<uint8_t>() == 1,
            .sequence = reader.ReadBig<uint16_t>(),
            .code = reader.ReadBig<uint16_t>(),
            .bodyLength = reader.ReadBig<int32_t>()};
}

engine::Bytes FrameHeader::ToBytes() const {
    engine::Bytes bytes{std::byte(compressed), std::byte(remembered)};
    bytes.resize(size);
    size_t position = MessageConfig::RESERVE_LENGTH;
    ByteArrayUtil::shortCopyToByteArray(static_cast<int16_t>(sequence), bytes, position);
    ByteArrayUtil::shortCopyToByteArray(static_cast<int16_t>(code), bytes, position);
    ByteArrayUtil::intCopyToBytes(bodyLength, bytes, position);
    return bytes;
}

std::optional<engine::ByteSpan> FirstFrame(engine::ByteSpan bytes) {
    if (bytes.size() < FrameHeader::size) return std::nullopt;
    const int32_t length = FrameHeader::Read(bytes).bodyLength;
    if (length < 0 || length > net::maxBodyLength) {
        throw engine::DataError(fmt::format("a frame claims a body of {} bytes", length));
    }
    const size_t size = FrameHeader::size + length;
    if (bytes.size() < size) return std::nullopt;
    return bytes.first(size);
}

}  // namespace game::Communication
