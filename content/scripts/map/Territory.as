// Gives every stronghold its square, once they and the borders' materials are there. Their nodes draw the borders.
namespace Territory {

const int castleType = 100;

bool isBuilt;

void Open() {
    MapBoundComponent::LoadMaterials();
    GameMain::OnUpdateEvent.Add(AwaitWorld);
}

// A sentence about what is there, and whose land that is.
string Describe(Vector2Int cell, const string&in what, const string&in place) {
    string id = MapNodeAllianceCastleContext::GetCastleAllianceId(cell.x, cell.y);
    if (MapAllianceAreaUtils::IsInAllianceArea(cell.x, cell.y)) id = "" + MapAllianceAreaUtils::GetAllianceId(cell.x, cell.y);
    AllianceSimpleInfoVO@ owner = AllianceSimpleInfoVOContent::instance().Get(id);
    if (owner !is null) return Language::GetContent("map_owned_place", what, place, owner.name);
    return Language::GetContent(MapAllianceAreaUtils::InAllianceInvalidArea(cell.x, cell.y) ? "map_claimed_place" : "map_place", what, place);
}

void AwaitWorld() {
    if (!Feed::hasWorld || MapBoundComponent::GetMaterial(1, false) is null) return;
    GameMain::OnUpdateEvent.Remove(AwaitWorld);
    AllianceBoundVOManager@ bounds = AllianceBoundVOManager::instance();
    bounds.Initilize();
    MapAllianceAreaUtils::Initilize();
    for (uint i = 0; i < Nodes::strongholds.length(); ++i) AddSquare(Nodes::strongholds[i]);

    bounds.InitBoundListFinish = true;  // first, since some nodes are shown already and must hear of their borders
    bounds.RefreshAllianceBoundPointList(false, 0);
    isBuilt = true;
}

void AddSquare(Nodes::Stronghold@ hold) {
    if (hold.territory == 0) return;
    AllianceBoundVOManager@ bounds = AllianceBoundVOManager::instance();
    AllianceBoundVO@ square = AllianceBoundVO::Get();
    const AllianceBuildingState state = hold.isCastle ? AllianceBuildingState::Compelete : AllianceBuildingState(hold.state);
    const bool inForce = state != AllianceBuildingState::Constructing;
    square.RefreshInfo(hold.allianceId, hold.x, hold.y, hold.index, hold.territory, hold.isCastle ? castleType : hold.buildingType,
                       inForce && (!hold.isCastle || TouchesBuilding(hold)), state);
    bounds.AddBoundVO(hold.allianceId, hold.index, square);
    if (hold.isCastle) bounds.AddCastleBoundVO(hold.index, square);
    else if (inForce) bounds.AddAllianceArea(square);
    else bounds.AddAllianceInvalidArea(square);
}

// A castle is in force where it joins its alliance's land. The real server says so itself.
bool TouchesBuilding(Nodes::Stronghold@ castle) {
    for (uint i = 0; i < Nodes::strongholds.length(); ++i) {
        Nodes::Stronghold@ other = Nodes::strongholds[i];
        if (other.isCastle || other.allianceId != castle.allianceId) continue;
        if (MapBoundComponent::IsIntersection(SquareOf(castle), SquareOf(other))) return true;
    }
    return false;
}

BoundPoint@ SquareOf(Nodes::Stronghold@ hold) {
    BoundPoint square;
    square.Init(hold.x, hold.y, hold.index, hold.territory);
    return square;
}

}
