#pragma once

#include "config/records/MetaBase.h"
#include "config/tables/parts/SmallRecords.h"

namespace game {

// Sorted by their first rank.
using RankRewards = std::vector<Ref<LeaderboardReward>>;

// A stage of the hell activity.
struct HellActivityMainMeta : MetaBase<HellActivityMainMeta> {
    std::string castle, quest_type, quest_des, quest_jump, stagescore, scorereward, leaderboardrewards, rewardvalue;
    int group, sequence;

    // Made on first use from "1|3|reward,4|10|reward". Items of another shape are skipped.
    const RankRewards& leadboardRewardList() const;
    void ProcessLeaderBoardRewards() const { leadboardRewardList(); }

    std::string GetRewardsDesc() const { return {}; }

private:
    Lazy<RankRewards> _leadboardRewardList;
};
DESCRIBE_RECORD(HellActivityMainMeta,
                (castle, quest_type, quest_des, quest_jump, stagescore, scorereward, leaderboardrewards, rewardvalue,
                 group, sequence),
                (leadboardRewardList, ProcessLeaderBoardRewards, GetRewardsDesc))

// A way to score in the hell activity.
struct HellActivityMissionMeta : MetaBase<HellActivityMissionMeta> {
    using Missions = std::optional<std::vector<const HellActivityMissionMeta*>>;

    std::string missiontext, jumpinfo;
    int type, para, amount, score;

    std::string typename_;

    // The rows are sorted by type at the first call of any of these three, and never again. Main thread only.
    static void InitMetas() { ByType(); }
    static OptionalList<const HellActivityMissionMeta*> GetMetaListByTypeUnsafe(int type) {
        return ByType().Group(type);
    }

    // The list with the type's rows appended. For an unknown type it is as it was, also when it was none.
    static Missions GetMetaByType(int type, Missions list);

    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    static const Grouped<int, const HellActivityMissionMeta*>& ByType();
};
DESCRIBE_RECORD(HellActivityMissionMeta, (missiontext, jumpinfo, type, para, amount, score),
                (typename_, InitMetas, GetMetaListByTypeUnsafe, GetMetaByType))

// A stage of the legendary general activity.
struct LegendaryGeneralListMeta : MetaBase<LegendaryGeneralListMeta> {
    std::string typeId, activityName, personalRankReward;
    int stageType;
    int64_t duration;

    std::string eventType, jumpInfo;
    std::optional<std::vector<int64_t>> targetScores;
    std::optional<std::vector<std::string>> targetRewards;
    int prepareStageId;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(LegendaryGeneralListMeta, (typeId, activityName, personalRankReward, stageType, duration),
                (eventType, jumpInfo, targetScores, targetRewards, prepareStageId))

// A way to score in the legendary general activity.
struct LegendaryGeneralEventMeta : MetaBase<LegendaryGeneralEventMeta> {
    std::string type, name;
    int condition, value;

    std::string jumpId;

    // The jump targets of the type's first row one by one, then those of each later row as one text.
    static OptionalList<std::string> GetEventListByType(std::string_view typeId) {
        return Indexes().jumps.Group(typeId);
    }

    struct Index {
        Grouped<std::string, std::string> jumps;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(LegendaryGeneralEventMeta, (type, name, condition, value), (jumpId, GetEventListByType))

// The rank rewards of a stage of the legendary general activity: "1-3|reward,4|reward".
struct LegendaryGeneralRewardMeta : MetaBase<LegendaryGeneralRewardMeta> {
    std::string tmp_rankReward;
    std::optional<std::vector<std::string>> rewards, rewardsRange;

    // Made on first use. Items of another shape are skipped.
    const RankRewards& leadboardRewardList() const;

    // Makes that list from this text instead, unless it has been made.
    void ProcessLeaderBoardRewards(std::string_view leaderboardrewards) const;

    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;

private:
    const RankRewards& RewardsFrom(std::string_view text) const;

    Lazy<RankRewards> _leadboardRewardList;
};
DESCRIBE_RECORD(LegendaryGeneralRewardMeta, (),
                (tmp_rankReward, rewards, rewardsRange, leadboardRewardList, ProcessLeaderBoardRewards))

// A round of the legendary general activity.
struct LegendaryGeneralTimesMeta : MetaBase<LegendaryGeneralTimesMeta> {
    std::string totalRankReward;

    std::optional<std::vector<std::string>> stageIds;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(LegendaryGeneralTimesMeta, (totalRankReward), (stageIds))

// A chest for a clan's score against the clan boss.
struct ClanBossScoreMeta : MetaBase<ClanBossScoreMeta> {
    std::string clanScoreReward;
    int clanScore, boxRenderType;
};
DESCRIBE_RECORD(ClanBossScoreMeta, (clanScoreReward, clanScore, boxRenderType), ())

// A reward for a player's score against the clan boss.
struct ClanBossPersonalMeta : MetaBase<ClanBossPersonalMeta> {
    int personalScore, personalScoreReward;
};
DESCRIBE_RECORD(ClanBossPersonalMeta, (personalScore, personalScoreReward), ())

// A reward for a rank against the clan boss.
struct ClanBossRankMeta : MetaBase<ClanBossRankMeta> {
    int rank, rankReward;
};
DESCRIBE_RECORD(ClanBossRankMeta, (rank, rankReward), ())

}  // namespace game
