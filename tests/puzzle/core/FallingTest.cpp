#include "../PuzzleFixture.h"

namespace game {
namespace {

using FallingTest = PuzzleFixture;

TEST_F(FallingTest, EachTurnMovesAPieceOneCellAndLeavesAGap) {
    const auto map = Board("c\nb\na\n.\n.");
    for (const char* expected : {"c/b/./a/.", "c/./b/./a", "./c/./b/a", "././c/b/a"}) {
        EXPECT_FALSE(map->DropOneSeg().empty());
        EXPECT_EQ(Picture(*map), expected);
    }
    EXPECT_TRUE(map->DropOneSeg().empty());
}

}  // namespace
}  // namespace game
