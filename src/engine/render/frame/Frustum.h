#pragma once

#include "engine/core/math/Bounds.h"
#include "engine/core/math/Matrix4.h"
#include "engine/core/math/Ray.h"

namespace engine {

class Camera;

// The space that a camera sees. Something large that passes close by a corner may count as inside.
class Frustum {
public:
    explicit Frustum(const Camera& camera);

    bool Touches(const Bounds& box) const {
        for (const Side& side : _sides) {
            if (!(side.plane.Distance(box.centre) + Dot(side.reach, box.extents) >= 0)) return false;
        }
        return true;
    }
    bool Touches(Vector3 centre, float radius) const {
        for (const Side& side : _sides) {
            if (!(side.plane.Distance(centre) + radius >= 0)) return false;
        }
        return radius >= 0;
    }

private:
    struct Side {
        Plane plane;    // facing inward
        Vector3 reach;  // its normal without signs
    };

    std::array<Side, 6> _sides;
};

// The least box along the axes that holds the transformed one.
Bounds TransformBounds(const Matrix4& matrix, const Bounds& box);

}  // namespace engine
