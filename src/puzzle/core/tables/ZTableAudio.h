#pragma once

#include "collections/ILDictionary.h"
#include "foundation/Engine.h"

namespace game {

class ZTableException : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

// The puzzle's sounds and music. A row that somebody holds outlasts a reload.
class ZTableAudio {
public:
    static constexpr std::string_view TAB_FILE_DATA = "audio";

    struct Entry : Object {
        int Id = 0;
        int Type = 0;            // 0: music; any other: a sound
        std::string Resource;    // the clip's name
        int MaxCount = 0;        // of sources
        int MinInterval = 0;     // milliseconds between two starts
        int Overrun = 0;         // 1: when all sources are busy, a start is dropped
        int IsLocalization = 0;  // above 0: the clip differs by language
        int Scenes = 0;          // 0: all
    };

    // Replaces the rows by those of a JSON array of objects; a cell of another type than its column's is 0 or empty.
    // Text that is no JSON is logged, other JSON is a ZTableException; both leave the table empty.
    void LoadTable(std::string_view content);

    // Of several rows with the id, the last. Null without one.
    Ref<Entry> GetEntryByID(int id) const { return _entryByID[id]; }

    std::vector<Ref<Entry>> entries;  // in the file's order

private:
    ILDictionary<int, Ref<Entry>> _entryByID;
};

}  // namespace game
