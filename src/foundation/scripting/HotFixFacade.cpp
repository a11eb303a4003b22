#include "foundation/scripting/HotFixFacade.h"

#include "foundation/scripting/HotFixUtilHelper.h"

namespace game {

HotFixFacade::~HotFixFacade() {
    HotFixUtilHelper::Init();  // what it has looked up points into the domain
}

}  // namespace game
