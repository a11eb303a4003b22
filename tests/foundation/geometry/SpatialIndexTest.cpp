#include "engine/core/types/TypeInfo.h"
#include "foundation/FoundationTypes.h"
#include "foundation/geometry/CullingTable.h"
#include "foundation/geometry/QuadTree.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;

struct QuadTreeTest : testing::Test {
    static QuadRect NodeOf(const Ref<IQuadElement>& element) {
        return RefCast<QuadTree::QuadElement>(element)->Node()->Bound();
    }

    std::string Found(float left, float top, float width, float height) const {
        std::string names;
        const auto found = tree->Query(left, top, width, height, nullptr);
        for (const Value& element : found->items) names += element.As<IQuadElement*>()->Data().ToText();
        return names;
    }

    Ref<QuadTree> tree = QuadTree::Create(0, 0, 100, 100);
};

TEST_F(QuadTreeTest, ARectangleSinksUntilItCrossesACentreLine) {
    const QuadRect corner(0, 0, 1.5625f, 1.5625f);
    const std::pair<QuadRect, QuadRect> cases[] = {
        {{0.1f, 0.1f, 0.1f, 0.1f}, corner},  {{-500, -500, 10, 10}, corner},      {{10, 10, 5, 5}, {0, 0, 25, 25}},
        {{45, 10, 10, 5}, {0, 0, 100, 100}}, {{60, 20, 30, 30}, {50, 0, 50, 50}}, {{20, 50, 30, 30}, {0, 50, 50, 50}}};
    for (const auto& [rect, node] : cases) {
        EXPECT_EQ(NodeOf(tree->Insert(rect.x, rect.y, rect.width, rect.height, {})).ToString(), node.ToString());
    }
}

TEST_F(QuadTreeTest, AQueryFiltersANodesOwnElementsByXAlone) {
    tree->Insert(60, 60, 5, 5, "d");
    tree->Insert(10, 10, 5, 5, "c");
    tree->Insert(45, 90, 10, 5, "a");
    tree->Insert(10, 45, 5, 10, "b");
    EXPECT_EQ(Found(0, 0, 100, 100), "abcd");
    EXPECT_EQ(Found(15, 0, 50, 20), "a");
}

TEST_F(QuadTreeTest, AnElementChangesItsNodeOnlyWhenItLeavesIt) {
    const auto element = tree->Insert(20, 20, 10, 10, "a");
    tree->UpdateElement(element.Get(), 1, 1, 1, 1);
    EXPECT_EQ(NodeOf(element), QuadRect(0, 0, 50, 50));
    tree->UpdateElement(element.Get(), 70, 10, 10, 5);
    EXPECT_EQ(NodeOf(element), QuadRect(50, 0, 50, 50));
    EXPECT_EQ(Found(0, 0, 100, 100), "a");
}

TEST_F(QuadTreeTest, HandlesSurviveRemovalReinsertionAndTheTree) {
    std::vector<Ref<QuadTree::QuadElement>> elements;
    for (const char* name : {"a", "b", "c", "d"})
        elements.push_back(RefCast<QuadTree::QuadElement>(tree->Insert(40, 40, 20, 20, name)));

    tree->Remove(elements[1].Get());
    tree->Remove(elements[1].Get());
    tree->Remove(elements[3], false);
    tree->Insert(elements[0]);
    EXPECT_EQ(Found(0, 0, 100, 100), "ca");
    EXPECT_TRUE(elements[1]->Data().IsNone());
    EXPECT_EQ(elements[3]->Data(), Value("d"));

    tree = QuadTree::Create(0, 0, 1, 1);
    EXPECT_EQ(elements[0]->Node(), nullptr);
}

TEST_F(QuadTreeTest, IsReachedByName) {
    AddFoundationTypes();
    const Value element =
        engine::TypeOf(*tree).Call(tree.Get(), "Insert", std::array<Value, 5>{3.0f, 4.0f, 1.0f, 1.0f, "a"});
    const engine::TypeInfo& type = *engine::TypeOf(element);
    EXPECT_EQ(type.Call(type.AddressOf(element), "y", {}), Value(4.0f));
}

TEST(QuadRect, AnEdgeMovesAlone) {
    QuadRect rect(1, 2, 3, 4);
    rect.SetXMin(0);
    rect.SetYMax(3);
    EXPECT_EQ(rect.ToString(), "(x:0.00, y:2.00, width:4.00, height:1.00)");

    rect.x = NAN;
    EXPECT_NE(rect, rect);
    EXPECT_TRUE(rect.Equals(rect));
}

TEST(CullingTable, EdgesAreRoundedUpBeforeTheyAreDivided) {
    CullingTable table(10, 5, 5);
    table.AddObject("wide", 10, 10, 4, 4);
    table.AddObject("narrow", 10, 10, 1, 1);
    table.AddObject("beyond", 45, 45, 1e30f, 2);
    EXPECT_THAT(table.GetDataList({0, 1})->items, ElementsAre("wide"));
    EXPECT_THAT(table.GetDataList({1, 1})->items, ElementsAre("wide", "narrow"));
    EXPECT_THAT(table.GetDataList({0, 4})->items, ElementsAre("beyond"));
    EXPECT_FALSE(table.GetDataList({2, 2}));

    table.Dispose();
    EXPECT_THAT(table.GetDataList({1, 1})->items, ElementsAre());
}

TEST(CullingTable, AnObjectThatEndsInDisposeMayUseTheTable) {
    struct Returning : Object {
        explicit Returning(CullingTable& table) : table(table) {}
        ~Returning() override {
            for (int i = 0; i < 8; ++i) table.AddObject("a text too long to lie in place", 1, 1, 0, 0);
        }
        CullingTable& table;
    };
    CullingTable table(10, 1, 1);
    for (int i = 0; i < 2; ++i) table.AddObject(MakeRef<Returning>(table), 1, 1, 0, 0);
    table.Dispose();
    EXPECT_EQ(table.GetDataList({0, 0})->items.size(), 16u);
}

TEST(CullingTable, PlacesOutsideAreWarnedOf) {
    const support::LogCapture log;
    const CullingTable table(10, 5, 5);
    EXPECT_EQ(table.GetPosition({-3, 0, 49}), (Vector2{0, 4}));
    EXPECT_THAT(*table.GetPositionsAround({0, 0}, 1),
                ElementsAre(Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 0}, Vector2{1, 1}));
    EXPECT_EQ(table.GetPositionsAround({4, 4}, INT32_MAX)->size(), 25u);

    EXPECT_EQ(table.GetPosition({50, 0, 0}), (Vector2{-1, -1}));
    EXPECT_FALSE(table.GetPositionsAround({0, 5}, 1));
    EXPECT_THAT(log.Lines(), ElementsAre(testing::StartsWith("Point at (50"), testing::StartsWith("Position at (0")));
}

}  // namespace
}  // namespace game
