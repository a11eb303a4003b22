/*
 * Keeps in one place the asset names for what is drawn on and around map nodes. The constants are
 * string views over literals, so they need no set-up and stay valid for the whole run, while the
 * scaffold list is a vector built at start-up. Nothing here loads or checks an asset, so a
 * mistyped name compiles. The description after the struct makes the members available to
 * reflection.
 */
#pragma once

#include "engine/core/Describe.h"

#include <string>
#include <vector>

namespace game {

// The templates of the nodes' bars and effects, and the sprites on the bars.
struct MapNodeAssetPath {
    // Values with folders are full template paths. The ICON and MAINUI values further down are
    // bare names without a folder, so one sort can't stand in for the other.
    static constexpr std::string_view MAP_LEVEL_INFO = "UI/MapCore/Component/MapLevelInfoBar";
    static constexpr std::string_view MAP_ARMY_INFO_BAR = "UI/MapCore/Component/MapArmyInfoBar";
    static constexpr std::string_view MAP_NEW_RES_INFO_BAR = "UI/MapCore/Component/MapNewResInfoBar";
    static constexpr std::string_view MAP_NODE_BUBBLE = "UI/MapCore/Component/MapEventBubble";
    static constexpr std::string_view MAP_RES_BUBBLE_BAR = "UI/MapCore/Component/MapResBubbleBar";
    static constexpr std::string_view SELF_ARMY_COLLECT_ICON = "armies_zhuangtai4";
    static constexpr std::string_view FRIEND_ARMY_COLLECT_ICON = "Allies gathering";
    static constexpr std::string_view ENEMY_ARMY_COLLECT_ICON = "Enemy collection";
    // Collecting and owning each have a SELF, FRIEND and ENEMY variant, like three of the
    // MapNodeRelation values. NONE and NPC have no entry here, so code that picks by relation must
    // deal with those two itself.
    static constexpr std::string_view SELF_ARMY_COLLECT_MAINUI = "ui_chrome_icon_caijiziji";
    static constexpr std::string_view FRIEND_ARMY_COLLECT_MAINUI = "ui_chrome_icon_caijimengyou";
    static constexpr std::string_view ENEMY_ARMY_COLLECT_MAINUI = "ui_chrome_icon_caijidiren";
    static constexpr std::string_view SELF_ARMY_OWNER_MAINUI = "ui_chrome_icon_zhanlingziji";
    static constexpr std::string_view FRIEND_ARMY_OWNER_MAINUI = "ui_chrome_icon_zhanlingzhongli";
    static constexpr std::string_view ENEMY_ARMY_OWNER_MAINUI = "ui_chrome_icon_zhanlingdiren";
    static constexpr std::string_view MAP_ALLIANCE_INFO_BAR = "UI/MapCore/Component/MapAllianceInfoBar";
    static constexpr std::string_view MAP_ALLIANCE_LEVEL_INFO_BAR = "UI/MapCore/Component/MapAllianceLevelInfoBar";
    static constexpr std::string_view MAP_ALLIANCE_CASTLE_BAR = "UI/MapCore/Component/MapAllianceCastleBar";
    static constexpr std::string_view MAP_ALLIANCE_CASTLE_BOTTOM_BAR =
        "UI/MapCore/Component/MapAllianceCastleBottomBar";
    static constexpr std::string_view MAP_ALLIANCE_CASTLE_PVPPVE_BAR =
        "UI/MapCore/Component/MapAllianceCastlePvpPveBar";
    // The victory and defeat effects come in two sets: this pair under Effects/Building and the
    // LOD5 pair under Effects/Map.
    static constexpr std::string_view ALLIACNE_BUILDING_VICTORY_EFFECT_PATH =
        "Effects/Building/scene_building_jidi_ranshao";
    static constexpr std::string_view ALLIACNE_BUILDING_DEFEAT_EFFECT_PATH = "Effects/Building/scene_building_jidi_yan";
    static constexpr std::string_view ALLIACNE_BUILDING_VICTORY_EFFECT_PATH_LOD5 =
        "Effects/Map/effect_map_building_ranshao";
    static constexpr std::string_view ALLIACNE_BUILDING_DEFEAT_EFFECT_PATH_LOD5 = "Effects/Map/effect_map_building_yan";

    // By the scaffold's size.
    static inline const std::vector<std::string> SCAFFOLD_PATH = {"",
                                                                  "City/scaffold_size_1",
                                                                  "City/scaffold_size_2",
                                                                  "City/scaffold_size_3",
                                                                  "City/scaffold_size_4",
                                                                  "City/scaffold_size_5"};
};
// Boost.Describe knows just the members listed here, so a new or renamed constant must be entered
// here too, and the macro must stay in the struct's namespace. In SCAFFOLD_PATH the position
// equals the number in the path: index 3 gives City/scaffold_size_3, and 5 is the last valid
// index.
BOOST_DESCRIBE_STRUCT(MapNodeAssetPath, (),
                      (MAP_LEVEL_INFO, MAP_ARMY_INFO_BAR, MAP_NEW_RES_INFO_BAR, MAP_NODE_BUBBLE, MAP_RES_BUBBLE_BAR,
                       SELF_ARMY_COLLECT_ICON, FRIEND_ARMY_COLLECT_ICON, ENEMY_ARMY_COLLECT_ICON,
                       SELF_ARMY_COLLECT_MAINUI, FRIEND_ARMY_COLLECT_MAINUI, ENEMY_ARMY_COLLECT_MAINUI,
                       SELF_ARMY_OWNER_MAINUI, FRIEND_ARMY_OWNER_MAINUI, ENEMY_ARMY_OWNER_MAINUI, MAP_ALLIANCE_INFO_BAR,
                       MAP_ALLIANCE_LEVEL_INFO_BAR, MAP_ALLIANCE_CASTLE_BAR, MAP_ALLIANCE_CASTLE_BOTTOM_BAR,
                       MAP_ALLIANCE_CASTLE_PVPPVE_BAR, ALLIACNE_BUILDING_VICTORY_EFFECT_PATH,
                       ALLIACNE_BUILDING_DEFEAT_EFFECT_PATH, ALLIACNE_BUILDING_VICTORY_EFFECT_PATH_LOD5,
                       ALLIACNE_BUILDING_DEFEAT_EFFECT_PATH_LOD5, SCAFFOLD_PATH))

}  // namespace game
