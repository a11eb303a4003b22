#include "net/game/BaseProxy.h"

#include "engine/core/Callee.h"
#include "engine/core/Log.h"
#include "net/game/NetFacade.h"
#include "net/game/Reports.h"

namespace game {

void BaseProxy::RegisterMessageHandler(std::string_view signature, Action action) {
    NetFacade::instance().RegistMessageHandler(signature, this);
    _messageMapping[std::string(signature)] = std::make_shared<const Action>(engine::Throwing(std::move(action)));
}

void BaseProxy::UnRegisterMessageHandler(std::string_view signature) {
    const Ref<BaseProxy> self(this);  // the registry may be its last holder
    NetFacade::instance().UnRegistMessageHandler(signature);
    _messageMapping.erase(std::string(signature));
}

void BaseProxy::HandleMessage(IGameProtocol& message, int64_t) {
    const auto found = _messageMapping.find(message.signature());
    if (found == _messageMapping.end()) return;
    const std::shared_ptr<const Action> action = found->second;
    try {
        (*action)(message);
    } catch (const std::exception& failure) {
        engine::Log::Error("type:" + Communication::ClassName(*this) + ' ' + Communication::MessageAndTrace(failure));
    }
}

void BaseProxy::OnRemove() {
    const Ref<BaseProxy> self(this);
    DoOnRemove();
    for (const auto& [signature, action] : std::exchange(_messageMapping, {})) {
        NetFacade::instance().UnRegistMessageHandler(signature);
    }
}

}  // namespace game
