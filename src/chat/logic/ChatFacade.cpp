#include "chat/logic/ChatFacade.h"

#include "chat/logic/ChatManager.h"
#include "chat/logic/MsgDef.h"
#include "net/chat/ProtoDef.h"

#include <fmt/format.h>

namespace game {

void ChatFacade::InitChatContext() {
    ChatManager::instance().Listen();
    ChatManager::instance().InitChat();
}

void ChatFacade::ConnectToChatServer() {
    if (ChatManager::instance().isConnectChatServer) return;
    engine::Dispatcher::SendNow(fmt::format("{}{}", MsgDef::MSG_RECEIVE_PROTOCOL, ProtoDef::PUSH_LOGIN_PUSH));
}

}  // namespace game
