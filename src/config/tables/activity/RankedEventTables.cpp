/*
 * Registers the tables of three ranked events and turns their packed cells into lists. Both
 * leaderboards go through ParseRankRewards, which splits the text into items and takes a function
 * for the item format; the result is cached in each record on first use. Other lookups are built
 * either while rows load, as the jump targets are, or at the first question, as the missions by
 * type are.
 */
#include "config/tables/activity/RankedEventTables.h"

#include "config/records/BindTables.h"

namespace game {
namespace {

using Fields = std::vector<std::string>;

Ref<LeaderboardReward> HellReward(const Fields& fields) {
    if (fields.size() != 3) return nullptr;
    // "4|10|reward" gives ranks 4 to 10. A rank that isn't a number becomes 0 and the item is
    // kept.
    return MakeRef<LeaderboardReward>(ParseOrZero<int>(fields[0]), ParseOrZero<int>(fields[1]), fields[2]);
}

Ref<LeaderboardReward> LegendaryReward(const Fields& fields) {
    if (fields.size() != 2) return nullptr;
    const Fields ends = Split(fields[0], '-');
    // "1-3" gives 1 to 3, and "4" gives 4 to 4 since front and back are then the same part.
    // "1-2-3" has three parts, so its reward is kept with ranks 0 to 0.
    if (ends.size() != 1 && ends.size() != 2) return MakeRef<LeaderboardReward>(0, 0, fields[1]);
    return MakeRef<LeaderboardReward>(ParseOrZero<int>(ends.front()), ParseOrZero<int>(ends.back()), fields[1]);
}

RankRewards ParseRankRewards(std::string_view text, Ref<LeaderboardReward> (*rewardOf)(const Fields&)) {
    RankRewards rewards;
    for (const std::string_view item : Parts(text, ',')) {
        // Null items are dropped here, which lets the sort below read start without a check.
        if (auto reward = rewardOf(Split(item, '|'))) rewards.push_back(std::move(reward));
    }
    std::ranges::stable_sort(rewards, {}, [](const auto& reward) { return reward->start; });
    return rewards;
}

}  // namespace

void BindRankedEventTables(TableRegistry& tables) {
    tables.Add<HellActivityMainMeta, HellActivityMissionMeta, LegendaryGeneralListMeta, LegendaryGeneralEventMeta,
               LegendaryGeneralRewardMeta, LegendaryGeneralTimesMeta, ClanBossScoreMeta, ClanBossPersonalMeta,
               ClanBossRankMeta>();
}

const RankRewards& HellActivityMainMeta::leadboardRewardList() const {
    return _leadboardRewardList.Get([&] { return ParseRankRewards(leaderboardrewards, HellReward); });
}

HellActivityMissionMeta::Missions HellActivityMissionMeta::GetMetaByType(int type, Missions list) {
    const auto missions = GetMetaListByTypeUnsafe(type);
    if (!missions) return list;
    if (!list) list.emplace();
    list->insert(list->end(), missions->begin(), missions->end());
    return list;
}

void HellActivityMissionMeta::UpdatePropertyFrom(const MetaRow& row) {
    // The column's name is a C++ keyword, so the field is spelled differently and has to be read
    // by hand.
    ReadCell(row, "typename", typename_);
}

const Grouped<int, const HellActivityMissionMeta*>& HellActivityMissionMeta::ByType() {
    // Built once from the rows present at that moment, so the mission table must be loaded before
    // the first call.
    static const auto byType = [] {
        Grouped<int, const HellActivityMissionMeta*> groups;
        for (const HellActivityMissionMeta* mission : array()) groups.Add(mission->type, mission);
        return groups;
    }();
    return byType;
}

void LegendaryGeneralListMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(activityName);
    ReadCell(row, "event", eventType);
    ReadCell(row, "jumpinfo", jumpInfo);
    ReadCell(row, "personalTarget", targetScores);
    ReadCell(row, "personalTargetReward", targetRewards);
    // The subtraction runs in 64 bits and is narrowed afterwards. Id "5001" with stageType 1 gives
    // 5000; an empty id counts as 0.
    const int64_t number = id.empty() ? 0 : Parse<int>(id);
    prepareStageId = static_cast<int>(number - stageType);
}

void LegendaryGeneralEventMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "jumpinfo", jumpId);
    auto& jumps = Indexes().jumps;
    // Row order matters: "1,2" followed by "3,4" for the same type gives "1", "2" and "3,4". Only
    // the first row is split and must not be empty.
    if (jumps.ContainsKey(type)) return jumps.Add(type, jumpId);
    if (jumpId.empty()) throw FormatError("the first event of a type needs a jumpinfo");
    jumps.Set(type, Split(jumpId, ','));
}

const RankRewards& LegendaryGeneralRewardMeta::leadboardRewardList() const {
    return RewardsFrom(tmp_rankReward);
}

void LegendaryGeneralRewardMeta::ProcessLeaderBoardRewards(std::string_view leaderboardrewards) const {
    RewardsFrom(leaderboardrewards);
}

void LegendaryGeneralRewardMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "rankReward", tmp_rankReward);
}

void LegendaryGeneralRewardMeta::UpdatePropertyFromPost() {
    // An empty cell leaves both lists unset, not empty.
    if (tmp_rankReward.empty()) return;
    rewardsRange.emplace();
    rewards.emplace();
    for (const std::string_view item : Parts(tmp_rankReward, ',')) {
        // The lists grow together, so equal indexes belong together. They keep the order of the
        // text, unlike the sorted leaderboard list, and the range stays text.
        auto [range, reward] = ParseCell<std::pair<std::string, std::string>>(item);
        rewardsRange->push_back(std::move(range));
        rewards->push_back(std::move(reward));
    }
}

const RankRewards& LegendaryGeneralRewardMeta::RewardsFrom(std::string_view text) const {
    // Both public methods share this cache, so the text of the first call decides and later texts
    // are ignored.
    return _leadboardRewardList.Get([&] { return ParseRankRewards(text, LegendaryReward); });
}

void LegendaryGeneralTimesMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "typeId", stageIds);
}

}  // namespace game
