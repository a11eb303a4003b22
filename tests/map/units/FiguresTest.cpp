#include "engine/scene/templates/Template.h"
#include "engine/tween/TransformTween.h"
#include "map/CameraRig.h"
#include "map/marches/MapArmyVO.h"
#include "map/marches/MapLineVO.h"
#include "map/units/figures/BattleElementInfo.h"
#include "map/units/figures/MapWorldNPC.h"
#include "map/units/figures/SoldierComponent.h"
#include "map/units/hordes/NoisyZombieComponent.h"
#include "map/units/hordes/NoisyZombieEntity.h"
#include "resources/ResourceFacade.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::World;

MATCHER_P(LiesAt, place, fmt::format("lies at ({}, {}, {})", place.x, place.y, place.z)) {
    *result_listener << fmt::format("({}, {}, {})", arg.x, arg.y, arg.z);
    return Distance(arg, place) < 1e-4f;
}

bool Plays(const Transform* figure, std::string_view state) {
    return figure->sceneObject->FirstBelow<engine::Animator>(true)->Current().Is(state);
}

class Figures : public CameraRig {
protected:
    InstantiatedObjectManager& instances = InstantiatedObjectManager::instance();
};

TEST_F(Figures, StateNamesMirrorTheirDirectionsAndHashesAreKeptOnceMade) {
    EXPECT_EQ(AnimationConfig::State2D(0, 5), "walk-3");
    EXPECT_EQ(AnimationConfig::State2D(4, 6), "victory-2");
    EXPECT_EQ(AnimationConfig::ANIMATION_2D_STATE_MAP_16[3][15], "idle-1");
    EXPECT_THROW(AnimationConfig::State2D(7, 0), std::out_of_range);
    EXPECT_EQ(AnimationConfig::StringToHash("walk"), 0);
    EXPECT_EQ(AnimationConfig::StringToHash("Walk"), engine::Animator::Hash("Walk"));
    AnimationConfig::InitAnimationNameHash();
    EXPECT_EQ(AnimationConfig::StringToHash("walk"), engine::Animator::Hash("walk"));
    EXPECT_EQ(AnimationConfig::ANIMATION_BOSS_3D_STATE_MAP[1], engine::Animator::Hash("diyuzhe_atk1"));
}

// ---- Troops

class Troops : public Figures {
protected:
    Troops() {
        troop->OnReinitialize(node->transform, {"Monsters/zombie_front", "Monsters/brute"}, {10, 10, 0});
        troop->OnAddChild(*member->transform);
        troop->OnAppear();
        MapWorldNPCManager::instance().AddController(7, *troop);
        EachFrame([] { MapWorldNPCManager::instance().Update(); });
    }

    SceneObject* node = World::Create();
    SceneObject* member = ResourceFacade::instance().LoadTemplate("Monsters/zombie_left");
    Ref<MapWorldNPC> troop = MakeRef<MapWorldNPC>();
};

TEST_F(Troops, IdlesGivesWayToItsBattleGroupAndReturns) {
    troop->OnScale(2);
    troop->OnBattle({0, 10, 0});
    FinishLoads();
    EXPECT_FALSE(member->ActiveSelf());
    ASSERT_EQ(node->transform->ChildCount(), 2);
    const Ref unit = troop->battleNpc->units()[0];
    EXPECT_TRUE(Plays(unit->transform, "walk"));
    EXPECT_EQ(unit->transform->LocalScale(), Vector3(2, 2, 2));

    StepSeconds(0.7f);
    EXPECT_TRUE(Plays(unit->transform, "attack"));
    EXPECT_TRUE(unit->hitEffect()->transform->IsBelow(*unit->transform));
    StepSeconds(2);
    EXPECT_NEAR(unit->transform->Angles().z, 270, 0.01f);
    EXPECT_THAT(unit->transform->LocalPosition(), LiesAt(Vector3(0, 0, 0.01f)));

    troop->OnBattleOver();
    EXPECT_EQ(instances.HandedOutCount(), 0);
    EXPECT_FALSE(member->ActiveSelf() || troop->battleNpc);
    troop->OnIdle();
    EXPECT_TRUE(member->ActiveSelf() && Plays(member->transform, "idle"));
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(Troops, NothingOfABattleOutlastsIt) {
    troop->OnBattle({0, 10, 0});
    troop->OnBattle({0, 10, 0});
    FinishLoads();
    EXPECT_EQ(instances.HandedOutCount(), 2) << "only the units of the second battle";

    const Ref unit = troop->battleNpc->units()[0];
    const Transform* figure = unit->transform;
    ASSERT_TRUE(StepUntil([&] { return unit->state() == NpcFigure::State::Battle; }, 0.1f));
    ASSERT_GT(instances.PendingCount(), 0) << "its hit effect";
    troop->OnRecycle();
    StepSeconds(1);
    EXPECT_EQ(instances.HandedOutCount(), 0);
    EXPECT_EQ(figure->LocalRotation(), Quaternion());

    troop->OnAddChild(*member->transform);
    troop->OnIdle();
    EXPECT_TRUE(troop->members().empty() && troop->state == NpcFigure::State::None);
}

TEST_F(Troops, ABattleGroupKnowsTheStateOfTheMarchesThatFightIt) {
    troop->OnBattle({});
    const Ref group = troop->battleNpc;
    Ref<MapArmyVO> march;
    for (const char* id : {"gone", "won", "won", "late"}) group->AddFighter(id);
    for (const auto& [id, state] : {std::pair("won", ArmyState::Victory), {"late", ArmyState::Departure}}) {
        MapArmyVOContent::instance().CreateOrRetrive(id, march);
        march->set_armyState(state);
    }
    EXPECT_EQ(group->GetNpcState(), 3);
    EXPECT_THAT(group->fighter, testing::ElementsAre("won", "late"));
    troop->OnIdle();
    EXPECT_EQ(troop->battleNpc, group) << "it still has fighters";
    MapArmyVOContent::instance().Clear();
    EXPECT_EQ(group->GetNpcState(), 8);
}

TEST_F(Troops, AnglesAndAreas) {
    for (const auto& [way, angle] :
         {std::pair(Vector3(0, -1), 180), {{0, 1}, 0}, {{1, 0}, -90}, {{-1, 0}, 90}, {{}, 0}}) {
        EXPECT_NEAR(troop->GetGetBattleAngle(troop->position + way), angle, 1e-4);
    }
    EXPECT_THAT(MapWorldBattleNPC::RandomTargetPosition(90), LiesAt(Vector3(-0.1f, -0.1f, 0)));

    using Area = MapWorldNPC::Area;
    MapWorldNPC::AddArea("a", {{{-0.1f, -0.1f}, {0.1f, 0.1f}}});
    EXPECT_EQ(MapWorldNPC::areasMap["a"].size(), 4);
    MapWorldNPC::AddArea("a", {{{-0.5f, -0.2f}, {0.3f, 0.5f}}});
    EXPECT_THAT(MapWorldNPC::areasMap["a"],
                testing::ElementsAre(Area{{{-0.5f, -0.5f}, {0.3f, -0.2f}}}, Area{{{0.3f, -0.5f}, {0.5f, 0.5f}}}));
}

// ---- Soldiers

TEST_F(Figures, ASoldierFiresCheersCollectsAndRetreats) {
    const auto march = engine::MakeTemplate(R"({ "name": "march", "children": [
        { "name": "slot", "position": [1, 2, 0], "components": [ { "type": "SoldierComponent", "model": "slot/model",
            "firePoint": "slot/fire", "gatheringPoint": "slot/gather" } ], "children": [
          { "name": "model", "template": "Figures/soldier" },
          { "name": "fire", "position": [0, -4, 0] }, { "name": "gather", "position": [2, -4, 0] } ] } ] })");
    SoldierComponent& soldier = *World::Copy(*march)->FirstBelow<SoldierComponent>();
    const Transform* figure = soldier.model->transform;
    EXPECT_EQ(figure->Parent(), soldier.transform->Parent());

    const struct {
        std::function<void()> order;
        float seconds;
        std::string clip;
        Vector3 place;
    } steps[] = {
        {[&] { soldier.LookAt(-90); }, 0, "walk-0", {1, 2, 0}},
        {[&] { soldier.Fire(); }, 0.75f, "walk-0", {1, -1, 0}},
        {[] {}, 0.25f, "attack-0", {1, -2, 0}},
        {[&] { soldier.Victory(false); }, 5, "victory-0", {1, -2, 0}},
        {[&] { soldier.Victory(true); }, 2.5f, "walk-0", {2, -2, 0}},
        {[] {}, 0.5f, "collect-0", {3, -2, 0}},
        {[&] { soldier.Lose(90); }, 1, "retreat-4", {2, -2, 0}},
        {[] {}, 3, "retreat-4", {1, -2, 0}},
        {[&] { soldier.LookAt(180); }, 0, "walk-2", {2, -1, 0}},
    };
    for (const auto& step : steps) {
        step.order();
        StepSeconds(step.seconds, 0.25f);
        EXPECT_TRUE(Plays(figure, step.clip)) << step.clip;
        EXPECT_THAT(figure->LocalPosition(), LiesAt(step.place)) << step.clip;
    }
    EXPECT_EQ(figure->LocalScale().x, -1);
}

// ---- Hordes

class HordesThreads : public Figures {
protected:
    HordesThreads() {
        map.AddPool(MapObjectDisplayType::NOISY_ZOMBIE_GROUP, *MakeRef<NoisyZombieEntityPool>());
        args->startSize = {2, 4};
        args->endSize = {6, 2};
        args->zombieAmountInGroup = 50;
        args->gatherTime = 10;
        args->stopDistance = 2;
        StartCamera(16);
    }

    // From (0, 0) to just before (10, 0).
    Ref<NoisyZombieElement> Create(float age = 0) { return NoisyZombieElement::Create(*args, {0, 0}, {12, 0}, age, 2); }

    void LookAt(float x) {
        map.UpdateViewport({}, {x - 50, -50, 100, 100}, 16, 4);
        Settle();
        FinishLoads();
    }

    const Ref<ZombiePartyArgs> args = MakeRef<ZombiePartyArgs>();
};

TEST_F(HordesThreads, TheElementFollowsItsRouteWithItsLine) {
    args->showMapLine = true;
    const Ref horde = Create(4);
    const Ref<MapLineVO> line = horde->mapLineVO();
    EXPECT_EQ(line->id, "NOISY_ZOMBIE_LINE_0");
    EXPECT_THAT(line->end, LiesAt(Vector3(9.999f, 0, 0)));

    horde->Update(1);
    EXPECT_NEAR(horde->position().x, -5, 0.001f);
    EXPECT_EQ(horde->size(), Vector2(4, 3));
    EXPECT_EQ(horde->CurrentSizeScale(), Vector2(2, 0.75f));
    horde->Update(2.5f);
    EXPECT_NEAR(line->start.x, 5, 0.001f);
    horde->Update(0.5f);
    EXPECT_NEAR(line->start.x, 8, 0.001f);

    horde->OnDestPositionChanged({9.999f, 5, 0}, 1);
    EXPECT_THAT(horde->WorldStartPos(), LiesAt(Vector3(0, 5, 0)));
    EXPECT_EQ(horde->mapLineVO()->lineStyle, 1);
    horde->Update(2);
    EXPECT_FALSE(horde->mapLineVO() || line->visible());
    horde->OnDestPositionChanged({20, 20, 0}, 1);
    EXPECT_THAT(horde->WorldStopPos(), LiesAt(Vector3(17.999f, 20, 0)));
    EXPECT_GT(horde->WorldStopPos().x, horde->WorldStartPos().x) << "it has turned round";

    horde->Return();
    const auto queue = MakeRef<VisibleQueue>();
    horde->GetDisplayData(*queue);
    EXPECT_FALSE(queue->HasMore() || horde->mapLineVO());
    EXPECT_THROW(horde->Update(1), std::logic_error);
}

TEST_F(HordesThreads, InViewItGathersAndKeepsItsFiguresUntilItIsReturned) {
    const Ref element = Create(5);
    LookAt(0);
    const Weak<NoisyZombieComponent> horde = element->Component;
    ASSERT_TRUE(horde);
    ASSERT_EQ(horde->zombies().size(), 50);
    const NoisyZombieController& zombie = *horde->zombies()[0];
    EXPECT_GE(horde->transform->Position().x, 5) << "it has jumped to the element's timer";
    EXPECT_TRUE(Plays(zombie.tranZombie, "walk-2"));
    EXPECT_NEAR(zombie.tranZombie->LocalScale().x, 0.468f, 1e-4);

    StepSeconds(5, 0.5f);
    const Vector3 offset = zombie.relativePosition;
    EXPECT_THAT(zombie.tranZombie->Position(), LiesAt(Vector3(9.999f + offset.y / 2, -3 * offset.x, 0)));
    EXPECT_TRUE(Plays(zombie.tranZombie, "idle-2"));

    for (const auto& [distance, shown] : {std::pair(9.999f, false), {9.9995f, false}, {10.5f, true}, {10, true}}) {
        map.UpdateCameraDistance(distance, 3);
        EXPECT_EQ(horde->IsVisible(), distance != 10.5f && distance != 9.9995f) << "not at once";
        StepSeconds(0.2f);
        EXPECT_EQ(horde->IsVisible(), shown) << distance;
        EXPECT_EQ(zombie.tranZombie->sceneObject->ActiveSelf(), shown) << distance;
    }
    for (const float distance : {5, 20}) map.UpdateCameraDistance(distance, 3);
    StepSeconds(0.2f);
    EXPECT_TRUE(horde->IsVisible()) << "a flicker changes nothing";

    LookAt(400);
    EXPECT_FALSE(World::Find("NoisyZombieEntity"));
    LookAt(0);
    EXPECT_EQ(element->Component, horde);
    EXPECT_EQ(instances.HandedOutCount(), 1);

    element->Return();
    Settle();
    EXPECT_FALSE(horde || World::Find("NoisyZombieEntity"));
}

TEST_F(HordesThreads, OneWhoseObjectComesWhileTheCameraIsNearWaitsUntilThatHasLeft) {
    const Ref element = Create(5);
    manager.ChangeCameraScale(5);
    map.UpdateViewport({}, {-50, -50, 100, 100}, 5, 1);
    Settle();
    FinishLoads();
    ASSERT_TRUE(element->Component);
    const Weak<Transform> zombie = element->Component->zombies()[0]->tranZombie;
    EXPECT_FALSE(zombie->sceneObject->ActiveSelf());
    map.UpdateCameraDistance(16, 4);
    StepSeconds(0.2f);
    EXPECT_TRUE(zombie->sceneObject->ActiveSelf());
    EXPECT_NEAR(zombie->LocalScale().x, 0.468f, 1e-4);
    EXPECT_GE(element->Component->transform->Position().x, 5);
}

TEST_F(HordesThreads, AnObjectThatComesAfterItsElementsEndIsGivenBack) {
    const Ref element = Create();
    const auto pool = MakeRef<NoisyZombieEntityPool>();
    const Ref<MapEntity> entity = pool->Get();
    entity->Reinitialize(*element->DisplayData());
    ASSERT_EQ(instances.PendingCount(), 1);
    element->Return();
    FinishLoads();
    EXPECT_EQ(instances.HandedOutCount() + instances.PendingCount(), 0);
    EXPECT_FALSE(World::FindFirst<NoisyZombieComponent>());
}

}  // namespace
}  // namespace game
