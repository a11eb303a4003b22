/*
 * Keeps a coloured rectangle for each registered node and draws them all as lines, and casts
 * screen points onto a plane. OnUpdate and Recycle change the shared dictionary and Update reads
 * it, all under one mutex.
 */
#include "map/framework/quadtree/DebugViews.h"

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "engine/core/Random.h"
#include "engine/render/Draw.h"

namespace game {
namespace {

struct Gizmos {
    std::array<Vector3, 4> corners;
    // Drawn at random when the entry is made; later updates replace only the corners, so a node
    // keeps its colour.
    Colour color{engine::Random::Float(0, 1), engine::Random::Float(0, 1), engine::Random::Float(0, 1), 1};
};

struct AllGizmos : Singleton<AllGizmos> {
    std::mutex mutex;  // guards byNode
    ILDictionary<Ref<QuadtreeNode>, Gizmos> byNode;
};

}  // namespace

void QuadtreeNodeGizmos::OnUpdate(QuadtreeNode& node) {
    // Read before the mutex is taken. Low (1, 2) and high (3, 5) give the corners (-1, 2), (-1,
    // 5), (-3, 5), (-3, 2), in order around the edge.
    const Vector2 low = node.minimum(), high = node.maximum();
    AllGizmos& all = AllGizmos::Instance();
    const std::lock_guard lock(all.mutex);
    // The world's x is the plane's, mirrored.
    all.byNode.GetOrAdd(&node).corners = {{{-low.x, low.y}, {-low.x, high.y}, {-high.x, high.y}, {-high.x, low.y}}};
}

void QuadtreeNodeGizmos::Recycle(QuadtreeNode& node) {
    const Ref<QuadtreeNode> key(&node);  // outlasts the lock
    AllGizmos& all = AllGizmos::Instance();
    const std::lock_guard lock(all.mutex);
    all.byNode.Remove(key);
}

void QuadtreeNodeGizmos::Update() {
    AllGizmos& all = AllGizmos::Instance();
    const std::lock_guard lock(all.mutex);
    for (const auto& [node, gizmos] : all.byNode) {
        // The remainder closes the outline: corner 3 is joined to corner 0.
        for (int i = 0; i < 4; ++i) engine::Draw::Line(gizmos.corners[i], gizmos.corners[(i + 1) % 4], gizmos.color);
    }
}

Vector3 ViewportVisualization::CastPosition(const engine::Camera& camera, Vector2 screenPosition) {
    const engine::Ray ray = camera.ScreenRay(screenPosition);
    return ray.PointAt(XY.Distance(ray));
}

}  // namespace game
