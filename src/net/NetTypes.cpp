#include "net/NetTypes.h"

#include "net/game/GameNetTypes.h"

namespace game {

void AddNetTypes() {
    AddGameNetTypes();
}

}  // namespace game
