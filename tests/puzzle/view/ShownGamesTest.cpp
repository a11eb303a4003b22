#include "BoardViewFixture.h"

namespace game {
namespace {

// One test for each level of the default content.
class ShownGamesTest : public BoardViewFixture, public testing::WithParamInterface<int> {
protected:
    static constexpr int kMoves = 12;

    // Longer than a bounce and a flight, for which the player doesn't wait.
    bool ComeToRest(const BotGame& game) {
        constexpr float kFrame = 0.06f;
        float rested = 0;
        for (int frame = 0; frame < 3000 && !game.won; ++frame) {
            Step(kFrame);
            rested = game.IsPlayersTurn() && !TheBoard().animPlayer().isRunning() ? rested + kFrame : 0;
            if (rested > 0.5f) return true;
        }
        EXPECT_TRUE(game.won) << "the board never rests";
        return false;
    }
};

TEST_P(ShownGamesTest, AtRestEachPieceHasOneViewAtItsCell) {
    support::LoadDefaultTables();
    BotGame game(BotGame::Levels().at(GetParam()), 1 + GTEST_FLAG_GET(random_seed));
    while (ComeToRest(game) && game.moves < kMoves) {
        ASSERT_EQ(FaultOfViews(), "") << "after move " << game.moves;
        const Ref<ZBotAI::AIMove> move = game.Think();
        ASSERT_TRUE(move && game.Make(*move));
    }
    EXPECT_THAT(log.Lines(), testing::Each(testing::StartsWith("Operation check")));
}

INSTANTIATE_TEST_SUITE_P(Levels, ShownGamesTest, testing::Range(0, 18));

}  // namespace
}  // namespace game
