/*
 * Completes the records of both research trees and answers questions about them. While rows load,
 * cells that are costly to parse or depend on other tables are only kept as text, and the records
 * enter indexes by group and level. The accessors parse that text when first asked and keep the
 * result, which lets bonuses wait until the property table is loaded.
 */
#include "config/tables/science/ScienceTables.h"

#include "config/Language.h"
#include "config/records/BindTables.h"
#include "config/records/MetaCache.h"
#include "config/tables/property/PropertyTables.h"
#include "engine/text/Text.h"

namespace game {

void BindScienceTables(TableRegistry& tables) {
    tables.Add<ScienceMeta, ScienceMeta::GroupID, ScienceMeta::NeedResource, ScienceConfigMeta, ScienceLayoutMeta,
               ScienceLine_QRVMeta>();
    tables.Add<AllianceTechMeta, AllyTechLayoutMeta, AllianceTechLineMeta, AllyTechCostMeta, AllyTechDonateMeta>();
}

const std::string& ScienceMeta::desc() const {
    return _desc.Get([this] {
        // Without a bonus the text is fetched with no argument. Otherwise the first one fills it
        // in, for example as "+5%".
        if (propertyVOs().empty()) return Language::GetContent(_descKey);
        return Language::GetContent(_descKey, propertyVOs().front().valueString());
    });
}

const std::vector<PropertyVO>& ScienceMeta::propertyVOs() const {
    // The whole cell is one item, so a comma in it does not start a second bonus.
    return _propertyVOs.Get([this] { return PropertyUtils::ProcessSingle(_propertyText, PropertySource::Tech); });
}

const ILDictionary<int, int64_t>& ScienceMeta::needResourcesMap() const {
    return _needResources.Get([this] {
        ILDictionary<int, int64_t> amounts;
        for (const std::string& text : _resourceTexts) {
            const auto cost = ParseExactPair<int64_t>(text, '|');
            // A text that is not exactly a pair is skipped. "3|5000000000" gives 5000000000 for
            // resource 3, which is why the amounts have 64 bits.
            if (cost) amounts.Add(static_cast<int>(cost->first), cost->second);
        }
        return amounts;
    });
}

const ILDictionary<std::string, int>& ScienceMeta::needItemMap() const {
    return _needItems.Get([this]() -> ILDictionary<std::string, int> {
        if (needItem.empty()) return {};
        // The cell holds a single pair, so the map has at most one entry.
        return {ParseCell<std::pair<std::string, int>>(needItem)};
    });
}

std::shared_ptr<const ILDictionary<int, int>> ScienceMeta::sienceCondition() const {
    if (_sienceConditionText.empty()) return nullptr;
    // The text itself is the cache key, so it must determine the map completely. Of a repeated
    // group the last level counts.
    return MetaCache::cacheTechConditionMap.Get(_sienceConditionText, [](std::string_view text) {
        return ParsePairs<ILDictionary<int, int>>(text, '|', ':', RepeatedKey::LastWins);
    });
}

std::shared_ptr<const ILDictionary<std::string, int>> ScienceMeta::buildingCondition() const {
    if (_buildingConditionText.empty()) return nullptr;
    return MetaCache::cacheBuildingConditionMap.Get(_buildingConditionText, [](std::string_view text) {
        return ParseCell<ILDictionary<std::string, int>>(text, ",|");
    });
}

std::optional<std::string> ScienceMeta::GetNameByID(std::string_view id) {
    return HasMeta(id) ? std::optional(Get(id)->name) : std::nullopt;
}

std::optional<std::string> ScienceMeta::GetTypeByGroupId(std::string_view groupId) {
    // Shorter ids have no type: "3502" gives "35", but "350" gives none.
    if (engine::Utf16Length(groupId) < 4) return std::nullopt;
    return std::string(engine::Utf16Cut(groupId, 0, 2));
}

void ScienceMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name);
    // This column fills listNeedResource, whereas Resource1 to Resource8 below feed
    // needResourcesMap; neither is derived from the other.
    ForEachPair<int, int>(row.ReadString("Resource"), '|', ':', [&](int resource, int count) {
        listNeedResource.push_back({resource, count});
    });
    _descKey = row.ReadString("desc");
    _propertyText = row.ReadString("property");
    _sienceConditionText = row.ReadString("sienceCondition");
    _buildingConditionText = row.ReadString("buildingCondition");
    for (int number = 1; number <= 8; ++number) {
        std::string text = row.ReadString(fmt::format("Resource{}", number));
        // Empty columns are left out, so a position in the list does not tell the column's number.
        if (!text.empty()) _resourceTexts.push_back(std::move(text));
    }

    // Needs `group` and `level` filled, and stores the record's address.
    Indexes().levels.Add(*this);
    // Counts rows, not groups: a science with five levels adds 5 to its type.
    ++Indexes().countByType.GetOrAdd(type);
}

void ScienceConfigMeta::UpdatePropertyFrom(const MetaRow& row) {
    // The column is spelled differently from the field, so the description cannot fill it.
    ReadCell(row, "maintype", mainType);
}

const std::optional<ILDictionary<int, int>>& AllianceTechMeta::sienceCondition() const {
    // Each record keeps its own map, while ScienceMeta shares equal ones through a cache.
    return _sienceCondition.Get(
        [this] { return ParseCell<std::optional<ILDictionary<int, int>>>(_sienceConditionText); });
}

const std::vector<PropertyVO>& AllianceTechMeta::propertyVOs() const {
    // Not Alliance_Tech: scripts know these bonuses by this source.
    return _propertyVOs.Get([this] { return PropertyUtils::ProcessSingle(_propertyText, PropertySource::Tech); });
}

std::optional<PropertyVO> AllianceTechMeta::TryGetProperty(std::string_view propId, std::string_view targetId) const {
    return PropertyUtils::Find(propertyVOs(), propId, targetId);
}

void AllianceTechMeta::UpdatePropertyFrom(const MetaRow& row) {
    _propertyText = row.ReadString("property1");
    _sienceConditionText = row.ReadString("sienceCondition");
    // The index is the TechLevels itself, with no count by type beside it.
    Indexes().Add(*this);
}

void AllyTechDonateMeta::UpdatePropertyFrom(const MetaRow& row) {
    // Both columns have other names than their fields and are read by hand.
    ReadCell(row, "exp", Exp);
    ReadCell(row, "resourceType", type);
}

}  // namespace game
