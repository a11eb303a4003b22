/*
 * Enters the types of the map's nodes, their stores and their display settings in the engine's
 * type registry, through a single function.
 */
#include "engine/core/types/TypeOf.h"
#include "map/MapTypes.h"
#include "map/framework/CityFacts.h"
#include "map/nodes/AllianceNodes.h"
#include "map/nodes/AllianceSimpleInfoVO.h"
#include "map/nodes/MapComponentType.h"
#include "map/nodes/MapEntitySettings.h"
#include "map/nodes/MapNodeAllianceCastleContext.h"
#include "map/nodes/MapNodeAssetPath.h"
#include "map/nodes/MapNodeVOContents.h"
#include "map/nodes/NodeKinds.h"
#include "ui/util/pictures/WebTexture.h"

namespace game {

// The types are passed as template arguments and no objects are made here. A type added to a list
// needs its header included above, and the split into several calls merely groups related types.
void AddMapNodeTypes() {
    using engine::Types;
    Types::Add<ICoordinateVO, MapNodeVO, MapNodeVOField, MapNodeUtil, MapNodeVOContent, MapNodeVOContents,
               MapNodeVOContents::NodeDictionary>();
    // These nine node classes, from MapNodeResVO on, have counterparts in the next call, so a new
    // kind of node usually touches both lists.
    Types::Add<MapNodeRelation, GatherContext, MapNodeFieldVO, MapNodeResVO, MapNodeOccupyResVO, MapNodeCommonVO,
               MapNodeNpcVO, MapNodeActivityGrivelerVO, MapNodeNpcCenterVO, MapNodeWorldBossVO, MapWorldEventVO,
               MapNodeKingWarBuildingVO>();
    Types::Add<MapNodeOccupyResVOContent, MapNodeResVOContent, MapNodeCommonVOContent, MapNodeNpcVOContent,
               MapNodeActivityGrivelerVOContent, MapNodeNpcCenterVOCentent, MapNodeWorldBossVOContent,
               MapNodeWorldEventVOContent, MapNodeKingWarBuildingVOContent>();
    // The nested CastleInfo is listed beside its enclosing class, as NodeDictionary is above.
    Types::Add<AllianceBuildingState, MapWorldCastleState, MapNodeAllianceVO, MapNodeAllianceBuildingVO,
               MapNodeAllianceCastleVO, MapNodeAllianceBuildingVOContent, MapNodeAllianceCastleVOContent,
               AllianceFlagInfo, AllianceSimpleInfoVO, AllianceSimpleInfoVOContent, MapNodeAllianceCastleContext,
               MapNodeAllianceCastleContext::CastleInfo>();
    Types::Add<MapComponentType, MapEntityComponentType, MapNodeAssetPath, MapEntityViewState, MapGridEntityLodState,
               MapGridEntityDefaultSetting, MapEntitySettings, MapNodeItemScaleConfig, MapEntityGuideEffectVO,
               MapEntitiActionManager>();
}

}  // namespace game
