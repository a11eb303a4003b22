#pragma once

#include "net/protocol/IGameProtocol.h"

#include <optional>

namespace game::Communication {

// Packets are plain values, so that a message costs no allocation but its own.
struct ICommunicationPacket {
    std::string_view GetMessageSignature() const { return signature; }
    int GetMessageCode() const { return code; }
    int GetOrderID() const { return orderId; }

    std::string_view signature;  // the message's own text
    int code = 0;
    int orderId = 0;
    int64_t time = 0;  // RealTimer's milliseconds when the packet was begun
};

// A frame on its way to the channel, which copies it. It is good until its factory encodes the next one.
struct DefaultRequestPacket : ICommunicationPacket {
    ByteSpan GetData() const { return frame; }

    ByteSpan frame;
    bool isOrdered = true;  // else it has no order id, and says 0
};

// A decoded message. Its order id is the server's sequence.
struct DefaultResponsePacket : ICommunicationPacket {
    const Ref<IGameProtocol>& GetData() const { return message; }
    int64_t GetResponseTime() const { return time; }

    Ref<IGameProtocol> message;
};

using IRequestPacket = DefaultRequestPacket;
using IResponsePacket = DefaultResponsePacket;

class ICommunicationMessageFactory {
public:
    virtual ~ICommunicationMessageFactory() = default;

    // Nothing for what is no game message.
    virtual std::optional<IRequestPacket> CreateCommunicationMessage(Object* message, bool withoutOrderId) = 0;

    // Of the frame that the bytes begin with; nothing when there is no message for its code.
    virtual std::optional<IResponsePacket> CreateCommunicationMessage(ByteSpan bytes) = 0;
};

class IDataDecoder {
public:
    virtual ~IDataDecoder() = default;

    // Called on the receive thread.
    virtual std::optional<IResponsePacket> Decode(ByteSpan frame) = 0;
};

}  // namespace game::Communication
