#include "engine/core/Object.h"

#include "engine/core/EngineObject.h"

#include <gtest/gtest.h>

#include <thread>

namespace engine {
namespace {

struct Watched : Object {
    Watched() { const Ref<Watched> early(this); }
    ~Watched() override {
        const Ref<Watched> late(this);
        if (onEnd) onEnd();
    }
    std::function<void()> onEnd;
    int number = 7;
};

TEST(Object, LivesWhileHeldAndIsUnseenWhileItDies) {
    int ends = 0;
    Ref<Watched> first = MakeRef<Watched>();
    const Weak<Watched> weak = first;
    first->onEnd = [&] {
        ++ends;
        EXPECT_FALSE(weak);
        EXPECT_FALSE(weak.Lock());
    };
    Ref<Object> second = first;
    first = nullptr;
    EXPECT_EQ(weak->number, 7);
    second = nullptr;
    EXPECT_EQ(ends, 1);
}

TEST(Object, MayBeAPlainMember) {
    Weak<Watched> weak;
    {
        Watched member;
        weak = &member;
        EXPECT_EQ(weak.Lock(), &member);
    }
    EXPECT_FALSE(weak);
}

TEST(EngineObject, ReadsNullOnceDestroyedThoughItsMemoryIsHeld) {
    const auto object = MakeRef<EngineObject>();
    const auto copy = MakeRef<EngineObject>(*object);
    const Weak<EngineObject> before = object;
    object->MarkDestroyed();

    EXPECT_FALSE(before);
    EXPECT_THROW(before->Id(), std::logic_error);
    EXPECT_FALSE(Weak(object).Lock());
    EXPECT_FALSE(copy->Destroyed());
    EXPECT_GT(copy->Id(), object->Id());
}

TEST(ObjectThreads, LockRacesWithTheLastRelease) {
    for (int round = 0; round < 300; ++round) {
        auto object = MakeRef<Watched>();
        const std::jthread reader([weak = Weak(object)] {
            while (const auto held = weak.Lock()) ASSERT_EQ(held->number, 7);
        });
        std::this_thread::yield();
        object = nullptr;
    }
}

}  // namespace
}  // namespace engine
