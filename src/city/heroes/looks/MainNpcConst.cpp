/*
 * Holds the tables that lead from an animation, tool or effect to the name of its asset. The two
 * arrays are read by the enum's number, so their order must follow NpcAnimateType and NpcToolsType
 * exactly: Build is 22, counted from Idle as 0, and finds "jianzao"; Hammer is 2 and finds the
 * path ending in msc_chuizi_mod. A name left out would still compile, but every later entry would
 * move up one place and the last would be empty.
 */
#include "city/heroes/looks/MainNpcConst.h"

namespace game {

// clang-format off
const std::array<std::string_view, 58> MainNpcConst::AnimationName = {
    "idle", "walk", "caizhai", "gudao", "dashui", "tiyoutong", "jiaoshui", "titu", "zuoxiazhanli", "wakuang",
    "naotou", "zuoxia", "tuiche_idle", "tishuitong", "tuiche", "gengdi1", "jiaoshui1", "kangmutou", "zuoxia_idle", "tuiche_walk",
    "kanshu", "attack_run", "jianzao", "manzou", "runfast", "attack", "attack_idle", "dunxiagudao", "run", "ding",
    "chidongxi", "kantuzhi", "nv_walk", "tinongjupao", "tuiche_run", "walk_baolanzi", "huanhu", "idle_a", "run_a", "lie_on_couch",
    "write", "measuring", "handling_1", "sawing", "dir", "gogogo", "getwater", "check", "dir2", "yuanchengbing_attack01",
    "shovle", "cough", "pickoil", "wipe", "handling2", "cure", "study", "study_probability",
};
// clang-format on

const std::array<std::string_view, 23> MainNpcConst::ToolPath = {
    "",
    "CityBuilding/NpcTools/msc_bangqiubang_mod",
    "CityBuilding/NpcTools/msc_chuizi_mod",
    "CityBuilding/NpcTools/msc_chutou_mod",
    "CityBuilding/NpcTools/msc_futou_mod",
    "CityBuilding/NpcTools/msc_hezuichu_mod",
    "CityBuilding/NpcTools/msc_kandao_mod",
    "CityBuilding/NpcTools/msc_shuihu_mod",
    "CityBuilding/NpcTools/msc_shuitong_mod",
    "CityBuilding/NpcTools/msc_tuiche_mod",
    "CityBuilding/NpcTools/msc_youtong_mod",
    "CityBuilding/NpcTools/msc_yuanmu_mod",
    "CityBuilding/NpcTools/guantou",
    "CityBuilding/NpcTools/mutou",
    "CityBuilding/NpcTools/shitou",
    "CityBuilding/NpcTools/shui",
    "CityBuilding/NpcTools/youtong",
    "CityBuilding/NpcTools/msc_torch_mod_skin",
    "CityBuilding/NpcTools/itm_chair_mod",
    "CityBuilding/NpcTools/itm_book2_mod",
    "CityBuilding/NpcTools/itm_wood_mod",
    "CityBuilding/NpcTools/yijijinzhanbing_skin_csm",
    "CityBuilding/NpcTools/itm_shaobei_mod",
};

// Looked up by key, so the order is free here. None has no entry, and NPCComponent takes the null
// that Find then gives as nothing to load.
const ILDictionary<NpcActionEffectType, std::string> MainNpcConst::NpcActionEffectPath = {
    {NpcActionEffectType::Attack_Effect, "CityBuilding/NpcEffect/char_gongren_attack"},
    {NpcActionEffectType::Food_Effect, "CityBuilding/NpcEffect/scene_shouji_guozi"},
    {NpcActionEffectType::Stone_Effect, "CityBuilding/NpcEffect/scene_shouji_shitou"},
    {NpcActionEffectType::Leaf_Effect, "CityBuilding/NpcEffect/scene_shouji_shuye"},
    {NpcActionEffectType::Upgrade_Effect, "CityBuilding/NpcEffect/char_upgrade"},
};

}  // namespace game
