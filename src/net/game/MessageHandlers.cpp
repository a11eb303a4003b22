#include "net/game/MessageHandlers.h"

#include "engine/notify/Facade.h"

namespace game::Communication {

void BaseCommunicationMessageHandlerRegistry::RegistMessageHandler(std::string_view signature,
                                                                   Ref<ICommunicationMessageHandler> handler) {
    _handlerMap.try_emplace(std::string(signature), std::move(handler));
}

// Here and in Reset a handler ends only when the map is whole again: its end may register or unregister.
void BaseCommunicationMessageHandlerRegistry::UnRegistMessageHandler(std::string_view signature) {
    if (const auto found = _handlerMap.find(signature); found != _handlerMap.end()) _handlerMap.extract(found);
}

void BaseCommunicationMessageHandlerRegistry::Reset() {
    const auto dropped = std::exchange(_handlerMap, {});
}

Ref<ICommunicationMessageHandler> BaseCommunicationMessageHandlerRegistry::GetMessageHandler(
    std::string_view signature) const {
    const auto found = _handlerMap.find(signature);
    return found == _handlerMap.end() ? nullptr : found->second;
}

void NoHandlerMessageBroadcaster::Broadcast(std::string_view messageSignature, IGameProtocol& messageBody) {
    if (enable) engine::Facade::Global().SendNotification(std::string(messageSignature), &messageBody);
}

}  // namespace game::Communication
