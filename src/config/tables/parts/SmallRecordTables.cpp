#include "config/records/BindTables.h"
#include "config/tables/parts/SmallRecords.h"

namespace game {

void BindSmallRecordTables(TableRegistry& tables) {
    tables.Add<IRankRewards, LeaderboardReward, WelfareWheelPosMeta, ExploreCompleteStoryBubbleNode, NewBuilding,
               UnlockCondition, ReversePrecondition, DBuilingConditionType, DBuildingCondition, MiniTowerLockType,
               MiniLockState, BlockMeta>();
}

int LeaderboardReward::Sort(const LeaderboardReward& a, const LeaderboardReward& b) {
    return static_cast<int>(std::clamp<int64_t>(int64_t{a.start} - b.start, INT32_MIN, INT32_MAX));
}

std::string LeaderboardReward::ToString() const {
    return fmt::format("\tStart = {}\n\tEnd   = {}\n\tRewards:{}\n", start, end, _reward);
}

}  // namespace game
