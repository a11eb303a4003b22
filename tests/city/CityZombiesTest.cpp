#include "city/CityTypes.h"
#include "city/zombies/WallZombieSpawners.h"
#include "city/zombies/ZombieFigures.h"
#include "config/tables/settings/Settings.h"
#include "engine/core/Random.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/tweens/WidgetTweens.h"
#include "map/MapFixture.h"
#include "map/units/instancing/GPUInstanceGlobalRenderer.h"
#include "map/units/instancing/GPUInstanceHelper.h"
#include "resources/ResourceFacade.h"
#include "support/Tables.h"

namespace game {
namespace {

using engine::World;
using ZombieState = WallZombieAnimController::WallZombieState;

class WallZombies : public MapFixture {
protected:
    WallZombies() : MapFixture(Content::Default) {
        AddCityTypes();
        engine::Random::Seed(1);
        support::LoadDefaultTables();
    }

    // The sample's gate has the first kind of spawner, its other walls the second.
    WallSurroundZombieSpwan& Wall(const std::string& name) {
        return *Weak(
            ResourceFacade::Instance().LoadTemplate("City/Wall/" + name)->FirstBelow<WallSurroundZombieSpwan>());
    }

    SceneObject& Made(std::string_view json) { return *World::Copy(*engine::MakeTemplate(json)); }
};

TEST_F(WallZombies, ComeOneEveryFewFramesButNeverFromTheFirstTemplate) {
    auto& wall = Wall("bld_gate");
    wall.minSpawn = wall.maxSpawn = 4;
    wall.templates = {World::Create("first"), World::Create("second")};
    GPUInstanceHelper::OnWallZombiesAdded(10);
    for (int round = 0; round < 2; ++round) {
        wall.Spawn("0");
        wall.Spawn("0");
        const Weak<Transform> parent = wall.zombieParent;
        StepFrames(6);
        EXPECT_LE(parent->ChildCount(), 2);
        StepFrames(60);
        wall.Spawn("0");
        StepFrames(10);
        EXPECT_FALSE(wall.Enabled());
        ASSERT_EQ(parent->ChildCount(), 4);
        for (const Transform* zombie : parent->Children()) EXPECT_EQ(zombie->sceneObject->name, "second(Clone)");
        wall.Dispose();
        EXPECT_FALSE(parent || wall.transform->Find("[zombies]"));
    }
    EXPECT_EQ(GPUInstanceHelper::wallZombiesCount(), 10 - 8) << "it only reports those that go";
}

TEST_F(WallZombies, ThoseOfTheWallsModelComeAgainAfterDispose) {
    auto& wall = Wall("bld_gate");
    wall.templates.clear();
    for (const auto& [model, zombies] : {std::pair{"2", 6}, {"0", 9}, {"unknown", 0}}) {
        wall.Spawn(model);
        for (int frame = 0; frame < 40; ++frame) wall.InstantiateAllTemplate();
        EXPECT_EQ(wall.sceneObject->AllBelow<WallZombieAnimController>().size(), zombies);
        wall.Dispose();
    }
    StepSeconds(40, 1);
    EXPECT_FALSE(ResourceFacade::Instance().HasTemplate("CityPrefab/Wall/Around/CityZombie_wall_1"));
}

TEST_F(WallZombies, AnAttackShakesItsPieceOnceInEachLoop) {
    auto& wall = Wall("bld_gate");
    wall.minSpawn = wall.maxSpawn = 1;
    wall.minPosAttack = wall.maxPosAttack = {0.008f, -0.048f};  // where the fourth piece's span begins
    wall.Spawn("0");
    ASSERT_TRUE(StepUntil([&] { return wall.zombieParent->ChildCount() == 1; }));
    auto& zombie = *wall.sceneObject->FirstBelow<WallZombieAnimController>();
    EXPECT_EQ(zombie.state, ZombieState::Idle);
    zombie.attackAutoWalk = false;
    zombie.animator->speed = 1;
    wall.SetZombieState(static_cast<int>(ZombieState::Attack));

    std::vector<int> shakes(wall.tweenPositions.size());
    std::vector<Subscription> counting;
    for (size_t i = 0; i < shakes.size(); ++i) {
        counting.push_back(wall.tweenPositions[i]->onFinished.Add([&shakes, i] { ++shakes[i]; }));
    }
    ASSERT_TRUE(StepUntil([&] { return zombie.animator->Current().Is("attack"); }, 0.05f));
    EXPECT_EQ(zombie.trans->LocalPosition(), (Vector3{0.008f, -0.048f, 0}));
    StepSeconds(3, 0.05f);
    EXPECT_THAT(shakes, testing::ElementsAre(0, 0, 0, 3, 0));

    zombie.attackAutoWalk = true;
    EXPECT_TRUE(StepUntil([&] { return zombie.state == ZombieState::Wander; }, 0.5f));
    EXPECT_TRUE(StepUntil([&] { return zombie.state == ZombieState::Idle; }, 0.5f));
}

TEST_F(WallZombies, TheNewerOnesComeAtOnceByTheRenderersStatusAndWander) {
    Settings::Current().wallZombieRandomRange_csr = {2, 3};
    Settings::Current().wallZombieRandomRange_gir = {5, 6};
    World::Create()->Add<GPUInstanceGlobalRenderer>()->Init();
    auto& wall = Wall("bld_wall_1");
    using enum RendererSupportStatus;
    for (const auto& [status, count] : {std::pair{Support, 5}, {NotSupport, 2}, {Disable, 2}, {Exception, 0}}) {
        GPUInstanceGlobalRenderer::set_SupportStatus(status);
        wall.Spawn("");
        wall.Spawn("");
        ASSERT_EQ(wall.zombieParent->ChildCount(), count);
        EXPECT_EQ(GPUInstanceHelper::wallZombiesCount(), count);
        if (count > 0) {
            const Transform& zombie = *wall.zombieParent->Child(0);
            const Vector3 born = zombie.LocalPosition();
            StepSeconds(2.9f, 0.1f);
            EXPECT_EQ(zombie.LocalPosition(), born);
            StepSeconds(7.5f, 0.1f);
            EXPECT_NE(zombie.LocalPosition(), born);
            EXPECT_TRUE(zombie.LocalPosition().y >= wall.minPos.y && zombie.LocalPosition().y <= wall.maxPos.y);
        }
        wall.Dispose();
        EXPECT_EQ(GPUInstanceHelper::wallZombiesCount(), 0);
    }
}

TEST_F(WallZombies, ALoneFigureWalksAndPausesByFramesAndNeverHangs) {
    SceneObject& figure = Made(R"({ "name": "figure", "position": [10, 0, 0],
        "components": [ { "type": "ZombieNPCContriller", "speed": 1, "frameRangeMin": 5, "frameRangeMax": 5,
                          "MinLocalPos": [3, 0, 0], "MaxLocalPos": [3, 0, 0] } ],
        "children": [ { "name": "model", "template": "Figures/zombie_monster" } ] })");
    Made(R"({ "name": "nowhere to go", "components": [ { "type": "ZombieNPCContriller" } ] })");
    Step();
    figure.Get<ZombieNPCContriller>()->StartPos.x = 0;  // of its second walk
    std::vector<float> way;
    for (int frame = 0; frame < 10; ++frame) {
        Step();
        way.push_back(figure.transform->Position().x);
        EXPECT_EQ(figure.FirstBelow<engine::Animator>()->Current().Is("idle"), frame >= 2 && frame < 7);
    }
    EXPECT_THAT(way, testing::ElementsAre(11, 12, 13, 13, 13, 13, 13, 13, 12, 11));

    for (const bool shown : {false, true}) figure.SetActive(shown);
    Step();
    EXPECT_EQ(figure.transform->Position().x, 10) << "it goes on when it is shown again";
}

TEST_F(WallZombies, AGroupFillsItsAnchorsAndASpriteIsPickedWhenItShouldBe) {
    SceneObject& group = Made(R"({ "name": "group",
        "components": [ { "type": "ZombieGroupComponent", "zombiePreafbs": ["Figures/zombie_monster"] } ],
        "children": [ { "name": "a", "position": [1, 0, 0] }, { "name": "b", "position": [2, 0, 0] } ] })");
    const auto figures = group.AllBelow<engine::Animator>();
    ASSERT_EQ(figures.size(), 2);
    EXPECT_EQ(figures[1]->transform->Position().x, 2);
    EXPECT_TRUE(figures[1]->Current().Is("walk"));
    EXPECT_NE(figures[0]->Current().time, figures[1]->Current().time);

    for (const std::string onStart : {"false", "true"}) {
        SceneObject& figure = Made(R"({ "name": "figure", "components": [ { "type": "SpriteRenderer" },
            { "type": "RandomSprite", "sprites": ["Figures/Figures#ghoul"], "randOnStart": )" +
                                   onStart + "} ] }");
        EXPECT_EQ(figure.Get<engine::SpriteRenderer>()->GetSprite() == nullptr, onStart == "true");
        figure.Send("OnStart");
        EXPECT_TRUE(figure.Get<engine::SpriteRenderer>()->GetSprite());
    }
}

}  // namespace
}  // namespace game
