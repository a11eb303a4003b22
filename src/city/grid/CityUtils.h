#pragma once

#include "city/grid/CityConst.h"
#include "collections/ResetAtEnd.h"
#include "config/grids/CityGrid.h"
#include "map/framework/core/MapEntity.h"

namespace game {

class MapLandVO;

// Converts between the ways to name a place in a city. A city is a diamond of 68 by 68 tiles on one cell of the world
// map; `cityX` and `cityY` name that cell. Main thread only.
//
//   tile    (x, y); its position is that of its lowest corner
//   local   world units from the city's pivot, with the axes swapped: the tile (x, y) lies at (y, x) tile widths
//   world   the pivot is the diamond's bottom corner; tile x runs to the upper left, tile y to the upper right
//   plane   the quadtree's: the world with x mirrored
class CityUtils : public CityGrid, public MapCellOffset {
public:
    static constexpr int GRID_CORNER_CUT_LENGTH = 7;

    static inline std::function<Vector3(Vector3)> GetWorldPosOffset;  // the scripts' own
    static inline std::vector<Weak<MapEntity>> scalingCities;         // the halls that grow with the camera's distance
    static inline Vector3 cityBasePosOffset;                          // added to what is converted from the world
    static inline bool CityWallZombieEnabled = true;

    // ---- Tiles

    static Vector2Int IndexToCityGridPos(int index);
    static bool IsGridInCorner(int /*x*/, int /*y*/) { return false; }
    static int ManhattanDistance(int originX, int originY, int destX, int destY);
    static bool InSquareRange(Vector2Int a, Vector2Int b, int range);
    static bool ClickedOnBuilding(Vector2Int buildingPos, int buildingWidth, Vector2Int inputPos);
    static int GetNextRoadDirection(Vector2Int neighbour, Vector2Int self);  // NONE unless they share a side

    // ---- Positions

    static Vector3 GetCityPivotPos(int cityX, int cityY);
    static Vector3 CityGridPosToLocalPos(float x, float y, float z);
    static Vector3 CityGridPosToWorldPos(int x, int y, int cityX, int cityY);
    static Vector3 CityGridPosToWorldPos(int x, int y, int cityX, int cityY, float z);

    // These take a local position, whatever their name says.
    static Vector3 CityFloatGridPosToWorldPos(float x, float y, int cityX, int cityY);
    static Vector3 CityFloatGridPosToWorldPos(float x, float y, int cityX, int cityY, float z);
    static Vector3 CityFloatGridPosToWorldPos(float x, float y, int cityX, int cityY, Vector3 offset);

    static Vector2Int WorldPostoCityGridPos(Vector3 worldPos, int cityX, int cityY);
    static Vector2 WorldPosToCityFloatGridPos(Vector3 worldPos, int cityX, int cityY);  // world units, not swapped
    static Vector2Int CityLocalPosToGridPos(float x, float y);
    static Vector2Int CityNearLocalPosToGridPos(float x, float y);  // the nearest corner

    static Vector3 ToQuadtreePosition(int x, int y, int cityX, int cityY);
    static void ToQuadtreePosition(int x, int y, int cityX, int cityY, float& resultX, float& resultY);

    // Of the hall's sprite on the world map; zero without its row, its sprite or the pack.
    static Vector3 GetCityHallOffsetPos(int hallLevel);

    // ---- Tiling and offset of a fog's texture. Lengths are world units, radii tiles.

    static Vector4 CityGridPosToFogTilingOffset(int cornerX, int cornerY, float borderLenX, float borderLenY);
    static Vector4 CityGridPosToFogTilingOffset(float centerX, float centerY, float radiusX, float radiusY);
    static Vector4 CityGridPosToFogTilingOffset(int centerX, int centerY, int radius);
    static Vector4 WorldPosToFogTilingOffset(Vector3 worldPos, int cityX, int cityY, float borderLenX,
                                             float borderLenY);  // its offset has y first

    // ---- Unlock areas. A tile of the border gives the id of another area, or one up to 72.

    static int GetUnlockIntIdByCoordinate(int x, int y);
    static std::string GetUnlockStringIdByCoordinate(int x, int y);
    static int GetUnlockIntIdBymetaID(std::string_view metaId);               // or -1
    static int GetCityUnlockAreaNeighbour(int direction, int curUnlockArea);  // or -1
    static std::string_view GetUnlockAreaAssetName(int x, int y);

    // ---- Buildings

    static int64_t GetClientEntityId(int buildingIndex, int64_t cityId);
    static std::string_view GetBuildingFallBackModel(int size);

    // The first is no consistent order: only a sort that survives that may use it.
    static int LandComparison(const MapLandVO& left, const MapLandVO& right);
    static int WorkQueueGuideBuildingCom(const MapLandVO& a, const MapLandVO& b);

    static bool GetCityPrefs(std::string_view playerId, std::string_view groupId, bool defaultValue);
    static void SetCityPrefs(std::string_view playerId, std::string_view groupId, int value);

    // ---- The camera. Its rectangle, like the world, has x mirrored: xMin is the larger one.

    static float GetCurBuildingScale(int lod, float scaleZ);  // throws without entries for lod and lod + 1
    static float GetMapOtherBuildingScaleWhenLODChange(float scaleZ, int lod);
    static engine::Rect CalculateCamRectOnMap();
    static bool IsRectIntersect(float xMin, float yMin, float xMax, float yMax, engine::Rect target);
    static bool IsRectIntersect(float xMin, float yMin, float xMax, float yMax, float targetxMin, float targetyMin,
                                float targetxMax, float targetyMax);
    static bool CityInViewPort(int x, int y, int width);

    // Worked out at their first use.
    static inline float pivotOffset = -1;
    static inline ILDictionary<int, Vector3> hallMapOffsetMap;

private:
    static Vector4 FogTiling(Vector2 corner, Vector2 size);

    static inline std::optional<float> _fogTileRatio;
    static inline const ResetAtEnd _reset{_fogTileRatio};

    // clang-format off
    BOOST_DESCRIBE_CLASS(CityUtils, (CityGrid, MapCellOffset),
                         (GRID_CORNER_CUT_LENGTH, GetWorldPosOffset, scalingCities, cityBasePosOffset,
                          CityWallZombieEnabled, IndexToCityGridPos, IsGridInCorner, ManhattanDistance, InSquareRange,
                          ClickedOnBuilding, GetNextRoadDirection, GetCityPivotPos, CityGridPosToLocalPos,
                          (Vector3 (int, int, int, int)) CityGridPosToWorldPos,
                          (Vector3 (int, int, int, int, float)) CityGridPosToWorldPos,
                          (Vector3 (float, float, int, int)) CityFloatGridPosToWorldPos,
                          (Vector3 (float, float, int, int, float)) CityFloatGridPosToWorldPos,
                          (Vector3 (float, float, int, int, Vector3)) CityFloatGridPosToWorldPos,
                          WorldPostoCityGridPos, WorldPosToCityFloatGridPos, CityLocalPosToGridPos,
                          CityNearLocalPosToGridPos,
                          (Vector3 (int, int, int, int)) ToQuadtreePosition,
                          (void (int, int, int, int, float&, float&)) ToQuadtreePosition,
                          GetCityHallOffsetPos,
                          (Vector4 (int, int, float, float)) CityGridPosToFogTilingOffset,
                          (Vector4 (float, float, float, float)) CityGridPosToFogTilingOffset,
                          (Vector4 (int, int, int)) CityGridPosToFogTilingOffset,
                          WorldPosToFogTilingOffset, GetUnlockIntIdByCoordinate, GetUnlockStringIdByCoordinate,
                          GetUnlockIntIdBymetaID, GetCityUnlockAreaNeighbour, GetUnlockAreaAssetName, GetClientEntityId,
                          GetBuildingFallBackModel, LandComparison, WorkQueueGuideBuildingCom, GetCityPrefs,
                          SetCityPrefs, GetCurBuildingScale, GetMapOtherBuildingScaleWhenLODChange,
                          CalculateCamRectOnMap,
                          (bool (float, float, float, float, engine::Rect)) IsRectIntersect,
                          (bool (float, float, float, float, float, float, float, float)) IsRectIntersect,
                          CityInViewPort, pivotOffset, hallMapOffsetMap),
                         (), ())
    // clang-format on
};

}  // namespace game
