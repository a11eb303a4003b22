/*
 * Computes points and directions on straight lines and quadratic Bezier curves, and the raised
 * control point for an arch.
 */
#include "foundation/geometry/BezierUtil.h"

namespace game {
namespace {

Vector3 IfOnCurve(float t, Vector3 result) {
    return t >= 0 && t <= 1 ? result : Vector3::Zero();
}

}  // namespace

Vector3 BezierUtil::LerpPosition(Vector3 from, Vector3 to, float t) {
    return IfOnCurve(t, to * t + from * (1 - t));
}

Vector3 BezierUtil::LerpPosition(Vector3 from, Vector3 middle, Vector3 to, float t) {
    const float rest = 1 - t;
    return IfOnCurve(t, from * (rest * rest) + middle * (2 * t * rest) + to * (t * t));
}

// Half the curve's derivative: the common factor 2 is left out, which changes the length and not
// the direction.
Vector3 BezierUtil::LerpDirection(Vector3 from, Vector3 middle, Vector3 to, float t) {
    return IfOnCurve(t, from * (t - 1) + middle * (1 - 2 * t) + to * t);
}

Vector3 BezierUtil::GetMiddlePosition(Vector3 from, Vector3 to, float distance) {
    if (distance < 0) distance = Distance(from, to);
    // With the default settings a distance of 20 raises the point by 6; 50 would give 15 and is
    // held at 10.
    return (from + to) * 0.5f + Vector3::Up() * std::min(maxHeight, distance * curveRate);
}

}  // namespace game
