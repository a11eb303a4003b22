#include "FlowFixture.h"
#include "engine/core/Random.h"

namespace game {
namespace {

// Boards with everything on them, and a player who doesn't wait for anything to settle.
class ChaosTest : public FlowFixture {
protected:
    static std::string RandomSketch() {
        constexpr std::string_view legend = R"(limit = 12
            levelProperty.isAutoShuffle = true
            mouseRefreshCount = 1
            goal WOOD 3
            goal JAM 9
            creator a b c d e JAM_BAG1:1 BALLOON:1 COLLECTION1:1 JELLY_L1:3
            gifts * @ +
            A = SAND_L2
            B = BUBBLE
            C = CIRRUS_L2
            D = DIAMOND
            E = ENERGYBOMB_A 3
            F = FLAP true
            G = GIFT_BOX1
            H = SHELL2
            I = ICE_1
            J = JAM
            K = COLLECTION1_GEN1
            M = MOUSE_HOLE 1
            O = JEWELRY_BOX2
            P = SPREAD_SAND_JAR1
            S = STONE_L1
            T = CURTAIN 1:1:1:3
            U = UNIVERSALGEN2 LINE_H:3:2:2:create_universal_line_h
            W = WOOD_1
            X = MATCH_BOMB
            Z = GARDEN1
            x = in collectionTarget.collectPos
            board
        )";
        constexpr std::string_view seasoning = "ABCDEFGHIJKMOPSTUWX#~--||**@@++";
        std::string sketch(legend);
        for (int y = 6; y > 1; --y) {
            for (int x = 0; x < 7; ++x) {
                const size_t pick = engine::Random::Int(0, 2 * seasoning.size());
                sketch += pick < seasoning.size() ? seasoning[pick] : '?';
                sketch += x < 6 ? ' ' : '\n';
            }
        }
        return sketch + ". . ? ? ? ? ?\nZ . x x x x x";
    }

    void DoAnything() {
        const ZCoordinate at{engine::Random::Int(-1, 8), engine::Random::Int(-1, 8)};
        switch (engine::Random::Int(0, 12)) {
            case 0: flow->Spade(at); break;
            case 1: flow->BoomSet(at); break;
            case 2: flow->LineEraseV(at); break;
            case 3: flow->SingleTap(at); break;
            default: flow->Swap(at, at + ZEraseDefine::ALL_DIRS[engine::Random::Int(0, 4)]);
        }
    }
};

TEST_F(ChaosTest, EveryChainEndsWithEachPieceInItsPlaceAndNothingHeld) {
    for (int seed = 0; seed < 25; ++seed) {
        SCOPED_TRACE(seed);
        Seed(seed);
        Begin(RandomSketch(), true);
        for (int move = 0; move < 60 && listener->ends.empty(); ++move) {
            if (flow->operatableWhileSegmentsNotEmpty()) DoAnything();
            Tick(engine::Random::Int(1, 20));
        }
        Settle();
        if (flow->EnterBonusMode()) Settle();

        for (const ZEraseCell* cell : map->Cells()) {
            for (uint32_t layer = 0; layer < uint32_t(ZElementLayer::COUNT); ++layer) {
                const ZEraseElement* piece = cell->Get(ZElementLayer(layer));
                if (!piece) continue;
                EXPECT_THAT(piece->GetCoordinates(), testing::Contains(cell->coordinate()));
                EXPECT_EQ(piece->GetCommonValue(ZEraseElement::CommonIntKey::MATCHING), 0);
            }
        }
    }
    EXPECT_THAT(log.Lines(),
                testing::Each(testing::MatchesRegex("StartTimeline|StopTimeline|shuffleRound.*|Square_Erase")));
}

}  // namespace
}  // namespace game
