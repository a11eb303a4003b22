#include "net/chat/ChatNetTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "net/chat/ItemSpecMsg.h"
#include "net/chat/NetworkService.h"
#include "net/chat/ProtoDef.h"

namespace game {

void AddChatNetTypes() {
    using namespace GameBase;
    engine::Types::Add<ProtoDef, EClientConnectState, Packet, NetObjDecoder>();
    engine::Types::Add<GameBase::SocketClient, NetClient, NetworkService>();
    engine::Types::Add<Chat::MessageBase, Emberfall::Protocol::Structure::ItemSpecMsg>();
}

}  // namespace game
