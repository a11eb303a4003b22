#pragma once

#include "foundation/Engine.h"

namespace game {

// A player's plea for energy, which scripts attach to a line of the alliance's chat.
struct MiniHelpEnergyVO : Object {
    std::string UuId;
    int progress = 0;  // helps received
    bool isShow = false;
    bool isHelp = false;  // the own player has helped
};
BOOST_DESCRIBE_STRUCT(MiniHelpEnergyVO, (), (UuId, progress, isShow, isHelp))

}  // namespace game
