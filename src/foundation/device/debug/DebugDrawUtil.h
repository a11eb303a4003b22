#pragma once

#include "foundation/Engine.h"

namespace game {

// Outlines in debug lines, for one frame. They lie on the ground, whatever the centre's height.
class DebugDrawUtil {
public:
    static void DrawCircle(Vector3 centre, float radius, Colour colour);
    static void DrawRect(Vector3 centre, float sizeX, float sizeZ, Colour colour);

    BOOST_DESCRIBE_CLASS(DebugDrawUtil, (), (DrawCircle, DrawRect), (), ())
};

}  // namespace game
