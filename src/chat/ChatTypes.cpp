#include "chat/ChatTypes.h"

#include "chat/logic/ChatFacade.h"
#include "chat/logic/ChatManager.h"
#include "chat/logic/ChatSocket.h"
#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/records/ChatSource.h"
#include "chat/store/BroadCastManager.h"
#include "chat/store/ChatDB.h"
#include "chat/store/LocalDataManager.h"
#include "chat/text/TranslateService.h"
#include "chat/text/WordFilter.h"
#include "chat/views/common/GeneralPhoto.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"

namespace game {

void AddChatTypes() {
    AddChatProtocolTypes();
    AddChatViewTypes();
    engine::Types::Add<ChatType, ChatPlayerType, ChatSignType, PackChatJsonType, ChatAllianceShowType,
                       AllianceBehaviourType, ChatTabSubMenu>();
    engine::Types::Add<ChatPlayerData, ITranslator, ChatVO, ChatSignVO, ChatSystemMessage, ChatTypeVO, ChatTabVo,
                       ChatPlayerVO, MiniHelpEnergyVO>();
    engine::Types::Add<ChatCache, LocalDataManager, BroadCastManager, ChatDB, DBType, DbAccess, DbReader, DbTransaction,
                       DbStatement>();
    engine::Types::Add<WordFilter, TranslateService, TranslateService::Context, TranslateLanguage, TranslatorManager,
                       MapLinks, LinkedPlace>();
    engine::Types::Add<ChatFacade, ChatSocket, ChatManager, MsgDef>();
}

}  // namespace game
