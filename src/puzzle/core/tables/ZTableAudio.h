#pragma once

#include "puzzle/core/tables/ZTable.h"

namespace game {

// A sound or music of the puzzle.
struct AudioRow : ZTableRow {
    static constexpr std::string_view key = "audio";

    int Id = 0;
    std::string Name;
    int Type = 0;  // 0: music; any other: a sound
    std::string ProcedureName;
    std::string Resource;    // the clip's name
    int MaxCount = 0;        // of sources
    int MinInterval = 0;     // milliseconds between two starts
    int Overrun = 0;         // 1: when all sources are busy, a start is dropped
    int IsLocalization = 0;  // above 0: the clip differs by language
    int Scenes = 0;          // 0: all
};
BOOST_DESCRIBE_STRUCT(AudioRow, (ZTableRow),
                      (Id, Name, Type, ProcedureName, Resource, MaxCount, MinInterval, Overrun, IsLocalization, Scenes))

class ZTableAudio : public ZTable<AudioRow> {
    BOOST_DESCRIBE_CLASS(ZTableAudio, (ZTable<AudioRow>), (), (), ())
};

}  // namespace game
