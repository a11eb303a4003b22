#pragma once

// The raid is a seasonal contest with rank tiers, robot opponents and resources to win.

#include "config/records/MetaBase.h"

namespace game {

// A resource that every raid starts with.
struct RaidDefaultRes_QRVMeta : MetaBase<RaidDefaultRes_QRVMeta> {
    int defaultRes, sn;
};
DESCRIBE_RECORD(RaidDefaultRes_QRVMeta, (defaultRes, sn), ())

// A rank tier, from `min` trophies on.
struct RaidRank_QRVMeta : MetaBase<RaidRank_QRVMeta> {
    std::string name, nameColor, nameColor1, nameColor2, icon, bg, boxImage;
    int min, rewardId, battlefield, boxEffect, sn;
};
DESCRIBE_RECORD(RaidRank_QRVMeta,
                (name, nameColor, nameColor1, nameColor2, icon, bg, boxImage, min, rewardId, battlefield, boxEffect,
                 sn),
                ())

// What it costs to draw another opponent.
struct RaidRerollCost_QRVMeta : MetaBase<RaidRerollCost_QRVMeta> {
    int rerollCost, sn;
};
DESCRIBE_RECORD(RaidRerollCost_QRVMeta, (rerollCost, sn), ())

// A ratio of raided resources.
struct RaidResRatio_QRVMeta : MetaBase<RaidResRatio_QRVMeta> {
    float proportion, ratio;
    int sn;
};
DESCRIBE_RECORD(RaidResRatio_QRVMeta, (proportion, ratio, sn), ())

// A reward of resources, and its cool-down.
struct RaidResource_QRVMeta : MetaBase<RaidResource_QRVMeta> {
    std::optional<std::vector<std::optional<std::vector<int>>>> resource;
    int cd, sn;
};
DESCRIBE_RECORD(RaidResource_QRVMeta, (resource, cd, sn), ())

// A robot opponent. Its three lists of heroes go by position.
struct RaidRobot_QRVMeta : MetaBase<RaidRobot_QRVMeta> {
    std::string name;
    int image, back, jewelry, level, cup, food, wood, fightOrder, sn;
    std::vector<int> heroGroup, heroLevel, heroStrengthen;
};
DESCRIBE_RECORD(RaidRobot_QRVMeta,
                (name, image, back, jewelry, level, cup, food, wood, fightOrder, sn, heroGroup, heroLevel,
                 heroStrengthen),
                ())

// The reward of a range of ranks at a season's end.
struct RaidSeasonRank_QRVMeta : MetaBase<RaidSeasonRank_QRVMeta> {
    int rewardGroup, rankMax, rankMin, dropId, sn;

    static OptionalList<const RaidSeasonRank_QRVMeta*> GetListByGroupID(int groupID) {
        return groupDic().Group(groupID);
    }
    static const Grouped<int, const RaidSeasonRank_QRVMeta*>& groupDic() { return Indexes().byGroup; }

    struct Index {
        Grouped<int, const RaidSeasonRank_QRVMeta*> byGroup;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(RaidSeasonRank_QRVMeta, (rewardGroup, rankMax, rankMin, dropId, sn), (GetListByGroupID, groupDic))

// A season.
struct RaidSeason_QRVMeta : MetaBase<RaidSeason_QRVMeta> {
    std::string bgName;
    int timeActivity, rankId, rankNum, rewardIcon, rankOpen, sn;
};
DESCRIBE_RECORD(RaidSeason_QRVMeta, (bgName, timeActivity, rankId, rankNum, rewardIcon, rankOpen, sn), ())

// The look of a battle scene.
struct BattleMap_QRVMeta : MetaBase<BattleMap_QRVMeta> {
    std::string missionBg, groundMap, skyMap, skyColor, squareColor;
    int sn;
};
DESCRIBE_RECORD(BattleMap_QRVMeta, (missionBg, groundMap, skyMap, skyColor, squareColor, sn), ())

enum class BattleQueueType { Building = 1, Tech };
BOOST_DESCRIBE_ENUM(BattleQueueType, Building, Tech)

// A battle queue, and the building or technology that unlocks it.
struct BattleQueue_QRVMeta : MetaBase<BattleQueue_QRVMeta> {
    std::vector<int> condition;
    int sn;

    BattleQueueType battleQueueType;
    std::string battleQueueParam;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(BattleQueue_QRVMeta, (condition, sn), (battleQueueType, battleQueueParam))

// An older form of the battle queue. No table feeds it so far.
struct BattleQueueMeta : MetaBase<BattleQueueMeta> {
    int type, order;
    std::string buildingGroupId, unlockTechId, unlockScienceId, name, condition;
    std::vector<std::string> unlockScienceIdList;  // never without an item

    // No load fills these three.
    BattleQueueType battleQueueType;
    std::string battleQueueParam;
    static inline ILDictionary<BattleQueueType, std::string> battleQueueDict;

    // The id of the last queue that the building group unlocks; empty when there is none.
    static std::string GetTruckIdFromBuildGroup(std::string_view buildingGroup) {
        return Indexes().idOfBuilding[buildingGroup];
    }

    struct Index {
        LastWins<std::string, std::string> idOfBuilding;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(BattleQueueMeta, (type, order, buildingGroupId, unlockTechId, unlockScienceId, name, condition),
                (unlockScienceIdList, battleQueueType, battleQueueParam, battleQueueDict, GetTruckIdFromBuildGroup))

}  // namespace game
