/*
 * Turns short text sketches into puzzle levels and boards and prints a board back as one line, so
 * that tests can compare both as strings. Board builds its map on the data made by Page.
 */
#include "PuzzleFixture.h"

#include "engine/core/Random.h"
#include "puzzle/PuzzleTypes.h"
#include "puzzle/core/level/LevelSketch.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/core/tables/ZTableManager.h"

namespace game {

PuzzleFixture::PuzzleFixture() : ResourceTest(Content::Default) {
    AddPuzzleTypes();
    ZTableManager::Instance().LoadTables("Tables/0");
    Seed(1);
}

void PuzzleFixture::Seed(int seed) {
    ZEraseRandom::Generator().SetSeed(seed);
    engine::Random::Seed(seed);
}

Ref<ZEraseMapData> PuzzleFixture::Page(std::string_view sketch) {
    const bool hasHead = sketch.find("board\n") != std::string_view::npos;
    // The setting belongs to the head, so it comes before the line "board", which is put in here
    // if the sketch has none.
    const std::string text = fmt::format("levelProperty.isAutoShuffle = false\n{}{}", hasHead ? "" : "board\n", sketch);
    return ZEraseMapData::FromText(LevelFileFromSketch(text), "sketch");
}

Ref<ZEraseMap> PuzzleFixture::Board(std::string_view sketch) {
    return ZEraseMap::Make(*Page(sketch), nullptr, true);
}

std::string PuzzleFixture::Picture(const ZEraseMapBase& map) {
    constexpr std::string_view byKind = "#~.?abcdefXXXXXX-|*@+";
    std::string picture;
    for (int y = map.height() - 1; y >= 0; --y) {
        for (int x = 0; x < map.width(); ++x) {
            const ZEraseElement* piece = map.GetElementOrEmpty({x, y}, ZElementLayer::OBJECT);
            // Without a piece the bool is the index, 0 for '#' and 1 for '~'. With one, byKind has
            // to follow the order of the piece names.
            const size_t kind = piece ? size_t(piece->name()) : map.IsAirCell({x, y});
            picture += kind < byKind.size() ? byKind[kind] : 'X';
        }
        if (y > 0) picture += '/';
    }
    return picture;
}

}  // namespace game
