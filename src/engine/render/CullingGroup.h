#pragma once

#include "engine/core/Object.h"
#include "engine/core/math/Vector.h"

#include <vector>

namespace engine {

class Camera;
class Frustum;

struct BoundingSphere {
    Vector3 centre;
    float radius = -1;  // below 0 it is never visible
};

// Spheres that are tested whenever their camera culls, which is after OnAfterFrame. It ends with its last Ref.
class CullingGroup : public Object {
public:
    // Hears each change. A sphere starts out invisible, also when `count` comes to include it again.
    using Listener = std::function<void(int index, bool visible)>;

    CullingGroup(Camera* target, Listener onChanged);
    CullingGroup(const CullingGroup&) = delete;

    bool IsVisible(int index) const { return size_t(index) < _visible.size() && _visible[index]; }

    // For a place that passes to something else: its sphere starts out invisible again, and no change is reported.
    void Forget(int index) {
        if (IsVisible(index)) _visible[index] = false;
    }

    // For the frame loop.
    static void CullAll(const Camera& camera, const Frustum& frustum);

    Weak<Camera> camera;
    std::vector<BoundingSphere> spheres;
    int count = 0;  // how many of them are tested

private:
    void Cull(const Frustum& frustum);

    Listener _onChanged;
    std::vector<uint8_t> _visible;
};

}  // namespace engine
