#include "city/CityTypes.h"
#include "city/grid/CityUtils.h"
#include "city/heroes/HeroContent.h"
#include "city/heroes/HeroEntity.h"
#include "city/heroes/HeroHelper.h"
#include "city/heroes/WalkableAreaManager.h"
#include "city/heroes/looks/NPCComponent.h"
#include "city/heroes/looks/WaypointEntity.h"
#include "city/heroes/tree/HeroTasks.h"
#include "city/model/MapCityVOLocal.h"
#include "city/paths/PathFinderManager.h"
#include "city/paths/PathFinderProcessor.h"
#include "config/tables/settings/Settings.h"
#include "engine/behaviour/Tree.h"
#include "engine/core/Random.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/World.h"
#include "foundation/device/GameMain.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/scripting/HotFixFacade.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "map/MapTypes.h"
#include "map/framework/core/MapManager.h"
#include "map/framework/layout/MapUtils.h"
#include "map/framework/quadtree/QuadtreeManager.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"
#include "support/Tables.h"
#include "support/UiTest.h"
#include "ui/root/HUDRoot.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::MatchesRegex;

// A city in view with the sample's assets and tables. Every script method that heroes call answers from `answers`.
class HeroesTest : public support::UiTest, protected BlackboardName {
protected:
    static constexpr int64_t hall = 1, site = 2;  // the second stands four tiles from where heroes start
    static constexpr float frame = 0.05f;

    HeroesTest() {
        AddMapTypes();
        AddCityTypes();
        support::LoadDefaultTables();
        engine::Random::Seed(1);
        AnswerScripts();
        for (const char* name : {"NPC_ARRIVED_BUILDING", "NPC_ARRIVED_TARGET_TILE", "GetNpcArriveCleanLandNotice"}) {
            ApplicationFacade::instance().RegisterObserver(name, this,
                                                           [this](engine::Notification& told) { Note(told.name); });
        }

        MapUtils::selfCityX = MapUtils::selfCityY = 10;
        QuadtreeManager::instance().CreateRoot({});
        map.AddPool(MapObjectDisplayType::HERO, *MakeRef<HeroEntityPool>());
        map.AddPool(MapObjectDisplayType::CITY_NPC_PATH, *MakeRef<WaypointEntityPool>());
        map.UpdateViewport({}, {0, 0, 20, 20}, 1, 0);

        MapCityVOLocal::selfCityLocal = city;
        city->cityLevel = 2;
        paths.Initialize(true);
        AddBuilding(hall, "10001", {27, 27});
        AddBuilding(site, "10081", {34, 30});
        WalkableAreaManager::instance().AddObstacle(27, 27, 2);
        WalkableAreaManager::instance().UnlockBlock("27");
        heroes.Initialize();
    }
    ~HeroesTest() override { map.Stop(); }

    void AnswerScripts() {
        std::string text = "namespace Test { Value ask; }";
        for (const std::string_view name :
             {"HeroHotfix GetWorkBuilding", "HeroHotfix GetHeroWorkType", "HeroHotfix ClearLand",
              "HeroHotfix GetRandBuildingIdByGroupId", "HeroHotfix HeroBuildAccPerformanceOver",
              "BehaviourTreeHelper GetLandByGatherVo", "BehaviourTreeHelper NpcArrivedTileNodeNotify",
              "BehaviourTreeHelper GetExploreRemainTime", "BehaviourTreeHelper GetExploreCell",
              "BehaviourTreeHelper GetExplorePos", "WorkQueueUtils RecyleWorker"}) {
            text += fmt::format(
                "namespace {0} {{ Value {1}(const Value&in given) {{ List all = {{'{1}', given}}; return "
                "Test::ask.Call(all); }} }}",
                name.substr(0, name.find(' ')), name.substr(name.find(' ') + 1));
        }
        support::CompileScript(HotFixFacade::Instance().appdomain, text);
        HotFixUtilHelper::Init();
        HotFixUtilHelper::SetField("Test", "ask", engine::Callback([this](std::span<const Value> call) {
                                       const auto method = call[0].As<std::string>();
                                       if (!method.starts_with("Get")) Note(method);
                                       given[method] = call[1];
                                       if (method == "RecyleWorker") hero->Board().Unset(WORKER_GOTO_HOME);
                                       return answers[method];
                                   }));
    }

    MapLandVO& AddBuilding(int64_t id, std::string group, Vector2Int tile) {
        const auto land = MakeRef<MapLandVO>();
        land->set_x(tile.x);
        land->set_y(tile.y);
        land->set_gridSize(2);
        land->buildingId = id;
        land->groupId = std::move(group);
        land->eventTableMeta = EventtableMeta::Get(1);  // a tree: eight seconds with the axe
        land->resDisplayType = 7;
        city->buildings.Set(id, land);
        paths.AddBuildingBlock(tile.x, tile.y, 2);
        return *land;
    }

    MapCell Tile(int x, int y) const { return paths.GetCell(x, y).value(); }
    HeroEntity& Entity() const { return *hero->entity; }
    NPCComponent& Model() const {
        return dynamic_cast<NPCComponent&>(*Entity().GetComponent(MapEntityComponentType::NPC));
    }

    // Until the workers and loads have caught up. No time passes.
    void Settle() {
        ASSERT_TRUE(StepUntil([&] {
            map.Update();
            return map.IsSettled() && InstantiatedObjectManager::instance().PendingCount() == 0;
        }));
    }

    // No frame has passed since he got it.
    void AwaitEntity(const HeroElement& made) {
        ASSERT_TRUE(StepUntil([&] {
            map.Update();
            return made.entity != nullptr;
        }));
    }

    // A new hero 101, on the tile (30, 30).
    void Spawn() {
        heroes.Recycle("101");
        hero = heroes.Create("101", false, true);
        Settle();
        Entity().SetNPCPos(Tile(30, 30).position());
        Step(0);
        trace.clear();
        _shown = NpcAnimateType::Walk;
    }

    void AnswerSearches() {
        PathFinderProcessor& searches = PathFinderProcessor::instance();
        for (searches.Update(); !searches.Idle(); searches.Update()) std::this_thread::yield();
    }

    void Run(float seconds) {
        for (int left = engine::Round(seconds / frame); left > 0; --left) {
            Step(frame);
            AnswerSearches();
            if (hero && hero->entity) Watch();
            map.Update();
            GameMain::Update();
        }
    }

    void Note(std::string_view word) { trace += fmt::format("{}{}", trace.empty() ? "" : " ", word); }

    // Notes each new animation but Idle, those on the spot with their facing, and each dotted path and hiding.
    void Watch() {
        using enum NpcAnimateType;
        const NpcAnimateType now = Entity().animation();
        if (std::exchange(_shown, now) != now && now != Idle) {
            const int facing =
                engine::Round(SignedAngle(Vector2{0, 1}, (Entity().rotation() * Vector3::Forward()).XY()) + 360) % 360;
            const bool travels = now == Walk || now == NpcAnimateType::Run || now == Tuiche || now == ExploreRun;
            Note(std::string(engine::EnumName(now)) + (travels ? "" : fmt::format("@{}", facing)));
        }
        const bool dotted = WaypointContent::instance().GetPath(hero->id), hidden = !Entity().visible();
        if (!std::exchange(_dotted, dotted) && dotted) Note("dots");
        if (!std::exchange(_hidden, hidden) && hidden) Note("hidden");
    }

    bool Strolls() {
        trace.clear();
        const auto walksAbout = [&] {
            return Entity().animation() == NpcAnimateType::Walk && Entity().visible() && !_dotted;
        };
        for (int i = 0; i < 80 && !walksAbout(); ++i) Run(0.5f);  // the last way's dots may outlive it
        return walksAbout();
    }

    HeroElement::Callback Reporter(std::string name) {
        return [this, name](const HeroControlledContext& end) {
            Note(fmt::format("{}:{}:{}", name, engine::EnumName(end.type), end.success));
        };
    }

    static std::vector<std::string> Below(const SceneObject& root) {
        std::vector<std::string> names;
        for (const Transform* part : root.AllBelow<Transform>()) {
            if (part->sceneObject->name.ends_with("(Clone)")) names.push_back(part->sceneObject->name);
        }
        return names;
    }

    MapManager& map = MapManager::instance();
    PathFinderManager& paths = PathFinderManager::instance();
    HeroContent& heroes = HeroContent::instance();
    const Ref<MapCityVOLocal> city = MakeRef<MapCityVOLocal>();
    Ref<HeroElement> hero;
    std::map<std::string, Value> answers{{"GetWorkBuilding", site}, {"GetHeroWorkType", HeroWorkType::Build}}, given;
    std::string trace;
    support::LogCapture log;

private:
    NpcAnimateType _shown = NpcAnimateType::Idle;
    bool _dotted = false, _hidden = false;
};

TEST_F(HeroesTest, EachBranchIsEnteredAndEndsAsItsGuardSays) {
    using Deed = std::function<void()>;
    const auto set = [&](std::string_view key, Value value) { hero->Board().Set(key, value); };
    const auto become = [&](HeroState state) -> Deed { return [&, state] { set(HERO_STATE, state); }; };
    const Deed rest = become(HeroState::Idle), byItself = [] {};
    MapLandVO* land = city->GetBuilding(site);
    answers["GetLandByGatherVo"] = land;
    answers["GetRandBuildingIdByGroupId"] = site;
    answers["GetExploreCell"] = engine::ToValue(Tile(30, 26));
    answers["GetExplorePos"] = Tile(31, 20).position();

    const struct {
        std::string branch;
        Deed enter;
        float seconds;
        std::string seen;  // a pattern
        Deed leave;
    } cases[] = {
        {"Interrupt",
         [&] {
             become(HeroState::StationWater)(), Run(4), Entity().SetNPCPos(Tile(30, 30).position()),
                 heroes.RefreshOnBuildingMove(site);
         },
         4, "Run dots GetWater@0 Run dots GetWater@0", rest},
        {"AvoidObstacle", [&] { Entity().SetNPCPos(Tile(35, 31).position()), set(B_INTERRUPT, true); }, 0.15f, "Run",
         byItself},
        {"Born", [&] { set(B_BORN, true), Run(5), Note("complete"), hero->BornComplete(); }, 2.9f,
         "complete HuanHu@[0-9]+", byItself},
        {"UnderControll", [&] { heroes.EnforceMove("101", Tile(30, 34), Reporter("a")); }, 9, "Run dots a:Move:true",
         [&] { heroes.EnforceCancel("101"); }},
        {"UnderControll",
         [&] { heroes.EnforcePlayAnim("101", NpcAnimateType::Cure, 4, Reporter("a")), Run(3.9f), Note("soon"); }, 5,
         "Cure@[0-9]+ soon a:PlayAnim:true", [&] { heroes.EnforceCancel("101"); }},
        {"Transport", [&] { heroes.TransportOil("101"); }, 1, "Tuiche dots", byItself},
        {"Perform", [&] { hero->Perform(land); }, 6, "Run dots Build@0 HeroBuildAccPerformanceOver.*", byItself},
        {"Build", [&] { hero->SetWorkQueueState(HeroQueueStatus::Working); }, 16,
         "Tuiche dots NPC_ARRIVED_BUILDING Run Build@45 Run Build@315 Run Build@45",
         [&] { hero->SetWorkQueueState(HeroQueueStatus::Idle); }},
        {"Explore",
         [&] {
             answers["GetExploreRemainTime"] = 9.0f;
             hero->SetWorkQueueState(HeroQueueStatus::Exploring), Run(5);
             answers["GetExploreRemainTime"] = 0.0f, Run(5);
             EXPECT_EQ(Entity().GetMyTile(), Tile(31, 20));
             answers["GetExploreRemainTime"] = 9.0f;
         },
         5, "ExploreRun dots hidden ExploreIdle@[0-9]+ ExploreRun dots hidden",
         [&] { hero->SetWorkQueueState(HeroQueueStatus::Idle); }},
        {"ClearLand", [&] { hero->SetWorkQueueState(HeroQueueStatus::Gathering), Run(8), Note("soon"); }, 12,
         "Run dots NPC_ARRIVED_TARGET_TILE GetNpcArriveCleanLandNotice KanShu@0 soon NpcArrivedTileNodeNotify", rest},
        {"TrainInfantry", become(HeroState::TrainInfantry), 16, "Run Dir@45 Run Gogogo@315 Run Dir@45", rest},
        {"TrainArcher", become(HeroState::TrainArcher), 10, "Run Shoot@45 Run Gogogo@315", rest},
        {"TrainRider", become(HeroState::TrainRider), 10, "Run Check@45 Run Dir2@315", rest},
        {"Research", become(HeroState::Researching), 10, "Run( Study(_Probability)?@[0-9]+)+", rest},
        {"DefaultWork", become(HeroState::Working), 10, "Run", rest},
        {"StationFarm", become(HeroState::StationFarm), 14, "Run dots Jiaoshui@0 Carry@0 Jiaoshui@0",
         [&] { set(STATION_LAND, hall); }},
        {"StationWater", become(HeroState::StationWater), 10, "Run dots GetWater@0", rest},
        {"StationWood", become(HeroState::StationWood), 10, "Run dots Handling2@315", rest},
        {"StationIron", become(HeroState::StationIron), 12, "Run dots Shovle@315 Cough@180 Shovle@315", rest},
        {"StationOilPower", become(HeroState::StationOilPower), 9, "Run dots Pickoil@45 Wipe@45", rest},
        {"DefaultStation", [&] { hero->SetWorkQueueState(HeroQueueStatus::Stationed); }, 10,
         "Run dots Kantuzhi@315 Kantuzhi@315", rest},
        {"DefaultStation, sent on while he walks",
         [&] { become(HeroState::Station)(), Run(0.5f), set(STATION_LAND, hall); }, 5, "Run Kantuzhi@315", rest},
        {"ClickEmpty", [&] { heroes.AssignedHeroGoToTile(Tile(30, 40)); }, 2, "Run dots", byItself},
        {"ClickEmpty waits for a higher one",
         [&] {
             become(HeroState::Working)(), Run(0.5f), hero->AssignHeroGoToTile(Tile(30, 40)), Run(6);
             EXPECT_GT(Entity().GetMyTile()->x, Tile(32, 30).x) << "he is at his work";
             Note("free"), rest();
         },
         1, "Run free Run dots", byItself},
        {"WorkerGotoWorking", [&] { hero->StartWokerWork(site, -1); }, 13,
         "Tuiche dots Handling@[0-9]+ Run Build@45 Run Sawing@315", [&] { hero->Board().Unset(WORKER_GOTO_WORK); }},
        {"WorkerGotoHome", [&] { hero->StartWokerWork(site, -1), Run(0.5f), hero->EndWorkerWork(hall), rest(); }, 4,
         "Tuiche dots Run RecyleWorker.*", byItself},
        {"Ragdoll", [&] { hero->Ragdoll(), Run(5), hero->BornComplete(); }, 15, "", rest},
        {"IdleAndPatrol", byItself, 40, "Walk( Walk)*", byItself},
    };
    for (const auto& [branch, enter, seconds, seen, leave] : cases) {
        SCOPED_TRACE(branch);
        Spawn();
        set(BUILDING_ID, site);
        set(STATION_LAND, site);
        Step(0);
        enter();
        Run(seconds);
        EXPECT_THAT(trace, MatchesRegex(seen));
        leave();
        EXPECT_TRUE(Strolls()) << trace;
    }
    EXPECT_THAT(log.Lines(), ElementsAre());
}

TEST_F(HeroesTest, TheStateFollowsQueueStationAndFlags) {
    using enum HeroQueueStatus;
    const struct {
        HeroQueueStatus queue;
        std::string group;
        HeroWorkType work;
        HeroState state;
        HeroBubbleType talk;
        bool plays = true;
    } cases[] = {
        {Stationed, "10046", {}, HeroState::StationIron, HeroBubbleType::None},
        {Stationed, "10042", {}, HeroState::StationFarm, HeroBubbleType::StationFood},
        {Stationed, "10083", {}, HeroState::Station, HeroBubbleType::StationConstruct},
        {Stationed, "10002", {}, HeroState::Hide, HeroBubbleType::None},
        {Stationed, "10042", {}, HeroState::Idle, HeroBubbleType::Idle, false},
        {Working, "", HeroWorkType::Cure, HeroState::Working, HeroBubbleType::WorkingHospital},
        {Working, "", HeroWorkType::Tech, HeroState::Hide, HeroBubbleType::None},
        {Battling, "", {}, HeroState::Idle, HeroBubbleType::Idle},
    };
    for (const auto& [queue, group, work, state, talk, plays] : cases) {
        Spawn();
        city->GetBuilding(site)->groupId = group;
        answers["GetHeroWorkType"] = work;
        hero->isPlayStationedAndWorking = plays;
        hero->SetWorkQueueState(STATION_LAND, int{site});  // as small numbers come from JSON
        hero->SetWorkQueueState(queue);
        Run(0.2f);
        EXPECT_EQ(HERO_STATE.Of(hero->Board()), state) << group;
        EXPECT_EQ(hero->GetBubbleType(), talk) << group;
        EXPECT_EQ(Model().instance()->ActiveInHierarchy(), state != HeroState::Hide) << group;
    }

    heroes.ShowAllHeroes(false);
    city->GetBuilding(site)->groupId = "10047";
    hero->StartWokerWork(site, site);
    Run(0.2f);
    EXPECT_EQ(HERO_STATE.Of(hero->Board()), HeroState::StationOilPower);
    EXPECT_FALSE(Model().instance()->ActiveInHierarchy());

    hero->SetWorkQueueState(WORK_QUEUE_STATE, "busy");
    Run(0.2f);
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("\"workQueueState\" of hero 101: the value is text")));
}

TEST_F(HeroesTest, ASecondCommandFailsTheFirstAndACallbackMayGiveTheNext) {
    const auto worldOf = [](Vector3 local) { return HeroHelper::OwnCityPivot() + HeroHelper::CityTurn() * local; };
    const Vector3 first = Tile(30, 30).position() + Vector3{0.004f, 0.004f, 0},
                  second = Tile(30, 34).position() + Vector3{0.003f, 0, 0};
    Spawn();
    heroes.EnforceMove("101", worldOf(first), Reporter("first"));
    Run(0.1f);  // he is on his last stretch, the straight one
    heroes.EnforceMove("101", worldOf(second), [&](const HeroControlledContext& end) {
        Reporter("second")(end);
        heroes.EnforcePlayAnim("101", NpcAnimateType::Idle, 1, Reporter("third"));
    });
    Run(5);
    EXPECT_THAT(trace, MatchesRegex("Run first:Move:false Run dots second:Move:true third:PlayAnim:true"));
    EXPECT_LT(Distance(Entity().npcLocalPosition, second), 1e-4f);

    // Chosen anew without a point to go to, he stays on that tile.
    HERO_CONTROLLED_TYPE.Set(hero->Board(), HeroControlledType::Move);
    B_INTERRUPT.Set(hero->Board(), true);
    Run(3);
    EXPECT_EQ(Entity().GetMyTile(), Tile(30, 34));
}

TEST_F(HeroesTest, OneWhoIsRemovedWhileThingsAreOnTheirWayLeavesNothingBehind) {
    InstantiatedObjectManager& instances = InstantiatedObjectManager::instance();
    const auto expectNothingLeft = [&](int bubblesKept) {
        Settle();
        Run(1);
        Settle();
        EXPECT_EQ(map.GetCollction(ByteOf(MapObjectDisplayType::HERO)).Count(), 0);
        EXPECT_EQ(map.GetCollction(ByteOf(MapObjectDisplayType::CITY_NPC_PATH)).Count(), 0);
        EXPECT_EQ(instances.HandedOutCount(), bubblesKept);
        EXPECT_THAT(Below(*HUDRoot::mainCityUIScaleRoot), ElementsAre());
        EXPECT_EQ(WaypointContent::instance().GetPath("101"), nullptr);
        EXPECT_THAT(trace, testing::Not(HasSubstr("ClearLand")));
    };

    // Model, bubble and both searches are still asked for.
    hero = heroes.Create("101", false, true);
    hero->AssignHeroGoToTile(Tile(20, 20));
    AwaitEntity(*hero);
    hero->ShowBubble("Hello", -1, BubblePriority::Low);
    engine::behaviour::TreeClock::Shared().Update(0);
    heroes.SendHeroClearLand("101", city->GetBuilding(site));
    ASSERT_EQ(instances.PendingCount(), 2);
    const Weak<Blackboard> board = hero->blackboard;
    heroes.Recycle("101");
    expectNothingLeft(1);

    // All has arrived, and his element is another hero before the map has seen him go.
    Spawn();
    EXPECT_FALSE(board);
    hero->AssignHeroGoToTile(Tile(20, 20));
    hero->ShowBubble("Hello", -1, BubblePriority::Low);
    Run(0.5f);
    Settle();
    EXPECT_GT(instances.HandedOutCount(), 10);
    heroes.Recycle("101");
    ASSERT_EQ(heroes.Create("102", false, true), hero);
    Settle();
    EXPECT_EQ(Model().instance()->name, "tobin(Clone)");
    heroes.Clear();
    expectNothingLeft(1);
    EXPECT_THAT(log.Lines(), ElementsAre());
}

TEST_F(HeroesTest, AWalkTakesOnlyTheAnswerToItsLastRequestAndItsDotsShrink) {
    Spawn();
    hero->EnforeceHero();
    Run(0.2f);
    Entity().SetNPCPos(Tile(30, 30).position());
    const auto walk =
        MakeRef<engine::behaviour::Root>(hero->blackboard, MakeRef<NavRunAction>(true, NpcAnimateType::Run));
    V_TARGET_CELL.Set(hero->Board(), Tile(10, 30));
    walk->Start();

    // The earlier run's answer is past withdrawing: it is delivered in the pass in which the walk starts again.
    walk->Stop();
    PathFinderProcessor::instance().Request(*PathAsyncRequest::Make({}, {}, [&](const std::optional<CellPath>&) {
        walk->Stop();
        V_TARGET_CELL.Set(hero->Board(), Tile(30, 32));
        walk->Start();
    }));
    V_TARGET_CELL.Set(hero->Board(), Tile(10, 30));
    walk->Start();
    AnswerSearches();
    const Ref<NPCPath> dots = WaypointContent::instance().GetPath("101");
    ASSERT_EQ(dots->points().size(), 3);  // none from under his feet to the first cell
    EXPECT_EQ(dots->points().front()->endNode, Tile(30, 32));

    Settle();
    const auto lengths = [&] {
        std::vector<int> percent;
        for (auto* line :
             engine::World::Find("Map Entity Root:CITY_NPC_PATH(32)")->AllBelow<engine::SpriteRenderer>()) {
            percent.push_back(engine::Round(line->Size().y / 4.5f * 100));
        }
        std::ranges::sort(percent);
        return percent;
    };
    EXPECT_THAT(lengths(), ElementsAre(50, 50, 50));
    Run(0.2f);
    EXPECT_THAT(lengths(), ElementsAre(testing::Lt(40), 50, 50));
    Run(0.1f);
    EXPECT_EQ(dots->points().size(), 2);
    Run(1);
    EXPECT_EQ(Entity().npcLocalPosition, Tile(30, 32).position());
    EXPECT_EQ(WaypointContent::instance().GetPath("101"), nullptr);
    walk->Stop();

    L_PATH.Set(hero->Board(), {Tile(31, 33), Tile(30, 33)});
    const auto scripted = MakeRef<engine::behaviour::Root>(hero->blackboard, MakeRef<WalkAction>(false));
    scripted->Start();
    Run(2);
    EXPECT_EQ(Entity().npcLocalPosition, Tile(31, 33).position());
}

TEST_F(HeroesTest, AModelCarriesItsToolsAndGoesBackWithoutThem) {
    Spawn();
    const Weak<SceneObject> model = Model().instance();
    const Transform& rig = *model->Get<CityNpcSkin>()->animator->transform;
    const struct {
        NpcAnimateType animation;
        std::vector<std::string> shown;
        float rigAt;
    } cases[] = {
        {NpcAnimateType::Attack, {"char_gongren_attack(Clone)", "msc_kandao_mod(Clone)"}, 0},
        {NpcAnimateType::AttackIdle, {"msc_kandao_mod(Clone)"}, 0},
        {NpcAnimateType::Tuiche, {"msc_tuiche_mod(Clone)"}, -2},
        {NpcAnimateType::Idle, {}, -2},
        {static_cast<NpcAnimateType>(700), {}, 0},
        {NpcAnimateType::Tuiche_walk, {"msc_tuiche_mod(Clone)"}, -2},
    };
    for (const auto& [animation, shown, rigAt] : cases) {
        Entity().PlayAnimation(animation);
        GameMain::Update();
        EXPECT_EQ(Below(*model->transform->Children()[0]->sceneObject), shown);
        EXPECT_EQ(rig.LocalPosition().z, rigAt);
    }
    Model().CheckNpcActionEffects(NpcActionEffectType::Leaf_Effect);

    Spawn();
    ASSERT_EQ(Model().instance(), model.Get());
    EXPECT_THAT(Below(*model), ElementsAre("mara(Clone)"));
    EXPECT_EQ(rig.LocalPosition().z, 0);
}

TEST_F(HeroesTest, HeIsPlacedByTheFirstRuleThatFindsACell) {
    const auto placeOf = [&](const Ref<HeroElement>& made) {
        AwaitEntity(*made);
        return made->entity->GetMyTile();
    };
    EXPECT_EQ(placeOf(heroes.Create("a", std::string("12,30"), true)), Tile(12, 30));
    EXPECT_TRUE(B_BORN.Of(heroes.GetHeroById("a")->Board()));

    const Ref worker = heroes.CreateWorkerHero("w", false, hall, true);
    STATION_LAND.Set(worker->Board(), site);
    EXPECT_EQ(placeOf(worker), HeroHelper::GetCellByBuildingId(site));
    EXPECT_EQ(heroes.GetHeroById("w"), nullptr);

    // The statistics know no hall here, so what is left is the centre. Nor is there a way out of so large a block.
    paths.AddBuildingBlock(33, 33, 2);
    EXPECT_EQ(placeOf(heroes.Create("b", std::string("12"), true)), paths.GetNomalCell(65, 67));
    EXPECT_EQ(placeOf(heroes.Create("c", true, true)), paths.GetNomalCell(65, 67));
    EXPECT_THAT(log.Lines(), ElementsAre(testing::StartsWith("5,"), "HeroEntity.InitPosition:newPos is null"));

    Spawn();
    paths.AddBuildingBlock(20, 20, 20);
    hero->EnforeceHero();
    B_INTERRUPT.Set(hero->Board(), true);
    Run(2);
    EXPECT_EQ(Entity().GetMyTile(), Tile(30, 30));
}

TEST_F(HeroesTest, TheRegistryFindsTheNearestIdleHeroAndReusesElements) {
    Spawn();
    const Ref other = heroes.Create("102", false, true);
    EXPECT_EQ(heroes.Create("101", true, false), hero);
    EXPECT_EQ(heroes.GetLeisureHeroId(Tile(40, 40)), "101");  // the other has no entity yet
    Settle();
    other->entity->SetNPCPos(Tile(38, 38).position());
    EXPECT_EQ(heroes.GetLeisureHeroId(Tile(40, 40)), "102");
    EXPECT_EQ(heroes.GetLeisureHeroId({}), "101");
    heroes.AssignedHeroGoToTile(Tile(34, 30));
    EXPECT_FALSE(hero->Board().IsSet(B_CLICK_CELL) || other->Board().IsSet(B_CLICK_CELL));
    other->Ragdoll();
    EXPECT_EQ(heroes.GetLeisureHeroId(Tile(40, 40)), "101");
    EXPECT_EQ(heroes.GetRandomIdleHero(), hero.Get());

    heroes.SendHeroClearLand("101", city->GetBuilding(site));
    AnswerSearches();
    EXPECT_THAT(given["ClearLand"].If<engine::List>()->items,
                ElementsAre(Value("101"), Value(city->GetBuilding(site)), testing::_));
    EXPECT_FLOAT_EQ(given["ClearLand"].If<engine::List>()->items[2].As<float>(), 8 * 0.68f / 3 * 500);
    EXPECT_FLOAT_EQ(HeroHelper::GetAngelByPoints({{0, 0}, {1, 0}, {1, 1}, {2, 1}}), 2);

    heroes.Recycle("101");
    heroes.RecyleWokerHero(hero.Get());
    EXPECT_EQ(heroes.Create("103", false, true), hero);
    EXPECT_NE(heroes.CreateFakeHero("101_Fake", true), hero);
    EXPECT_THAT(heroes.GetAllHeroes(), ElementsAre(other, hero));
    EXPECT_THAT(heroes.heroList, ElementsAre(other, hero));
}

TEST_F(HeroesTest, HeSpeaksByTheRuleOfWhatHeDoes) {
    support::LoadTables(R"([BubbleCondition]
        id=1 delayMin=2 delayMax=2 duration=1 probability=10000
        id=2 displayType=1 delayMin=3 delayMax=3 duration=1 probability=10000 loop=1)");
    const auto shown = [&] { return BUBBLE_VO.Of(hero->Board()).If<BubbleVo>(); };
    Spawn();
    Run(2.5f);
    ASSERT_TRUE(shown());
    EXPECT_THAT(shown()->text, testing::AnyOf("A quiet day.", "Anything to do?"));
    Run(2);
    EXPECT_FALSE(shown());  // it has run out, and the rule fires once

    answers["GetLandByGatherVo"] = city->GetBuilding(site);
    V_TARGET_LAND.Set(hero->Board(), city->GetBuilding(site));
    Entity().SetNPCPos(Tile(30, 30).position());
    hero->SetWorkQueueState(HeroQueueStatus::Gathering);
    Run(6.5f);
    hero->ShowBubble("less urgent", 1, BubblePriority::Low);
    ASSERT_TRUE(shown());
    EXPECT_EQ(shown()->heroBubbleType, HeroBubbleType::ClearWood);
}

TEST_F(HeroesTest, StrollsGoToFreeTilesOfUnlockedAreas) {
    WalkableAreaManager& areas = WalkableAreaManager::instance();
    areas.AddObstacle(26, 26, 8);
    EXPECT_EQ(areas.GetRandomWalkablePosIndex(), (Vector2Int{33, 33}));  // nothing is left, and no hall is known

    areas.UnlockBlock("28");
    areas.UnlockBlock("nowhere");
    areas.AddObstacle(-5, -5, std::numeric_limits<int>::max());
    areas.RemoveObstacle(40, 27, 1);
    areas.RemoveObstacle(30, 40, 1);  // in a locked one
    areas.Clear();
    for (int i = 0; i < 10; ++i) EXPECT_EQ(areas.GetRandomWalkablePosIndex(), (Vector2Int{40, 27}));
    areas.AddObstacle(0, 0, 1);
    EXPECT_EQ(areas.GetRandomWalkablePosIndex(), (Vector2Int{33, 33}));
}

}  // namespace
}  // namespace game
