/*
 * Registers the sound tables and groups the music rules by name as their rows are read.
 */
#include "config/tables/client/SoundTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindSoundTables(TableRegistry& tables) {
    tables.Add<Audio_QRVMeta, MusicOverviewMeta>();
}

const MusicOverviewMeta* MusicOverviewMeta::GetMusicOverviewMetaByMusicName(std::string_view musicName, int index) {
    const auto& rules = Indexes().byName[musicName];
    if (musicName.empty() || rules.empty()) return nullptr;
    // With three rules, index 2 gives the third, while 3 and -1 give the first.
    return rules[index >= 0 && index < std::ssize(rules) ? index : 0];
}

void MusicOverviewMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().byName.Add(musicName, this);
}

}  // namespace game
