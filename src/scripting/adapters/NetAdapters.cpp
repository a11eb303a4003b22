#include "scripting/adapters/NetAdapters.h"

#include "engine/core/TypeOf.h"
#include "engine/script/Domain.h"

namespace game {

void AddNetAdapters(engine::Domain& domain) {
    using namespace Communication;
    domain.AddBase<BaseProxy, BaseProxyAdapter>();
    domain.AddBase<ICommunicationMessageHandler, ICommunicationMessageHandlerAdapter>();
    domain.AddBase<ICommunicationMessageBroadcaster, ICommunicationMessageBroadcasterAdapter>();
    domain.AddBase<IGameProtocolFactory, IGameProtocolFactoryAdapter>();
    domain.AddBase<IGameProtocol, ProtocolAdapter>();
}

std::string_view ProtocolAdapter::signature() {
    std::string answer = Implement<std::string>(Own("signature"));
    const std::lock_guard lock(_mutex);
    return *_signatures.insert(std::move(answer)).first;
}

}  // namespace game
