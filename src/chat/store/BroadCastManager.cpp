#include "chat/store/BroadCastManager.h"

#include "chat/logic/MsgDef.h"

namespace game {

void BroadCastManager::AddBroadCast(ChatVO& line) {
    _queue.emplace_back(&line);
    SendBroadMessage();
}

void BroadCastManager::SendBroadMessage() {
    if (!_queue.empty()) engine::Dispatcher::SendNow(std::string(MsgDef::MSG_BROADCAST_MESSAGE));
}

Ref<ChatVO> BroadCastManager::GetBroadMessage() {
    if (_queue.empty()) return nullptr;
    Ref<ChatVO> oldest = std::move(_queue.front());
    _queue.pop_front();
    return oldest;
}

}  // namespace game
