#include "map/marches/MapArmyEntity.h"

#include "config/Language.h"
#include "foundation/events/ApplicationFacade.h"
#include "map/framework/MapLayers.h"
#include "map/framework/camera/CameraManager.h"
#include "map/framework/effects/EffectManager.h"

namespace game {

std::string ArmyNameGetter::Get(const MapDisplayData* display) const {
    const auto* march = NodeOf<MapArmyVO>(display);
    if (!march) return {};
    if (march->armyType == MapArmyVO::attackWaveType) return "WorldMap/Soldiers/WorldMap_DarkNight";
    const bool explores = march->armyType == 5 || march->armyType == 22 || march->armyType == 38;
    return explores ? "WorldMap/Soldiers/WorldMap_Explore" : "WorldMap/Soldiers/WorldMap_Formation";
}

std::string ArmyIconNameGetter::GetSpriteName(const MapDisplayData* display, int) const {
    constexpr const char* icons[] = {"map_06", "map_07", "map_05"};
    const auto* march = NodeOf<MapArmyVO>(display);
    return march && march->relation() >= 0 && march->relation() < std::ssize(icons) ? icons[march->relation()]
                                                                                    : "map_32";
}

void MapArmyEntity::LodTransformer::OnUpdate(Transform& transform, float distance, int) {
    transform.SetLocalScale(Vector3::One() * (distance * BASE_SCALE / CameraRunTime::MAP_NORMAL_SCALE()));
}

void MapArmyEntity::MapArmySpriteContext::OnUpdate(Transform& sprite, float distance, int) {
    sprite.SetLocalScale(Vector3::One() * engine::Lerp(1, 10, CameraRunTime::ShareOfWorldZoom(distance)));
}

MapArmyEntity::MapArmyEntity() {
    set_name("MapArmyEntity");

    const Ref close =
        LodEntity::Make(CameraRunTime::OUT_CITY_LOD_0, CameraRunTime::MAP_VIEW_LEVEL_0, MakeRef<LodTransformer>());
    close->AddComponent(*ArmyComponent::Make(*MakeRef<ArmyNameGetter>()));
    close->AddComponent(*MakeRef<ArmyBubbleComponent>());
    close->AddComponent(*ArmyLevelComponent::Make(MapLevelInfoDataFactory::Make(0, -0.5f, 0)));
    AddLod(*close);

    const Ref far = LodEntity::Make(CameraRunTime::MAP_VIEW_LEVEL_1, CameraRunTime::MAP_VIEW_LEVEL_3);
    far->sceneObject->layer = Layers::FORCEGROUND;
    const Ref icon = MapSpriteComponent::Make(*MakeRef<ArmyIconNameGetter>(), nullptr, /*refreshOnAppear=*/true);
    icon->spriteContext = MakeRef<MapArmySpriteContext>();
    far->AddComponent(*icon);
    AddLod(*far);
}

void MapArmyEntity::OnReinitialize(MapDisplayData& record) {
    MapLodEntity::OnReinitialize(record);
    _vo = NodeOf<MapArmyVO>(&record);
    if (!_vo) return;
    _vo->entity = this;
    RequestUpdate();
    OnUpdate();
}

void MapArmyEntity::OnUpdate() {
    if (const MapArmyVO* march = _vo) set_position({march->posX(), march->posY(), 0});
}

void MapArmyEntity::RefreshMarks() {
    RefreshComponent(MapComponentType::MAP_ARMY_LEVEL, {});
    RefreshComponent(MapComponentType::COMMON_SINGLE_SPRITE_COMP, {});
}

void MapArmyEntity::OnRecycle() {
    if (MapArmyVO* march = std::exchange(_vo, {}); march && march->entity == this) march->entity = nullptr;
    MapLodEntity::OnRecycle();
}

void MapArmyEntity::ShowFightResult(bool fightResult) const {
    const Ref march = _vo.Lock();
    if (!march) return;
    const float size = CameraManager::instance().GetCurrentScale() * 0.8f / CameraRunTime::MAP_NORMAL_SCALE();
    EffectManager::instance().Spawn(
        fightResult ? "Effects/Others/MapBattleWinEffect" : "Effects/Others/MapBattleLoseEffect",
        ToVector3(march->startPoint), size, 5);

    ApplicationFacade& facade = ApplicationFacade::instance();
    facade.SendNotification("PlayAudio", MakeRef<engine::List>(std::vector<Value>{fightResult ? "24" : "25"}));
    if (!fightResult) return facade.SendNotification("ShowNotice", Language::GetContent("public697"));
    facade.SendNotification("NOTIFICATION_CALLBACK", 1);
    facade.SendNotification("ShowNotice", Language::GetContent("public696", march->fightName, "0"));
}

}  // namespace game
