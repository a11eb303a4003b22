#pragma once

#include "city/model/BuildingStatistics.h"
#include "collections/Singleton.h"

namespace game {

struct StatisticUpdateOp {
    static constexpr int ADD = 1, REMOVE = 2, UPDATE_LEVEL = 3, AREA_UNLOCKED = 4;

    // The limits of the groups that the land's level unlocks; and of those that any level up to it does.
    static constexpr int UPDATE_OTHER_BUILDING_LIMIT = 5, INIT_OTHER_BUILDING_LIMIT = 6;
};
BOOST_DESCRIBE_STRUCT(StatisticUpdateOp, (),
                      (ADD, REMOVE, UPDATE_LEVEL, AREA_UNLOCKED, UPDATE_OTHER_BUILDING_LIMIT,
                       INIT_OTHER_BUILDING_LIMIT))

// Scripts send these.
struct StatisticUpdateNotifications {
    static constexpr std::string_view ON_CATEGORY_UNLOCK_UPDATE = "OnCategoryUnlockUpate";
    static constexpr std::string_view ON_CATEGORY_RED_POINT_UPDATE = "OnCategoryRedPointUpate";
};
BOOST_DESCRIBE_STRUCT(StatisticUpdateNotifications, (), (ON_CATEGORY_UNLOCK_UPDATE, ON_CATEGORY_RED_POINT_UPDATE))

using LandCondition = std::function<bool(MapLandVO* land, std::string groupId)>;

// Counts, levels and limits of the player's buildings, by group and by category. Scripts report every change of a land.
// Roads and the empty group are never counted; they, and a group that was never mentioned, give 0, false or null
// unless something else is said. Main thread only.
class BuildingStatisticsInfo : public Object, public Singleton<BuildingStatisticsInfo> {
public:
    using Group = std::string_view;
    using Groups = std::vector<std::string>;
    using Lands = std::vector<Ref<MapLandVO>>;

    static BuildingStatisticsInfo& instance() { return Instance(); }

    // With a StatisticUpdateOp. Other players' lands are ignored.
    void RefreshBuildingStatistics(MapLandVO* land, int op);
    void Reset();

    // ---- Levels

    int GetBuildingMaxLevel(Group group) const;  // of roads: the smallest int
    int GetBuildingMinLevel(Group group) const;  // -1; of a group that has lost its lands: the largest int
    MapLandVO* GetMaxLevelBuilding(Group group) const;
    MapLandVO* GetMinLevelBuilding(Group group) const;
    int64_t GetBuildingMaxLevelLandId(Group group, bool includeFakeBuilding = false) const;  // or -1
    int64_t GetBuildingMinLevelLandId(Group group) const;

    // ---- Lands, the newest of a group first. A fake building is one that waits to be rebuilt.

    int GetBuildingCount(Group group) const;
    int GetBuildingCount(Group group, const LandCondition& condition) const;
    MapLandVO* GetFirstBuildingLand(Group group) const;
    Ref<MapLandVO> GetBuildingByGroupIdWithCondition(Group group, const LandCondition& condition) const;
    Ref<MapLandVO> GetBuildingByGroupIdWithCondition(const Groups& groups, const LandCondition& condition) const;
    Lands GetBuildingsByGroupId(Group group, bool includeFakeBuilding) const;
    Lands GetBuildingsByGroupId(const Groups& groups, bool includeFakeBuilding) const;
    std::vector<int64_t> GetBuildingLandIds(Group group, bool includeFakeBuilding) const;
    std::vector<int64_t> GetBuildingLandIds(const Groups& groups, bool includeFakeBuilding) const;
    Groups GetBuildingGroupList() const { return _groupStatusMap.KeyList(); }

    // ---- How many may be built. These take any group.

    int GetBuildingBuildLimit(Group group) const;
    int GetBuildingMaxBuildLimit(Group group) const;
    int GetCurrentBuildLimitFromMeta(Group group) const;
    void UpdateOtherBuildingBuildLimit(Group group, int count = 0);  // has the limit recounted
    void AddBuildingTotalLimit(Group group, int count);
    void SetBuildingGroupExtraLimit(Group group, int count) { Mention(group).curBuildLimitExtra = count; }
    void SetBuildingGroupHasGift(Group group, bool hasGift) { Mention(group).hasGift = hasGift; }
    bool GetBuildingGroupHasGift(Group group) const;

    // ---- The build menu

    bool IsBuildingGroupUnlocked(Group group) const;  // whether another may be built
    int GetCategoryUnlockBuildCount(uint8_t category) const;
    int GetCategoryRedPointCount(uint8_t category) const;
    int GetTotalCategoryRedPoint() const;
    void SetBuildingCategoryPropertyDirty(Group group, int propertyId);
    BuildingCategoryStatistics* TryAddingCategoryStat(uint8_t category);  // null for 0

    bool useOldStatisticLogic = false;  // nothing reads it

private:
    friend Singleton;

    BuildingStatisticsInfo() = default;

    BuildingGroupStatistics& Mention(Group group);
    const BuildingGroupStatistics* Counted(Group group) const;
    Lands LandsOf(Group group) const;

    ILDictionary<uint8_t, Ref<BuildingCategoryStatistics>> _categoryStatusMap{20};
    ILDictionary<std::string, Ref<BuildingGroupStatistics>> _groupStatusMap{50};

    // clang-format off
    BOOST_DESCRIBE_CLASS(BuildingStatisticsInfo, (),
                         (instance, RefreshBuildingStatistics, Reset, GetBuildingMaxLevel, GetBuildingMinLevel,
                          GetMaxLevelBuilding, GetMinLevelBuilding, GetBuildingMaxLevelLandId,
                          GetBuildingMinLevelLandId, (int (Group) const) GetBuildingCount,
                          (int (Group, const LandCondition&) const) GetBuildingCount, GetFirstBuildingLand,
                          (Ref<MapLandVO> (Group, const LandCondition&) const) GetBuildingByGroupIdWithCondition,
                          (Ref<MapLandVO> (const Groups&, const LandCondition&) const) GetBuildingByGroupIdWithCondition,
                          (Lands (Group, bool) const) GetBuildingsByGroupId,
                          (Lands (const Groups&, bool) const) GetBuildingsByGroupId,
                          (std::vector<int64_t> (Group, bool) const) GetBuildingLandIds,
                          (std::vector<int64_t> (const Groups&, bool) const) GetBuildingLandIds,
                          GetBuildingGroupList, GetBuildingBuildLimit, GetBuildingMaxBuildLimit,
                          GetCurrentBuildLimitFromMeta, UpdateOtherBuildingBuildLimit, AddBuildingTotalLimit,
                          SetBuildingGroupExtraLimit, SetBuildingGroupHasGift, GetBuildingGroupHasGift,
                          IsBuildingGroupUnlocked, GetCategoryUnlockBuildCount, GetCategoryRedPointCount,
                          GetTotalCategoryRedPoint, SetBuildingCategoryPropertyDirty, TryAddingCategoryStat,
                          useOldStatisticLogic),
                         (), ())
    // clang-format on
};

}  // namespace game
