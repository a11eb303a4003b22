#pragma once

#include "engine/core/Describe.h"

namespace game {

// How the owner of something on the map stands to the player.
enum class MapNodeRelation { NONE, FRIEND, ENEMY, SELF, NPC };
BOOST_DESCRIBE_ENUM(MapNodeRelation, NONE, FRIEND, ENEMY, SELF, NPC)

}  // namespace game
