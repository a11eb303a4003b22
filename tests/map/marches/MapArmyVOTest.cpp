#include "map/marches/MapArmyVO.h"

#include "foundation/device/GameMain.h"
#include "map/MapFixture.h"
#include "map/framework/CityFacts.h"
#include "map/framework/layout/MapUtils.h"

namespace game {
namespace {

using testing::ElementsAre;
using enum ArmyState;

// Marches go between the cells (0, 0) and (10, 0), which lie at x = -0.5 and -10.5, a cell a second.
class MarchTest : public MapFixture {
protected:
    MarchTest() { store.CreateOrRetrive("m", march); }

    void SendOut(int type, int remainTime = 10'000, float ratio = 1) {
        march->UpdateFrom("owner", 0, 0, 10, 0, remainTime, 10'000, 10'000, ratio, 1, type, 0, "");
    }
    void SendBack(int type) { march->UpdateFrom("owner", 10, 0, 0, 0, 10'000, 10'000, 10'000, 1, 2, type, 0, ""); }

    void Run(float seconds) {
        for (int frame = 0; frame < seconds * 8; ++frame) {
            Step(0.125f);
            GameMain::Update();
        }
    }

    // The states that follow, each with the seconds from now at which it began.
    std::vector<std::pair<ArmyState, float>> StatesWithin(float seconds) {
        std::vector<std::pair<ArmyState, float>> states;
        float now = 0;
        const Subscription heard = march->onStateChange.Add([&](ArmyState state) { states.emplace_back(state, now); });
        for (now = 0.125f; now <= seconds; now += 0.125f) Run(0.125f);
        return states;
    }

    MapArmyVOContent& store = MapArmyVOContent::instance();
    Ref<MapArmyVO> march;
};

TEST_F(MarchTest, MovesByTheClockAndLeavesTheStoreAFrameAfterItsArrival) {
    MapCellOffset::GetWorldPosOffsetByGridPos = [](int, int) { return Vector3{0, 2, 9}; };
    SendOut(5, 6000);
    EXPECT_FLOAT_EQ(march->posX(), -4.5f);
    Run(2);
    EXPECT_EQ(march->position(), (Vector2{6.5f, 2.5f}));  // the tree's x runs the other way
    Run(4.125f);
    EXPECT_EQ(march->posX(), -10.5f);
    Run(0.125f);
    EXPECT_EQ(store.Get("m"), nullptr);
    EXPECT_FALSE(march->visible());
    EXPECT_TRUE(GameMain::onNativeUpdate.Empty());
}

TEST_F(MarchTest, OddTimesAndWaysKeepItOnItsLine) {
    SendOut(5, 6000, 2);
    EXPECT_EQ(march->posX(), -0.5f);
    march->UpdateFrom("", 0, 0, 10, 0, 9000, 5000, 10'000, 1, 1, 5, 0, "");
    Run(0.125f);
    EXPECT_FLOAT_EQ(march->posX(), -5.5f);  // no more than the total time remains
    march->UpdateFrom("", 0, 0, 10, 0, 1000, 1000, 0, 1, 1, 5, 0, "");
    EXPECT_EQ(march->posX(), -10.5f);
    march->UpdateFrom("", 3, 0, 3, 0, 1000, 1000, 1000, 1, 1, 5, 0, "");
    EXPECT_EQ(march->posX(), -3.5f);
}

TEST_F(MarchTest, FightersStopShortOfTheirTarget) {
    for (const auto& [type, x] : {std::pair{10, -9.75f}, {4, -7.9f}}) {
        SendOut(type);
        Run(30);
        EXPECT_EQ(march->armyState(), Battle) << type;
        EXPECT_NEAR(march->posX(), x, 0.1f) << type;
    }
}

TEST_F(MarchTest, GoesThroughEachEndOfABattleAndIsSentOutAgain) {
    const struct {
        int type;
        std::optional<bool> won;
        std::vector<std::pair<ArmyState, float>> states;
    } battles[] = {
        {1, true, {{Victory, 2.125f}, {SmoothReturn, 4.125f}, {Return, 6.125f}}},
        {1, std::nullopt, {{Return, 2.125f}}},
        {34, true, {{Victory, 2.125f}, {SmoothReturn, 6.125f}, {Return, 8.125f}}},
        {34, false, {{Lose, 2.125f}, {Return, 4.125f}}},
    };
    for (const auto& [type, won, states] : battles) {
        SendOut(type);
        EXPECT_THAT(StatesWithin(15), ElementsAre(std::pair(Battle, 9.375f)));
        if (won) march->BattleOver(*won, "foe");
        SendBack(type);
        EXPECT_FLOAT_EQ(march->posX(), -9.75f);
        EXPECT_EQ(StatesWithin(9), states);
        EXPECT_NEAR(march->posX(), -1.5f, 0.001f);
    }
}

TEST_F(MarchTest, TellsEveryAssignmentAndBlendsBackForASecond) {
    SendBack(1);
    int told = 0;
    const Subscription heard = march->onStateChange.Add([&](ArmyState) { ++told; });
    march->set_armyState(PosNoNpc);
    march->set_armyState(PosNoNpc);
    EXPECT_EQ(told, 2);
    EXPECT_THAT(StatesWithin(2), ElementsAre(std::pair(Return, 1.0f)));
}

TEST_F(MarchTest, ARefreshRemovesThoseThatAreNoLongerListed) {
    Ref<MapArmyVO> kept, added;
    EXPECT_TRUE(store.CreateOrRetrive("kept", kept));
    store.MarkOld();
    EXPECT_FALSE(store.CreateOrRetrive("kept", kept));
    store.MarkNew("kept");
    store.RemoveOld();
    EXPECT_EQ(store.Get("m"), nullptr);
    EXPECT_EQ(store.Get("kept"), kept.Get());

    store.Recycle(*march);  // a second time
    store.CreateOrRetrive("added", added);
    EXPECT_EQ(added, march);
    EXPECT_NE(store.Get(), march);
}

TEST_F(MarchTest, OneThatAListenerMakesWhileAnotherIsTakenForItsIdIsTheOnlyOne) {
    Ref<MapArmyVO> made, given;
    const Subscription heard = march->onStateChange.Add([&](ArmyState) {
        if (!made) store.CreateOrRetrive("twin", made);
    });
    store.Remove("m");
    EXPECT_FALSE(store.CreateOrRetrive("twin", given));
    EXPECT_EQ(given, made);
    EXPECT_FALSE(march->visible());
}

}  // namespace
}  // namespace game
