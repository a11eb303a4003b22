#include "ui/lists/effects/particles/ParticleStyles.h"

#include "engine/core/types/Shape.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/time/Clock.h"
#include "engine/widgets/Widget.h"
#include "support/LogCapture.h"
#include "support/UiTest.h"
#include "ui/lists/effects/particles/AnimationDrivers.h"
#include "ui/lists/effects/particles/ParticleAllocator.h"
#include "ui/root/UIContainer.h"

namespace game {
namespace {

using engine::World;
using namespace ParticleEffect;
using namespace testing;

class ParticleStylesTest : public support::UiTest {
protected:
    using Parameters = std::vector<std::pair<const char*, Value>>;

    template <class... Styles>
    void Register() {
        (manager.RegisterAnimation(*MakeRef<Styles>()), ...);
    }

    ParticleStylesTest() {
        Register<EmitFlyToUIParticleAnimation, EmitAndFlyToUIParticleAnimation, EmitFlyToPunchUIParticleAnimation,
                 EmitAndFlyToSceneParticleAnimation, CollectResourceParticleAnimation,
                 ComplexStraightFlyToUIParticleAnimation, StraightFlyToUIParticleAnimation,
                 GoUpAndFadeUIParticleAnimation, GoUpAndShrinkUIParticleAnimation, PunchAndShrinkUIParticleAnimation,
                 PunchJumpAndFadeUIParticleAnimation, ShakeAndFadeUIParticleAnimation,
                 ExpandAndShrinkUIParticleAnimation, ExpandFlyToAAndShrinkToBUIParticleAnimation,
                 ExpandOnCenterAndFlyUIParticleAnimation, FallDownUIParticleAnimation, FlowDownUIParticleAnimation>();
        inView->transform->SetPosition({0, 0, 10});
    }

    // Three coins, from the origin to `end`.
    Ref<BaseAnimationHandler> Emit(const std::string& style, float duration, const Parameters& parameters = {}) {
        const auto dictionary = MakeRef<engine::Map>();
        for (const auto& [key, value] : parameters) dictionary->Set(key, value);
        coins = ParticleAllocator::Allocator(coin.Get(), 3, {});
        arrived.clear();
        completions = 0;
        const auto arrive = [this](SceneObject* particle) { arrived.emplace_back(particle); };
        const auto complete = [this](const Value&, const Particles&) { ++completions; };
        return manager.Emit(style, coins, {}, end, duration, arrive, complete, dictionary);
    }

    float SecondsUntilItEnds(const BaseAnimationHandler& emission) {
        int frames = 0;
        for (; emission.IsActive() && frames < 300; ++frames) Step(0.025f);
        return frames * 0.025f;
    }

    void ExpectAllReportedAndBack() {
        EXPECT_THAT(arrived, UnorderedElementsAre(coins[0].Get(), coins[1].Get(), coins[2].Get()));
        EXPECT_EQ(completions, 1);
        ParticleAllocator::Recyle(coins);
        EXPECT_EQ(SceneObjectPool2::instance().SpawnCount, 0);
    }

    Vector3 PlaceOf(int index) const {
        return UIContainer::uiRoot->transform->ToLocal(coins[index]->transform->Position());
    }
    static auto IsAt(float x, float y) { return FieldsAre(FloatNear(x, 0.5f), FloatNear(y, 0.5f), _); }

    ParticleEffectManager& manager = ParticleEffectManager::instance();
    const Ref<SceneObject> coin =
        engine::MakeTemplate(R"({"name": "coin", "layer": "UI", "components": [{"type": "Widget"}]})");
    const Weak<SceneObject> inView = World::Create();
    const Vector3 end{300, 400, 0};
    Particles coins;
    std::vector<SceneObject*> arrived;
    int completions = 0;
    support::LogCapture log;
};

TEST_F(ParticleStylesTest, EachEndsInItsTimeOrByAStopAndGivesBackWhatItTook) {
    const std::tuple<const char*, float, bool> cases[] = {
        // style, seconds, whether it lands on the local end
        {"EmitFlyTo", 2.2f, false},
        {"EmitAndFlyToUI", 2.2f, true},
        {"EmitFlyToPunchUI", 2.2f, true},
        {"EmitAndFlyToScene", 2.2f, false},
        {"CollectResourceParticleAnimation", 0.7f, false},
        {"ComUIStraightFlyTo", 1.27f, true},
        {"UIStraightFlyTo", 2, true},
        {"GoUpAndFade", 2.1f, false},
        {"GoUpAndShrink", 2.1f, false},
        {"PunchAndShrink", 1.6f, false},
        {"PunchJumpAndFade", 2.1f, true},
        {"UIShakeAndFade", 1.1f, false},
        {"ExpandAndShrink", 1.6f, false},
        {"ExpandFlyToAAndShrinkToB", 2.1f, true},
        {"ExpandOnCenter", 2, true},
        {"FallDown", 2.1f, false},
        {"FlowDown", 2.1f, false},
    };
    const Parameters parameters = {{"followTarget", inView->transform}, {"shakeTime", 1}, {"radius", 0}};
    for (const auto& [style, seconds, lands] : cases) {
        SCOPED_TRACE(style);
        EXPECT_NEAR(SecondsUntilItEnds(*Emit(style, 2, parameters)), seconds, 0.03f);
        if (lands) EXPECT_THAT(PlaceOf(2), IsAt(300, 400));
        ExpectAllReportedAndBack();

        Emit(style, 2, parameters);
        StepFrames(3, 0.05f);
        manager.StopAllAnimation();
        ExpectAllReportedAndBack();
        const Vector3 resting = PlaceOf(0);
        StepFrames(3, 1);
        EXPECT_TRUE(PlaceOf(0) == resting && arrived.size() == 3);
    }
    EXPECT_FALSE(Emit("Sideways", 1));
    EXPECT_THAT(log.Lines(), ElementsAre("ParticleEffectStyle error: Sideways"));
}

TEST_F(ParticleStylesTest, AnEmissionWhoseParticlesAreDestroyedCompletesAllTheSame) {
    const Weak<SceneObject> window = World::Create();
    const auto emission = Emit("GoUpAndFade", 2, {{"spawnSpeed", 0}});
    StepFrames(2);
    coins[0]->transform->SetParent(window->transform, engine::Keep::WorldPose);
    coins[1]->transform->SetParent(window->transform, engine::Keep::WorldPose);
    World::Destroy(window);
    StepFrames(2);
    EXPECT_THAT(arrived, ElementsAre(nullptr, nullptr));
    EXPECT_NEAR(SecondsUntilItEnds(*emission), 2, 0.1f);
    EXPECT_THAT(arrived, ElementsAre(nullptr, nullptr, coins[2].Get()));
    EXPECT_EQ(completions, 1);
}

TEST_F(ParticleStylesTest, ABurstMakesACentredRowWhoseHeightTurns) {
    Emit("EmitAndFlyToUI", 1, {{"stayDelay", 5}, {"angle", 1.5707963}});
    StepSeconds(1);
    EXPECT_THAT(std::vector({PlaceOf(0), PlaceOf(1), PlaceOf(2)}),
                ElementsAre(IsAt(-350, 0), IsAt(-200, 0), IsAt(-50, 0)));
}

TEST_F(ParticleStylesTest, AFlightFollowsAMovingEndUnlessItsStayHasEatenItsTime) {
    Vector3 target;
    const Value where = engine::ToValue(std::function([&] { return target = target + Vector3{0.001f, 0, 0}; }));
    const Ref<BaseAnimationHandler> emission = Emit("EmitFlyTo", 1, {{"requestEndPos", where}});
    Register<EmitFlyToUIParticleAnimation>();
    EXPECT_NEAR(SecondsUntilItEnds(*emission), 1.2f, 0.03f);
    EXPECT_NEAR(coins[2]->transform->Position().x, target.x, 0.003f);
    ExpectAllReportedAndBack();

    SecondsUntilItEnds(*Emit("EmitFlyTo", 1, {{"requestEndPos", where}, {"stayDelay", 0.5f}}));
    EXPECT_GT(PlaceOf(1).y, 150);
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(ParticleStylesTest, AMovingEndThatFailsStrandsNothing) {
    int answers = 1;
    const Value where = engine::ToValue(std::function([&] {
        if (answers-- <= 0) throw std::runtime_error("gone");
        return end;
    }));
    EXPECT_THROW(Emit("EmitAndFlyToScene", 1, {{"requestEndPos", where}}), std::runtime_error);
    ParticleAllocator::Recyle(coins);
    EXPECT_EQ(SceneObjectPool2::instance().SpawnCount, 0);
    StepSeconds(2);
    EXPECT_TRUE(arrived.empty() && completions == 0 && log.Lines().empty());

    answers = 3;
    EXPECT_NEAR(SecondsUntilItEnds(*Emit("EmitAndFlyToScene", 1, {{"requestEndPos", where}})), 1.2f, 0.03f);
    ExpectAllReportedAndBack();
}

TEST_F(ParticleStylesTest, AParticleWaitsInvisiblyAndItsTargetPulsesBeforeItIsReported) {
    Emit("GoUpAndFade", 1);
    StepFrames(3, 0.02f);
    const auto alphaOf = [this](int index) { return coins[index]->Get<engine::Widget>()->alpha; };
    EXPECT_TRUE(alphaOf(0) > 0.8f && alphaOf(1) > 0.9f && alphaOf(2) == 0);

    const auto thrice = [](Value value) { return MakeRef<engine::List>(std::vector(3, value)); };
    const Parameters each = {
        {"isMultTargets", true}, {"targetList", thrice(inView->transform)}, {"endList", thrice(-end)}};
    EXPECT_NEAR(SecondsUntilItEnds(*Emit("EmitFlyToPunchUI", 1, each)), 1.6f, 0.03f);
    EXPECT_THAT(PlaceOf(0), IsAt(-300, -400));
    Emit("EmitFlyToPunchUI", 1, each);
    StepSeconds(1.3f);
    EXPECT_GT(inView->transform->LocalScale().x, 1);
    Emit("EmitFlyToPunchUI", 1, each);
    StepSeconds(2);
    EXPECT_EQ(inView->transform->LocalScale(), Vector3::One());
    EXPECT_THROW(Emit("EmitFlyToPunchUI", 1, {{"isMultTargets", true}}), std::invalid_argument);
}

TEST_F(ParticleStylesTest, ADriverPulsesItsCounterAndGivesItsEffectBack) {
    const auto sparks = engine::MakeTemplate(R"({"name": "sparks", "components": [{"type": "ParticleSystem"},
        {"type": "PoolParticleLifeController", "particle": ""}]})");
    const auto owned = MakeRef<engine::List>();
    std::string heard;
    const auto start = [&] {
        auto* effect = SceneObjectPool2::instance().Spawn(*sparks)->Get<PoolParticleLifeController>();
        const auto driver = UIEndPosWithHeartbeatDriver::Make(inView->transform, effect, 1, "", owned.Get());
        driver->onStart.Add([&](SceneObject*) { heard += "start "; }).Keep();
        driver->onStartScale.Add([&](UIEndPosWithHeartbeatDriver*) { heard += "pulse "; }).Keep();
        driver->onAllComplete.Add([](Value, const Particles& all) { ParticleAllocator::Recyle(all); }).Keep();
        driver->animationHandler = MakeRef<ComplexStraightFlyToUIParticleAnimation>()->StartAnimation(
            "UI/Popups/Mask", 2, {}, true, {}, end, 1, [driver](SceneObject* one) { driver->OnStepComplete(one); },
            [driver](Value data, const Particles& all) { driver->OnAllComplete(data, all); }, nullptr,
            [driver](SceneObject* one) { driver->OnStart(one); }, {});
        FinishLoads();
    };
    start();
    StepSeconds(0.85f);
    EXPECT_EQ(heard, "start pulse pulse ");
    EXPECT_GT(inView->transform->LocalScale().x, 1);
    EXPECT_TRUE(owned->items.empty() && SceneObjectPool2::instance().SpawnCount == 1);
    StepSeconds(1.1f);
    EXPECT_EQ(SceneObjectPool2::instance().SpawnCount, 0);

    start();
    BaseAnimationDriver::ClearAll();
    StepFrames(3);
    EXPECT_EQ(inView->transform->LocalScale(), Vector3::One());
    EXPECT_TRUE(owned->items.empty() && SceneObjectPool2::instance().SpawnCount == 0);
    start();  // and the game ends meanwhile
}

}  // namespace
}  // namespace game
