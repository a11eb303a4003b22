#include "BoardViewFixture.h"

namespace game {
namespace {

// The parameter counts the levels of the default content.
class ShownGamesTest : public BoardViewFixture, public testing::WithParamInterface<int> {
protected:
    ShownGamesTest() { support::LoadDefaultTables(); }

    void Play(const std::vector<int>& pages, int mostMoves) {
        SCOPED_TRACE(pages[0]);
        BotGame game(pages, 1);
        while (ComeToRest(game)) {
            ASSERT_EQ(FaultOfViews(), "") << "after move " << game.moves;
            if (game.moves == mostMoves) break;
            const Ref<ZBotAI::AIMove> move = game.Think();
            ASSERT_TRUE(move && game.Make(*move));
        }
        EXPECT_THAT(errors, testing::Each(testing::StartsWith("shuffleRound")));
    }

private:
    // False once the game is over. The rest is longer than a bounce, for which the animation player doesn't wait.
    bool ComeToRest(const BotGame& game) {
        float rested = 0;
        for (float frame = 0, waited = 0; waited < 200 && !game.won; waited += frame) {
            // Whole games shall not take minutes under the sanitizers, and now and then the phone is busy.
            frame = engine::Random::Float(0, 1) < 0.1f ? 0.33f : 0.1f;
            Step(frame);
            rested = game.IsPlayersTurn() && !TheBoard().animPlayer().isRunning() ? rested + frame : 0;
            if (rested > 0.45f) return true;
            if (rested == 0 && engine::Random::Float(0, 1) < frame) Interfere();
        }
        EXPECT_TRUE(game.won) << "the board never rests";
        return false;
    }

    // As an impatient player does, or a script, while pieces are still on their way.
    static void Interfere() {
        const auto pick = [](int below) { return engine::Random::Int(0, below); };
        if (pick(20) == 0) TheBoard().ReFillElements(*Level().eraseMap());
        if (pick(20) == 0 && Level().canOperate()) Level().eraseFlow().Shuffle();
        const ZCoordinate cell{pick(Level().eraseMap()->width()), pick(Level().eraseMap()->height())};
        Level().DragElement(cell, ZEraseDefine::ALL_DIRS[pick(4)]);
    }
};

TEST_P(ShownGamesTest, AtRestEachPieceHasOneViewAtItsCell) {
    const std::vector<std::vector<int>> levels = BotGame::Levels();
    Play(levels.at(GetParam()), 1000);
    Play(levels.at((GetParam() + 1) % levels.size()), 1);  // it gets the views of the first
}

INSTANTIATE_TEST_SUITE_P(Levels, ShownGamesTest, testing::Range(0, BotGame::LevelCount()));

}  // namespace
}  // namespace game
