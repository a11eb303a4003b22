#include "BoardViewFixture.h"

namespace game {
namespace {

class ShownGames : public BoardViewFixture {
protected:
    ShownGames() { support::LoadDefaultTables(); }

    void Play(const std::vector<int>& pages, int seed, int mostMoves, float frame) {
        SCOPED_TRACE(pages[0]);
        BotGame game(pages, seed);
        while (ComeToRest(game, frame)) {
            ASSERT_EQ(FaultOfViews(), "") << "after move " << game.moves;
            if (game.moves == mostMoves) break;
            const Ref<ZBotAI::AIMove> move = game.Think();
            ASSERT_TRUE(move && game.Make(*move));
        }
        EXPECT_THAT(errors, testing::Each(testing::StartsWith("shuffleRound")));
    }

private:
    // False once the game is over. The rest is longer than a bounce, for which the animation player doesn't wait.
    bool ComeToRest(const BotGame& game, float frame) {
        float rested = 0;
        for (float waited = 0; waited < 200 && !game.won; waited += frame) {
            Step(frame);
            rested = game.IsPlayersTurn() && !TheBoard().animPlayer().isRunning() ? rested + frame : 0;
            if (rested > 0.45f) return true;
            if (rested == 0 && engine::Random::Float(0, 1) < frame) DragAnywhere();
        }
        EXPECT_TRUE(game.won) << "the board never rests";
        return false;
    }

    // As an impatient player does, while pieces are still on their way.
    static void DragAnywhere() {
        const auto pick = [](int below) { return engine::Random::Int(0, below); };
        const ZCoordinate cell{pick(Level().eraseMap()->width()), pick(Level().eraseMap()->height())};
        Level().DragElement(cell, ZEraseDefine::ALL_DIRS[pick(4)]);
    }
};

// The parameter counts the levels of the default content.
class ShownGamesTest : public ShownGames, public testing::WithParamInterface<int> {};

TEST_P(ShownGamesTest, AtRestEachPieceHasOneViewAtItsCell) {
    Play(BotGame::Levels().at(GetParam()), 1, 6, 0.08f);
}

INSTANTIATE_TEST_SUITE_P(Levels, ShownGamesTest, testing::Range(0, 18));

// Minutes under the sanitizers. --gtest_also_run_disabled_tests runs it, and --gtest_random_seed picks other games.
TEST_F(ShownGames, DISABLED_AllLevelsToTheirEndOnOnePool) {
    for (const auto& pages : BotGame::Levels()) Play(pages, 2 + GTEST_FLAG_GET(random_seed), 1000, 0.05f);
}

}  // namespace
}  // namespace game
