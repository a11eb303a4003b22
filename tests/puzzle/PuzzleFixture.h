#pragma once

#include "puzzle/core/board/ZEraseMap.h"
#include "support/LogCapture.h"
#include "support/ResourceTest.h"

#include <gmock/gmock.h>

namespace game {

inline void PrintTo(ZCoordinate at, std::ostream* out) {
    *out << at.ToString();
}

// The default content with the puzzle's tables loaded, and both sources of chance seeded.
class PuzzleFixture : public support::ResourceTest {
protected:
    PuzzleFixture();

    static void Seed(int seed);

    // A level in the notation of docs/puzzle.md. Unless it says otherwise it is never shuffled by itself, and nothing
    // new falls in. A text without the line "board" is all board.
    static Ref<ZEraseMapData> Page(std::string_view sketch);
    static Ref<ZEraseMap> Board(std::string_view sketch);

    // The layer OBJECT in that notation, rows from the top and parted by '/': "ab./#-c". Any other piece is 'X'.
    static std::string Picture(const ZEraseMapBase& map);

    support::LogCapture log;
};

}  // namespace game
