#pragma once

// A line's Source holds facts of its sender, joined by "&". The server puts in the skin:
//
//   as sent        language & VIP level & power &        broadcast & bookmark [& packed body]
//   as delivered   language & VIP level & power & skin & broadcast & bookmark [& packed body]

#include "chat/records/ChatKinds.h"

#include <string>
#include <vector>

namespace game {

// The delivered form. A number that is absent or unreadable has the value given here.
struct ChatSource {
    static ChatSource Read(std::string_view source);

    std::string language;
    int vipLevel = -1;
    int64_t power = 0;
    int skinId = -1;  // 0 when the source is a language alone
    int broadcast = 0;
    int bookmark = 0;
    std::string packedBody;
};

// What a system line says, so that each reader can put it into his own language.
struct ChatSystemMessage {
    static constexpr std::string_view mark = "<JSON>";

    // Its JSON between two marks, free of "&".
    std::string Pack() const;
    static ChatSystemMessage Unpack(std::string_view packed);  // throws engine::JsonError

    // Throws when the arguments don't fit the key's text.
    std::string Text() const;

    std::string key;
    std::vector<std::string> pars;
    std::vector<std::string> otherPars;  // keys that the reader translates
    PackChatJsonType type = PackChatJsonType::NONE;
};
BOOST_DESCRIBE_STRUCT(ChatSystemMessage, (), (key, pars, otherPars, type))

}  // namespace game
