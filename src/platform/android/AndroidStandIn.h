#pragma once

namespace game {

// Where there is no phone: has the engine's Android table answer the bridges as an ordinary one would, from the
// engine's device facts. Identity, session id and clipboard are kept in memory, for as long as the table.
void InstallAndroidStandIn();

}  // namespace game
