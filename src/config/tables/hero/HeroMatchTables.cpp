/*
 * Completes the hero cards of the hero-match battle in two steps. While a row is read, its icon
 * paths and the index of hero pieces are built; afterwards its powers and special skill are
 * fetched from the power template and skill group tables, which must be loaded by then.
 */
#include "config/tables/hero/HeroMatchTables.h"

#include "config/records/BindTables.h"
#include "config/tables/hero/HeroCardTables.h"
#include "engine/core/io/ByteReader.h"

namespace game {

void BindHeroMatchTables(TableRegistry& tables) {
    tables.Add<HeroBase_QRVMeta, Monster_QRVMeta, HeroMatchMinion_QRVMeta, Family_QRVMeta, Realm_QRVMeta,
               Combos_QRVMeta>();
}

void HeroBase_QRVMeta::UpdatePropertyFrom(const MetaRow&) {
    // The new path is built before the exchange, so the bare name ends up in iconFileNmae and the
    // path with its folder in icon.
    iconFileNmae = std::exchange(icon, "Serialized/HeroHead/" + icon);
    smallIconFileName = std::exchange(smallIcon, "Serialized/HeroHalfPortrait/" + smallIcon);
    atkSkill = matchNormalAtkSkill;
    if (selfPieceId != 0) Indexes().heroByPiece.Add(std::to_string(selfPieceId), id);
}

// Throws DataError when the template row is missing, a column of it has fewer than four values, or
// the skill group is unknown.
void HeroBase_QRVMeta::UpdatePropertyFromPost() {
    const auto unfit = [&](std::string_view what, int number) {
        return engine::DataError(fmt::format("hero {}: {} {} is missing or incomplete", id, what, number));
    };
    const auto powers = [&](std::vector<float> HeroPowerTemplate_QRVMeta::*column) {
        const HeroPowerTemplate_QRVMeta* row = HeroPowerTemplate_QRVMeta::Get(powerTemplate);
        if (!row || (row->*column).size() < 4) throw unfit("power template", powerTemplate);
        const std::vector<float>& values = row->*column;
        return std::tuple(values[0], values[1], values[2], values[3]);
    };
    std::tie(power, atk, defence, hp) = powers(&HeroPowerTemplate_QRVMeta::initPowers);
    std::tie(powerUpLv, atkUpLv, defUpLv, hpUpLv) = powers(&HeroPowerTemplate_QRVMeta::upLvPowers);
    std::tie(powerUpgrade, atkUpgrade, defUpgrade, hpUpgrade) = powers(&HeroPowerTemplate_QRVMeta::strengthPowers);

    if (!HeroSkillGroup_QRVMeta::Get(matchSkillGroup)) throw unfit("skill group", matchSkillGroup);
    specialSkill = GetSkillId(matchSkillGroup, 1);
}

int HeroBase_QRVMeta::GetSkillId(int skillGroupId, int heroLevel) {
    const HeroSkillGroup_QRVMeta* group = HeroSkillGroup_QRVMeta::Get(skillGroupId);
    if (!group || !group->skillConfig) return -1;
    int skill = -1;
    // The loop stops at the first level not reached, so the forms must be sorted by level. With
    // skills 10, 11 and 12 from levels 1, 20 and 40, hero level 25 gives 11 and level 0 still
    // gives 10.
    for (const auto& form : *group->skillConfig) {
        if (!form || form->size() < 2) continue;
        const bool isReached = (*form)[1] <= heroLevel;
        if (isReached || skill < 0) skill = (*form)[0];
        if (!isReached) break;
    }
    return skill;
}

}  // namespace game
