#pragma once

#include "collections/ILDictionary.h"
#include "collections/ResetAtEnd.h"
#include "config/constants/CityMeasures.h"
#include "config/tables/city/BuildingTables.h"
#include "map/framework/CityFacts.h"

#include <set>

namespace game {

// Round a tile, clockwise. Up is +y, right is +x.
struct CityDirection {
    static constexpr int NONE = 0, TOP_LEFT = 1, TOP = 2, TOP_RIGHT = 3, RIGHT = 4, BOTTOM_RIGHT = 5, BOTTOM = 6,
                         BOTTOM_LEFT = 7, LEFT = 8;

    static constexpr std::array<Vector2Int, 9> steps = {
        {{0, 0}, {-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}}};
};
BOOST_DESCRIBE_STRUCT(CityDirection, (),
                      (NONE, TOP_LEFT, TOP, TOP_RIGHT, RIGHT, BOTTOM_RIGHT, BOTTOM, BOTTOM_LEFT, LEFT))

// The measures and tables that the city's code and scripts share. Scripts may write all that isn't constant. Main
// thread only.
struct CityConst : CityMeasures {
    struct BuildingGroup : BuildingMeta::GroupId {
        static constexpr std::string_view CarTrainCamp = CavalryTrainCamp;
    };

    // ---- The grid

    static constexpr int CityMax = 66;  // the first tile past the playable ones
    static constexpr int CityTileLogicWidth = 1;
    static inline int CityWidth = 1;
    static inline float CityRealWidth = 0.68f;  // of all tiles of a side, in the world

    // Worked out at its first use: a later CityRealWidth doesn't change it.
    static float CityTileRealWidth();
    static void set_CityTileRealWidth(float width) { _cityLogicRealWidth = width; }

    // Where tile x and tile y point in the world.
    static constexpr float halfSqrtTwo = 0.70710677f;
    static constexpr Vector3 rightVector{-halfSqrtTwo, halfSqrtTwo, 0}, upVector{halfSqrtTwo, halfSqrtTwo, 0};

    static inline Vector3 cityContainerLocalPos{0, CityRealWidth * -0.5f * 1.4142135f, 0};
    static inline Vector3 buildingSelectOffest{0, 0, 0.0001f};

    // No step for what is no direction.
    static constexpr Vector2Int GetCityDir(int dir) { return CityDirection::steps[dir >= 1 && dir <= 8 ? dir : 0]; }

    static inline ILDictionary<int, Vector2Int> CityDirMap = [] {
        ILDictionary<int, Vector2Int> steps;
        for (const int dir : {0, 8, 1, 2, 3, 4, 5, 6, 7}) steps.Add(dir, CityDirection::steps[dir]);
        return steps;
    }();
    static inline std::vector<int> AntiClockWise{8, 6, 4, 2}, ClockWise{6, 8, 2, 4};
    static inline std::vector<int> ALL_DIRCTIONS{0, 6, 7, 5, 8, 4, 2, 1, 3};

    // ---- What shows at which distance

    static constexpr float INTERACT_MODE_MAX_DIS = 4, FRAME_LOAD_START_DISTANCE = 10, CITY_DISPLAY_MAX_DIS = 20,
                           CITY_WALL_DISAPPEAR_DIS = 19.9f;
    static constexpr float BUILDING_MAX_SCALE = 5.77f;
    static constexpr float CITY_INFO_SHOW_SCALE_MIN = 5, SHOW_CITY_INFO_DISTANCE = 40;
    static constexpr int CITY_INFO_SHOW_LOD_MAX = 2, SELF_CITY_INFO_SHOW_MAX = 2;
    static inline float BUILDING_IN_VIEW_OFFSET = 0.2f;
    static inline float BUILDING_SCALE_BOUND = CityRealWidth / CityLogicWidth * 51.93f;
    static inline int CityObjectFrameLoadCount = 3;

    // Null while its asset can't be loaded.
    static BuidlingConfig* buildingConfig() { return BuildingConfigAsset::Shipped(); }

    // ---- Fog and walls

    static inline float CITY_FOG_TILING = 0.2f, CITY_AREA_BORDER_LEN = 0.08f;
    static inline Vector3 CityFogOffset{0.005f, 0, 0};
    static inline float fogAlpha = 0;

    static inline int WALL_GRID_X = 34;
    static constexpr int WALL_GRID_Y = -2;
    static inline std::vector<Vector3> WallBurningEffecPos{
        {0.582f, 0.352f, 0}, {0.154f, 0.364f, 0}, {0.595f, -0.331f, 0}, {0.039f, -0.187f, -0.026f}};

    // ---- Buildings and people

    static constexpr int FIXED_COLLECT_INTERVAL = 300000;
    static inline int collectInterval = FIXED_COLLECT_INTERVAL;
    static inline bool InEdittingMode = false;
    static inline int CityNpcName = 0;

    static inline std::vector<std::string> ANIM_CLIPS_STRINGS{"idle",  "walk",  "run",       "work",
                                                              "carry", "kneel", "celebrate", "command"};
    static inline std::vector<std::string> TreeRootPath{"cover_tree_root1", "cover_tree_root2"};
    static std::vector<std::string> FarmAssetPath, ROAD_ASSETS;  // 16 sprites each
    static std::set<std::string> tappingDisableUIGroups;         // a tap on these opens nothing

private:
    static inline float _cityLogicRealWidth = -1;
    static const ResetAtEnd _reset;

    BOOST_DESCRIBE_CLASS(CityConst, (CityMeasures),
                         (CityMax, CityTileLogicWidth, CityWidth, CityRealWidth, CityTileRealWidth,
                          set_CityTileRealWidth, halfSqrtTwo, rightVector, upVector, cityContainerLocalPos,
                          buildingSelectOffest, GetCityDir, CityDirMap, AntiClockWise, ClockWise, ALL_DIRCTIONS,
                          INTERACT_MODE_MAX_DIS, FRAME_LOAD_START_DISTANCE, CITY_DISPLAY_MAX_DIS,
                          CITY_WALL_DISAPPEAR_DIS, BUILDING_MAX_SCALE, CITY_INFO_SHOW_SCALE_MIN,
                          SHOW_CITY_INFO_DISTANCE, CITY_INFO_SHOW_LOD_MAX, SELF_CITY_INFO_SHOW_MAX,
                          BUILDING_IN_VIEW_OFFSET, BUILDING_SCALE_BOUND, CityObjectFrameLoadCount, buildingConfig,
                          CITY_FOG_TILING, CITY_AREA_BORDER_LEN, CityFogOffset, fogAlpha, WALL_GRID_X, WALL_GRID_Y,
                          WallBurningEffecPos, FIXED_COLLECT_INTERVAL, collectInterval, InEdittingMode, CityNpcName,
                          ANIM_CLIPS_STRINGS, TreeRootPath, FarmAssetPath, ROAD_ASSETS, tappingDisableUIGroups),
                         (), ())
};
BOOST_DESCRIBE_STRUCT(CityConst::BuildingGroup, (BuildingMeta::GroupId), (CarTrainCamp))

// For coordinates and counts, of which scripts may pass any.
constexpr int WrappedSum(int64_t a, int64_t b) {
    return static_cast<int>(a + b);
}

}  // namespace game
