#include "city/heroes/HeroEntity.h"
#include "city/heroes/HeroHelper.h"
#include "city/heroes/tree/HeroBehaviourTree.h"
#include "city/heroes/tree/HeroTasks.h"
#include "city/model/MapLandVO.h"
#include "city/paths/PathFinderManager.h"
#include "config/tables/settings/Settings.h"
#include "engine/behaviour/Tree.h"
#include "engine/core/Random.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scripting/HotFixUtilHelper.h"

namespace game {
namespace {

namespace behaviour = engine::behaviour;

// The words in which a hero's branches are written.
class BranchWords : protected BlackboardName {
public:
    explicit BranchWords(HeroBehaviourTree& tree) : _tree(&tree) {}

protected:
    using Step = Ref<behaviour::Node>;
    using enum behaviour::StopRule;

    // Whom a step acts on. They are held while it runs, since a script that it calls may recycle the hero.
    struct Hero {
        Ref<HeroBehaviourTree> tree;
        Ref<HeroEntity> entity;
        Blackboard& board;
    };

    struct Pose {
        float facing;
        NpcAnimateType animation;
    };

    static Step Sequence(auto... steps) { return MakeRef<behaviour::Sequence>(Step(steps)...); }
    static Step Selector(auto... steps) { return MakeRef<behaviour::Selector>(Step(steps)...); }
    static Step Repeat(auto... steps) { return MakeRef<behaviour::Repeater>(Sequence(steps...)); }
    static Step Try(Step step) { return MakeRef<behaviour::Succeeder>(step); }
    static Step Wait(float seconds) { return MakeRef<behaviour::Wait>(seconds); }
    static Step Stay() { return MakeRef<behaviour::WaitUntilStopped>(); }

    static Step IfSet(std::string key, behaviour::StopRule rule, Step step) {
        return MakeRef<behaviour::Guard>(key, rule, step);
    }
    static Step While(std::string key, Value equals, Step step) {
        return MakeRef<behaviour::Guard>(key, equals, Restart, step);
    }
    Step If(std::function<bool(const Hero&)> holds, behaviour::StopRule rule, Step step) const {
        return MakeRef<behaviour::Guard>(Asking(std::move(holds)), rule, step);
    }

    Step Test(std::function<bool(const Hero&)> holds) const {
        return MakeRef<behaviour::Test>(Asking(std::move(holds)));
    }
    Step Do(auto act) const {
        return Test([act](const Hero& hero) { return act(hero), true; });
    }

    template <class Answer>
    std::function<Answer()> Asking(std::function<Answer(const Hero&)> question) const {
        return [tree = _tree, question = std::move(question)] {
            return tree && tree->entity() ? question({tree.Lock(), tree->entity(), tree->blackboard()}) : Answer();
        };
    }

    Step Unset(std::string_view key) const {
        return Do([key](const Hero& hero) { hero.board.Unset(key); });
    }
    Step Put(BoardKey<bool> key, bool value) const {
        return Do([=](const Hero& hero) { key.Set(hero.board, value); });
    }
    Step Note(std::string_view line) const {
        return Do([line](const Hero&) { OutputLogger::Log(line); });
    }

    Step Play(NpcAnimateType animation) const {
        return Do([animation](const Hero& hero) { hero.entity->PlayAnimation(animation); });
    }
    Step Strike(Pose pose) const {
        return Do([pose](const Hero& hero) {
            hero.entity->LookAt(pose.facing);
            hero.entity->PlayAnimation(pose.animation);
        });
    }
    Step Sound(const char* name) const {
        return Do([name](const Hero& hero) { hero.tree->PlayLoopAudio(name); });
    }
    Step Silence() const {
        return Do([](const Hero& hero) { hero.tree->StopLoopAudio(); });
    }

    // These choose where the next walk goes.
    Step Aim(auto cellFor) const {
        return Do([cellFor](const Hero& hero) { V_TARGET_CELL.Set(hero.board, cellFor(hero)); });
    }
    Step AimAtCell(BoardKey<Cell> key) const {
        return Aim([key](const Hero& hero) { return key.Of(hero.board); });
    }
    Step AimAtBuilding(BoardKey<int64_t> key = BUILDING_ID) const {
        return Aim([key](const Hero& hero) { return HeroHelper::GetCellByBuildingId(key.Of(hero.board)); });
    }

    static Step RunDotted(NpcAnimateType animation = NpcAnimateType::Run) {
        return MakeRef<NavRunAction>(true, animation);
    }
    static Step RunUndotted() { return MakeRef<NavRunAction>(false, NpcAnimateType::Run); }
    static Step StepAside(bool inX) { return MakeRef<DoAction>(false, inX); }

private:
    const Weak<HeroBehaviourTree> _tree;
};

// All that a hero can do. The tree chooses anew whenever a branch ends, so one that must not repeat ends in Stay.
class HeroBranches : BranchWords {
public:
    using BranchWords::BranchWords;

    // The most urgent first.
    Step All() const {
        using enum NpcAnimateType;
        return Selector(
            IfSet(B_INTERRUPT, Restart, Unset(B_INTERRUPT)), AvoidObstacle(),
            In(HeroState::Born, OnceBorn(Sequence(Play(HuanHu), Wait(3), Put(B_BORN, false)))),
            In(HeroState::UnderControll, UnderControll()), In(HeroState::Transporting, Transport()),
            IfSet(B_PERFORMING, Restart, Perform()), In(HeroState::Building, Construct()),
            In(HeroState::Exploring, Explore()), In(HeroState::ClearLand, ClearLand()),
            In(HeroState::TrainInfantry, Drill(Dir, Gogogo)), In(HeroState::TrainArcher, Drill(Shoot, Gogogo)),
            In(HeroState::TrainRider, Drill(Check, Dir2)), In(HeroState::Researching, Research()),
            In(HeroState::Working, Sequence(Silence(), AimAtBuilding(), RunUndotted(), Stay())),
            In(HeroState::StationFarm, StationFarm()), In(HeroState::StationWater, StillStation({0, GetWater})),
            In(HeroState::StationWood, StillStation({315, Handling2})),
            In(HeroState::StationIron, BusyStation(false, {315, Shovle}, {180, Cough})),
            In(HeroState::StationOilPower, BusyStation(true, {45, Pickoil}, {45, Wipe})),
            In(HeroState::Station, DefaultStation()), IfSet(B_CLICK_CELL, LowerPriority, ClickEmpty()),
            IfSet(WORKER_GOTO_WORK, Restart, WorkerGotoWorking()),
            IfSet(WORKER_GOTO_HOME, behaviour::StopRule::None, WorkerGotoHome()),
            In(HeroState::Ragdoll, OnceBorn(Play(Idle))), IdleAndPatrol());
    }

private:
    static constexpr const char *footsteps = "audio_sound_footstepHuman", *cart = "audio_sound_building_role_pushCart",
                                *hurry = "audio_sound_building_role_run";

    static Step In(HeroState state, Step step) { return While(HERO_STATE, state, step); }

    // ---- Orders, and what he does by himself

    Step AvoidObstacle() const {
        const auto isBlocked = [](const Hero& hero) { return hero.entity->GetMyTile().value_or(MapCell()).isBlock; };
        const auto findWayOut = [](const Hero& hero) {
            const Cell free = PathFinderManager::instance().GetNearestWalkableCell(hero.entity->GetMyTile().value());
            if (!free) return false;
            const Vector3 ordered = ENFORCE_MOVE_TO_POS.Of(hero.board);
            if (ordered != Vector3::Zero()) ENFORCE_MOVE_TO_POS_CACHE.Set(hero.board, ordered);
            ENFORCE_MOVE_TO_POS.Set(hero.board, free->position());
            return true;
        };
        const auto restoreOrder = [](const Hero& hero) {
            if (!hero.board.IsSet(ENFORCE_MOVE_TO_POS_CACHE)) return;
            ENFORCE_MOVE_TO_POS.Set(hero.board, ENFORCE_MOVE_TO_POS_CACHE.Of(hero.board));
            hero.board.Unset(ENFORCE_MOVE_TO_POS_CACHE);
        };
        return If(isBlocked, None, Sequence(Test(findWayOut), MakeRef<DirectMoveToAction>(), Do(restoreOrder)));
    }

    Step OnceBorn(Step step) const {
        return MakeRef<behaviour::WaitFor>(
            Asking<bool>([](const Hero& hero) { return hero.board.IsSet(B_BORN_COMPLETE); }), step);
    }

    Step UnderControll() const {
        // The point is gone where he has been there before: he would run to the city's corner.
        const Step move = Sequence(AimAtCell(ENFORCE_MOVE_TO_CELL), Put(B_IS_CTRL_MOVING, true), RunDotted(),
                                   IfSet(ENFORCE_MOVE_TO_POS, None, MakeRef<DirectMoveToAction>()));
        const Step act =
            Sequence(Do([](const Hero& hero) { hero.entity->PlayAnimation(ENFORCE_ANIMATION.Of(hero.board)); }),
                     MakeRef<behaviour::Wait>(
                         Asking<float>([](const Hero& hero) { return ENFORCE_ANIMATION_TIME.Of(hero.board); })));
        return Sequence(Try(While(HERO_CONTROLLED_TYPE, HeroControlledType::Move, move)),
                        Try(While(HERO_CONTROLLED_TYPE, HeroControlledType::PlayAnim, act)),
                        Do([](const Hero& hero) { ReportEnforcedCommand(hero.board, true); }), Unset(B_IS_CTRL_MOVING),
                        Stay());
    }

    Step Perform() const {
        const auto besideLand = [](const Hero& hero) {
            return HeroHelper::GetCellByLand(PERFORMANCE_TARGET_LAND.Of(hero.board));
        };
        return Sequence(Note("start perform"), Aim(besideLand), Try(RunDotted()), Strike({0, NpcAnimateType::Build}),
                        Wait(Settings::Current().performTime), Unset(B_PERFORMING));
    }

    Step ClickEmpty() const {
        return Sequence(Sound(footsteps), IfSet(V_CLICK_CELL, Restart, AimAtCell(V_CLICK_CELL)), Try(RunDotted()),
                        Unset(B_CLICK_CELL), Silence());
    }

    Step IdleAndPatrol() const {
        const auto anywhere = [](const Hero& hero) { return HeroHelper::GetRandomCell(hero.entity->id()); };
        return MakeRef<behaviour::Repeater>(MakeRef<behaviour::RandomSelector>(
            Sequence(Silence(), Aim(anywhere), MakeRef<NavWalkAction>(false, NpcAnimateType::Walk)),
            Sequence(Silence(), Play(NpcAnimateType::Idle), Wait(2))));
    }

    // ---- Work

    Step Transport() const {
        const auto atTheHall = [](const Hero&) {
            return HeroHelper::GetRandTileNearBuildingGroupId(BuildingMeta::GroupId::City);
        };
        return Sequence(Sound(cart), Aim(atTheHall), RunDotted(NpcAnimateType::Tuiche), AimAtBuilding(OIL_TILE_ID),
                        Sound(footsteps), RunDotted(NpcAnimateType::Tuiche), Silence(), Put(B_TRANSPORT_OIL, false),
                        Stay());
    }

    Step Construct() const {
        const auto announce = [](const Hero& hero) {
            const auto work = MakeRef<NpcWorkVO>();
            work->buildingId = BUILDING_ID.Of(hero.board);
            work->bType = NpcBehaviorType::Builiding;
            work->heroId = hero.entity->id();
            ApplicationFacade::instance().SendNotification("NPC_ARRIVED_BUILDING", work);
        };
        return Sequence(CartToSite(), Do(announce), Unload(), BuildOn(NpcAnimateType::Build));
    }

    Step WorkerGotoWorking() const {
        return Sequence(CartToSite(), Unload(), Wait(3), BuildOn(NpcAnimateType::Sawing));
    }

    Step CartToSite() const {
        return Sequence(Note("Start Building"), AimAtBuilding(), Sound(footsteps), Sound(cart),
                        RunDotted(NpcAnimateType::Tuiche));
    }

    Step Unload() const {
        const auto thud = [](const Hero& hero) {
            const std::vector<Value> sound{"217", hero.entity->transform->Position(), 0.25f};
            ApplicationFacade::instance().SendNotification("PlayAudio", MakeRef<engine::List>(sound));
        };
        return Sequence(Silence(), Unset(BUBBLE_VO), Play(NpcAnimateType::Handling), Do(thud));
    }

    Step BuildOn(NpcAnimateType atSecondSpot) const {
        return Repeat(Sound(hurry), AimAtBuilding(), StepAside(false), Strike({45, NpcAnimateType::Build}),
                      Sound("audio_sound_building_role_strike"), Wait(5), AimAtBuilding(), Sound(hurry),
                      StepAside(true), Strike({315, atSecondSpot}), Sound("audio_sound_building_role_sawing"), Wait(5));
    }

    static Value AskAboutExploring(ScriptCall method, const Hero& hero) {
        return HotFixUtilHelper::Ask(method, {WORKING_QUEUE.Of(hero.board)});
    }

    Step Explore() const {
        const auto timeRemains = [](const Hero& hero) {
            return AskAboutExploring("BehaviourTreeHelper::GetExploreRemainTime", hero)
                       .Number<float>("GetExploreRemainTime") > 0;
        };
        const auto aim = [](const Hero& hero) {
            hero.board.Set(V_TARGET_CELL, AskAboutExploring("BehaviourTreeHelper::GetExploreCell", hero));
        };
        const auto turnUp = [](const Hero& hero) {
            const auto place = AskAboutExploring("BehaviourTreeHelper::GetExplorePos", hero).As<Vector3>();
            if (place != Vector3{-1, -1, -1}) hero.entity->SetNPCPos(place);
        };
        return Selector(If(timeRemains, Restart,
                           Sequence(Do(aim), Sound(footsteps), RunDotted(NpcAnimateType::ExploreRun), Silence(),
                                    MakeRef<DisapearAction>())),
                        Sequence(Silence(), Do(turnUp), Play(NpcAnimateType::ExploreIdle), Stay()));
    }

    Step ClearLand() const {
        const auto findLand = [](const Hero& hero) {
            const Ref land = HeroHelper::GatheredLand(hero.board);
            V_TARGET_LAND.Set(hero.board, land.Get());
            const Cell cell = HeroHelper::GetCellByLand(land.Get());
            if (cell) V_TARGET_CELL.Set(hero.board, cell);
            return cell.has_value();
        };
        const auto announce = [](const Hero&) {
            ApplicationFacade::instance().SendNotification("NPC_ARRIVED_TARGET_TILE");
        };
        const auto makeNoise = [](const Hero& hero) {
            if (const MapLandVO* land = V_TARGET_LAND.Of(hero.board))
                hero.tree->PlayLoopAudioByResource(land->eventType);
        };
        return Sequence(Test(findLand), Sound(footsteps), Try(RunDotted()), Do(announce), Do(makeNoise),
                        MakeRef<ClearLandAction>(), Silence(), Stay());
    }

    Step Drill(NpcAnimateType first, NpcAnimateType second) const {
        return Sequence(AimAtBuilding(), StepAside(false), Strike({45, first}), Wait(5), AimAtBuilding(),
                        StepAside(true), Strike({315, second}), Wait(5));
    }

    Step Research() const {
        const auto study = [](const Hero& hero) {
            hero.entity->PlayAnimation(engine::Random::Int(0, 10) <= 2 ? NpcAnimateType::Study_Probability
                                                                       : NpcAnimateType::Study);
        };
        return Sequence(AimAtBuilding(), RunUndotted(), Repeat(Do(study), Wait(3)));
    }

    // ---- Stations

    Step AimAtStation() const {
        return Test([](const Hero& hero) {
            const int64_t station = STATION_LAND.Of(hero.board);
            if (station != -1) V_TARGET_CELL.Set(hero.board, HeroHelper::GetCellByBuildingId(station));
            return station != -1;
        });
    }

    // A new station stops the later step of the same sequence: after a Try that goes on from here, else it fails.
    Step FollowStation() const { return IfSet(STATION_LAND, Restart, AimAtStation()); }

    static Step RunToStation() {
        return Try(Selector(While(B_FIRST_GO_STATION, true, Try(RunDotted())), RunUndotted()));
    }

    Step StationFarm() const {
        return Sequence(Note("StationFarm"), Silence(), FollowStation(), Try(RunDotted()),
                        Repeat(Strike({0, NpcAnimateType::Jiaoshui}), Wait(5), Play(NpcAnimateType::Carry), Wait(5)));
    }

    Step StillStation(Pose pose) const {
        return Sequence(FollowStation(), Try(RunDotted()), Silence(), Strike(pose), Stay());
    }

    Step BusyStation(bool asideInX, Pose first, Pose second) const {
        return Sequence(FollowStation(), Try(RunDotted()), AimAtStation(), StepAside(asideInX),
                        Repeat(Strike(first), Wait(5), Strike(second), Wait(3)));
    }

    Step DefaultStation() const {
        return Sequence(Silence(), FollowStation(), RunToStation(),
                        Repeat(Strike({315, NpcAnimateType::Kantuzhi}), Wait(5), Play(NpcAnimateType::Idle), Wait(1)));
    }

    Step WorkerGotoHome() const {
        const auto handBack = [](const Hero& hero) {
            HotFixUtilHelper::Ask("WorkQueueUtils::RecyleWorker", {BUILDING_ID.Of(hero.board)});
        };
        return Sequence(Silence(), FollowStation(), RunToStation(), Do(handBack));
    }
};

}  // namespace

Ref<engine::behaviour::Node> HeroBehaviourTree::CreateBehaviourTree() {
    const auto refresh = [self = Weak(this)] {
        if (self) self->UpdateBlackboards();
    };
    return MakeRef<behaviour::Root>(_blackboard, MakeRef<behaviour::Service>(0.1f, refresh, HeroBranches(*this).All()));
}

}  // namespace game
