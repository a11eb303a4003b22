#pragma once

#include "net/chat/MessageField.h"

namespace game::Chat {

// A body for or from the chat server. A message class only lists its fields; how they are written and read is here.
// A request that was handed to the link belongs to its send thread, and must not be changed any more.
class MessageBase : public IGameProtocol {
public:
    void Encode(ProtoWriter& output) override;

    // Into a new message. Unknown fields are dropped; after an engine::DataError the message is incomplete.
    void Decode(ProtoReader& input) override;

    // The chat goes by the frame's command id instead.
    int messageCode() override { return 0; }
    std::string_view signature() override { return {}; }

protected:
    using FieldVisitor = std::function<void(int number, MessageField&)>;

    // By ascending number.
    virtual void ForEachField(const FieldVisitor& visit) = 0;

private:
    BOOST_DESCRIBE_CLASS(MessageBase, (IGameProtocol), (), (), ())
};

}  // namespace game::Chat
