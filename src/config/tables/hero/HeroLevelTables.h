#pragma once

#include "config/records/MetaBase.h"

namespace game {

// What the heroes of one quality need and get at one level.
struct LevelMeta : MetaBase<LevelMeta> {
    struct LevelUpItem {
        std::string itemId;
        int count = 0;
    };

    struct UnlockedSkill {
        int skillIndex = -1;  // from 0, though the table counts from 1
        int skillLevel = 0;
    };

    std::string item, skillLevel;
    int quality, level, exp, warMarchNum, cityMarchNum, power;

    // The price of the step from `level` to the next; -1, or no item, where there is none.
    static int GetLevelUpExp(int quality, int level);
    static LevelUpItem GetLevelUpItem(int quality, int level);

    // What that very level unlocks; and skill index to skill level for all that is unlocked up to it.
    static UnlockedSkill GetLevelUnlockSkill(int quality, int level);
    static ILDictionary<int, int> GetLevelUnlockedSkillList(int quality, int level);

    // -1 for a skill that no level unlocks.
    static int GetSkillMaxLevel(int quality, int skillIndex);

    // The level that unlocks the skill's level 1, or 0.
    static int GetSkillUnlockLevel(int quality, int skillIndex);

    // 0 without such a row.
    static int GetMarchCapacity(int quality, int level);
    static int GetCityMarchNum(int quality, int level);
    static int GetPower(int quality, int level);

    struct Index {
        // By level; the keys are wide enough for the level after any.
        struct Curve {
            ILDictionary<int64_t, const LevelMeta*> rows;
            FirstWins<int64_t, LevelUpItem> items;
            FirstWins<int, UnlockedSkill> skills;
            ILDictionary<int, int> maxLevelBySkill;
        };
        ILDictionary<int, Curve> byQuality;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(LevelMeta, (item, skillLevel, quality, level, exp, warMarchNum, cityMarchNum, power),
                (GetLevelUpExp, GetLevelUpItem, GetLevelUnlockSkill, GetLevelUnlockedSkillList, GetSkillMaxLevel,
                 GetSkillUnlockLevel, GetMarchCapacity, GetCityMarchNum, GetPower))
BOOST_DESCRIBE_STRUCT(LevelMeta::LevelUpItem, (), (itemId, count))
BOOST_DESCRIBE_STRUCT(LevelMeta::UnlockedSkill, (), (skillIndex, skillLevel))

// The highest level of the heroes of one quality and star.
struct HeroLevelLimitMeta : MetaBase<HeroLevelLimitMeta> {
    int quality, star, levelLimit;

    // -1 without such a row.
    static int GetMaxLevel(int quality, int star);

    struct Index {
        ILDictionary<int, FirstWins<int, int>> limitByQualityAndStar;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(HeroLevelLimitMeta, (quality, star, levelLimit), (GetMaxLevel))

enum class NpcSkillAnimationType : int32_t { None, Common, RapidProduct };
BOOST_DESCRIBE_ENUM(NpcSkillAnimationType, None, Common, RapidProduct)

// A skill of the city heroes.
struct HeroSkillMeta : MetaBase<HeroSkillMeta> {
    std::string name, icon, power, skillDescType, skillDescCondition, skillDescTarget, skillChage, battleReleaseParam1,
        targetOtherEffect, holdEffect, appointEffectiveCondition, paraDesc, useBuff, skillUseDialog, buffTargetEffect;
    std::string Desc;  // stays a language key where paraDesc has parameters for it
    int newSkillType, battleReleaseProb, battleReleaseProbAdd, targetDistance, targetDamageEffect, castRound,
        useCountPerDayInit, cooldownSecond;

    int tmp_skillUsePerformance;
    NpcSkillAnimationType skillAnimationType;
    std::optional<std::vector<int>> powerValues, buffTargetEffectValue;
    std::optional<std::vector<std::string>> buffTargetEffectId, holdEffectList, paraDescList, targetOtherEffectList,
        battleReleaseParam1List, useBuffList, appointEffectiveConditionList;

    bool IsMainSkill() const { return newSkillType == 4 || newSkillType == 7; }

    // Throws std::invalid_argument when the cell repeats a key.
    const ILDictionary<std::string, std::string>& skillCnangeMap() const;

    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    void ReadBuffTargetEffects();

    Lazy<ILDictionary<std::string, std::string>> _skillChanges;
};
DESCRIBE_RECORD(HeroSkillMeta,
                (name, icon, power, skillDescType, skillDescCondition, skillDescTarget, skillChage, battleReleaseParam1,
                 targetOtherEffect, holdEffect, appointEffectiveCondition, paraDesc, useBuff, skillUseDialog,
                 buffTargetEffect, Desc, newSkillType, battleReleaseProb, battleReleaseProbAdd, targetDistance,
                 targetDamageEffect, castRound, useCountPerDayInit, cooldownSecond),
                (tmp_skillUsePerformance, skillAnimationType, powerValues, buffTargetEffectValue, buffTargetEffectId,
                 holdEffectList, paraDescList, targetOtherEffectList, battleReleaseParam1List, useBuffList,
                 appointEffectiveConditionList, IsMainSkill, skillCnangeMap))

// A bonus that an attribute grants to the heroes of one genius.
struct HeroNAttributeGeniusMeta : MetaBase<HeroNAttributeGeniusMeta> {
    std::string icon, tips;
    int genius, attribute;

    int effectId, effectValue;

    // Row ids: by genius, in spite of the name; and by attribute.
    static const Grouped<int, std::string>& attributeDict() { return Indexes().idsByGenius; }
    static OptionalList<std::string> GetIdListByAttribute(int attribute) {
        return Indexes().idsByAttribute.Group(attribute);
    }

    struct Index {
        Grouped<int, std::string> idsByGenius, idsByAttribute;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(HeroNAttributeGeniusMeta, (icon, tips, genius, attribute),
                (effectId, effectValue, attributeDict, GetIdListByAttribute))

}  // namespace game
