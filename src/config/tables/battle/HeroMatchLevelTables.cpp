/*
 * Registers the seven record types of the hero-match level tables with the registry, through one
 * call to Add.
 */
#include "config/tables/battle/HeroMatchLevelTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindHeroMatchLevelTables(TableRegistry& tables) {
    tables.Add<LevelInfo_QRVMeta, LevelData_QRVMeta, Array_QRVMeta, TitanDifficulties_QRVMeta, ActiveInfo_QRVMeta,
               InitialBlock_QRVMeta, SpecialBlock_QRVMeta>();
}

}  // namespace game
