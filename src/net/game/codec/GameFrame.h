#pragma once

#include "engine/core/io/Bytes.h"

#include <cstdint>
#include <optional>

namespace game::Communication {

struct MessageConfig {
    static constexpr size_t RESERVE_LENGTH = 2;
    static constexpr size_t SEQUENCE_LENGTH = 2;
    static constexpr size_t MESSAGE_CODE_LENGTH = 2;
    static constexpr size_t BODY_SIZE_LENGTH = 4;
    static constexpr size_t BUFFER_SIZE = 1024;  // the room that a buffer for frames starts with
};

// What stands before each body between the game server and the client, in both directions. Big-endian.
//
//     u8   not 0: the body is an LZ4 chunk stream                  0 in requests
//     u8   1: the client must remember the sequence                0 in requests
//     u16  the server's sequence, or the request's order id
//     u16  message code
//     i32  length of the body, as it is sent
struct FrameHeader {
    static constexpr size_t size = MessageConfig::RESERVE_LENGTH + MessageConfig::SEQUENCE_LENGTH +
                                   MessageConfig::MESSAGE_CODE_LENGTH + MessageConfig::BODY_SIZE_LENGTH;

    bool compressed = false;
    bool remembered = false;
    uint16_t sequence = 0;
    uint16_t code = 0;
    int32_t bodyLength = 0;

    // Throws engine::DataError when the bytes are too few.
    static FrameHeader Read(engine::ByteSpan bytes);
    engine::Bytes ToBytes() const;
};

// The frame that the bytes begin with; nothing while it isn't whole. Throws engine::DataError for a length that no
// frame has.
std::optional<engine::ByteSpan> FirstFrame(engine::ByteSpan bytes);

}  // namespace game::Communication
