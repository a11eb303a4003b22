#pragma once

#include "engine/core/math/Matrix4.h"
#include "foundation/Engine.h"

namespace game {

// The 8 or 16 ways that a unit may face: 0 is down, and they go round counter-clockwise. Part of MapUtils.
struct MapDirections {
    static constexpr float sin15 = 0.258819f, sin75 = 0.9659258f, cos15 = sin75;
    static inline int STATE_TYPE_8 = 0, STATE_TYPE_16 = 1;

    // Degrees, by direction.
    static constexpr std::array<float, 8> STATE_ROTATION{0, 45, 90, 135, 0, 45, 90, 135};
    static constexpr std::array<float, 8> STATE_ADD_ROTATION{0, 45, 90, 135, 180, 225, 270, 315};
    static constexpr std::array<float, 8> COLLIDER_STATE_ROTATION{0, -45, -90, -135, 180, 135, 90, 45};
    static constexpr std::array<float, 16> STATE_ROTATION_16{0, 22.5, 45, 67.5, 90, 112.5, 135, 157.5,
                                                             0, 22.5, 45, 67.5, 90, 112.5, 135, 157.5};
    static constexpr std::array<float, 16> STATE_ADD_ROTATION_16{0,   22.5,  45,  67.5,  90,  112.5, 135, 157.5,
                                                                 180, 202.5, 225, 247.5, 270, 292.5, 315, 337.5};

    // The ADD_ROTATIONs as turns about z.
    static std::array<engine::Matrix4, 8> ATTACK_OFFSET_MATRIX;
    static std::array<engine::Matrix4, 16> ATTACK_OFFSET_MATRIX_16;

    // Of eight, an axis covers 30 degrees and a diagonal 60; the zero vector is up. The sixteen are of equal width.
    static int GetStateIndexWithNormalizedDir(Vector2 unit);
    static int GetStateIndexWithNormalizedDir16(Vector2 unit);
    static int GetStateIndex(Vector2 way) { return GetStateIndexWithNormalizedDir(way.Normalised()); }
    static int GetStateIndex16(Vector2 way) { return GetStateIndexWithNormalizedDir16(way.Normalised()); }
    static int GetStateIndex(int stateType, Vector2 way);

    // Of eight, but diagonal only at exactly 30 degrees from the horizontal.
    static int GetHexMoveStateIndex(Vector2 way);

    // clang-format off
    BOOST_DESCRIBE_CLASS(MapDirections, (),
                         (sin15, sin75, cos15, STATE_TYPE_8, STATE_TYPE_16, STATE_ROTATION, STATE_ADD_ROTATION,
                          COLLIDER_STATE_ROTATION, STATE_ROTATION_16, STATE_ADD_ROTATION_16, ATTACK_OFFSET_MATRIX,
                          ATTACK_OFFSET_MATRIX_16, GetStateIndexWithNormalizedDir, GetStateIndexWithNormalizedDir16,
                          (int (Vector2)) GetStateIndex, (int (int, Vector2)) GetStateIndex, GetStateIndex16,
                          GetHexMoveStateIndex),
                         (), ())
    // clang-format on
};

struct Anim2DUtil {
    // Of eight of equal width, for degrees counter-clockwise from the x axis.
    static int GetStateIndex(float angle);

    BOOST_DESCRIBE_CLASS(Anim2DUtil, (), (GetStateIndex), (), ())
};

}  // namespace game
