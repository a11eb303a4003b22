#pragma once

#include "foundation/Engine.h"

namespace game {

// A clip and its behaviour derive from one record of authored fields. This is a behaviour with a copy of the clip's.
template <class Behaviour, class Authored>
Ref<Behaviour> BehaviourOf(const Authored& clip) {
    auto behaviour = MakeRef<Behaviour>();
    static_cast<Authored&>(*behaviour) = clip;
    return behaviour;
}

}  // namespace game
