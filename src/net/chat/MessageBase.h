#pragma once

#include "net/protocol/IGameProtocol.h"

namespace game::Chat {

// A body for or from the chat server; Message.h has the way to write one. A request that was handed to the link
// belongs to its send thread, and must not be changed any more.
//
// Decode is for a new message. It drops unknown fields; after an engine::DataError the message is incomplete.
class MessageBase : public IGameProtocol {
public:
    // The chat goes by the frame's command id instead.
    int messageCode() override { return 0; }
    std::string_view signature() override { return {}; }

    // Whether the field of that name, its first letter in either case, was set or received; a list, whether it has
    // entries. Throws std::invalid_argument when there is no such field.
    virtual bool Isset(std::string_view field) const = 0;

private:
    BOOST_DESCRIBE_CLASS(MessageBase, (IGameProtocol), (Isset), (), ())
};

}  // namespace game::Chat
