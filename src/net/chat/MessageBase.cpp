/*
 * Writes and reads a message by visiting its fields with their numbers.
 */
#include "net/chat/MessageBase.h"

namespace game::Chat {

void MessageBase::Encode(ProtoWriter& output) {
    ForEachField([&](int number, MessageField& field) { field.Write(output, number); });
}

void MessageBase::Decode(ProtoReader& input) {
    uint32_t tag = 0;
    bool taken = false;
    const FieldVisitor offer = [&](int number, MessageField& field) {
        // Tag 18, say, is field 2 with wire type 2.
        if (uint32_t(number) == tag >> 3) taken = field.Read(input, WireType(tag & 7));
    };
    while ((tag = input.ReadTag()) != 0) {
        // Cleared for each tag, so that an unclaimed one is skipped.
        taken = false;
        ForEachField(offer);
        if (!taken) input.SkipLastField();
    }
}

}  // namespace game::Chat
