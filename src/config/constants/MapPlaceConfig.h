#pragma once

#include "engine/core/Describe.h"
#include "engine/core/math/Vector.h"

#include <atomic>
#include <string>
#include <vector>

namespace game {

// The layout numbers of the world map, and the names of its scenery.
struct MapPlaceConfig {
    using Names = std::vector<std::string>;

    // The blocks of the map, and the cells of a block. Conversions read the variables, not the defaults; none follows
    // a change of another.
    static constexpr int MAP_BLOCK_WIDTH = 3, MAP_BLOCK_HEIGHT = 3;
    static constexpr int DEFAULT_MAP_BLOCK_GRID_WIDTH = 1200, DEFAULT_MAP_BLOCK_GRID_HEIGHT = 1200;
    static inline int mapBlockGridWidth = DEFAULT_MAP_BLOCK_GRID_WIDTH;
    static inline int mapBlockGridHeight = DEFAULT_MAP_BLOCK_GRID_HEIGHT;
    static inline int mapBlockGridTotalCount = DEFAULT_MAP_BLOCK_GRID_WIDTH * DEFAULT_MAP_BLOCK_GRID_HEIGHT;
    static inline int halfMapBlockGridWidth = 600, halfMapBlockGridHeight = 600;
    static inline int mapGlobalGridWidth = 3600, mapGlobalGridHeight = 3600;
    static inline int halfMapGlobalGridWidth = 1800, halfMapGlobalGridHeight = 1800;
    static inline int mapGlobalBoxWidth = 3600, mapGlobalBoxHeight = 3600;

    // In cells. The thread that loads the settings replaces them.
    static inline std::atomic<int> HALF_BLACK_AREA_SIZE = 13;
    static inline std::atomic<int> HALF_BLACK_FORBIDDEN_AREA_SIZE = 3;

    static constexpr int SINGLE_MOUNTAIN_PLACE_FIELD_WIDTH = 25, SINGLE_MOUNTAIN_PLACE_FIELD_HEIGHT = 20;
    static inline int mountainPlaceFieldWidth = 60, mountainPlaceFieldHeight = 75;
    static constexpr int MAX_MOUNTAIN_KIND = 12;
    static constexpr int MOUNTAIN_TOTAL_ROT_NUM = 10;
    static constexpr float MOUNTAIN_ROT_ADDITION = 36;

    static constexpr std::string_view HERO_FAZHEN_EFFECT_PATH = "Effects/Others/YingXiongFaZhen";
    static constexpr std::string_view CITY_LOAD_INDICATOR_PATH = "WorldMap/Others/ShalouIndicator";

    static const Names plainList, forestList, ironList, stoneList, shanList, decorateList, midDecorateList,
        farDecorateList;
    static constexpr int plainListLength = 13;
    static Names FEI_XU_ASSET;

    // Where attackers stand before a monster, and the same turned to each of the eight directions.
    static const std::vector<engine::Vector3> monsterDefaultAttackPos;
    static std::vector<std::vector<engine::Vector3>> monsterAttackPosMap;

    // The seed of the monsters' styles: the stopwatch's whole seconds when it is first asked for.
    static int monsterStyleRnd();

    // 0 to count - 1, shuffled.
    static std::vector<int> GenerateRandomIndexList(int count);

    BOOST_DESCRIBE_CLASS(MapPlaceConfig, (),
                         (MAP_BLOCK_WIDTH, MAP_BLOCK_HEIGHT, DEFAULT_MAP_BLOCK_GRID_WIDTH,
                          DEFAULT_MAP_BLOCK_GRID_HEIGHT, mapBlockGridWidth, mapBlockGridHeight, mapBlockGridTotalCount,
                          halfMapBlockGridWidth, halfMapBlockGridHeight, mapGlobalGridWidth, mapGlobalGridHeight,
                          halfMapGlobalGridWidth, halfMapGlobalGridHeight, mapGlobalBoxWidth, mapGlobalBoxHeight,
                          HALF_BLACK_AREA_SIZE, HALF_BLACK_FORBIDDEN_AREA_SIZE, SINGLE_MOUNTAIN_PLACE_FIELD_WIDTH,
                          SINGLE_MOUNTAIN_PLACE_FIELD_HEIGHT, mountainPlaceFieldWidth, mountainPlaceFieldHeight,
                          MAX_MOUNTAIN_KIND, MOUNTAIN_TOTAL_ROT_NUM, MOUNTAIN_ROT_ADDITION, HERO_FAZHEN_EFFECT_PATH,
                          CITY_LOAD_INDICATOR_PATH, plainList, forestList, ironList, stoneList, shanList, decorateList,
                          midDecorateList, farDecorateList, plainListLength, FEI_XU_ASSET, monsterDefaultAttackPos,
                          monsterAttackPosMap, monsterStyleRnd, GenerateRandomIndexList),
                         (), ())
};

}  // namespace game
