#pragma once

// What the map reads of the inner city, which is built on top of it.

#include "collections/ResetAtEnd.h"
#include "engine/assets/Asset.h"
#include "foundation/Engine.h"

namespace game {

// The base of the city's SelfCityDataBrdige, through which scripts write it.
struct SelfCityState {
    static inline bool isInCity = false;

private:
    BOOST_DESCRIBE_CLASS(SelfCityState, (), (isInCity), (), ())
};

// The base of the city's CityUtils, through which scripts set the hook.
struct MapCellOffset {
    // How far what stands on a cell of the world map is moved. May be empty.
    static inline std::function<Vector3(int, int)> GetWorldPosOffsetByGridPos;

    // The middle of the cell, moved by the hook's x and y.
    static Vector3 WorldPosOf(int x, int y);

private:
    BOOST_DESCRIBE_CLASS(MapCellOffset, (), (GetWorldPosOffsetByGridPos), (), ())
};

struct TerrainLODConfig {
    float maxZ = 0;  // the camera's largest distance for one material of the terrain
};
BOOST_DESCRIBE_STRUCT(TerrainLODConfig, (), (maxZ))

struct MapNodeItemScaleConfig {
    float minimumScale = 0, maximumScale = 0, minimumDistance = 0, maximumDistance = 0;
};
BOOST_DESCRIBE_STRUCT(MapNodeItemScaleConfig, (), (minimumScale, maximumScale, minimumDistance, maximumDistance))

class BuidlingConfig : public Object {
public:
    float maxHallScale = 1;
    std::vector<TerrainLODConfig> terrainLodConfigs;  // with rising maxZ
    std::optional<MapNodeItemScaleConfig> resNodeScale;

private:
    BOOST_DESCRIBE_CLASS(BuidlingConfig, (), (maxHallScale, terrainLodConfigs, resNodeScale), (), ())
};

class BuildingConfigAsset : public engine::DataAsset {
public:
    // That of the game, loaded at the first use that finds its asset; null until then. Main thread only.
    static BuidlingConfig* Shipped();

    Ref<BuidlingConfig> config;

private:
    static inline Ref<BuidlingConfig> _shipped;
    static inline const ResetAtEnd _reset{_shipped};

    BOOST_DESCRIBE_CLASS(BuildingConfigAsset, (engine::DataAsset), (config), (), ())
};

}  // namespace game
