#include "config/tables/activity/ActivityTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindActivityTables(TableRegistry& tables) {
    tables.Add<IActivityMetaXDayYGroup, ActivityListMeta, ActivityTypeMeta, ActivityCycleTaskMeta,
               CrownedKingMissionMeta, ActivityCrazyMissionRewardMeta, MilestoneMeta, ActivityPowerRankMeta,
               ActivityPowerTaskMeta, ActivityToughTaskMeta, ActivityWeekCycleMeta>();
}

void ActivityListMeta::UpdatePropertyFrom(const MetaRow&) {
    renderType = showType == 1 ? 0 : 1;
}

void ActivityCycleTaskMeta::CompleteFacts(engine::TypeInfo::Facts& facts) {
    MetaBase::CompleteFacts(facts);
    const auto asTask = [](void* record) -> void* {
        return static_cast<IActivityMetaXDayYGroup*>(static_cast<ActivityCycleTaskMeta*>(record));
    };
    facts.bases.push_back({&engine::TypeOf<IActivityMetaXDayYGroup>(), asTask});
}

void ActivityCycleTaskMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "desc", _desc);
}

void ActivityCycleTaskMeta::UpdatePropertyFromPost() {
    activityMissionType = static_cast<MissionType>(type);
}

void CrownedKingMissionMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "desc", _desc);
    ReadCell(row, "reward", tmp_reward);
}

void CrownedKingMissionMeta::UpdatePropertyFromPost() {
    Indexes().lastDay = std::max(Indexes().lastDay, unlock);
    Translate(groupDesc);
}

}  // namespace game
