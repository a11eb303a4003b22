#pragma once

#include "engine/timeline/Director.h"

namespace game {

// Listens to the end of a time-line player with an (object, method) pair, never twice. A null or
// destroyed player is ignored.
struct EventConvertorUtil {
    template <class Owner>
    static void AddTimelinePlayerStopped(engine::Director* player, Owner* owner,
                                         void (Owner::*method)(engine::Director&)) {
        RemoveTimelinePlayerStopped(player, owner, method);
        if (player && !player->Destroyed()) player->onStopped.Add(owner, method);
    }

    template <class Owner>
    static void RemoveTimelinePlayerStopped(engine::Director* player, Owner* owner,
                                            void (Owner::*method)(engine::Director&)) {
        if (player && !player->Destroyed()) player->onStopped.Remove(owner, method);
    }
};

}  // namespace game
