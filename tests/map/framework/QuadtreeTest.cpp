/*
 * Tests a spatial tree that a worker thread brings up to date while the test's thread goes on
 * changing and asking. One test compares queries with a plain walk over the elements after
 * thousands of random changes. The threaded ones stop the worker inside a hook, act in that gap
 * and let it go on. Such a stop is a handshake over two semaphores: the worker releases reached
 * and waits for goOn, the test does the reverse. Settle then lets pending changes reach the tree
 * before the result is checked.
 */
#include "map/MapFixture.h"
#include "map/framework/core/MapContents.h"

#include <random>
#include <semaphore>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Stops the worker in OnAttached, under the tree's lock, or in OnAsynUpdate, before it.
class Tripwire : public TestElement {
public:
    using TestElement::TestElement;

    std::function<void()> onAttached, onAsynUpdate, onDetached, onEnd;

    ~Tripwire() override { Fire(onEnd); }

private:
    // The exchange empties the member before the call, so a hook that comes round again, as in a
    // later pass, runs straight through instead of stopping a second time.
    static void Fire(std::function<void()>& once) {
        if (once) std::exchange(once, nullptr)();
    }
    void OnAttached() override { Fire(onAttached); }
    void OnDetached() override { Fire(onDetached); }
    void OnAsynUpdate() override { Fire(onAsynUpdate); }
};

class QuadtreeThreads : public MapFixture {
protected:
    // The ids keep the order in which the tree gave the nodes, so a caller either relies on that
    // order or sorts. Query must return true here, so call this when the worker isn't holding the
    // tree.
    std::vector<int64_t> Find(engine::Rect rect, int level = 0) {
        std::vector<Ref<QuadtreeNode>> nodes;
        EXPECT_TRUE(tree.Query(rect, nodes, level));
        std::vector<int64_t> ids;
        for (const auto& node : nodes) ids.push_back(RefCast<TestElement>(node)->record->signature());
        return ids;
    }

    // The test has to acquire reached before it acts, or the worker may not be there yet, and has
    // to release goOn afterwards, or the worker stays blocked and Settle waits in vain.
    std::function<void()> Pause() {
        return [this] {
            reached.release();
            goOn.acquire();
        };
    }

    static constexpr engine::Rect everywhere{-5000, -5000, 10000, 10000};
    std::binary_semaphore reached{0}, goOn{0};
};

TEST_F(QuadtreeThreads, AQueryGivesWhatAWalkOverAllElementsGives) {
    tree.CreateRoot({1200, 0});
    std::mt19937 random(7);
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
    // Quarter steps from 0 to limit - 0.25 are exact in a float, so edges that just touch and
    // centres on a cell's border come up often and compare without rounding.
    const auto number = [&](int limit) { return static_cast<float>(below(limit * 4)) / 4; };
    std::vector<Ref<TestElement>> elements;
    const auto queue = MakeRef<VisibleQueue>();

    for (int round = 0, id = 0; round < 40; ++round) {
        for (int change = 0; change < 400; ++change) {
            if (elements.size() < 300)
                elements.push_back(MakeRef<TestElement>(id++, Vector2{number(2400), number(1200)}));
            Ref<TestElement>& element = elements[below(static_cast<int>(elements.size()))];
            const Vector2 near = element->position() + Vector2{number(4) - 2, number(4) - 2};
            switch (below(8)) {
                case 0: element->SetPosition(number(2400), number(1200)); break;
                case 1: element->set_position(engine::Min(engine::Max(near, {}), {2400, 1200})); break;
                case 2: element->SetPosition(number(2400), 4000); break;  // beyond the roots
                // The power of two favours small widths: the limit runs from 1 to 1024, which
                // reaches from elements without width to ones nearly as wide as a root.
                case 3: element->set_width(number(1 << below(11))); break;
                case 4: element->set_maximumLevel(static_cast<uint8_t>(below(9))); break;
                case 5: element->Recycle(); break;
                case 6: element->Reinitialise(); break;
                // The last element takes the free place, then the old one is recycled and the
                // spare entry dropped. This also holds when the chosen element is itself the last.
                default: std::exchange(element, elements.back())->Recycle(), elements.pop_back();
            }
            // Ten changes pile up between two updates, so one element can be moved, hidden and
            // shown again before the worker sees it.
            if (change % 10 != 0) continue;
            tree.Update();
            MapContents::instance().QueryDisplayData(everywhere, 0, *queue);
        }
        Settle();

        for (int query = 0; query < 10; ++query) {
            const engine::Rect rect =
                query == 0 ? everywhere : engine::Rect{number(2400), number(1200), number(900), number(900)};
            const int level = below(9);
            std::vector<int64_t> expected;
            // The walk is the model for the tree. Elements parked at y 4000 still meet the rect
            // that covers everywhere, which ends at 5000, so they must be left out by position: no
            // root holds them.
            for (const auto& element : elements) {
                const bool meets =
                    QuadtreeBounds{rect.Min(), rect.Max()}.IsIntersection(element->minimum(), element->maximum());
                if (meets && element->visible() && element->position().y <= 1200 && element->maximumLevel() >= level) {
                    expected.push_back(element->record->signature());
                }
            }
            std::vector<int64_t> found = Find(rect, level);
            std::ranges::sort(found);
            std::ranges::sort(expected);
            ASSERT_EQ(found, expected) << "round " << round;
        }
    }
}

TEST_F(QuadtreeThreads, ChildrenComeBeforeACellsOwnNodesAndACentreLineBelongsToTheLowerSide) {
    const Vector2 places[] = {{10, 10}, {900, 900}, {900, 100}, {100, 900}, {600, 600}, {20, 20}};
    std::vector<Ref<TestElement>> elements;
    for (int id = 0; const Vector2 place : places) elements.push_back(MakeRef<TestElement>(id++, place));
    elements[0]->set_width(700);                // stays in the root
    elements[5]->set_width(-engine::Infinity);  // no size
    Settle();

    EXPECT_THAT(Find(everywhere), ElementsAre(5, 4, 3, 2, 1, 0));
    EXPECT_THAT(Find({600.5f, 600.5f, 1, 1}), ElementsAre(4));  // touching
    // An element reaching half a unit around (20, 20) would start at 19.5 and meet this rect,
    // which ends at y 19.75. The bare point doesn't.
    EXPECT_THAT(Find({19, 19, 2, 0.75f}), IsEmpty());
    EXPECT_THAT(Find(everywhere, 9), IsEmpty());
}

TEST_F(QuadtreeThreads, WhileTheWorkerHoldsTheTreeTheFrameGoesOnAndTheQueryIsTriedAgain) {
    const auto shown = MakeRef<TestElement>(1, Vector2{5, 5});
    map.UpdateViewport({}, {0, 0, 10, 10}, 1, 0);
    Settle();
    const auto slow = MakeRef<Tripwire>(2, Vector2{25, 5});
    slow->onAttached = Pause();
    Frame();
    reached.acquire();

    map.UpdateViewport({}, {20, 0, 10, 10}, 1, 0);
    // The worker is still inside OnAttached with the lock, so this frame can get through only if
    // its query gives up instead of waiting.
    Frame();
    EXPECT_TRUE(map.IsEntityExisted(1));  // the last good set
    EXPECT_FALSE(map.IsSettled());
    goOn.release();
    Settle();
    EXPECT_FALSE(map.IsEntityExisted(1));
    EXPECT_TRUE(map.IsEntityExisted(2));
}

TEST_F(QuadtreeThreads, ANodeThatIsHiddenBetweenTwoCellsLeavesTheTree) {
    const auto element = MakeRef<Tripwire>(1, Vector2{5, 5});
    Settle();
    element->onDetached = Pause();
    element->SetPosition(500, 500);
    // The worker stops after the old cell let go of the element and before the new one has it.
    // Recycling in that gap must keep it from being entered at (500, 500).
    Frame();
    reached.acquire();
    element->Recycle();
    goOn.release();
    Settle();
    EXPECT_THAT(Find(everywhere), IsEmpty());
}

TEST_F(QuadtreeThreads, ClearingLosesNoLaterChangeAlsoInTheMiddleOfAPass) {
    const auto moving = MakeRef<Tripwire>(1, Vector2{5, 5});
    Settle();
    moving->onAsynUpdate = Pause();
    moving->SetPosition(6, 6);
    Frame();
    reached.acquire();
    const auto queued = MakeRef<TestElement>(2, Vector2{7, 7});
    // OnAsynUpdate comes before the lock, so the tree can be cleared on this thread while the
    // worker stands in the middle of its pass.
    tree.Clear();
    goOn.release();
    Settle();
    EXPECT_FALSE(moving->IsAttached());

    tree.CreateRoot({});
    moving->SetPosition(8, 8);
    queued->SetPosition(900, 900);
    Settle();
    EXPECT_THAT(Find(everywhere), ElementsAre(1, 2));
}

TEST_F(QuadtreeThreads, TheTreesLastHoldOnANodeEndsOnTheMainThread) {
    auto element = MakeRef<Tripwire>(1, Vector2{5, 5});
    std::optional<std::thread::id> endedOn;
    element->onEnd = [&] { endedOn = std::this_thread::get_id(); };
    Settle();
    // The test's own reference ends with this statement, which leaves the tree's as the last. An
    // endedOn that was never set would fail the comparison too.
    std::exchange(element, nullptr)->Recycle();
    Settle();
    EXPECT_EQ(endedOn, std::this_thread::get_id());
}

TEST_F(QuadtreeThreads, AnElementCantClearTheTreeThatIsAskingIt) {
    struct Meddler : TestElement {
        using TestElement::TestElement;
        void GetDisplayData(VisibleQueue&) override { QuadtreeManager::instance().Clear(); }
    };
    const auto element = MakeRef<Meddler>(1, Vector2{5, 5});
    Settle();
    MapContents::instance().QueryDisplayData(everywhere, 0, *MakeRef<VisibleQueue>());
    EXPECT_THAT(log.Lines(), ElementsAre(testing::HasSubstr("not from within GetDisplayData")));
    EXPECT_THAT(Find(everywhere), ElementsAre(1));
}

TEST(DisplayData, TheComputedSignatureWrapsAndAnExplicitOneHolds) {
    // The signature is index * 256 + type, cut to 32 bits: 5 * 256 + 2 = 1282, while 8,388,608 *
    // 256 is 2^31 and wraps to -2^31, plus 2.
    const std::tuple<int, uint8_t, int64_t> cases[] = {
        {5, 2, 1282}, {-1, 2, -254}, {8'388'608, 2, -2'147'483'646}, {3601, 51, 921'907}};
    const auto record = MakeRef<MapDisplayData>();
    for (const auto& [index, type, signature] : cases) {
        record->centerIndex = index;
        record->type = type;
        EXPECT_EQ(record->signature(), signature);
    }
    // Zero counts as an explicit value and doesn't bring the computed one back.
    record->set_signature(0);
    EXPECT_EQ(record->signature(), 0);
}

}  // namespace
}  // namespace game
