#pragma once

#include "net/protocol/IGameProtocol.h"

namespace game {

// Turns a message into its Protocol Buffers body and back. Any thread. What the message throws reaches the caller.
class ThriftSerialize {
public:
    // No message gives an empty body.
    static Bytes Serialize(IGameProtocol* message);

    // The same without a copy: the bytes last until this thread serializes again.
    static ByteSpan SerializeInPlace(IGameProtocol* message);

    // A compressed body is an LZ4 chunk stream. Without a message nothing happens.
    static void DeSerialize(IGameProtocol* message, ByteSpan body, bool compressed);

    BOOST_DESCRIBE_CLASS(ThriftSerialize, (), (Serialize, DeSerialize), (), ())
};

}  // namespace game
