/*
 * Checks how pieces fall, slide, pass worm holes and are replaced by new ones. Each test draws a
 * board as a sketch, advances it turn by turn with DropOneSeg and compares the picture, or the
 * moves noted in a piece's dropInfo. Row 0 is the bottom row, while sketches and pictures start at
 * the top.
 */
#include "../PuzzleFixture.h"

namespace game {
namespace {

class FallingTest : public PuzzleFixture {
protected:
    // The number of turns is fixed, because boards whose worm holes feed each other never come to
    // rest.
    static std::string Settle(ZEraseMap& map) {
        for (int turn = 0; turn < 60; ++turn) map.DropOneSeg();
        return Picture(map);
    }

    // Each move becomes its type and state, then the cells it leads from and to, as in "AIR1
    // <0,2><0,1>;".
    static std::string Way(const ZEraseMap& map, ZCoordinate at) {
        std::string way;
        for (const ZDropInfo::Move& move : map.GetElement(at, ZElementLayer::OBJECT)->dropInfo.moves) {
            way += fmt::format("{}{} {}{};", engine::EnumName(move.dropType), move.state, move.from.ToString(),
                               move.to.ToString());
        }
        return way;
    }
};

TEST_F(FallingTest, EachTurnMovesAPieceOneCellAndLeavesAGap) {
    const auto map = Board("c\nb\na\n.\n.");
    // A piece moves only if the cell below was empty when the turn began. So b stays in the first
    // turn, while a leaves the cell under it, and c starts one turn after b.
    for (const char* expected : {"c/b/./a/.", "c/./b/./a", "./c/./b/a", "././c/b/a"}) {
        EXPECT_FALSE(map->DropOneSeg().empty());
        EXPECT_EQ(Picture(*map), expected);
    }
    EXPECT_TRUE(map->DropOneSeg().empty());
}

TEST_F(FallingTest, PiecesFindTheirWay) {
    const std::pair<const char*, const char*> cases[] = {
        {"S = STONE_L1\nboard\na S b\nc . d", ".Xb/cad"},  // round a stone, from the left first
        {"a\n#\n.", "a/#/."},                              // not across a hole
        {"a\n~\n~\n.", "./~/~/a"},                         // across air
        {"worm 0,0 2,1\nboard\nb # .\na # .", ".#b/.#a"},  // through a worm hole
        {"v = CIRRUS_L1\nboard\nb\nav\n.", "b/a/."},       // not out of a vine
        {"creator a\nboard\nb .\n# .\n. .", "ba/#a/aa"},   // new ones, also sideways
        {"creator a\nlevelProperty.isGenNewUnit = false\nboard\n.", "."},
        {"creator a\nprePlacedElement = [{\"elements\": [\"BOMB\", \"RANDOM\", \"NORMAL_B\"]}]\nboard\n.\n.\n.\n.",
         "a/b/a/*"},
        {"levelProperty.dropDirection = 1\nboard\n. . a b", "ab.."},
        {"levelProperty.dropDirection = 2\nboard\na b . .", "..ab"},
        {"levelProperty.dropDirection = 3\nboard\n.\n.\na", "a/./."},
        {"levelProperty.dropDirection = 0\nboard\na\n.", "a/."},  // each cell feeds itself
        {"worm 0,0 2,0\nworm 2,0 0,0\nboard\n. a .", ".a."},      // two feed each other
        {"worm 0,0 0,2\nboard\na\nb\n.", "./b/a"},                // round and round, until nothing else changes
    };
    for (const auto& [sketch, expected] : cases) EXPECT_EQ(Settle(*Board(sketch)), expected) << sketch;
    EXPECT_THAT(log.Lines(), testing::Contains("sketch, wormHole: what falls into <0,0> comes back to it"));
}

TEST_F(FallingTest, AWormHoleFeedsAlsoWhatIsEmptiedJustAsAnotherCellHasBeenFilled) {
    const auto map = Board("creator a\nworm 0,0 1,1\nboard\na a\na a");
    for (int time = 0; time < 3; ++time) {
        // The piece at the exit <1,1> drops into this gap, and the one at the entrance <0,0> has
        // to follow through the hole.
        map->RemoveElement({1, 0}, ZElementLayer::OBJECT);
        for (int turn = 0; turn < 20 && Picture(*map) != "aa/aa"; ++turn) map->DropOneSeg();
        EXPECT_EQ(Picture(*map), "aa/aa");
    }
}

TEST_F(FallingTest, ACellWaitsForWhatWillComeStraightDown) {
    const auto map = Board("creator a\nboard\n# .0\nb .\nd .");
    // The cell <1,0> is empty and b could slide into it, but a new piece is on its way down that
    // column.
    map->DropOneSeg();
    EXPECT_EQ(Picture(*map), "#a/b./d.");
    // The block stops the column halfway, and still b does not take the place of what comes later.
    map->GetCell(1, 1)->BlockCount = 1;
    EXPECT_EQ(Settle(*map), "#a/b./d.");
}

TEST_F(FallingTest, TheWayIsNotedForTheViewAndCoversTravelAlong) {
    const auto map = Board("j = JELLY_L1\ncreator b\nspecial d\nworm 0,0 2,0\nboard\naj # .1\n~ # #\n. # .");
    Settle(*map);
    // The worm hole is noted as two moves: out below the entrance, to <0,-1>, and in from above
    // the exit, from <2,1>.
    EXPECT_EQ(Way(*map, {2, 0}), "AIR1 <0,2><0,1>;AIR2 <0,1><0,0>;TRANS1 <0,0><0,-1>;TRANS2 <2,1><2,0>;");
    EXPECT_EQ(Way(*map, {2, 2}), "GENERATE1 <2,2><2,2>;");
    EXPECT_TRUE(map->GetElement({2, 0}, ZElementLayer::JELLY));
}

TEST_F(FallingTest, NewPiecesBecomeCollectiblesWhileTheLevelNeedsMore) {
    const auto map = Board(R"(creator a
        collectionTarget = {"isTarget": true, "total": 3, "min": 2, "elements": ["COLLECTION2"]}
        ^ = in collectionTarget.genPos
        F = COLLECTION1
        board
        . .^ .^ F)");
    // F counts towards the minimum of 2, so only one of the two marked cells gets a collectible.
    EXPECT_EQ(Settle(*map), "aXaX");
    EXPECT_FALSE(map->GetCell(1, 0)->canShuffle());
    for (const int x : {1, 2, 3}) map->RemoveElement({x, 0}, ZElementLayer::OBJECT);
    // One more makes 3, the total, so the other marked cell gets a plain piece.
    EXPECT_EQ(Settle(*map), "aXaa");
}

}  // namespace
}  // namespace game
