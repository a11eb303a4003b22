#pragma once

#include "net/chat/Message.h"

namespace game::Emberfall::Protocol::Structure {

using Chat::Field;
using Chat::Message;
using Chat::MessageBase;

// An item and a number of it. An empty one is the heartbeat's body.
struct ItemSpecMsg : Message<ItemSpecMsg> {
    Field<int32_t> ItemId;
    Field<int32_t> ItemCount;
};
BOOST_DESCRIBE_STRUCT(ItemSpecMsg, (MessageBase), (ItemId, ItemCount))

}  // namespace game::Emberfall::Protocol::Structure
