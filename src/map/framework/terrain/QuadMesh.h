#pragma once

#include "engine/assets/Mesh.h"
#include "foundation/Engine.h"

#include <array>

namespace game {

// Builds a mesh of quads that lie on the ground.
class QuadMesh {
public:
    // The order of a quad's corners, as shares of its size and texture, and its two triangles.
    struct Shape {
        std::array<Vector2, 4> corners;
        std::array<int, 6> triangles;
        bool white;  // else without colours
    };
    static constexpr Shape ground{{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}}, {2, 1, 0, 2, 3, 1}, true};

    QuadMesh(std::string name, const Shape& shape);

    void Add(Vector2 corner, Vector2 size);

    // With normals and bounds. Up to that many quads, the rest is filled with zeros.
    Ref<engine::Mesh> Finish(size_t leastQuads = 0);

private:
    const Shape _shape;
    const Ref<engine::Mesh> _mesh = MakeRef<engine::Mesh>();
    std::vector<int> _triangles;
};

}  // namespace game
