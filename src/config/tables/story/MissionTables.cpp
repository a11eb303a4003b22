#include "config/tables/story/MissionTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindMissionTables(TableRegistry& tables) {
    tables.Add<ChapterList_QRVMeta, ChapterMissionMeta, MissionMeta>();
}

void ChapterMissionMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(title);
}

void MissionMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(title);
    isMain = missionGroup == 2;
    _desc = desc;
}

}  // namespace game
