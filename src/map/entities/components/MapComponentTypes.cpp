/*
 * Registers the map's component classes with the engine's type registry, in one call, together
 * with the getters, contexts and transformers that go with them.
 */
#include "engine/core/types/TypeOf.h"
#include "map/MapTypes.h"
#include "map/entities/LodTransformers.h"
#include "map/entities/NameGetters.h"
#include "map/entities/SpriteContexts.h"
#include "map/entities/components/MapAllianceBuildingComponent.h"
#include "map/entities/components/MapEffectComponent.h"

namespace game {

// The lists are kept by hand: a class left out still compiles, so nothing here would point to the
// gap.
void AddMapComponentTypes() {
    using engine::Types;
    // The types nested in a component follow it directly, as INamesGetter and ITransformer follow
    // MapGroupComponent. They are entries of their own, since the outer class doesn't bring them
    // along in this list.
    Types::Add<DisplayComponent, InstanceComponent, MapTemplateComponent, MapTemplateComponent::INameGetter,
               MapTemplateComponent::ITransformer, MapGroupComponent, MapGroupComponent::INamesGetter,
               MapGroupComponent::ITransformer, MapSpriteComponent, MapSpriteComponent::INameGetter,
               MapSpriteComponent::IFader, MapSpriteComponent::SpriteContext, MapEventSpriteComponent,
               MapEffectComponent, MapEffectComponent::IAssetContext, MapEffectComponentVO,
               MapAllianceBuildingComponent, MapAllianceBuildingComponent::BoundEntity>();
    // Names that differ by a digit, such as AllianceBuildingAssetGetter and
    // AllianceBuildingAssetGetter2, are separate types, and each has its own entry.
    Types::Add<MapNodeOccupyResTemplateGetter, ResTemplateGetter, MapCommonTemplateGetter, MapNpc2TemplateGetter,
               MapNpcCenterTemplateGetter, MapWorldBossTemplateGetter, MapWorldBoss2Getter, AllianceBuildingGetter,
               MapNodeAllianceCastleTemplateGetter, MapNodeOccupyResSpriteGetter, ResSpriteGetter,
               MapCommonSpriteGetter, MapNpc2SpriteGetter, MapNpcAssetGetter, MapNpcCenterSpriteGetter,
               MapWorldBossSpriteGetter, MapWorldBoss2AssetGetter, AllianceBuildingAssetGetter,
               AllianceBuildingAssetGetter2, MapNodeAllianceCastleSpriteGetter, MapNodeAllianceCastle2SpriteGetter,
               MapNpcGroupGetter, MapWorldBossGroupGetter, MapOccupyResGroupGetter, MapTemplateStringGetter,
               MapDisplayDataGetter, SpriteDisplayDataGetter, SpriteStringGetter>();
    // The two building contexts are likewise separate entries, not a repetition.
    Types::Add<MapNodeOccupyResSpriteContext, MapNodeAllianceBuildingSpriteContext,
               MapNodeAllianceBuildingSpriteContext2, MapNodeAllianceCastleSpriteContext, BaseMapLodTransformer,
               EasyLodTransformer>();
}

}  // namespace game
