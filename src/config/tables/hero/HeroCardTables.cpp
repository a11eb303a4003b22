/*
 * Registers the hero card tables and completes the rows of two of them: a colour code gets its
 * leading '#', and a level's price is split into items.
 */
#include "config/tables/hero/HeroCardTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindHeroCardTables(TableRegistry& tables) {
    tables.Add<HeroRelation_QRVMeta, Class_QRVMeta, HeroLevelUpItem, HeroLevelUp_QRVMeta, HeroUpLevel_QRVMeta,
               HeroLimit_QRVMeta, HeroEvolve_QRVMeta, HeroUpgrade_QRVMeta, HeroStrength_QRVMeta,
               HeroPowerTemplate_QRVMeta, HeroZivSkill_QRVMeta, HeroSkillGroup_QRVMeta, HeroSkillLabel_QRVMeta,
               HeroLabel_QRVMeta, HeroFilter_QRVMeta>();
}

void HeroRelation_QRVMeta::UpdatePropertyFrom(const MetaRow&) {
    if (!recruitNameColor.empty() && !recruitNameColor.starts_with('#')) recruitNameColor = '#' + recruitNameColor;
}

void HeroLevelUp_QRVMeta::UpdatePropertyFrom(const MetaRow& row) {
    for (const auto& entry : SplitRows<std::string>(row.ReadString("item"), '|', ':')) {
        // The text has the type first: "2:1001:5" becomes type 2, itemSN "1001" and count 5. An
        // entry with fewer than three parts is dropped.
        if (entry.size() < 3) continue;
        item.push_back({.itemSN = entry[1], .itemType = Parse<int>(entry[0]), .itemCount = Parse<int>(entry[2])});
    }
}

}  // namespace game
