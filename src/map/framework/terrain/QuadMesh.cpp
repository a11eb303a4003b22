/*
 * Collects quads into one mesh, each with four vertices of its own, and completes it once at the
 * end.
 */
#include "map/framework/terrain/QuadMesh.h"

namespace game {

QuadMesh::QuadMesh(std::string name, const Shape& shape) : _shape(shape) {
    _mesh->name = std::move(name);
}

void QuadMesh::Add(Vector2 corner, Vector2 size) {
    // Indices come before the vertices, while the count is still the quad's first index: the
    // second ground quad gets 6, 5, 4, 6, 7, 5.
    for (const int index : _shape.triangles) _triangles.push_back(static_cast<int>(_mesh->vertices.size()) + index);
    for (const Vector2 share : _shape.corners) {
        _mesh->vertices.push_back(engine::ToVector3(corner + engine::Scale(size, share)));
        _mesh->uvs.push_back(share);
    }
}

Ref<engine::Mesh> QuadMesh::Finish(size_t leastQuads) {
    const size_t quads = std::max(leastQuads, _mesh->vertices.size() / 4);
    _mesh->vertices.resize(4 * quads);
    _mesh->uvs.resize(4 * quads);
    if (_shape.white) _mesh->colours.assign(4 * quads, Colour::White());
    // Added indices are all 0, so the filling triangles have no area. The list is then moved away,
    // so a builder finishes only once.
    _triangles.resize(6 * quads);
    _mesh->SetTriangles(std::move(_triangles));
    _mesh->RecalculateNormals();
    _mesh->RecalculateBounds();
    return _mesh;
}

}  // namespace game
