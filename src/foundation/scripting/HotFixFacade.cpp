#include "foundation/scripting/HotFixFacade.h"

#include "foundation/scripting/HotFixUtilHelper.h"

namespace game {

void HotFixFacade::DestroyInstance() {
    if (!HasInstance()) return;
    HotFixUtilHelper::Init();  // what it has looked up points into the domain
    std::destroy_at(&Instance().appdomain);
    std::construct_at(&Instance().appdomain);
    Singleton::DestroyInstance();
}

}  // namespace game
