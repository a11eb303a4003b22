/*
 * Builds two flat meshes out of equal quads: a square-celled piece of ground, and a mask over
 * every map block except one. Both walk a grid of columns and rows, hand each quad to a QuadMesh
 * and return what it finishes.
 */
#include "map/framework/terrain/MapMaskUtil.h"

#include "config/ClientConfig.h"
#include "engine/core/math/Rect.h"
#include "map/framework/layout/MapUtils.h"
#include "map/framework/terrain/QuadMesh.h"

#include <fmt/format.h>

namespace game {

Ref<engine::Mesh> MapMaskUtil::CreateTerrianMesh(int cellSize, int columns, int rows) {
    constexpr int mostAlong = 1024;
    // Zero is allowed and gives an empty mesh.
    if (std::min(columns, rows) < 0 || std::max(columns, rows) > mostAlong) {
        throw std::invalid_argument(fmt::format("a tile of the terrain can't have {} by {} quads", columns, rows));
    }
    const auto size = static_cast<float>(cellSize);
    QuadMesh mesh("terrain", QuadMesh::ground);
    for (int row = 0; row < rows; ++row) {
        // The width is negative, so column 0 spans -size to 0 and 15 columns of 10 reach from -10
        // to 140.
        for (int column = 0; column < columns; ++column) mesh.Add({size * column, size * row}, {-size, size});
    }
    return mesh.Finish();
}

Ref<engine::Mesh> MapMaskUtil::CreateMapMaskMesh() {
    constexpr int width = MapPlaceConfig::MAP_BLOCK_WIDTH, height = MapPlaceConfig::MAP_BLOCK_HEIGHT;
    const Vector2 first = MapUtils::GlobalGridPosToWorldPos(0, 0).XY();
    const Vector2 size{-1.0f * MapPlaceConfig::mapBlockGridWidth, 1.0f * MapPlaceConfig::mapBlockGridHeight};
    QuadMesh mesh("", {{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}}, {0, 1, 2, 0, 2, 3}, false});
    for (int column = -1; column <= width; ++column) {
        for (int row = -1; row <= height; ++row) {
            const bool onMap = engine::RectInt{0, 0, width, height}.Contains({column, row});
            // The ring must be ruled out first: on a map 3 wide, (-1, 1) would also compute to 2,
            // the index of block (2, 0).
            if (onMap && column + width * row == ClientConfig::mapBlockIndex) continue;
            mesh.Add(first + engine::Scale(size, Vector2Int{column, row}.ToFloat()), size);
        }
    }
    // Fills up for the block left out, so the mesh has the same size whichever block that is.
    return mesh.Finish((width + 2) * (height + 2));
}

}  // namespace game
