#include "chat/ChatTypes.h"
#include "chat/views/lines/TalkReuseTableListComponent.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "support/UiTest.h"
#include "ui/views/BaseScriptItemRendererView.h"

#include <random>

namespace game {
namespace {

// Its height follows from its entry, and now and then two rows in a run hide themselves.
class NumberedRow : public BaseScriptItemRendererView {
public:
    static int HeightOf(int entry) { return entry % 13 >= 11 ? 0 : 40 + entry * 37 % 260; }

    void set_data(Value data) override {
        BaseScriptItemRendererView::set_data(data);
        const int height = data.IsNone() ? 0 : HeightOf(data.As<int>());
        sceneObject()->Get<engine::Widget>()->SetHeight(height);
        sceneObject()->SetActive(height > 0);
    }
};

class TalkListTest : public support::UiTest {
protected:
    static constexpr float gap = 8;

    TalkListTest() {
        AddChatTypes();
        Show(R"({"name": "row", "active": false, "components": [{"type": "Widget", "pivot": "TopLeft", "width": 600}]},
            {"name": "view", "components": [{"type": "ScrollView", "movement": "Vertical"},
                {"type": "Panel", "clipping": "SoftClip", "clipRegion": [300, 400, 600, 800]}], "children": [
                {"name": "list", "components": [{"type": "TalkReuseTableListComponent", "scrollView": "view",
                    "itemTemplate": "row", "direction": "Up", "padding": [0, 8]}]}]})");
        list = &Part<TalkReuseTableListComponent>("view/list");
        list->set_itemFactory(MainGenericItemRendererFactory::Of<NumberedRow>());
        list->onOverrideDataValidateComplete.Add([this] { ++rebuilds; }).Keep();
    }

    void SetEntries(std::vector<Value> entries) {
        list->set_data(MakeRef<engine::List>(std::move(entries)));
        list->ForceValidateDataDisplay();
    }
    void SetNewestFirst(int oldest, int newest) {
        std::vector<Value> entries;
        for (int entry = newest; entry >= oldest; --entry) entries.emplace_back(entry);
        SetEntries(entries);
    }

    engine::Rect View() const { return list->scrollView->GetPanel()->LocalRect(); }
    static float TopOf(IItemRenderer* row) { return row->viewObject()->transform->LocalPosition().y; }
    static float BottomOf(IItemRenderer* row) { return TopOf(row) - NumberedRow::HeightOf(row->data().As<int>()); }

    void ExpectGaplessAndFull() {
        IItemRenderer *head = list->GetHeadRenderer(), *tail = list->GetTailRenderer(), *below = nullptr;
        size_t shown = 0;
        for (int index = head->index(); const auto& row : list->GetRendererIEnumlator()) {
            ASSERT_EQ(row->index(), index);
            ASSERT_EQ(row->data(), list->GetData(index++));
            if (!row->viewObject()->ActiveSelf()) continue;
            if (below) ASSERT_NEAR(BottomOf(row.Get()), TopOf(below) + gap, 0.01f);
            below = row.Get();
            ++shown;
        }
        ASSERT_EQ(list->sceneObject->AllBelow<engine::Widget>().size(), shown) << "a spare row shows";
        if (head->index() > 0) ASSERT_LE(BottomOf(head), View().y);
        if (!list->GetData(tail->index() + 1).IsNone()) ASSERT_GE(TopOf(tail), View().YMax());
    }

    Weak<TalkReuseTableListComponent> list;
    int rebuilds = 0;
};

TEST_F(TalkListTest, RowsStayGaplessThroughRandomScrollingAndNewLines) {
    std::mt19937 random(7);
    int oldest = 1000, newest = 1040;
    SetNewestFirst(oldest, newest);
    for (int turn = 0; turn < 800; ++turn) {
        const unsigned what = random() % 100;
        if (what < 8) SetNewestFirst(oldest, newest += 1 + random() % 3);
        if (what == 8) SetNewestFirst(oldest -= 20, newest);
        if (what == 9) list->ScrollToFrontModified();
        if (what == 10) list->MoveToIndex(random() % (newest - oldest) / 13 * 13 + newest % 13);
        if (what > 10) list->scrollView->Scroll((int(random() % 1300) - 600) / 1000.0f);
        Step();
        ASSERT_NO_FATAL_FAILURE(ExpectGaplessAndFull()) << "turn " << turn;
    }
    EXPECT_EQ(rebuilds, 1);
    EXPECT_LT(list->transform->Children().size(), 30u);
}

TEST_F(TalkListTest, NewDataKeepsOnlyTheRowsThatStillFit) {
    SetEntries({1, 2, 3});
    Step();
    IItemRenderer* first = list->GetRendererByData(1);
    const float top = TopOf(first);

    SetEntries({3, 1, 2});
    ExpectGaplessAndFull();
    EXPECT_EQ(list->GetItemRendererAt(1), first);
    EXPECT_EQ(TopOf(first), top);
    EXPECT_EQ(rebuilds, 1);

    list->IsForceRenderAll = true;
    SetEntries({3, 1, 2});
    SetEntries({});
    EXPECT_EQ(rebuilds, 2);
    EXPECT_EQ(list->GetActiveRenderCount(), 0);
}

TEST_F(TalkListTest, WhatIsInViewStaysWhenAnEntryComesOrGoesBelowIt) {
    SetNewestFirst(0, 60);
    list->scrollView->Scroll(-0.4f);
    Step();
    for (const bool comes : {true, false}) {
        const Ref<IItemRenderer> head = list->GetHeadRenderer();
        ASSERT_FALSE(list->IsRendererInView(head.Get()));
        std::vector<Value> entries;
        for (int index = 0; !list->GetData(index).IsNone(); ++index) {
            if (comes || index != head->index() + 1) entries.push_back(list->GetData(index));
            if (comes && index == head->index()) entries.emplace_back(1000);
        }
        int place = 1;
        while (!list->IsRendererInView(list->GetItemRendererAt(head->index() + place))) ++place;
        const Ref<IItemRenderer> seen = list->GetItemRendererAt(head->index() + place + 1);
        const float top = TopOf(seen.Get());
        const Value entry = seen->data();
        SetEntries(entries);
        ASSERT_NO_FATAL_FAILURE(ExpectGaplessAndFull());
        EXPECT_EQ(list->GetRendererByData(entry), seen);
        EXPECT_EQ(TopOf(seen.Get()), top);
    }
    EXPECT_EQ(rebuilds, 1);
}

TEST_F(TalkListTest, LinesThatComeOrVanishLeaveNoGap) {
    SetNewestFirst(20, 20);
    SetNewestFirst(0, 20);
    StepFrames(2);
    EXPECT_NEAR(BottomOf(list->GetHeadRenderer()), View().y, 0.01f);
    ASSERT_NO_FATAL_FAILURE(ExpectGaplessAndFull());

    list->scrollView->Scroll(-1);
    SetNewestFirst(18, 20);
    StepFrames(2);
    EXPECT_GE(BottomOf(list->GetHeadRenderer()), View().y);
    EXPECT_LE(TopOf(list->GetTailRenderer()), View().YMax());

    const auto without = [&](int taken) {
        std::vector<Value> entries = list->data()->items;
        std::erase(entries, Value(taken));
        SetEntries(entries);
        StepFrames(2);
    };
    SetNewestFirst(0, 60);
    list->ScrollToTail();
    StepSeconds(2);
    without(2);
    EXPECT_NEAR(TopOf(list->GetTailRenderer()), View().YMax(), 0.5f);
    list->MoveToIndex(0);
    without(59);
    EXPECT_NEAR(BottomOf(list->GetHeadRenderer()), View().y, 0.01f);
}

TEST_F(TalkListTest, SpringsToEitherEnd) {
    SetNewestFirst(0, 100);
    list->ScrollToFront();
    StepSeconds(2);
    EXPECT_NEAR(BottomOf(list->GetHeadRenderer()), View().y, 0.5f);

    list->MoveToIndex(-1);
    list->MoveToIndex(101);
    EXPECT_EQ(list->GetHeadRenderer()->index(), 0);

    list->direction = TalkReuseTableListComponent::Direction::Down;
    list->MoveToIndex(0);
    list->ScrollToTail();
    StepSeconds(2);
    EXPECT_EQ(list->GetTailRenderer()->index(), 100);
    EXPECT_NEAR(BottomOf(list->GetTailRenderer()), View().y, 0.5f);
}

}  // namespace
}  // namespace game
