#include "engine/scene/World.h"
#include "puzzle/view/anim/ZAnimationPlayer.h"
#include "puzzle/view/anim/ZTweenAnim.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AnimationPlayerTest : public support::EngineTest {
protected:
    std::function<void()> Note(std::string what) {
        return [this, what] { heard.push_back(what); };
    }

    ZAnimationPlayer& anims = *engine::World::Create()->Add<ZAnimationPlayer>();
    std::vector<std::string> heard;
};

TEST_F(AnimationPlayerTest, AUnitWaitsToBePlayedAndTheLastFinishActionHearsOfItsEnd) {
    const EraseAnim unit = ZTweenAnim::GetOneTweenAnim(*engine::Tween::Call(0.5f, Note("played")));
    anims.AddAnim(EraseAnims{nullptr}).OnAnimationFinish(Note("idle"));
    StepSeconds(1);
    EXPECT_THAT(heard, ElementsAre("idle"));

    anims.AddAnim(unit).OnAnimationFinish(Note("replaced")).OnAnimationFinish(Note("finished"));
    StepSeconds(0.4f);
    EXPECT_TRUE(anims.isRunning());
    StepSeconds(0.2f);
    EXPECT_FALSE(anims.isRunning());
    EXPECT_THAT(heard, testing::UnorderedElementsAre("idle", "played", "finished"));
}

TEST_F(AnimationPlayerTest, DueCallsRunFromTheLastAndThoseTheyAddWaitAFrame) {
    anims.DelayCall(0, Note("first")).DelayCall(1, Note("late"));
    anims.DelayCall(0, [&] {
        heard.push_back("second");
        anims.DelayCall(0, Note("added"));
    });
    EXPECT_THAT(heard, IsEmpty());
    Step();
    EXPECT_THAT(heard, ElementsAre("second", "first"));
    Step();
    EXPECT_THAT(heard, ElementsAre("second", "first", "added"));
}

}  // namespace
}  // namespace game
