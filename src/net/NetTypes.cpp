#include "net/NetTypes.h"

#include "net/chat/ChatNetTypes.h"
#include "net/game/GameNetTypes.h"
#include "net/http/HttpTypes.h"

namespace game {

void AddNetTypes() {
    AddGameNetTypes();
    AddChatNetTypes();
    AddHttpTypes();
}

}  // namespace game
