#pragma once

namespace game {

// The part of AddFoundationTypes for the event bus, the notification facade, waits and timers.
void AddEventTypes();

}  // namespace game
