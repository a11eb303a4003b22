/*
 * Adds the types of the map's core to the engine's type list in one call: the quadtree, the
 * elements and their display data, the entities with their components and pools, and the managers
 * that run them.
 */
#include "engine/core/types/TypeOf.h"
#include "map/MapTypes.h"
#include "map/framework/core/BaseComponentConfig.h"
#include "map/framework/core/LodEntity.h"
#include "map/framework/core/MapContents.h"
#include "map/framework/core/MapManager.h"
#include "map/framework/core/MapRoot.h"
#include "map/framework/core/MapScheduler.h"
#include "map/framework/core/changes/MapFieldUpdateVO.h"
#include "map/framework/quadtree/DebugViews.h"
#include "map/framework/quadtree/QuadtreeManager.h"

namespace game {

void AddMapCoreTypes() {
    using engine::Types;
    Types::Add<QuadtreeNode, QuadtreeNode::State, QuadtreeManager, QuadtreeBounds, QuadtreeBounds::IntersectsResult,
               QuadtreeNodeGizmos, ViewportVisualization>();
    Types::Add<MapObjectDisplayType, MapElement, MapDisplayData, VisibleQueue, ObservedElement, MapFieldUpdateVO>();
    Types::Add<MapEntity, MapEntity::CameraState, MapLodEntity, LodEntity, LodEntity::ITransformer, IMapEntityComponent,
               MapEntityComponent, BaseComponentConfig, MapEntityPool, MapEntityCollection>();
    // TicketedWork needs its full name, since Names.h opens only ZIV::Framework::Map to the game,
    // and not the Threading namespace beside it.
    Types::Add<IMapContent, MapContents, MapManager, ZIV::Framework::Threading::TicketedWork, MapAsynRequest,
               MapScheduler, MapRoot>();
}

}  // namespace game
