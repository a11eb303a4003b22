/*
 * Indexes the rows of the hero level, level limit, skill and genius tables as they are read, and
 * answers lookups from those indexes. Each level row enters the curve of its quality, which the
 * static getters only read, so the table has to be loaded first. Fields such as quality and level
 * serve as keys in UpdatePropertyFrom, so they must be filled before it runs.
 */
#include "config/tables/hero/HeroLevelTables.h"

#include "config/records/BindTables.h"

#include <map>

namespace game {
namespace {

// The first level seen for a skill is taken as it is and later ones can only raise it, so the
// order of calls does not change the level: 2, 3, 1 leaves 3.
void KeepHighest(ILDictionary<int, int>& levels, const LevelMeta::UnlockedSkill& skill) {
    const int known = levels.TryGetValue(skill.skillIndex).value_or(skill.skillLevel);
    levels.Set(skill.skillIndex, std::max(known, skill.skillLevel));
}

}  // namespace

void BindHeroLevelTables(TableRegistry& tables) {
    tables.Add<LevelMeta, LevelMeta::LevelUpItem, LevelMeta::UnlockedSkill, HeroLevelLimitMeta, NpcSkillAnimationType,
               HeroSkillMeta, HeroNAttributeGeniusMeta>();
}

void LevelMeta::UpdatePropertyFrom(const MetaRow&) {
    Index::Curve& curve = Indexes().byQuality.GetOrAdd(quality);
    // The index keeps a pointer to the row, so the row must stay at its address as long as the
    // index is used.
    curve.rows.Add(level, this);
    if (const auto cost = TryParseCell<LevelUpItem>(item)) curve.items.Add(level, *cost);
    if (const auto cell = TryParseCell<std::pair<int, int>>(skillLevel)) {
        // Subtracting in 64 bits keeps the lowest int from overflowing. A cell index of 1 becomes
        // 0, and 0 becomes -1, the index that stands for no skill.
        const UnlockedSkill skill{static_cast<int>(cell->first - int64_t{1}), cell->second};
        curve.skills.Add(level, skill);
        KeepHighest(curve.maxLevelBySkill, skill);
    }
}

int LevelMeta::GetLevelUpExp(int quality, int level) {
    // The price stands in the row of the level to be reached: the step from 4 to 5 costs the exp
    // of row 5. The 64-bit sum lets the highest int be asked for without overflow.
    const LevelMeta* next = Indexes().byQuality[quality].rows[level + int64_t{1}];
    return next ? next->exp : -1;
}

LevelMeta::LevelUpItem LevelMeta::GetLevelUpItem(int quality, int level) {
    return Indexes().byQuality[quality].items[level + int64_t{1}];
}

LevelMeta::UnlockedSkill LevelMeta::GetLevelUnlockSkill(int quality, int level) {
    return Indexes().byQuality[quality].skills[level];
}

ILDictionary<int, int> LevelMeta::GetLevelUnlockedSkillList(int quality, int level) {
    const auto& skills = Indexes().byQuality[quality].skills;
    ILDictionary<int, int> unlocked;
    // With skill 0 unlocked at hero level 1 and raised to skill level 2 at hero level 10, asking
    // for 9 gives 1 and asking for 10 gives 2.
    for (const auto& [from, skill] : std::map(skills.begin(), skills.end())) {
        if (from >= 1 && from <= level && skill.skillIndex != -1) KeepHighest(unlocked, skill);
    }
    return unlocked;
}

int LevelMeta::GetSkillMaxLevel(int quality, int skillIndex) {
    return Indexes().byQuality[quality].maxLevelBySkill.TryGetValue(skillIndex).value_or(-1);
}

int LevelMeta::GetSkillUnlockLevel(int quality, int skillIndex) {
    for (const auto& [level, skill] : Indexes().byQuality[quality].skills) {
        // An entry for a higher skill level does not count, so a skill that only appears from
        // level 2 on gives 0.
        if (skill.skillIndex == skillIndex && skill.skillLevel == 1) return level;
    }
    return 0;
}

int LevelMeta::GetMarchCapacity(int quality, int level) {
    const LevelMeta* row = Indexes().byQuality[quality].rows[level];
    return row ? row->warMarchNum : 0;
}

int LevelMeta::GetCityMarchNum(int quality, int level) {
    const LevelMeta* row = Indexes().byQuality[quality].rows[level];
    return row ? row->cityMarchNum : 0;
}

int LevelMeta::GetPower(int quality, int level) {
    const LevelMeta* row = Indexes().byQuality[quality].rows[level];
    return row ? row->power : 0;
}

void HeroLevelLimitMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().limitByQualityAndStar.GetOrAdd(quality).Add(star, levelLimit);
}

int HeroLevelLimitMeta::GetMaxLevel(int quality, int star) {
    return Indexes().limitByQualityAndStar[quality].TryGetValue(star).value_or(-1);
}

void HeroSkillMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name, skillDescType, skillDescCondition, skillDescTarget);
    if (paraDesc.empty()) Translate(Desc);
    ReadCell(row, "skillUsePerformance", tmp_skillUsePerformance);
    skillAnimationType = static_cast<NpcSkillAnimationType>(tmp_skillUsePerformance);
    ReadCell(row, "power", powerValues);
    ReadCell(row, "holdEffect", holdEffectList);
    ReadCell(row, "paraDesc", paraDescList);
    ReadCell(row, "targetOtherEffect", targetOtherEffectList, ",");
    ReadCell(row, "battleReleaseParam1", battleReleaseParam1List);
    ReadCell(row, "useBuff", useBuffList);
    ReadCell(row, "appointEffectiveCondition", appointEffectiveConditionList);
    if (!buffTargetEffect.empty()) ReadBuffTargetEffects();
}

// Each part adds one entry to both lists, so the same position in them belongs to the same effect.
void HeroSkillMeta::ReadBuffTargetEffects() {
    buffTargetEffectId.emplace();
    buffTargetEffectValue.emplace();
    for (const std::string_view part : Parts(buffTargetEffect, ',')) {
        const auto [effect, value] = ParseIdAndAmount<int>(part);
        buffTargetEffectId->push_back(effect);
        buffTargetEffectValue->push_back(value);
    }
}

const ILDictionary<std::string, std::string>& HeroSkillMeta::skillCnangeMap() const {
    return _skillChanges.Get([&] { return ParsePairs<ILDictionary<std::string, std::string>>(skillChage, ',', '|'); });
}

void HeroNAttributeGeniusMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "propertyId", effectId);
    ReadCell(row, "propertyValue", effectValue);
    Indexes().idsByGenius.Add(genius, id);
    Indexes().idsByAttribute.Add(attribute, id);
}

}  // namespace game
