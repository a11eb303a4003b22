#include "map/NodeFixture.h"

#include <map>
#include <random>

namespace game {
namespace {

using testing::ElementsAre;
using NodeRegistry = NodeFixture;

TEST_F(NodeRegistry, AKindHasOneStoreAndWithoutOneNoNodes) {
    EXPECT_THAT([&] { nodes.AddContent(7, *MakeRef<MapNodeResVOContent>()); },
                testing::ThrowsMessage<std::exception>("MapEntityPool with type 7 is existed."));
    Ref<MapNodeVO> field, other;
    EXPECT_TRUE(nodes.CreateOrRetrive(Field, 5, field));
    EXPECT_FALSE(nodes.CreateOrRetrive(Camp, 5, other));
    EXPECT_EQ(other, field);
    EXPECT_FALSE(nodes.CreateOrRetrive(99, 6, other));
    EXPECT_FALSE(other);
}

TEST_F(NodeRegistry, WindowsIntersectByTheirInclusiveBounds) {
    nodes.Initialise({1800, 1800});
    EXPECT_EQ(nodes.MapNodes().minimum(), (Vector2Int{1778, 1764}));
    EXPECT_EQ(nodes.MapNodes().maximum(), (Vector2Int{1822, 1836}));

    const auto other = nodes.GetNodeDictionary();
    other->Merge({1822, 1800});
    MapNodeVO& node = Report(Field, 1);
    EXPECT_FALSE(other->IsIntersection(nodes.MapNodes()));  // it has no nodes
    other->Add(1, node);
    EXPECT_TRUE(other->IsIntersection(nodes.MapNodes()));
    other->Initialise({1845, 1800});
    EXPECT_FALSE(other->IsIntersection(nodes.MapNodes()));
    other->Initialise({22, 36});
    EXPECT_TRUE(other->IsIntersection(nodes.MapNodes()));  // a corner that looks unset
}

// Reports, removals and changes of kind at random, while the queue of old windows lags behind.
TEST_F(NodeRegistry, MovingWindowsLoseNoLiveNodeAndKeepNoDeadOne) {
    constexpr int kinds[] = {Field, Camp, Building};
    std::mt19937 random(7);
    std::map<int, MapNodeVO*> reported;
    for (int move = 0; move < 300; ++move) {
        nodes.ExchangeNodes();
        reported.clear();
        const int first = random() % 30;
        for (int index = first; index < first + 20; ++index) {
            if (random() % 4 == 0) continue;
            reported[index] = &Report(kinds[(index + (random() % 8 == 0)) % 3], index);
            if (random() % 6 != 0) continue;
            ASSERT_TRUE(nodes.Destroy(index));
            ASSERT_NE(nodes.GetNode(index), reported[index]);
            reported.erase(index);
        }
        nodes.RecycleLastNodes();
        if (move % 3 != 2) continue;
        for (int i = 0; i < 3; ++i) nodes.RecycleExchangeNodes();

        for (const auto& [index, node] : reported) ASSERT_EQ(nodes.GetNode(index), node);
        int live = 0;
        for (const int kind : kinds) live += nodes.GetNodes(kind).Count();
        ASSERT_EQ(live, nodes.Nodes().Count());
        for (const auto& [index, node] : nodes.Nodes()) {
            ASSERT_TRUE(node->visible() && node->index() == index && nodes.GetNodes(node->type())[index] == node);
            ASSERT_TRUE(reported.contains(index) || node->handDestroy());
        }
    }
    nodes.Clear();
    for (const int kind : kinds) EXPECT_EQ(nodes.GetNodes(kind).Count(), 0);
}

TEST_F(NodeRegistry, OldWindowsGoOneByOneAndLeaveTheirBuildingsBehind) {
    MapNodeVO& kept = Report(Field, 1);
    MapNodeVO& building = Report(Building, 2);
    Report(Field, 3);
    nodes.ExchangeNodes();
    EXPECT_EQ(&Report(Field, 1), &kept);
    Report(Field, 4);
    nodes.ExchangeNodes();
    Report(Field, 1);
    nodes.RecycleLastNodes();

    nodes.RecycleExchangeNodes();
    EXPECT_THAT(nodes.GetNodes(Field).KeyList(), ElementsAre(1, 4));
    EXPECT_EQ(nodes.GetNode(2), &building);
    nodes.RecycleExchangeNodes();
    EXPECT_THAT(nodes.GetNodes(Field).KeyList(), ElementsAre(1));
}

TEST_F(NodeRegistry, OnlyCampsOfTheCurrentWindowGoAfterTheirDelay) {
    Report(Camp, 1);
    nodes.ExchangeNodes();
    Report(Camp, 2);
    Report(Field, 3);
    Report(Camp, 4);
    for (const int index : {1, 2, 3, 4}) nodes.DelayDestroy(index);
    nodes.Destroy(4);
    Report(Camp, 4);  // a new one, which nobody has doomed

    Step(0.25f);
    for (int pass = 0; pass < 8; ++pass) {
        EXPECT_TRUE(nodes.Contains(2));
        nodes.UpdateDelayDestroyList();
    }
    EXPECT_THAT(nodes.GetNodes(Camp).KeyList(), ElementsAre(1, 4));
    EXPECT_THAT(nodes.delayDestoryList(), ElementsAre(3));
}

}  // namespace
}  // namespace game
