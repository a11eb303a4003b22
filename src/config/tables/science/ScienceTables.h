#pragma once

// The research trees of the city and of alliances.

#include "config/constants/GameCurrencyEnum.h"
#include "config/records/MetaBase.h"
#include "config/tables/property/PropertyUtils.h"

#include <array>

namespace game {

// The rows of a tree's technologies by group and level; of two equal ones the first counts.
template <class Tech>
class TechLevels {
public:
    void Add(const Tech& tech) {
        const std::string group = fmt::to_string(tech.group);
        const int* highest = _maxLevels.Find(group);
        if (!highest || tech.level > *highest) _maxLevels.Set(group, tech.level);
        _rows.Add(Key(group, tech.level), &tech);
    }

    int MaxLevel(std::string_view group) const { return _maxLevels[group]; }
    const Tech* Find(std::string_view group, int level) const { return _rows[Key(group, level)]; }

private:
    static std::string Key(std::string_view group, int level) { return fmt::format("{}_{}", group, level); }

    ILDictionary<std::string, int> _maxLevels;
    FirstWins<std::string, const Tech*> _rows;
};

// A science of the city at one level.
struct ScienceMeta : MetaBase<ScienceMeta> {
    struct GroupID {
        static constexpr int ROAD_BUILD = 3502;
    };
    struct NeedResource {
        int type = 0, count = 0;
    };

    std::string name, type, icon, importantLogo, needItem, functionFeature;
    int level, group, upgrade, power, sienceTreeCondition;

    std::vector<NeedResource> listNeedResource;

    // Parsed on first use, which throws for a malformed cell.
    const std::string& desc() const;  // with the first bonus filled in
    const std::vector<PropertyVO>& propertyVOs() const;
    const ILDictionary<int, int64_t>& needResourcesMap() const;
    const ILDictionary<std::string, int>& needItemMap() const;
    std::vector<std::string> needItemMapKeyList() const { return needItemMap().KeyList(); }

    // Group to level; null for an empty cell. Equal texts share one map.
    std::shared_ptr<const ILDictionary<int, int>> sienceCondition() const;
    std::shared_ptr<const ILDictionary<std::string, int>> buildingCondition() const;

    static int GetMaxLevelByGroupId(std::string_view groupId) { return Indexes().levels.MaxLevel(groupId); }
    static const ScienceMeta* GetMetaByGroupAndLevel(std::string_view groupId, int level) {
        return Indexes().levels.Find(groupId, level);
    }
    static int getTotalLevelByType(std::string_view type) { return Indexes().countByType[type]; }
    static std::optional<std::string> GetNameByID(std::string_view id);
    static std::optional<std::string> GetTypeByGroupId(std::string_view groupId);

    struct Index {
        TechLevels<ScienceMeta> levels;
        ILDictionary<std::string, int> countByType;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    std::string _descKey, _propertyText, _sienceConditionText, _buildingConditionText;
    std::vector<std::string> _resourceTexts;

    Lazy<std::string> _desc;
    Lazy<std::vector<PropertyVO>> _propertyVOs;
    Lazy<ILDictionary<int, int64_t>> _needResources;
    Lazy<ILDictionary<std::string, int>> _needItems;
};
BOOST_DESCRIBE_STRUCT(ScienceMeta::GroupID, (), (ROAD_BUILD))
BOOST_DESCRIBE_STRUCT(ScienceMeta::NeedResource, (), (type, count))
DESCRIBE_RECORD(ScienceMeta,
                (name, type, icon, importantLogo, needItem, functionFeature, level, group, upgrade, power,
                 sienceTreeCondition),
                (listNeedResource, desc, propertyVOs, needResourcesMap, needItemMap, needItemMapKeyList,
                 sienceCondition, buildingCondition, GetMaxLevelByGroupId, GetMetaByGroupAndLevel, getTotalLevelByType,
                 GetNameByID, GetTypeByGroupId))

// A page of the city's tree.
struct ScienceConfigMeta : MetaBase<ScienceConfigMeta> {
    std::string name, unlock, show, typeicon;
    int icon, popup, iconType, mainType;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ScienceConfigMeta, (name, unlock, show, typeicon, icon, popup, iconType), (mainType))

// A line of a tree's grid, with up to three technologies.
template <class T>
struct TreeLayout : MetaBase<T> {
    std::string type;
    int rows;

    std::array<std::string, 3> col;
    LastWins<std::string, int> dicColInfo;  // a cell's text to its column

    // The lines of one tree, from the top.
    static std::vector<const T*> getMetasByGroupId(std::string_view treeType) {
        auto lines = T::Where([&](const T* line) { return line->type == treeType; });
        std::ranges::stable_sort(lines, {}, &T::rows);
        return lines;
    }

    void UpdatePropertyFrom(const MetaRow& row) override {
        col = {row.ReadString("col1"), row.ReadString("col2"), row.ReadString("col3")};
        for (int column = 0; column < std::ssize(col); ++column) {
            if (!col[column].empty()) dicColInfo.Add(col[column], column);
        }
    }
};

struct ScienceLayoutMeta : TreeLayout<ScienceLayoutMeta> {};
DESCRIBE_RECORD(ScienceLayoutMeta, (type, rows), (col, dicColInfo, getMetasByGroupId))

struct AllyTechLayoutMeta : TreeLayout<AllyTechLayoutMeta> {};
DESCRIBE_RECORD(AllyTechLayoutMeta, (type, rows), (col, dicColInfo, getMetasByGroupId))

// What joins two sciences in the city's tree.
struct ScienceLine_QRVMeta : MetaBase<ScienceLine_QRVMeta> {
    int isTest, type, front, behind, sn;
};
DESCRIBE_RECORD(ScienceLine_QRVMeta, (isTest, type, front, behind, sn), ())

// A technology of alliances at one level. Its name and description are language keys.
struct AllianceTechMeta : MetaBase<AllianceTechMeta> {
    std::string name, desc, donateGroupId, icon;
    int page, group, levelLimit, level, point, upgrade, unlockLevel;

    // Parsed on first use. Group to level; none for an empty cell.
    const std::optional<ILDictionary<int, int>>& sienceCondition() const;
    const std::vector<PropertyVO>& propertyVOs() const;
    std::optional<PropertyVO> TryGetProperty(std::string_view propId, std::string_view targetId) const;

    void Dispose() const {}  // records are never freed

    static int GetMaxLevelByGroupId(std::string_view groupId) { return std::max(Indexes().MaxLevel(groupId), 0); }
    static const AllianceTechMeta* GetMetaByGroupAndLevel(std::string_view groupId, int level) {
        return Indexes().Find(groupId, level);
    }

    using Index = TechLevels<AllianceTechMeta>;
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    std::string _propertyText, _sienceConditionText;
    Lazy<std::optional<ILDictionary<int, int>>> _sienceCondition;
    Lazy<std::vector<PropertyVO>> _propertyVOs;
};
DESCRIBE_RECORD(AllianceTechMeta,
                (name, desc, donateGroupId, icon, page, group, levelLimit, level, point, upgrade, unlockLevel),
                (sienceCondition, propertyVOs, TryGetProperty, Dispose, GetMaxLevelByGroupId, GetMetaByGroupAndLevel))

// What joins two technologies in the alliances' tree.
struct AllianceTechLineMeta : MetaBase<AllianceTechLineMeta> {
    int type, front, behind;
};
DESCRIBE_RECORD(AllianceTechLineMeta, (type, front, behind), ())

// A step of the price of donations.
struct AllyTechCostMeta : MetaBase<AllyTechCostMeta> {
    int cost;
};
DESCRIBE_RECORD(AllyTechCostMeta, (cost), ())

// A way to donate to a technology, and what donor and alliance get for it.
struct AllyTechDonateMeta : MetaBase<AllyTechDonateMeta> {
    int resource, honour, allianceFunds, starValue, Exp;
    GameCurrencyEnum type;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(AllyTechDonateMeta, (resource, honour, allianceFunds, starValue), (Exp, type))

}  // namespace game
