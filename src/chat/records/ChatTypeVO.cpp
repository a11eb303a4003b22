#include "chat/records/ChatTypeVO.h"

#include "chat/logic/ChatManager.h"
#include "chat/records/ChatPlayerData.h"
#include "config/Language.h"

namespace game {

ChatTypeVO& ConversationOf(const Value& item) {
    return engine::ArgumentFrom<ChatTypeVO&>(item);
}

ChatPartner ChatPartner::Of(const ChatVO& line) {
    if (line.typeid_ == line.from_id) {
        return {line.from_id, line.from_name, line.from_alliancetag, line.from_icon, line.from_skinId};
    }
    return {line.to_id, line.to_name, line.to_alliancetag, line.to_icon, line.to_skinId};
}

void ChatTypeVO::set_lastChat(ChatVO* line) {
    _lastChat = line;
    if (!line || line->type != ChatType::PERSONAL) return;
    const Ref<ChatTypeVO> self(this);  // the alliance's list comes partly from scripts
    const Ref<engine::List> lines = ChatCache::instance().GetNewestLines(line->typeid_, 1);
    _lastChat = lines->items.empty() ? nullptr : &LineOf(lines->items.front());
}

std::string ChatTypeVO::typeTitle() const {
    if (type == ChatType::WORLD) return Language::GetContent("chat.type.world.name");
    if (type == ChatType::ALLIANCE) {
        const bool member = ChatPlayerData::Current().HasAlliance();
        return Language::GetContent(member ? "chat.type.alliance.name" : "chat.type.invitealliance.name");
    }
    const ChatPartner partner = _lastChat ? ChatPartner::Of(*_lastChat) : ChatPartner{typeid_, userName, allianceTag};
    return ChatPlayerData::NameWithServer(partner.id, partner.allianceTag, partner.name);
}

std::string ChatTypeVO::lastMessageSummary() const {
    if (IsClosedToPlayer()) return Language::GetContent("chat.tip.invitealliance");
    return _lastChat ? _lastChat->messageSummary() : Language::GetContent("chat.tip.empty");
}

std::string ChatTypeVO::lastMesageTime() const {
    return _lastChat && !IsClosedToPlayer() ? _lastChat->mesageTime() : "";
}

bool ChatTypeVO::IsClosedToPlayer() const {
    return type == ChatType::ALLIANCE && !ChatPlayerData::Current().HasAlliance() &&
           !(_lastChat && _lastChat->isAllianceInviteMessage());
}

}  // namespace game
