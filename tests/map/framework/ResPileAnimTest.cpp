/*
 * Steps a pile through growing, shrinking and disposal, and checks after chosen times how many
 * sprites it has and where they are.
 */
#include "map/framework/effects/ResPileAnim.h"

#include "engine/scene/World.h"
#include "support/ResourceTest.h"

namespace game {
namespace {

class ResPileAnimTest : public support::ResourceTest {};

TEST_F(ResPileAnimTest, HoldsTwelveRipplesBackToItsPlacesAndFadesFromTheTop) {
    ResPileAnim& pile = *engine::World::Create()->Add<ResPileAnim>();
    const auto look = MakeRef<SingleSpriteInfo>();
    const auto placeOf = [&](int slot) { return pile.transform->Child(slot)->LocalPosition(); };
    pile.UpdateRes(20, "wood", look.Get(), true);
    ASSERT_EQ(pile.transform->ChildCount(), 12);
    StepSeconds(0.1f);
    // The ripple has lifted slot 0 by 0.004 above its resting z of 0.019, to which it must return
    // exactly.
    EXPECT_NEAR(placeOf(0).z, 0.023f, 1e-5f);

    pile.UpdateRes(12, "wood", look.Get(), true);
    StepSeconds(1);
    EXPECT_EQ(placeOf(0), (Vector3{0.0026f, 0.0015f, 0.019f}));
    EXPECT_EQ(placeOf(8), (Vector3{0.0014f, 0.0296f, 0.031f}));
    EXPECT_EQ(placeOf(11), (Vector3{0.0056f, 0.028f, 0.036f}));

    pile.UpdateRes(0, "wood", nullptr, false);
    // Five follows zero at once, so slots 0 to 4 must survive. The other seven are still there
    // after 0.45 seconds and gone after 0.55.
    pile.UpdateRes(5, "wood", look.Get(), false);
    StepSeconds(0.45f);
    EXPECT_EQ(pile.transform->ChildCount(), 12);
    StepSeconds(0.1f);
    ASSERT_EQ(pile.transform->ChildCount(), 5);
    EXPECT_EQ(placeOf(4), (Vector3{-0.0014f, 0.0335f, 0.027f}));
    pile.Dispose();
    Step();
    EXPECT_EQ(pile.transform->ChildCount(), 0);
}

}  // namespace
}  // namespace game
