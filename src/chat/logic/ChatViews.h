#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"

namespace game {

// All that the chat's logic asks of its views. The window fills these in; until then they answer for none.
struct ChatViews : Singleton<ChatViews> {
    std::function<bool()> isWindowOpen = [] { return false; };

    // With the partner's id, name and picture. Does nothing while no window exists.
    std::function<void(const std::vector<Value>& parameters)> openWindow = [](const std::vector<Value>&) {};
};

}  // namespace game
