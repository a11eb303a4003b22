#pragma once

#include "config/records/MetaBase.h"
#include "config/records/loading/Footprint.h"

namespace game {

// A model that hordes are made of.
struct ZombieMeta : MetaBase<ZombieMeta> {
    int type;  // 2 is three-dimensional
    std::string asset;
};
DESCRIBE_RECORD(ZombieMeta, (type, asset), ())

struct NpcMetaHeroSkill {
    std::string skillId;
    int skillLevel = 0;
};
BOOST_DESCRIBE_STRUCT(NpcMetaHeroSkill, (), (skillId, skillLevel))

struct NpcMetaHero {
    std::string heroId;
    int heroLevel = 0, heroStars = 0;
    std::optional<std::vector<NpcMetaHeroSkill>> skills;  // only NewNpcMeta gives them
};
BOOST_DESCRIBE_STRUCT(NpcMetaHero, (), (heroId, heroLevel, heroStars, skills))

struct NpcMetaSoldier {
    std::string soldierId;
    int soldierCount = 0;
};
BOOST_DESCRIBE_STRUCT(NpcMetaSoldier, (), (soldierId, soldierCount))

// What NPCs and world bosses have in common.
struct EnemyFields {
    // The asset of each zombie of a horde, "zombie|count,…"; none for an empty cell. Made on first use, when a bad cell
    // throws. Unknown zombies are left out.
    using HordePaths = std::optional<std::vector<std::string>>;

    std::string name, npcReward, icon, textureBattleReport, smallAsset, suggestTroops, ZombieGroup;
    int type, level;

    std::string headTexture, suggestTip;

protected:
    // False, and no tip, when `suggestTroops` doesn't hold two values.
    bool MakeSuggestTip(std::string_view key);

    Lazy<HordePaths> _monsterPaths, _monsterBattlePaths;
};

// What both forms of the NPC have in common. Index 0 is the first of its teams, 1 the second, any other the third.
// The fields of a hero, "id|level|stars", and of soldiers, "id|count", may be joined by ':' instead.
struct NpcFields : EnemyFields {
    std::string soilder1, soilder2, soilder3, hero1, hero2, hero3, hero1Skill, hero2Skill, hero3Skill;
    int npcCenterReward, expReward, power, style;

    int soldierCount;  // of soilder1 to soilder3

    const HordePaths& monsterPaths() const;

protected:
    void CompleteNpc();
};

// A camp of NPCs on the world map, or a horde at the city's wall.
struct NpcMeta : MetaBase<NpcMeta>, NpcFields, Footprint {
    std::string asset, zombieAnimationGroup, npcDesc;
    int npcStamineCost0;

    std::optional<std::vector<std::string>> soliderList, HeroList;  // an entry replaces its team's own cell
    bool needBattle = true;

    const HordePaths& monsterBattlePaths() const;

    // Nothing for an empty text; a bad one throws.
    std::optional<NpcMetaHero> getHero(int team) const;
    std::optional<NpcMetaSoldier> getSoldier(int team) const;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(NpcMeta,
                (name, npcReward, icon, textureBattleReport, smallAsset, suggestTroops, ZombieGroup, type, level,
                 soilder1, soilder2, soilder3, hero1, hero2, hero3, hero1Skill, hero2Skill, hero3Skill, npcCenterReward,
                 expReward, power, style, size, asset, zombieAnimationGroup, npcDesc, npcStamineCost0),
                (headTexture, suggestTip, soldierCount, soliderList, HeroList, needBattle, monsterPaths,
                 monsterBattlePaths, Size, grids, getHero, getSoldier))

// A newer form of the NPC. No table feeds it so far.
struct NewNpcMeta : MetaBase<NewNpcMeta>, NpcFields {
    std::string number, sciDrop;
    int weight;

    // The first field of each item of `npcReward`.
    std::optional<std::vector<std::string>> dropGroup() const;

    std::optional<NpcMetaHero> getHero(int team) const;
    std::optional<NpcMetaSoldier> getSoldier(int team) const;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(NewNpcMeta,
                (name, npcReward, icon, textureBattleReport, smallAsset, suggestTroops, ZombieGroup, type, level,
                 soilder1, soilder2, soilder3, hero1, hero2, hero3, hero1Skill, hero2Skill, hero3Skill, npcCenterReward,
                 expReward, power, style, number, sciDrop, weight),
                (headTexture, suggestTip, soldierCount, monsterPaths, dropGroup, getHero, getSoldier))

// A boss that alliances rally against.
struct WorldBossMeta : MetaBase<WorldBossMeta>, EnemyFields, Footprint {
    std::string qualityAsset, zombieAnimationGroup, battleNPC, centerPicture, asset, npcDesc;
    int quality, lifeTime, allianceGift, rallyCost, joinCost, needPlayerCount, isStorageTroops;
    int64_t power;
    float injuryToLiveRate;

    // Of the last zombie of the horde that was made last; false until one is asked for.
    mutable std::atomic<bool> Is3DModel;

    // These log unknown zombies.
    const HordePaths& monsterPaths() const;
    const HordePaths& monsterBattlePaths() const;

    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    HordePaths MakeHorde(std::string_view cell) const;
};
DESCRIBE_RECORD(WorldBossMeta,
                (name, npcReward, icon, textureBattleReport, smallAsset, ZombieGroup, type, level, size, qualityAsset,
                 zombieAnimationGroup, battleNPC, centerPicture, asset, npcDesc, quality, lifeTime, allianceGift,
                 rallyCost, joinCost, needPlayerCount, isStorageTroops, power, injuryToLiveRate),
                (suggestTroops, headTexture, suggestTip, Is3DModel, monsterPaths, monsterBattlePaths, Size, grids))

// The reward at the centre of an NPC camp.
struct NpcCenterRewardMeta : MetaBase<NpcCenterRewardMeta> {
    std::string name, des, asset, smallAsset, icon, drop, npcDesc;
    int level;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(NpcCenterRewardMeta, (name, des, asset, smallAsset, icon, drop, npcDesc, level), ())

}  // namespace game
