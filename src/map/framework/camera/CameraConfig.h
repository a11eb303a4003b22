#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/assets/Asset.h"
#include "foundation/Engine.h"

namespace game {

// One level of detail. The scale is the camera's distance: it hangs at (0, -scale, scale) from what it looks at.
struct MapCameraInfo {
    float z = 0;    // the scale at which the level begins
    float fov = 0;  // there; it blends toward the next level's
    float farClip = 0;
};
BOOST_DESCRIBE_STRUCT(MapCameraInfo, (), (z, fov, farClip))

// How large the city hall is at one level.
struct CityHallScaleConfig {
    enum class FuncType { liner, pow };
    BOOST_DESCRIBE_NESTED_ENUM(FuncType, liner, pow)

    FuncType type = FuncType::liner;
    float maxCamDistance = 10;
    float scaleSpeed = 0.3f;
    float rangeAdjust = 0.7f;
    float scaleSlope = 4;
};
BOOST_DESCRIBE_STRUCT(CityHallScaleConfig, (), (type, maxCamDistance, scaleSpeed, rangeAdjust, scaleSlope))

class CameraConfig : public Object {
public:
    float OVER_Z = 0.5f;  // how far the pinch value may run past its ends
    float PINCH_MIN_VALUE = 2, PINCH_MAX_VALUE = 42;
    std::vector<MapCameraInfo> mapCameraInfo;  // by level, with rising z
    std::vector<CityHallScaleConfig> cityHallScaleConfig;
    float MAP_NORMAL_SCALE = 22.5f;
    float DEFAULT_MAX_SCALE = 300, DEFAULT_MIN_SCALE = 1.5f;  // at the ends of the pinch
    float DAMPING_TIME = 1;                                   // of the glide, in seconds
    float MOVE_CITY_CAMERA_SCALE = 15;

private:
    BOOST_DESCRIBE_CLASS(CameraConfig, (),
                         (OVER_Z, PINCH_MIN_VALUE, PINCH_MAX_VALUE, mapCameraInfo, cityHallScaleConfig,
                          MAP_NORMAL_SCALE, DEFAULT_MAX_SCALE, DEFAULT_MIN_SCALE, DAMPING_TIME, MOVE_CITY_CAMERA_SCALE),
                         (), ())
};

class CameraConfigData : public engine::DataAsset {
public:
    Ref<CameraConfig> config;

private:
    BOOST_DESCRIBE_CLASS(CameraConfigData, (engine::DataAsset), (config), (), ())
};

// The camera's constants, and the configuration that ships with the game. Main thread only.
class CameraRunTime {
public:
    static constexpr int IN_CITY_LOD = 0;
    static constexpr int OUT_CITY_LOD_0 = 1, OUT_CITY_LOD_1 = 2, OUT_CITY_LOD_2 = 3, OUT_CITY_LOD_3 = 4;
    static constexpr int MAP_VIEW_LEVEL_0 = 5, MAP_VIEW_LEVEL_1 = 6, MAP_VIEW_LEVEL_2 = 7, MAP_VIEW_LEVEL_3 = 8;
    static constexpr int MAP_CONTENT_MAX_LEVEL = 8;

    static inline float DEFAULT_MIN_SCALE = 1.5f, DEFAULT_ENTER_CITY_SCALE = 1.5f;
    static constexpr float DEFAULT_MAX_SCALE = 170;  // the camera goes by the configuration's
    static constexpr float CONST_MAP_NORMAL_SCALE = 30, CONST_MAP_MINIMAP_SCALE = 35, UNLOCK_LAND_SCALE = 2.2f;
    static constexpr int DEFAULT_VISIBLE_HEIGHT = 24, DEFAULT_VISIBLE_WIDTH = 12, FIELD_HEIGHT = 24, FIELD_WIDTH = 15;

    // Loaded at the first use that finds its asset; null until then, and what follows throws.
    static CameraConfig* config();

    static int LodNum() { return MaxLod() + 1; }
    static uint8_t MaxLod();  // above every level
    static float GetCameraScale(int lod);
    static float ShareOfWorldZoom(float distance);  // from 0 up to level 4, to 1 from DEFAULT_MAX_SCALE on
    static float MAP_NORMAL_SCALE();
    static void set_MAP_NORMAL_SCALE(float scale);

private:
    static inline Ref<CameraConfig> _config;
    static inline const ResetAtEnd _reset{_config};

    BOOST_DESCRIBE_CLASS(CameraRunTime, (),
                         (IN_CITY_LOD, OUT_CITY_LOD_0, OUT_CITY_LOD_1, OUT_CITY_LOD_2, OUT_CITY_LOD_3, MAP_VIEW_LEVEL_0,
                          MAP_VIEW_LEVEL_1, MAP_VIEW_LEVEL_2, MAP_VIEW_LEVEL_3, MAP_CONTENT_MAX_LEVEL,
                          DEFAULT_MIN_SCALE, DEFAULT_ENTER_CITY_SCALE, DEFAULT_MAX_SCALE, CONST_MAP_NORMAL_SCALE,
                          CONST_MAP_MINIMAP_SCALE, UNLOCK_LAND_SCALE, DEFAULT_VISIBLE_HEIGHT, DEFAULT_VISIBLE_WIDTH,
                          FIELD_HEIGHT, FIELD_WIDTH, config, LodNum, MaxLod, GetCameraScale, MAP_NORMAL_SCALE,
                          set_MAP_NORMAL_SCALE),
                         (), ())
};

}  // namespace game
