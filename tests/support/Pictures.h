#pragma once

#include "engine/assets/Image.h"

#include <string>

namespace support {

// The bytes of a picture file. Pixels go row by row from the bottom left; without any, the picture is white.
std::string Png(int width, int height, engine::Pixels pixels = {});
std::string Jpeg(int width, int height, engine::Pixels pixels = {});

}  // namespace support
