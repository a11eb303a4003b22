/*
 * Tests whether segments meet each other or a rectangle, by the signs of cross and dot products.
 * Dcmp takes values near zero as zero, which is what makes a touch count.
 */
#include "map/framework/layout/MapGeometry.h"

#include "foundation/geometry/QuadtreeBounds.h"

namespace game {

bool MapGeometry::InSegment(Vector2 point, Vector2 a, Vector2 b) {
    // On the line if the cross product is zero, and between the ends if they lie in opposite
    // directions. For ends 0 and 3 on an axis, point 1 gives -1 * 2 = -2 and is in; point 4 gives
    // -4 * -1 = 4 and is out.
    return Dcmp(Cross(a - point, b - point)) == 0 && Dcmp(Dot(a - point, b - point)) <= 0;
}

bool MapGeometry::SegmentIntersection(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2) {
    const int sideOfB1 = Dcmp(Cross(a2 - a1, b1 - a1)), sideOfB2 = Dcmp(Cross(a2 - a1, b2 - a1));
    const int sideOfA1 = Dcmp(Cross(b2 - b1, a1 - b1)), sideOfA2 = Dcmp(Cross(b2 - b1, a2 - b1));
    // A true crossing has each segment's ends on both sides of the other. Touching ends and
    // overlaps on one line give a zero and are left to the checks below.
    if (sideOfB1 * sideOfB2 < 0 && sideOfA1 * sideOfA2 < 0) return true;
    return (sideOfB1 == 0 && InSegment(b1, a1, a2)) || (sideOfB2 == 0 && InSegment(b2, a1, a2)) ||
           (sideOfA1 == 0 && InSegment(a1, b1, b2)) || (sideOfA2 == 0 && InSegment(a2, b1, b2));
}

bool MapGeometry::IsRectIntersectionSeg(float x1, float y1, float x2, float y2, float startX, float startY, float endX,
                                        float endY) {
    const Vector2 start{startX, startY}, end{endX, endY};
    // A segment wholly inside crosses no side, so the loop alone would miss it.
    if (QuadtreeBounds{{x1, y1}, {x2, y2}}.IsInclude(engine::Min(start, end), engine::Max(start, end))) return true;
    const Vector2 corners[] = {{x1, y1}, {x2, y1}, {x2, y2}, {x1, y2}};
    for (int side = 0; side < 4; ++side) {
        if (SegmentIntersection(start, end, corners[side], corners[(side + 1) % 4])) return true;
    }
    return false;
}

}  // namespace game
