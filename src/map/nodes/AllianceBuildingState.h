#pragma once

#include "engine/core/Describe.h"

#include <cstdint>

namespace game {

enum class AllianceBuildingState : uint8_t {
    None,
    Constructing,
    Compelete,
    Repairing,
    Dismantling,
    Remove,
    Garrison,
    Broken,
    FreeBuild = 99,
};
BOOST_DESCRIBE_ENUM(AllianceBuildingState, None, Constructing, Compelete, Repairing, Dismantling, Remove, Garrison,
                    Broken, FreeBuild)

}  // namespace game
