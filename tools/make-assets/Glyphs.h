#pragma once

#include "Picture.h"

#include <string_view>

namespace assets {

// One character of the colour emoji font, `height` pixels high and a little wider.
Picture Emoji(std::string_view character, float height);

// White letters in the middle of a picture of that size, as large as fit.
Picture Letters(std::string_view text, Vector2 size);

}  // namespace assets
