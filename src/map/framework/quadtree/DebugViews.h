#pragma once

#include "engine/render/Camera.h"
#include "map/framework/quadtree/QuadtreeNode.h"

namespace game {

// Draws the rectangles of nodes as debug lines, each in a colour of its own. Any thread, but for Update.
class QuadtreeNodeGizmos {
public:
    static void Initialise(QuadtreeNode& node) { OnUpdate(node); }
    static void OnUpdate(QuadtreeNode& node);  // takes its rectangle of now
    static void Recycle(QuadtreeNode& node);

    static void Update();  // draws for one frame

    BOOST_DESCRIBE_CLASS(QuadtreeNodeGizmos, (), (Initialise, OnUpdate, Recycle, Update), (), ())
};

// Projects screen points onto the map's plane.
class ViewportVisualization : public Component {
public:
    static inline const engine::Plane XY{Vector3::Forward(), {}};

    static Vector3 CastPosition(const engine::Camera& camera, Vector2 screenPosition);

    BOOST_DESCRIBE_CLASS(ViewportVisualization, (Component), (XY, CastPosition), (), ())
};

}  // namespace game
