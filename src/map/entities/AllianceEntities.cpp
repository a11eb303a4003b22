/*
 * Ties the entities of alliance buildings and castles to their nodes. The constructors list the
 * components for each range of camera levels, and Bind subscribes to the node and to the record of
 * its alliance. Events then refresh either one component or all of them, repainting the border
 * first when the alliance's own data changed. Buildings also compare their status in each frame,
 * because it can end without an event.
 */
#include "map/entities/AllianceEntities.h"

#include "map/entities/EffectContexts.h"
#include "map/entities/EntityParts.h"
#include "map/entities/NameGetters.h"
#include "map/entities/SpriteContexts.h"
#include "map/entities/bars/AllianceBars.h"
#include "map/entities/components/MapAllianceBuildingComponent.h"
#include "map/nodes/AllianceSimpleInfoVO.h"

namespace game {
namespace {

// Like Bar, but keeps hold of the factory long enough to set its offset before the component is
// made from it.
template <class Component, class Factory>
entity_parts::Part BarOneCellBelow() {
    const auto factory = MakeRef<Factory>();
    factory->SetOffset(0, -1, 0);
    return Component::Make(factory);
}

}  // namespace

// Passes the border component's call on to the entity. The entity owns the border, so the way back
// is weak: a strong reference could close a cycle and keep both alive.
class AllianceNodeEntity::AllianceBoundEntity final : public MapAllianceBuildingComponent::BoundEntity {
public:
    explicit AllianceBoundEntity(AllianceNodeEntity& entity) : _entity(&entity) {}

    void RefreshComponent(bool active) override {
        if (_entity) _entity->RefreshComponent(active);
    }

private:
    const Weak<AllianceNodeEntity> _entity;
};

// The entity is still under construction when it is handed over here, so AllianceBoundEntity may
// only store it. The one border made here is shared by the lists of all levels.
AllianceNodeEntity::AllianceNodeEntity(std::string className)
    : NodeEntity(std::move(className), {.shifted = true}),
      _border(MapAllianceBuildingComponent::Make(MakeRef<AllianceBoundEntity>(*this))) {}

void AllianceNodeEntity::RefreshComponent(bool) {
    if (Node()) Node()->DrawBound(transform);
}

void AllianceNodeEntity::SetComponentActive(bool active) {
    if (Node()) Node()->SetBoundActive(active);
}

// Needs a node to be set already, as Node() is used unchecked here.
void AllianceNodeEntity::Bind() {
    Occupy(Node()->OnInfoChange, [this] { OnInfoChange(); });
    Occupy(Node()->OnAllinaceBoundChange, [this] { OnAllinaceBoundChange(); });
    FollowAlliance();
    Node()->RepaintBound();  // the banner may have changed while nobody was there to hear it
    // The alliance's record may not exist yet at binding. This hears of every record added, so
    // others are filtered out by their id; the right one is followed from then on and shown at
    // once.
    _newAlliances = AllianceSimpleInfoVOContent::instance().onAdded.Add([this](const std::string& id) {
        if (id != Node()->AllianceKey()) return;
        FollowAlliance();
        OnSimpleInfoChange();
    });
}

// Replaces the former subscription, so when a node passes from alliance A to B, changes of A are
// no longer heard. With no record the subscription is empty, and the onAdded handler in Bind calls
// this again later.
void AllianceNodeEntity::FollowAlliance() {
    AllianceSimpleInfoVO* record = AllianceSimpleInfoVOContent::instance().Get(Node()->AllianceKey());
    _alliance = record ? record->OnSimpleInfoChange.Add([this] { OnSimpleInfoChange(); }) : Subscription();
}

// The store of alliances is shared and goes on raising events after the node is released. Its
// handler uses Node() unchecked, so it must not be left subscribed.
void AllianceNodeEntity::Unbind() {
    _alliance.End();
    _newAlliances.End();
}

void AllianceNodeEntity::OnInfoChange() {
    // The change may have brought another alliance, so the record to follow is looked up again.
    if (Node()) FollowAlliance();
    if (IMapEntityComponent* sprite = GetComponent(MapComponentType::COMMON_SINGLE_SPRITE_COMP)) {
        // The mark is cleared before Refresh, so that the sprite counts as not yet set up when it
        // is refreshed.
        sprite->set_initialized(false);
        Refresh(MapComponentType::COMMON_SINGLE_SPRITE_COMP);
    }
    RefreshAllComponent();
}

void AllianceNodeEntity::OnSimpleInfoChange() {
    if (Node()) Node()->RepaintBound();
    RefreshAllComponent();
}

void AllianceNodeEntity::OnAllinaceBoundChange() {
    Refresh(MapComponentType::MAP_ALLIANCE_BUILDING_BOUND);
}

MapNodeAllianceBuildingEntity::MapNodeAllianceBuildingEntity() : AllianceNodeEntity("MapNodeAllianceBuildingEntity") {
    using namespace entity_parts;
    // The results use the same two component types at levels 2 to 4 and 5 to 6, with different
    // contexts. The scaffold is listed for levels 2 to 4 only.
    constexpr uint8_t victory = MapComponentType::AllIANCE_BUILDING_BATTLE_VICTORY;
    constexpr uint8_t defeat = MapComponentType::AllIANCE_BUILDING_BATTLE_DEFEAT;
    AddLevel(2, 4,
             {Model<AllianceBuildingGetter>(),
              BarOneCellBelow<MapAllianceBuildingBottomBarComponent, MapAllianceBuildingBottomBarDataFactory>(),
              _border, Effect<MapScaffoldEffectContext>(MapComponentType::BUILDING_SCAFFOLD),
              Effect<MapAllianceBuildingVictoryEffectContext>(victory),
              Effect<MapAllianceBuildingDefeatEffectContext>(defeat)});
    AddLevel(5, 6,
             {ChangingPicture<AllianceBuildingAssetGetter>(MakeRef<MapNodeAllianceBuildingSpriteContext>()),
              Effect<MapAllianceBuildingVictoryEffectContextLod5>(victory),
              Effect<MapAllianceBuildingDefeatEffectContextLod5>(defeat),
              Bar<MapAllianceBuildingBarComponent, MapAllianceBuildingBarFactory>(), _border});
    AddLevel(
        7, 7,
        {ChangingPicture<AllianceBuildingAssetGetter2>(MakeRef<MapNodeAllianceBuildingSpriteContext2>()), _border});
}

void MapNodeAllianceBuildingEntity::Bind() {
    AllianceNodeEntity::Bind();
    Occupy(content()->OnBuildingStateChange, [this] { OnBuildingStateChange(); });
    Occupy(content()->OnBuildingInfoChange, [this] { OnBuildingInfoChange(); });
    // The starting point for OnUpdate, which reacts only to differences from it. With status 0 no
    // updates are requested, so a later status must be announced through OnBuildingInfoChange.
    lastStatus = content()->Status();
    if (lastStatus != 0) RequestUpdate();
}

void MapNodeAllianceBuildingEntity::OnBuildingStateChange() {
    Refresh(MapComponentType::BUILDING_SCAFFOLD);
}

void MapNodeAllianceBuildingEntity::OnBuildingInfoChange() {
    lastStatus = content() ? content()->Status() : 0;  // or one that ends before the next frame would show for good
    RefreshAllComponent();
    if (lastStatus != 0) RequestUpdate();
}

void MapNodeAllianceBuildingEntity::OnUpdate() {
    const int8_t status = content() ? content()->Status() : lastStatus;
    // When status 1 ends, exchange returns 1 and stores 0, the two differ, and all components are
    // refreshed once; in the next frame 0 meets 0 and nothing happens. Without content the old
    // status is compared with itself, so nothing is refreshed.
    if (std::exchange(lastStatus, status) != status) RefreshAllComponent();
}

// Adds no subscriptions to those of the base class. The shield is listed up to level 6 and the
// ownerless mark from level 5, at level 7 through a context that draws it three times as large.
MapNodeAllianceCastleEntity::MapNodeAllianceCastleEntity() : AllianceNodeEntity("MapNodeAllianceCastleEntity") {
    using namespace entity_parts;
    constexpr uint8_t shield = MapComponentType::MAP_CASTLE_PROTECT,
                      ownerless = MapComponentType::MAP_CASTLE_NO_ALLIANCE;
    AddLevel(2, 4,
             {_border, Model<MapNodeAllianceCastleTemplateGetter>(), Effect<MapNodeCastleProtectContext>(shield),
              Effect<MapNodeCastleFightingContext>(MapComponentType::MAP_CASTLE_FIGHTING),
              BarOneCellBelow<MapAllianceCastleBottomBarComponent, MapAllianceCastleBottomBarDataFactory>(),
              Bar<MapAllianceCastlePvpPveBarComponent, MapAllianceCastlePvpPveBarDataFactory>()});
    AddLevel(5, 6,
             {_border, ChangingPicture<MapNodeAllianceCastleSpriteGetter>(),
              Bar<MapAllianceCastleBarComponent, MapAllianceCastleBarFactory>(),
              Effect<MapNodeCastleProtectContext>(shield), Effect<MapNodeCastleNoAllianceContext>(ownerless)});
    AddLevel(7, 7,
             {_border, Effect<MapNodeCastleNoAllianceContextLod7>(ownerless),
              ChangingPicture<MapNodeAllianceCastle2SpriteGetter>(MakeRef<MapNodeAllianceCastleSpriteContext>())});
}

}  // namespace game
