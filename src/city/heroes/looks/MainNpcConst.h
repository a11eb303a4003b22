/*
 * Names the animations, tools and effects of the city's figures and declares where their assets
 * are. An enum value serves as an index into AnimationName or ToolPath, or as a key of
 * NpcActionEffectPath, and NPCComponent does these lookups. A new animation or tool therefore
 * needs its entry at the same place in the table and a larger array size.
 */
#pragma once

#include "collections/ILDictionary.h"

#include <array>

namespace game {

// clang-format off
enum class NpcAnimateType {
    // At -1 it leaves 0 for Idle, the first name in the table. Cast to size_t it becomes the
    // largest number, which fails the bounds check in NPCComponent::Update, so no clip plays.
    None = -1,
    Idle, Walk, Carry, Gudao, Dashui, Tiyoutong, Jiaoshui, Titu, Zuoxiazhanli, Wakuang,
    Naotou, Zuoxia, Tuiche_idle, Tishuitong, Tuiche, Gengdi1, Jiaoshui1, Kangmutou, Zuoxia_idle, Tuiche_walk,
    KanShu, AttackRun, Build, Tromp, RunFast, Attack, AttackIdle, DunXiaGuDao, Run, Ding,
    Chidongxi, Kantuzhi, Woman_walk, Tinongjupao, Tuiche_run, Walk_baolanzi, HuanHu, ExploreIdle, ExploreRun, LieOnTheCouch,
    Write, Measuring, Handling, Sawing, Dir, Gogogo, GetWater, Check, Dir2, Shoot,
    Shovle, Cough, Pickoil, Wipe, Handling2, Cure, Study, Study_Probability,
};
// clang-format on
BOOST_DESCRIBE_ENUM(NpcAnimateType, None, Idle, Walk, Carry, Gudao, Dashui, Tiyoutong, Jiaoshui, Titu, Zuoxiazhanli,
                    Wakuang, Naotou, Zuoxia, Tuiche_idle, Tishuitong, Tuiche, Gengdi1, Jiaoshui1, Kangmutou,
                    Zuoxia_idle, Tuiche_walk, KanShu, AttackRun, Build, Tromp, RunFast, Attack, AttackIdle, DunXiaGuDao,
                    Run, Ding, Chidongxi, Kantuzhi, Woman_walk, Tinongjupao, Tuiche_run, Walk_baolanzi, HuanHu,
                    ExploreIdle, ExploreRun, LieOnTheCouch, Write, Measuring, Handling, Sawing, Dir, Gogogo, GetWater,
                    Check, Dir2, Shoot, Shovle, Cough, Pickoil, Wipe, Handling2, Cure, Study, Study_Probability)

BOOST_DEFINE_ENUM_CLASS(NpcToolsType, None, BaseballBat, Hammer, Hoe, Axe, HeZuiChu, Knife, WateringPot, Bucket, Cart,
                        Jerrican, Wood, CanRes, WoodRes, StoneRes, WaterRes, OilRes, Torch, Couch, BOOK, WoodHeap,
                        Wounded, Beaker)
BOOST_DEFINE_ENUM_CLASS(NpcActionEffectType, None, Attack_Effect, Food_Effect, Stone_Effect, Leaf_Effect,
                        Upgrade_Effect)

// The assets of the city's figures.
struct MainNpcConst {
    static constexpr float PER_LEAF_EFFECT_CIRCLE_TIME = 1.23f;  // seconds between two strokes of an axe

    static constexpr std::string_view NpcPathDotPath = "CityBuilding/NpcPathDot";
    // PNNPCGetter adds a slash and the model's name from the hero table.
    static constexpr std::string_view NpcModelPath = "CityBuilding/NPC";
    static constexpr std::string_view NpcEffectPrePath = "CityBuilding/NpcEffect";

    // The size is the last value plus one: Study_Probability is 57.
    static const std::array<std::string_view, 58> AnimationName;  // by NpcAnimateType
    // Entry 0 belongs to None and is empty; ShowWeapon doesn't load it.
    static const std::array<std::string_view, 23> ToolPath;       // by NpcToolsType
    static const ILDictionary<NpcActionEffectType, std::string> NpcActionEffectPath;
};
BOOST_DESCRIBE_STRUCT(MainNpcConst, (),
                      (PER_LEAF_EFFECT_CIRCLE_TIME, NpcPathDotPath, NpcModelPath, NpcEffectPrePath, AnimationName,
                       ToolPath, NpcActionEffectPath))

}  // namespace game
