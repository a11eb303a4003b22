#pragma once

#include <string>
#include <string_view>

namespace game {

// The level file for a level as people write it; docs/puzzle.md has the notation. It takes the layers of pieces from
// the loaded m3_element. A FormatError names the line.
std::string LevelFileFromSketch(std::string_view sketch);

}  // namespace game
