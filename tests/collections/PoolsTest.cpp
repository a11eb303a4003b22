#include "collections/pools/FixedTimeRecycleObjectPool.h"
#include "collections/pools/LRUPool.h"
#include "collections/pools/ObjectPool.h"
#include "collections/pools/ObjectPool2.h"
#include "collections/pools/StackObjectPool.h"
#include "engine/scene/World.h"
#include "foundation/Engine.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

using engine::World;
using GameBase::ObjectPoolManager;
using testing::ElementsAre;

struct Record : Object {
    void Dispose() { value = 0; }
    int value = 0;
};

TEST(ObjectPool2, RecordsComeBackResetAndInOrder) {
    ObjectPool2<Record> pool;
    const Ref<Record> first = pool.Allocate(), second = pool.Allocate();
    first->value = 7;
    std::vector used = {first, second};
    pool.Recycle(nullptr);
    pool.Recycle(used);
    EXPECT_TRUE(used.empty());
    EXPECT_EQ(first->value, 0);
    EXPECT_EQ(pool.Allocate(), first);
    EXPECT_EQ(pool.Allocate(), second);
    EXPECT_NE(pool.Allocate(), nullptr);
}

TEST(StackObjectPoolThreads, HandsEachObjectToOneThreadAndResetsIt) {
    Pylon::CM::ObjectPool<Record> pool(3, {}, &Record::Dispose);
    EXPECT_EQ(pool.Count(), 3);
    std::vector<std::jthread> threads;
    for (int t = 0; t < 4; ++t) {
        threads.emplace_back([&] {
            for (int i = 0; i < 500; ++i) {
                auto record = pool.GetObject();
                EXPECT_EQ(++record->value, 1);
                pool.ReleaseObject(std::move(record));
            }
        });
    }
    threads.clear();
    EXPECT_THAT(pool.Count(), testing::AnyOf(3, 4));
}

struct Pools : support::EngineTest {
    std::string destroyed;
    LRUPool<int, SceneObject> lru{2,
                                  [](int) { return World::Create("new"); },
                                  {},
                                  {},
                                  [this](SceneObject* object) { destroyed += object->name; }};
};

TEST_F(Pools, WeedingDestroysThoseIdleLongestWhateverTheirKey) {
    for (const auto& [key, name] : {std::pair(1, "a"), {2, "b"}, {1, "c"}, {1, "d"}})
        lru.Push(key, World::Create(name));
    EXPECT_THROW(lru.Push(3, World::Find("a")), std::invalid_argument);
    lru.WeedOut();
    EXPECT_EQ(destroyed, "ab");
    EXPECT_EQ(lru.Pop(2)->name, "new");
    EXPECT_EQ(lru.Pop(3)->name, "new");
    EXPECT_EQ(lru.Pop(1)->name, "c");
    lru.Clear();
    EXPECT_EQ(destroyed, "abd");
}

TEST_F(Pools, AnIdleObjectThatWasDestroyedIsReplacedByANewOne) {
    for (const char* name : {"a", "b", "c"}) lru.Push(1, World::Create(name));
    World::DestroyNow(World::Find("a"));
    World::DestroyNow(World::Find("c"));
    Step();
    EXPECT_EQ(lru.Pop(1)->name, "new");
    lru.Clear();
    EXPECT_EQ(destroyed, "b");
}

TEST_F(Pools, WhatNobodyAcquiresIsRecycledAtTheInterval) {
    const support::LogCapture log;
    std::vector<int> recycled;
    FixedTimeRecycleObjectPool<int> pool(
        [&](int item) {
            if (item == 2) throw std::runtime_error("two");
            recycled.push_back(item);
        },
        1);
    for (const int item : {1, 2, 3}) pool.CacheObject(item);
    pool.StartRecycle();
    EXPECT_EQ(pool.AcquireObject(), 1);
    Step(0.25f);
    EXPECT_THAT(log.Lines(), ElementsAre(testing::HasSubstr("two")));

    pool.CacheObject(4);
    pool.StartRecycle();
    Step(0.25f);
    EXPECT_THAT(recycled, ElementsAre(3));
    Step(1);
    pool.CacheObject(5);
    pool.Dispose();
    EXPECT_THAT(recycled, ElementsAre(3, 4, 5));
}

struct Hears : Component, GameBase::ISpawnEvent, GameBase::IDespawnEvent {
    void OnSpawned(SceneObject*, GameBase::ObjectPool*) override { heard += '+'; }
    void OnDespawned(SceneObject*, GameBase::ObjectPool*) override { heard += '-'; }
    std::string heard;
};

TEST_F(Pools, InstancesOfATemplateGoOutAndComeBack) {
    EXPECT_THROW(GameBase::ObjectPool(nullptr), std::invalid_argument);
    SceneObject* source = World::Create();
    source->Add<Hears>();
    GameBase::ObjectPool pool(source, World::Create()->transform, 1);

    SceneObject* object = pool.Spawn(Vector3{1, 2, 3});
    EXPECT_EQ(object->transform->Parent(), pool.Parent);
    EXPECT_FALSE(pool.Despawn(source));
    EXPECT_TRUE(pool.DespawnPosOut(object));
    EXPECT_TRUE(object->ActiveSelf() && pool.ContainsInactive(object));
    EXPECT_EQ(object->transform->LocalPosition(), (Vector3{1, -10000, 3}));

    EXPECT_EQ(pool.Spawn(), object);
    EXPECT_TRUE(pool.Despawn(object));
    EXPECT_FALSE(object->ActiveSelf());
    EXPECT_EQ(object->Get<Hears>()->heard, "+-+-");

    World::DestroyNow(object);
    EXPECT_FALSE(pool.Spawn()->Destroyed());
    EXPECT_EQ(pool.CountAll(), 1);
}

TEST_F(Pools, RemovingANamedPoolDestroysItsObjectsOnlyWhenAsked) {
    for (const bool destroy : {false, true}) {
        ObjectPoolManager::AddObjectPool("bullets", World::Create());
        World::DestroyNow(ObjectPoolManager::Get(0)->Spawn());
        const Weak<SceneObject> bullet = ObjectPoolManager::Get("bullets")->Spawn();
        EXPECT_TRUE(ObjectPoolManager::RemoveObjectPool("bullets", destroy));
        EXPECT_FALSE(ObjectPoolManager::RemoveObjectPool("bullets"));
        Step();
        EXPECT_EQ(!bullet, destroy);
    }
}

}  // namespace
}  // namespace game
