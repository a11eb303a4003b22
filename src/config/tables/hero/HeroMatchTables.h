#pragma once

// Those who fight in the hero-match battle.

#include "config/records/MetaBase.h"

namespace game {

// A hero's card: its look, its mana, its skills and its powers.
struct HeroBase_QRVMeta : MetaBase<HeroBase_QRVMeta> {
    std::string name, manaType, heroTitle, bodySmall, card, model, cardBg, asset, halfPortrait, smallIcon, cityModel,
        icon, fakeModel;
    int manaPool, manaStack, star, relation, initLevel, initStrength, powerTemplate, matchNormalAtkSkill,
        matchSkillGroup, zivSkillGroup, labelId, selectType, obtainWay, price, selfPieceId, heroMedalItemId, startMana,
        needFake, heroDisplayType, sn;
    float cardSize, PosX, PosY, smallSize, smallPosX, smallPosY, size, summonListCardSize, summonListPosX,
        summonListPosY, summonCardSize, summonPosX, summonPosY;

    std::string iconFileNmae, smallIconFileName;            // icon and smallIcon without their folders
    float power, atk, defence, hp;                          // from the power template: at the start,
    float powerUpLv, atkUpLv, defUpLv, hpUpLv;              // per level,
    float powerUpgrade, atkUpgrade, defUpgrade, hpUpgrade;  // and per strengthening
    int atkSkill = 302, specialSkill = 4303;

    // No column sets these.
    float powerUpSkill = 4.99f;
    int skillMaxLv = 9, teamCost = 20, title = 1, heroClass = 1, casterMinion, realm, family, resist;
    std::vector<int> titleLv{40, 50, 60, 70};

    // The group's last skill that the level has reached, or else its first; -1 for an empty or unknown group.
    static int GetSkillId(int skillGroupId, int heroLevel);

    // The item id of a hero's piece to the id of the first hero who has it; empty for none.
    static const FirstWins<std::string, std::string>& HeroChipDict() { return Indexes().heroByPiece; }
    static const std::string& GetHeroIdbyChipId(std::string_view itemId) { return HeroChipDict()[itemId]; }

    struct Index {
        FirstWins<std::string, std::string> heroByPiece;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;
};
DESCRIBE_RECORD(HeroBase_QRVMeta,
                (name, manaType, heroTitle, bodySmall, card, model, cardBg, asset, halfPortrait, smallIcon, cityModel,
                 icon, fakeModel, manaPool, manaStack, star, relation, initLevel, initStrength, powerTemplate,
                 matchNormalAtkSkill, matchSkillGroup, zivSkillGroup, labelId, selectType, obtainWay, price,
                 selfPieceId, heroMedalItemId, startMana, needFake, heroDisplayType, sn, cardSize, PosX, PosY,
                 smallSize, smallPosX, smallPosY, size, summonListCardSize, summonListPosX, summonListPosY,
                 summonCardSize, summonPosX, summonPosY),
                (iconFileNmae, smallIconFileName, power, atk, defence, hp, powerUpLv, atkUpLv, defUpLv, hpUpLv,
                 powerUpgrade, atkUpgrade, defUpgrade, hpUpgrade, atkSkill, specialSkill, powerUpSkill, skillMaxLv,
                 teamCost, title, heroClass, casterMinion, realm, family, resist, titleLv, GetSkillId, HeroChipDict,
                 GetHeroIdbyChipId))

struct Monster_QRVMeta : MetaBase<Monster_QRVMeta> {
    std::string name, icon, model, des, monsterType;
    int mode, chapter, level, monsterSn, boss, weekPiont, protectionType, size, hitPoint, monsterLv, star, relation,
        realm, manaPool, manaStack, power, atk, defence, hp, atkSkill, specialSkill, defSkill, skillLv, talentSkill,
        talentLv, family, sn;
};
DESCRIBE_RECORD(Monster_QRVMeta,
                (name, icon, model, des, monsterType, mode, chapter, level, monsterSn, boss, weekPiont, protectionType,
                 size, hitPoint, monsterLv, star, relation, realm, manaPool, manaStack, power, atk, defence, hp,
                 atkSkill, specialSkill, defSkill, skillLv, talentSkill, talentLv, family, sn),
                ())

// A helper that a skill summons.
struct HeroMatchMinion_QRVMeta : MetaBase<HeroMatchMinion_QRVMeta> {
    std::string icon;
    int inherit, atk, hp, specialSkill, skillID, per1Turn, turnNum, turnSkill, sn;
};
DESCRIBE_RECORD(HeroMatchMinion_QRVMeta,
                (icon, inherit, atk, hp, specialSkill, skillID, per1Turn, turnNum, turnSkill, sn), ())

// A family of heroes, with its passive skill and its bonuses.
struct Family_QRVMeta : MetaBase<Family_QRVMeta> {
    std::string name, bonusDes2, bonus1, bonus2, description, icon;
    int color, passiveSkillType, passiveSkillId1, sn;
};
DESCRIBE_RECORD(Family_QRVMeta,
                (name, bonusDes2, bonus1, bonus2, description, icon, color, passiveSkillType, passiveSkillId1, sn), ())

// A realm of heroes, with its bonus and its active skill.
struct Realm_QRVMeta : MetaBase<Realm_QRVMeta> {
    std::string name, bonus, icon;
    int active, activeSkill, sn;
};
DESCRIBE_RECORD(Realm_QRVMeta, (name, bonus, icon, active, activeSkill, sn), ())

// The bonus rates of one combo count, by combo type.
struct Combos_QRVMeta : MetaBase<Combos_QRVMeta> {
    int CombobonusRate, ComboBRtype2, ComboBRtype3, ComboBRtype4, ComboBRtype5, ComboBRtype6, ComboBRtype11,
        ComboBRtype12, sn;
};
DESCRIBE_RECORD(Combos_QRVMeta,
                (CombobonusRate, ComboBRtype2, ComboBRtype3, ComboBRtype4, ComboBRtype5, ComboBRtype6, ComboBRtype11,
                 ComboBRtype12, sn),
                ())

}  // namespace game
