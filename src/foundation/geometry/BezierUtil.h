#pragma once

#include "foundation/Engine.h"

namespace game {

// Straight and arched flights. A t outside 0 to 1 gives the zero vector.
class BezierUtil {
public:
    static inline float straightThreshold = 3;
    static inline float maxHeight = 10;
    static inline float curveRate = 0.3f;  // rise per unit of distance

    static Vector3 LerpPosition(Vector3 from, Vector3 to, float t);
    static Vector3 LerpPosition(Vector3 from, Vector3 middle, Vector3 to, float t);

    // Not normalised.
    static Vector3 LerpDirection(Vector3 from, Vector3 to) { return to - from; }
    static Vector3 LerpDirection(Vector3 from, Vector3 middle, Vector3 to, float t);

    // The control point above the middle. A negative distance stands for that of the two points.
    static Vector3 GetMiddlePosition(Vector3 from, Vector3 to, float distance);

private:
    BOOST_DESCRIBE_CLASS(BezierUtil, (),
                         (straightThreshold, maxHeight, curveRate, (Vector3(Vector3, Vector3, float))LerpPosition,
                          (Vector3(Vector3, Vector3, Vector3, float))LerpPosition,
                          (Vector3(Vector3, Vector3))LerpDirection,
                          (Vector3(Vector3, Vector3, Vector3, float))LerpDirection, GetMiddlePosition),
                         (), ())
};

}  // namespace game
