#include "../PuzzleFixture.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/core/tables/ZTableManager.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Pair;

class PlayStateTest : public PuzzleFixture {
protected:
    static Ref<ZEraseMapData> Head(std::string_view head) { return Page(fmt::format("{}\nboard\na", head)); }
    static Ref<ZEraseRuntimeData> Play(std::string_view head, ZGameMode mode = ZGameMode::NORMAL, int moveDelta = 0) {
        const auto page = Head(head);
        const auto extra = ZEraseMapExtraData::Make(*page);
        extra->AdjustMove(moveDelta);
        return ZEraseRuntimeData::Make(1, {page}, {}, {{"bomb", 2}}, extra, mode);
    }
};

TEST_F(PlayStateTest, TheRandomSourceGivesItsFixedRowAndSpendsFixedDraws) {
    ZConsistentRandom source(1);
    EXPECT_THAT((std::array{source.Range(0, 9), source.Range(0, 9)}), ElementsAre(7, 9));
    EXPECT_NEAR(source.Random(), 0.2000806, 1e-7);

    std::vector items = {0, 1, 2};
    ZEraseRandom::ArrayShuffle(items);  // draws 2, 1 and 0
    EXPECT_THAT(items, ElementsAre(0, 1, 2));
    EXPECT_THAT(ZEraseRandom::RandomPut(2, 9), ElementsAre(true, true));
    EXPECT_EQ(ZEraseRandom::Generator().seed, 4);
    EXPECT_EQ(ZEraseRandom::RandomElementByWeight(items, std::array{0, 0, 0}), 2);
    EXPECT_EQ(ZEraseRandom::RandomElementByWeight(items, std::array{0, 5, 0}), 1);
}

TEST_F(PlayStateTest, CreatorsFollowTheirWeightsAndBudgets) {
    const auto count = [](std::string_view head, ZElementName kind) {
        ZEraseElementCreator creator(*Head(head), nullptr);
        int found = 0;
        for (int i = 0; i < 2000; ++i)
            found += (creator.DropElement({}).name == kind) + (creator.RollJelly({}) == kind);
        return found;
    };
    EXPECT_NEAR(count("creator a:1 b:3", ZElementName::NORMAL_B), 1500, 80);
    EXPECT_NEAR(count("creator a JELLY_L1:40", ZElementName::JELLY_L1), 2000 * 41 / 101, 80);
    EXPECT_EQ(count("creator JELLY_L1:40 a", ZElementName::JELLY_L1), 0);
    EXPECT_EQ(count("jamBagCountLimit = 2\ncreator JAM_BAG1 a", ZElementName::JAM_BAG1), 2);
}

TEST_F(PlayStateTest, ProtectionFavoursTheColoursOfTheGoal) {
    const auto page = Head("goal NORMAL_E 9\ncreator a b d e f");
    const auto extra = ZEraseMapExtraData::Make(*page);
    extra->OpenProtect();
    EXPECT_THAT(extra->defaultDropWeightModify, ElementsAre(Pair(ZElementName::NORMAL_E, 15), Pair(testing::_, 15)));
    ZEraseMap::Make(*page, extra, true);
    EXPECT_THAT(log.Lines(), Contains("Modify drop NORMAL_E 100000->150000"));
    EXPECT_THROW(extra->OpenProtect(), std::logic_error);
}

TEST_F(PlayStateTest, KindsCountForTheirTargets) {
    using enum ZElementName;
    ZEraseGoal goal;
    goal.Load(*Head("goal WOOD 4\ngoal DIKUAI_DIANCHI 2\ngoal DIKUAI_DIANCH 2\ngoal JAM 1\ngoal SPREAD_SAND 12"));
    for (const ZElementName kind :
         {WOOD_1, WOOD_4, COLOR_BOX1, DIKUAI_DIANCHI, DIKUAI_DILEI, SPREAD_SAND_JAR1, SPREAD_SAND})
        goal.CollectElement(kind);
    for (const ZElementName kind : {JAM, JAM, SPREAD_SAND, WOOD_1}) goal.GenerateElement(kind);
    EXPECT_EQ(goal.GetTargetLeftBiMsg(), "WOOD_50,DIKUAI_DIANCHI_50,DIKUAI_DIANCH_100,JAM_0,SPREAD_SAND_75");
    EXPECT_THAT(log.Lines(), ElementsAre(testing::StartsWith("sketch, goal DIKUAI_DIANCH: nothing counts")));
    EXPECT_FALSE(goal.IsTargetFinished());
    goal.DebugFinshGoal();
    EXPECT_TRUE(goal.IsTargetFinished());
    goal.Load(*Head("goal COIN 0"));
    EXPECT_FALSE(goal.IsTargetFinished());

    // What lies on the board lies on its target's layer.
    for (const auto& row : ZTableManager::Instance().GetM3Element().entries()) {
        const ZElementLayer layer = ZTargetHelper::GetTargetLayer(ZTargetHelper::GetTarget(row->Id));
        EXPECT_TRUE(layer == row->Layer || layer == ZElementLayer::NONE) << engine::EnumName(row->Id);
    }
}

TEST_F(PlayStateTest, MovesAndTimeStayWithinTheirBounds) {
    EXPECT_EQ(Play("", ZGameMode::NORMAL, -30)->moveLeft, 1);
    EXPECT_EQ(Play("", ZGameMode::CHALLENGE, -30)->moveLeft, 25);
    const auto challenge = Play("", ZGameMode::CHALLENGE);
    challenge->recommendMoveLeft = 3;
    for (int i = 0; i < 2; ++i) challenge->DoBonusOnce();
    EXPECT_EQ(challenge->recommendMoveScore, 3);
    EXPECT_EQ(Play("goal COIN 0", ZGameMode::NORMAL, -30)->moveLeft, 25);

    const auto moves = Play("limit = 3");
    moves->CostMoveOrTime(5);
    EXPECT_THAT((std::array{moves->moveLeft, moves->moveUsed}), ElementsAre(1, 2));
    moves->DoMove();
    moves->DoMove();
    EXPECT_THAT((std::array{moves->moveLeft, moves->moveUsed}), ElementsAre(0, 4));
    EXPECT_TRUE(moves->IsLevelEnded());

    const auto timed = Play("mode = 1\nlimit = 10");
    timed->DoMove();
    timed->DecreaseTime(2.5f);
    EXPECT_THAT((std::array{timed->moveUsed, timed->GetBonusStep()}), ElementsAre(0, 2));
    timed->DecreaseTime(9);
    EXPECT_TRUE(timed->IsLevelEnded() && timed->GetBonusStep() == 0);
}

TEST_F(PlayStateTest, SpecialsPayCoinsOrEveryFewATicket) {
    const auto reward = [](ZGameMode mode) {
        const auto play = Play("", mode);
        for (int i = 0; i < 4; ++i) play->IncreaseBonus(ZElementName::BOMB);
        return play->bonusScore;
    };
    EXPECT_EQ(reward(ZGameMode::NORMAL), 12);
    EXPECT_EQ(reward(ZGameMode::CHALLENGE), 2);
    ZTableManager::Instance().LoadOneTable("game_config", R"([{"id": 1}])");
    EXPECT_EQ(reward(ZGameMode::CHALLENGE), 1);
    ZTableManager::Instance().LoadOneTable("game_config", "[]");
    EXPECT_THROW(reward(ZGameMode::NORMAL), ZTableException);
}

}  // namespace
}  // namespace game
