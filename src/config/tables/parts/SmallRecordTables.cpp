/*
 * Registers the small plain records with the tables, and orders and prints leaderboard rewards.
 */
#include "config/records/BindTables.h"
#include "config/tables/parts/SmallRecords.h"
#include "engine/core/math/Scalar.h"

namespace game {

void BindSmallRecordTables(TableRegistry& tables) {
    tables.Add<IRankRewards, LeaderboardReward, WelfareWheelPosMeta, ExploreCompleteStoryBubbleNode, NewBuilding,
               UnlockCondition, ReversePrecondition, DBuilingConditionType, DBuildingCondition, MiniTowerLockType,
               MiniLockState, BlockMeta>();
}

int LeaderboardReward::Sort(const LeaderboardReward& a, const LeaderboardReward& b) {
    // Subtracts as doubles because the difference of two ints can overflow. Starts 1 and 4 give
    // -3.
    return engine::Truncate(static_cast<double>(a.start) - b.start);
}

std::string LeaderboardReward::ToString() const {
    return fmt::format("\tStart = {}\n\tEnd   = {}\n\tRewards:{}\n", start, end, _reward);
}

}  // namespace game
