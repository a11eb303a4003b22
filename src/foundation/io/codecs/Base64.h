#pragma once

#include "engine/core/io/Bytes.h"

#include <string>

namespace game {

// RFC 4648, with padding.
std::string ToBase64(engine::ByteSpan bytes);

// Blanks, tabs and line ends are passed over; whatever else doesn't belong there throws engine::DataError.
engine::Bytes FromBase64(std::string_view text);

}  // namespace game
