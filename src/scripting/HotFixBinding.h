#pragma once

#include "collections/Singleton.h"

namespace engine {
class Domain;
}

namespace game {

// Offers the native side to the scripts of HotFixFacade's domain. Main thread only.
class HotFixBinding : public Singleton<HotFixBinding> {
public:
    static HotFixBinding& instance() { return Instance(); }

    // Comes before the domain's Compile. Only the first call does anything.
    void Init();

private:
    bool _isBind = false;
};

}  // namespace game
