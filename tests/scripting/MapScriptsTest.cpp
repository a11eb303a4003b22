#include "ScriptingTest.h"
#include "engine/scene/World.h"
#include "map/entities/bars/BaseMapEntityUIComponent.h"
#include "map/framework/core/BaseComponentConfig.h"
#include "map/framework/core/IMapEntityComponent.h"
#include "map/framework/core/MapManager.h"
#include "map/framework/pools/IBatchRenderContext.h"
#include "map/framework/quadtree/QuadtreeManager.h"
#include "map/nodes/ICoordinateVO.h"

#include <regex>

namespace game {
namespace {

class MapScriptsThreads : public ScriptingTest {
protected:
    ~MapScriptsThreads() override { MapManager::instance().Stop(); }

    // "M::" and "F::" stand for the namespaces of the map and of the state machine.
    void Run(const std::string& text) {
        const std::string spelled = std::regex_replace(text, std::regex(R"(\bM::)"), "ZIV::Framework::Map::");
        Compile("string done;" + std::regex_replace(spelled, std::regex(R"(\bF::)"), "ZIV::Framework::FSM::"));
        ASSERT_EQ(FailureOf("Main"), "");
    }
    void Settle() {
        ASSERT_TRUE(StepUntil([] {
            MapManager::instance().Update();
            return MapManager::instance().IsSettled();
        }));
        Step();
    }
    std::string Done() {
        const auto done = domain.FindClass("")->FindField("done");
        const std::string text = done.Get().ToText();
        done.Set("");
        return text;
    }

    const std::string marker = R"(
        class Marker : Base::M::MapElement {
            M::MapDisplayData record;
            Marker(int id, MapObjectDisplayType type) {
                record.centerIndex = id;
                record.type = type;
                record.set_context(this);
                set_width(1);
                set_height(1);
                set_maximumLevel(8);
            }
            void GetDisplayData(M::VisibleQueue@ queue) override { queue.Add(record); }
        })";
};

TEST_F(MapScriptsThreads, AScriptPutsItsOwnElementsOnTheMapAndGetsAnEntityForEachInView) {
    Run(marker + R"(
        class Flag : Base::M::IMapEntityComponent {
            Value shown;
            bool ready = false;
            int type() const override { return 7; }
            Value data() const override { return shown; }
            void set_data(const Value&in value) override { shown = value; }
            bool canShow() const override { return true; }
            bool refreshOnEntityAppear() const override { return true; }
            bool initialized() const override { return ready; }
            void set_initialized(bool value) override { ready = value; }
            void OnReinitialize(M::LodEntity@ level) override {
                M::MapDisplayData@ record = shown;
                Marker@ owner = record.context();
                done += "flag at " + owner.position().x + ", ";
            }
            void OnAppear() override { done += "appears, "; }
            void OnRecycle(M::LodEntity@ level) override { done += "flag gone, "; }
        }
        class Grow : Base::M::LodEntity::ITransformer {
            void OnUpdate(Transform@ transform, float distance, int lod) override {
                transform.SetLocalScale(Vector3(distance, distance, 1));
            }
        }
        class Pin : Base::M::MapLodEntity {
            Pin() {
                M::LodEntity level(0, 6, Grow());
                level.AddComponent(Flag());
                AddLod(level);
            }
            void OnReinitialize(M::MapDisplayData@ record) override {
                Base::M::MapLodEntity::OnReinitialize(record);
                set_name("Pin");
                RequestUpdate();
            }
            void OnUpdate() override { done += "update, "; UnrequestUpdate(); }
            void UpdateOnLodChange(int oldLod, int newLod) override { done += "level " + newLod + ", "; }
        }
        class PinPool : Base::M::MapEntityPool {
            int defaultCacheCount() const override { return 3; }
            M::MapEntity@ Create() override { return Pin(); }
        }
        class Markers : Base::M::IMapContent {
            Marker@ only;
            void UpdateViewport(RectInt viewport, float distance, int lod) override {
                if (only !is null) return;
                @only = Marker(1, MapObjectDisplayType::FAVORITE);
                float x, y;
                MapUtils::GlobalGridToPosition(viewport.x + 2, viewport.y, x, y);
                only.SetPosition(x, y);
            }
            void Clear() override { only.Recycle(); done += "cleared, "; }
        }
        void Main() {
            MapUtils::userMapCityX = 600;
            M::QuadtreeManager::instance().CreateRoot(Vector2(-600, 0));
            M::MapManager@ map = M::MapManager::instance();
            map.AddPool(MapObjectDisplayType::FAVORITE, PinPool());
            map.CacheEntity();
            M::MapContents::instance().AddContents(Markers());
            map.UpdateViewport(RectInt(600, 0, 10, 10), Rect(0, 0, 10, 10), 4, 5);
        })");
    Settle();
    EXPECT_EQ(Done(), "flag at 2.5, appears, update, ");
    EXPECT_EQ(engine::World::Find("Pin")->transform->Child(0)->LocalScale(), (Vector3{4, 4, 1}));
    MapManager& map = MapManager::instance();
    EXPECT_EQ(map.GetEntity(12, 1 << 8 | 12)->GetComponent(7)->type(), 7);

    const Weak<Transform> pin = engine::World::Find("Pin")->transform;
    map.UpdateLod(5, 6);
    map.Clear();
    EXPECT_EQ(Done(), "level 6, cleared, flag gone, ");
    EXPECT_EQ(pin->Parent()->sceneObject->name, "ILRecycledEntity Root:PinPool");
    EXPECT_EQ(pin->Parent()->ChildCount(), 3);
}

TEST_F(MapScriptsThreads, ABarWithoutAFactoryIsRefreshedWithItsDataAndACoordinateHasItsDefaults) {
    Run(R"(
        class Place : Base::ICoordinateVO { int x() const override { return 4; } }
        class Bar : Base::BaseMapEntityUIComponent {
            Bar() { set_type(9); }
            bool canShow() const override { return true; }
            void OnCreateComponentContex(const Value&in data) override { done += "new " + data.ToText() + ", "; }
            void RefreshView(const Value&in data) override { done += "shows " + data.ToText() + ", "; }
            void BeforeViewDispose() override { done += "gone"; }
        }
        void Main() {})");
    const auto place = Make<ICoordinateVO>("Place");
    EXPECT_EQ((std::array{place->x(), place->y(), place->type(), place->menuType()}), (std::array{4, 0, -1, -1}));

    const auto bar = Make<BaseMapEntityUIComponent>("Bar");
    const Ref<LodEntity> level = LodEntity::Make(0, 4);
    level->AddComponent(*bar);
    bar->viewObject = engine::World::Create();
    for (const char* data : {"a", "a", "b"}) level->RefreshComponent(9, 1, 1, data);
    level->Recycle();
    EXPECT_EQ(Done(), "new a, shows a, shows a, new b, shows b, gone");
}

TEST_F(MapScriptsThreads, ThroughRandomChangesExactlyTheVisibleElementsKeepTheirEntities) {
    // The entities are persistent, so only a GetDisplayData on the worker can take one away.
    Run(marker + R"(
        class Mover : Marker {
            int placings = 0;
            Mover(int id) { super(id, MapObjectDisplayType::HERO); SetPosition(1, 1); }
            void OnAsynUpdate() override { ++placings; }
        }
        class Figure : Base::M::MapEntity { Figure() { isOutsideRecyclable = false; } }
        class FigurePool : Base::M::MapEntityPool { M::MapEntity@ Create() override { return Figure(); } }
        array<Mover@> movers;
        int made = 0;
        void Main() {
            Random::Seed(5);
            M::QuadtreeManager::instance().CreateRoot(Vector2(0, 0));
            M::MapManager::instance().AddPool(MapObjectDisplayType::HERO, FigurePool());
            M::MapManager::instance().UpdateViewport(RectInt(), Rect(0, 0, 1200, 1200), 1, 5);
            while (made < 60) movers.insertLast(Mover(made++));
        }
        void Stir() {
            for (int change = 0; change < 10; ++change) {
                const int i = Random::Int(0, 60), kind = Random::Int(0, 4);
                if (kind == 0) movers[i].SetPosition(Random::Float(0, 1200), Random::Float(0, 1200));
                if (kind == 1) movers[i].Reinitialise();
                if (kind >= 2) movers[i].Recycle();
                if (kind == 3) @movers[i] = Mover(made++);
            }
            M::MapManager::instance().OnRefresh();
            M::MapManager::instance().Update();
        }
        void Compare() {
            M::MapEntityCollection@ figures = M::MapManager::instance().GetCollction(MapObjectDisplayType::HERO);
            int visible = 0;
            for (int i = 0; i < 60; ++i) {
                Check(movers[i].placings > 0);
                Check(figures.Exists(movers[i].record.signature()) == movers[i].visible());
                if (movers[i].visible()) ++visible;
            }
            Check(figures.Count() == visible);
        })");
    for (int round = 0; round < 20; ++round) {
        for (int frame = 0; frame < 20; ++frame) {
            Call("Stir");
            Step();
        }
        Settle();
        ASSERT_EQ(FailureOf("Compare"), "") << "round " << round;
    }
}

TEST_F(MapScriptsThreads, ARequestIsProcessedOnTheWorkerAndNotifiedOnTheMainThread) {
    std::vector<std::string> lines;
    const Subscription onWorker = engine::Log::onOtherThreads.Add([&](auto& line) { lines.push_back(line.condition); });
    Run(R"(
        class Square : Base::M::MapAsynRequest {
            int number;
            Square(int number) { this.number = number; }
            void Process() override { number *= number; Log::Warning("squared"); }
            void Notify() override { done += number + " "; }
        }
        class Empty : Base::M::MapAsynRequest {}
        void Main() {
            M::MapScheduler::instance().Request(Empty());
            for (int i = 2; i < 5; ++i) M::MapScheduler::instance().Request(Square(i));
        })");
    Settle();
    EXPECT_EQ(Done(), "4 9 16 ");
    EXPECT_EQ(lines.size(), 3u);
}

TEST_F(MapScriptsThreads, TheSmallerBasesAndServicesServeScripts) {
    Run(R"(
        class Idle : Base::F::State {
            void OnExit(F::StateMachine@ machine) override { done += "leaves, "; }
        }
        class Walk : Base::F::State {
            int id() const override { return 2; }
            void OnEnter(F::StateMachine@ machine, int previous) override { done += "walks from " + previous + ", "; }
            void Execute(F::StateMachine@ machine) override { done += machine.GetParam("speed").GetValue().ToText(); }
        }
        class Drawn : Base::IBatchRenderContext { bool active() const override { return true; } }
        class Lines : Drawn { void OnNormalRender() override { done += "drawn"; } }
        class Upgrade : Base::M::BaseComponentConfig {
            void Reset(M::MapElement@ host) override { defaultCondition = true; }
            bool IsCompleted() override { return defaultCondition; }
        }
        class Hovering : Base::M::MapEntity {
            void set_position(Vector3 place) override { Base::M::MapEntity::set_position(place + Vector3(0, 0, 1)); }
        }
        void OnField(const string&in name) { done += ", " + name; }
        bool IsFar(List@ arguments) { return arguments.Count() == 1; }
        void Main() {
            F::StateMachine machine;
            machine.AddState(Idle(), true);
            machine.AddState(Walk());
            machine.AddParam(F::ParamValue("speed", F::ParamType::Int));
            machine.AddParam(F::ParamFunc("far", IsFar));
            machine.SetTransition(0, 2, List = {F::Condition("speed", 1, F::ConditionType::Greater),
                                                F::Condition("far", 9, F::ConditionType::Func)});
            machine.Start();
            machine.SetParamValue("speed", 2.7);
            machine.Update();

            M::MapFieldUpdateVO wall;
            wall.onFieldChanged.Add(OnField);
            int level = 1;
            Check(wall.SetIntAndAddChange(2, level, "level") && level == 2);
            wall.SetIntProperty("k", 7);
            Check(wall.GetIntProperty("k") == 7);

            Hovering drone;
            drone.Recycle();
            Check(drone.position().z == 1);

            List cells;
            MapUtils::QueryGridsIndexAroundTarget(0, 600, 600, 2, cells);
            Check(cells.Count() == 8 && MapUtils::GetStateIndex(Vector2(1, 0)) == 2);
            Check(MapUtils::BlockGridPosToGlobalGridPos(4, 1, 0).x == 1201);
        })");
    Step();
    EXPECT_EQ(Done(), "leaves, walks from 0, 3, level");

    const auto lines = Make<IBatchRenderContext>("Lines");
    EXPECT_TRUE(lines->active() && !lines->supportGPUInstance());
    lines->OnNormalRender();
    EXPECT_EQ(Done(), "drawn");
    const auto upgrade = Make<BaseComponentConfig>("Upgrade");
    upgrade->Reset(nullptr);
    EXPECT_TRUE(upgrade->IsCompleted());
}

TEST_F(MapScriptsThreads, AScriptsEntityViewNamesItsRootAndHearsOfItsEnd) {
    Run(R"(
        class Bar : Base::EntityComponentView {
            Transform@ root = World::Create("root").transform;
            Transform@ GetViewRoot() override { return root; }
            void OnDisappear() override { Base::EntityComponentView::OnDisappear(); done += "hidden, "; }
            void RemoveGuide() override { done += "no guide, "; }
            void BeforeViewDispose() override { done += "disposed"; }
        }
        void Main() {
            Bar bar;
            SceneObject@ object = World::Create("bar");
            bar.BindSkin(object, null);
            bar.OnDisappear();
            bar.Dispose();
            Check(object.transform.Parent() is bar.root && !object.ActiveSelf());
            Check(done == "no guide, hidden, no guide, disposed");
        })");
}

}  // namespace
}  // namespace game
