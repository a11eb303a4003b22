#include "collections/Cachable.h"
#include "collections/IntHashtable.h"
#include "collections/LimitedQueue.h"
#include "collections/ZMinHeap.h"
#include "collections/ZPriorityQueue.h"

#include <gmock/gmock.h>

#include <random>
#include <thread>

namespace game {
namespace {

using engine::MakeRef;
using engine::Ref;
using testing::ElementsAre;
using testing::StrEq;
using testing::ThrowsMessage;

struct Item : IMinHeapElement {
    explicit Item(char letter = '?', int rank = 0) : letter(letter), rank(rank) {}
    int Compare(const IMinHeapElement& other) const override { return rank - static_cast<const Item&>(other).rank; }
    Ref<Item> Clone() const { return MakeRef<Item>(*this); }

    char letter;
    int rank;
};

int ByRank(const Ref<Item>& a, const Ref<Item>& b) {
    return a->Compare(*b);
}

TEST(IntHashtable, KeysComeInTheOrderOfTheChains) {
    IntHashtable<std::string> table;
    for (const int key : {-1, 5, 33, 100, 134}) table.Set(key, std::to_string(key));
    EXPECT_THAT(table.GetKeys(), ElementsAre(100, 134, 33, -1, 5));
    EXPECT_EQ(table.Remove(33), "33");
    EXPECT_EQ(table.Remove(33), "");
    EXPECT_THAT(table.ToOrderedKeys(), ElementsAre(-1, 5, 100, 134));

    auto entries = table.GetEntryIterator();
    table.Clear();
    EXPECT_TRUE(table.IsEmpty());
    for (const char* value : {"100", "134", "-1", "5"}) EXPECT_EQ(entries.Next().Value, value);
    EXPECT_THAT([&] { entries.Next(); }, ThrowsMessage<std::logic_error>(StrEq("inthashtableiterator")));
}

TEST(IntHashtable, GrowsWithTheSeventySixthKey) {
    IntHashtable<std::string> table;
    for (int key = 50; key < 125; ++key) table.Set(key, "x");
    table.Set(50, "replaced");
    EXPECT_EQ(table.GetKeys().front(), 100);  // the last of 101 buckets
    table.Set(125, "x");
    EXPECT_EQ(table.GetKeys().front(), 125);
    EXPECT_EQ(table.Size(), 76);
    EXPECT_EQ(table.Get(50), "replaced");
}

TEST(IntHashtable, AClonesKeysAreItsOwnButItsObjectsShared) {
    IntHashtable<Ref<Item>> table(0);
    const auto item = MakeRef<Item>();
    table.Set(1, item);
    const auto clone = table.Clone();
    table.Remove(1);
    table.Set(2, item->Clone());
    EXPECT_EQ(clone->Get(1), item);
    EXPECT_FALSE(clone->ContainsKey(2) || table.Contains(item));
}

TEST(IntHashtable, RefusesBadSettings) {
    using Table = IntHashtable<std::string>;
    EXPECT_THAT([] { Table(-2, 0); }, ThrowsMessage<std::invalid_argument>(StrEq("illegal.capacity.-2")));
    EXPECT_THAT([] { Table(3, 0); }, ThrowsMessage<std::invalid_argument>(StrEq("illegal.load.0")));
}

TEST(CachableList, RemovedItemsAreTheNextToBeReused) {
    using List = CachableList<Item>;
    const auto descending = [](auto& a, auto& b) { return b->letter - a->letter; };
    const std::vector<std::pair<std::function<void(List&)>, std::string>> cases = {
        {[](List& list) { list.RemoveAt(1); }, "acd|be?"},
        {[](List& list) { list.RemoveRange(0, 2); }, "cd|abe?"},
        {[](List& list) { list.Remove(list.Get(3)); }, "abc|de?"},
        {[](List& list) { list.Insert(1); }, "aebcd|?"},
        {[](List& list) { list.Swap(0, 3); }, "dbca|e?"},
        {[&](List& list) { list.Sort(descending); }, "dcba|e?"},
        {[](List& list) { list.Clear(), list.RemoveAt(9); }, "|abcde?"},
        {[](List& list) { EXPECT_THROW(list.RemoveAt(4), std::out_of_range); }, "abcd|e?"},
        {[](List& list) { EXPECT_THROW(list.Insert(5), std::out_of_range); }, "abcd|e?"},
        {[](List& list) { EXPECT_THROW(list.RemoveRange(3, 2), std::invalid_argument); }, "abcd|e?"},
        {[](List& list) { EXPECT_THROW(list.EnsureCount(-1), std::out_of_range); }, "abcd|e?"},
        {[](List& list) { EXPECT_ANY_THROW(list.Sort([](auto&, auto&) -> int { throw 1; })); }, "abcd|e?"},
    };
    for (const auto& [change, expected] : cases) {
        List list(MakeRef<Item>());
        for (const char letter : std::string("abcde")) list.Add()->letter = letter;
        list.EnsureCount(4);
        change(list);

        const int active = list.Count();
        list.EnsureCount(6);
        std::string letters;
        for (int i = 0; i < 6; ++i) letters += list.Get(i)->letter;
        EXPECT_EQ(letters.insert(active, "|"), expected);
    }
}

TEST(CachableDictionary, ReusesValuesInTheOrderOfTheirRelease) {
    std::map<int, Ref<Item>> map;
    CachableDictionary dictionary(map, MakeRef<Item>());
    const std::vector items = {dictionary.Add(1), dictionary.Add(2), dictionary.Add(3)};
    EXPECT_THAT([&] { dictionary.Add(1); }, ThrowsMessage<std::invalid_argument>(StrEq("key exists")));
    EXPECT_TRUE(dictionary.Remove(3));
    EXPECT_FALSE(dictionary.Remove(3));
    dictionary.Clear();
    EXPECT_TRUE(map.empty());
    for (const int key : {7, 8, 9}) dictionary.Add(key);
    EXPECT_THAT(dictionary.Values(), ElementsAre(items[2], items[0], items[1]));
}

struct Heaps : testing::Test {
    void Push(char letter, int rank) {
        heap.Push(MakeRef<Item>(letter, rank));
        queue.push(MakeRef<Item>(letter, rank));
    }

    ZMinHeap<Item> heap;
    ZPriorityQueue<Ref<Item>> queue{ByRank};
};

TEST_F(Heaps, EachHasItsOwnOrderOfEquals) {
    Push('A', 1);
    Push('B', 1);
    Push('C', 0);
    queue.push(nullptr);
    std::string fromHeap, fromQueue;
    while (const auto item = heap.Pop()) fromHeap += item->letter;
    while (const auto item = queue.pop()) fromQueue += item->letter;
    EXPECT_EQ(fromHeap, "CAB");
    EXPECT_EQ(fromQueue, "CBA");
}

TEST_F(Heaps, BothSort) {
    std::mt19937 random(1);
    std::vector<int> ranks(200);
    for (int& rank : ranks) Push('x', rank = static_cast<int>(random() % 50));
    heap.Traverse([](Item& item) { --item.rank; });
    std::ranges::sort(ranks);
    for (const int rank : ranks) {
        ASSERT_EQ(heap.Pop()->rank, rank - 1);
        ASSERT_EQ(queue.pop()->rank, rank);
    }
}

TEST_F(Heaps, TheQueueFindsByIdentityAndSurvivesAFailingVisit) {
    for (const int rank : {5, 1, 3}) Push('x', rank);
    queue.remove(queue.top()->Clone());
    EXPECT_ANY_THROW(queue.forEach([](auto&) { throw 1; }));
    EXPECT_EQ(queue.size(), 3);
    queue.remove(queue.top());
    EXPECT_EQ(queue.top()->rank, 3);
}

TEST(ZPriorityQueue, AFaultyComparerLosesNothing) {
    std::function<void()> fault = [] {};
    ZPriorityQueue<int> queue([&](int a, int b) {
        fault();
        return a - b;
    });
    for (const int number : {4, 2, 5, 1, 3}) queue.push(number);

    const std::function<void()> faults[] = {[] { throw std::runtime_error("no answer"); }, [&] { queue.clear(); }};
    const std::function<void()> operations[] = {[&] { queue.pop(); }, [&] { queue.toArray(); }, [&] { queue.remake(); },
                                                [&] { queue.remove(9); }};
    for (const auto& one : faults) {
        fault = one;
        for (const auto& operation : operations) EXPECT_ANY_THROW(operation());
    }
    fault = [] {};
    queue.remake();
    EXPECT_THAT(queue.toArray(), ElementsAre(1, 2, 3, 4, 5));
}

TEST(ZPriorityQueueThreads, LosesNothing) {
    ZPriorityQueue<int> queue([](int a, int b) { return a - b; });
    {
        std::vector<std::jthread> threads;
        for (int t = 0; t < 4; ++t) {
            threads.emplace_back([&] {
                for (int i = 0; i < 50; ++i) {
                    queue.push(i);
                    EXPECT_TRUE(std::ranges::is_sorted(queue.toArray()));
                }
            });
        }
    }
    EXPECT_EQ(queue.size(), 200);
}

TEST(LimitedQueue, DropsOneItemAtMost) {
    LimitedQueue<int> queue(3);
    for (const int item : {1, 2, 3, 4}) queue.Enqueue(item);
    EXPECT_THAT(queue, ElementsAre(2, 3, 4));

    LimitedQueue<int> tooLong(3, std::vector{1, 2, 3, 4, 5});
    tooLong.Enqueue(6);
    EXPECT_THAT(tooLong, ElementsAre(2, 3, 4, 5, 6));

    LimitedQueue<int> none(0);
    none.Enqueue(1);
    EXPECT_EQ(none.Dequeue(), 1);
    EXPECT_THROW(none.Dequeue(), std::out_of_range);
}

}  // namespace
}  // namespace game
