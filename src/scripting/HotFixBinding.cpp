#include "scripting/HotFixBinding.h"

#include "foundation/scripting/HotFixFacade.h"
#include "scripting/GameTypes.h"

#include <utility>

namespace game {

void HotFixBinding::Init() {
    if (std::exchange(_isBind, true)) return;
    AddGameTypes();
    HotFixFacade::Instance().appdomain.AddListedTypes();
}

}  // namespace game
