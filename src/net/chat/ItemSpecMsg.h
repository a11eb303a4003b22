#pragma once

#include "net/chat/MessageBase.h"

namespace game::Emberfall::Protocol::Structure {

// An item and a number of it. An empty one is the heartbeat's body.
class ItemSpecMsg : public Chat::MessageBase {
public:
    ItemSpecMsg() = default;
    ItemSpecMsg(int32_t itemId, int32_t itemCount) : ItemId(itemId), ItemCount(itemCount) {}

    Chat::Field<int32_t> ItemId;
    Chat::Field<int32_t> ItemCount;

private:
    void ForEachField(const FieldVisitor& visit) override {
        visit(1, ItemId);
        visit(2, ItemCount);
    }

    BOOST_DESCRIBE_CLASS(ItemSpecMsg, (Chat::MessageBase), (ItemId, ItemCount), (), ())
};

}  // namespace game::Emberfall::Protocol::Structure
