#pragma once

#include "chat/protocol/Records.h"
#include "chat/records/ChatKinds.h"

namespace game {

// One player of a friend list, or the header row of that list.
class ChatPlayerVO : public Object {
public:
    static Ref<ChatPlayerVO> Make(const Protocol::ChatPlayerInfo& info);
    static Ref<ChatPlayerVO> Header(ChatPlayerType list);

    // Takes what the server knows of the player, and keeps the state of the views.
    void Seed(const ChatPlayerVO& other);

    int64_t id = 0;  // -1 for a header
    ChatPlayerType type = ChatPlayerType::CHAT;
    std::vector<std::string> icos;
    int photo = 0;
    std::string name;
    int serverId = 0;
    std::string serverName;
    std::string allianceTag;
    int64_t power = 0;
    bool isOnline = false;
    int skinGroupId = 0;

    bool isExtend = false;
    bool isSelect = false;
    bool isClickSelect = false;

    bool IsHeader() const { return id < 0; }
    bool HasExpired() const { return false; }
    std::string fullName() const;
    std::string photoName() const { return icos.empty() ? "" : icos.front(); }
    int GetHeight() const { return IsHeader() ? 60 : isExtend ? 90 : 0; }

    // Of a header: "Friends(2/5)", counting those online and all.
    std::string title() const;

    BOOST_DESCRIBE_CLASS(ChatPlayerVO, (),
                         (Make, Seed, id, type, icos, photo, name, serverId, serverName, allianceTag, power, isOnline,
                          skinGroupId, isExtend, isSelect, isClickSelect, HasExpired, fullName, photoName, GetHeight,
                          title),
                         (), ())
};

using ChatPlayers = std::vector<Ref<ChatPlayerVO>>;

}  // namespace game
