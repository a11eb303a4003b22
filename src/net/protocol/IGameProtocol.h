#pragma once

#include "foundation/Engine.h"

namespace game {

class ProtoReader;
class ProtoWriter;

// A message to or from a server. The game server's are written in script, and are decoded on the receive thread.
class IGameProtocol : public virtual Object {
public:
    // The streams are of use only during the call.
    virtual void Encode(ProtoWriter& output) = 0;
    virtual void Decode(ProtoReader& input) = 0;

    virtual int messageCode() = 0;

    // The key of the message's handler. The text must last as long as the message.
    virtual std::string_view signature() = 0;

    BOOST_DESCRIBE_CLASS(IGameProtocol, (), (Encode, Decode, messageCode, signature), (), ())
};

class IGameProtocolFactory : public virtual Object {
public:
    // A new, empty message; null for an unknown code. Called on the receive thread.
    virtual Ref<IGameProtocol> CreateProtocol(int messageCode) = 0;

    BOOST_DESCRIBE_CLASS(IGameProtocolFactory, (), (CreateProtocol), (), ())
};

}  // namespace game
