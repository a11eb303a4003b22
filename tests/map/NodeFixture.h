#pragma once

#include "map/MapFixture.h"
#include "map/framework/layout/MapUtils.h"
#include "map/nodes/AllianceNodes.h"
#include "map/nodes/MapNodeVOContents.h"
#include "map/nodes/NodeKinds.h"

namespace game {

// The registry of nodes, with stores registered as scripts would.
template <class Fixture>
class WithNodes : public Fixture {
protected:
    enum Kind { Field = 1, Camp = 2, Boss, Centre, WorldEvent, KingWar, Building, Castle, Common, Occupiable = 15 };

    explicit WithNodes(auto... arguments) : Fixture(arguments...) {
        nodes.AddContent(Field, *MakeRef<MapNodeResVOContent>());
        nodes.AddContent(Camp, *MakeRef<MapNodeNpcVOContent>());
        nodes.AddContent(Boss, *MakeRef<MapNodeWorldBossVOContent>());
        nodes.AddContent(Centre, *MakeRef<MapNodeNpcCenterVOCentent>());
        nodes.AddContent(WorldEvent, *MakeRef<MapNodeWorldEventVOContent>());
        nodes.AddContent(KingWar, *MakeRef<MapNodeKingWarBuildingVOContent>());
        nodes.AddContent(Building, MapNodeAllianceBuildingVOContent::instance());
        nodes.AddContent(Castle, MapNodeAllianceCastleVOContent::instance());
        nodes.AddContent(Common, *MakeRef<MapNodeCommonVOContent>());
        nodes.AddContent(Occupiable, *MakeRef<MapNodeOccupyResVOContent>());
    }

    // As when the server reports a node at that index.
    template <class Node = MapNodeVO>
    Node& Report(int kind, int index, MapObjectDisplayType shownAs = MapObjectDisplayType::NONE) {
        const Ref<MapNodeVO> node = nodes.CreateOrRetrive(kind, index);
        const Vector2Int cell = MapUtils::GlobalIndexToGlobalGridPos(index);
        node->UpdateBaseInfo(index, cell.x, cell.y, kind, ByteOf(shownAs), 0);
        node->UpdateMetaInfo(1, "name", "meta", "", "small", "", "");
        node->UpdateDisplayInfo(1, 1, 8);
        return dynamic_cast<Node&>(*node);
    }

    MapNodeVOContents& nodes = MapNodeVOContents::instance();
};

using NodeFixture = WithNodes<MapFixture>;

}  // namespace game
