#pragma once

#include "collections/Singleton.h"
#include "puzzle/core/tables/ZTableAudio.h"

namespace game {

// The puzzle's own tables. Main thread only.
class ZTableManager : public Singleton<ZTableManager> {
public:
    // Each from the packaged text "<filepath>/<key>_0". A table without one is logged, and keeps its rows.
    void LoadTables(std::string_view filepath);

    ZTableAudio& GetAudio() { return _tableAudio; }
    Ref<ZTableAudio::Entry> GetAudioByID(int id) const { return _tableAudio.GetEntryByID(id); }

private:
    ZTableAudio _tableAudio;
};

}  // namespace game
