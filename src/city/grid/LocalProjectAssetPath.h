#pragma once

#include "foundation/Engine.h"

#include <array>

namespace game {

// The assets of the city and the map that code and scripts know by name.
struct LocalProjectAssetPath {
    using Path = std::string_view;

    // Names in the city's sprite pack; all others are resource paths.
    struct MapSprites {
        static constexpr Path GARAGE_BUSY_ASSET = "garage_busy";
        static constexpr Path GREEN_MARKER = "roadMarkerGreen";
        static constexpr Path RED_MARKER = "roadMarkerRed";
        static constexpr std::array<Path, 4> FarmAssetPath = {"bld_nongtian_lodx_color_0", "bld_nongtian_lodx_color_1",
                                                              "bld_nongtian_lodx_color_2", "bld_nongtian_lodx_color_3"};
        static constexpr std::array<Path, 3> foodStorageAsset = {"bld_liangcang_color", "bld_liangcang_color1",
                                                                 "bld_liangcang_color2"};
        static constexpr std::array<Path, 3> woodStorageAsset = {"bld_mucaicangku_color", "bld_mucaicangku1_color",
                                                                 "bld_mucaicangku2_color"};
        static constexpr std::array<Path, 3> ironStorageAsset = {"bld_tiecangku_color", "bld_tiecangku_color1",
                                                                 "bld_tiecangku_color2"};
        static constexpr std::array<Path, 5> buildingFallBack = {"bld_jianzhu_tongyong_1x1", "bld_jianzhu_tongyong_2x2",
                                                                 "bld_jianzhu_tongyong_3x3", "bld_jianzhu_tongyong_4x4",
                                                                 "bld_jianzhu_tongyong_5x5"};
    };

    struct Materials {
        static constexpr Path FRAG_MATERIAL_PATH = "Materials/City/FogMask";
        static constexpr Path VERT_MATERIAL_PATH = "Materials/City/FogMask";
        static constexpr Path THIN_VERT_MATERIAL_PATH = "Materials/City/ThinVertMaterial";
        static constexpr Path BORDER_MAT_PATH = "Materials/City/FogBorder";
        static constexpr Path THIN_BORDER_MAT_PATH = "Materials/City/ThinBorderMat";
        static constexpr Path EMPTY_LAND_TEXTURE_ETC1 = "Materials/City/EmptyLandTextureEtc1";
        static constexpr Path BUILDING_PREVIEW_FALLBACK = "Materials/City/BuildingPreviewFallback";
    };

    struct Effects {
        static constexpr Path CITY_HEALING_IDLE_EFFECT = "Effects/Building/city_healing_idle";
        static constexpr Path CITY_HEALING_BUSY_EFFECT = "Effects/Building/city_healing_busy";
        static constexpr Path CITY_HEALING_IDLE_CRIT_EFFECT = "Effects/Building/city_healing_idle_crit";
        static constexpr Path CITY_BUILDING_HAS_RESOURCE = "Effects/Building/city_building_has_resource";
        static constexpr Path CITY_BUILDING_HAS_NO_RESOURCE = "Effects/Building/city_building_has_no_resource";
        static constexpr Path CITY_BUILDING_SOLDIER_IDLE_EFFECT_PATH = "Effects/Building/city_building_soldier_idle";
        static constexpr Path CITY_BURNING_EFFECT_PATH = "Effects/Building/city_burning";
        static constexpr Path CITY_BUILDING_TECH_EFFECT_PATH = "Effects/Building/city_building_tech";
        static constexpr std::array<Path, 8> SCAFFOLD_PATH = {"",
                                                              "City/scaffold_size_1",
                                                              "City/scaffold_size_2",
                                                              "City/scaffold_size_3",
                                                              "City/scaffold_size_4",
                                                              "City/scaffold_size_5",
                                                              "City/scaffold_size_6",
                                                              "City/scaffold_size_7"};
        static constexpr Path CITY_SMOKING_EFFECT_PATH = "Effects/Building/city_smoking";
        static constexpr Path CITY_PROTECTED_BIG_EFFECT_PATH = "Effects/Building/city_protected_big";
        static constexpr Path CITY_PROTECTED_BIG_EFFECT_2_PATH = "Effects/Building/CityBaoHuZhao_02";
        static constexpr Path FARM_BUILDING_PRODUCT_EFFECT = "Effects/Building/farm_building_product";
        static constexpr Path WOOD_FACTORY_PRODUCT_EFFECT = "Effects/Building/wood_factory_product";
        static constexpr Path IRON_FACTORY_PRODUCT_EFFECT = "Effects/Building/iron_factory_product";
        static constexpr Path OIL_WELL_PRODUCT_EFFECT = "Effects/Building/oil_well_product";
        static constexpr Path VEHICLE_TRAIN_EFFECT = "Effects/Building/vehicle_train";
        static constexpr Path DEFENCE_CENTER_FIRE_EFFECT = "Effects/Building/defence_center_fire";
        static constexpr Path ALLIACNE_BUILDING_VICTORY_EFFECT_PATH = "Effects/Building/scene_building_jidi_ranshao";
        static constexpr Path ALLIACNE_BUILDING_DEFEAT_EFFECT_PATH = "Effects/Building/scene_building_jidi_yan";
        static constexpr Path MAP_CITY_FIGHTING = "Effects/Map/efffect_map_city_fighting";
        static constexpr Path GUIDE_EFFECT_PATH = "Effects/Building/guide";
        static constexpr Path UPGRADE_EFFECT_PATH = "Effects/Building/scene_building_upgrade";
        static constexpr Path WALL_EFFECT_PATH = "Effects/Building/wall";
        static constexpr Path MAP_PROTECTED_EFFECT_PATH = "Effects/Map/effect_map_baohuzhao";
        static constexpr Path MAP_CLOUD_EFFECT_PATH = "Effects/Building/map_cloud";
        static constexpr Path MAP_CLOUD_EFFECT_02_PATH = "Effects/Building/map_cloud_02";
        static constexpr Path MAP_UNLOCK_PATH = "Effects/Building/map_unlock";
        static constexpr Path CITY_BUILDING_FADIANJI_PATH = "Effects/Building/city_building_fadianji";
        static constexpr Path CITY_MOVE_EFFECT = "Effects/Building/city_move";
        static constexpr Path UNLOCK_AREA_RED_EFFECT = "Effects/Building/unlock_area_red";
        static constexpr Path UNLOCK_AREA_GREEN_EFFECT = "Effects/Building/unlock_area_green";
        static constexpr Path UNLOCK_AREA_YELLOW_EFFECT = "Effects/Building/unlock_area_yellow";
        static constexpr Path DOOR_UPGRADE_SCAFFOLD = "Effects/Building/door_upgrade_scaffold";
        static constexpr Path DOOR_UPGRADE_EFFECT = "Effects/Building/scene_door_upgrade";
        static constexpr Path BLD_SELECT_EFFECT = "Effects/Building/scene_building_build";
        static constexpr Path ACTIVITY_CROWN_KING_7_DAY_EFFECT = "Effects/Building/activity_crown_king_7_day";
        static constexpr Path ACTIVITY_HELL_EFFECT_1 = "Effects/Building/activity_hell_1";
        static constexpr Path ACTIVITY_HELL_EFFECT_2 = "Effects/Building/activity_hell_2";
        static constexpr Path SOLDIER_COLLECT_BUBBLE = "Effects/Building/soldier_collect_bubble";
        static constexpr Path SHOU_BING_01 = "Effects/Building/shou_bing_01";
        static constexpr Path SHOU_BING_02 = "Effects/Building/shou_bing_02";
        static constexpr Path UI_ITEM_BG_BLUE = "Effects/Building/ui_item_bg_blue";
        static constexpr Path UI_ITEM_BG_GREEN = "Effects/Building/ui_item_bg_green";
        static constexpr Path UI_ITEM_BG_PURPLE = "Effects/Building/ui_item_bg_purple";
        static constexpr Path UI_ITEM_BG_YELLOW = "Effects/Building/ui_item_bg_yellow";
        static constexpr Path FUNCTION_OPEN_03 = "Effects/Building/function_open_03";
        static constexpr Path ACTIVITY_GIFT_BOX_EFFECT = "Effects/Building/activity_gift_box";
    };

    struct Templates {
        static constexpr std::array<Path, 4> IRON_WALLS = {"City/Wall/bld_wall_0", "City/Wall/bld_wall_1",
                                                           "City/Wall/bld_wall_2", "City/Wall/bld_wall_3"};
        static constexpr Path DOOR_PATH = "City/Wall/bld_gate";
        static constexpr Path CITY_GRID = "City/CityGrid";
        static constexpr Path FOG_OF_WAR = "City/FogOfWar";
        static constexpr Path FOG_OF_WAR_REVEAL = "City/ExploreFinishRog";
        static constexpr Path UPGRADABLE_MARKER = "City/UpgradableMarker";
        static constexpr std::array<Path, 2> TreeRootPath = {"cover_tree_root1", "cover_tree_root2"};
        static constexpr Path BLD_SPRITE_TEMPLETE = "CityBuilding/BuildingItemTemplate";
        static constexpr Path UNLOCK_STATE_MISSION_NOT_ACCEPTET = "City/UnlockStateMissionNotAcceptet";
        static constexpr Path UNLOCK_STATE_MISSION_ACCEPTET = "City/UnlockStateMissionAcceptet";
        static constexpr Path UNLOCK_STATE_MISSION_COMPLETED = "City/UnlockStateMissionCompleted";
        static constexpr Path UNLOCK_BLACK_MASK = "City/UnlockBlackMask";
        static constexpr Path MAINUI_WORKQUEUE_HERO_TEMPLATE = "City/MainuiWorkqueueHeroTemplate";
        static constexpr Path CITY_MOVE_ITEM = "City/CityMoveItem";
        static constexpr Path TRADING_CENTER_BUSY = "City/TradingCenterBusy";
        static constexpr Path INFANTRY_TRAIN_BUSY = "City/InfantryTrainBusy";
        static constexpr Path ARCHER_TRAIN_CAMP_BUSY = "City/ArcherTrainCampBusy";
        static constexpr Path CAR_TRAIN_CAMP_BUSY = "City/CarTrainCampBusy";
        static constexpr Path WATER_FACTORY_BUSY = "City/WaterFactoryBusy";
        static constexpr Path CAMP_IDLE = "City/CampIdle";
        static constexpr Path CAMP_PRO_IDLE = "City/CampProIdle";
        static constexpr Path GPUINSTANCE = "City/Gpuinstance";
        static constexpr std::array<Path, 4> GPUINSTANCE_WALL = {
            "GPUInstanceFeature/bld_wall_0_instance", "GPUInstanceFeature/bld_wall_1_instance",
            "GPUInstanceFeature/bld_wall_2_instance", "GPUInstanceFeature/bld_wall_3_instance"};
    };

    struct Others {
        static constexpr Path CITY_FOG_MAT_PACK = "Serialized/WorldMap/CityFogPack";
        static constexpr Path CAMERA_CONFIG = "Serialized/WorldMap/CameraConfig";
        static constexpr Path BUILDING_CONFIG = "Serialized/WorldMap/BuildingConfig";
    };

    struct UI {
        static constexpr Path BUILDING_UI_BUBBLE = "UI/City/BuildingUiBubble";
        static constexpr Path BUILDING_UI_RES_BAR = "UI/City/BuildingUiResBar";
        static constexpr Path BUILDING_FLOAT_TEXT_UI = "UI/City/BuildingFloatTextUi";
        static constexpr Path BUILDING_TRANSPORT_UI = "UI/City/BuildingTransportUi";
        static constexpr Path BUILDING_WORK_QUEUE = "UI/City/BuildingWorkQueue";
        static constexpr Path CLEAN_BUBBLE = "UI/City/CleanBubble";
        static constexpr Path NPC_DIALOG_BUBBLE = "UI/City/NpcDialogBubble";
        static constexpr Path NPC_BUBBLE = "UI/City/NpcBubble";
        static constexpr Path UNLOCK_BUBBLE = "UI/City/UnlockBubble";
        static constexpr Path UNLOCK_EXPLORE_BUBBLE = "UI/City/UnlockExploreBubble";
        static constexpr Path MAP_ARMY_INFO_BAR = "UI/MapCore/Component/MapArmyInfoBar";
        static constexpr Path UI_GUIDE_EFFECT = "UI/Common/Component/UI_Guide_Effect_Skin";
        static constexpr Path MAP_LEVEL_INFO = "UI/MapCore/Component/MapLevelInfoBar";
        static constexpr Path MAP_CITY_HEAD_INFO_BAR = "UI/City/MapCityHeadInfoBar";
        static constexpr Path MAP_CITY_INFO_BAR = "UI/City/MapCityInfoBar";
        static constexpr Path ROAD_BUILDING_CONFIRM_VIEW = "UI/City/RoadBuildingConfirmView";
        static constexpr Path BUILDING_BUILD_CONFIRM_VIEW = "UI/City/BuildingBuildConfirmView";
        static constexpr Path COLLECT_MODE_UI = "UI/City/CollectModeUi";
        static constexpr Path EXPLORATION_UI = "UI/City/ExplorationUi";
        static constexpr Path EXPLORATION_HERO_UI = "UI/City/ExplorationHeroUi";
        static constexpr Path EXPLORATION_CONFIRM_UI = "UI/City/ExplorationConfirmUi";
        static constexpr Path EXPLORATION_REPORT_UI = "UI/City/ExplorationReportUi";
        static constexpr Path UNLOCK_MISSION_UI = "UI/City/UnlockMissionUi";
        static constexpr Path UNLOCK_MISSION_CHOICE_UI = "UI/City/UnlockMissionChoiceUi";
        static constexpr Path UNLOCK_MISSION_DETAIL_UI = "UI/City/UnlockMissionDetailUi";
        static constexpr Path BUILIDNG_MOVE_WAITING = "UI/City/BuilidngMoveWaiting";
        static constexpr Path STORY_DIALOGUE_PANEL = "UI/City/StoryDialoguePanel";
        static constexpr Path MAP_ITEM_PLACE_UI = "UI/City/MapItemPlaceUi";
        static constexpr Path TREASURE_BOX_PANEL = "UI/City/TreasureBoxPanel";
        static constexpr Path COMMON_TREASURE_BOX_PANEL = "UI/City/CommonTreasureBoxPanel";
        static constexpr Path HERO_PREVIEW_PANEL = "UI/City/HeroPreviewPanel";
        static constexpr Path COMMON_BACK_ARROW = "UI/City/CommonBackArrow";
        static constexpr Path UJUMP_IJUMP_PANEL = "UI/City/UjumpIjumpPanel";
    };
};
BOOST_DESCRIBE_STRUCT(LocalProjectAssetPath::MapSprites, (),
                      (GARAGE_BUSY_ASSET, GREEN_MARKER, RED_MARKER, FarmAssetPath, foodStorageAsset, woodStorageAsset,
                       ironStorageAsset, buildingFallBack))
BOOST_DESCRIBE_STRUCT(LocalProjectAssetPath::Materials, (),
                      (FRAG_MATERIAL_PATH, VERT_MATERIAL_PATH, THIN_VERT_MATERIAL_PATH, BORDER_MAT_PATH,
                       THIN_BORDER_MAT_PATH, EMPTY_LAND_TEXTURE_ETC1, BUILDING_PREVIEW_FALLBACK))
BOOST_DESCRIBE_STRUCT(
    LocalProjectAssetPath::Effects, (),
    (CITY_HEALING_IDLE_EFFECT, CITY_HEALING_BUSY_EFFECT, CITY_HEALING_IDLE_CRIT_EFFECT, CITY_BUILDING_HAS_RESOURCE,
     CITY_BUILDING_HAS_NO_RESOURCE, CITY_BUILDING_SOLDIER_IDLE_EFFECT_PATH, CITY_BURNING_EFFECT_PATH,
     CITY_BUILDING_TECH_EFFECT_PATH, SCAFFOLD_PATH, CITY_SMOKING_EFFECT_PATH, CITY_PROTECTED_BIG_EFFECT_PATH,
     CITY_PROTECTED_BIG_EFFECT_2_PATH, FARM_BUILDING_PRODUCT_EFFECT, WOOD_FACTORY_PRODUCT_EFFECT,
     IRON_FACTORY_PRODUCT_EFFECT, OIL_WELL_PRODUCT_EFFECT, VEHICLE_TRAIN_EFFECT, DEFENCE_CENTER_FIRE_EFFECT,
     ALLIACNE_BUILDING_VICTORY_EFFECT_PATH, ALLIACNE_BUILDING_DEFEAT_EFFECT_PATH, MAP_CITY_FIGHTING, GUIDE_EFFECT_PATH,
     UPGRADE_EFFECT_PATH, WALL_EFFECT_PATH, MAP_PROTECTED_EFFECT_PATH, MAP_CLOUD_EFFECT_PATH, MAP_CLOUD_EFFECT_02_PATH,
     MAP_UNLOCK_PATH, CITY_BUILDING_FADIANJI_PATH, CITY_MOVE_EFFECT, UNLOCK_AREA_RED_EFFECT, UNLOCK_AREA_GREEN_EFFECT,
     UNLOCK_AREA_YELLOW_EFFECT, DOOR_UPGRADE_SCAFFOLD, DOOR_UPGRADE_EFFECT, BLD_SELECT_EFFECT,
     ACTIVITY_CROWN_KING_7_DAY_EFFECT, ACTIVITY_HELL_EFFECT_1, ACTIVITY_HELL_EFFECT_2, SOLDIER_COLLECT_BUBBLE,
     SHOU_BING_01, SHOU_BING_02, UI_ITEM_BG_BLUE, UI_ITEM_BG_GREEN, UI_ITEM_BG_PURPLE, UI_ITEM_BG_YELLOW,
     FUNCTION_OPEN_03, ACTIVITY_GIFT_BOX_EFFECT))
BOOST_DESCRIBE_STRUCT(LocalProjectAssetPath::Templates, (),
                      (IRON_WALLS, DOOR_PATH, CITY_GRID, FOG_OF_WAR, FOG_OF_WAR_REVEAL, UPGRADABLE_MARKER, TreeRootPath,
                       BLD_SPRITE_TEMPLETE, UNLOCK_STATE_MISSION_NOT_ACCEPTET, UNLOCK_STATE_MISSION_ACCEPTET,
                       UNLOCK_STATE_MISSION_COMPLETED, UNLOCK_BLACK_MASK, MAINUI_WORKQUEUE_HERO_TEMPLATE,
                       CITY_MOVE_ITEM, TRADING_CENTER_BUSY, INFANTRY_TRAIN_BUSY, ARCHER_TRAIN_CAMP_BUSY,
                       CAR_TRAIN_CAMP_BUSY, WATER_FACTORY_BUSY, CAMP_IDLE, CAMP_PRO_IDLE, GPUINSTANCE,
                       GPUINSTANCE_WALL))
BOOST_DESCRIBE_STRUCT(LocalProjectAssetPath::Others, (), (CITY_FOG_MAT_PACK, CAMERA_CONFIG, BUILDING_CONFIG))
BOOST_DESCRIBE_STRUCT(LocalProjectAssetPath::UI, (),
                      (BUILDING_UI_BUBBLE, BUILDING_UI_RES_BAR, BUILDING_FLOAT_TEXT_UI, BUILDING_TRANSPORT_UI,
                       BUILDING_WORK_QUEUE, CLEAN_BUBBLE, NPC_DIALOG_BUBBLE, NPC_BUBBLE, UNLOCK_BUBBLE,
                       UNLOCK_EXPLORE_BUBBLE, MAP_ARMY_INFO_BAR, UI_GUIDE_EFFECT, MAP_LEVEL_INFO,
                       MAP_CITY_HEAD_INFO_BAR, MAP_CITY_INFO_BAR, ROAD_BUILDING_CONFIRM_VIEW,
                       BUILDING_BUILD_CONFIRM_VIEW, COLLECT_MODE_UI, EXPLORATION_UI, EXPLORATION_HERO_UI,
                       EXPLORATION_CONFIRM_UI, EXPLORATION_REPORT_UI, UNLOCK_MISSION_UI, UNLOCK_MISSION_CHOICE_UI,
                       UNLOCK_MISSION_DETAIL_UI, BUILIDNG_MOVE_WAITING, STORY_DIALOGUE_PANEL, MAP_ITEM_PLACE_UI,
                       TREASURE_BOX_PANEL, COMMON_TREASURE_BOX_PANEL, HERO_PREVIEW_PANEL, COMMON_BACK_ARROW,
                       UJUMP_IJUMP_PANEL))

}  // namespace game
