#include "chat/records/ChatPlayerVO.h"

#include "chat/logic/ChatManager.h"
#include "ui/util/UiUtils.h"

namespace game {

Ref<ChatPlayerVO> ChatPlayerVO::Make(const Protocol::ChatPlayerInfo& info) {
    Ref<ChatPlayerVO> player = MakeRef<ChatPlayerVO>();
    player->id = info.Id;
    player->type = ChatPlayerType{*info.Type};
    player->icos = info.Ico;
    player->name = info.Name;
    player->serverId = info.ServerId;
    player->serverName = info.ServerName;
    player->allianceTag = info.AllianceTag;
    player->isOnline = info.IsOnline;
    return player;
}

Ref<ChatPlayerVO> ChatPlayerVO::Header(ChatPlayerType list) {
    Ref<ChatPlayerVO> header = MakeRef<ChatPlayerVO>();
    header->id = -1;
    header->type = list;
    return header;
}

void ChatPlayerVO::Seed(const ChatPlayerVO& other) {
    id = other.id;
    type = other.type;
    icos = other.icos;
    name = other.name;
    serverId = other.serverId;
    serverName = other.serverName;
    allianceTag = other.allianceTag;
    isOnline = other.isOnline;
    power = 0;
}

std::string ChatPlayerVO::fullName() const {
    return UiUtils::AddBrackets(allianceTag, name);
}

std::string ChatPlayerVO::title() const {
    return IsHeader() ? ChatManager::instance().GetFriendTypeTitle(type, {}) : "";
}

}  // namespace game
