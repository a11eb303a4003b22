/*
 * Registers the artifact and troop tables, whose rows need no work beyond the reading of their
 * columns.
 */
#include "config/tables/hero/ArtifactTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindArtifactTables(TableRegistry& tables) {
    tables.Add<Artifacts_QRVMeta, ArtifactSkill_QRVMeta, ArtifactsUpLevel_QRVMeta, ArtifactsEvolve_QRVMeta,
               Troops_QRVMeta, TroopsUpLevel_QRVMeta>();
}

}  // namespace game
