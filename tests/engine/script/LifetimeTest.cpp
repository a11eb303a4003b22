#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "support/Scripts.h"

#include <gtest/gtest.h>

#include <barrier>
#include <thread>

namespace engine {
namespace {

struct Crate : Object {
    static void Empty() { ++emptied; }
    static void Lift() { lift(); }

    Value content;
    static inline std::atomic<int> emptied;
    static inline std::function<void()> lift;
    BOOST_DESCRIBE_CLASS(Crate, (), (Empty, Lift, content), (), ())
};

class LifetimeTest : public testing::Test {
protected:
    void Compile(std::string text) {
        Crate::emptied = 0;
        domain.AddType<Crate>();
        support::CompileScript(domain, std::move(text));
    }
    Value Call(std::string_view name, std::vector<Value> arguments = {}) {
        return support::CallScript(domain, name, std::move(arguments));
    }

    Domain domain;
};

void CollectAll() {
    Domain::CollectCyclesSoon();
    for (int frame = 0; frame < 3; ++frame) Domain::CollectGarbage();
}

TEST_F(LifetimeTest, ObjectsEndWithTheirLastHolderAndRingsSomeFramesLater) {
    Compile(R"(
        class Node { Node@ next; ~Node() { Crate::Empty(); } }
        Node@ Ring() { Node node; @node.next = node; return node; }
        void Take(Node@ ring) { @ring.next = null; })");
    Ref<Object> node = domain.Make("Node");
    node = nullptr;
    EXPECT_EQ(Crate::emptied, 1);

    const Ref<Object> held = Call("Ring").As<Ref<Object>>();
    Call("Ring");
    for (int frame = 0; frame < 20; ++frame) Domain::CollectGarbage();
    EXPECT_EQ(Crate::emptied, 2);
    Call("Take", {held});  // it is whole
}

// Each holds the one before in another way. All but the last few ways can also make a ring that is found.
TEST_F(LifetimeTest, AChainEndsAsAWholeHoweverLongItIsAndWhateverItIsMadeOf) {
    Compile(R"(
        funcdef void Caller();
        class Inner { Link@ link; }
        class Link {
            Link@ handle; Inner inner; array<Link@> links; Caller@ caller; Value value; List list; Map map; Crate crate;
            void Go() {}
            ~Link() { Crate::Empty(); @handle = null; }

            void Hold(Link@ other, int way) {
                switch (way) {
                    case 0: @handle = other; break;
                    case 1: @inner.link = other; break;
                    case 2: links.insertLast(other); break;
                    case 3: @caller = Caller(other.Go); break;
                    case 4: value = other; break;
                    case 5: list.Add(other); break;
                    case 6: map["next"] = other; break;
                    case 7: crate.content = other; break;
                }
            }
        }
        void Chain(int way, int count, bool isRing) {
            Link first;
            Link@ last = first;
            for (int i = 1; i < count; ++i) { Link link; link.Hold(last, way < 8 ? way : i % 8); @last = link; }
            if (isRing) first.Hold(last, way);
        })");
    constexpr int count = 10'000, ways = 9, waysOfRings = 4;
    for (int way = 0; way < ways; ++way) {
        Crate::emptied = 0;
        Call("Chain", {way, count, false});
        EXPECT_EQ(Crate::emptied, count) << way;
        if (way >= waysOfRings) continue;
        Call("Chain", {way, count, true});
        EXPECT_EQ(Crate::emptied, count) << way;
        CollectAll();
        EXPECT_EQ(Crate::emptied, 2 * count) << way;
    }
}

// Each search sees a ring only when what hid it has ended.
TEST_F(LifetimeTest, RingsEndSoonHoweverDeepTheyAreHidden) {
    Compile(R"(
        class Node { Node@ next; List hidden; ~Node() { Crate::Empty(); } }
        Node@ Ring(int deeper) {
            Node@ ring = Node(), last = Node();
            @ring.next = ring;
            if (deeper > 0) @last.next = Ring(deeper - 1);
            ring.hidden.Add(@last);
            return ring;
        }
        void Make() { Ring(9); })");
    Call("Make");
    CollectAll();
    EXPECT_EQ(Crate::emptied, 20);
}

// A destructor can still come by the others of its ring, but nobody else.
TEST_F(LifetimeTest, NoWeakFindsARingThatEnds) {
    Compile(R"(
        class Node { Node@ next; ~Node() { Crate::Lift(); next.Use(); } void Use() { Crate::Empty(); } }
        Node@ Ring() { Node first, second; @first.next = second; @second.next = first; return first; })");
    const Weak ring(Call("Ring").As<Ref<Object>>());
    int found = 0;
    Crate::lift = [&] { found += bool(ring.Lock()); };
    EXPECT_TRUE(ring.Lock());
    CollectAll();
    EXPECT_EQ(found, 0);
    EXPECT_EQ(Crate::emptied, 2);
}

using LifetimeThreads = LifetimeTest;

// The other thread lets go between two searches of one frame.
TEST_F(LifetimeThreads, AnObjectEndsOnceThoughRingsAreSearchedFor) {
    Compile(R"(
        class Node { Node@ next; ~Node() { if (next is null) Crate::Empty(); else Crate::Lift(); } }
        void Ring() { Node node; @node.next = node; })");
    std::atomic<bool> lets = false;
    std::jthread other([&, node = domain.Make("Node")]() mutable {
        while (!lets) std::this_thread::yield();
        node = nullptr;
    });
    Crate::lift = [&] {
        lets = true;
        for (int turn = 0; Crate::emptied == 0 && turn < 100'000; ++turn) std::this_thread::yield();
    };
    Call("Ring");
    CollectAll();
    other.join();
    EXPECT_EQ(Crate::emptied, 1);
}

TEST_F(LifetimeThreads, AWeakFindsAnObjectWholeOrNotAtAllWhileItsLastHolderLetsGo) {
    Compile(
        "class Node { Node@ next; bool isWhole = true; ~Node() { isWhole = false; Crate::Empty(); } }"
        "void Use(Node@ node) { Check(node.isWhole); }");
    constexpr int rounds = 2000;
    std::barrier both(2);
    Ref<Object> node;
    Weak<Object> weak;
    const std::jthread looker([&] {
        for (int round = 0; round < rounds; ++round) {
            both.arrive_and_wait();
            if (const Ref<Object> found = weak.Lock()) Call("Use", {found});
            both.arrive_and_wait();
        }
    });
    for (int round = 0; round < rounds; ++round) {
        weak = node = domain.Make("Node");
        both.arrive_and_wait();
        node = nullptr;
        both.arrive_and_wait();
        EXPECT_FALSE(weak.Lock());
    }
    EXPECT_EQ(Crate::emptied, rounds);
}

// One of two threads is always inside a script, and leaves only when the other comes or has to wait outside.
TEST_F(LifetimeThreads, RingsEndThoughOtherThreadsNeverPause) {
    Compile(R"(
        class Node { Node@ next; ~Node() { Crate::Empty(); } }
        void Ring() { Node node; @node.next = node; }
        void Work() { Crate::Lift(); })");
    std::atomic<int> begun = 0, frames = 0;
    Crate::lift = [&] {
        const int mine = ++begun, first = frames;
        while (begun == mine && frames - first < 10 && Crate::emptied == 0) std::this_thread::yield();
    };
    const auto work = [&] {
        while (Crate::emptied == 0) Call("Work");
    };
    const std::jthread first(work), second(work);
    while (begun == 0) std::this_thread::yield();
    Call("Ring");
    for (; Crate::emptied == 0; ++frames) {
        Domain::CollectGarbage();
        for (int before = begun, turn = 0; begun == before && turn < 1000; ++turn) std::this_thread::yield();
    }
}

}  // namespace
}  // namespace engine
