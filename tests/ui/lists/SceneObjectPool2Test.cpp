#include "ui/lists/effects/SceneObjectPool2.h"

#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/time/Clock.h"
#include "foundation/helpers/CommonUtil.h"
#include "support/LogCapture.h"
#include "support/UiTest.h"

namespace game {
namespace {

using engine::World;
using namespace testing;

class SceneObjectPool2Test : public support::UiTest {
protected:
    void TickAfter(double seconds) {
        engine::Clock::Advance(seconds);
        pool.Tick();
        Step();
    }

    SceneObjectPool2& pool = SceneObjectPool2::instance();
    const Ref<SceneObject> coin = engine::MakeTemplate(R"({"name": "coin", "layer": "UI"})");
    const Ref<SceneObject> rock = engine::MakeTemplate(R"({"name": "rock"})");
    support::LogCapture log;
};

TEST_F(SceneObjectPool2Test, MakesCopiesInBatchesAndLendsEachOnce) {
    SceneObject* first = pool.Spawn(*coin, 3);
    EXPECT_TRUE(first->ActiveInHierarchy());
    EXPECT_EQ(pool.uiPoolParent()->ChildCount(), 3);
    EXPECT_EQ(pool.Spawn(*rock, 0, false)->transform->Parent(), pool.poolParent());

    pool.Recycle(first);
    pool.Recycle(first);
    EXPECT_FALSE(first->ActiveSelf());
    EXPECT_EQ(pool.SpawnCount, 1);
    const std::vector lent = {pool.Spawn(*coin), pool.Spawn(*coin), pool.Spawn(*coin), pool.Spawn(*coin)};
    EXPECT_THAT(lent, ElementsAre(Ne(first), Ne(first), first, Ne(first)));

    const Weak stranger = World::Create();
    pool.Recycle(stranger);
    Step();
    EXPECT_FALSE(stranger);
    EXPECT_EQ(pool.SpawnCount, 5);
}

TEST_F(SceneObjectPool2Test, APoolGoesWhenAllItsCopiesHaveBeenBackForTenMinutes) {
    const Weak a = pool.Spawn(*coin), b = pool.Spawn(*coin);
    pool.Recycle(a);
    TickAfter(700);
    ASSERT_TRUE(a);

    pool.Recycle(b);
    TickAfter(595);
    TickAfter(7);  // too soon after the last check
    ASSERT_TRUE(a);
    TickAfter(4);
    EXPECT_FALSE(a || b);
}

TEST_F(SceneObjectPool2Test, CopiesThatOthersDestroyedArePassedOverAndKeepNoPoolAlive) {
    const Weak dead = pool.Spawn(*rock), lost = pool.Spawn(*rock);
    pool.Recycle(dead);
    World::DestroyNow(dead);
    World::DestroyNow(lost);
    const Weak living = pool.Spawn(*rock);
    ASSERT_TRUE(living);
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("rock templateName:rock")));

    pool.Recycle(living);
    TickAfter(11);
    TickAfter(601);
    EXPECT_FALSE(living);
}

TEST_F(SceneObjectPool2Test, AllocatesByPathAndClearsByName) {
    Transform* parent = World::Create()->transform;
    const Weak mask = CommonUtil::PoolAllocate("UI/Popups/Mask", 2, parent);
    const Weak other = pool.Spawn(*rock);
    EXPECT_EQ(mask->transform->Parent(), parent);
    EXPECT_FALSE(CommonUtil::PoolAllocate("UI/Nothing", 2, parent));
    pool.Clear("Mask");
    Step();
    EXPECT_TRUE(!mask && other);
    pool.Clear();
    Step();
    EXPECT_FALSE(other);
}

}  // namespace
}  // namespace game
