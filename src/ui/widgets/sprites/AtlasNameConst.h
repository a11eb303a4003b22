/*
 * Names the interface's atlases as compile-time strings and groups some of them into search lists.
 * The string is what counts when an atlas is looked up, loaded and cached; the constant's own name
 * may differ from it, and two constants may share one string. In a search list the order matters,
 * because the first atlas that holds the sprite is taken. The description at the end repeats the
 * members for reflection, so a new constant has to be entered there as well.
 */
#pragma once

#include "engine/core/Describe.h"

#include <array>

namespace game {

// The atlases of the interface, as their templates below "UI/Atlas/" are called.
struct AtlasNameConst {
    using Name = std::string_view;

    // The same string as NEWITEM1, so both lead to one atlas and one cache entry.
    static constexpr Name NewIconAtlas = "NewItemAtlas";
    static constexpr Name ICON01 = "Icon01Atlas";
    static constexpr Name ICON02 = "Icon02Atlas";
    static constexpr Name ICON03 = "Icon03Atlas";
    static constexpr Name ICON04 = "Icon04Atlas";
    static constexpr Name COMMON = "CommonAtlas";
    static constexpr Name COMMON2 = "Common2Atlas";
    static constexpr Name MAINUI = "MainUIAtlas";
    static constexpr Name CHAT = "ChatAtlas";
    static constexpr Name SOLDIER = "SoldierAtlas";
    // The same string as NEWALLIANCETECHNOLOGY; the atlas "NewTechnologyAtlas" is TECHNOLOGY2.
    static constexpr Name TECHNOLOGY = "NewAllianceTechnologyAtlas";
    static constexpr Name TECHNOLOGY2 = "NewTechnologyAtlas";
    static constexpr Name BUILDING = "BuildingAtlas";
    static constexpr Name HERO = "HeroAtlas";
    static constexpr Name CITY_SCENE = "CitySceneAtlas";
    static constexpr Name HERO2 = "Hero2Atlas";
    static constexpr Name EVENT = "EventAtlas";
    static constexpr Name ALLIANCE = "AllianceAtlas";
    static constexpr Name Fashion = "FashionAtlas";
    static constexpr Name PAY = "PayAtlas";
    static constexpr Name FLAG = "FlagAtlas";
    static constexpr Name FLAG2 = "Flag2Atlas";
    static constexpr Name ITEM = "ItemAtlas";
    static constexpr Name MAPITEM = "MapItemAtlas";
    static constexpr Name PAY2 = "Pay2Atlas";
    static constexpr Name Ceremony = "CeremonyAtlas";
    static constexpr Name WelfareCenter = "WelfareCenterAtlas";
    static constexpr Name MiniPuzzleElement = "PuzzleMiniPiecesAtlas";
    static constexpr Name NEWCOMMON = "NewCommonAtlas";
    static constexpr Name NEWCOMMON2 = "NewCommon2Atlas";
    static constexpr Name NEWALLIANCE = "NewAllianceAtlas";
    static constexpr Name NEWSOLDIER = "NewSoldierAtlas";
    static constexpr Name NEWMAINUIATLAS = "NewMainUIAtlas";
    static constexpr Name NEWHERO = "NewHeroAtlas";
    static constexpr Name PUZZLE1SKILL = "PuzzleSkillAtlas";
    static constexpr Name PUZZLE2SKILL = "PuzzleSkill2Atlas";
    static constexpr Name PUZZLE3SKILL = "PuzzleSkill3Atlas";
    static constexpr Name SLGSKILL = "NewSkillAtlas";
    static constexpr Name NEWITEM1 = "NewItemAtlas";
    // The numbers are shifted against the strings: this is "NewItem1Atlas", while NEWITEM1 is
    // "NewItemAtlas". "Item2Atlas" is ITEM2.
    static constexpr Name NEWITEM2 = "NewItem1Atlas";
    static constexpr Name ITEM1 = "Item1Atlas";
    static constexpr Name ITEM2 = "Item2Atlas";
    static constexpr Name NEWALLIANCETECHNOLOGY = "NewAllianceTechnologyAtlas";
    static constexpr Name NewPuzzleSkillAtlas = "NewPuzzleSkillAtlas";
    // MultipleAtlasSpriteWrapper falls back on this atlas when it finds no atlas for a sprite, and
    // shows a silhouette from it. Its template must therefore stay loadable under this name and
    // contain that silhouette.
    static constexpr Name NewUniversalAtlas = "NewUniversalAtlas";
    static constexpr Name NewMiniPuzzleTowerAtlas = "NewMiniPuzzleTowerAtlas";
    static constexpr Name MISSION = "MissionAtlas";

    // Where a MultipleAtlasSpriteWrapper looks, in this order.
    static constexpr std::array ITEM_ARRAY{
        ICON01, ICON03,  ICON04,         NewIconAtlas, NEWITEM2,          NewIconAtlas,
        HERO,   SOLDIER, NEWMAINUIATLAS, NEWCOMMON,    MiniPuzzleElement, NewMiniPuzzleTowerAtlas};
    // A sprite name found in both NEWHERO and HERO is taken from NEWHERO; swapping the entries
    // would change the picture.
    static constexpr std::array HERO_ARRAY{NEWHERO, HERO, HERO2};
    static constexpr std::array EXPLORE_ARRAY{ICON01, ICON02, ICON03, ICON04, MAPITEM};
    // PUZZLE1SKILL stands for the string without a number, "PuzzleSkillAtlas"; the other two carry
    // 2 and 3.
    static constexpr std::array PUZZLESKILL_ARRAY{PUZZLE1SKILL, PUZZLE2SKILL, PUZZLE3SKILL};
    static constexpr std::array ALLHEROSKILL_ARRAY{SLGSKILL, NewPuzzleSkillAtlas};
    // A list like this is a limit as well as an order: a sprite in neither atlas shows as the
    // silhouette, even if some other atlas has it.
    static constexpr std::array NEW_ITEM_ARRAY{NewIconAtlas, NEWITEM2};
};
// A member left out here still compiles and works in C++, but code that goes through the
// description will not see it.
BOOST_DESCRIBE_STRUCT(AtlasNameConst, (),
                      (NewIconAtlas, ICON01, ICON02, ICON03, ICON04, COMMON, COMMON2, MAINUI, CHAT, SOLDIER, TECHNOLOGY,
                       TECHNOLOGY2, BUILDING, HERO, CITY_SCENE, HERO2, EVENT, ALLIANCE, Fashion, PAY, FLAG, FLAG2, ITEM,
                       MAPITEM, PAY2, Ceremony, WelfareCenter, MiniPuzzleElement, NEWCOMMON, NEWCOMMON2, NEWALLIANCE,
                       NEWSOLDIER, NEWMAINUIATLAS, NEWHERO, PUZZLE1SKILL, PUZZLE2SKILL, PUZZLE3SKILL, SLGSKILL,
                       NEWITEM1, NEWITEM2, ITEM1, ITEM2, NEWALLIANCETECHNOLOGY, NewPuzzleSkillAtlas, NewUniversalAtlas,
                       NewMiniPuzzleTowerAtlas, MISSION, ITEM_ARRAY, HERO_ARRAY, EXPLORE_ARRAY, PUZZLESKILL_ARRAY,
                       ALLHEROSKILL_ARRAY, NEW_ITEM_ARRAY))

}  // namespace game
