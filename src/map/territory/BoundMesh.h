#pragma once

#include "engine/assets/Mesh.h"
#include "map/territory/BoundShapes.h"

namespace game {

// Lays a band one cell wide along loops of lines. Part of MapBoundComponent.
struct BoundMesh : BoundDirections {
    static constexpr int Line_Clockwise = 1, Line_Anticlosewish = 2;

    static constexpr std::array DEFAULT_TRIANGLES{2, 1, 0, 2, 3, 1};
    static const std::array<int, 27> CLOCKWISE_CORNER_TRIANGLES;       // a fan around vertex 0
    static const std::array<int, 54> ANTI_CLOCKWISE_CORNER_TRIANGLES;  // a strip between two rows of ten

    // With an arc at each corner; loops of fewer than four lines are skipped. And one loop of plain quads.
    static Ref<engine::Mesh> CreateLineMeshWithCorner(const std::vector<BoundLoop>& loops);
    static Ref<engine::Mesh> CreateLineMesh(const BoundLoop& loop);

    static int GetDirection(const BoundLine& line);
    static std::vector<Vector2> GetUVs(int direction);

    // Also links the two and measures them.
    static int GetLineTurn(BoundLine& current, BoundLine& next);

    // The pieces of a line that is linked and knows its turns: the corner at its start, and its straight part. Empty
    // where it has none.
    static std::vector<Vector3> GetClockwiseCornerVertices(int direction, const BoundLine& line);
    static std::vector<Vector3> GetAntiClockwiseCornerVertices(int direction, const BoundLine& line);
    static std::vector<Vector3> GetAntiClockwiseCornerVertices2(int direction, const BoundLine& line);  // a half turn
    static std::vector<Vector3> GetLineVerticesWithCorner(int direction, const BoundLine& line);
    static std::vector<Vector3> GetVertices(int direction, const BoundLine& line);  // without corners

    BOOST_DESCRIBE_CLASS(BoundMesh, (BoundDirections),
                         (Line_Clockwise, Line_Anticlosewish, DEFAULT_TRIANGLES, CLOCKWISE_CORNER_TRIANGLES,
                          ANTI_CLOCKWISE_CORNER_TRIANGLES, CreateLineMeshWithCorner, CreateLineMesh, GetDirection,
                          GetUVs, GetLineTurn, GetClockwiseCornerVertices, GetAntiClockwiseCornerVertices,
                          GetAntiClockwiseCornerVertices2, GetLineVerticesWithCorner, GetVertices),
                         (), ())
};

}  // namespace game
