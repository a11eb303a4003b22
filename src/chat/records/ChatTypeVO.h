#pragma once

#include "chat/records/ChatVO.h"

namespace game {

// One conversation in the lists.
class ChatTypeVO : public Object {
public:
    ChatType type{};
    int64_t typeid_ = 0;  // see ChatKey

    // The partner.
    std::string userName;
    std::string allianceTag;
    std::string userIco;
    int skinGroupId = 0;
    bool isOnLine = false;

    bool isSelect = false;

    // Given a private line, it takes the newest that the cache has of that line's conversation, or none.
    ChatVO* lastChat() const { return _lastChat.Get(); }
    void set_lastChat(ChatVO* line);

    std::string typeTitle() const;
    std::string lastMessageSummary() const;
    std::string lastMesageTime() const;

private:
    // A player without an alliance sees nothing of that channel but invitations.
    bool IsClosedToPlayer() const;

    Ref<ChatVO> _lastChat;

    BOOST_DESCRIBE_CLASS(ChatTypeVO, (),
                         (type, typeid_, userName, allianceTag, userIco, skinGroupId, isOnLine, isSelect, lastChat,
                          set_lastChat, typeTitle, lastMessageSummary, lastMesageTime),
                         (), ())
};

// As LineOf, for an item of a list of conversations.
ChatTypeVO& ConversationOf(const Value& item);

// The side of a private line that isn't the own player. It only looks at the line.
struct ChatPartner {
    static ChatPartner Of(const ChatVO& line);

    int64_t id;
    std::string_view name;
    std::string_view allianceTag;
    std::string_view icon;
    int skinId;
};

// A tab of the chat's window.
struct ChatTabVo : Object {
    ChatType type{};
    ChatTabSubMenu menu = ChatTabSubMenu::CHAT_VIEW;
    int64_t typeid_ = 0;
    std::vector<Value> pars;
};
BOOST_DESCRIBE_STRUCT(ChatTabVo, (), (type, menu, typeid_, pars))

}  // namespace game
