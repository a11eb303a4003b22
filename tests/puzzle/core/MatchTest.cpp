/*
 * Checks what happens between two falls: finding matches and their centre, judging swaps, giving
 * hints, shuffling, and choosing cells for boosters. Boards come from sketches, and most results
 * are turned into short strings or coordinates. Where the code draws at random, a test either
 * repeats the call and collects the results, or expects what holds for every draw. The fixture
 * seeds both generators, so each run draws the same.
 */
#include "../PuzzleFixture.h"
#include "puzzle/core/board/Ranking.h"
#include "puzzle/core/board/ZPatternUtil.h"

#include <set>

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::UnorderedElementsAre;
using Key = ZEraseElement::CommonIntKey;

class MatchTest : public PuzzleFixture {
protected:
    // Gives each match as its name and number of pieces, in the order found, as in "THREE 3, THREE
    // 3".
    static std::string Matches(const ZEraseMap& map) {
        std::string text;
        for (const ZErasePattern& match : ZPatternUtil::FindErasePatterns(map)) {
            text +=
                fmt::format("{}{} {}", text.empty() ? "" : ", ", engine::EnumName(match.name), match.elements.size());
        }
        return text;
    }
    // The cell must hold a piece in this layer, as the pointer is not checked.
    static ZEraseElement& At(const ZEraseMap& map, ZCoordinate at) {
        return *map.GetElement(at, ZElementLayer::OBJECT);
    }
};

TEST_F(MatchTest, ShapesAreKnownAndTheMoreValuableTakesTheCells) {
    // The number counts all pieces taken, so a line of five with two more hanging from it gives 7.
    // A piece in a vine cannot be matched, but one under jelly can.
    const std::pair<const char*, const char*> cases[] = {
        {"a a b a", ""},
        {"a a a", "THREE 3"},
        {"a\na\na", "THREE 3"},
        {"a a a a", "FOUR_ONE_LINE_H 4"},
        {"a\na\na\na", "FOUR_ONE_LINE_V 4"},
        {"a\na\na\na\na", "FIVE_ONE_LINE 5"},
        {"a a a a a a", "FIVE_ONE_LINE 6"},
        {"a a a a a\n. . a . .\n. . a . .", "FIVE_ONE_LINE 7"},
        {"a a a\n. . a\n. . a", "L_STYLE 5"},
        {"a . .\na . .\na a a", "L_STYLE 5"},
        {"a a a\na . .\na . .", "L_STYLE 5"},
        {". . a\n. . a\na a a", "L_STYLE 5"},
        {"a a a\n. a .\n. a .", "T_STYLE 5"},
        {"a . .\na a a\na . .", "T_STYLE 5"},
        {". a .\n. a .\na a a", "T_STYLE 5"},
        {". . a\na a a\n. . a", "T_STYLE 5"},
        {". a .\na a a\n. a .", "CROSS_STYLE 5"},
        {"a a\na a", "SQUARE 4"},
        {"a a .\na a a", "SQUARE 5"},
        {"a a\na a\na a", "SQUARE 6"},
        {"a . .\na a a", "THREE 3"},
        {". . a a a\na a a . .", "THREE 3, THREE 3"},
        {"* * *", ""},
        {"v = CIRRUS_L1\nboard\na av a", ""},
        {"j = JELLY_L1\nboard\na aj a", "THREE 3"},
    };
    for (const auto& [sketch, expected] : cases) {
        const auto map = Board(sketch);
        EXPECT_EQ(Matches(*map), expected) << sketch;
        // FindEasyPattern looks from a single cell, so on a board with a match at least one cell
        // must report it.
        const auto isInOne = [&](const ZEraseCell* cell) {
            return ZPatternUtil::FindEasyPattern(*map, cell->coordinate()).has_value();
        };
        if (*expected) EXPECT_TRUE(std::ranges::any_of(map->Cells(), isInOne)) << sketch;
    }
}

TEST_F(MatchTest, TheCentreIsTheMovedPieceElseTheLastToLandButNoCoveredOne) {
    const auto map = Board("j = JELLY_L1\nboard\na a aj a");
    const auto centre = [&] { return ZPatternUtil::FindErasePatterns(*map).at(0).center.x; };
    // Nothing has been moved and no landing is recorded, so the last piece of the row is taken.
    EXPECT_EQ(centre(), 3);
    At(*map, {1, 0}).SetCommonValue(Key::FALL_ENDED, 9);
    EXPECT_EQ(centre(), 1);
    // The moved piece is the one under jelly, which cannot be the centre. The choice is then drawn
    // among the other three, and the recorded landing of piece 1 gives it no advantage.
    At(*map, {2, 0}).SetCommonValue(Key::OPERATED, 1);
    std::set<int> centres;
    for (int i = 0; i < 40; ++i) centres.insert(centre());
    EXPECT_THAT(centres, ElementsAre(0, 1, 3));
    At(*map, {0, 0}).SetCommonValue(Key::OPERATED, 1);
    EXPECT_EQ(centre(), 0);
}

TEST_F(MatchTest, PiecesThatAreHeldOrStillSlidingMakeNoMatchYet) {
    const auto map = Board("a a a");
    // A move still noted in dropInfo keeps the piece out of the search over the whole board, but
    // not out of the one that starts from given pieces.
    At(*map, {1, 0}).dropInfo.AddDrop({1, 1}, {1, 0}, 0, ZEraseDropType::NORMAL);
    EXPECT_EQ(Matches(*map), "");
    EXPECT_TRUE(ZPatternUtil::FindOneErasePattern(*map, {&At(*map, {0, 0})}));
    // A piece that already belongs to a match is left out of that search as well.
    At(*map, {1, 0}).SetCommonValue(Key::MATCHING, 1);
    EXPECT_FALSE(ZPatternUtil::FindOneErasePattern(*map, {&At(*map, {0, 0})}));
}

TEST_F(MatchTest, StonesShelterWhatLiesBehindThem) {
    const auto map = Board("S = STONE_L1\nboard\n. . . . .\n. . S . .\n. . . S .\n. S . . .\n. . . . .");
    std::string sheltered;
    for (int y = 4; y >= 0; --y) {
        // Seen from <2,2>, the cell <2,4> lies behind the stone at <2,3> and <4,2> behind the one
        // at <3,2>. The stones themselves are not sheltered.
        for (int x = 0; x < 5; ++x) sheltered += ZPatternUtil::isExploreBlocked({2, 2}, {x, y}, *map) ? 'x' : '.';
        sheltered += '/';
    }
    EXPECT_EQ(sheltered, ".xxxx/...xx/....x/x...x/xx.../");
}

TEST_F(MatchTest, TheHintIsTheMostValuableMove) {
    // Expected are the pattern, the two cells to swap and the number of pieces. Two special pieces
    // side by side give NONE with 2, and of several such pairs the better one is chosen. In the
    // last board the L_STYLE of five beats the THREE on the left.
    const std::pair<const char*, const char*> cases[] = {
        {"a b a b", "none"},
        {"a a b a", "THREE <3,0><2,0> 3"},
        {"- *", "NONE <0,0><1,0> 2"},
        {"- | # * @", "NONE <3,0><4,0> 2"},
        {"@ @ # a a b a", "THREE <6,0><5,0> 3"},
        {"# # a # # d # # #\na a b a # d # # #\n# # # # d e d d #", "L_STYLE <4,0><5,0> 5"},
    };
    for (const auto& [sketch, expected] : cases) {
        const auto map = Board(sketch);
        const std::string before = Picture(*map);
        const std::optional<HintMove> hint = map->GetHintMove();
        EXPECT_EQ(hint ? fmt::format("{} {}{} {}", engine::EnumName(hint->patternName), hint->from.ToString(),
                                     hint->to.ToString(), hint->cos.size())
                       : "none",
                  expected);
        EXPECT_EQ(map->HasPossibleMove(), hint.has_value()) << sketch;
        // Looking for a hint must leave the board as it was.
        EXPECT_EQ(Picture(*map), before);
    }
}

TEST_F(MatchTest, ACellThatWillBeFilledOrIsHeldCannotBeSwapped) {
    const auto map = Board("creator a\ni = ICE_1\nboard\n.0 b # . . d e fi");
    // Whether an empty cell will still be filled is worked out here, so this has to come before
    // CanSwap.
    map->UpdateDropState();
    std::string swappable;
    for (int x = 0; x < 7; ++x) swappable += map->CanSwap({x, 0}, {x + 1, 0}) ? 'y' : 'n';
    // Column 0 waits for a new piece, 2 is a hole and 7 is under ice. Columns 3 and 4 are both
    // empty, so there is nothing to swap, but the piece in 5 may move into the empty 4.
    EXPECT_EQ(swappable, "nnnnyyn");
    map->GetCell(5, 0)->BlockCount = 1;
    EXPECT_FALSE(map->CanSwap({5, 0}, {6, 0}));
}

TEST_F(MatchTest, AShuffleLeavesAMoveAndNoMatchAndKeepsStacksTogether) {
    for (int seed = 0; seed < 20; ++seed) {
        // Seeded before the board is made, so that each round has a shuffle of its own and can be
        // repeated.
        Seed(seed * 100);
        const auto map = Board("j = JELLY_L1\nv = CIRRUS_L1\nboard\na b d a\nb d a b\nfj a b d\nev b d a");
        ASSERT_TRUE(map->Shuffle());
        EXPECT_EQ(Matches(*map), "");
        EXPECT_TRUE(map->HasPossibleMove());
        // The piece in the vine is held and keeps its cell.
        EXPECT_EQ(At(*map, {0, 0}).name(), ZElementName::NORMAL_E);
        for (const ZEraseCell* cell : map->Cells()) {
            // There is one f and one jelly, so they must be found in the same cell wherever the
            // shuffle has put them.
            EXPECT_EQ(cell->Get(ZElementLayer::JELLY) != nullptr,
                      At(*map, cell->coordinate()).name() == ZElementName::NORMAL_F);
        }
    }
}

TEST_F(MatchTest, AShuffleThatCannotSucceedPutsEveryPieceBack) {
    // In one row, four equal pieces always match, and four different ones never have a move.
    for (const char* sketch : {"a a a a", "a b d e"}) {
        const auto map = Board(sketch);
        const int first = At(*map, {0, 0}).id();
        EXPECT_FALSE(map->CheckAndShuffle(true));
        // Ids grow by one along the row, so they show that the very same pieces are back, not just
        // pieces of the same kind.
        for (int x = 0; x < 4; ++x) EXPECT_EQ(At(*map, {x, 0}).id(), first + x);
    }
    EXPECT_THAT(log.Lines(), Contains("shuffleRound = 51"));
}

TEST_F(MatchTest, BoostersLandOnFreePlainPiecesApartOrSideBySide) {
    using enum ZElementName;
    const auto map = Board("i = ICE_1\nv = CIRRUS_L1\nboard\na b # . # di ev *");
    for (int i = 0; i < 10; ++i) {
        const std::vector<ZCoordinate> apart = map->FindItemReplace({LINE_H, BOMB, BOMB, BOMB}, false);
        // Only columns 0, 1 and 3 will do, so one of the four boosters finds no place.
        ASSERT_EQ(apart.size(), 3);
        // The first goes to 0 or 1, the second to 3, which is not next to it, and the third to
        // what is left: 1, 3, 0 for example.
        EXPECT_THAT(apart, ElementsAre(apart[0], ZCoordinate{3, 0}, ZCoordinate{1 - apart[0].x, 0}));
        EXPECT_THAT(map->FindItemReplace({LINE_H, BOMB}, true),
                    UnorderedElementsAre(ZCoordinate{0, 0}, ZCoordinate{1, 0}));
    }
    EXPECT_THAT(Board(". .\n. .")->FindItemReplace({BOMB, BOMB}, true),
                UnorderedElementsAre(ZCoordinate{0, 0}, ZCoordinate{1, 0}));
    EXPECT_TRUE(Board("itemBoosterConfig.normal = 0\nboard\na b")->FindItemReplace({BOMB}, false).empty());
}

TEST_F(MatchTest, RankingTakesTheBestAndDrawsAmongEquals) {
    using Scores = match3::tools::MathUtil::ScoresByCell;
    const auto winners = [](const Scores& scores) {
        std::set<int> columns;
        for (int i = 0; i < 30; ++i) columns.insert(match3::tools::MathUtil::GetMaxIndex(scores).x);
        return columns;
    };
    // Scores are compared from the first on, so {2, 1, 0} beats {2, 0, 0}, and {1, 5, 5} is out at
    // once.
    EXPECT_THAT(winners({{{1, 0}, {2, 0, 0}}, {{2, 0}, {2, 1, 0}}, {{3, 0}, {1, 5, 5}}}), ElementsAre(2));
    // The comparison ends at a score where the best is 0, so the 9 behind it does not count. In
    // the next case no such zero comes before the third score, and it decides.
    EXPECT_THAT(winners({{{1, 0}, {1, 0, 0}}, {{2, 0}, {1, 0, 9}}}), ElementsAre(1, 2));
    EXPECT_THAT(winners({{{1, 0}, {1, 1, 1}}, {{2, 0}, {1, 1, 1}}, {{3, 0}, {1, 1, 0}}}), ElementsAre(1, 2));
    // If already the first score is 0 for all, nobody wins and the result is the coordinate <0,0>,
    // which is not among the cells given.
    EXPECT_THAT(winners({{{1, 0}, {0, 0, 0}}, {{2, 0}, {0, 0, 0}}}), ElementsAre(0));
}

}  // namespace
}  // namespace game
