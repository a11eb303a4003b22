/*
 * Holds triangles as lists of vertex indices, and derives normals from them and bounds from the
 * vertices. SetTriangles stores indices unchecked, so they may come before their vertices.
 * CheckTriangles runs on loading and before normals are computed, whose loop then indexes without
 * checks.
 */
#include "engine/assets/Mesh.h"

#include <fmt/format.h>

namespace engine {

std::vector<int> Mesh::Triangles(int submesh) const {
    // A negative submesh becomes a huge size_t, so one comparison covers both ends.
    return size_t(submesh) < submeshes.size() ? submeshes[submesh] : std::vector<int>();
}

void Mesh::SetTriangles(std::vector<int> indices, int submesh) {
    if (size_t(submesh) == submeshes.size()) submeshes.emplace_back();
    submeshes.at(submesh) = std::move(indices);
}

void Mesh::RecalculateNormals() {
    CheckTriangles();
    normals.assign(vertices.size(), {});
    for (const std::vector<int>& indices : submeshes) {
        for (size_t first = 0; first < indices.size(); first += 3) {
            const int a = indices[first], b = indices[first + 1], c = indices[first + 2];
            // The cross product is as long as twice the triangle's area: right-angled legs of 2
            // and 1 weigh 2, legs of 1 and 1 weigh 1.
            const Vector3 facing =
                Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]);  // longer for larger ones
            for (const int corner : {a, b, c}) normals[corner] += facing;
        }
    }
    for (Vector3& normal : normals) {
        if (const float length = normal.Length(); length > 0) normal /= length;  // Normalised would lose tiny triangles
    }
}

void Mesh::RecalculateBounds() {
    // Starting at zero would stretch the bounds to the origin: x from 5 to 7 would become 0 to 7.
    Vector3 min = vertices.empty() ? Vector3() : vertices.front();
    Vector3 max = min;
    for (const Vector3 vertex : vertices) {
        min = Min(min, vertex);
        max = Max(max, vertex);
    }
    bounds = Bounds::FromMinMax(min, max);
}

void Mesh::Clear() {
    vertices.clear();
    uvs.clear();
    colours.clear();
    normals.clear();
    tangents.clear();
    submeshes.clear();
    bounds = {};
}

void Mesh::OnLoaded() {
    CheckTriangles();
    // Bounds equal to the default count as not given.
    if (bounds == Bounds()) RecalculateBounds();
}

void Mesh::CheckTriangles() const {
    const auto isVertex = [this](int index) { return size_t(index) < vertices.size(); };
    for (const std::vector<int>& indices : submeshes) {
        // Whole threes let RecalculateNormals read up to first + 2.
        if (indices.size() % 3 == 0 && std::ranges::all_of(indices, isVertex)) continue;
        throw std::out_of_range(fmt::format("a triangle of the mesh \"{}\" lacks a vertex", name));
    }
}

}  // namespace engine
