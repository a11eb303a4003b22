#pragma once

#include "collections/Singleton.h"
#include "engine/script/Domain.h"
#include "foundation/Engine.h"

namespace game {

// Owns the one script domain of the process, which the launch fills and compiles.
class HotFixFacade : public Object, public Singleton<HotFixFacade> {
public:
    // Ends the scripts first: one that holds this would keep it, and so itself.
    static void DestroyInstance();

    engine::Domain appdomain;

private:
    friend Singleton;
    HotFixFacade() = default;

    BOOST_DESCRIBE_CLASS(HotFixFacade, (Singleton<HotFixFacade>), (), (), ())
};

}  // namespace game
