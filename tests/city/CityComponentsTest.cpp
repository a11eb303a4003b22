#include "city/BuildingFixture.h"
#include "city/buildings/CityUnlockEntity.h"
#include "city/components/BaseInnerCityComponent.h"
#include "city/components/BuildingSigns.h"
#include "city/components/EffectViews.h"
#include "city/grid/SelfCity.h"
#include "engine/scene/World.h"
#include "map/nodes/MapEntitySettings.h"
#include "support/Tables.h"
#include "ui/UiTypes.h"
#include "ui/lists/effects/KitParticleWidget.h"
#include "ui/root/HUDRoot.h"

namespace game {
namespace {

class CityComponentsTest : public BuildingFixture {
protected:
    struct TracedView : EntityComponentView {
        void OnLoadComplete() override { calls += "load "; }
        void OnAppear() override { calls += "appear "; }
        void Refresh() override { calls += "refresh "; }
        void OnDisappear() override { calls += "disappear "; }
        void BeforeViewDispose() override { calls += "dispose "; }

        std::string calls;
    };

    CityComponentsTest() { AddUiTypes(); }

    // Of the entity's own, beside its level.
    static std::span<Transform* const> ModelsOf(const MapEntity& entity) {
        return entity.transform->Children().subspan(1);
    }

    const Ref<MapLandVO> land = MakeLand(Type::DEFAULT_BUILDING, "lab");
    const std::string marker = "City/UpgradableMarker";
};

TEST_F(CityComponentsTest, AViewFollowsItsConditionOnceItIsBound) {
    const auto bare = MakeRef<TracedView>(), loaded = MakeRef<TracedView>(), late = MakeRef<TracedView>();
    const auto condition = Configure(*land, 100, bare);
    Configure(*land, 101, loaded, marker);
    const auto lateCondition = Configure(*land, 102, late, "City/CityGrid");
    lateCondition->holds = false;
    land->filedUpdateComponents.Set("field", {100, 102});
    const auto entity = Show(*land);

    std::swap(condition->holds, lateCondition->holds);
    land->AddChange("field");
    Step();
    entity->Recycle();
    FinishLoads();
    EXPECT_EQ(bare->calls, "load disappear appear refresh disappear dispose ");
    EXPECT_EQ(loaded->calls, "load appear refresh dispose ");
    EXPECT_EQ(late->calls, "dispose ");
    EXPECT_EQ(InstantiatedObjectManager::instance().HandedOutCount(), 0);
}

TEST_F(CityComponentsTest, AViewThatTakesAnothersPlaceGetsItsObject) {
    const auto first = MakeRef<TracedView>(), second = MakeRef<TracedView>();
    Configure(*land, 101, first, marker);
    const auto entity = Show(*land);
    const Ref component = dynamic_cast<BaseInnerCityComponent*>(entity->GetComponent(101));
    component->view = second;
    component->OnReinitialize(*entity->GetLod(0));
    EXPECT_EQ(second->calls, "load appear refresh ");
    EXPECT_EQ(second->sceneObject(), first->sceneObject());
}

TEST_F(CityComponentsTest, TheNextAreasExploreBubbleShowsEarlyWhenItNeedsTheHall) {
    support::LoadTables(
        "[Innermap_QRV]\n id=1 order=1  id=2 order=2 exploration=10001|1  id=3 order=3 exploration=7|1");
    for (const auto& [type, last, area, shows] :
         {std::tuple{23, "1", "2", true}, {24, "1", "2", false}, {23, "2", "2", false}, {23, "2", "3", false}}) {
        SelfCityDataBrdige::lastUnlockArea = InnermapMeta::Get(last);
        const auto bubble = BaseInnerCityComponent::Make(nullptr, type, "", true, false, nullptr);
        land->metaId = area;
        bubble->set_data(&land->displayData());
        EXPECT_EQ(bubble->canShow(), shows) << type << last << area;
    }
}

TEST_F(CityComponentsTest, TheUpgradeMarkerHangsUnderEachNewModel) {
    const auto view = MakeRef<EntityComponentView>();
    Configure(*land, MapEntityComponentType::BUILDING_UPGRADE_MARKER, view, marker);
    land->filedUpdateComponents.Set("asset", {4});
    const auto entity = Show(*land);
    for (const int level : {1, 0}) {
        land->level = level;
        land->AddChange("asset");
        StepSeconds(0.5f);
        EXPECT_EQ(view->sceneObject()->transform->Parent(),
                  entity->MainComponent()->CurrentSceneObject()->transform->Find("[UpgradeFollow]"));
        EXPECT_EQ(view->sceneObject()->ActiveSelf(), level > 0);
    }
    land->AddChange("asset");
    Step();
    entity->Dispose();  // while it waits for the marker
    StepSeconds(1);
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(CityComponentsTest, TheUpgradeEffectFitsItsLandAndGoesFiveSecondsAfterItsLastStart) {
    const auto condition = Configure(*land, 43, MakeRef<BuildingUpgradeEffectView>());
    const auto entity = Show(*land);
    StepSeconds(4);
    entity->RefreshComponent(43, {});
    StepSeconds(4.9f);
    ASSERT_EQ(ModelsOf(*entity).size(), 1);
    EXPECT_FLOAT_EQ(ModelsOf(*entity)[0]->LocalScale().x, 0.2f);
    StepSeconds(0.2f);
    EXPECT_EQ(ModelsOf(*entity).size(), 0);

    for (const bool shown : {true, false}) {
        condition->holds = shown;
        entity->RefreshComponent(43, {});
        FinishLoads();
        EXPECT_EQ(ModelsOf(*entity).size(), shown);
    }
}

TEST_F(CityComponentsTest, AnAreaHasAModelForEachEvent) {
    const auto area = MakeArea(19);
    area->OnUpdateDisplayData();
    const auto view = MakeRef<UnlockInitialEventsView>();
    Configure(*area, 46, view);
    area->filedUpdateComponents.Set("events", {46});
    const auto entity = Show<CityUnlockEntity>(*area);
    const auto event = UnlockAreaEventData::Allocate();
    event->UpdateFrom("City/Grounds/event_pine", {});
    for (const size_t count : {5, 3}) {
        area->unlockEvents.assign(count, event);
        area->AddChange("events");
        FinishLoads();
        EXPECT_EQ(std::pair(ModelsOf(*entity).size(), view->eventProceccers.size()), std::pair(count, size_t{5}));
    }
    entity->Recycle();
    Step();
    EXPECT_EQ(ModelsOf(*entity).size(), 0);
}

TEST_F(CityComponentsTest, AScaffoldShowsInsideTheCityOnlyAndRisesAlone) {
    const auto other = MakeLand(Type::DEFAULT_BUILDING, "lab", {34, 30});
    const auto view = MakeRef<BuildingScaffoldView>(), othersView = MakeRef<BuildingScaffoldView>();
    Configure(*land, 13, view, "CityBuilding/scaffold_2x");
    Configure(*other, 13, othersView, "CityBuilding/scaffold_2x");
    const auto entity = MakeRef<DefaultBuildingEntity>();
    Bind(*entity, *land);
    entity->UpdateCameraDistance(2, 1);
    FinishLoads();
    EXPECT_FALSE(view->lodRoot->ActiveSelf());
    entity->UpdateCameraDistance(1.5f, 0);
    StepSeconds(1);
    const auto neighbour = Show(*other);
    const auto opacity = [](const BuildingScaffoldView& of) {
        const auto* sprite = of.lodRoot->Get<engine::SpriteRenderer>();
        return sprite->colour.a * sprite->SharedMaterial()->values.Get<Colour>(engine::Shader::PropertyId("_Color")).a;
    };
    EXPECT_EQ(opacity(*view), 1);
    EXPECT_LT(opacity(*othersView), 0.5f);
    for (const int lod : {1, 0}) {
        entity->UpdateCameraDistance(2, lod);
        EXPECT_EQ(view->lodRoot->ActiveSelf(), lod == 0);
    }
    othersView->OnDisappear();
    StepSeconds(1);
    EXPECT_FALSE(othersView->ScaffObject->ActiveSelf());
    EXPECT_EQ(opacity(*view), 1);
}

TEST_F(CityComponentsTest, ATintedScaffoldFadesInOnce) {
    const Weak<SceneObject> scaffold = engine::World::Create();
    scaffold->Add<engine::SpriteRenderer>();
    const auto tint = scaffold->Add<NormalRendererColorAdjustor>();
    scaffold->Add<ScriptViewSkin>()->singlePropList.push_back({"colorAdjustor", tint});
    const auto view = MakeRef<BuildingScaffoldView>();
    view->BindSkin(scaffold, nullptr);
    view->OnAppear();
    EXPECT_LT(tint->GetColor().a, 0.5f);
    StepSeconds(1);
    view->OnAppear();
    EXPECT_EQ(tint->GetColor().a, 1);
    view->OnDisappear();
    EXPECT_FALSE(scaffold->ActiveSelf());
}

TEST_F(CityComponentsTest, AnAnimatedScaffoldEndsASecondAfterItsDescentUnlessItRisesAgain) {
    const Weak<SceneObject> scaffold = engine::World::Create();
    scaffold->Add<ScriptViewSkin>()->singlePropList.push_back({"animator", scaffold->Add<engine::Animator>()});
    const auto view = MakeRef<BuildingScaffoldView>();
    view->BindSkin(scaffold, nullptr);
    view->OnDisappear();
    StepSeconds(0.9f);
    view->OnAppear();
    StepSeconds(2);
    EXPECT_TRUE(scaffold);
    view->OnDisappear();
    StepSeconds(1.1f);
    EXPECT_FALSE(scaffold);
}

TEST_F(CityComponentsTest, AFlagStandsWhereItsLandsSpriteSays) {
    SceneObject& flag = *engine::World::Create();
    flag.Add<ScriptViewSkin>()->singlePropList.push_back({"flagRender", flag.Add<UIAtlasWithMeshRenderer>()});
    CitySpriteSetter::instance->GetSprite("lab")->flagPosition = {1, 2, 3};
    const auto view = MakeRef<MapFlagCompView>();
    view->BindSkin(&flag, nullptr);
    for (const auto& [sprite, place] : {std::pair{"lab", Vector3{1, 2, 3}}, {"none", {0.0128f, 0.0236f, 0.0281f}}}) {
        const auto flagged = MakeLand(Type::CITY_HALL, "");
        flagged->spriteName = flagged->flagPath = sprite;
        view->SetDisplayDate(flagged.Get());
        view->Refresh();
        EXPECT_EQ(std::pair(flag.transform->LocalPosition(), view->flagRender->spName()),
                  std::pair(place, std::string(sprite)));
    }
}

TEST_F(CityComponentsTest, TheGuideShowsFromItsOwnDataToTheNextOther) {
    const auto entity = Show(*land);
    HUDRoot::mainCityUIScaleRoot = engine::World::Create();
    const auto effect = MakeRef<MapEntityGuideEffectVO>();
    effect->depth = 7;
    entity->RefreshComponent(MapEntityComponentType::COMMON_ENTITY_GUIDE, effect);
    FinishLoads();
    const SceneObject& view = *HUDRoot::mainCityUIScaleRoot->transform->Children()[0]->sceneObject;
    EXPECT_TRUE(view.ActiveSelf());
    EXPECT_EQ(view.FirstBelow<KitParticleWidget>(true)->depth, 7);
    entity->RefreshAllComponent();
    EXPECT_FALSE(view.ActiveSelf());

    land->isSelf = false;
    EXPECT_EQ(Show(*land)->GetComponent(MapEntityComponentType::COMMON_ENTITY_GUIDE), nullptr);
}

}  // namespace
}  // namespace game
