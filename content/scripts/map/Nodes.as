// Puts the nodes that the server reports into the registry, where the entities of their kinds find them.
namespace Nodes {

enum Kind { Resource = 1, Camp, LoneCamp, Nest, Boss, LoneBoss, WorldEvent, Village, Rover, Palace, Building, Castle, Mine = 15 }

// Fills in what only its kind has. `entered` is false for a change.
funcdef void Filler(MapNodeVO@ node, NodeRecord@ fields, bool entered);

class KindRow {
    string title;  // the key of its text
    int shownAs;
    int reach;  // in cells, from its middle
    int lastLevel;
    Filler@ fill;
}

int64 ownAlliance;
Map strongholds;  // the last record of each alliance building and castle, by its index
funcdef void EventHandler(MapWorldEventVO@ event);
EventHandler@ onBubbleTapped;
bool showsHome = true;  // the node of the player's city, until the city itself is there

array<KindRow@> kinds(Kind::Mine + 1);
MapNodeVOContents@ registry;
MapWorldContent@ land;
const List campMonsters = {"Monsters/zombie_left", "Monsters/zombie_right", "Monsters/zombie_front"};
const List bossMonsters = {"Monsters/boss"};

void Open() {
    @registry = MapNodeVOContents::instance();
    @land = MapWorldContent::instance();
    AddKind(Kind::Resource, "node_field", MapNodeResVOContent(), MapObjectDisplayType::RESOURCE, MapNodeResEntityPool(), FillField);
    AddKind(Kind::Mine, "node_mine", MapNodeOccupyResVOContent(), MapObjectDisplayType::OCCUPY_RESOURCE, MapNodeOccupyResEntityPool(), FillMine);
    AddKind(Kind::Camp, "node_horde", MapNodeNpcVOContent(), MapObjectDisplayType::MONSTER, MapNodeNpcEntityPool(), FillCamp);
    AddKind(Kind::LoneCamp, "node_camp", MapNodeNpcVOContent(), MapObjectDisplayType::MONSTER_GOLD, MapNodeNpcSingleEntityPool());
    AddKind(Kind::Rover, "node_rover", MapNodeActivityGrivelerVOContent(), MapObjectDisplayType::MONSTER_GOLD, null);
    AddKind(Kind::Nest, "node_nest", MapNodeNpcCenterVOCentent(), MapObjectDisplayType::MONSTER_CENTER, MapNodeNpcCenterEntityPool());
    AddKind(Kind::Boss, "node_brute", MapNodeWorldBossVOContent(), MapObjectDisplayType::WORLD_BOSS, MapNodeWorldBossEntityPool(), FillBoss, 1);
    AddKind(Kind::LoneBoss, "node_dragon", MapNodeWorldBossVOContent(), MapObjectDisplayType::WORLD_BOSS_2, MapNodeWorldBossSingleEntityPool(), null, 1);
    AddKind(Kind::WorldEvent, "node_find", MapNodeWorldEventVOContent(), MapObjectDisplayType::WORLD_EVENT, MapWorldEventEntity::MapWorldEventEntityPool(), FillEvent);
    AddKind(Kind::Village, "node_town", MapNodeCommonVOContent(), MapObjectDisplayType::VILLAGE, MapNodeCommonEntityPool());
    AddKind(Kind::Palace, "node_palace", MapNodeKingWarBuildingVOContent(), MapObjectDisplayType::KING_WAR_BUILDING, Palaces::Pool(), FillPalace, 1);
    AddKind(Kind::Building, "node_building", MapNodeAllianceBuildingVOContent::instance(), MapObjectDisplayType::ALLIANCE_BUILDING,
            MapNodeAllianceBuildingEntityPool(), FillBuilding, 1, 7);
    AddKind(Kind::Castle, "node_castle", MapNodeAllianceCastleVOContent::instance(), MapObjectDisplayType::ALLIANCE_CASTLE,
            MapNodeAllianceCastleEntityPool(), FillCastle, 1, 7);

    @MapNodeUIBarContainer::cityInfoContainer = HUDRoot::mapUIScaleRoot.transform;
    @MapNodeUIBarContainer::armyInfoContainer = HUDRoot::mapUIScaleRoot.transform;
    ClientConfig::playerBaseLv = 8;  // high enough to see who gathers
    WorldMap::occupants.insertLast(HidesANode);
    GameMain::OnUpdateEvent.Add(function() {
        registry.RecycleExchangeNodes();
        registry.UpdateDelayDestroyList();
    });
}

void AddKind(Kind kind, const string&in title, MapNodeVOContent@ store, MapObjectDisplayType shownAs,
             ZIV::Framework::Map::MapEntityPool@ pool, Filler@ fill = null, int reach = 0, int lastLevel = 6) {
    KindRow row;
    row.title = title; row.shownAs = shownAs; @row.fill = fill; row.reach = reach; row.lastLevel = lastLevel;
    @kinds[kind] = row;
    registry.AddContent(kind, store);
    if (pool !is null) ZIV::Framework::Map::MapManager::instance().AddPool(shownAs, pool);
}

void HideHome() {
    showsHome = false;
    if (registry !is null) registry.Destroy(MapUtils::GlobalGridPosToGlobalIndex(WorldMap::home.x, WorldMap::home.y));
}

// A tree would, also from the cell in front.
bool HidesANode(int x, int y) { return At(Vector2Int(x, y)) !is null || registry.Contains(MapUtils::GlobalGridPosToGlobalIndex(x, y + 1)); }

// ---- For the view

// The one that stands on the cell or covers it, if any.
MapNodeVO@ At(Vector2Int cell) {
    const int index = MapUtils::GlobalGridPosToGlobalIndex(cell.x, cell.y);
    MapNodeVO@ node = registry.GetNode(index);
    return node !is null ? node : registry.GetAreaNode(index);
}

// The one whose picture is seen there: of several the nearest.
MapNodeVO@ SeenAt(Vector2 pixel) {
    MapNodeVO@ seen;
    const Map@ nodes = registry.Nodes();
    for (int i = 0; i < nodes.Count(); ++i) {
        MapNodeVO@ node = nodes.At(i);
        if ((seen is null || node.y < seen.y) && IsSeenAt(node, pixel)) @seen = node;
    }
    return seen;
}

bool IsSeenAt(MapNodeVO@ node, Vector2 pixel) {
    ZIV::Framework::Map::MapDisplayData record;
    record.type = node.displayType();
    record.centerIndex = node.index();
    ZIV::Framework::Map::MapEntity@ entity = ZIV::Framework::Map::MapManager::instance().GetEntity(record.type, record.signature());
    if (entity is null) return false;
    const List@ pictures = entity.sceneObject.AllBelow<SpriteRenderer>();
    for (int i = 0; i < pictures.Count(); ++i) {
        if (WorldMap::ShowsAt(pictures[i], pixel)) return true;
    }
    return false;
}

string NameOf(int kind) { return Language::GetContent(kinds[kind].title); }
string Describe(MapNodeVO@ node) { return Language::GetContent("map_node", NameOf(node.type()), "" + node.level); }

// Mines and hordes have a highlight. Null selects none.
void Select(MapNodeVO@ node) {
    const int index = node is null ? -1 : node.index();
    MapNodeOccupyResVO::ShowSelectEffect(index, true);
    MapNodeNpcEntity::HideSelect();
    MapNodeNpcEntity::ShowSelect(index);
}

// ---- From the server

// All that there are: those that it lacks have fallen.
void ReplaceStrongholds(array<NodeRecord@>@ nodes) {
    List fallen = strongholds.Keys();
    for (uint i = 0; i < nodes.length(); ++i) fallen.Remove(nodes[i].index);
    for (int i = 0; i < fallen.Count(); ++i) Remove(registry.GetNode(fallen[i]));
    Change(nodes);
}

// A new window. What it lacks of the old one goes, but for the strongholds, which move over.
void Replace(Vector2Int centre, array<NodeRecord@>@ nodes) {
    registry.ExchangeNodes();
    registry.Initialise(centre);
    Change(nodes);
    registry.RecycleLastNodes();
    registry.RecycleExchangeNodes();
}

// Whatever stood on a cell, the last word of the server holds.
void Change(array<NodeRecord@>@ nodes) {
    for (uint i = 0; i < nodes.length(); ++i) {
        NodeRecord@ fields = nodes[i];
        const bool stands = !fields.gone && IsKnown(fields.kind);
        MapNodeVO@ there = registry.GetNode(fields.index);
        if (there !is null && !stands) Leave(there);
        else if (there !is null && !IsThat(there, fields)) Remove(there);
        if (stands) Put(fields);
    }
}

// A newer server may have more.
bool IsKnown(int kind) { return uint(kind) < kinds.length() && kinds[kind] !is null; }

bool IsThat(MapNodeVO@ there, NodeRecord@ fields) {
    return there.type() == fields.kind && there.level == fields.level && there.showedIcon == fields.look && !IsLeaving(there);
}

// A camp stays for a moment, since troops may still fight there.
void Leave(MapNodeVO@ node) {
    if (node.type() != Kind::Camp) Remove(node);
    else if (!IsLeaving(node)) registry.DelayDestroy(node.index());
}

bool IsLeaving(MapNodeVO@ node) { return registry.delayDestoryList().IndexOf(node.index()) >= 0; }

// From whichever window has it.
void Remove(MapNodeVO@ node) {
    if (strongholds.Remove(node.index())) Territory::Rebuild();
    registry.GetContent(node.type()).Destroy(node.index());
}

void Put(NodeRecord@ fields) {
    if (!showsHome && fields.x == WorldMap::home.x && fields.y == WorldMap::home.y) return;
    KindRow@ row = kinds[fields.kind];
    MapNodeVO@ node = registry.CreateOrRetrive(fields.kind, fields.index);
    const bool entered = node.metaId.isEmpty();  // recycling empties it
    if (entered) {
        node.UpdateBaseInfo(fields.index, fields.x, fields.y, fields.kind, row.shownAs, fields.kind);
        const string name = NameOf(fields.kind);
        node.UpdateMetaInfo(fields.level, name, name, fields.model, fields.icon, "", fields.look);
        node.UpdateDisplayInfo(2 * row.reach + 3, 2 * row.reach + 3, row.lastLevel);
    }
    // Unlike the real server, ours doesn't know where mountains and fog are.
    if (entered && (!land.IsGridFree(fields.x, fields.y) || Views::map::fog.Covers(fields.x, fields.y))) registry.Destroy(fields.index);
    else if (row.fill !is null) row.fill(node, fields, entered);
}

// ---- The kinds

void FillField(MapNodeVO@ node, NodeRecord@ fields, bool entered) {
    if (entered && fields.gatherer.isEmpty()) return;
    FillGatherer(cast<MapNodeFieldVO>(node), fields.gatherer, MapNodeRelation(fields.relation));
    if (!entered) node.AddChange(MapNodeVOField::ARMY_INFO);
}

void FillGatherer(MapNodeFieldVO@ field, const string&in name, MapNodeRelation stands) {
    field.UpdateOwnerInfo(stands == MapNodeRelation::SELF, name, name, "", "", "", "Serialized/Hero/hero_guard", "", "", stands);
}

void FillMine(MapNodeVO@ node, NodeRecord@ fields, bool) {
    MapNodeOccupyResVO@ mine = cast<MapNodeOccupyResVO>(node);
    const MapNodeRelation stands = MapNodeRelation(fields.relation);
    const bool isOwn = stands == MapNodeRelation::SELF;
    FillGatherer(mine, fields.gatherer, stands);
    if (!fields.gatherer.isEmpty()) mine.headTex = stands == MapNodeRelation::FRIEND ? "leader_queen" : "leader_knight";
    mine.stationHeroMetaId = isOwn ? "guard" : "";
    if (isOwn) {
        mine.speedPerHour = 9000 * fields.level;
        mine.CollectIcon = fields.look == "gems" ? "icon_gem" : "icon_coin";
    }
    mine.UpdateResCollectInfo(isOwn, 0, fields.owner, fields.owner, "", "", stands, false, 0, 50000, 0, 2.5);
}

void FillCamp(MapNodeVO@ node, NodeRecord@, bool entered) {
    if (!entered) return;
    MapNodeNpcVO@ camp = cast<MapNodeNpcVO>(node);
    camp.UpdateUniqueInfo(MapObjectDisplayType::MONSTER, campMonsters, false, 2400, 0, 0);
    camp.monsterBattlePaths = campMonsters;
}

void FillBoss(MapNodeVO@ node, NodeRecord@, bool entered) {
    if (!entered) return;
    MapNodeWorldBossVO@ boss = cast<MapNodeWorldBossVO>(node);
    boss.UpdateUniqueInfo(MapObjectDisplayType::WORLD_BOSS, bossMonsters, MapNodeRelation::NPC, 0, 0, false);
    boss.monsterBattlePaths = bossMonsters;
    boss.centerPicture = boss.asset;
}

void FillEvent(MapNodeVO@ node, NodeRecord@ fields, bool entered) {
    MapWorldEventVO@ event = cast<MapWorldEventVO>(node);
    if (entered) {
        event.bubbleOffset = Vector3(0, 0, 1.6f);
        @event.onBubbleClicked = function(tapped) { if (onBubbleTapped !is null) onBubbleTapped(tapped); };
    }
    event.UpdateEventInfo(true, event.index(), "find", fields.state != 0, "icon_gift");
    if (!entered) event.AddChange(MapNodeVOField::STATUS);
}

void FillPalace(MapNodeVO@ node, NodeRecord@ fields, bool entered) {
    MapNodeKingWarBuildingVO@ palace = cast<MapNodeKingWarBuildingVO>(node);
    palace.UpdateUniqueInfo(false, true, true, 0, fields.endsAt);
    for (int i = 0; entered && i < 9; ++i) {
        const int cell = MapUtils::GlobalGridPosToGlobalIndex(node.x + i % 3 - 1, node.y + i / 3 - 1);
        registry.AddAreaNode(cell, palace);
        palace.areaList.Add(cell);
    }
}

void KeepStronghold(NodeRecord@ fields) {
    const NodeRecord@ last = strongholds[fields.index];
    if (last is null || last.alliance != fields.alliance || last.state != fields.state || last.territory != fields.territory) Territory::Rebuild();
    strongholds[fields.index] = fields;
}

void Cover(MapNodeAllianceVO@ node) {
    List offsets;
    for (int i = 0; i < 9; ++i) offsets.Add(Vector2Int(i % 3 - 1, i / 3 - 1));
    node.InitArea(offsets);
}

void FillBuilding(MapNodeVO@ node, NodeRecord@ fields, bool entered) {
    MapNodeAllianceBuildingVO@ building = cast<MapNodeAllianceBuildingVO>(node);
    const string name = fields.look;
    const int type = fields.buildingType;
    const int64 id = fields.alliance;
    if (entered) {
        Cover(building);
        building.metaId = type + "01";
        building.name = type == 1 ? Language::GetContent("map_fort") : "alliance_" + name;  // the bar of a far fort doesn't translate it
        if (type == 2) building.smallAsset = "world_shaotai";
    }
    building.UpdateAllianceInfo(id, building.index(), type, id == ownAlliance, AllianceBuildingState(fields.state), name, "", "");
    building.UpdateBuildingStatus(fields.status, fields.endsAt);
    KeepStronghold(fields);
}

void FillCastle(MapNodeVO@ node, NodeRecord@ fields, bool entered) {
    MapNodeAllianceCastleVO@ castle = cast<MapNodeAllianceCastleVO>(node);
    if (entered) Cover(castle);
    castle.asset = fields.look;  // its entity adds the folder
    const string id = "" + castle.index(), challenger = "" + fields.attacker;
    const string name = Language::GetContent(castle.level % 2 == 0 ? "castle_ford" : "castle_pass");
    Map guardsAttacked = {{"gate", 1}};
    castle.UpdateCastleInfo("" + fields.alliance, fields.alliance == ownAlliance, "castle", name, id, challenger,
                            fields.state, fields.endsAt, false);
    castle.UpdateCastleInfoFormMapNode(id, challenger, fields.state, fields.endsAt, guardsAttacked, null, null, null, false);
    KeepStronghold(fields);
}

}
