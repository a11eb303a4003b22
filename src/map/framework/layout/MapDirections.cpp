/*
 * Turns a vector or an angle into the index of a facing. The eightfold vector lookups share
 * FacingOf and differ only in how wide the diagonals are, while the sixteenfold one and Anim2DUtil
 * divide an angle by the sector's width. The indices fit the rotation tables and the matrices
 * built from them.
 */
#include "map/framework/layout/MapDirections.h"

namespace game {
namespace {

// The order matters: Right is 2, and STATE_ADD_ROTATION[2] is 90 degrees.
enum Facing { Down, DownRight, Right, UpRight, Up, UpLeft, Left, DownLeft };

constexpr float directionTolerance = 0.001f;

// Diagonal where the height lies between the two limits.
int FacingOf(Vector2 unit, float flattest, float steepest) {
    if (std::abs(unit.x) <= directionTolerance) return unit.y >= 0 ? Up : Down;
    if (std::abs(unit.y) <= directionTolerance) return unit.x > 0 ? Right : Left;
    // NaN fails every comparison, so two of them would otherwise end as DownLeft.
    if (std::isnan(unit.x) || std::isnan(unit.y)) return Down;
    if (std::abs(unit.y) < flattest) return unit.x > 0 ? Right : Left;
    if (std::abs(unit.y) > steepest) return unit.y > 0 ? Up : Down;
    if (unit.y > 0) return unit.x > 0 ? UpRight : UpLeft;
    return unit.x > 0 ? DownRight : DownLeft;
}

template <size_t count>
std::array<engine::Matrix4, count> TurnsAboutZ(const std::array<float, count>& angles) {
    std::array<engine::Matrix4, count> turns;
    std::ranges::transform(angles, turns.begin(), [](float angle) {
        return engine::Matrix4::Compose({}, Quaternion::Euler(0, 0, angle), Vector3::One());
    });
    return turns;
}

}  // namespace

// Filled during start-up from constexpr tables, so static initialisers elsewhere can't rely on
// them.
std::array<engine::Matrix4, 8> MapDirections::ATTACK_OFFSET_MATRIX = TurnsAboutZ(STATE_ADD_ROTATION);
std::array<engine::Matrix4, 16> MapDirections::ATTACK_OFFSET_MATRIX_16 = TurnsAboutZ(STATE_ADD_ROTATION_16);

int MapDirections::GetStateIndexWithNormalizedDir(Vector2 unit) {
    return FacingOf(unit, sin15, sin75);
}

int MapDirections::GetStateIndexWithNormalizedDir16(Vector2 unit) {
    const float toDown = engine::SignedAngle(unit, Vector2::Down());
    // Half a sector is added to centre each one on its direction. Right gives 90, then 101.25 /
    // 22.5 = 4.5, so 4. Down gives 360 and then 16, which the remainder brings back to 0.
    return engine::Truncate(((toDown < 0 ? -toDown : 360 - toDown) + 11.25f) / 22.5f) % 16;
}

int MapDirections::GetStateIndex(int stateType, Vector2 way) {
    return stateType == STATE_TYPE_8 ? GetStateIndex(way) : GetStateIndex16(way);
}

int MapDirections::GetHexMoveStateIndex(Vector2 way) {
    // The height at 30 degrees is 0.5, give or take the tolerance for rounding. A way at 45
    // degrees has 0.707 and counts as up or down.
    return FacingOf(way.Normalised(), 0.5f - directionTolerance, 0.5f + directionTolerance);
}

int Anim2DUtil::GetStateIndex(float angle) {
    angle = std::fmod(angle, 360.0f);
    // fmod keeps the sign, so -90 has to become 270.
    if (angle < 0) angle += 360;
    // The 90 moves the start from the x axis to down: 0 gives 112.5 / 45 = 2.5, so 2, which is
    // right.
    return engine::Truncate((angle + 22.5 + 90) / 45) % 8;
}

}  // namespace game
