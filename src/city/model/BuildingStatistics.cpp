#include "city/model/BuildingStatistics.h"

#include "city/grid/CityConst.h"
#include "city/model/BuildingStatisticsInfo.h"
#include "config/tables/settings/Settings.h"

namespace game {
namespace {

void CountOn(AbstractStatisticProperty& counter, int change) {
    counter.set_intValue(std::max(0, WrappedSum(counter.intValue(), change)));
}

// Reading the present extreme recounts it, so it is fresh afterwards.
void OfferExtreme(AbstractStatisticProperty& extreme, MapLandVO& land, const auto& beats) {
    if (!beats(land.level, extreme.intValue())) return;
    extreme.set_intValue(land.level);
    extreme.set_refBuilding(&land);
}

}  // namespace

AbstractStatisticProperty::AbstractStatisticProperty(int propertyId, StatisticsBase& owner, Figures afterReset)
    : id(propertyId), _status(&owner), _afterReset(std::move(afterReset)), _figures(_afterReset) {}

void AbstractStatisticProperty::RefreshValue() {
    if (_status) _status->Recount(id, _figures);
}

void AbstractStatisticProperty::Reset() {
    const int kept = _figures.intValue3;
    _figures = _afterReset;
    _figures.intValue3 = kept;
}

const AbstractStatisticProperty::Figures& AbstractStatisticProperty::Fresh() {
    if (std::exchange(_figures.isPropDirty, false)) RefreshValue();
    return _figures;
}

void StatisticsBase::SetPropertyDirty(int id, bool dirty) {
    if (AbstractStatisticProperty* property = GetProperty(id)) property->set_isPropDirty(dirty);
}

void StatisticsBase::Dispose() {
    for (const auto& [id, property] : _properties) property->Reset();
}

AbstractStatisticProperty& StatisticsBase::AddProperty(int id, AbstractStatisticProperty::Figures afterReset) {
    return *(_properties.GetOrAdd(id) = MakeRef<AbstractStatisticProperty>(id, *this, std::move(afterReset)));
}

void BuildingGroupStatistics::Add(MapLandVO& land) {
    CountOn(_count, 1);
    OfferExtreme(_highest, land, std::greater());
    OfferExtreme(_lowest, land, std::less());
    if (land.unlocked) CountUnlocked(1);
    _lands.PushFront(land);
}

void BuildingGroupStatistics::Remove(MapLandVO& land) {
    CountOn(_count, -1);
    _highest.set_isPropDirty(true);
    _lowest.set_isPropDirty(true);
    if (land.unlocked) CountUnlocked(-1);
    LandList::Remove(land);
}

void BuildingGroupStatistics::Raise(MapLandVO& land) {
    OfferExtreme(_highest, land, std::greater());
    _lowest.set_isPropDirty(true);
}

void BuildingGroupStatistics::CountUnlocked(int change) {
    CountOn(_unlockedCount, change);
}

int BuildingGroupStatistics::curBuildLimit() const {
    return WrappedSum(_limit.intValue(), curBuildLimitExtra);
}

int BuildingGroupStatistics::curTotalBuildLimit() const {
    return WrappedSum(_totalLimit.intValue(), curBuildLimitExtra);
}

void BuildingGroupStatistics::Dispose() {
    curBuildLimitExtra = 0;
    hasGift = false;
    _lands.Clear();
    StatisticsBase::Dispose();
}

void BuildingGroupStatistics::Recount(int id, AbstractStatisticProperty::Figures& figures) const {
    const auto findExtreme = [&](int level, const auto& beats) {
        MapLandVO* found = nullptr;
        for (MapLandVO* land = firstLand(); land; land = land->nextGroupLand()) {
            if (!land->rebuildId.empty() || !beats(land->level, level)) continue;
            level = land->level;
            found = land;
        }
        figures.intValue = level;
        figures.refBuilding = found;
    };
    switch (id) {
        case StatisticPropId::MAX_LEVEL: return findExtreme(Limits::min(), std::greater());
        case StatisticPropId::MIN_LEVEL: return findExtreme(Limits::max(), std::less());
        case StatisticPropId::CURRENT_BUILD_LIMIT:
            figures.intValue = BuildingStatisticsInfo::instance().GetCurrentBuildLimitFromMeta(groupId);
            return;
        case StatisticPropId::TOTAL_BUILD_LIMIT:
            figures.intValue = BuildingMeta::GetMaxBuildLimitFromMeta(groupId);
            return;
    }
}

BuildingCategoryStatistics::BuildingCategoryStatistics(uint8_t category) : buildingType(category) {
    AddProperty(StatisticPropId::CATE_UNLOCKED_AND_RED_POINT_COUNT, {.isPropDirty = true});
    AddProperty(StatisticPropId::CATE_PREBUILDLING_COMPLETED, {.boolValue = true});
}

bool BuildingCategoryStatistics::IsGiftBuilding(const std::string& groupId) {
    return std::ranges::count(BuildingMeta::carPortsVIP, groupId) > 0 &&
           Settings::Current().dicWorkerBuildGroupGiftId.ContainsKey(groupId) &&
           BuildingStatisticConst::localGift.contains(groupId);
}

void BuildingCategoryStatistics::Recount(int id, AbstractStatisticProperty::Figures& figures) const {
    if (id == StatisticPropId::CATE_PREBUILDLING_COMPLETED) {
        figures.boolValue = RegainNeedBuildingCondition();
        return;
    }
    figures.intValue = figures.intValue2 = figures.intValue3 = 0;
    const auto groups = BuildingTypeMeta::GetGroupsByType(buildingType);
    if (!IsOpen() || !groups) return;
    const BuildingStatisticsInfo& statistics = BuildingStatisticsInfo::instance();
    for (const std::string& group : *groups) {
        const bool mayBuild = statistics.IsBuildingGroupUnlocked(group);
        figures.intValue += mayBuild || statistics.GetBuildingCount(group) > 0;
        figures.intValue2 += mayBuild;
    }
    figures.intValue3 = figures.intValue2;
}

}  // namespace game
