#pragma once

#include "city/model/MapLandVO.h"
#include "foundation/IDisposable.h"

#include <set>

namespace game {

struct StatisticPropId {
    // Of a group
    static constexpr int MAX_LEVEL = 1, MIN_LEVEL = 2, OWN_COUNT = 3, IN_UNLOCKED_AREA_COUNT = 4,
                         CURRENT_BUILD_LIMIT = 5, TOTAL_BUILD_LIMIT = 6;
    static constexpr int GROUP_PROPS_SEPARATE = 20;

    // Of a category
    static constexpr int CATE_UNLOCKED_AND_RED_POINT_COUNT = 21, CATE_PREBUILDLING_COMPLETED = 23;
};
BOOST_DESCRIBE_STRUCT(StatisticPropId, (),
                      (MAX_LEVEL, MIN_LEVEL, OWN_COUNT, IN_UNLOCKED_AREA_COUNT, CURRENT_BUILD_LIMIT, TOTAL_BUILD_LIMIT,
                       GROUP_PROPS_SEPARATE, CATE_UNLOCKED_AND_RED_POINT_COUNT, CATE_PREBUILDLING_COMPLETED))

struct BuildingStatisticConst {
    static inline std::set<std::string> localGift;  // groups; scripts fill it

private:
    BOOST_DESCRIBE_CLASS(BuildingStatisticConst, (), (localGift), (), ())
};

class StatisticsBase;

// A figure that is recounted by its owner when it is read after a change. Writing leaves the mark as it is.
class AbstractStatisticProperty : public Object {
public:
    struct Figures {
        int intValue = 0, intValue2 = 0, intValue3 = 0;
        bool boolValue = false;
        Ref<MapLandVO> refBuilding;
        bool isPropDirty = false;
    };

    AbstractStatisticProperty(int propertyId, StatisticsBase& owner, Figures afterReset);

    int intValue() { return Fresh().intValue; }
    int intValue2() { return Fresh().intValue2; }
    int intValue3() { return Fresh().intValue3; }
    bool boolValue() { return Fresh().boolValue; }
    MapLandVO* refBuilding() { return Fresh().refBuilding.Get(); }
    void set_intValue(int value) { _figures.intValue = value; }
    void set_intValue2(int value) { _figures.intValue2 = value; }
    void set_intValue3(int value) { _figures.intValue3 = value; }
    void set_boolValue(bool value) { _figures.boolValue = value; }
    void set_refBuilding(MapLandVO* land) { _figures.refBuilding = land; }

    bool isPropDirty() const { return _figures.isPropDirty; }
    void set_isPropDirty(bool dirty) { _figures.isPropDirty = dirty; }

    void RefreshValue();
    void Reset();  // all but the third number

    const int id;

private:
    const Figures& Fresh();

    const Weak<StatisticsBase> _status;
    const Figures _afterReset;
    Figures _figures;

    BOOST_DESCRIBE_CLASS(AbstractStatisticProperty, (),
                         (intValue, intValue2, intValue3, boolValue, refBuilding, set_intValue, set_intValue2,
                          set_intValue3, set_boolValue, set_refBuilding, isPropDirty, set_isPropDirty, RefreshValue,
                          Reset, id),
                         (), ())
};

// What owns properties, and knows how each is recounted.
class StatisticsBase : public IDisposable {
public:
    // Null, and nothing, for an id that it lacks.
    AbstractStatisticProperty* GetProperty(int id) const { return _properties[id].Get(); }
    void SetPropertyDirty(int id, bool dirty);

    void Dispose() override;  // resets them all; it can be used on

protected:
    friend AbstractStatisticProperty;

    AbstractStatisticProperty& AddProperty(int id, AbstractStatisticProperty::Figures afterReset = {});
    virtual void Recount(int id, AbstractStatisticProperty::Figures& figures) const = 0;

private:
    ILDictionary<int, Ref<AbstractStatisticProperty>> _properties;

    BOOST_DESCRIBE_CLASS(StatisticsBase, (IDisposable), (GetProperty, SetPropertyDirty), (), ())
};

// The player's buildings of one group.
class BuildingGroupStatistics final : public StatisticsBase {
public:
    explicit BuildingGroupStatistics(std::string group) : groupId(std::move(group)) {}

    // Adding and raising take any land for the highest or lowest; a recount passes over those with a rebuildId.
    void Add(MapLandVO& land);
    void Remove(MapLandVO& land);
    void Raise(MapLandVO& land);
    void CountUnlocked(int change);

    // Without lands the smallest and the largest int.
    int maxLevel() const { return _highest.intValue(); }
    int minLevel() const { return _lowest.intValue(); }
    MapLandVO* maxLevelLand() const { return _highest.refBuilding(); }
    MapLandVO* minLevelLand() const { return _lowest.refBuilding(); }
    bool needRefreshMaxLevel() const { return _highest.isPropDirty(); }
    bool needRefreshMinLevel() const { return _lowest.isPropDirty(); }
    int count() const { return _count.intValue(); }
    int inUnlockedAreaCount() const { return _unlockedCount.intValue(); }

    // The tables' share of these is 0 until their property is marked.
    int curBuildLimit() const;
    int curTotalBuildLimit() const;
    bool unlocked() const { return count() < curBuildLimit(); }  // another may be built

    MapLandVO* firstLand() const { return _lands.First(); }
    const LandList& Lands() const { return _lands; }
    const BuildingMeta::GroupMeta* groupMeta() const { return BuildingMeta::GroupMeta::GetMeta(groupId); }

    void Dispose() override;

    const std::string groupId;
    int curBuildLimitExtra = 0;
    bool hasGift = false;

private:
    using Limits = std::numeric_limits<int>;

    void Recount(int id, AbstractStatisticProperty::Figures& figures) const override;

    LandList _lands;
    AbstractStatisticProperty& _highest = AddProperty(StatisticPropId::MAX_LEVEL, {.intValue = Limits::min()});
    AbstractStatisticProperty& _lowest = AddProperty(StatisticPropId::MIN_LEVEL, {.intValue = Limits::max()});
    AbstractStatisticProperty& _count = AddProperty(StatisticPropId::OWN_COUNT);
    AbstractStatisticProperty& _limit = AddProperty(StatisticPropId::CURRENT_BUILD_LIMIT);
    AbstractStatisticProperty& _totalLimit = AddProperty(StatisticPropId::TOTAL_BUILD_LIMIT);
    AbstractStatisticProperty& _unlockedCount = AddProperty(StatisticPropId::IN_UNLOCKED_AREA_COUNT);

    BOOST_DESCRIBE_CLASS(BuildingGroupStatistics, (StatisticsBase),
                         (maxLevel, minLevel, maxLevelLand, minLevelLand, needRefreshMaxLevel, needRefreshMinLevel,
                          count, inUnlockedAreaCount, curBuildLimit, curTotalBuildLimit, unlocked, firstLand, groupMeta,
                          groupId, curBuildLimitExtra, hasGift),
                         (), ())
};

// The groups of one page of the build menu: how many are owned or may be built (the first number of its counting
// property), and how many may be built (the other two).
class BuildingCategoryStatistics final : public StatisticsBase {
public:
    explicit BuildingCategoryStatistics(uint8_t category);

    bool IsOpen() const { return buildingType >= 1 && buildingType <= 3; }  // the others count nothing
    AbstractStatisticProperty& Counts() const {
        return *GetProperty(StatisticPropId::CATE_UNLOCKED_AND_RED_POINT_COUNT);
    }

    // No category waits for a building.
    bool hasNeedBuildingBuilt() const { return true; }
    bool RegainNeedBuildingCondition() const { return true; }
    void CheckHasNeedBuildingBuilt(std::string_view /*groupId*/, int /*count*/) {}

    static bool IsGiftBuilding(const std::string& groupId);

    const uint8_t buildingType;

private:
    void Recount(int id, AbstractStatisticProperty::Figures& figures) const override;

    BOOST_DESCRIBE_CLASS(BuildingCategoryStatistics, (StatisticsBase),
                         (hasNeedBuildingBuilt, RegainNeedBuildingCondition, CheckHasNeedBuildingBuilt, IsGiftBuilding,
                          buildingType),
                         (), ())
};

// The kinds of resources that somebody needs.
class NpcNeedResData : public Object {
public:
    void AddType(int type) { resList.push_back(type); }

    std::vector<int> resList;

    BOOST_DESCRIBE_CLASS(NpcNeedResData, (), (AddType, resList), (), ())
};

}  // namespace game
