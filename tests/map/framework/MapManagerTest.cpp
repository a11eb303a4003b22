#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "map/MapFixture.h"
#include "map/framework/core/LodEntity.h"
#include "map/framework/core/MapContents.h"
#include "map/framework/core/MapRoot.h"
#include "map/framework/core/MapScheduler.h"
#include "map/framework/pools/InstanceLease.h"

#include <random>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Lines = std::vector<std::string>;

constexpr int treeType = ByteOf(MapObjectDisplayType::TREE);

struct PoolOf : MapEntityPool {
    Ref<MapEntity> Create() override { return made.emplace_back(make()); }

    std::function<Ref<MapEntity>()> make = [] { return MakeRef<MapEntity>(); };
    std::vector<Ref<MapEntity>> made;
};

struct TellingEntity : MapEntity {
    explicit TellingEntity(Lines& told) : told(told) {}

    void OnUpdateCameraDistance(float distance, int lod) override { Tell(fmt::format("at {} {}", distance, lod)); }
    void OnUpdateLod(int lastLod, int lod) override { Tell(fmt::format("from {} to {}", lastLod, lod)); }
    void OnUpdate() override { Tell("update"); }
    void OnRecycle() override { Tell("recycled"); }
    void Tell(std::string what) {
        told.push_back(fmt::format("{} {}", identity, what));
        if (then) then();
    }

    Lines& told;
    std::function<void()> then;
};

struct TellingComponent : MapEntityComponent {
    TellingComponent(uint8_t id, Lines& told) : id(id), told(told) {}

    uint8_t type() const override { return id; }
    bool canShow() const override { return data() != Value("hide"); }
    bool refreshOnEntityAppear() const override { return id != 3; }
    void OnReinitialize(LodEntity&) override { Tell("init"); }
    void OnUpdateCameraDistance(LodEntity&, float, int) override { Tell("distance"); }
    void OnAppear() override { Tell("appear"); }
    void OnDisappear() override { Tell("disappear"); }
    void OnRecycle(LodEntity&) override {
        Tell("recycle");
        throw std::runtime_error("stuck");  // it is initialised again all the same
    }
    void Tell(std::string_view what) { told.push_back(fmt::format("{} {}", id, what)); }

    uint8_t id;
    Lines& told;
};

class MapManagerTest : public MapFixture {
protected:
    MapManagerTest() { map.AddPool(MapObjectDisplayType::TREE, *pool); }

    // In a row along x, one a cell; the identity is the cell.
    void Plant(int count) {
        for (int id = 0; id < count; ++id) elements.push_back(MakeRef<TestElement>(id, Vector2{float(id) + 0.5f, 5}));
        Settle();
    }
    void Look(float from, float to, float distance = 10, int lod = 5) {
        map.UpdateViewport({}, {from + 0.25f, 0, to - from - 0.5f, 10}, distance, lod);
    }
    void MakeTelling(bool persistent) {
        pool->make = [this, persistent] {
            const auto entity = MakeRef<TellingEntity>(told);
            entity->isOutsideRecyclable = !persistent;
            return entity;
        };
    }
    int Shown() { return map.GetCollction(treeType).Count(); }
    Lines Told() { return std::exchange(told, {}); }

    Lines told;
    const Ref<PoolOf> pool = MakeRef<PoolOf>();
    std::vector<Ref<TestElement>> elements;
};

TEST_F(MapManagerTest, EntitiesComeWithinTheFramesBudgetAndAreReused) {
    static SceneObject* city = engine::World::Create("City");
    MapRoot::cityRoot = [] { return city; };
    Plant(100);
    Look(0, 50);
    for (const int expected : {20, 40, 50}) {
        Frame();
        EXPECT_EQ(Shown(), expected);
    }
    EXPECT_EQ(city->transform->Find("Map Entity Root:TREE(1)")->ChildCount(), 50);

    Look(45, 55);
    Frame();
    EXPECT_EQ(Shown(), 10);
    EXPECT_EQ(pool->made.size(), 50u);
    EXPECT_EQ(std::ranges::count_if(pool->made, [](auto& entity) { return entity->sceneObject->ActiveInHierarchy(); }),
              10);
    EXPECT_THROW(map.AddPool(MapObjectDisplayType::TREE, *pool), std::invalid_argument);
}

TEST_F(MapManagerTest, SlowEntitiesComeByTheClock) {
    pool->make = [] {
        engine::Clock::Advance(0.002);
        return MakeRef<MapEntity>();
    };
    Plant(10);
    Look(0, 10);
    Frame();
    EXPECT_EQ(Shown(), 3);
    EXPECT_TRUE(map.GetEntity(treeType, 9));  // the last found comes first
}

TEST_F(MapManagerTest, ClearingEmptiesTheMapWhateverItsEndsAskFor) {
    struct Context : Object {
        ~Context() override { end(); }
        std::function<void()> end;
    };
    MakeTelling(false);
    Plant(50);
    Look(0, 50);
    Frame();
    const auto fill = [&] {
        map.ForceVisibile(*elements[49]->record);
        map.Reinitialised(*elements[0]->record, 10, 5);
    };
    for (const Ref<MapEntity>& entity : pool->made) dynamic_cast<TellingEntity&>(*entity).then = fill;
    {
        const auto context = MakeRef<Context>();
        context->end = fill;
        const auto record = MakeRef<MapDisplayData>();
        record->set_signature(50);
        record->set_context(context);
        map.ForceVisibile(*record);
    }
    map.Clear();
    Frame();
    EXPECT_EQ(Shown(), 0);
    EXPECT_EQ(pool->ParkedCount(), 20);
}

TEST_F(MapManagerTest, AForcedRecordGetsItsEntityAfterTheOthersWereHandedOut) {
    Plant(4);
    Look(0, 2);
    Settle();
    map.ForceVisibile(*elements[3]->record);
    Frame();
    EXPECT_TRUE(map.GetEntity(treeType, 3));
}

TEST_F(MapManagerTest, APersistentEntityFollowsOneLevelOutOfViewAndGoesWithItsElement) {
    MakeTelling(true);
    Plant(1);
    Look(0, 1);
    Frame();
    map.UpdateCameraDistance(11, 5);
    map.UpdateCameraDistance(11, 5);
    EXPECT_THAT(Told(), ElementsAre("0 at 10 5", "0 at 11 5"));

    Look(5, 6, 11);
    Frame();
    map.UpdateCameraDistance(12, 4);
    map.UpdateLod(5, 4);
    map.UpdateLod(5, 6);
    map.UpdateLod(6, 7);
    EXPECT_THAT(Told(), ElementsAre("0 from 5 to 6"));

    Look(0, 1, 12, 7);
    Frame();
    EXPECT_THAT(Told(), ElementsAre("0 at 12 7"));

    Look(5, 6, 12, 7);
    Frame();
    map.UpdateCameraDistance(13, 7);
    Look(0, 1, 13, 7);
    Frame();
    EXPECT_THAT(Told(), ElementsAre("0 at 13 7"));

    const Weak<TestElement> element = elements[0];
    std::exchange(elements[0], nullptr)->Recycle();
    Settle();
    EXPECT_THAT(Told(), ElementsAre("0 recycled"));
    EXPECT_FALSE(element);  // though its record names it
}

TEST_F(MapManagerTest, AnEntityIsUpdatedOnceAFrameUntilItLeaves) {
    const auto first = MakeRef<TellingEntity>(told), second = MakeRef<TellingEntity>(told);
    second->identity = 1;
    first->RequestUpdate();
    first->UnrequestUpdate();
    first->RequestUpdate();
    first->then = [&] {
        first->UnrequestUpdate();
        second->RequestUpdate();
    };
    Frame();
    EXPECT_THAT(Told(), ElementsAre("0 update"));
    Frame();
    second->Recycle();
    Frame();
    EXPECT_THAT(Told(), ElementsAre("1 update", "1 recycled"));
}

TEST_F(MapManagerTest, WhatThrowsKeepsNothingElseOffTheMap) {
    struct Faulty : TestElement {
        using TestElement::TestElement;
        void OnAsynUpdate() override { throw std::runtime_error("update"); }
        void GetDisplayData(VisibleQueue&) override { MapManager::instance().Clear(); }
    };
    struct Work : MapAsynRequest {
        void Process() override { throw std::runtime_error("work"); }
        void Notify() override { throw std::runtime_error("answer"); }
    };
    struct Provider : IMapContent {
        void UpdateViewport(engine::RectInt, float, int) override { throw std::runtime_error("provider"); }
        void Clear() override {}
    };
    MapContents::instance().AddContents(*MakeRef<Provider>());
    elements.push_back(MakeRef<Faulty>(9, Vector2{0.5f, 5}));
    for (int count = 0; count < 2; ++count) MapScheduler::instance().Request(*MakeRef<Work>());
    Plant(3);
    Look(0, 3);
    Settle();
    EXPECT_EQ(Shown(), 3);
    const auto removals = tree.OnNodeRemovedEvent.Add([](QuadtreeNode&) { throw std::runtime_error("removal"); });
    elements[1]->Recycle();
    elements[2]->SetPosition(9, 5);
    Settle();
    EXPECT_EQ(Shown(), 1);
    EXPECT_THAT(log.Lines(),
                testing::UnorderedElementsAre("update", testing::HasSubstr("not from within GetDisplayData"), "work",
                                              "answer", "provider", "removal"));
}

TEST_F(MapManagerTest, AnEntityThatFailsToBindGoesBackAndIsParkedOnce) {
    MakeTelling(false);
    pool->Recycle(*pool->Get());
    auto& entity = dynamic_cast<TellingEntity&>(*pool->made[0]);
    entity.then = [&] {
        if (told.back() != "0 recycled") throw std::runtime_error("no model");
    };
    Plant(1);
    Look(0, 1);
    map.Update();
    EXPECT_THAT(log.Lines(), ElementsAre("no model"));
    EXPECT_EQ(pool->ParkedCount(), 1);
    pool->Recycle(entity);
    EXPECT_EQ(Shown(), 0);
    EXPECT_EQ(pool->ParkedCount(), 1);
}

TEST_F(MapManagerTest, AnEntityThatFailsToGoIsHiddenAndKeepsNoOtherOnTheMap) {
    MakeTelling(true);
    Plant(3);
    Look(0, 3);
    Settle();
    const Ref clumsy = dynamic_cast<TellingEntity*>(map.GetEntity(treeType, 0));
    clumsy->then = [] { throw std::runtime_error("stuck"); };
    for (const auto& element : elements) element->Recycle();
    Settle();
    EXPECT_FALSE(clumsy->active());
    EXPECT_THAT(log.Lines(), ElementsAre("stuck"));
    EXPECT_EQ(Shown(), 0);
    EXPECT_EQ(pool->ParkedCount(), 2);
}

TEST_F(MapManagerTest, TheCoveringLevelThatReachesHighestShowsItsComponents) {
    const auto entity = MakeRef<MapLodEntity>();
    const auto near = LodEntity::Make(0, 4), far = LodEntity::Make(3, 8);
    near->AddComponent(*MakeRef<TellingComponent>(1, told));
    for (const uint8_t type : {2, 3, 2}) far->AddComponent(*MakeRef<TellingComponent>(type, told));
    EXPECT_THAT(log.Lines(), ElementsAre(testing::HasSubstr("of levels 3 to 8 has a component of type 2")));
    entity->AddLod(*near);
    entity->AddLod(*far);
    const auto record = MakeRef<MapDisplayData>();
    entity->Reinitialize(*record);

    const std::pair<std::function<void()>, Lines> steps[] = {
        {[&] { entity->UpdateCameraDistance(1, 2); }, {"1 init", "1 appear", "1 distance"}},
        {[&] { entity->UpdateCameraDistance(2, 3); }, {"1 disappear", "2 init", "2 appear", "2 distance"}},
        {[&] { entity->RefreshAllComponent(); }, {"2 appear", "3 init", "3 distance", "3 appear"}},
        {[&] { entity->RefreshComponent(3, "hide"); }, {"3 disappear"}},
        {[&] { entity->RecycleComponent(3, true); }, {"3 recycle"}},
        {[&] { entity->UpdateLod(3, 9); }, {}},
        {[&] { entity->isOutsideRecyclable = false, entity->UpdateLod(9, 10); }, {"2 disappear"}},
        {[&] { entity->UpdateCameraDistance(1, 0); }, {"1 appear", "1 distance"}},
        {[&] { entity->Recycle(); }, {"2 recycle", "1 recycle"}},
        {[&] { entity->UpdateCameraDistance(1, 0); }, {"1 init", "1 appear", "1 distance"}},
    };
    for (const auto& [step, expected] : steps) {
        step();
        EXPECT_EQ(Told(), expected);
    }
    EXPECT_EQ(entity->GetComponent(1)->data(), Value(record));
    EXPECT_TRUE(near->sceneObject->ActiveInHierarchy());
    EXPECT_FALSE(far->sceneObject->ActiveInHierarchy());

    entity->set_ForceActive(false);
    entity->set_active(true);
    EXPECT_FALSE(entity->active());
}

TEST_F(MapManagerTest, AfterAWildRideEveryEntityAndInstanceIsBackAlsoThoseStillLoading) {
    struct Model : MapEntity {
        void OnReinitialize(MapDisplayData&) override {
            lease.Request(fmt::format("Tree{}", identity / 10), [this](SceneObject* model) {
                model->transform->SetParent(transform, engine::Keep::LocalPose);
            });
        }
        void OnRecycle() override { lease.End(); }

        InstanceLease lease;
    };
    std::map<std::string, std::string> templates;
    for (int i = 0; i < 21; ++i) templates[fmt::format("Bundle_A/Prefabs/Tree{}.template", i)] = R"({"name": "Tree"})";
    Pack(templates);
    pool->make = [] { return MakeRef<Model>(); };
    Plant(210);
    std::mt19937 random(3);
    for (int frame = 0; frame < 100; ++frame) {
        const auto from = static_cast<float>(random() % 170);
        Look(from, from + 30, static_cast<float>(frame));
        elements[random() % 200]->set_visible(random() % 2);
        Frame();
    }
    Look(190, 200);  // the ride needn't have shown anything: the worker may have held the tree all the while
    Settle();
    FinishLoads();
    Look(190, 210);
    map.Update();
    InstantiatedObjectManager& instances = InstantiatedObjectManager::instance();
    ASSERT_GT(instances.PendingCount(), 0);
    ASSERT_GT(instances.HandedOutCount(), 0);

    map.Clear();
    FinishLoads();
    EXPECT_EQ(pool->ParkedCount(), std::ssize(pool->made));
    EXPECT_EQ(instances.HandedOutCount() + instances.PendingCount(), 0);
    for (const auto& entity : pool->made) EXPECT_EQ(entity->transform->ChildCount(), 0);
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(MapManagerTest, TheOffsetsFollowTheCity) {
    map.set_CityEntitySavedPosition({0.5f, 1.5f, 0});
    EXPECT_FLOAT_EQ(map.GetOffsetY(), 1.094f);
    EXPECT_FLOAT_EQ(map.GetOffsetX(), 0.4f);
}

}  // namespace
}  // namespace game
