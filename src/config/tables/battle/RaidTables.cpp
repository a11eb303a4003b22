/*
 * Registers the raid and battle-queue records and, as rows load, splits packed cells and indexes
 * reward groups and building groups.
 */
#include "config/tables/battle/RaidTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindRaidTables(TableRegistry& tables) {
    tables.Add<RaidDefaultRes_QRVMeta, RaidRank_QRVMeta, RaidRerollCost_QRVMeta, RaidResRatio_QRVMeta,
               RaidResource_QRVMeta, RaidRobot_QRVMeta, RaidSeasonRank_QRVMeta, RaidSeason_QRVMeta, BattleMap_QRVMeta,
               BattleQueueType, BattleQueue_QRVMeta, BattleQueueMeta>();
}

void RaidSeasonRank_QRVMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().byGroup.Add(rewardGroup, this);
}

void BattleQueue_QRVMeta::UpdatePropertyFrom(const MetaRow& row) {
    // The cell that also fills the ints of `condition` is read again as a type and a text.
    std::tie(battleQueueType, battleQueueParam) =
        ParseCell<std::pair<BattleQueueType, std::string>>(row.ReadString("condition"));
}

void BattleQueueMeta::UpdatePropertyFrom(const MetaRow&) {
    unlockScienceIdList = Split(unlockScienceId, '|');
    // Keeps one empty id in the list, so that its first item can be read without a check.
    if (unlockScienceIdList.empty()) unlockScienceIdList.emplace_back();
    if (!buildingGroupId.empty()) Indexes().idOfBuilding.Add(buildingGroupId, id);
}

}  // namespace game
