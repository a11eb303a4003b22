#pragma once

#include "engine/core/math/Vector.h"

namespace game {

// The rectangle that the content of a cell of the map's quadtree covers. A new one is empty and meets nothing.
struct QuadtreeBounds {
    engine::Vector2 minimum{engine::Infinity, engine::Infinity};
    engine::Vector2 maximum{-engine::Infinity, -engine::Infinity};

    void SetNull() { *this = {}; }
};

}  // namespace game
