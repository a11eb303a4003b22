#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"

namespace game {

// All that the chat's logic asks of its views, which fill these in. As they stand they answer for a game without any.
// Not yet: nobody fills them.
struct ChatViews : Singleton<ChatViews> {
    std::function<bool()> isWindowOpen = [] { return false; };

    // With the partner's id, name and picture. Does nothing while no window exists.
    std::function<void(const std::vector<Value>& parameters)> openWindow = [](const std::vector<Value>&) {};
};

}  // namespace game
