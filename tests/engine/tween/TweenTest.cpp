#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(Ease, KindsHaveTheirUsualShapes) {
    using enum EaseKind;
    const struct {
        EaseKind kind;
        float progress, share;
    } cases[] = {
        {Unset, 0.5f, 0.75f},          {InSine, 0.5f, 0.29289f},    {OutCubic, 0.5f, 0.875f},
        {InOutQuart, 0.75f, 0.96875f}, {InQuint, 0.5f, 0.03125f},   {OutExpo, 0.5f, 0.96875f},
        {InOutCirc, 0.25f, 0.06699f},  {OutBack, 0.5f, 1.0877f},    {InOutBack, 0.25f, -0.09968f},
        {OutElastic, 0.5f, 1.01563f},  {OutBounce, 0.5f, 0.76563f}, {InBounce, 0.1f, 0.01188f},
    };
    for (const auto& [kind, progress, share] : cases) {
        EXPECT_NEAR(Eased(kind, progress), share, 1e-4) << EnumName(kind);
        EXPECT_EQ(Eased(kind, 1), 1) << EnumName(kind);
    }
    EXPECT_EQ(Eased(OutFlash, 0.5f, 2), 1);
    EXPECT_EQ(Eased(OutFlash, 1, 2), 0);
    EXPECT_EQ(Eased(OutFlash, 1, 3), 1);
}

struct TweenTest : support::EngineTest {
    Ref<Tween> ValueTo(float end, float seconds = 1) {
        return Tween::To([this] { return value; }, [this](float now) { value = now; }, end, seconds)
            ->Ease(EaseKind::Linear);
    }

    // Notes the word with the value of that moment.
    Tween::Action Note(std::string word) {
        return [this, word] { story += fmt::format("{}{:.3g} ", word, value); };
    }

    float value = 0;
    std::string story;
};

TEST_F(TweenTest, ReadsItsStartAfterTheDelayAndEndsExactly) {
    const auto tween = ValueTo(10)->Delay(1)->OnStart(Note("start"))->OnComplete(Note("done"))->OnKill(Note("kill"));
    Step(0.5f);
    value = 2;
    Step(1);
    EXPECT_EQ(value, 6);
    StepFrames(25, 0.02f);
    EXPECT_EQ(value, 10);
    EXPECT_EQ(story, "start2 done10 kill10 ");
    EXPECT_FALSE(tween->IsAlive());
}

TEST_F(TweenTest, WithoutDurationItCompletesInItsFirstStepNotBefore) {
    ValueTo(3, -1)->Loops(-1)->OnComplete([&] { ValueTo(4, 0); });
    EXPECT_EQ(value, 0);
    Step();
    EXPECT_EQ(value, 3);
    Step();
    EXPECT_EQ(value, 4);
}

TEST_F(TweenTest, ValuesOfOtherKindsFollowOutQuadOrACurve) {
    int64_t count = 0;
    Colour colour;
    Tween::FromTo<int64_t>(0, INT64_MAX - 1, 1, [&](int64_t now) { count = now; });
    Tween::FromTo(Colour::Black(), Colour::Red(), 1, [&](Colour now) { colour = now; });
    ValueTo(10)->Ease(Curve::Linear(0, 0, 4, 2));
    Step(0.5f);
    EXPECT_EQ(colour, (Colour{0.75f, 0, 0}));
    EXPECT_FLOAT_EQ(value, 10);
    Step(0.5f);
    EXPECT_EQ(count, INT64_MAX - 1);
}

TEST_F(TweenTest, LoopsGoBackAndForthAndAKillCanFinishTheLoop) {
    const auto tween = ValueTo(8)->Loops(-1, true)->OnComplete(Note("done"));
    Step(1.25f);
    EXPECT_EQ(value, 6);
    Step(101);
    EXPECT_EQ(value, 2);
    tween->Kill(true);
    EXPECT_EQ(story, "done8 ");
}

TEST_F(TweenTest, KillKeepsTheValueAndRewindGivesTheStartBack) {
    auto tween = ValueTo(8)->OnComplete(Note("done"))->OnKill(Note("kill"));
    Step(0.5f);
    tween->Kill();
    tween->Kill(true);
    Step(1);
    EXPECT_EQ(story, "kill4 ");

    tween = ValueTo(0);
    Step(0.5f);
    tween->Rewind();
    Step(0.5f);
    EXPECT_EQ(value, 4);
    tween->Goto(0.25f);
    tween->Play();
    Step(0.25f);
    EXPECT_EQ(value, 2);
}

TEST_F(TweenTest, AReusableOneIsRetargetedFromThePresentValue) {
    const auto tween = ValueTo(8)->Reusable();
    Step(2);
    EXPECT_TRUE(tween->IsComplete());
    tween->ChangeEnd(4, 2);
    Step(1);
    EXPECT_EQ(value, 6);
    EXPECT_THROW(tween->ChangeEnd(Vector2::One(), 1), ValueError);
    tween->ChangeValues(100.0f, 200.0f, 1);
    Step(0.5f);
    EXPECT_EQ(value, 150);
}

TEST_F(TweenTest, OnlyUnscaledOnesRunWhileTimeStandsStill) {
    Clock::scale = 0;
    Tween::Call(0, Note("scaled"));
    Tween::Call(1, Note("unscaled"))->Unscaled();
    Step(1);
    EXPECT_EQ(story, "unscaled0 ");
}

TEST_F(TweenTest, CallbacksMayThrowOrEndTheirOwnTween) {
    const support::LogCapture log;
    const auto tween = ValueTo(8)->OnStart([] { throw std::runtime_error("broken"); })->OnComplete(Note("done"));
    tween->OnUpdate([tween] { tween->Kill(true); });  // holds itself: the leak checker sees whether that ends
    Step(0.5f);
    EXPECT_EQ(story, "done8 ");
    EXPECT_THAT(log.Lines(), testing::ElementsAre(testing::HasSubstr("broken")));
}

TEST_F(TweenTest, ADestroyedTargetEndsItSilentlyAndASequenceGoesOn) {
    SceneObject* object = World::Create();
    ValueTo(8)->Target(object)->OnComplete(Note("alone"))->OnKill(Note("kill"));
    Sequence::Make()
        ->Append(TransformTween::Move(*object->transform, {1, 0, 0}, 1)->OnComplete(Note("moved")))
        ->AppendCall(Note("rest"));
    Step(0.5f);
    World::DestroyNow(object);
    Step(0.5f);
    EXPECT_EQ(story, "rest4 ");
}

TEST_F(TweenTest, KillingByTargetOrIdDoesNotLookInsideSequences) {
    SceneObject* object = World::Create();
    Tween::Call(2, Note("byTarget"))->Target(object);
    Tween::Call(2, Note("byId"))->Id("x");
    Tween::Call(2, Note("other"));
    Tween::Call(2, Note("spared"))->Id("keep");
    Sequence::Make()
        ->AppendCall([&] {
            Tween::KillTarget(object);
            Tween::KillId("x", true);
        })
        ->Append(ValueTo(8)->Target(object)->Id("x"))
        ->AppendCall([] { Tween::KillAll("keep"); })
        ->AppendCall(Note("afterKill"));
    StepFrames(2, 1);
    EXPECT_EQ(story, "byId0 spared8 ");
}

TEST_F(TweenTest, ASequenceTellsTheSameStoryWhateverTheStep) {
    for (const float step : {0.01f, 0.3f, 100.0f}) {
        value = 0;
        story.clear();
        const auto inner = Sequence::Make()->AppendCall(Note("c"))->Append(ValueTo(0)->OnComplete(Note("f")));
        const auto outer = Sequence::Make()->Append(ValueTo(10)->OnComplete(Note("b")))->Append(inner);
        outer->Join(Tween::Call(0.75f, Note("e")))->InsertCall(1.5f, Note("d"))->InsertCall(0.5f, Note("a"));
        outer->AppendInterval(0.5f)->Loops(2)->Delay(0.25f)->OnComplete(Note("end"));
        EXPECT_EQ(outer->Duration(), 5);

        StepSeconds(step < 1 ? 5.5f : step, step);
        EXPECT_EQ(story, "a5 b10 c10 d5 e2.5 f0 a5 b10 c10 d5 e2.5 f0 end0 ") << step;
    }
}

TEST_F(TweenTest, ASequenceRunsBackwardWithoutCallbacks) {
    Sequence::Make()->Append(ValueTo(4))->AppendCall(Note("middle"))->Append(ValueTo(20))->Loops(3, true);
    Step(2.5f);
    EXPECT_EQ(value, 12);
    Step(1);
    EXPECT_EQ(value, 2);
    Step(10);
    EXPECT_EQ(value, 20);
    EXPECT_EQ(story, "middle4 middle4 ");
}

TEST_F(TweenTest, ASequencePausesAtTheCallThatAsksAndCanBeRewoundOrFinished) {
    const auto sequence = Sequence::Make();
    sequence->Append(ValueTo(4))->AppendCall([&] { sequence->Pause(); })->Append(ValueTo(20))->AppendCall(Note("last"));
    Step(5);
    EXPECT_EQ(value, 4);
    EXPECT_THROW(sequence->AppendInterval(1), std::logic_error);

    sequence->Goto(1.5f);
    EXPECT_EQ(value, 12);
    sequence->Rewind();
    EXPECT_EQ(value, 0);
    sequence->Kill(true);
    EXPECT_EQ(story, "last20 ");
}

TEST_F(TweenTest, AnEmptySequenceCompletesInItsFirstStep) {
    Sequence::Make()->Append(nullptr)->OnComplete(Note("done"));
    Step();
    EXPECT_EQ(story, "done0 ");
}

TEST_F(TweenTest, TransformsTakeTheirCourses) {
    using T = TransformTween;
    const struct {
        Ref<Tween> (*make)(Transform&);
        Vector3 (Transform::*read)() const;
        Vector3 halfway, end;
    } cases[] = {
        {[](Transform& t) {
             return T::Move(t, {3, 0, 0}, 1);
         },
         &Transform::LocalPosition,
         {1, 0, 0},
         {2, 0, 0}},
        {[](Transform& t) { return T::MoveLocalAxis(t, Axis::Y, 4, 1); }, &Transform::Position, {1, 2, 0}, {1, 4, 0}},
        {[](Transform& t) {
             return T::Rotate(t, {0, 0, 340}, 1);
         },
         &Transform::Angles,
         {0, 0, 350},
         {0, 0, 340}},
        {[](Transform& t) {
             return T::RotateBy(t, {0, 0, 400}, 1);
         },
         &Transform::Angles,
         {0, 0, 200},
         {0, 0, 40}},
        {[](Transform& t) {
             return T::JumpLocal(t, {4, 0, 0}, 3, 1, 1);
         },
         &Transform::LocalPosition,
         {2, 3, 0},
         {4, 0, 0}},
        {[](Transform& t) {
             return T::PunchScale(t, {2, 0, 0}, 1, 1, 0);
         },
         &Transform::LocalScale,
         {3, 1, 1},
         {1, 1, 1}},
        {[](Transform& t) {
             return T::PathLocal(t, {{1, 0, 0}, {1, 5, 0}}, 1);
         },
         &Transform::LocalPosition,
         {1, 2, 0},
         {1, 5, 0}},
        {[](Transform& t) {
             return T::PathLocal(t, {{1, 1, 0}, {2, 0, 0}}, 1, PathKind::CatmullRom);
         },
         &Transform::LocalPosition,
         {1, 1, 0},
         {2, 0, 0}},
    };
    Transform* parent = World::Create()->transform;
    parent->SetPosition({1, 0, 0});
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        Transform& transform = *World::Create()->transform;
        transform.SetParent(parent, Keep::LocalPose);
        row.make(transform)->Ease(EaseKind::Linear);
        Step(0.5f);
        EXPECT_LT(Distance((transform.*row.read)(), row.halfway), 1e-3f);
        Step(0.5f);
        EXPECT_LT(Distance((transform.*row.read)(), row.end), 1e-3f);
    }
}

TEST_F(TweenTest, AShakeStaysWithinItsStrengthAndEndsWhereItBegan) {
    Transform& transform = *World::Create()->transform;
    TransformTween::ShakePosition(transform, 1, {2, 2, 0}, 50);
    float farthest = 0;
    for (int frame = 0; frame < 50; ++frame) {
        Step(0.02f);
        farthest = std::max(farthest, transform.LocalPosition().Length());
    }
    EXPECT_GT(farthest, 0.5f);
    EXPECT_LT(farthest, 2.001f);
    EXPECT_EQ(transform.LocalPosition(), Vector3::Zero());
}

}  // namespace
}  // namespace engine
