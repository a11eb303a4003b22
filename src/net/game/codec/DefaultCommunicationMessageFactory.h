#pragma once

#include "net/game/codec/Packets.h"

namespace game::Communication {

// Makes frames of game messages, on the main thread, and messages of frames, on any.
//
// A body that can't be read is logged, and its message delivered as far as it got: a handler may be waiting for it.
class DefaultCommunicationMessageFactory final : public ICommunicationMessageFactory, public IDataDecoder {
public:
    DefaultCommunicationMessageFactory();

    Ref<IGameProtocolFactory> protocolFactory() const;
    void SetProtocolFactory(Ref<IGameProtocolFactory> factory);

    std::optional<IRequestPacket> CreateCommunicationMessage(Object* message, bool withoutOrderId) override;
    std::optional<IResponsePacket> CreateCommunicationMessage(ByteSpan bytes) override;
    std::optional<IResponsePacket> Decode(ByteSpan frame) override { return CreateCommunicationMessage(frame); }

    // The next request gets order id 0.
    void ResetSendSequence() { _orderIDIncreaser = 0; }

    // Throws std::logic_error without a protocol factory.
    Ref<IGameProtocol> GetMessage(uint16_t messageId) const;
    static uint16_t GetMessageType(IGameProtocol& message) { return static_cast<uint16_t>(message.messageCode()); }

    // Of the last frame that asked to be remembered.
    std::atomic<uint16_t> lastServerSequence = 0;

private:
    mutable std::mutex _mutex;  // guards _protocolFactory
    Ref<IGameProtocolFactory> _protocolFactory;
    uint16_t _orderIDIncreaser = 0;
    Bytes _frame;  // of the last request
};

}  // namespace game::Communication
