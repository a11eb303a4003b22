#pragma once

#include "Settings.h"

namespace assets {

// A box, disc, ring, polygon, line, glow, text or ground that fills a picture of that size.
Picture PaintShape(const std::string& kind, Vector2 size, const Settings& settings);

// From 0 to 1; the same for the same numbers on every machine.
float Chance(int x, int y, int seed);

}  // namespace assets
