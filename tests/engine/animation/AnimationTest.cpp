/*
 * Plays clips, state machines, skeleton tracks and sprite sequences and checks the pose, the state
 * and the calls that result. Make builds a figure from JSON, copies it into the world and returns
 * its player; the test then steps time by chosen amounts. Marks in a clip call Hear on the
 * figure's Onlooker, whose string shows which calls came and in what order. CountsFrames writes
 * its enter and exit signs into that same string.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/animation/SpriteAnimator.h"
#include "engine/core/types/TypeOf.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace engine {

// The description lists Hear by name, which is how a mark's "method": "Hear" can reach it. Numbers
// are noted with a trailing space, so arguments 1 and 2.5 read "1 2.5 ".
struct Onlooker : Component {
    void Hear(float number) {
        heard += fmt::format("{} ", number);
        // Calls a copy, because the reaction may destroy this very object or replace the member
        // while it runs. The number is noted first and no member is touched afterwards.
        if (const auto react = reaction) react();
    }

    std::string heard;
    std::function<void()> reaction;
    BOOST_DESCRIBE_CLASS(Onlooker, (Component), (Hear), (), ())
};

// Notes its calls, and ends its state after some frames.
struct CountsFrames : StateBehaviour {
    void OnEnter(Animator& animator, const StateInfo&) override { animator.sceneObject->Get<Onlooker>()->heard += "("; }
    // IsOver turns true at the update that brings the count to zero: with frames at 2, the first
    // update sets false and the second true.
    void OnUpdate(Animator& animator, const StateInfo&) override { animator.SetBool("IsOver", --frames <= 0); }
    void OnExit(Animator& animator, const StateInfo&) override { animator.sceneObject->Get<Onlooker>()->heard += ")"; }

    int frames = 0;
    BOOST_DESCRIBE_CLASS(CountsFrames, (StateBehaviour), (frames), (), ())
};

namespace {

class AnimationTest : public support::OwnContentTest {
protected:
    AnimationTest() { Types::Add<Onlooker, CountsFrames>(); }

    // Splices members into the JSON of the player's component; doubled braces are literal ones for
    // fmt. The pattern is kept so that a test can copy the figure again. A second call replaces
    // pattern, onlooker and body, so a test with two figures must hold on to the first onlooker
    // itself.
    template <class Player>
    Player* Make(std::string_view members) {
        pattern = MakeTemplate(fmt::format(
            R"({{"name": "figure", "components": [{{"type": "Onlooker"}}, {{"type": "{}", {}}}],
                "children": [{{"name": "body", "components": [{{"type": "SpriteRenderer"}}]}}]}})",
            TypeOf<Player>().Name(), members));
        SceneObject* figure = World::Copy(*pattern);
        onlooker = figure->Get<Onlooker>();
        body = figure->transform->Find("body");
        return figure->Get<Player>();
    }

    // Hands over the notes and empties them, so each check sees just what came since the last one.
    // The Ref keeps the onlooker readable even after its figure is destroyed.
    std::string Heard() { return std::exchange(onlooker->heard, {}); }

    Ref<SceneObject> pattern;
    Ref<Onlooker> onlooker;
    Weak<Transform> body;
};

TEST_F(AnimationTest, AClipPosesItsObjectsAndCallsItsMarks) {
    temporaryContent.Write("Pop.asset", R"({"type": "AnimationClip", "length": 1, "curves": [
        {"path": "body", "member": "LocalScale", "keys": [[0, 0], [1, 2, 4, 1]]},
        {"path": "body", "component": "SpriteRenderer", "member": "colour", "keys": [[0.5, 1], [1, 1, 1, 1, 0]]},
        {"path": "body", "component": "SceneObject", "member": "Active", "keys": [[0, 1], [1, 0]]},
        {"path": "gone", "member": "LocalScale", "keys": [[0, 0]]}, {"member": "Girth", "keys": [[0, 0]]}],
        "marks": [{"time": 0, "method": "Hear", "argument": 1}, {"time": 1, "method": "Hear", "argument": 2.5}]})");
    const support::LogCapture log;
    auto* clips = Make<ClipPlayer>(R"("clip": "Pop")");
    Step(0.75f);
    // Keys are blended linearly, and a key with one number applies it to each component: three
    // quarters of the way from 0 to (2, 4, 1) is (1.5, 3, 0.75). The colour runs from 0.5 to 1, so
    // at 0.75 its alpha is half gone.
    EXPECT_EQ(body->LocalScale(), (Vector3{1.5f, 3, 0.75f}));
    EXPECT_EQ(body->sceneObject->Get<SpriteRenderer>()->colour.a, 0.5f);
    EXPECT_TRUE(clips->IsPlaying("Pop") && body->sceneObject->ActiveSelf());
    // Steps far past the end: the pose must stop at the last keys and the mark at time 1 must
    // still be called, once.
    StepFrames(2, 5);
    EXPECT_EQ(body->LocalScale(), (Vector3{2, 4, 1}));
    EXPECT_FALSE(clips->IsPlaying() || body->sceneObject->ActiveSelf());
    EXPECT_EQ(Heard(), "1 2.5 ");
    // A path that finds no object is passed over silently, while an unknown member is reported
    // once, not at each frame.
    EXPECT_THAT(log.Lines(), testing::ElementsAre("clip \"Pop\": Transform has no Girth"));
}

TEST_F(AnimationTest, QueuedClipsFollowEachAtItsSpeedAndAMarkMayEndThem) {
    auto* clips = Make<ClipPlayer>(R"("clips": [{"name": "in", "length": 1},
        {"name": "idle", "length": 1, "loop": true, "marks": [{"time": 0.5, "method": "Hear", "argument": 7}]}])");
    EXPECT_FALSE(clips->Play("out"));
    clips->SetSpeed("in", 0.5f);
    clips->CrossFade("in");
    clips->Queue("idle");
    // At half speed the one-second clip lasts 2 s, so it still plays at 1.5 and hands over to the
    // queued one at 2.
    Step(1.5f);
    EXPECT_TRUE(clips->IsPlaying("in"));
    Step(0.5f);
    Step(2.5f);
    // The 2.5 s step crosses the looping mark at 0.5, 1.5 and 2.5, giving three calls from one
    // frame.
    EXPECT_EQ(Heard(), "7 7 7 ");
    clips->Play("idle");
    // Playing a clip that already plays doesn't rewind it, and the time of a looping clip isn't
    // wrapped.
    EXPECT_EQ(clips->Time("idle"), 2.5f);

    onlooker->reaction = [clips] { World::DestroyNow(clips->sceneObject); };
    // Ten seconds would cross the mark ten times, but the first call destroys the figure and the
    // rest must not follow.
    Step(10);
    EXPECT_EQ(Heard(), "7 ");
}

// Transitions beside "states" can be taken from whichever state is current, those inside a state
// just from there. The wave state has no clip and ends through the IsOver flag that its
// CountsFrames sets.
constexpr std::string_view soldier = R"("controller": {"transitions": [{"to": "dead", "trigger": "die"}], "states": [
    {"name": "idle", "loop": true, "clip": {"length": 2},
     "transitions": [{"to": "walk", "number": "pace", "above": 0.5}, {"to": "wave", "trigger": "greet"}]},
    {"name": "walk", "speed": 2, "clip": {"length": 1}, "transitions": [{"to": "idle"}]},
    {"name": "wave", "behaviours": [{"type": "CountsFrames", "frames": 2}], "transitions": [{"to": "idle", "whenTrue": "IsOver"}]},
    {"name": "dead", "clip": {"length": 1, "curves": [{"path": "body", "member": "LocalPosition", "keys": [[0, 5]]}]}}]})";

TEST_F(AnimationTest, AMarkMayEndAnotherPlayerAndSpoilTheClipThatPlays) {
    const char* members = R"("clip": {"length": 1, "marks": [{"time": 0, "method": "Hear", "argument": 1}],
                                      "curves": [{"path": "body", "member": "LocalScale", "keys": [[0, 2]]}]})";
    const ClipPlayer& first = *Make<ClipPlayer>(members);
    const Ref<Onlooker> firstOnlooker = onlooker;
    Animated* second = Make<Animator>(R"("controller": {"states": [{"name": "idle", "clip": {"length": 1,
        "marks": [{"time": 0, "method": "Hear", "argument": 2}]}}]})");
    // Runs inside the first player's mark, before the second has had its turn in that frame. The
    // second's own mark must therefore stay silent, and the first must cope with keys that change
    // while it plays them.
    firstOnlooker->reaction = [&] {
        second->SetEnabled(false);
        first.clip->curves[0].keys = {{}};
    };
    const support::LogCapture log;
    StepFrames(3);
    EXPECT_EQ(firstOnlooker->heard + Heard(), "1 ");
    EXPECT_EQ(first.transform->Find("body")->LocalScale(), Vector3::One() * 2);
}

TEST_F(AnimationTest, AnAnimatorTakesItsTransitions) {
    auto* animator = Make<Animator>(soldier);
    Step(3);
    EXPECT_FALSE(animator->Play("fly"));
    EXPECT_TRUE(animator->Play("idle"));
    // State time counts in clip lengths: 3 s of a 2 s clip are 1.5. Play without a time leaves the
    // running state where it is; with one it jumps there.
    EXPECT_EQ(animator->Current().time, 1.5f);
    animator->Play("idle", 0, 0.25f);
    EXPECT_EQ(animator->Current().time, 0.25f);
    EXPECT_TRUE(animator->controller->HasParameter(Animator::Hash("pace")));
    EXPECT_FALSE(animator->controller->HasParameter(Animator::Hash("walk")));

    animator->SetFloat("pace", 1);
    StepFrames(2, 0.25f);
    // Dropping pace doesn't end walk at once, as its way back to idle doesn't look at that number:
    // the next frame still shows walk, the one after it idle.
    animator->SetFloat("pace", 0);
    Step(0.25f);
    EXPECT_TRUE(animator->Current().Is("walk"));
    Step(0.25f);
    EXPECT_TRUE(animator->Current().Is("idle"));

    animator->SetTrigger("die");
    StepFrames(2, 0.25f);
    // Two frames of 0.25 s make 0.5 of the one-second clip, so the new state already advances in
    // the frame that takes the trigger.
    EXPECT_EQ(animator->Current().time, 0.5f);
    EXPECT_EQ(body->LocalPosition().x, 5);
    // The order matters: true has to leave the figure dead so that false can show the return to
    // the first state. Idle has no curves, so x can be 0 again just because the original pose is
    // restored.
    for (const bool keeps : {true, false}) {
        animator->keepStateWhenDisabled = keeps;
        animator->sceneObject->SetActive(false);
        animator->sceneObject->SetActive(true);
        Step();
        EXPECT_EQ(animator->Current().Is("dead"), keeps);
        EXPECT_EQ(body->LocalPosition().x, keeps ? 5 : 0);
    }
}

TEST_F(AnimationTest, EachAnimatorHasItsOwnStateBehaviours) {
    auto* animator = Make<Animator>(soldier);
    // The second copy waves at the same time. If both shared one CountsFrames, its count of 2
    // would run out twice as fast and the ")" would come too early.
    World::Copy(*pattern)->Get<Animator>()->Play("wave");
    animator->Play("wave");
    StepFrames(3);
    EXPECT_EQ(Heard(), "(");
    Step();
    EXPECT_EQ(Heard(), ")");
}

TEST_F(AnimationTest, ASkeletonCompletesOnceOrAtEachLoop) {
    auto* skeleton = Make<SkeletonAnimation>(
        R"("firstAnimation": "idle", "data": {"animations": [{"name": "idle", "length": 1}, {"name": "cheer", "length": 2}]})");
    std::string completed;
    const Subscription listening = skeleton->complete.Add([&](int track) {
        completed += skeleton->Current(track) + " ";
        if (track == 1) skeleton->SetAnimation(0, "cheer", false);
    });
    EXPECT_FALSE(skeleton->SetAnimation(0, "weep", false));
    skeleton->SetAnimation(1, "cheer", false);
    Step(2.5f);
    // In 2.5 s the looping idle completes at 1 and 2, and the two-second cheer on track 1 once.
    // That last call puts a cheer that doesn't loop on track 0, which adds one more entry below,
    // however long the steps go on.
    EXPECT_EQ(completed, "idle idle cheer ");
    StepFrames(5, 1);
    EXPECT_EQ(completed, "idle idle cheer cheer ");
}

TEST_F(AnimationTest, ASpriteAnimatorFlipsAtItsRate) {
    const Ref<Sprite> sprites[] = {MakeRef<Sprite>(), MakeRef<Sprite>()};
    auto* renderer = World::Create()->Add<SpriteRenderer>();
    auto* flipper = renderer->sceneObject->Add<SpriteAnimator>();
    flipper->frames = {sprites[0], sprites[1]};
    flipper->frameRate = 2;
    // At 2 frames a second each sprite lasts 0.5 s: the times 0.25, 0.5, 0.75 and 1 give 0, 1, 1
    // and, after wrapping round, 0.
    for (const int expected : {0, 1, 1, 0}) {
        Step(0.25f);
        EXPECT_EQ(sprites[expected], renderer->GetSprite());
    }
}

}  // namespace
}  // namespace engine
