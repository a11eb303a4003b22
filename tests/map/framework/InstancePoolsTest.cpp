#include "engine/scene/World.h"
#include "map/MapFixture.h"
#include "map/framework/pools/InstanceLease.h"
#include "resources/ResourceManager.h"

namespace game {
namespace {

using engine::World;
using testing::ElementsAre;
using testing::IsEmpty;

class InstancePoolsTest : public MapFixture {
protected:
    InstancePoolsTest() {
        Pack({{"Bundle_A/Prefabs/Tent.template", R"({"name": "Tent"})"},
              {"Bundle_A/Prefabs/Rock.template", R"({"name": "Rock"})"}});
    }

    InstantiatedObjectManager::Callback Keep() {
        return [this](SceneObject* instance) { got.emplace_back(instance); };
    }
    static bool IsLoaded(std::string name) { return ResourceManager::Instance().Exists("Prefabs/" + name); }

    InstantiatedObjectManager& instances = InstantiatedObjectManager::instance();
    std::vector<Weak<SceneObject>> got;
};

TEST_F(InstancePoolsTest, AnEmptyObjectComesBackResetAndToOneOwnerOnly) {
    SceneObjectPool& pool = SceneObjectPool::instance();
    SceneObject *kept = pool.Get(), *doomed = pool.Get();
    kept->transform->SetPosition({1, 2, 3});
    for (SceneObject* object : {kept, kept, doomed}) pool.Recycle(object);
    EXPECT_FALSE(kept->ActiveInHierarchy());
    World::DestroyNow(doomed);

    EXPECT_EQ(pool.Get(), kept);
    EXPECT_TRUE(kept->ActiveInHierarchy());
    EXPECT_EQ(kept->transform->Position(), Vector3());
    EXPECT_NE(pool.Get(), kept);
}

TEST_F(InstancePoolsTest, RequestsWaitForTheTemplateAndThenAreAnsweredAtOnce) {
    EXPECT_EQ(instances.Get("Tent", Keep()), 1u);
    const uint32_t cancelled = instances.Get("Tent", Keep());
    instances.Get("Rock", Keep());
    instances.Unreqest(cancelled);
    FinishLoads();
    ASSERT_EQ(got.size(), 2u);

    SceneObject* tent = got[0]->name == "Tent(Clone)" ? got[0] : got[1];
    tent->transform->SetPosition({1, 2, 3});
    instances.Recycle(tent);
    EXPECT_FALSE(tent->ActiveInHierarchy());
    EXPECT_THROW(instances.Recycle(tent), std::invalid_argument);
    EXPECT_EQ(instances.Get("Tent", Keep(), InstantiatedCachedType::Never), 0u);
    EXPECT_EQ(got.back(), tent);
    EXPECT_EQ(tent->transform->Position(), (Vector3{1, 2, 3}));
    EXPECT_TRUE(tent->ActiveInHierarchy());
}

TEST_F(InstancePoolsTest, WarmingParksOneAndADestroyedOneIsNotHandedOut) {
    instances.Cache("Tent");
    instances.Unreqest(1);
    FinishLoads();
    const auto root = std::ranges::find_if(World::Roots(), [](Transform* root) { return root->ChildCount() == 1; });
    ASSERT_NE(root, World::Roots().end());
    EXPECT_EQ((*root)->sceneObject->name, "Cached Instantiated Objects");
    World::DestroyNow((*root)->Child(0)->sceneObject);
    instances.Get("Tent", Keep());
    EXPECT_TRUE(got.at(0));
}

TEST_F(InstancePoolsTest, WhatIsNeverCachedTakesItsTemplateAlong) {
    const auto giveBack = [&](SceneObject* instance) { instances.Recycle(instance); };
    instances.Get("Tent", giveBack, InstantiatedCachedType::Never);
    instances.Get("Tent", Keep());
    instances.Get("Tent", Keep());
    instances.Unreqest(instances.Get("Rock", Keep(), InstantiatedCachedType::Time));
    FinishLoads();
    EXPECT_FALSE(IsLoaded("Rock"));
    ASSERT_EQ(got.size(), 2u);
    for (SceneObject* tent : got) {
        EXPECT_TRUE(IsLoaded("Tent"));
        instances.Recycle(tent);
    }
    Step();
    EXPECT_FALSE(got[0] || got[1] || IsLoaded("Tent"));
    EXPECT_NE(instances.Get("Tent", Keep()), 0u);
}

TEST_F(InstancePoolsTest, ACallbackMayAskAgainCancelAndThrow) {
    uint32_t last = 0;
    instances.Get("Absent", [&](SceneObject* instance) {
        EXPECT_FALSE(instance);
        instances.Unreqest(last);
        instances.Get("Absent", Keep());
    });
    last = instances.Get("Absent", Keep());
    FinishLoads();
    EXPECT_THAT(got, ElementsAre(nullptr));

    instances.Get("Tent", [](SceneObject*) { throw std::runtime_error("clumsy"); });
    instances.Get("Tent", Keep());
    FinishLoads();
    EXPECT_TRUE(got.at(1));
    EXPECT_EQ(instances.PendingCount(), 0);
}

TEST_F(InstancePoolsTest, AnAssetThatIsNoSceneObjectGivesNone) {
    Pack({{"Bundle_A/Prefabs/Note.txt", "no template"}});
    instances.Get("Note", Keep());
    FinishLoads();
    EXPECT_THAT(got, ElementsAre(nullptr));
    EXPECT_FALSE(IsLoaded("Note"));
}

TEST_F(InstancePoolsTest, ALeaseHoldsOnlyTheNewestAndGivesItBackAtItsEnd) {
    std::vector<InstanceLease> leases(2);
    leases[0].Request("Tent", Keep());
    leases[0].Request("Absent", [&](SceneObject*) { leases[0].Request("Rock", Keep()); });
    leases[1].Request("Tent", Keep());
    leases.pop_back();
    leases.resize(50);  // they move
    EXPECT_TRUE(leases[0].Pending());
    FinishLoads();
    FinishLoads();
    ASSERT_EQ(got.size(), 1u);
    EXPECT_EQ(leases[0].Get()->name, "Rock(Clone)");
    EXPECT_FALSE(leases[0].Pending());

    leases[1].Request("Rock", [&](SceneObject*) { leases.clear(); });  // inside the call
    EXPECT_EQ(instances.HandedOutCount(), 0);
    EXPECT_FALSE(got[0]->ActiveInHierarchy());
}

TEST_F(InstancePoolsTest, ALeaseOutlastsAnInstanceThatIsDestroyedWithItsOwner) {
    struct Owner : Component {
        void OnDestroyed() override { early.End(); }
        InstanceLease early, late;
    };
    auto* owner = World::Create()->Add<Owner>();
    for (InstanceLease* lease : {&owner->early, &owner->late}) {
        lease->Request("Tent", [=](SceneObject* tent) { tent->transform->SetParent(owner->transform); });
    }
    FinishLoads();
    World::Destroy(owner->sceneObject);
    StepFrames(2);
    EXPECT_EQ(instances.HandedOutCount(), 0);
    instances.Get("Tent", Keep());
    EXPECT_TRUE(got.at(0)->ActiveInHierarchy());
    EXPECT_THAT(log.Lines(), IsEmpty());
}

}  // namespace
}  // namespace game
