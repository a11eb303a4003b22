#pragma once

#include "collections/ResetAtEnd.h"
#include "config/constants/MapPlaceConfig.h"
#include "config/grids/MapGrid.h"
#include "map/framework/layout/MapDirections.h"
#include "map/framework/layout/MapGeometry.h"

namespace engine {
class Camera;
}

namespace game {

// A cell by its block and its place in that.
struct BlockGridPos {
    int blockIndex = 0, x = 0, y = 0;

    bool operator==(const BlockGridPos&) const = default;
};
BOOST_DESCRIBE_STRUCT(BlockGridPos, (), (blockIndex, x, y))

// The cell that the world's and the plane's origin are measured from. A worker converts with a copy, since scripts may
// move the origin at any time.
struct MapOrigin {
    int x = 0, y = 0;

    Vector3 GlobalPosToWorldPos(Vector3 global) const;
    Vector3 GlobalToPosition(float globalX, float globalY) const;
    Vector2Int WorldPosToGlobalGridPos(float worldX, float worldY) const;
};

// Converts between the ways to name a place on the world map. Main thread only.
//
//   global grid   a cell of the whole map, 0 to 3599; its global index is x + 3600 y, or -1 outside
//   block grid    a cell within one of the 3 by 3 blocks, 0 to 1199
//   world         the scene: one unit a cell, from the origin, with x mirrored
//   plane         the quadtree's: the same without the mirror
class MapUtils : public MapGrid, public MapDirections, public MapGeometry {
public:
    static constexpr float GRID_SIZE = 1, HALF_GRID_SIZE = 0.5f;
    static constexpr int RES_PARCE_LEVEL_WIDTH = 100;

    // Set by scripts. Moving the origin moves nothing that is already placed.
    static inline int userMapCityX = 0, userMapCityY = 0;
    static inline int selfCityX = 0, selfCityY = 0;
    static inline std::string idString;  // the player's
    static MapOrigin Origin() { return {userMapCityX, userMapCityY}; }

    // ---- Blocks, cells and indices

    static int BlockGridPosToBlockIndex(int x, int y);  // of the cell within its block, or -1
    static int BlockGridPosToGlobalIndex(int x, int y, int blockIndex);
    static BlockGridPos GlobalGridPosToBlockGridPos(int x, int y);
    static int GetGlobalGridPosBlockIndex(int x, int y) { return GlobalGridPosToBlockGridPos(x, y).blockIndex; }
    static Vector2Int GetGlobalGridPosByBlockIndex(int index) { return BlockGridPosToGlobalGridPos(index, 0, 0); }
    static int GlobalGridPosToGlobalIndex(int x, int y);
    static int GlobalGridPosToGlobalIndex2(int x, int y);  // also outside the map
    static Vector2Int GlobalIndexToGlobalGridPos(int index);
    static bool IsGlobalGridPosInServerRange(int x, int y);
    static int ServerPosToBlockIndex(int serverPos) { return serverPos; }
    static int8_t BlockIndexToServerPos(int blockIndex) { return static_cast<int8_t>(blockIndex); }
    static int GetParcellevelId(int blockX, int blockY);
    static int GetFieldId(int x, int y) { return x << 16 | (y & 0xFFFF); }
    static int GetLandCircle(int blockX, int blockY);  // rings 100 cells wide, from 1 in the block's middle
    static bool IsGridInBroadcastArea(int x, int y, int centreX, int centreY, int halfWidth, int halfHeight);
    static bool CompareGridDis(int x1, int y1, int x2, int y2, int toX, int toY);  // whether the first is nearer
    static bool CheckPointInsection(int x, int y, int xMin, int xMax, int yMin, int yMax);

    // The global indices of the square rings 1 to circle - 1, the inner ones first, flattened at the block's edge.
    static void QueryGridsIndexAroundTarget(int blockIndex, int x, int y, int circle, std::vector<int>& indices);

    // Adds those of the line, diagonal first and then straight, that aren't there yet.
    static void GetPoints(int startX, int startY, int endX, int endY, std::vector<int>& indices);

    // Which cells of a block are blocked, by their index in it. Nothing, and a line in the log, for a wrong length.
    static std::optional<std::vector<bool>> ReadMapBytes(ByteSpan bytes);

    // ---- The world

    // The middle of the cell, or of a footprint that begins there. An even height lands half a cell high.
    static Vector3 GlobalGridPosToWorldPos(int x, int y);
    static Vector3 GlobalGridPosToWorldPos(int x, int y, Vector2Int size);
    static void GlobalGridPosToWorldPos(int x, int y, float& worldX, float& worldY);
    static Vector2 BlockGridPosToWorldPos(int blockIndex, int x, int y);

    // For places between cells: no half cell is added.
    static Vector3 GlobalPosToWorldPos(Vector3 global) { return Origin().GlobalPosToWorldPos(global); }
    static Vector3 BlockPosToWorldPos(int blockIndex, Vector3 inBlock);

    static Vector2Int WorldPosToGlobalGridPos(float x, float y) { return Origin().WorldPosToGlobalGridPos(x, y); }
    static float GetWorldPosDistance(int x1, int y1, int x2, int y2, float cameraScale);
    static float GetWorldPosDistance(float x1, float y1, float x2, float y2);

    // ---- The plane

    static void GlobalGridToPosition(int x, int y, float& planeX, float& planeY);  // the cell's middle
    static Vector3 GlobalGridToPosition(int x, int y);                             // its low corner
    static Vector3 GlobalToPosition(float x, float y) { return Origin().GlobalToPosition(x, y); }
    static Vector3 GlobalGridToMinimum(int x, int y) { return GlobalGridToPosition(x, y); }
    static Vector3 GlobalGridToMaximum(int x, int y) { return GlobalGridToPosition(x, y) + Vector3{1, 1, 0}; }

    // ---- Camera and screen

    static Vector3 GetLookPosByCameraPos(Vector3 camera, float cameraZ) { return {camera.x, camera.y + cameraZ, 0}; }
    static Vector3 GetCameraPosByLookPos(Vector3 look, float cameraZ) { return {look.x, look.y - cameraZ, 0}; }
    static Vector2Int CalculateGridByCameraPos(Vector3 camera, float cameraZ);
    static Vector2Int GetGlobalGridPosFromScreenPos(Vector2 pixel);             // through the scene's camera
    static bool IsMapPosInScreen(Vector3 world, const engine::Camera& camera);  // the edge is outside
    static bool DoIsMapPosInScreen(Vector3 world, const engine::Camera& camera);
    static bool IsGlobalGridInScreen(int x, int y, const engine::Camera& camera);

    // The slope of the first call holds for all later ones.
    static float GetMapUIScale(float startDis, float endDis, float maxScale, float minScale, float curDis);
    static float GetMapEntityScale(float /*viewDistance*/, const Value& /*levelState*/) { return 1; }

    // ---- Text and order

    static std::string GetSpaceCoordinateString(int blockIndex, int blockX, int blockY);
    static std::string GetMapBlockCoordinateString(int globalX, int globalY);

    // The nearest to the centre first: as a comparison, and as the indices of many points.
    static int MapProxySort(int leftX, int leftY, int rightX, int rightY, int centreX, int centreY);
    static std::vector<int> MapProxySort2(const std::vector<float>& xs, const std::vector<float>& ys, float centreX,
                                          float centreY);

private:
    static inline std::optional<float> _mapUIScaleSlope;
    static inline const ResetAtEnd _reset{_mapUIScaleSlope};

    // clang-format off
    BOOST_DESCRIBE_CLASS(MapUtils, (MapGrid, MapDirections, MapGeometry),
                         (GRID_SIZE, HALF_GRID_SIZE, RES_PARCE_LEVEL_WIDTH, userMapCityX, userMapCityY, selfCityX,
                          selfCityY, idString, BlockGridPosToBlockIndex, BlockGridPosToGlobalIndex,
                          GlobalGridPosToBlockGridPos, GetGlobalGridPosBlockIndex, GetGlobalGridPosByBlockIndex,
                          GlobalGridPosToGlobalIndex, GlobalGridPosToGlobalIndex2, GlobalIndexToGlobalGridPos,
                          IsGlobalGridPosInServerRange, ServerPosToBlockIndex, BlockIndexToServerPos, GetParcellevelId,
                          GetFieldId, GetLandCircle, IsGridInBroadcastArea, CompareGridDis, CheckPointInsection,
                          QueryGridsIndexAroundTarget, GetPoints, ReadMapBytes,
                          (Vector3 (int, int)) GlobalGridPosToWorldPos,
                          (Vector3 (int, int, Vector2Int)) GlobalGridPosToWorldPos,
                          (void (int, int, float&, float&)) GlobalGridPosToWorldPos,
                          BlockGridPosToWorldPos, GlobalPosToWorldPos, BlockPosToWorldPos, WorldPosToGlobalGridPos,
                          (float (int, int, int, int, float)) GetWorldPosDistance,
                          (float (float, float, float, float)) GetWorldPosDistance,
                          (void (int, int, float&, float&)) GlobalGridToPosition,
                          (Vector3 (int, int)) GlobalGridToPosition,
                          GlobalToPosition, GlobalGridToMinimum, GlobalGridToMaximum, GetLookPosByCameraPos,
                          GetCameraPosByLookPos, CalculateGridByCameraPos, GetGlobalGridPosFromScreenPos,
                          IsMapPosInScreen, DoIsMapPosInScreen, IsGlobalGridInScreen, GetMapUIScale, GetMapEntityScale,
                          GetSpaceCoordinateString, GetMapBlockCoordinateString, MapProxySort, MapProxySort2),
                         (), ())
    // clang-format on
};

}  // namespace game
