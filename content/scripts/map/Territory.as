// Gives every stronghold its square, once they and the borders' materials are there. When land changes hands all get
// theirs anew, since squares overlap. Their nodes draw the borders.
namespace Territory {

const int castleType = 100;

bool isBuilt;

void Open() {
    MapBoundComponent::LoadMaterials();
    GameMain::OnUpdateEvent.Add(Build);
}

// A sentence about what is there, and whose land that is.
string Describe(Vector2Int cell, const string&in what, const string&in place) {
    string id = MapNodeAllianceCastleContext::GetCastleAllianceId(cell.x, cell.y);
    if (MapAllianceAreaUtils::IsInAllianceArea(cell.x, cell.y)) id = "" + MapAllianceAreaUtils::GetAllianceId(cell.x, cell.y);
    AllianceSimpleInfoVO@ owner = AllianceSimpleInfoVOContent::instance().Get(id);
    if (owner !is null) return Language::GetContent("map_owned_place", what, place, owner.name);
    return Language::GetContent(MapAllianceAreaUtils::InAllianceInvalidArea(cell.x, cell.y) ? "map_claimed_place" : "map_place", what, place);
}

// In the next frame, since one message may change much.
void Rebuild() {
    if (isBuilt) GameMain::OnUpdateEvent.Add(Build);
    isBuilt = false;
}

void Build() {
    if (!Feed::hasWorld || MapBoundComponent::GetMaterial(1, false) is null) return;
    GameMain::OnUpdateEvent.Remove(Build);
    AllianceBoundVOManager@ bounds = AllianceBoundVOManager::instance();
    bounds.Initilize();
    MapAllianceAreaUtils::Initilize();
    MapNodeAllianceCastleContext::Initilize();
    for (int i = 0; i < Nodes::strongholds.Count(); ++i) AddSquare(Nodes::strongholds.At(i));

    bounds.InitBoundListFinish = true;  // first, since some nodes are shown already and must hear of their borders
    bounds.RefreshAllianceBoundPointList(false, 0);
    isBuilt = true;
}

void AddSquare(NodeRecord@ hold) {
    const bool isCastle = hold.kind == Nodes::Kind::Castle;
    if (isCastle) {
        MapNodeAllianceCastleContext::AddCastleArea(hold.x, hold.y, hold.territory, hold.index);
        MapNodeAllianceCastleContext::AddAllianceCastle("" + hold.alliance, hold.index);
    }
    if (hold.territory == 0) return;
    AllianceBoundVOManager@ bounds = AllianceBoundVOManager::instance();
    AllianceBoundVO@ square = AllianceBoundVO::Get();
    const AllianceBuildingState state = isCastle ? AllianceBuildingState::Compelete : AllianceBuildingState(hold.state);
    const bool inForce = state != AllianceBuildingState::Constructing;
    square.RefreshInfo(hold.alliance, hold.x, hold.y, hold.index, hold.territory, isCastle ? castleType : hold.buildingType,
                       inForce && (!isCastle || TouchesBuilding(hold)), state);
    bounds.AddBoundVO(hold.alliance, hold.index, square);
    if (isCastle) bounds.AddCastleBoundVO(hold.index, square);
    else if (inForce) bounds.AddAllianceArea(square);
    else bounds.AddAllianceInvalidArea(square);
}

// A castle is in force where it joins its alliance's land. The real server says so itself.
bool TouchesBuilding(NodeRecord@ castle) {
    for (int i = 0; i < Nodes::strongholds.Count(); ++i) {
        NodeRecord@ other = Nodes::strongholds.At(i);
        if (other.kind == Nodes::Kind::Castle || other.alliance != castle.alliance) continue;
        if (MapBoundComponent::IsIntersection(SquareOf(castle), SquareOf(other))) return true;
    }
    return false;
}

BoundPoint@ SquareOf(NodeRecord@ hold) {
    BoundPoint square;
    square.Init(hold.x, hold.y, hold.index, hold.territory);
    return square;
}

}
