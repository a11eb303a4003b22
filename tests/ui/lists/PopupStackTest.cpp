#include "engine/core/types/Shape.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "support/LogCapture.h"
#include "support/UiTest.h"
#include "ui/lists/popups/AbstractPopupView.h"
#include "ui/lists/popups/DefaultPopupFacadeImplement.h"
#include "ui/root/UIContainer.h"

#include <random>

namespace game {
namespace {

using enum PopupQueueMode;
using engine::World;
using namespace testing;

constexpr uint32_t masked = 1, timed = 2, animated = 4;

// Any call comes in the next frame.
class NextFrameCalls : public IUpdateFacade {
    struct Call : ILimitUpdator {
        bool active() const override { return timer.Active(); }
        void set_active(bool) override { timer.Cancel(); }
        engine::TimerHandle timer;
    };

    Ref<ILimitUpdator> CallOnceMethod(int, Handler handler, Value param) override {
        const auto call = MakeRef<Call>();
        engine::Timer::Schedule(call->timer, 0, [=] { handler(param); });
        return call;
    }
    void RemoveLimitUpdatorMethod(ILimitUpdator* call) override { call->set_active(false); }
    Ref<ILimitUpdator> CallOnceMethod(float, Handler, Value) override { return nullptr; }
    Ref<ILimitUpdator> AddTimeLimitUpdatorMethod(float, Handler, Value) override { return nullptr; }
    Ref<ILimitUpdator> AddFrameLimitUpdatorMethod(int, Handler, Value) override { return nullptr; }
};

class TestDialog : public AbstractPopupView {
public:
    using AbstractPopupView::AbstractPopupView;

    BasePopupAnimation* popupAnimation() override { return animation.Get(); }
    bool IsShown() const { return sceneObject()->ActiveSelf(); }
    std::pair<int, float> Place() const { return {mainPanel()->depth, sceneObject()->transform->LocalPosition().z}; }

    Ref<BasePopupAnimation> animation;
};

class PopupStackTest : public support::UiTest {
protected:
    // Its four moments are heard as "a( a+ a- a) ".
    TestDialog& Dialog(std::string name, Ref<BasePopupAnimation> animation = nullptr) {
        SceneObject* object = World::Copy(*engine::MakeTemplate(R"({"name": "dialog", "layer": "UI", "components": [
            {"type": "Panel"}, {"type": "ScriptViewSkin"}], "children": [
            {"name": "inner", "active": false, "components": [{"type": "Panel", "depth": 2}]}]})"));
        TestDialog& dialog = *dialogs.emplace_back(MakeRef<TestDialog>(*object));
        dialog.animation = std::move(animation);
        for (const auto& [event, mark] : {std::pair{&dialog.beforeEnter, "( "},
                                          {&dialog.afterEnter, "+ "},
                                          {&dialog.beforeExit, "- "},
                                          {&dialog.afterExit, ") "}}) {
            event->Add([this, text = name + mark] { heard += text; }).Keep();
        }
        return dialog;
    }

    static Ref<engine::Map> With(uint32_t key, Value value) {
        const auto parameters = MakeRef<engine::Map>();
        parameters->Set(int(key), std::move(value));
        return parameters;
    }
    static Ref<BasePopupAnimation> Fade() { return FloatingPopupAnimation::Make(0.1f, PopupAnimationType::All); }
    static engine::Panel* Mask() {
        return World::Find("MaskPanel") ? World::Find("MaskPanel")->Get<engine::Panel>() : nullptr;
    }
    std::string Heard() { return std::exchange(heard, {}); }

    std::string heard;
    std::vector<Ref<TestDialog>> dialogs;
    const Ref<IPopupFacade> stack = DefaultPopupFacadeImplement::Make(
        *UIContainer::popLayer, {AddMaskPopupAction::Make(masked, "UI/Popups/Mask"), AutoHidePopupAction::Make(timed)},
        animated, *MakeRef<NextFrameCalls>());
    support::LogCapture log;
};

TEST_F(PopupStackTest, DealsDepthsAndKeepsTheMaskUnderTheTopmost) {
    TestDialog &a = Dialog("a"), &b = Dialog("b"), &c = Dialog("c");
    stack->AddPopup(a, masked);
    stack->AddPopup(b, masked);
    EXPECT_THROW(stack->AddPopup(b, 0), std::invalid_argument);
    EXPECT_THAT(std::vector({a.Place(), b.Place()}), ElementsAre(Pair(10009, 3600), Pair(10019, 2100)));
    EXPECT_EQ(b.panels()[1]->depth, 10021);
    EXPECT_EQ(Mask()->depth, 10014);
    EXPECT_EQ(Mask()->transform->LocalPosition().z, 2101);
    EXPECT_TRUE(stack->GetTopView() == &b && !stack->IsTopView(&b));
    Step();
    EXPECT_TRUE(stack->IsTopView(&b));

    stack->RemovePopup(&a);
    Step();
    EXPECT_EQ(Heard(), "a( b( a+ b+ a- a) ");
    EXPECT_THROW(stack->RemovePopup(&a), std::invalid_argument);
    stack->AddPopup(c, masked);
    EXPECT_THAT(std::vector({a.Place(), b.Place(), c.Place()}),
                ElementsAre(Pair(0, 0), Pair(10019, 5100), Pair(10029, 2100)));
    stack->RemovePopup(&c);
    Step();
    EXPECT_EQ(Mask()->depth, 10014);

    stack->AddPopup(a, 0);
    stack->SetViewAsTop(&b);
    EXPECT_EQ(b.Place(), std::pair(10039, 600.0f));
    EXPECT_EQ(stack->GetTopView(), &b);
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(PopupStackTest, TheMaskPassesClicksOnAndIsParkedForAWhile) {
    TestDialog &a = Dialog("a"), &b = Dialog("b");
    for (TestDialog* dialog : {&a, &b}) dialog->set_onMaskClick([this, dialog] { stack->RemovePopup(dialog); });
    const auto closesOnTap = [this](TestDialog& dialog) {
        StepFrames(2);
        player.Tap(Pixel(400, 800));
        StepFrames(2);
        return !dialog.IsShown();
    };
    stack->AddPopup(a, masked);
    stack->AddPopup(b, masked, NoQueue, With(masked, false));
    const Weak mask = Mask();
    EXPECT_FALSE(closesOnTap(b));
    EXPECT_TRUE(stack->CloseTopView());
    a.set_maskInteractive(false);
    EXPECT_FALSE(closesOnTap(a));
    a.set_maskInteractive(true);
    EXPECT_TRUE(closesOnTap(a));
    EXPECT_FALSE(Mask());

    stack->AddPopup(a, masked);
    ResourceReleaseFacade::instance().Tick(true);
    EXPECT_TRUE(closesOnTap(a) && mask);
    ResourceReleaseFacade::instance().Tick(true);
    Step();
    EXPECT_FALSE(mask);
    stack->AddPopup(a, masked);
    EXPECT_TRUE(closesOnTap(a));
}

TEST_F(PopupStackTest, QueuedPopupsComeInTheirOrderAndAnInterruptedOneComesAgain) {
    TestDialog& a = Dialog("a", Fade());
    TestDialog& gone = Dialog("gone");
    stack->AddPopup(a, animated, QueueBack);
    stack->AddPopup(Dialog("last"), 0, QueueBack);
    stack->AddPopup(Dialog("c"), 0, QueueFront);
    stack->AddPopup(gone, 0, QueueFront);
    stack->AddPopup(Dialog("disposed"), 0, QueueFront);
    dialogs.back()->Dispose();
    stack->AddPopup(Dialog("b"), 0, QueueFront);
    stack->RemovePopup(&gone);
    a.afterExit.Add([] { throw std::runtime_error("oops"); }).Keep();
    stack->AddPopup(Dialog("urgent"), 0, QueueFrontShow);
    EXPECT_EQ(Heard(), "a( gone- gone) a- ");
    do {
        StepSeconds(0.3f);
    } while (stack->CloseTopView());
    EXPECT_EQ(Heard(),
              "a) urgent( urgent+ urgent- urgent) a( a+ a- a) b( b+ b- b) c( c+ c- c) last( last+ last- last) ");
    EXPECT_FALSE(stack->HasAnyPopup());
    EXPECT_THAT(log.Lines(), AllOf(SizeIs(2), Each(StartsWith("ExceptionMessage : oops, StackMessage :"))));
}

TEST_F(PopupStackTest, AnInterruptedPopupDoesNotComeBackWhereItsCloseLeftIt) {
    const auto away = ExpandPopupAnimation::Make(0.1f, PopupAnimationType::CloseOnly);
    away->offset = {300, 0, 0};
    TestDialog &a = Dialog("a", away), &urgent = Dialog("urgent");
    const Transform& pose = *a.sceneObject()->transform;
    stack->AddPopup(a, animated, QueueBack);
    stack->AddPopup(urgent, 0, QueueFrontShow);
    StepFrames(2, 0.04f);
    EXPECT_GT(pose.LocalPosition().x, 100);
    StepSeconds(0.2f);
    stack->RemovePopup(&urgent);
    Step();
    EXPECT_TRUE(a.IsShown());
    EXPECT_EQ(pose.LocalPosition(), Vector3(0, 0, 3600));
}

TEST_F(PopupStackTest, AForcedRemovalEndsOnlyACloseAndLeavesTheQueueToTheNext) {
    TestDialog &a = Dialog("a", Fade()), &b = Dialog("b");
    stack->AddPopup(a, masked | animated, QueueBack);
    stack->AddPopup(b, 0, QueueBack);
    stack->ForceRemoveHidingPanel(&a, true);
    EXPECT_TRUE(a.IsShown());

    for (const bool notify : {false, true}) {
        stack->RemovePopup(&a);
        stack->ForceRemoveHidingPanel(&a, notify);
        EXPECT_FALSE(stack->HasPopup(a) || a.IsShown() || b.IsShown() || Mask());
        stack->AddPopup(a, masked | animated, QueueBack);
    }
    StepSeconds(0.2f);
    stack->RemovePopup(&a);
    StepSeconds(0.2f);
    EXPECT_EQ(Heard(), "a( a- a( a- a) a( a+ a- a) b( b+ ");
}

TEST_F(PopupStackTest, AFlightMovesTheGivenTransformOrElseTheView) {
    const auto flyIn = [&](Value target) -> const Transform& {
        TestDialog& a = Dialog("a", FlyingPopupAnimation::Make({0, -900, 0}, {}, 1, PopupAnimationType::All));
        stack->AddPopup(a, animated, NoQueue, With(PopupParamKey::CUSTOM_ANIMATION_TARGET, target));
        return *a.sceneObject()->transform;
    };
    Transform* sheet = World::Create()->transform;
    sheet->SetLocalPosition({0, 0, 7});
    EXPECT_EQ(flyIn(sheet).LocalPosition().y, 0);
    EXPECT_EQ(sheet->LocalPosition(), Vector3(0, -900, 7));
    EXPECT_EQ(flyIn("sheet").LocalPosition().y, -900);
    EXPECT_THAT(log.Lines(), ElementsAre(EndsWith(": sheet")));
}

TEST_F(PopupStackTest, HidesByItselfUnlessItHasClosedBefore) {
    TestDialog& a = Dialog("a");
    stack->AddPopup(a, timed, NoQueue, With(timed, 1.0f));
    StepSeconds(0.5f);
    stack->RemovePopup(&a);
    Step();
    stack->AddPopup(a, timed, NoQueue, With(timed, 2.0f));
    StepSeconds(1.9f);
    EXPECT_TRUE(a.IsShown());
    StepSeconds(0.2f);
    EXPECT_FALSE(stack->HasPopup(a));

    for (const Value& seconds : {Value(1), Value(1.0), Value(int64_t(1))}) {
        stack->AddPopup(a, timed, NoQueue, With(timed, seconds));
        StepSeconds(1.2f);
        EXPECT_FALSE(stack->HasPopup(a)) << seconds.TypeName();
    }
}

TEST_F(PopupStackTest, EachAnimationGoesFromItsStartToRestAndAway) {
    using Look = std::tuple<float, float, float>;  // alpha, scale, y
    const auto all = PopupAnimationType::All;
    const std::tuple<Ref<BasePopupAnimation>, Look, float, Look> cases[] = {
        {ShrinkPopupAnimation::Make(1, PopupAnimationType::OpenOnly), {0.1f, 1.2f, 0}, 1, {1, 1.2f, 0}},
        {ExpandPopupAnimation::Make(1, all), {1, 0.95f, 0}, 1, {1, 0.1f, 0}},
        {FlyingPopupAnimation::Make({0, -900, 0}, {}, 1, all), {1, 1, -900}, 1, {1, 1, -900}},
        {FloatingPopupAnimation::Make(1, all), {0, 1, 0}, 0.5f, {1, 1, 0}},
    };
    for (const auto& [animation, start, alphaHalfway, away] : cases) {
        TestDialog& a = Dialog("a", animation);
        const auto expectLook = [&](Look look) {
            const Transform& transform = *a.sceneObject()->transform;
            EXPECT_THAT(Look(a.mainPanel()->alpha, transform.LocalScale().x, transform.LocalPosition().y),
                        FieldsAre(FloatNear(get<0>(look), 1e-4f), FloatNear(get<1>(look), 1e-4f), get<2>(look)));
        };
        stack->AddPopup(a, animated, NoQueue, With(animated, engine::ToValue(PopupAnimationDTO{0.5f})));
        expectLook(start);
        StepSeconds(0.45f);
        EXPECT_FALSE(stack->CloseTopView());
        StepSeconds(0.1f);
        expectLook({1, 1, 0});
        stack->RemovePopup(&a);
        if (animation->isPlayingReverse()) engine::Clock::scale = 0;  // a dialog closes in a paused game too
        if (animation->isPlayingReverse()) stack->RemovePopup(&a);
        StepSeconds(0.25f);
        EXPECT_NEAR(a.mainPanel()->alpha, alphaHalfway, 0.1);
        StepSeconds(0.3f);
        engine::Clock::scale = 1;
        expectLook(away);
        EXPECT_EQ(Heard(), "a( a+ a- a) ");
        EXPECT_EQ(a.Place(), std::pair(0, 0.0f));

        for (const uint32_t mode : {0u, animated, 0u}) {  // whichever way it was opened before, and how far
            stack->AddPopup(a, mode);
            StepSeconds(1.1f);
            expectLook({1, 1, 0});
            stack->RemovePopup(&a, true);
            StepFrames(2);
            stack->AddPopup(a, animated);
            StepSeconds(0.5f);
            stack->RemoveAllPopup();
        }
        Heard();
    }
}

TEST_F(PopupStackTest, ADialogLeavesWithTheAlphaItHadWhicheverAnimationHasFadedIt) {
    TestDialog& a = Dialog("a");
    a.mainPanel()->alpha = 0.9f;
    for (const auto type : {PopupAnimationType::CloseOnly, PopupAnimationType::All}) {
        a.animation = ShrinkPopupAnimation::Make(0.2f, type);
        stack->AddPopup(a, animated);
        StepFrames(2);
        stack->RemovePopup(&a, true);
        StepFrames(2);
    }
    stack->AddPopup(a, 0);
    StepFrames(2);
    EXPECT_EQ(a.mainPanel()->alpha, 0.9f);

    for (const float own : {0.5f, 0.0f, 1.0f}) {  // a script's, that fades it out or in
        a.mainPanel()->alpha = own;
        stack->RemovePopup(&a);
        StepFrames(2);
        EXPECT_EQ(a.mainPanel()->alpha, std::max(own, 0.9f));
        stack->AddPopup(a, 0);
        StepFrames(2);
    }
}

TEST_F(PopupStackTest, ADialogClosesThoughItsAnimationIsReplacedMeanwhile) {
    TestDialog& a = Dialog("a", Fade());
    stack->AddPopup(a, animated);
    StepSeconds(0.2f);
    stack->RemovePopup(&a);
    a.animation = Fade();
    StepSeconds(0.2f);
    EXPECT_EQ(Heard(), "a( a+ a- a) ");
}

// The hooks themselves add and remove too.
TEST_F(PopupStackTest, NoOrderOfCallsBlocksTheQueueOrLeavesTheMask) {
    std::mt19937 random(7);
    const auto below = [&](uint32_t count) { return uint32_t(random() % count); };
    const auto act = [&] {
        TestDialog& dialog = *dialogs[below(dialogs.size())];
        const uint32_t choice = below(24);
        if (choice == 0) return stack->RemoveAllPopup();
        if (!stack->HasPopup(dialog))
            return stack->AddPopup(dialog, below(8), PopupQueueMode(below(4)), With(timed, 0.2f));
        if (choice < 12) stack->RemovePopup(&dialog, choice % 2);
    };
    int mischief = 0;
    for (int i = 0; i < 6; ++i) {
        TestDialog& dialog = Dialog("x", i % 2 ? Fade() : nullptr);
        for (Event<>* event : {&dialog.beforeEnter, &dialog.afterEnter, &dialog.beforeExit, &dialog.afterExit}) {
            event
                ->Add([&] {
                    if (below(4) == 0 && mischief-- > 0) act();
                })
                .Keep();
        }
    }
    for (int round = 0; round < 150; ++round) {
        mischief = round % 3;
        for (int i = 0; i < 20; ++i) {
            act();
            StepFrames(below(3), 0.04f);
        }
        mischief = 0;
        for (int frame = 0; frame < 100 && stack->HasAnyPopup(); ++frame) {
            stack->CloseTopView();
            Step(0.12f);
        }
        ASSERT_FALSE(stack->HasAnyPopup() || Mask()) << round;
        for (const Ref<TestDialog>& dialog : dialogs) {
            ASSERT_TRUE(dialog->Place() == std::pair(0, 0.0f) &&
                        !(dialog->IsShown() && dialog->mainPanel()->IsAnchored()))
                << round;
        }
    }
    EXPECT_THAT(log.Lines(), IsEmpty());
}

}  // namespace
}  // namespace game
