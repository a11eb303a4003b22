#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/math/Bounds.h"
#include "engine/core/math/Colour.h"

namespace engine {

// Triangles over a list of vertices. A triangle's front is the side from which its corners go round clockwise.
class Mesh : public Asset {
public:
    // Three indices of vertices per triangle; none for a submesh that isn't there.
    std::vector<int> Triangles(int submesh = 0) const;
    void SetTriangles(std::vector<int> indices, int submesh = 0);  // of a submesh that is there, or of the next

    // Throws std::out_of_range for a triangle that names no vertex.
    void RecalculateNormals();
    void RecalculateBounds();
    void Clear();

    void OnLoaded() override;

    std::vector<Vector3> vertices;
    std::vector<Vector2> uvs;
    std::vector<Colour> colours;
    std::vector<Vector3> normals;
    std::vector<Vector4> tangents;
    std::vector<std::vector<int>> submeshes;
    Bounds bounds;

private:
    void CheckTriangles() const;

    BOOST_DESCRIBE_CLASS(Mesh, (Asset),
                         (Triangles, SetTriangles, RecalculateNormals, RecalculateBounds, Clear, vertices, uvs, colours,
                          normals, tangents, submeshes, bounds),
                         (), ())
};

}  // namespace engine
