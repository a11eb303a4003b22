#pragma once

#include "net/game/codec/Packets.h"

namespace game::Communication {

// What the message layer needs of a connection. Main thread only.
class IChannel {
public:
    virtual ~IChannel() = default;

    // Returns at once; the outcome comes later.
    virtual void TryConnect() = 0;
    virtual void SendMessage(const IRequestPacket& packet) = 0;

    // Once a frame: hands a batch of what has arrived to PopHandleMsg.
    virtual void HandleReceiveMsgs() = 0;
    virtual std::optional<IResponsePacket> PopHandleMsg() = 0;
};

}  // namespace game::Communication
