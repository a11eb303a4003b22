#pragma once

#include "engine/assets/Mesh.h"
#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// One frame of an animation that is baked into vertex positions.
struct BakedFrameInfo {
    std::vector<Vector3> vertices;
    Weak<engine::Mesh> mesh;  // built on first use, and again once it is destroyed
};
BOOST_DESCRIBE_STRUCT(BakedFrameInfo, (), (vertices, mesh))

struct SubMeshTriangle {
    std::vector<int> triangles;
};
BOOST_DESCRIBE_STRUCT(SubMeshTriangle, (), (triangles))

// Ticks all players of baked animations from one per-frame call, and knows every mesh that they have built.
class BakedAnimationUpdateFacade : public Component {
public:
    static void ClearAllMesh();  // destroys them

    static inline std::vector<Weak<engine::Mesh>> allMeshes;
    Event<float> updateEvent;  // with the smoothed frame time

private:
    void OnFrame() override;

    BOOST_DESCRIBE_CLASS(BakedAnimationUpdateFacade, (Component), (ClearAllMesh, allMeshes, updateEvent), (), ())
};

}  // namespace game
