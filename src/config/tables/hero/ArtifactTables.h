#pragma once

// The artifact and troop cards of the hero-match battle.

#include "config/records/MetaBase.h"

namespace game {

// An artifact card at one star and level. Its name and title are language keys.
struct Artifacts_QRVMeta : MetaBase<Artifacts_QRVMeta> {
    std::string name, artifactTitle, icon, itemIcon, smallIcon, artifactImageEffect;
    int star, exp, level, maxLevel, use, relation, power, atk, defence, hp;
    float powerUpLv, atkUpLv, defUpLv, hpUpLv;
    int maxEvolve;
    float powerUpEvolve;
    int skill1, skill2, skill3, skill4;
    float cardSize, PosX, PosY, summonListCardSize, summonListCardRatote, summonListPosX, summonListPosY,
        summonCardSize, summonPosX, summonPosY;
    int sn;
};
DESCRIBE_RECORD(Artifacts_QRVMeta,
                (name, artifactTitle, icon, itemIcon, smallIcon, artifactImageEffect, star, exp, level, maxLevel, use,
                 relation, power, atk, defence, hp, powerUpLv, atkUpLv, defUpLv, hpUpLv, maxEvolve, powerUpEvolve,
                 skill1, skill2, skill3, skill4, cardSize, PosX, PosY, summonListCardSize, summonListCardRatote,
                 summonListPosX, summonListPosY, summonCardSize, summonPosX, summonPosY, sn),
                ())

// The values of an artifact's skill.
struct ArtifactSkill_QRVMeta : MetaBase<ArtifactSkill_QRVMeta> {
    std::string skillDesc, buffIcon, buffDes;
    int skillValue, specialSkillAddLevel, elementalDamage, elementalDamageValue, skillDamageValue, attackDameageValue,
        magicRecoveryValue, critValue, treatmentValue, critDamage, skillPer, skillResist, skillTalent;
    std::string skillTalentEffect;
    int sn;
};
DESCRIBE_RECORD(ArtifactSkill_QRVMeta,
                (skillDesc, buffIcon, buffDes, skillValue, specialSkillAddLevel, elementalDamage, elementalDamageValue,
                 skillDamageValue, attackDameageValue, magicRecoveryValue, critValue, treatmentValue, critDamage,
                 skillPer, skillResist, skillTalent, skillTalentEffect, sn),
                ())

// What an artifact's level costs at one star.
struct ArtifactsUpLevel_QRVMeta : MetaBase<ArtifactsUpLevel_QRVMeta> {
    int star, level, upgradeExp, cardIron, supplyExp, supplyExp2, colorAdd, sn;
};
DESCRIBE_RECORD(ArtifactsUpLevel_QRVMeta, (star, level, upgradeExp, cardIron, supplyExp, supplyExp2, colorAdd, sn), ())

// What a step of an artifact's evolution costs at one star.
struct ArtifactsEvolve_QRVMeta : MetaBase<ArtifactsEvolve_QRVMeta> {
    int star, evolve, artifactsCost, needAetherOres, sn;
};
DESCRIBE_RECORD(ArtifactsEvolve_QRVMeta, (star, evolve, artifactsCost, needAetherOres, sn), ())

// A troop card at one star and level. Its name is a language key.
struct Troops_QRVMeta : MetaBase<Troops_QRVMeta> {
    std::string version, name, card;
    float cardScale;
    std::string team, typeIcon, bagTypeIcon;
    int display, star, level, maxLevel, relation, buffUpID, buff1, buff2, buff3, buff4, buff5, buff6, sn;
};
DESCRIBE_RECORD(Troops_QRVMeta,
                (version, name, card, cardScale, team, typeIcon, bagTypeIcon, display, star, level, maxLevel, relation,
                 buffUpID, buff1, buff2, buff3, buff4, buff5, buff6, sn),
                ())

// What a troop's level costs at one star.
struct TroopsUpLevel_QRVMeta : MetaBase<TroopsUpLevel_QRVMeta> {
    int star, level, upgradeExp, cardFood, supplyExp, campLimit, sn;
};
DESCRIBE_RECORD(TroopsUpLevel_QRVMeta, (star, level, upgradeExp, cardFood, supplyExp, campLimit, sn), ())

}  // namespace game
