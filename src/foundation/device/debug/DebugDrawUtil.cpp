#include "foundation/device/debug/DebugDrawUtil.h"

#include "engine/render/Draw.h"

#include <cmath>
#include <numbers>

namespace game {
namespace {

void DrawOutline(const std::vector<Vector3>& points, Colour colour) {
    for (size_t i = 0; i < points.size(); ++i) engine::Draw::Line(points[i], points[(i + 1) % points.size()], colour);
}

}  // namespace

void DebugDrawUtil::DrawCircle(Vector3 centre, float radius, Colour colour) {
    std::vector<Vector3> points;
    for (float angle = 0; angle < 2 * std::numbers::pi_v<float>; angle += 0.1f) {
        points.push_back({centre.x + engine::Cos(angle) * radius, 0, centre.z + engine::Sin(angle) * radius});
    }
    DrawOutline(points, colour);
}

void DebugDrawUtil::DrawRect(Vector3 centre, float sizeX, float sizeZ, Colour colour) {
    const float left = centre.x - sizeX / 2, right = centre.x + sizeX / 2;
    const float front = centre.z - sizeZ / 2, back = centre.z + sizeZ / 2;
    DrawOutline({{left, 0, front}, {right, 0, front}, {right, 0, back}, {left, 0, back}}, colour);
}

}  // namespace game
