/*
 * Builds small teams from skin names, lets them shoot and die in simulated time, and checks
 * animation, sound, timing and clean-up. Fight drives the teams and the world together, while Step
 * alone moves just what the world runs itself, such as bullets and fades. Shots and effects are
 * borrowed from a shared pool, so its spawn count tells how many are in flight and whether all
 * came back. The last tests cover the figures, formations, scattered effects and battle log used
 * beside the teams.
 */
#include "engine/animation/Animator.h"
#include "engine/core/io/Files.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "map/units/MapUnitTypes.h"
#include "map/units/figures/RangedElementInfos.h"
#include "map/units/tutorial/BattleBullet.h"
#include "map/units/tutorial/BattleTeam.h"
#include "map/units/tutorial/GuideComponents.h"
#include "platform/audio/AudioFacade.h"
#include "platform/audio/CommonAudioConst.h"
#include "resources/ResourceFacade.h"
#include "resources/loaders/MeshResources.h"
#include "support/LogCapture.h"
#include "support/ResourceTest.h"
#include "ui/lists/effects/SceneObjectPool2.h"

#include <gmock/gmock.h>

namespace game::Guide::Battle {
namespace {

using engine::World;
using testing::IsEmpty;
using enum BattleUnitType;

class TutorialBattle : public support::ResourceTest {
protected:
    TutorialBattle() : ResourceTest(Content::Default) { AddMapUnitTypes(); }

    // In a row along x, one unit apart.
    Weak<BattleTeam> Team(std::vector<std::string> skins, Vector2 dir = {0, 1}, BattleSideType side = {}) {
        const auto data = MakeRef<BattleTeamData>();
        for (const std::string& skin : skins) {
            const auto unit = MakeRef<BattleUnitData>();
            unit->templateName = "GuideBattle_" + skin;
            // The size is read before the unit is pushed, so the first stands at x 0, the second
            // at 1, and so on.
            unit->position.x = data->battleUnitDatas.size();
            data->battleUnitDatas.push_back(unit);
        }
        auto* pack = ResourceFacade::Instance().LoadObject("Serialized/Guide/FadePack", ResourceType::Other);
        BattleTeam* team = World::Create()->Add<BattleTeam>();
        team->Init(*data, dir, side, dynamic_cast<MeshResourceSetPack*>(pack));
        // The team starts three lengths of dir behind the origin and so faces it: {-1, 0} puts it
        // at x 3, and {0, -100} puts it 300 units away.
        team->SetPosition(ToVector3(dir) * -3);
        return team;
    }

    // Runs 100 frames a second, each team before the world. Rounding keeps a float such as 0.08 *
    // 100 from losing a frame. Teams passed in must still exist, as they are dereferenced each
    // frame; with an empty list no new volleys start, but shots and routines already under way go
    // on.
    void Fight(float seconds, std::vector<Weak<BattleTeam>> teams) {
        for (int frames = engine::Round(seconds * 100); frames > 0; --frames) {
            for (BattleTeam* team : teams) team->OnUpdate();
            Step(0.01f);
        }
    }

    // The unit index is the position of its skin in the list given to Team. Passing true also
    // finds components on inactive objects.
    template <class T>
    static T& Of(const BattleTeam* team, int unit) {
        return *Weak(team->transform->Child(unit)->sceneObject->FirstBelow<T>(true));
    }
    static int Lent() { return SceneObjectPool2::Instance().SpawnCount; }

    support::LogCapture log;
};

// Heading left is shown by the clips for direction 2 with the sprite flipped, hence "idle-2"
// together with flipX.
TEST_F(TutorialBattle, ATeamIsBuiltFromSkinsAndWalksItsTime) {
    const auto team = Team({"Hero", "Soldier", "Tank"}, {-1, 0}, BattleSideType::Enemy);
    ASSERT_TRUE(team->HasHero());
    EXPECT_EQ(team->Hero, &Of<BattleUnit3D>(team, 0));
    EXPECT_EQ(team->HeroPos, (Vector3{3, 0, 0}));
    EXPECT_TRUE(Of<engine::SpriteRenderer>(team, 1).flipX);
    EXPECT_TRUE(Of<engine::Animator>(team, 1).Current().Is("idle-2"));
    EXPECT_NEAR(Of<Transform>(team, 2).Angles().z, 270, 0.01);

    const auto& marker = Of<engine::ParticleSystem>(team, 2);
    EXPECT_EQ(marker.startColour, (Colour{140 / 255.0f, 1 / 255.0f, 0, 1}));
    EXPECT_FALSE(marker.IsPlaying());
    team->EnableSelect(true);
    EXPECT_TRUE(marker.IsPlaying());

    team->Move(2, 1.5f);
    EXPECT_TRUE(Of<engine::Animator>(team, 1).Current().Is("walk-2"));
    StepFrames(10, 0.25f);
    // Each frame covers 1.5 * 0.25 = 0.375. Two seconds hold eight such frames, of which the
    // eighth only ends the march, so seven steps lead from 3 to 0.375. The two extra frames show
    // that it then stays put.
    EXPECT_FLOAT_EQ(team->transform->Position().x, 3 - 7 * 0.375f) << "no step in the frame in which the time is up";
    EXPECT_TRUE(Of<engine::Animator>(team, 1).Current().Is("idle-2"));
    team->Move(2, 1.5f);
    Step(0.25f);
    EXPECT_TRUE(Of<engine::Animator>(team, 1).Current().Is("walk-2")) << "each march has its own time";
    EXPECT_THAT(log.Lines(), IsEmpty());
    EXPECT_THROW(Team({"Dragon"}), std::runtime_error);
}

// Two equal units make a volley of two shots, pause apart, and coolDown runs from the start of one
// volley to the next. For the soldier the counts are taken at 0.08 s (one shot), 1.48 s (two) and
// 1.53 s (three); the fourth is not due until 1.6 s.
TEST_F(TutorialBattle, VolleysComeAtOnceThenAfterEachCoolDownAndTheLastUnitShootsFirst) {
    struct {
        std::string skin;
        BattleUnitType type;
        float coolDown, pause;
        std::string_view sound;
    } const cases[] = {
        {"Soldier", Soldier, 1.5f, 0.1f, CommonAudioConst::MISSLE_FIRE},
        {"Tank", Tank, 2, 0.2f, CommonAudioConst::TANK_FIRE},
        {"Missile", Missile, 3, 0.05f, CommonAudioConst::MISSLE_FIRE},
        {"Helicopter", Helicopter, 2.2f, 0.5f, CommonAudioConst::AIRFORCE_FIRE},
    };
    for (const auto& [skin, type, coolDown, pause, sound] : cases) {
        SCOPED_TRACE(skin);
        SceneObjectPool2::Instance().Clear();
        // Soldier and missile share a sound, so one left over from an earlier row would satisfy
        // the check below.
        AudioFacade::ClearAll();
        const auto team = Team({skin, skin}), target = Team({"Tank"}, {0, -100});  // no shot arrives
        const int before = Lent();
        team->Attack(type, target);
        Fight(pause - 0.02f, {team});
        EXPECT_EQ(Lent() - before, 1);
        // The units stand at x 0 and 1 and the target is far off along y, so a shot near x 1 came
        // from the last unit.
        EXPECT_NEAR(World::FindFirst<BattleBullet>()->transform->Position().x, 1, 0.1);
        EXPECT_TRUE(AudioFacade::IsPlaying(sound));
        Fight(coolDown - pause, {team});
        EXPECT_EQ(Lent() - before, 2);
        Fight(0.05f, {team});
        EXPECT_EQ(Lent() - before, 3);
        team->Dispose();
        target->Dispose();
        Step();
    }
}

// The soldier, the target's one unit, is killed first. While IsDead is set the attack holds back
// altogether, without even a sound. Once it is cleared the same attack order still stands and the
// volley is heard, but with nobody left to hit no bullet leaves the pool.
TEST_F(TutorialBattle, AVolleyAtADeadGroupOnlySoundsAndADeadTeamIsSpared) {
    const auto team = Team({"Tank"}), target = Team({"Soldier"}, {0, -1});
    target->Dead(Soldier);
    target->Dead(Tank);
    target->IsDead = true;
    team->Attack(Tank, target);
    Fight(0.1f, {team});
    EXPECT_FALSE(AudioFacade::IsPlaying(CommonAudioConst::TANK_FIRE));
    target->IsDead = false;
    Fight(0.1f, {team});
    EXPECT_TRUE(AudioFacade::IsPlaying(CommonAudioConst::TANK_FIRE));
    EXPECT_EQ(Lent(), 0);
}

// CreateBullet is called directly, so no team needs updating. The missile takes 2 s for its 6
// units: after 1 s it is halfway, at x 3 and the height of its arc. On arrival it is scaled to
// nothing but stays lent along with its impact, and both are back about 1.5 s later. The soldier's
// shot covers 10 units in half a second and leaves no impact.
TEST_F(TutorialBattle, AMissileFliesAnArcAndShowsItsImpactButASoldiersShotIsBackAtOnce) {
    const auto team = Team({"Missile", "Soldier"});
    Of<BaseBattleUnit>(team, 0).CreateBullet({}, {6, 0, 0});
    const Transform& missile = *World::FindFirst<BattleBullet>()->transform;
    Fight(1, {});
    EXPECT_NEAR(missile.Position().x, 3, 0.001);
    EXPECT_NEAR(missile.Position().y, 1.4, 0.02);
    Fight(1.02f, {});
    EXPECT_LT(Distance(missile.Position(), {6, 0, 0}), 0.05);
    EXPECT_EQ(missile.LocalScale(), Vector3());
    Fight(1.45f, {});
    EXPECT_EQ(Lent(), 2);
    Fight(0.05f, {});
    EXPECT_EQ(Lent(), 0);

    Of<BaseBattleUnit>(team, 1).CreateBullet({}, {10, 0, 0});
    Fight(0.5f, {});
    EXPECT_EQ(Lent(), 1);
    Fight(0.01f, {});
    EXPECT_EQ(Lent(), 0);
}

TEST_F(TutorialBattle, AModelAimsItsWeaponAndFadesOutAfterItsDeath) {
    const auto team = Team({"Helicopter"});
    // Held weakly because the unit destroys itself at the end of its fade, which the last checks
    // look for. The plain reference to its renderer below must not be used after that.
    const Weak unit = &Of<BattleUnit3D>(team, 0);
    const Weak<SceneObject> rotor = unit->transform->Find("Root/body/Bone002/Bone001")->sceneObject.Get();
    const auto& look = Of<engine::SpriteRenderer>(team, 0);
    unit->Fire(unit->transform->Position() + Vector3{5, 0, 0});
    EXPECT_GT(Dot(unit->transform->Find("Root/weapon")->Forward(), Vector3::Right()), 0.999);

    team->Dead(Helicopter);
    EXPECT_TRUE(Of<engine::Animator>(team, 0).Current().Is("dead"));
    Fight(0.95f, {});
    EXPECT_TRUE(Of<engine::Animator>(team, 0).Current().Is("idle")) << "its shot's routine goes on";
    EXPECT_TRUE(rotor->ActiveSelf());
    // This is 2.15 s after the death: the model is fully transparent and its rotor off, yet the
    // unit still exists. It is gone by 2.25 s.
    Fight(1.2f, {});
    EXPECT_FALSE(rotor->ActiveSelf());
    EXPECT_EQ(look.SharedMaterial()->values.Get<Colour>(engine::Shader::PropertyId("_Color")), (Colour{1, 1, 1, 0}));
    Fight(0.1f, {});
    EXPECT_FALSE(unit);
    EXPECT_EQ(Lent(), 0);
}

// The four times fall at different stages of shots, deaths and fades. The enemy is disposed of
// first, so that for 0.3 s the other team still has shots and orders aimed at a team that is gone.
TEST_F(TutorialBattle, WhereverItIsTornDownAllThatItBorrowedComesBack) {
    const std::vector<std::string> army{"Hero", "Soldier", "Soldier", "Tank", "Tank", "Missile", "Helicopter"};
    for (const float tornDownAfter : {0.0f, 0.3f, 1.1f, 3.0f}) {
        SCOPED_TRACE(tornDownAfter);
        const auto own = Team(army), enemy = Team(army, {0, -1});
        for (const BattleUnitType type : {Soldier, Tank, Missile, Helicopter}) {
            own->Attack(type, enemy);
            enemy->Attack(type, own);
        }
        Fight(0.05f, {own, enemy});
        // Soldier is named once and the hero not at all, yet after 3 s the team has no children
        // left. At the three earlier times some are still there.
        for (const BattleUnitType type : {Soldier, Tank, Tank, Missile, Helicopter}) enemy->Dead(type);
        Fight(tornDownAfter, {own, enemy});
        EXPECT_EQ(enemy->transform->ChildCount() == 0, tornDownAfter == 3);

        enemy->Dispose();
        Fight(0.3f, {own});
        own->Dispose();
        StepSeconds(6, 0.1f);
        EXPECT_FALSE(own || enemy || World::FindFirst<BaseBattleUnit>());
        EXPECT_EQ(Lent(), 0);
    }
    // Templates outlive the units made from them and are dropped only after a while, so time has
    // to pass before this check.
    StepSeconds(40, 1);
    EXPECT_FALSE(ResourceFacade::Instance().HasTemplate("Guide/GuideBattle/GuideBattle_Tank"));
    EXPECT_THAT(log.Lines(), IsEmpty());
}

// The number of Animators decides the complaint: none, too many with three, or wrong names with
// two. A single one is taken for the body whatever its name. None of the models has a muzzle
// point, so Fire adds one more line after those from Init. Each unit must still die and vanish
// within 2.5 s.
TEST_F(TutorialBattle, AFaultyModelIsReportedAndFightsAllTheSame) {
    const auto animated = [](std::string name) {
        return R"({ "name": ")" + name + R"(", "components": [ { "type": "Animator" } ] },)";
    };
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"", {"对象m缺少Animator组件"}},
        {animated("a") + animated("b") + animated("c"), {"对象mAnimator组件过多"}},
        {animated("a") + animated("weapon"),
         {"对象mAnimator组件名称错误", "m 模型在Weapon下Animator组件缺少controller, 请美术查一下"}},
        {animated("a"), {"m 模型在Body下Animator组件缺少controller, 请美术查一下"}},
    };
    // Copied rather than bound by reference, because the line about the muzzle point is appended
    // to it.
    for (auto [children, lines] : cases) {
        const support::LogCapture told;
        SceneObject& model =
            *World::Copy(*engine::MakeTemplate(R"({ "name": "", "children": [)" + children + R"({ "name": "x" }] })"));
        model.name = "m";
        const Weak unit = model.Add<BattleUnit3D>();
        unit->Init(false, Tank, {}, nullptr);
        unit->Fire({});
        unit->OnDead();
        StepSeconds(2.5f, 0.1f);
        EXPECT_FALSE(unit);
        lines.push_back("m 模型没有 eff_fire_00 挂点，请美术检查一下");
        EXPECT_EQ(told.Lines(), lines);
    }
}

// Direction 2 turns the shot by 90 degrees: 10 becomes 100, velocity (0, -2) becomes (2, 0) and
// force (1, 0) becomes (0, 1). Direction 6 turns it by 270, to 280, where velocity (-2, 0) is
// mirrored back to (2, 0). Both run on one figure, so a turn added to the last one would end at 10
// instead of 280. The z part stays as it was.
TEST_F(TutorialBattle, ARangedFiguresShotIsTurnedFromHowItWasAuthored) {
    for (const std::string type : {"RangedBattleElementInfo", "RangedBattle2DElementInfo"}) {
        SceneObject& figure = *World::Copy(*engine::MakeTemplate(R"({ "name": "figure",
            "components": [ { "type": ")" + type + R"(", "bullet": "shot" } ],
            "children": [ { "name": "shot", "active": false, "rotation": [0, 0, 10], "components": [
              { "type": "ParticleSystem", "velocity": [0, -2, 1], "force": [1, 0, 0], "forceEnabled": true } ] } ] })"));
        const auto& shot = *figure.FirstBelow<engine::ParticleSystem>(true);
        for (const auto& [direction, degrees, force] : {std::tuple{2, 100, Vector3{0, 1, 0}}, {6, 280, {0, -1, 0}}}) {
            figure.Send("OnEnterAttack", direction);
            EXPECT_TRUE(shot.IsPlaying());
            EXPECT_NEAR(shot.transform->LocalAngles().z, degrees, 0.01);
            EXPECT_EQ(shot.velocity, (Vector3{2, 0, 1})) << "to the left it is mirrored";
            EXPECT_EQ(shot.force, force);
            figure.Send("OnExitAttack");
            EXPECT_FALSE(shot.IsPlaying());
        }
    }
}

TEST_F(TutorialBattle, AFormationIsFilledWithFiguresThatShowTheirShotOnlyInAttack) {
    SceneObject& formation = *World::Copy(*engine::MakeTemplate(R"({ "name": "formation",
        "components": [ { "type": "GuideBattleFormGenerator", "num": 2, "template_": "figure" } ],
        "children": [ { "name": "figure", "position": [5, 0, 0], "components": [
            { "type": "Animator", "controller": { "states": [ { "name": "walk-2" }, { "name": "attack-0" } ] } },
            { "type": "GuideBattleElementInfo", "ani": "figure", "bullet": "figure/shot" },
            { "type": "BattleElementInfo", "shadow": "figure/shadow" } ],
          "children": [ { "name": "shot", "components": [ { "type": "ParticleSystem" } ] },
                        { "name": "shadow", "rotation": [10, 0, 0] } ] } ] })"));
    formation.Get<GuideBattleFormGenerator>()->Execute();
    // The template stays in place as the first child, followed by the two copies.
    ASSERT_EQ(formation.transform->ChildCount(), 3);

    const Transform& figure = *formation.transform->Child(2);
    // The template sits at x 5, so a copy does not keep its position.
    EXPECT_EQ(figure.LocalPosition(), Vector3());
    using enum MapArmyBodyState;
    // Attack comes first, so that Walk has a visible shot to hide. The shot found is the copy's
    // own, which shows that references inside the template follow into the copy.
    for (const auto& [state, direction, clip] : {std::tuple{Attack, 0, "attack-0"}, {Walk, 2, "walk-2"}}) {
        figure.sceneObject->Get<GuideBattleElementInfo>()->Play(state, direction, 0, 0);
        EXPECT_TRUE(figure.sceneObject->Get<engine::Animator>()->Current().Is(clip));
        EXPECT_EQ(figure.Find("shot")->sceneObject->ActiveSelf(), state == Attack);
    }
    // Direction 3 turns the shadow by 3 * -45 = -135 degrees about z and keeps its authored tilt
    // of 10 about x.
    figure.sceneObject->Get<BattleElementInfo>()->AdjustShadowDirection(3);
    EXPECT_EQ(figure.Find("shadow")->LocalRotation(), Quaternion::Euler(10, 0, -135));
}

TEST_F(TutorialBattle, ARangeOfEffectsIsScatteredOneByOneAndGoesWithItsCreator) {
    SceneObject& field = *World::Create();
    auto* creator = field.Add<GuideRangeEffectCreator>();
    // Created outside the field, so the template is not among the objects counted below. The count
    // of 1 + 4 is the field itself and four copies.
    creator->template_ = World::Create();
    creator->template_->SetActive(false);
    creator->count = 10;
    creator->range = {2, 0};
    StepFrames(14, 0.01f);
    ASSERT_EQ(field.AllBelow<Transform>().size(), 1 + 4);
    for (const Transform* copy : field.transform->Children()) {
        EXPECT_TRUE(std::abs(copy->Position().x) <= 2 && copy->Position().y == 0);
    }
    // Only the component is destroyed. The field lives on, so the copies must be removed by their
    // creator.
    World::Destroy(creator);
    StepFrames(10);
    EXPECT_EQ(field.transform->ChildCount(), 0);
}

TEST_F(TutorialBattle, EachBattleBeginsItsLogAnew) {
    // No battle has started yet, so this line must be missing from the file later.
    BattleLogReport::LoggerCallBack("nowhere");
    // The second line is shorter than the first, so a file that was overwritten but not emptied
    // would keep a tail of the old text. Nothing closes the log before it is read, so each line
    // must be on disk when the callback returns.
    for (const std::string line : {"a long first line", "城"}) {
        BattleLogReport::OnBattleStartReadyLogger(dataFolder.Path().string());
        BattleLogReport::LoggerCallBack(line);
        EXPECT_EQ(engine::ReadFile(dataFolder.Path() / "BattleLogic.Log"), engine::ToBytes("\uFEFF" + line + "\n"));
    }
}

}  // namespace
}  // namespace game::Guide::Battle
