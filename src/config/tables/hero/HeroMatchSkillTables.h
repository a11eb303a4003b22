/*
 * Declares the records for skills, impacts, bullets and visual effects, and for the fight effects
 * of city heroes. The first four only hold columns and add no loading step of their own, while
 * FightEffectMeta overrides UpdatePropertyFrom to derive further fields from its cells. In each
 * DESCRIBE_RECORD the first list names the columns and the second the derived or static members,
 * so a new field needs its place in the right list as well as in the struct.
 */
#pragma once

// What the skills of the hero-match battle do and how they look. They name each other by number; scripts follow that.

#include "config/records/MetaBase.h"
#include "config/tables/property/PropertyUtils.h"

#include <array>

namespace game {

// A skill, with up to three sets of targets and impacts on friends and on enemies.
struct HeroMatchSkill_QRVMeta : MetaBase<HeroMatchSkill_QRVMeta> {
    // Valid positions are 0 to 3, one less than the number in the name: position 1 holds
    // PuzzleSkill2Atlas.
    static constexpr std::array<std::string_view, 4> SkillIconAtlasName = {"PuzzleSkillAtlas", "PuzzleSkill2Atlas",
                                                                           "PuzzleSkill3Atlas", "PuzzleSkill4Atlas"};

    std::string heroNote, name, icon, iconLink, des;
    int gatherEffectCard, gatherEffect, screenTime, screenTimeLast, screenEffect, screenEffect2, screenEffect3,
        screenEffectPos, frontTime, frontEffect, cardJump, bulletTime, bulletID, waveNum, skillType, sn;
    // Both the whole value and each row in it can be unset, so test both levels before reading the
    // strings.
    std::optional<std::vector<std::optional<std::vector<std::string>>>> value;
    std::vector<std::string> skillDes;
    std::vector<int> skillLabel, waveTime;
    // The first set carries no number, the other two end in 2 and 3. Each list is a vector of its
    // own and may differ in length from its partner, so check both sizes before walking them
    // together.
    std::vector<int> targetFriend, impactFriend, targetEnemy, impactEnemy;
    std::vector<int> targetFriend2, impactFriend2, targetEnemy2, impactEnemy2;
    std::vector<int> targetFriend3, impactFriend3, targetEnemy3, impactEnemy3;
};
DESCRIBE_RECORD(HeroMatchSkill_QRVMeta,
                (heroNote, name, icon, iconLink, des, gatherEffectCard, gatherEffect, screenTime, screenTimeLast,
                 screenEffect, screenEffect2, screenEffect3, screenEffectPos, frontTime, frontEffect, cardJump,
                 bulletTime, bulletID, waveNum, skillType, sn, value, skillDes, skillLabel, waveTime, targetFriend,
                 impactFriend, targetEnemy, impactEnemy, targetFriend2, impactFriend2, targetEnemy2, impactEnemy2,
                 targetFriend3, impactFriend3, targetEnemy3, impactEnemy3),
                (SkillIconAtlasName))

// One thing that a skill does to its targets: hits, or a buff.
struct HeroMatchImpact_QRVMeta : MetaBase<HeroMatchImpact_QRVMeta> {
    std::string note, impactDes, buffTip, buffIcon;
    int type, skillLabel, bulletTime, waveNum, bulletGap, delayEffect, delayEffect2, hitNum, delayTime, successRate,
        hide, hideGroup, buffTime, Praytype, buffPer, buffPerSkill, buffPerSkillID, buffAdd, buffGroup, buffGroupOrder,
        impactType, buffType, buffType2, buffGroup2, resistGroup, data1, data2, data3, data4, data5, data6, signal,
        addType, showType, sn;
    // Here bulletID is a list, while a skill holds a single number under the same name, so code
    // for one does not fit the other.
    std::vector<int> bulletID, waveTime, hitEffect, hitTime, cutTime, buffTimeResetCondition, num, rate, talentRate;
    std::vector<float> values;
};
DESCRIBE_RECORD(HeroMatchImpact_QRVMeta,
                (note, impactDes, buffTip, buffIcon, type, skillLabel, bulletTime, waveNum, bulletGap, delayEffect,
                 delayEffect2, hitNum, delayTime, successRate, hide, hideGroup, buffTime, Praytype, buffPer,
                 buffPerSkill, buffPerSkillID, buffAdd, buffGroup, buffGroupOrder, impactType, buffType, buffType2,
                 buffGroup2, resistGroup, data1, data2, data3, data4, data5, data6, signal, addType, showType, sn,
                 bulletID, waveTime, hitEffect, hitTime, cutTime, buffTimeResetCondition, num, rate, talentRate,
                 values),
                ())

// A projectile.
struct HeroMatchBullet_QRVMeta : MetaBase<HeroMatchBullet_QRVMeta> {
    std::string note;
    // Speed, time and positions are whole numbers, so a fraction cannot be kept here.
    int type, effect, speed, linkTime, posX, posY, fixPosX, fixPosY, sn;
};
DESCRIBE_RECORD(HeroMatchBullet_QRVMeta, (note, type, effect, speed, linkTime, posX, posY, fixPosX, fixPosY, sn), ())

// A visual effect with its start, loop and end, and its sound.
struct HeroMatchEffect_QRVMeta : MetaBase<HeroMatchEffect_QRVMeta> {
    // The spelling effectEend is repeated in the description below, so both have to change
    // together, along with whatever reads the field by name.
    std::string note, effectStart, effectLoop, effectEend;
    int effectType, totemPos, effectPos, angle, audioId, effectHeight, effectWidth, effectX, effectY, loopTime, sn;
};
DESCRIBE_RECORD(HeroMatchEffect_QRVMeta,
                (note, effectStart, effectLoop, effectEend, effectType, totemPos, effectPos, angle, audioId,
                 effectHeight, effectWidth, effectX, effectY, loopTime, sn),
                ())

// An effect of a city hero's skill in a fight, and how its value is shown.
struct FightEffectMeta : MetaBase<FightEffectMeta> {
    // The key is translated in place while the row loads, so do not use it as a language key
    // afterwards.
    std::string key, newParam2, newParam6;
    int newParam1, newParam5, showType;

    int signal;  // 1 or -1
    // A plain cast of showType, so it carries whatever number the column held, even one that
    // matches no enumerator.
    PropertyShowType showTypeEnum;
    // Taken from the first entry of newParam6 alone, and left empty if that entry has fewer than
    // two parts.
    std::string newParam6SkillId;
    // newParam6Values stays unset when newParam6 has no entries. Otherwise it has one number per
    // entry, with 0 for an entry without a value, so positions still match the entries.
    std::optional<std::vector<float>> newParam2Values, newParam6Values;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(FightEffectMeta, (key, newParam2, newParam6, newParam1, newParam5, showType),
                (signal, showTypeEnum, newParam6SkillId, newParam2Values, newParam6Values))

}  // namespace game
