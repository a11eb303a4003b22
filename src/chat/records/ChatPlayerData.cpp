#include "chat/records/ChatPlayerData.h"

#include "collections/Singleton.h"
#include "ui/util/UiUtils.h"

#include <fmt/format.h>

namespace game {

Ref<ChatPlayerData> ChatPlayerData::_instance;

void ChatPlayerData::Init(int serverId, int64_t gameUid, int64_t allianceId, std::string name, std::string ico,
                          std::string allianceTag, std::string pfToken, std::string_view version,
                          std::string ptUserId) {
    _instance = MakeRef<ChatPlayerData>();
    Singletons::AtEnd([] { _instance = nullptr; });

    ChatPlayerData& player = *_instance;
    player.ServerId = serverId;
    player.GameUid = gameUid;
    player.AllianceId = allianceId;
    player.Name = std::move(name);
    player.Photo = std::move(ico);
    player.AllianceTag = std::move(allianceTag);
    player.Pftoken = std::move(pfToken);
    player.GAME_VERSION = "0&" + std::string(version);
    player.PtUserId = std::move(ptUserId);
}

const ChatPlayerData& ChatPlayerData::Current() {
    if (!_instance) throw std::logic_error("the chat has no player yet: ChatPlayerData.Init comes first");
    return *_instance;
}

std::string ChatPlayerData::NameWithServer(int64_t uid, std::string_view allianceTag, std::string_view name) {
    return fmt::format("[K-{}]{}", GetServerIdByUid(uid), UiUtils::AddBrackets(allianceTag, name));
}

}  // namespace game
