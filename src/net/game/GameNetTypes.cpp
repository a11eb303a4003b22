#include "net/game/GameNetTypes.h"

#include "engine/core/types/TypeOf.h"
#include "net/game/BaseProxy.h"
#include "net/game/ClientLog.h"
#include "net/game/ICommunicationUpdateFacade.h"
#include "net/game/NetFacade.h"
#include "net/game/codec/AnoUtil.h"
#include "net/game/codec/ByteArrayUtil.h"
#include "net/protocol/ProtoStreams.h"
#include "net/protocol/ThriftSerialize.h"

namespace game {

void AddGameNetTypes() {
    using namespace Communication;
    engine::Types::Add<WireType, ProtoWriter, ProtoReader, IGameProtocol, IGameProtocolFactory, ThriftSerialize>();
    engine::Types::Add<ICommunicationMessageHandler, ICommunicationMessageBroadcaster, NoHandlerMessageBroadcaster>();
    engine::Types::Add<ByteArrayUtil, AnoUtil>();
    engine::Types::Add<NetState, EClientConnectState, SocketClient, NetFacade, BaseProxy, ClientLog>();
    engine::Types::Add<ILimitUpdator, IUpdateFacade, ICommunicationUpdateFacade>();
}

}  // namespace game
