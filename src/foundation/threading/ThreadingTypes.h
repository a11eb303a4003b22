#pragma once

namespace game {

// What scripts reach of the schedulers and their queues.
void AddThreadingTypes();

}  // namespace game
