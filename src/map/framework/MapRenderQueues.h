#pragma once

#include "engine/core/Describe.h"

namespace game {

// The order in which what lies on the ground is drawn. Scripts may change it.
struct MAP_ENTITY_RENDERQUEUE {
    static inline int Terrain = 1000, Mountain = 1100, Map_Bound = 1200;

private:
    BOOST_DESCRIBE_CLASS(MAP_ENTITY_RENDERQUEUE, (), (Terrain, Mountain, Map_Bound), (), ())
};

}  // namespace game
