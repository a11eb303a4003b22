#pragma once

#include "foundation/components/ZSingleton.h"

namespace game {

// The base of the puzzle's logic components, whose objects end with the game.
class ZLogicBase : public ZComponentBase {
protected:
    // Where a subclass begins to listen to the bus; called when it is created.
    virtual void registerEvents() {}

    void OnCreated() override {
        ZSingletonManager::Add(sceneObject);
        registerEvents();
    }

private:
    BOOST_DESCRIBE_CLASS(ZLogicBase, (ZComponentBase), (), (), ())
};

}  // namespace game
