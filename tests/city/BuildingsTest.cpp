#include "city/BuildingFixture.h"
#include "city/buildings/CityHallEntity.h"
#include "city/buildings/CityUnlockEntity.h"
#include "city/buildings/EntityShowUtil.h"
#include "city/grid/SelfCity.h"
#include "city/model/BuildingStatisticsInfo.h"
#include "engine/scene/World.h"
#include "support/Tables.h"

namespace game {
namespace {

using testing::ElementsAre;

class BuildingsTest : public BuildingFixture {
protected:
    struct Traced : DefaultBuildingEntity {
        void DoOnMoveStart() override { calls += "start ", DefaultBuildingEntity::DoOnMoveStart(); }
        void DoOnMoving() override { calls += "step "; }
        void DoOnMoveConfirm() override { calls += "confirm "; }
        void DoOnMoveCancel() override { calls += "cancel ", DefaultBuildingEntity::DoOnMoveCancel(); }
        void OnLandFieldChanged(const std::string& field) override { calls += field + " "; }

        std::string calls;
    };

    static std::string SpriteOf(const AbstractBuildingEntity& entity) {
        return entity.MainComponent()->renderer->GetSprite()->name;
    }
    static float FogStrength(const BuildingSpriteComponent& picture) {
        engine::Properties values;
        picture.fogRenderer()->GetProperties(values);
        return values.Get<float>(engine::Shader::PropertyId("_MaskSpecial"));
    }

    const Ref<MapLandVO> lab = MakeLand(Type::DEFAULT_BUILDING, "lab");
};

TEST_F(BuildingsTest, AMoveIsCancelledToItsFirstTileOrConfirmedAtItsLast) {
    const auto entity = Show<Traced>(*lab);
    entity->ConfirmMove();
    entity->CancelMove();
    for (const Vector2Int tile : {Vector2Int{31, 30}, {31, 30}, {32, 33}}) entity->MoveTo(tile);
    EXPECT_TRUE(entity->isMoving && entity->position() == PlaceOf(32, 33));
    entity->CancelMove();
    EXPECT_TRUE(!entity->isMoving && entity->position() == PlaceOf(30, 30));

    entity->MoveTo({32, 33});  // the last target again
    entity->ConfirmMove();
    entity->CancelMove();
    EXPECT_EQ(entity->gridPos(), Vector2Int(32, 33));
    EXPECT_EQ(entity->calls, "start step step cancel start step confirm ");
}

TEST_F(BuildingsTest, RecyclingEndsTheMoveAndLeavesNothingForTheNextLand) {
    const auto entity = Show<Traced>(*lab);
    entity->Select();
    entity->MoveTo({40, 40});
    entity->set_ForceActive(false);
    EXPECT_FALSE(entity->isOutsideRecyclable);
    entity->Recycle();

    const auto next = MakeLand(Type::DEFAULT_BUILDING, "range", {10, 12});
    next->isSelf = false;
    Bind(*entity, *next);
    EXPECT_TRUE(!entity->isMoving && !entity->selected && entity->active() && entity->isOutsideRecyclable);
    entity->calls.clear();
    entity->CancelMove();
    lab->AddChange("old");
    next->AddChange("new");
    FinishLoads();
    EXPECT_EQ(entity->position(), PlaceOf(10, 12));
    EXPECT_EQ(SpriteOf(*entity), "range");
    entity->MoveTo({40, 40});
    EXPECT_EQ(entity->calls, "new start step ");
}

TEST_F(BuildingsTest, RefusesARecordWithoutALand) {
    const auto entity = Show(*lab);
    EXPECT_THAT([&] { entity->Reinitialize(*MakeRef<MapDisplayData>()); },
                testing::ThrowsMessage<std::invalid_argument>("Building data error !"));
    EXPECT_FALSE(entity->content);
}

TEST_F(BuildingsTest, ALandsAssetIsATemplateOrASprite) {
    for (const auto& [type, asset, object, group] : {
             std::tuple{Type::DEFAULT_BUILDING, "lab", "lab(Clone)", "C_lab"},
             {Type::STORAGE, "CityBuilding/Buildings/range", "range(Clone)", "C_range"},
             {Type::RESOURCE_BUILDING, "tree", "spriteRender", ""},
             {Type::RESOURCE_BUILDING, "nothing", "[nothing]", ""},
         }) {
        groups = {""};
        const auto land = MakeLand(type, asset);
        land->spriteName = "range";
        const auto entity = Show(*land);
        EXPECT_EQ(entity->MainComponent()->CurrentSceneObject()->name, object);
        EXPECT_EQ(groups.back(), group);
    }
    EXPECT_THAT(log.Lines(), ElementsAre("[CityBuidling]Sprinte is missing:nothing"));
}

TEST_F(BuildingsTest, AModelThatComesAfterItsRecyclingIsNotShown) {
    ResourceFacade::DownloadFinish finish;
    ResourceFacade::MainProjectDownloadMergeResGroupsWithUIArray = [&](auto, auto, auto finished, auto) {
        return finish = finished, true;
    };
    const auto entity = Show(*lab);
    finish({}, 0, "C_other");
    EXPECT_EQ(InstantiatedObjectManager::instance().PendingCount(), 0);
    finish({}, 0, "C_lab");
    EXPECT_EQ(InstantiatedObjectManager::instance().PendingCount(), 1);
    entity->Recycle();
    finish({}, 0, "C_lab");
    FinishLoads();
    EXPECT_EQ(InstantiatedObjectManager::instance().HandedOutCount(), 0);
}

TEST_F(BuildingsTest, AFieldChangeBringsTheOutline) {
    lab->filedUpdateComponents.Set(std::string(MapLandVOField::ON_OUTLINE_STATE_CHANGE), {4});
    const auto entity = Show(*lab);
    for (const bool outlined : {true, false}) {
        lab->set_addOutLine(outlined);
        FinishLoads();
        EXPECT_EQ(entity->MainComponent()->renderer->SharedMaterial()->HasKeyword("OUTLINE_ON"), outlined);
    }
    EXPECT_EQ(InstantiatedObjectManager::instance().HandedOutCount(), 1);
}

TEST_F(BuildingsTest, SelectionHopsAndPulsesUntilItEnds) {
    lab->groupId = "10002";
    const auto entity = Show(*lab);
    entity->Select();
    StepSeconds(0.1f);
    EXPECT_NEAR(entity->position().z, 0.0008f, 1e-5);
    StepSeconds(0.4f);
    EXPECT_EQ(entity->position().z, 0);
    EXPECT_NEAR(entity->MainComponent()->RendererShininessGetter(), 1.2f, 0.01f);
    EXPECT_FALSE(lab->attachUIEnabled);
    entity->DeSelect();
    Step();
    EXPECT_TRUE(entity->MainComponent()->RendererShininessGetter() == 1 && lab->attachUIEnabled);
}

TEST_F(BuildingsTest, TheFogLiesOnABuildingWheneverItsAreaIsLocked) {
    support::LoadTables(
        "[Innermap_QRV]\n id=1 order=5  id=2 order=4  id=3 order=7  id=4 order=0  "
        "id=27 order=7 frogParam=5:0.9|0:0.2|2:0.5\n[Cover_QRV]\n id=1 region=27");
    CitySpriteSetter::instance->GetSprite("lab")->fogTilling = {2, 3};
    lab->initialCoverMeta = CoverMeta::Get("1");
    const auto entity = Show(*lab);
    BuildingSpriteComponent& picture = *entity->MainComponent();
    EXPECT_EQ(picture.fogRenderer()->SharedMaterial()->TextureScale("_MaskTex"), Vector2(2, 3));
    for (const auto& [last, strength] : {std::pair{"1", 0.5f}, {"2", 0.9f}, {"3", 0.2f}, {"4", 0.9f}}) {
        SelfCityDataBrdige::lastUnlockArea = InnermapMeta::Get(last);
        picture.UpdateFog();
        EXPECT_EQ(FogStrength(picture), strength) << last;
    }

    entity->RefreshLandAsset();  // a new model, and so a new overlay
    FinishLoads();
    EXPECT_EQ(FogStrength(picture), 0.9f);
    for (const bool locked : {false, true, false, true}) {
        UnlockLandVO::unlockAreaFlag = locked ? 0 : int64_t{1} << 27;
        lab->AddChange(MapLandVOField::ON_AREA_STATE_CHANGED);
        Step();
        EXPECT_EQ(picture.fogRenderer()->ActiveAndEnabled(), locked);
    }
}

TEST_F(BuildingsTest, TheGroundPlateSpansItsTiles) {
    auto& pack = *engine::World::Create()->Add<AdvancedEngineSpritePack>();
    const auto plate = MakeRef<SingleSpriteInfo>();
    plate->path = BuildingSpriteComponent::ColorName;
    plate->sprite = CitySpriteSetter::instance->GetSprite("lab")->sprite;
    plate->savePivoit = plate->sprite->PivotPixels();
    pack.groups.push_back({CitySpriteSetter::instance->GetSpriteMat("lab"), {plate}});
    CitySpriteSetter::Make(nullptr, &pack);

    const auto entity = DefaultBuildingEntity::Make(plate->path, 3, 5, 5, cityCell, cityCell, nullptr);
    BuildingSpriteComponent& picture = *entity->MainComponent();
    const auto width = [&] { return picture.renderer->Size().x * picture.renderTrans->LocalScale().x; };
    EXPECT_NEAR(width(), 0.03f * std::sqrt(2), 1e-5);
    picture.set_size(1);
    EXPECT_NEAR(width(), 0.01f * std::sqrt(2), 1e-5);
}

TEST_F(BuildingsTest, TheHallGrowsAboutItsMiddleOutsideTheCity) {
    const auto land = MakeLand(Type::CITY_HALL, "hall_1", {30, 32}, 4);
    const auto hall = Show<CityHallEntity>(*land);
    EXPECT_EQ(CityHallEntity::selfCityHall.Get(), hall.Get());
    const Transform& root = *hall->transform->Find("ScaleAnimRoot");
    for (const auto& [lod, like] : {std::pair{0, 0}, {2, 2}, {5, 5}, {6, 5}, {0, 0}}) {
        hall->UpdateViewDistance(1, lod);
        EXPECT_EQ(root.LocalScale().x, like ? CityUtils::GetCurBuildingScale(like, 1) : 1);
        EXPECT_LT((root.ToWorld({0.02f, 0.02f, 0}) - PlaceOf(32, 34)).Length(), 1e-3);
    }
    EXPECT_EQ(CityUtils::scalingCities.size(), 1);
    hall->Recycle();
    EXPECT_TRUE(CityUtils::scalingCities.empty());
}

TEST_F(BuildingsTest, ARoadThatStandsAloneShowsItsStyleAndMarkerUntilItIsDisposedOf) {
    const auto road = CityRoadEntity::Make("road_00", 1, 5, 6, cityCell, cityCell, nullptr);
    EXPECT_EQ(road->position(), PlaceOf(5, 6));
    road->UpdateCameraDistance(1.5f, 0);
    road->set_assetStyle(3);
    road->set_assetStyle(16);
    EXPECT_EQ(SpriteOf(*road), "road_03");

    road->ShowRoadBuildMarker(true);
    road->ShowRoadBuildMarker(false);
    FinishLoads();
    const Weak<SceneObject> object = road->sceneObject;
    EXPECT_EQ(object->AllBelow<engine::SpriteRenderer>().back()->GetSprite()->name, "marker_red");

    road->Dispose();
    Step();
    EXPECT_TRUE(object->transform->Children().empty());
    EXPECT_EQ(SceneObjectPool::instance().Get(), object.Get());
    road->Dispose();  // the object is somebody else's now
    EXPECT_EQ(object->transform->Parent(), nullptr);
}

TEST_F(BuildingsTest, OnlyATreeThatIsBeingClearedShakes) {
    const auto land = MakeLand(Type::DEFAULT_CITY_COVER, "tree");
    const auto cover = Show<DefaultCoverEntity>(*land);
    const auto moves = [&] {
        const Vector3 before = cover->MainComponent()->renderTrans->LocalPosition();
        StepFrames(2);
        return before != cover->MainComponent()->renderTrans->LocalPosition();
    };
    for (const auto& [type, state] : {std::pair{5, 1}, {7, 2}, {5, 2}}) {
        land->eventType = type;
        land->cleanLandState = state;
        cover->PlayAnim(EntityAnimConst::TREE_SHAKE);
        EXPECT_EQ(moves(), type == 5 && state == 2);
    }
    cover->PlayAnim(EntityAnimConst::TREE_STOP_SHAKING);
    EXPECT_FALSE(moves());
    EXPECT_EQ(Show<DetailedCoverEntity>(*land)->MainComponent(), nullptr);
}

TEST_F(BuildingsTest, AnAreaShowsItsClearingsInsideTheCity) {
    const auto area = MakeArea(19);
    area->OnUpdateDisplayData();
    for (const int x : {27, 29, 31}) area->AddEventFog(x, 20);
    const auto entity = Show<CityUnlockEntity>(*area);
    const auto shown = [&] {
        Step();
        return std::ranges::count_if(entity->fogDisplays, [](const auto& display) {
            return display->activeFog() && display->activeFog()->sceneObject()->layer == engine::Layers::Fog;
        });
    };
    for (const auto& [lod, count] : {std::pair{0, 3}, {1, 0}, {2, 0}, {0, 3}}) {
        entity->UpdateCameraDistance(1, lod);
        EXPECT_EQ(shown(), count) << lod;
    }
    area->eventFogs.resize(1);
    entity->RefreshDisplayFog(true);
    EXPECT_EQ(std::pair(shown(), std::ssize(entity->fogDisplays)), std::pair(1L, 3L));

    entity->Recycle();
    Bind(*entity, *lab);  // no area
    entity->PlayAnim(EntityAnimConst::FOG_REVEAL);
    EXPECT_EQ(shown(), 0);
}

TEST_F(BuildingsTest, OnlyABuildingWithoutAnEntityIsRememberedAsHidden) {
    lab->groupId = "10002";
    lab->initialCoverId = "7";
    BuildingStatisticsInfo::instance().RefreshBuildingStatistics(lab.Get(), StatisticUpdateOp::ADD);
    EntityShowUtil::SetBuildingEntityShow("10002", {"7"}, false);
    map.AddPool(Type::DEFAULT_BUILDING, *MakeRef<DefaultBuildingEntityPool>());
    map.Reinitialised(lab->displayData(), 1.5f, 0);
    const MapEntity& entity = *map.GetEntity(lab->displayType, lab->buildingId);
    EXPECT_FALSE(entity.active());

    for (const bool shown : {true, false}) {
        EntityShowUtil::SetBuildingEntityShow("10002", {"7"}, shown);
        EXPECT_EQ(entity.active(), shown);
        EXPECT_TRUE(EntityShowUtil::cacheHideEntity.empty());
    }
}

}  // namespace
}  // namespace game
