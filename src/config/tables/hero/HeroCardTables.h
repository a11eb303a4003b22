#pragma once

// How the hero cards of the hero-match battle are sorted, and how they grow.

#include "config/records/MetaBase.h"

namespace game {

// One of the colours that heroes and monsters have, with the look of its cards.
struct HeroRelation_QRVMeta : MetaBase<HeroRelation_QRVMeta> {
    std::vector<float> relationData;
    std::string name, bg, halo, avatarBg, cardIElement, cardFrameImage, cardFrameColor, cardBgColor, cardTextDeep,
        cardTextLight, troopFrameImage, troopFrameColor, troopAvatarBg, heroCardRelation, talentTabBgColor,
        talentTabBgColorActive, heroCardClassBgFrame, heroCardTeamCostBgColor, heroCardNumberBg, artifactBgImage,
        artifactGlowColor, artifactFrameImage, monsterAvatarBg, bagTroopsFrame, cardIElementHeroPanel;
    std::string recruitNameColor;  // begins with '#', unless it is empty
    int army, sn;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(HeroRelation_QRVMeta,
                (relationData, name, bg, halo, avatarBg, cardIElement, cardFrameImage, cardFrameColor, cardBgColor,
                 cardTextDeep, cardTextLight, troopFrameImage, troopFrameColor, troopAvatarBg, heroCardRelation,
                 talentTabBgColor, talentTabBgColorActive, heroCardClassBgFrame, heroCardTeamCostBgColor,
                 heroCardNumberBg, artifactBgImage, artifactGlowColor, artifactFrameImage, monsterAvatarBg,
                 bagTroopsFrame, cardIElementHeroPanel, recruitNameColor, army, sn),
                ())

// A class of heroes.
struct Class_QRVMeta : MetaBase<Class_QRVMeta> {
    std::string name, color, description, icon;
    int classItemId, passiveSkillId, sn;
};
DESCRIBE_RECORD(Class_QRVMeta, (name, color, description, icon, classItemId, passiveSkillId, sn), ())

struct HeroLevelUpItem {
    std::string itemSN;
    int itemType = 0, itemCount = 0;
};
BOOST_DESCRIBE_STRUCT(HeroLevelUpItem, (), (itemSN, itemType, itemCount))

// What a card of some stars needs and gets at one level.
struct HeroLevelUp_QRVMeta : MetaBase<HeroLevelUp_QRVMeta> {
    int star, level, levelLimit, exp, evolutionLevel, marchNum, power, sn;

    std::vector<HeroLevelUpItem> item;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(HeroLevelUp_QRVMeta, (star, level, levelLimit, exp, evolutionLevel, marchNum, power, sn), (item))

// The experience that a card needs at one level, and gives when it is fed to another.
struct HeroUpLevel_QRVMeta : MetaBase<HeroUpLevel_QRVMeta> {
    int star, title, level, upgradeExp, cardFood, supplyExp, colorAdd, sn;
};
DESCRIBE_RECORD(HeroUpLevel_QRVMeta, (star, title, level, upgradeExp, cardFood, supplyExp, colorAdd, sn), ())

// How far a card can grow.
struct HeroLimit_QRVMeta : MetaBase<HeroLimit_QRVMeta> {
    int levelLimit, strengthLimit, evolveLimit, sn;
};
DESCRIBE_RECORD(HeroLimit_QRVMeta, (levelLimit, strengthLimit, evolveLimit, sn), ())

// A step of a card's evolution: its price, its bonuses and its look.
struct HeroEvolve_QRVMeta : MetaBase<HeroEvolve_QRVMeta> {
    int relation, star, evolveLevel, mainHeroNum, otherHeroNum, resourceType, resourceCost, costItem, costItemNum,
        specialItem, specialItemNum, powerUpLv, buff1, buff2, buff3, buff4, effectHeadPhoto, sn;
    std::string evolveBgImage, frameImage, battleEffect, raidHeadIconEffect, heroCardEffect;
};
DESCRIBE_RECORD(HeroEvolve_QRVMeta,
                (relation, star, evolveLevel, mainHeroNum, otherHeroNum, resourceType, resourceCost, costItem,
                 costItemNum, specialItem, specialItemNum, powerUpLv, buff1, buff2, buff3, buff4, effectHeadPhoto, sn,
                 evolveBgImage, frameImage, battleEffect, raidHeadIconEffect, heroCardEffect),
                ())

// The price of a card's next title.
struct HeroUpgrade_QRVMeta : MetaBase<HeroUpgrade_QRVMeta> {
    int relation, star, title, upgradeLevel, teamCostAdd, upgradeFood, sn;
    std::vector<int> material, costNum;
};
DESCRIBE_RECORD(HeroUpgrade_QRVMeta,
                (relation, star, title, upgradeLevel, teamCostAdd, upgradeFood, sn, material, costNum), ())

// The pieces that one step of strengthening costs.
struct HeroStrength_QRVMeta : MetaBase<HeroStrength_QRVMeta> {
    int star, strength, costPiece, generalPieceItemId, sn;
};
DESCRIBE_RECORD(HeroStrength_QRVMeta, (star, strength, costPiece, generalPieceItemId, sn), ())

// Power, attack, defence and hit points, in this order: at the start, and what each kind of growth adds.
struct HeroPowerTemplate_QRVMeta : MetaBase<HeroPowerTemplate_QRVMeta> {
    std::vector<float> initPowers, upLvPowers, evolutionPowers, strengthPowers;
    int sn;
};
DESCRIBE_RECORD(HeroPowerTemplate_QRVMeta, (initPowers, upLvPowers, evolutionPowers, strengthPowers, sn), ())

// A skill that a card has in the city and on the world map.
struct HeroZivSkill_QRVMeta : MetaBase<HeroZivSkill_QRVMeta> {
    std::string name, icon, Desc;
    int skillLabel, skillType, property, sn;
    std::vector<int> appointCondition, power;
    std::vector<float> skillValue;
};
DESCRIBE_RECORD(HeroZivSkill_QRVMeta,
                (name, icon, Desc, skillLabel, skillType, property, sn, appointCondition, power, skillValue), ())

// The forms that a skill takes as its hero rises.
struct HeroSkillGroup_QRVMeta : MetaBase<HeroSkillGroup_QRVMeta> {
    int type, sn;
    std::optional<std::vector<std::optional<std::vector<int>>>> skillConfig;  // skill id, and the level it starts at
};
DESCRIBE_RECORD(HeroSkillGroup_QRVMeta, (type, sn, skillConfig), ())

struct HeroSkillLabel_QRVMeta : MetaBase<HeroSkillLabel_QRVMeta> {
    std::string name, condition;
    int type, sn;
};
DESCRIBE_RECORD(HeroSkillLabel_QRVMeta, (name, condition, type, sn), ())

struct HeroLabel_QRVMeta : MetaBase<HeroLabel_QRVMeta> {
    std::string name, des, icon;
    int sn;
};
DESCRIBE_RECORD(HeroLabel_QRVMeta, (name, des, icon, sn), ())

// A choice in the filter of the hero list.
struct HeroFilter_QRVMeta : MetaBase<HeroFilter_QRVMeta> {
    int group, value, sort, sn;
};
DESCRIBE_RECORD(HeroFilter_QRVMeta, (group, value, sort, sn), ())

}  // namespace game
