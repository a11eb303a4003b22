#include "config/tables/shop/PassTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindPassTables(TableRegistry& tables) {
    tables.Add<SurvivalPassMeta, SPLevelInfo, SurvivalPassGroupsMeta, BattlePassMeta, BPLevelInfo, BattlePassBuyMeta>();
}

}  // namespace game
