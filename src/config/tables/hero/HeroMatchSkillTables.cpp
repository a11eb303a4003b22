/*
 * Registers the tables of the hero-match skills and derives the sign, the display type and the
 * parameter lists of a fight effect from its cells.
 */
#include "config/tables/hero/HeroMatchSkillTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindHeroMatchSkillTables(TableRegistry& tables) {
    tables.Add<HeroMatchSkill_QRVMeta, HeroMatchImpact_QRVMeta, HeroMatchBullet_QRVMeta, HeroMatchEffect_QRVMeta,
               FightEffectMeta>();
}

void FightEffectMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(key);
    signal = row.ReadInt("signal") == 2 ? -1 : 1;
    showTypeEnum = static_cast<PropertyShowType>(showType);
    ReadCell(row, "newParam2", newParam2Values);

    const auto entries = SplitRows<std::string>(newParam6, ',', '|');  // skill id and value
    // This leaves the whole method, so anything that does not depend on newParam6 has to come
    // before it.
    if (entries.empty()) return;
    if (entries[0].size() >= 2) newParam6SkillId = entries[0][0];
    newParam6Values.emplace();
    for (const auto& entry : entries) {
        newParam6Values->push_back(entry.size() < 2 ? 0 : ParseOrZero<float>(entry[1]));
    }
}

}  // namespace game
