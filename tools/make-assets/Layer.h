#pragma once

#include "Settings.h"

namespace assets {

using NamedPictures = std::map<std::string, Picture>;

// Draws a layer over the sprite: a shape, an emoji, or "@name" of the earlier ones, recoloured and placed as its
// settings say.
void DrawLayer(Picture& sprite, const std::string& what, const Settings& settings, const NamedPictures& earlier);

}  // namespace assets
