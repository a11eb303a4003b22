/*
 * Registers the tables of two invasion events and, for two of the record types, empties the
 * inherited id once a row is read.
 */
#include "config/tables/activity/InvasionTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindInvasionTables(TableRegistry& tables) {
    tables.Add<ActivityDeadRisingNPCMeta, ActivityDeadRisingTaskMeta, ActivityDeadRisingRankMeta, ActivityGrivelMeta,
               ActivityTheGrivelersSettingMeta, ActivityTheGrivelerscNpcMeta, activityTheGrivelerscNpc>();
}

void ActivityTheGrivelersSettingMeta::UpdatePropertyFrom(const MetaRow&) {
    id.clear();
}

void activityTheGrivelerscNpc::UpdatePropertyFrom(const MetaRow&) {
    // The class declares its own int id, which hides the inherited text, hence the qualified name.
    IMeta::id.clear();
}

}  // namespace game
