#include "map/entities/NodeEntities.h"

#include "map/entities/EntityParts.h"
#include "map/entities/LodTransformers.h"
#include "map/entities/MonsterGroups.h"
#include "map/entities/SpriteContexts.h"
#include "map/entities/bars/FieldBars.h"
#include "map/entities/bars/LevelBadge.h"

namespace game {
namespace {

entity_parts::Part NodeBadge(float y = -0.5f) {
    return MapLevelInfoComponent::Make(MapLevelInfoDataFactory::Make(0, y, 0));
}

}  // namespace

MapNodeOccupyResEntity::MapNodeOccupyResEntity()
    : EntityOfNode("MapNodeOccupyResEntity", {.shifted = true, .followsNight = true}) {
    using namespace entity_parts;
    AddLevel(0, 4,
             {Model<MapNodeOccupyResTemplateGetter>(), NodeBadge(),
              Bar<MapOccupyResInfoComponent, MapOccupyResInfoDataFactory>(),
              Effect<MapNodeOccupyResEffectContext>(MapComponentType::MAP_EFFECT),
              Effect<MapNodeOccupyResSelectContext>(MapComponentType::MAP_RES_SELECT),
              Effect<MapNodeOccupyResProtectionContext>(MapComponentType::MAP_RES_PROTECTION),
              Bar<MapResAddBubbleComponent, MapResAddBubbleDataFactory>()});
    AddLevel(5, 6,
             {ChangingPicture<MapNodeOccupyResSpriteGetter>(MakeRef<MapNodeOccupyResSpriteContext>()), NodeBadge()});
}

void MapNodeOccupyResEntity::Bind() {
    Occupy(content()->OnOwnerChanage, [this] { OnOwnerChanage(); });
    Occupy(content()->OnSelect, [this] { Refresh(MapComponentType::MAP_RES_SELECT); });
    if (content()->BeingStationed()) RequestUpdate();
    AddEntity(_index, *this);
}

void MapNodeOccupyResEntity::OnOwnerChanage() {
    content() && content()->BeingStationed() ? RequestUpdate() : UnrequestUpdate();
    RefreshAllComponent();
}

void MapNodeOccupyResEntity::RefreshAllianceAreaChange() {
    for (MapNodeOccupyResEntity* entity : showEntityMap.ToList()) {
        if (entity) entity->OnAllianceAreaChange();
    }
}

MapNodeResEntity::MapNodeResEntity() : EntityOfNode("MapNodeResEntity", {.followsNight = true}) {
    using namespace entity_parts;
    AddLevel(0, 4,
             {Model<ResTemplateGetter>(), NodeBadge(), Bar<MapCollectInfoComponent, MapCollectInfoDataFactory>(),
              Effect<MapNodeResEffectContext>(MapComponentType::MAP_EFFECT)});
    AddLevel(5, 6, {Picture<ResSpriteGetter>(), NodeBadge()});
}

MapNodeCommonEntity::MapNodeCommonEntity() : EntityOfNode("MapNodeCommonEntity", {}) {
    using namespace entity_parts;
    AddLevel(0, 4, {Model<MapCommonTemplateGetter>(), NodeBadge()});
    AddLevel(5, 6, {Picture<MapCommonSpriteGetter>(), NodeBadge()});
}

MapNodeNpcEntity::MapNodeNpcEntity() : EntityOfNode("MapNodeNpcEntity", {.shifted = true}) {
    AddLevel(2, 4,
             {MapGroupComponent::Make(*MakeRef<MapNpcGroupGetter>(), MakeRef<NpcTransformer>()), NodeBadge(-0.2f),
              MapEffectComponent::Make(*_selection, MapComponentType::MAP_SELECTR)});
}

void MapNodeNpcEntity::ShowSelect(int index) {
    if (!showEntityMap[index]) return;
    showEntityMap[index]->RefreshSelectComponent(true);
    showEntityIndexList.push_back(index);
}

void MapNodeNpcEntity::HideSelect() {
    for (const int index : std::exchange(showEntityIndexList, {})) {
        if (showEntityMap[index]) showEntityMap[index]->RefreshSelectComponent(false);
    }
}

void MapNodeNpcEntity::RefreshSelectComponent(bool selected) {
    _selection->IsSelect = selected;
    Refresh(MapComponentType::MAP_SELECTR);
}

void MapNodeNpcEntity::Unbind() {
    RefreshSelectComponent(false);
    RemoveEntity(_index);
}

MapNodeNpcSingleEntity::MapNodeNpcSingleEntity() : EntityOfNode("MapNodeNpcSingleEntity", {}) {
    using namespace entity_parts;
    AddLevel(0, 4, {Model<MapNpc2TemplateGetter>(), NodeBadge()});
    AddLevel(5, 6, {Picture<MapNpc2SpriteGetter>(), NodeBadge()});
}

MapNodeNpcCenterEntity::MapNodeNpcCenterEntity() : EntityOfNode("MapNodeNpcCenterEntity", {}) {
    using namespace entity_parts;
    AddLevel(1, 4, {Model<MapNpcCenterTemplateGetter>(), NodeBadge()});
    AddLevel(5, 6, {Picture<MapNpcCenterSpriteGetter>(), NodeBadge()});
}

MapNodeWorldBossEntity::MapNodeWorldBossEntity() : EntityOfNode("MapNodeWorldBossEntity", {}) {
    using namespace entity_parts;
    AddLevel(1, 4,
             {Model<MapWorldBossTemplateGetter>(),
              MapGroupComponent::Make(*MakeRef<MapWorldBossGroupGetter>(), MakeRef<MapWorldBossTransformer>()),
              NodeBadge()});
    AddLevel(5, 6, {Picture<MapWorldBossSpriteGetter>(), NodeBadge()});
}

MapNodeWorldBossSingleEntity::MapNodeWorldBossSingleEntity()
    : EntityOfNode("MapNodeWorldBossSingleEntity", {.shifted = true}) {
    using namespace entity_parts;
    AddLevel(2, 4, {Model<MapWorldBoss2Getter>(), NodeBadge()});
    AddLevel(5, 6, {Picture<MapWorldBoss2AssetGetter>(), NodeBadge()});
}

MapWorldEventEntity::MapWorldEventEntity() : EntityOfNode("MapWorldEventEntity", {.followsNight = true}) {
    using namespace entity_parts;
    AddLevel(0, 4, {Bar<MapEventBubbleComponent, MapEventBubbleComponentFactory>(), Model<TemplateGetter>()},
             EasyLodTransformer::Make({0.3f, 0.7f}, {10, 23}, {0, 5}));
    AddLevel(5, 6, {MapEventSpriteComponent::Make(*MakeRef<SpriteGetter>())});
}

std::string MapWorldEventEntity::TemplateGetter::Get(const MapDisplayData* display) const {
    const auto* event = NodeOf<MapWorldEventVO>(display);
    return event ? event->asset : GetDefaultAsset(display);
}

std::string MapWorldEventEntity::TemplateGetter::GetDefaultAsset(const MapDisplayData*) const {
    return "WorldMap/SpecialBuildings/KingWarBuilding01";
}

std::string MapWorldEventEntity::SpriteGetter::GetSpriteName(const MapDisplayData* display, int lod) const {
    const std::string name = SpriteOfNode::GetSpriteName(display, lod);
    return name.empty() ? "map_01" : name;
}

}  // namespace game
