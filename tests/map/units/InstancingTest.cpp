#include "config/device/DataCountUtils.h"
#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/device/Device.h"
#include "engine/render/Draw.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "map/MapFixture.h"
#include "map/units/hordes/NoisyZombieComponent.h"
#include "map/units/instancing/CrowdDemo.h"
#include "map/units/instancing/GPUInstanceGlobalRenderer.h"
#include "map/units/instancing/GPUInstanceHelper.h"
#include "map/units/instancing/GPUInstanceRendererGroup.h"
#include "resources/ResourceFacade.h"
#include "support/Tables.h"

#include <set>

namespace game {
namespace {

using engine::World;
using testing::ElementsAre;
using testing::HasSubstr;
using Updater = GPUInstanceRendererGroupUpdater;

const AnimationInfo clips[] = {{"Loop", 1, 0, 0.5f, 0, true, true}, {"Fade", 2, 0.5f, 1, 0.25f, false, false}};

TEST(BakedClipClock, FadesFromWhereTheClipStandsAndRunsOnAfterwards) {
    struct {
        float seconds, vertical0, vertical1, lerp;
        bool finished;
    } steps[] = {
        {0.05f, 0.475f, 0.5125f, 0.2f, false},  // the old clip at 0.9 + t, the new one at t
        {0.1f, 0.025f, 0.5375f, 0.6f, false},   // round the loop
        {0.3f, 0.075f, 0.5625f, 1, false},      // no further than the fade's end
        {0.05f, 0.85f, 0.85f, 0, false},        // the clip time was never set back: 1.4
        {1, 1, 1, 0, true},
        {1, 1, 1, 0, true},
    };
    BakedClipClock clock;
    clock.Play(0, 0.9f);
    clock.Trigger(clips, 1, "Fade");
    for (const auto& step : steps) {
        const AnimationInfo* finished = nullptr;
        const BakedPose pose = clock.Advance(clips, step.seconds, &finished);
        EXPECT_NEAR(pose.vertical0, step.vertical0, 1e-5);
        EXPECT_NEAR(pose.vertical1, step.vertical1, 1e-5);
        EXPECT_NEAR(pose.lerp, step.lerp, 1e-5);
        EXPECT_EQ(finished, step.finished ? &clips[1] : nullptr);
    }

    clock.Trigger(clips, 1, "Fade");
    EXPECT_FALSE(clock.Fades());
    clock.Trigger(clips, 1, "fade");
    EXPECT_TRUE(clock.Fades()) << "another spelling fades into the same clip";
    clock.Trigger(clips, 0, "Loop");
    EXPECT_EQ(clock.Advance(clips, 0.1f).lerp, 1) << "inside a fade, a clip without one follows in the next step";
    EXPECT_EQ(clock.HeadsFor(clips)->name, "Loop");
}

// The sample's models before a camera that sees x and y from -5 to 5 or so.
class Instancing : public MapFixture {
protected:
    Instancing() : MapFixture(Content::Default) {
        SceneObject& eye = *World::Create();
        eye.tag = "Main";
        eye.transform->SetPosition({0, 0, -10});
        eye.Add<engine::Camera>()->orthographic = true;
    }

    void StartRenderer(std::string_view tables = R"(
        [GIRAssets]
        id=1 modelName=walker assetPath=Crowd/nothing
        id=2 modelName=WALKER assetPath=Crowd/walker
        [GIRPrefabConvert]
        id=1 prefabName=Units/walker gIRPath=Crowd/walker_instanced cSRPath=Skins/walker_skinned
        id=2 prefabName=plain gIRPath=n/a cSRPath=Skins/infantry_skinned)") {
        support::LoadTables(tables);
        renderer = World::Create()->Add<GPUInstanceGlobalRenderer>();
        Step();
    }

    Updater& AddFigure(Vector3 position = {}) {
        Updater& figure = *World::Create()->Add<Updater>();
        figure.transform->SetPosition(position);
        figure.assetName = "walker";
        figure.Setup();
        return figure;
    }

    SmartZombieRenderer& AddZombie(std::string name) {
        SmartZombieRenderer& zombie = *World::Create()->Add<SmartZombieRenderer>();
        zombie.SetupZombie(std::move(name));
        return zombie;
    }

    GPUInstanceRendererAsset& Walker() { return *renderer->TryGetRendererAssetByName("walker"); }

    static std::multiset<float> DrawnXs() {
        std::multiset<float> xs;
        for (const engine::DrawItem& item : engine::Draw::Frame()) {
            for (const engine::Matrix4& matrix : item.instances) xs.insert(matrix(0, 3));
        }
        return xs;
    }

    static float DrawnRow() {
        const int rows = engine::Shader::PropertyId("_Vertical_0");
        return engine::Draw::Frame().front().properties->Get<std::vector<float>>(rows).at(0);
    }

    static constexpr Vector3 outOfView{100, 0, 0};
    GPUInstanceGlobalRenderer* renderer = nullptr;
    InstantiatedObjectManager& instances = InstantiatedObjectManager::instance();
};

TEST_F(Instancing, FiguresThatComeGoAndMoveAtRandomKeepBothSlotSpacesRight) {
    StartRenderer();
    engine::Random::Seed(5);
    const auto anywhere = [] { return Vector3{engine::Random::Float(-2, 2), engine::Random::Int(0, 2) * 50.0f, 0}; };
    std::vector<Updater*> figures;
    for (int round = 0; round < 40; ++round) {
        for (int change = 0; change < 40; ++change) {
            const int chance = engine::Random::Int(0, 10), which = engine::Random::Int(0, figures.size());
            if (figures.empty() || chance < (round < 25 ? 5 : 2)) {
                figures.push_back(&AddFigure(anywhere()));
            } else if (chance < 7) {
                World::DestroyNow(figures[which]->sceneObject);
                figures.erase(figures.begin() + which);
            } else {
                figures[which]->transform->SetPosition(anywhere());
            }
        }
        StepFrames(2);

        std::set<int> dataSlots, cullingSlots;
        std::multiset<float> inView;
        const GPUInstanceRendererGroup& group = *Walker().groups().at(0);
        for (const Updater* figure : figures) {
            const Vector3 position = figure->transform->Position();
            if (position.y == 0) inView.insert(position.x);
            ASSERT_EQ(figure->dataIdx() < group.visibleCount(), position.y == 0);
            ASSERT_LT(figure->dataIdx(), std::ssize(figures));
            ASSERT_LE(figure->cullingIdx(), group.cullingGroupCount());
            ASSERT_TRUE(dataSlots.insert(figure->dataIdx()).second && cullingSlots.insert(figure->cullingIdx()).second);
        }
        ASSERT_EQ(DrawnXs(), inView);
    }
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(Instancing, GroupsFillUpFromTheLastAndEachWithAVisibleFigureDrawsOnce) {
    StartRenderer();
    std::vector<Updater*> figures;
    for (int i = 0; i < 2 * 1023 + 257; ++i) figures.push_back(&AddFigure(i / 1023 == 1 ? outOfView : Vector3()));
    StepFrames(2);
    EXPECT_EQ(engine::Draw::Frame().size(), 2);
    EXPECT_THAT(
        renderer->Description(),
        HasSubstr("Group count:3\nupdater_0:data=1023,visible=1023,length=1023,cullingSize=1022\n"
                  "updater_1:data=1023,visible=0,length=1023,cullingSize=1022\n"
                  "updater_2:data=257,visible=257,length=512,cullingSize=256\n[This] Visible/Total=1280/2303\n"));

    Updater& spare = *figures.back();
    spare.LeaveGroup();
    EXPECT_FALSE(Walker().groups()[0]->Add(&spare));
    for (int i : {7, 3}) figures[i]->LeaveGroup();
    EXPECT_EQ(&Walker().GetUsableGroup(), Walker().groups()[2].Get());
    EXPECT_TRUE(Walker().groups()[0]->Add(&spare));
    EXPECT_EQ(spare.cullingIdx(), 7) << "the slot that was freed first";
}

TEST_F(Instancing, AnEmptyGroupGoesAfterThirtySecondsAndItsAssetWithTheLast) {
    StartRenderer();
    Updater& figure = AddFigure();
    for (int i = 0; i < 1023; ++i) AddFigure();
    const Weak<GPUInstanceRendererAsset> asset = &Walker();
    for (Transform* root : std::vector(World::Roots().begin(), World::Roots().end())) {
        if (auto* other = root->sceneObject->Get<Updater>(); other && other != &figure)
            World::Destroy(root->sceneObject);
    }
    Step(0);
    StepSeconds(29, 1);
    EXPECT_EQ(asset->GroupCount(), 2);
    Step(1);
    EXPECT_EQ(asset->GroupCount(), 1);

    figure.SetEnabled(false);
    StepSeconds(29, 1);
    figure.SetEnabled(true);
    figure.SetEnabled(false);
    StepSeconds(29, 1);
    EXPECT_THAT(renderer->Description(), HasSubstr("asset loaded:yes"));
    Step(1);
    EXPECT_THAT(renderer->Description(), HasSubstr("asset loaded:no"));
    StepSeconds(60, 1);
    EXPECT_FALSE(asset);

    figure.SetEnabled(true);
    StepFrames(2);
    EXPECT_EQ(DrawnXs().size(), 1);
}

TEST_F(Instancing, AFigureAnimatesOnlyInViewAndRemembersItsClip) {
    StartRenderer();
    Updater& figure = AddFigure();
    EXPECT_EQ(figure.CurrentAnimInfo()->name, "Idle");
    std::vector<std::string> finished;
    figure.OnAnimFinished = [&](const std::string& clip) { finished.push_back(clip); };
    StepFrames(2);

    figure.Play("death", 0.25f);
    Step(0.2f);
    EXPECT_NEAR(DrawnRow(), 0.87f, 1e-5);
    figure.Pause(true);
    figure.transform->SetPosition({1, 0, 0});
    Step(0.2f);
    EXPECT_NEAR(DrawnRow(), 0.87f, 1e-5);
    EXPECT_THAT(DrawnXs(), ElementsAre(1));

    figure.Pause(false);
    figure.transform->SetPosition(outOfView);
    Step(0);
    StepFrames(3, 1);
    EXPECT_THAT(finished, ElementsAre());
    figure.transform->SetPosition({});
    StepFrames(3);
    EXPECT_THAT(finished, ElementsAre("Death", "Death"));

    figure.OnAnimFinished = [&](auto&) { figure.sceneObject->SetActive(false); };
    Step();
    EXPECT_EQ(figure.dataIdx(), -1);
    figure.sceneObject->SetActive(true);
    EXPECT_EQ(figure.CurrentAnimInfo()->name, "Death");
}

TEST_F(Instancing, OutOfViewItAnimatesOnlyIfToldToAndAtItsOwnSpeed) {
    StartRenderer();
    int finished = 0;
    Updater* figures[] = {&AddFigure(outOfView), &AddFigure(outOfView)};
    figures[0]->set_cullingType(AnimationCullingType::AlwaysAnimate);
    for (Updater* figure : figures) figure->OnAnimFinished = [&](auto&) { ++finished; };
    Step(0);
    for (Updater* figure : figures) {
        figure->set_speed(2);
        figure->Play("Death", 0);
    }
    Step(0.3f);
    EXPECT_EQ(finished, 0);
    Step(0.11f);
    EXPECT_EQ(finished, 1);
}

TEST_F(Instancing, AFigureThatWasNeverActiveLeavesWithItsObject) {
    StartRenderer();
    SceneObject& asleep = *World::Create();
    asleep.SetActive(false);
    Updater& figure = *asleep.Add<Updater>();
    figure.assetName = "walker";
    figure.Setup();
    const GPUInstanceRendererGroup& group = *Walker().groups().at(0);
    EXPECT_EQ(group.dataCount(), 1);
    World::DestroyNow(&asleep);
    StepFrames(2);
    EXPECT_EQ(group.dataCount(), 0);
}

TEST_F(Instancing, AFigureWithoutAUsableAssetStaysOut) {
    StartRenderer();
    Walker().animationInfos.push_back({.name = "IDLE"});
    EXPECT_FALSE(AddFigure().RendererReady());
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("存在name:IDLE")));

    Updater& unknown = *World::Create()->Add<Updater>();
    unknown.assetName = "WALKER";
    Step();
    EXPECT_FALSE(unknown.Enabled());
}

TEST_F(Instancing, WithoutTablesTheRendererDoesNotWork) {
    StartRenderer("[GIRAssets]\n id=1 modelName=walker assetPath=Crowd/walker");
    EXPECT_EQ(GPUInstanceGlobalRenderer::SupportStatus(), RendererSupportStatus::Exception);
    EXPECT_FALSE(AddFigure().Enabled());
    const Weak<SmartZombieRenderer> zombie = &AddZombie("Units/walker");
    Step();
    EXPECT_FALSE(zombie);
}

class InstancingDevice : public Instancing, public testing::WithParamInterface<bool> {};

TEST_P(InstancingDevice, TheSameHordeComesInstancedOrSkinned) {
    const bool instancing = engine::device.graphics.instancing = GetParam();
    StartRenderer();
    auto& horde = *ResourceFacade::instance()
                       .LoadTemplate("City/ZombieGroup/NoisyZombie_3D_Instancing")
                       ->Get<NoisyZombieComponent>();
    horde.GenerateZombies(20, {-1, 0, 0}, {1, 0, 0}, {1, 1}, {1, 1}, 2, 0);
    const auto allPlay = [&](std::string_view clip) {
        return std::ranges::all_of(horde.sceneObject->AllBelow<SmartZombieRenderer>(), [&](auto* zombie) {
            return instancing ? zombie->CurrentAnimationInfo().value().name == clip
                              : zombie->instanceObj()->template Get<engine::Animator>()->Current().Is(clip);
        });
    };
    StepSeconds(0.5f);
    EXPECT_EQ(engine::Draw::Frame().size(), instancing ? 1 : 20);
    EXPECT_EQ(DrawnXs().size(), instancing ? 20 : 0);
    EXPECT_TRUE(allPlay("Walk"));
    EXPECT_EQ(horde.zombies()[0]->tranZombie->Forward(), Vector3::Right());

    horde.SetZombieVisibleImmediately(false);
    Step();
    EXPECT_THAT(engine::Draw::Frame(), testing::IsEmpty());
    horde.SetZombieVisibleImmediately(true);
    StepFrames(2);
    EXPECT_TRUE(allPlay("Walk"));
    StepSeconds(2);
    EXPECT_TRUE(allPlay("Idle"));
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(, InstancingDevice, testing::Bool());

TEST_F(Instancing, AModelThatComesTooLateIsGivenBack) {
    StartRenderer();
    World::DestroyNow(AddZombie("Units/walker").sceneObject);
    SmartZombieRenderer& zombie = AddZombie("Units/walker");
    zombie.SetAnimTrigger("Attack");
    zombie.SetupZombie("plain");
    FinishLoads();
    EXPECT_EQ(instances.HandedOutCount(), 1);
    EXPECT_EQ(zombie.rendererType(), ZombieRendererType::CustomSkinnedMeshRenderer) << "three characters are no path";
    EXPECT_TRUE(zombie.instanceObj()->Get<engine::Animator>()->Current().Is("Attack"));
    EXPECT_FALSE(World::FindFirst<Updater>());

    int ready = 0;
    zombie.OnAnimatorReady = [&] { ++ready; };
    zombie.SetupZombie("units/WALKER");
    FinishLoads();
    EXPECT_EQ(zombie.transform->ChildCount(), 1);
    EXPECT_EQ(zombie.CurrentAnimationInfo()->name, "Attack");
    EXPECT_EQ(ready, 1);
    World::DestroyNow(zombie.sceneObject);
    EXPECT_EQ(instances.HandedOutCount(), 0);
}

TEST_F(Instancing, FramesAreSampledByTheNumberOfWallZombies) {
    StartRenderer();
    std::vector<std::string> events;
    const Subscription listening = DataCountUtils::onEvent.Add([&](std::string_view name, const engine::Map& values) {
        events.push_back(std::string(name));
        EXPECT_EQ(*values.Find("FrameCount"), Value(100));
        EXPECT_EQ(*values.Find("SupportStatus"), Value("Support"));
        EXPECT_NEAR(values.Find("TimeCost")->As<float>(), 3.333f, 0.001f);
    });
    GPUInstanceHelper::OnWallZombiesAdded(30);
    Step();
    GPUInstanceHelper::OnWallAppear();
    StepFrames(100, 1 / 30.0f);
    GPUInstanceHelper::SendEvent();
    GPUInstanceHelper::OnWallZombiesDisposed(50);
    GPUInstanceHelper::SendEvent();
    EXPECT_THAT(events, ElementsAre("WallZombieSample"));
    EXPECT_EQ(GPUInstanceHelper::wallZombiesCount(), 0);
}

TEST_F(Instancing, TheTestBedsGuardsWanderOnTheirGroundUntilTheyAreTakenAway) {
    StartRenderer();
    const auto scene = engine::MakeTemplate(R"({ "name": "bed", "components": [
        { "type": "ExampleHelper", "templates": ["guard"], "zombiesNode": "all", "groundSize": [2, 4],
          "moveSpdRange": [1, 2], "radiusRange": [3, 5], "btnReduce": "ui", "imgRendererType": "ui", "lbInfo": "info",
          "inputField": "count" } ], "children": [
        { "name": "all" },
        { "name": "ui", "components": [ { "type": "CanvasImage" }, { "type": "CanvasButton" } ] },
        { "name": "info", "components": [ { "type": "CanvasText" } ] },
        { "name": "count", "components": [ { "type": "InputField" } ] },
        { "name": "guard", "components": [ { "type": "SmartZombieRenderer", "_zombieName": "Units/walker" },
                                           { "type": "Guard", "smartRenderer": "guard" } ] } ] })");
    ExampleHelper& helper = *World::Copy(*scene)->Get<ExampleHelper>();
    helper.GenerateZombie(3);
    std::set<std::pair<Guard::State, std::string>> seen;
    FinishLoads();
    for (int frame = 0; frame < 100; ++frame, Step(0.1f)) {
        const Guard& guard = *helper.generateZombies[0];
        seen.emplace(guard.currentState, guard.smartRenderer->CurrentAnimationInfo()->name);
        ASSERT_LE(std::abs(guard.transform->LocalPosition().x), 1.001f);
    }
    EXPECT_THAT(seen, ElementsAre(std::pair(Guard::State::Idle, "Idle"), std::pair(Guard::State::Move, "Walk")));

    for (const char* text : {"5", "five"}) helper.inputField->SetValue(text);
    helper.btnReduce->onClick.Raise();
    Step(0.1f);
    EXPECT_EQ(helper.zombiesNode->ChildCount(), 0);
    EXPECT_EQ(helper.lbInfo->text, "丧尸数量:0,FPS:10.0");

    auto& single = *World::Create()->Add<GPUInstanceRendererExample>();
    single.asset = &Walker();
    float row = 0, nextRow = 0, share = 0;
    for (const char* clip : {"Idle", "Walk", "idle"}) {
        single.Play(clip);
        single.CalculateAnimationStatus(0.5f, row, nextRow, share);
    }
    EXPECT_NEAR(row, 0.37f, 1e-5) << "half a second after the fade, which set the time back";
}

}  // namespace
}  // namespace game
