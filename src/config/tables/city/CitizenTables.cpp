/*
 * Turns rows of soldiers, jobs and citizen behaviour into derived fields and look-up indexes. The
 * UpdatePropertyFrom methods work on columns that are already filled, split the packed cells, and
 * for soldiers and jobs add the row to the static Index of its type. The look-ups mostly search
 * these indexes, so their answers are complete only once the whole table is in. Where rows compete
 * for a key, their order in the table decides.
 */
#include "config/tables/city/CitizenTables.h"

#include "config/Language.h"
#include "config/records/BindTables.h"
#include "engine/core/io/ByteReader.h"
#include "engine/text/Text.h"
#include "foundation/geometry/RoundChecked.h"
#include "foundation/log/OutputLogger.h"

namespace game {
namespace {

// Both ends count, so 31 to 40 covers ten job ids.
constexpr int firstExploreJob = 31, lastExploreJob = 40;

// The two enums number the same kinds differently: Infantry is 1 as a category but 2 in the sort
// order, and Vehicle goes from 4 to 1. A plain cast would mix them up.
SoliderCaijiSortType SortTypeOf(SoldierCategory category) {
    switch (category) {
        case SoldierCategory::Invalid: return SoliderCaijiSortType::Invalid;
        case SoldierCategory::Infantry: return SoliderCaijiSortType::Infantry;
        case SoldierCategory::Cavalry: return SoliderCaijiSortType::Cavalry;
        case SoldierCategory::Archer: return SoliderCaijiSortType::Archer;
        case SoldierCategory::Vehicle: return SoliderCaijiSortType::Vehicle;
    }
    // Reached when the table's type matches no enumerator; the result is then 0, which isn't
    // Invalid.
    return {};
}

ILDictionary<int, float> ByResource(const std::vector<std::vector<float>>& costs) {
    ILDictionary<int, float> amounts;
    for (const std::vector<float>& cost : costs) {
        if (cost.size() < 2) throw engine::DataError("an entry of needResource has no amount");
        // Type and amount share a list of floats, so the type is cut to a whole number before it
        // becomes a key: 3.0 gives 3.
        amounts.Set(RoundChecked(std::trunc(cost[0])), cost[1]);
    }
    return amounts;
}

// A single character, such as "0", stands for none.
std::pair<std::string, std::string> ParseExtraProperty(std::string_view text) {
    using Property = std::pair<std::string, std::string>;
    return engine::Utf16Length(text) > 1 ? ParseCell<Property>(text) : Property();
}

// The pair starts as 0 and 0, so a cell that sets nothing yields an empty window.
std::pair<int, int> ReadWindow(const MetaRow& row, std::string_view column) {
    std::pair<int, int> window;
    ReadCell(row, column, window);
    return window;
}

}  // namespace

void BindCitizenTables(TableRegistry& tables) {
    tables.Add<SoldierCategory, SoliderCaijiSortType, SoldierMeta, SoldierMeta::NextSoldier, JobMeta,
               JobMeta::UnlockCondition, Job_QRVMeta, BehaviorCollectMeta, BehaviorPriorityMeta>();
}

void SoldierMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(name, desc);
    // The cast checks nothing: a type outside the enum is still indexed, under its own number.
    category = static_cast<SoldierCategory>(type);
    sortType = SortTypeOf(category);
    // Only the part after the slash counts: "a/b" gives "UITexture/SoldierPreview/b".
    previewAssetPath = "UITexture/SoldierPreview/" + ParseCell<std::pair<std::string, std::string>>(asset, "/").second;
    if (needResource) needResourceMap = ByResource(*needResource);
    if (unlockBuild) {
        if (unlockBuild->size() < 2) throw engine::DataError("unlockBuild has no level");
        needBuildingGroup = (*unlockBuild)[0];
        // The level stays text as a key, so GetUnlockSoldierByBuildingLevel must turn its number
        // into text: 5 finds "5" but not "05". A row with an empty group is left out here yet
        // still joins its category.
        if (!needBuildingGroup.empty())
            Indexes().byBuildingAndLevel.GetOrAdd(needBuildingGroup).Add((*unlockBuild)[1], this);
    }
    Indexes().byCategory.Add(category, this);
}

OptionalList<const SoldierMeta*> SoldierMeta::GetSoldiersByCategory(int category) {
    return Indexes().byCategory.Group(static_cast<SoldierCategory>(category));
}

std::string SoldierMeta::GetCategoryName(int category) {
    // Lets 1 to 4 through, so 2 asks for "soldierType2", while Invalid and other numbers give an
    // empty name.
    if (category < static_cast<int>(SoldierCategory::Infantry) || category > static_cast<int>(SoldierCategory::Vehicle))
        return {};
    return Language::GetContent("soldierType" + std::to_string(category));
}

const SoldierMeta* SoldierMeta::GetMaxLevelData(const SoldierMeta* soldier) {
    if (!soldier) return nullptr;
    const auto& kin = Indexes().byCategory[soldier->category];
    // The maximum of an empty range is undefined, hence the test first.
    return kin.empty() ? nullptr : std::ranges::max(kin, {}, &SoldierMeta::era);
}

const SoldierMeta* SoldierMeta::GetPreLevelSoldier(const SoldierMeta* soldier) {
    if (!soldier) return nullptr;
    const auto& kin = Indexes().byCategory[soldier->category];
    // Subtracts in 64 bits so that the lowest int can't overflow. Era 3 looks for exactly 2; a gap
    // in the eras gives null.
    const auto found = std::ranges::find(kin, soldier->era - int64_t{1}, &SoldierMeta::era);
    return found == kin.end() ? nullptr : *found;
}

const SoldierMeta* SoldierMeta::GetUnlockSoldierByBuildingLevel(std::string_view buildingGroupId, int buildingLevel) {
    return Indexes().byBuildingAndLevel[buildingGroupId][std::to_string(buildingLevel)];
}

SoldierMeta::NextSoldier SoldierMeta::GetNextLevelSoldierNeedBuildingLevel(std::string_view buildingGroupId,
                                                                           int buildingLevel) {
    // Follows table order and not level order: past level 5, rows for "10" and then "6" give 10. A
    // level that isn't a number is skipped.
    for (const auto& [levelText, soldier] : Indexes().byBuildingAndLevel[buildingGroupId]) {
        if (const auto level = TryParse<int>(levelText); level && *level > buildingLevel) return {soldier, *level};
    }
    return {};
}

std::vector<const SoldierMeta*> SoldierMeta::GenerateSoldierMetaList(std::string_view buildingGroupId) {
    LastWins<int, const SoldierMeta*> byEra;
    for (const SoldierMeta* soldier : array()) {
        // Without the first test, an empty group id would match the soldiers that have no
        // unlockBuild.
        if (soldier->unlockBuild && soldier->needBuildingGroup == buildingGroupId) byEra.Add(soldier->era, soldier);
    }
    return byEra.ToList();
}

// Works on its own copy of the map, so the caller has to use the result. "2|500" adds 500 under 2;
// an empty text adds nothing and logs nothing.
ILDictionary<int, int> SoldierMeta::AddNeedResource(ILDictionary<int, int> map, std::string_view raw) const {
    if (const auto cost = ParseExactPair<int>(raw, '|')) {
        map.Add(cost->first, cost->second);
    } else if (!raw.empty()) {
        OutputLogger::Error("[SoldierMeta] NeedResource Error");
    }
    return map;
}

void JobMeta::UpdatePropertyFrom(const MetaRow&) {
    // Looked up once at load, so the name keeps the language of that moment.
    jobName = Language::GetContent(typeKey);
    skillPropertyList = Split(skillProperty, '|');
    sciencePropertyList = Split(scienceProperty, '|');
    std::tie(heroExtraPropertyID, heroExtraPropertyValue) = ParseExtraProperty(heroExtraProperty);
    std::tie(heroGeniusExtraPropertyID, heroGeniusExtraPropertyValue) = ParseExtraProperty(heroGeniusExtraProperty);
    isGeniusLimit = geniusLimit == 1;

    Index& index = Indexes();
    const std::string& group = unlockBuildingGroupID;
    const int type = Parse<int>(id);
    const int groupNumber = Parse<int>(group);
    // Without a bar, both level columns stay as they were read and the group gets no condition.
    // With "10001|5", both become 5.
    if (stationUnlockCondition.find('|') != std::string::npos) {
        const auto condition = ParseCell<UnlockCondition>(stationUnlockCondition);
        stationShowCondition = stationUnlockCondition2 = condition.unlockLevel;
        index.conditionByGroup.Add(group, condition);
    }
    index.byGroup.Add(group, this);
    index.groupByType.Add(type, group);
    index.typeByGroup.Add(group, type);
    index.typeByGroupNumber.Add(groupNumber, type);
    // A plain list in table order, so a group with two such jobs appears twice.
    if (type >= firstExploreJob && type <= lastExploreJob) index.exploreCampGroups.push_back(group);
}

int JobMeta::GetJobUnlockLevel(std::string_view groupId) {
    const JobMeta* job = GetJobByGroupId(groupId);
    // The level may come straight from its column, as the cell with the bar is optional; -1 here
    // means that the group has no job.
    return job ? job->stationUnlockCondition2 : -1;
}

void BehaviorCollectMeta::UpdatePropertyFrom(const MetaRow& row) {
    // Reads the column a second time as numbers, while sequence keeps the text: "1;3;2" gives 1, 3
    // and 2 in that order.
    ReadCell(row, "sequence", workTypeList, ";");
}

void BehaviorPriorityMeta::UpdatePropertyFrom(const MetaRow& row) {
    std::tie(idleEatStart, idleEatEnd) = ReadWindow(row, "idleEat");
    std::tie(idleSleepStart, idleSleepEnd) = ReadWindow(row, "idleSleep");
}

}  // namespace game
