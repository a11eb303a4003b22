#include "city/model/BuildingStatisticsInfo.h"

#include "city/grid/CityConst.h"

namespace game {
namespace {

bool IsCountable(std::string_view group) {
    return !group.empty() && group != CityConst::BuildingGroup::Road;
}

int64_t BuildingIdOf(const MapLandVO* land) {
    return land ? land->buildingId : -1;
}

}  // namespace

void BuildingStatisticsInfo::RefreshBuildingStatistics(MapLandVO* land, int op) {
    if (!land || !land->isSelf || !IsCountable(land->groupId)) return;
    BuildingGroupStatistics& group = Mention(land->groupId);
    TryAddingCategoryStat(BuildingTypeMeta::GetBuildingTypeByGroupId(group.groupId));
    const auto recountLimits = [&](std::span<const NewBuilding> unlocked) {
        for (const NewBuilding& other : unlocked) UpdateOtherBuildingBuildLimit(other.newBuildingGroup);
    };

    switch (op) {
        case StatisticUpdateOp::ADD:
            group.Add(*land);
            return SetBuildingCategoryPropertyDirty(group.groupId, StatisticPropId::CATE_UNLOCKED_AND_RED_POINT_COUNT);
        case StatisticUpdateOp::REMOVE:
            group.Remove(*land);
            return SetBuildingCategoryPropertyDirty(group.groupId, StatisticPropId::CATE_UNLOCKED_AND_RED_POINT_COUNT);
        case StatisticUpdateOp::UPDATE_LEVEL: return group.Raise(*land);
        case StatisticUpdateOp::AREA_UNLOCKED: return group.CountUnlocked(land->unlocked ? 1 : -1);
        case StatisticUpdateOp::UPDATE_OTHER_BUILDING_LIMIT:
            if (const auto unlocked = BuildingMeta::GetUnlockBuildings(group.groupId, land->level)) {
                recountLimits(*unlocked);
            }
            return;
        case StatisticUpdateOp::INIT_OTHER_BUILDING_LIMIT:
            return recountLimits(BuildingMeta::GetHistoryUnlockBuildings(group.groupId, land->level));
    }
}

void BuildingStatisticsInfo::Reset() {
    for (const auto& group : _groupStatusMap.ToList()) group->Dispose();
    for (const auto& category : _categoryStatusMap.ToList()) category->Dispose();
}

int BuildingStatisticsInfo::GetBuildingMaxLevel(Group group) const {
    constexpr int none = std::numeric_limits<int>::min();
    if (group == CityConst::BuildingGroup::Road) return none;
    const auto* counted = Counted(group);
    return counted && counted->maxLevel() != none ? counted->maxLevel() : 0;
}

int BuildingStatisticsInfo::GetBuildingMinLevel(Group group) const {
    const auto* counted = Counted(group);
    return counted ? counted->minLevel() : -1;
}

MapLandVO* BuildingStatisticsInfo::GetMaxLevelBuilding(Group group) const {
    const auto* counted = Counted(group);
    return counted ? counted->maxLevelLand() : nullptr;
}

MapLandVO* BuildingStatisticsInfo::GetMinLevelBuilding(Group group) const {
    const auto* counted = Counted(group);
    return counted ? counted->minLevelLand() : nullptr;
}

int64_t BuildingStatisticsInfo::GetBuildingMaxLevelLandId(Group group, bool /*includeFakeBuilding*/) const {
    return BuildingIdOf(GetMaxLevelBuilding(group));
}

int64_t BuildingStatisticsInfo::GetBuildingMinLevelLandId(Group group) const {
    return BuildingIdOf(GetMinLevelBuilding(group));
}

int BuildingStatisticsInfo::GetBuildingCount(Group group) const {
    const auto* counted = Counted(group);
    return counted ? counted->count() : 0;
}

int BuildingStatisticsInfo::GetBuildingCount(Group group, const LandCondition& condition) const {
    if (!condition) return 0;
    const std::string id(group);
    return std::ranges::count_if(LandsOf(id), [&](const Ref<MapLandVO>& land) { return condition(land.Get(), id); });
}

MapLandVO* BuildingStatisticsInfo::GetFirstBuildingLand(Group group) const {
    const auto* counted = Counted(group);
    return counted ? counted->firstLand() : nullptr;
}

Ref<MapLandVO> BuildingStatisticsInfo::GetBuildingByGroupIdWithCondition(Group group,
                                                                         const LandCondition& condition) const {
    return GetBuildingByGroupIdWithCondition(Groups{std::string(group)}, condition);
}

Ref<MapLandVO> BuildingStatisticsInfo::GetBuildingByGroupIdWithCondition(const Groups& groups,
                                                                         const LandCondition& condition) const {
    if (!condition) return nullptr;
    for (const std::string& group : groups) {
        for (const Ref<MapLandVO>& land : LandsOf(group)) {
            if (condition(land.Get(), group)) return land;
        }
    }
    return nullptr;
}

BuildingStatisticsInfo::Lands BuildingStatisticsInfo::GetBuildingsByGroupId(Group group,
                                                                            bool includeFakeBuilding) const {
    Lands lands = LandsOf(group);
    if (!includeFakeBuilding) std::erase_if(lands, [](const Ref<MapLandVO>& land) { return land->isRebuildBuilding; });
    return lands;
}

BuildingStatisticsInfo::Lands BuildingStatisticsInfo::GetBuildingsByGroupId(const Groups& groups,
                                                                            bool includeFakeBuilding) const {
    Lands lands;
    for (const std::string& group : groups) {
        std::ranges::move(GetBuildingsByGroupId(group, includeFakeBuilding), std::back_inserter(lands));
    }
    return lands;
}

std::vector<int64_t> BuildingStatisticsInfo::GetBuildingLandIds(Group group, bool includeFakeBuilding) const {
    return GetBuildingLandIds(Groups{std::string(group)}, includeFakeBuilding);
}

std::vector<int64_t> BuildingStatisticsInfo::GetBuildingLandIds(const Groups& groups, bool includeFakeBuilding) const {
    std::vector<int64_t> ids;
    for (const auto& land : GetBuildingsByGroupId(groups, includeFakeBuilding)) ids.push_back(land->buildingId);
    return ids;
}

int BuildingStatisticsInfo::GetBuildingBuildLimit(Group group) const {
    const auto& known = _groupStatusMap[group];
    return known && !group.empty() ? known->curBuildLimit() : 0;
}

int BuildingStatisticsInfo::GetBuildingMaxBuildLimit(Group group) const {
    const auto& known = _groupStatusMap[group];
    return known && !group.empty() ? known->curTotalBuildLimit() : 0;
}

int BuildingStatisticsInfo::GetCurrentBuildLimitFromMeta(Group group) const {
    const UnlockCondition* unlocking = group.empty() ? nullptr : BuildingMeta::GetBuildLimitByGroupId(group);
    if (!unlocking) return 0;
    const int reached = GetBuildingMaxLevel(unlocking->needBuildingGroup);
    int limit = 0;
    for (const auto& [level, count] : unlocking->levelCountMap) {
        if (level <= reached) limit = WrappedSum(limit, count);
    }
    return limit;
}

void BuildingStatisticsInfo::UpdateOtherBuildingBuildLimit(Group group, int /*count*/) {
    Mention(group).SetPropertyDirty(StatisticPropId::CURRENT_BUILD_LIMIT, true);
    SetBuildingCategoryPropertyDirty(group, StatisticPropId::CATE_UNLOCKED_AND_RED_POINT_COUNT);
}

void BuildingStatisticsInfo::AddBuildingTotalLimit(Group group, int count) {
    AbstractStatisticProperty& total = *Mention(group).GetProperty(StatisticPropId::TOTAL_BUILD_LIMIT);
    total.set_intValue(WrappedSum(total.intValue(), count));
}

bool BuildingStatisticsInfo::GetBuildingGroupHasGift(Group group) const {
    const auto& known = _groupStatusMap[group];
    return known && known->hasGift;
}

bool BuildingStatisticsInfo::IsBuildingGroupUnlocked(Group group) const {
    const auto* counted = Counted(group);
    return counted && counted->unlocked();
}

int BuildingStatisticsInfo::GetCategoryUnlockBuildCount(uint8_t category) const {
    const auto& known = _categoryStatusMap[category];
    return known ? known->Counts().intValue() : 0;
}

int BuildingStatisticsInfo::GetCategoryRedPointCount(uint8_t category) const {
    const auto& known = _categoryStatusMap[category];
    return known ? known->Counts().intValue2() : 0;
}

int BuildingStatisticsInfo::GetTotalCategoryRedPoint() const {
    int total = 0;
    for (const auto& [type, category] : _categoryStatusMap) {
        if (!category->IsOpen()) continue;
        AbstractStatisticProperty& counts = category->Counts();
        total = WrappedSum(total, counts.intValue3() > 0 ? counts.intValue2() : counts.intValue3());
    }
    return total;
}

void BuildingStatisticsInfo::SetBuildingCategoryPropertyDirty(Group group, int propertyId) {
    if (auto* category = TryAddingCategoryStat(BuildingTypeMeta::GetBuildingTypeByGroupId(group))) {
        category->SetPropertyDirty(propertyId, true);
    }
}

BuildingCategoryStatistics* BuildingStatisticsInfo::TryAddingCategoryStat(uint8_t category) {
    if (category == 0) return nullptr;
    auto& known = _categoryStatusMap.GetOrAdd(category);
    if (!known) known = MakeRef<BuildingCategoryStatistics>(category);
    return known.Get();
}

BuildingGroupStatistics& BuildingStatisticsInfo::Mention(Group group) {
    auto& known = _groupStatusMap.GetOrAdd(group);
    if (!known) known = MakeRef<BuildingGroupStatistics>(std::string(group));
    return *known;
}

const BuildingGroupStatistics* BuildingStatisticsInfo::Counted(Group group) const {
    return IsCountable(group) ? _groupStatusMap[group].Get() : nullptr;
}

BuildingStatisticsInfo::Lands BuildingStatisticsInfo::LandsOf(Group group) const {
    const auto* counted = Counted(group);
    return counted ? counted->Lands().Copy() : Lands();
}

}  // namespace game
