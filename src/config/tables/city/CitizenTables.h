#pragma once

// The people of the city: its soldiers, its jobs, and how its citizens spend the day.

#include "config/records/MetaBase.h"

namespace game {

enum class SoldierCategory : int32_t { Invalid = -1, Infantry = 1, Cavalry, Archer, Vehicle };
BOOST_DESCRIBE_ENUM(SoldierCategory, Invalid, Infantry, Cavalry, Archer, Vehicle)

// The categories in the order in which they are sent to gather.
enum class SoliderCaijiSortType : int32_t { Invalid = -1, Vehicle = 1, Infantry, Cavalry, Archer };
BOOST_DESCRIBE_ENUM(SoliderCaijiSortType, Invalid, Vehicle, Infantry, Cavalry, Archer)

// The soldier of one category at one era, which is its level. Look-ups give null where nothing matches.
struct SoldierMeta : MetaBase<SoldierMeta> {
    struct NextSoldier {
        const SoldierMeta* soldier = nullptr;
        int needBuildingLevel = 0;
    };

    std::string name, feature, desc, asset, iconAsset, typeIcon, sciencePromoteId, scienceId;
    int era, type, hp, atk, def, carry, moveSpeed, needTime, healTime, destory, quality, allianceGold, allianceBuilding;
    float power, foodExpend, fuelExpend, scale;
    std::optional<std::vector<std::string>> unlockBuild;          // building group and level
    std::optional<std::vector<std::vector<float>>> needResource;  // resource type and amount
    std::vector<int> fx{0, 0};

    SoldierCategory category;
    SoliderCaijiSortType sortType;
    std::optional<ILDictionary<int, float>> needResourceMap;
    std::string previewAssetPath, needBuildingGroup;

    // No column sets these.
    bool hasIconAsset;
    std::string pldPreviewAssetPath;

    static OptionalList<const SoldierMeta*> GetSoldiersByCategory(int category);
    static std::string GetCategoryName(int category);

    // The first of the soldier's category that has the highest era, or the era before the soldier's.
    static const SoldierMeta* GetMaxLevelData(const SoldierMeta* soldier);
    static const SoldierMeta* GetPreLevelSoldier(const SoldierMeta* soldier);

    // Who is unlocked at exactly that level; and the first in the table who needs a higher one.
    static const SoldierMeta* GetUnlockSoldierByBuildingLevel(std::string_view buildingGroupId, int buildingLevel);
    static NextSoldier GetNextLevelSoldierNeedBuildingLevel(std::string_view buildingGroupId, int buildingLevel);

    // The group's last soldier of each era, in the order in which the eras first appear.
    static std::vector<const SoldierMeta*> GenerateSoldierMetaList(std::string_view buildingGroupId);

    // The map with "type|amount" added, unless it has the type. Another count of numbers is logged.
    ILDictionary<int, int> AddNeedResource(ILDictionary<int, int> map, std::string_view raw) const;

    struct Index {
        Grouped<SoldierCategory, const SoldierMeta*> byCategory;
        ILDictionary<std::string, LastWins<std::string, const SoldierMeta*>> byBuildingAndLevel;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(SoldierMeta,
                (name, feature, desc, asset, iconAsset, typeIcon, sciencePromoteId, scienceId, era, type, hp, atk, def,
                 carry, moveSpeed, needTime, healTime, destory, quality, allianceGold, allianceBuilding, power,
                 foodExpend, fuelExpend, scale, unlockBuild, needResource, fx),
                (category, sortType, needResourceMap, previewAssetPath, needBuildingGroup, hasIconAsset,
                 pldPreviewAssetPath, GetSoldiersByCategory, GetCategoryName, GetMaxLevelData, GetPreLevelSoldier,
                 GetUnlockSoldierByBuildingLevel, GetNextLevelSoldierNeedBuildingLevel, GenerateSoldierMetaList,
                 AddNeedResource))
BOOST_DESCRIBE_STRUCT(SoldierMeta::NextSoldier, (), (soldier, needBuildingLevel))

// A job for which heroes are stationed at a group of buildings. Its id is its work type. Of several jobs of one group,
// look-ups find the first.
struct JobMeta : MetaBase<JobMeta> {
    struct UnlockCondition {
        std::string unlockGroupId;
        int unlockLevel = -1;
    };

    std::string unlockBuildingGroupID, geniusIcon, typeKey, jobIcon, stationPropertyDesc, skillProperty,
        scienceProperty, stationSelectHeroViewPropertyName, heroExtraProperty, heroGeniusExtraProperty,
        stationHeroDialog, stationPropertyUnit, workQueueOverviewTitleIcon, workQueueOverviewJobIcon,
        workQueueOverviewBanner, stationPropertyIcon, workingStateIcon, workingStateDesc, stationUnlockCondition;
    int maxSlot, tabType, order, unlockScienceGroupID, geniusLimit, needStation, appointId;
    int stationShowCondition, stationUnlockCondition2;  // a level in stationUnlockCondition replaces both
    std::optional<std::vector<int>> stationChangeUnlock;

    std::string jobName, heroExtraPropertyID, heroExtraPropertyValue, heroGeniusExtraPropertyID,
        heroGeniusExtraPropertyValue;
    std::vector<std::string> skillPropertyList, sciencePropertyList;
    bool isGeniusLimit;

    static const JobMeta* GetJobByGroupId(std::string_view groupId) { return Indexes().byGroup[groupId]; }
    static bool IsBuildingHasJob(std::string_view groupId) { return GetJobByGroupId(groupId); }

    // The level is -1 where there is none.
    static int GetJobUnlockLevel(std::string_view groupId);
    static UnlockCondition GetBuildingJobUnlockCondition(std::string_view groupId) {
        return Indexes().conditionByGroup[groupId];
    }

    // Between building groups and work types; empty or 0 for none.
    static const std::string& GetGroupIdByWorkType(int type) { return Indexes().groupByType[type]; }
    static int GetWorkTypeByGroupId(std::string_view groupId) { return Indexes().typeByGroup[groupId]; }
    static int GetType(int groupId) { return typeDict()[groupId]; }
    static const FirstWins<int, int>& typeDict() { return Indexes().typeByGroupNumber; }

    static std::span<const std::string> ExploreCampGroupIdList() { return Indexes().exploreCampGroups; }

    struct Index {
        FirstWins<std::string, const JobMeta*> byGroup;
        ILDictionary<std::string, UnlockCondition> conditionByGroup;
        FirstWins<int, std::string> groupByType;
        FirstWins<std::string, int> typeByGroup;
        FirstWins<int, int> typeByGroupNumber;
        std::vector<std::string> exploreCampGroups;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(JobMeta,
                (unlockBuildingGroupID, geniusIcon, typeKey, jobIcon, stationPropertyDesc, skillProperty,
                 scienceProperty, stationSelectHeroViewPropertyName, heroExtraProperty, heroGeniusExtraProperty,
                 stationHeroDialog, stationPropertyUnit, workQueueOverviewTitleIcon, workQueueOverviewJobIcon,
                 workQueueOverviewBanner, stationPropertyIcon, workingStateIcon, workingStateDesc,
                 stationUnlockCondition, maxSlot, tabType, order, unlockScienceGroupID, geniusLimit, needStation,
                 appointId, stationShowCondition, stationUnlockCondition2, stationChangeUnlock),
                (jobName, heroExtraPropertyID, heroExtraPropertyValue, heroGeniusExtraPropertyID,
                 heroGeniusExtraPropertyValue, skillPropertyList, sciencePropertyList, isGeniusLimit, GetJobByGroupId,
                 IsBuildingHasJob, GetJobUnlockLevel, GetBuildingJobUnlockCondition, GetGroupIdByWorkType,
                 GetWorkTypeByGroupId, GetType, typeDict, ExploreCampGroupIdList))
BOOST_DESCRIBE_STRUCT(JobMeta::UnlockCondition, (), (unlockGroupId, unlockLevel))

// An older, shorter form of JobMeta. No table feeds it.
struct Job_QRVMeta : MetaBase<Job_QRVMeta> {
    int id, maxSlot, unlockBuildingGroupID, appointId, sn;
    std::optional<std::vector<int>> stationUnlockCondition;
};
DESCRIBE_RECORD(Job_QRVMeta, (id, maxSlot, unlockBuildingGroupID, appointId, sn, stationUnlockCondition), ())

// The kinds of work that a citizen does one after the other.
struct BehaviorCollectMeta : MetaBase<BehaviorCollectMeta> {
    std::string sequence;

    std::optional<std::vector<int>> workTypeList;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(BehaviorCollectMeta, (sequence), (workTypeList))

// The rank of a citizen's behaviour, and when an idle citizen eats and sleeps.
struct BehaviorPriorityMeta : MetaBase<BehaviorPriorityMeta> {
    int sort, eatTime, sleepTime;

    int idleEatStart, idleEatEnd, idleSleepStart, idleSleepEnd;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(BehaviorPriorityMeta, (sort, eatTime, sleepTime),
                (idleEatStart, idleEatEnd, idleSleepStart, idleSleepEnd))

}  // namespace game
