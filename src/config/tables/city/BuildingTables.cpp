/*
 * Turns building rows into linked parts and answers which buildings unlock others, at what level
 * and how many. Rows of a group share one GroupMeta, and rows of the same group and level share
 * one LevelMetaS; the indexes own both, and the row keeps pointers to them.
 * BuildingMeta::UpdatePropertyFrom makes or finds the two parts, and only then enters the row in
 * the indexes that the static queries read. Those queries see only the rows indexed so far, so the
 * building table has to be loaded before their answers are complete.
 */
#include "config/tables/city/BuildingTables.h"

#include "config/Language.h"
#include "config/records/BindTables.h"
#include "config/records/MetaCache.h"
#include "config/tables/property/PropertyTables.h"
#include "engine/core/Log.h"

namespace game {

using GroupMeta = BuildingMeta::GroupMeta;
using LevelMetaS = BuildingMeta::LevelMetaS;

void BindBuildingTables(TableRegistry& tables) {
    tables.Add<BuildingDetailType, BuildingMeta, BuildingMeta::GroupId, GroupMeta, LevelMetaS,
               BuildingMeta::Requirement, BuildingTypeMeta, BuilderSupplyRewardMeta, Building_QRVMeta>();
}

const GroupMeta* GroupMeta::GetMeta(std::string_view groupId) {
    return groupId.empty() ? nullptr : Indexes().groups[groupId].get();
}

std::vector<const GroupMeta*> GroupMeta::GetMetaList() {
    std::vector<const GroupMeta*> list;
    for (const auto& entry : Indexes().groups) list.push_back(entry.second.get());
    return list;
}

const GroupMeta* GroupMeta::TryGenerateMeta(std::string_view groupId, const MetaRow& row) {
    // The first row of a group settles its texts and limits; later rows get the same object, and
    // their cells for these columns aren't read.
    if (const auto& known = Indexes().groups[groupId]) return known.get();

    auto group = std::make_unique<GroupMeta>();
    group->id = groupId;
    ReadCell(row, "name", group->name);
    ReadCell(row, "desc", group->desc);
    ReadCell(row, "detailDesc", group->detailDesc);
    ReadCell(row, "levelLimit", group->levelLimit);
    ReadCell(row, "listPopup", group->listPopupOrder);
    ReadCell(row, "depotType", group->depotType);
    ReadCell(row, "detailType", group->detailType);
    Translate(group->name, group->desc, group->detailDesc);
    // Stored last, so a cell that throws leaves no half-filled group behind. The unique_ptr keeps
    // the object's address the same when the index grows, which the pointers held by rows rely on.
    return (Indexes().groups.GetOrAdd(groupId) = std::move(group)).get();
}

const LevelMetaS* LevelMetaS::TryGenerateMeta(std::string_view rowId, std::string_view group, int rowLevel,
                                              const MetaRow& row) {
    const auto& known = Indexes().levels[group];
    if (const auto found = known.find(rowLevel); found != known.end()) return found->second.part.get();

    auto part = std::make_unique<LevelMetaS>();
    part->id = rowId;
    part->groupId = group;
    part->level = rowLevel;
    part->UpdatePropertyFrom(row);
    return (Indexes().levels.GetOrAdd(group)[rowLevel].part = std::move(part)).get();
}

void LevelMetaS::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "icon", icon);
    ReadCell(row, "feature", feature);
    ReadCell(row, "model", model);
    ReadCell(row, "reserves", reserves);
    ReadCell(row, "needWorker", needWorker);
    ReadCell(row, "upgrade", upgrade);
    ReadCell(row, "size", size);
    ReadCell(row, "product", product);
    ReadCell(row, "productMax", productLimit);
    ReadCell(row, "power", power);
    ReadCell(row, "peopleLimit", popularityNeed);
    // These five cells are kept as text and parsed by their getters, so an error in one can only
    // come up at first use, not while loading.
    ReadCell(row, "cost", _rawCost);
    ReadCell(row, "needResource", _rawResources);
    ReadCell(row, "needItem", _rawItems);
    ReadCell(row, "defaultBuildPosition", _rawPositions);
    ReadCell(row, "property", _rawProperties);
    Translate(feature);

    const std::string condition = row.ReadString("condition");
    if (condition.empty()) return;
    // The cache is keyed by the cell's text, so rows with the same condition can share one parsed
    // dictionary. For an empty cell the condition stays unset, which IndexUnlocks checks.
    buildingCondition = MetaCache::cacheBuildingConditionMap.Get(
        condition, [](std::string_view text) { return ParseCell<ILDictionary<std::string, int>>(text); });
}

std::string LevelMetaS::levelStr() const {
    return fmt::to_string(level);
}

std::string LevelMetaS::assetPreview() const {
    return icon.empty() ? "" : "Serialized/BuildingPreview/" + icon;
}

const LevelMetaS::Costs& LevelMetaS::cost() const {
    return _cost.Get([&] { return ParseCell<Costs>(_rawCost, ",|"); });
}

const Summed<int, int64_t>& LevelMetaS::needResourcesMap() const {
    return _resources.Get([&] {
        Summed<int, int64_t> amounts;
        for (const std::string_view item : Parts(_rawResources, '|')) {
            // Items that aren't an exact pair are skipped instead of failing the cell:
            // "7:100|x|8:50" keeps 7 and 8.
            if (const auto pair = ParseExactPair<int64_t>(item, ':'))
                amounts.Add(static_cast<int>(pair->first), pair->second);
        }
        return amounts;
    });
}

const LevelMetaS::ItemCounts& LevelMetaS::needItemMap() const {
    return _items.Get([&] { return ParseCell<ItemCounts>(_rawItems, ",|"); });
}

const LevelMetaS::Points& LevelMetaS::defaultBuildPosition() const {
    return _positions.Get([&]() -> Points {
        if (_rawPositions.empty()) return std::nullopt;
        std::vector<Vector2Int> points;
        ForEachPair<int, int>(_rawPositions, '|', ',', [&](int x, int y) { points.push_back({x, y}); });
        return points;
    });
}

const PropertyList& LevelMetaS::properties() const {
    return _properties.Get(
        [&] { return PropertyUtils::ProcessProperties(Split(_rawProperties, '|'), PropertySource::Building); });
}

std::optional<PropertyVO> LevelMetaS::TryGetProperty(std::string_view propId, std::string_view targetId) const {
    return properties() ? PropertyUtils::Find(*properties(), propId, targetId) : std::nullopt;
}

void BuildingMeta::UpdatePropertyFrom(const MetaRow& row) {
    tmp_name = row.ReadString("name");
    groupId = row.ReadString("group");
    _groupMeta = GroupMeta::TryGenerateMeta(groupId, row);
    _levelMeta = LevelMetaS::TryGenerateMeta(id, groupId, row.ReadInt("level"), row);

    // Only now, when nothing can fail any more: no index may lead to a row that lacks its parts.
    const BuildingMeta*& first = Indexes().levels.GetOrAdd(groupId)[level()].row;
    // The slot already exists, made with its part by LevelMetaS::TryGenerateMeta. If two rows have
    // the same group and level, the first stays the one that lookups return.
    if (!first) first = this;
    if (_groupMeta->depotType > 0) Indexes().depots.AddOnce(_groupMeta->depotType, groupId);
    IndexUnlocks();
}

void BuildingMeta::IndexUnlocks() const {
    Index& index = Indexes();
    if (!newBuilding.empty()) index.unlocking.push_back(this);
    for (const NewBuilding& unlocked : newBuilding) {
        UnlockCondition& limit = index.limits.GetOrAdd(unlocked.newBuildingGroup);
        // Must come before the Add below, which makes the map non-empty: the first building to
        // unlock a group is recorded as the one it needs, and later ones don't replace it.
        if (limit.levelCountMap.empty()) limit.needBuildingGroup = groupId;
        limit.levelCountMap.Add(level(), unlocked.newBuildingCount);
    }

    if (!buildingCondition()) return;
    // Reversed for lookup: if group B needs A at level 5, B is listed under A and 5, once even if
    // several levels of B ask for it.
    for (const auto& [needed, neededLevel] : *buildingCondition())
        index.dependents.GetOrAdd(needed).AddOnce(neededLevel, groupId);
}

std::string BuildingMeta::name() const {
    // Looked up on each call, unlike the group's name, which is translated while loading.
    return Language::GetContent(tmp_name);
}

const BuildingMeta* BuildingMeta::GetMeta(std::string_view group, int level) {
    const auto& levels = Indexes().levels[group];
    const auto found = levels.find(level);
    return group.empty() || found == levels.end() ? nullptr : found->second.row;
}

int BuildingMeta::GetBuildingMinLevel(std::string_view group) {
    // Levels are kept in ascending order, so the ends of the map are the lowest and the highest;
    // -1 means an unknown group.
    const auto& levels = Indexes().levels[group];
    return levels.empty() ? -1 : levels.begin()->first;
}

int BuildingMeta::GetBuildingMaxLevel(std::string_view group) {
    const auto& levels = Indexes().levels[group];
    return levels.empty() ? -1 : levels.rbegin()->first;
}

OptionalList<NewBuilding> BuildingMeta::GetUnlockBuildings(std::string_view group, int level) {
    const BuildingMeta* building = GetMeta(group, level);
    return building ? OptionalList<NewBuilding>(building->newBuilding) : std::nullopt;
}

std::vector<NewBuilding> BuildingMeta::GetHistoryUnlockBuildings(std::string_view group, int level) {
    FirstWins<std::string, NewBuilding> history;
    for (const auto& [reached, entry] : Indexes().levels[group]) {
        // Relies on the ascending order; the level asked for is itself included. Since the lowest
        // level comes first, a group unlocked several times keeps its earliest entry.
        if (reached > level) break;
        for (const NewBuilding& unlocked : entry.row->newBuilding) history.Add(unlocked.newBuildingGroup, unlocked);
    }
    return history.ToList();
}

OptionalList<std::string> BuildingMeta::GetPrecondtionUnlockedBuildings(std::string_view group, int level) {
    return group.empty() ? std::nullopt : Indexes().dependents[group].Group(level);
}

int BuildingMeta::GetMaxBuildLimitFromMeta(std::string_view group) {
    if (group.empty()) return 0;
    int64_t total = 0;
    for (const auto& entry : Indexes().limits[group].levelCountMap) total += entry.second;
    return static_cast<int>(total);
}

int BuildingMeta::GetUnlockCityHallLevel(std::string_view group) {
    const UnlockCondition* limit = GetBuildLimitByGroupId(group);
    return limit ? limit->levelCountMap.Key(0) : -1;
}

BuildingMeta::Requirement BuildingMeta::GetFirstTimeUnlockCondition(std::string_view group) {
    // City is answered before the lookup: it needs only itself, at level 0.
    if (group == GroupId::City) return {0, std::string(group)};
    return {GetUnlockCityHallLevel(group), Indexes().limits[group].needBuildingGroup};
}

BuildingMeta::Requirement BuildingMeta::GetBuildingUnlockConditionLevel(std::string_view group, int minBuildingCount) {
    if (group.empty()) {
        engine::Log::Error("大哥！！获取建筑解锁等级！！   groupId为什么为null啊！！！ 赶快去查！！！");
        return {};
    }
    const UnlockCondition& limit = Indexes().limits[group];
    int64_t allowed = 0;
    for (const auto& [level, count] : limit.levelCountMap) {
        // `allowed` is what the earlier levels permit. With 1 building at level 1 and 2 more at
        // level 5, a count of 0 gives level 1, counts of 1 and 2 give level 5, and 3 runs past the
        // end and gives the empty requirement.
        if (allowed <= minBuildingCount && minBuildingCount < allowed + count) return {level, limit.needBuildingGroup};
        allowed += count;
    }
    return {};
}

void BuildingTypeMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().byType.Add(type, id);
}

Grouped<int, const BuilderSupplyRewardMeta*> BuilderSupplyRewardMeta::GetBsRewardInfo() {
    // Built anew from all rows on each call; the groups hold pointers to the table's rows, not
    // copies.
    Grouped<int, const BuilderSupplyRewardMeta*> byGroup;
    for (const BuilderSupplyRewardMeta* row : array()) byGroup.Add(row->group, row);
    return byGroup;
}

}  // namespace game
