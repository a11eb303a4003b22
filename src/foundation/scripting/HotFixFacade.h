#pragma once

#include "collections/Singleton.h"
#include "engine/script/Domain.h"

namespace game {

// Owns the one script domain of the process, which the launch fills and compiles.
class HotFixFacade : public Singleton<HotFixFacade> {
public:
    ~HotFixFacade();

    engine::Domain appdomain;
};

}  // namespace game
