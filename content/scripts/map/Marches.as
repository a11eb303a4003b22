// Keeps the marches and their routes in step with the server's list: tools/loopback/world/SampleMarches is the other side.
namespace Marches {

enum Code {
    MarchesRequest = 20,  // once a second
    SendMarchRequest,     // the target's cell (4, 5)
    MarchList             // the answer to both: all marches
}

// The fields of a march. Its cells and times are those of the leg that it is on.
enum Field { id = 1, armyType, relation, workType, fromX, fromY, toX, toY, remaining, total, result, says }
enum Result { None, Won, Lost }

const string playerId = "player";

MapArmyVOContent@ marches;
MapLineVOContent@ lines;
GameBatchRenderManager@ batches;
MapArmyLinePool@ ownRoutes;  // each has its march's id as fieldId
Material@ arrows;
array<Vector2Int> targets;  // of the player's own marches
int lists;
double nextRequest;

void Open() {
    MapUtils::idString = playerId;
    MapUtils::selfCityX = WorldMap::home.x;
    MapUtils::selfCityY = WorldMap::home.y;
    @marches = MapArmyVOContent::instance();
    @lines = MapLineVOContent::instance();
    WorldMap::AddLayer(MapObjectDisplayType::ARYM, MapArmyEntityPool(), marches);
    WorldMap::AddLayer(MapObjectDisplayType::ARYM_LINE, MapLineEntityPoll(), lines);
    lines.LoadLineMaterial();

    @batches = GameBatchRenderManager();
    @ownRoutes = MapArmyLinePool();
    @arrows = ResourceFacade::instance().LoadMaterial("Materials/WorldMap/OwnRoute");
    WorldMap::onCameraMoved.insertLast(FitOwnRoutes);
    Feed::Listen(Code::MarchList, OnList);
    ApplicationFacade::instance().RegisterObserver(Connection::entered, marches, function(notice) { Forget(); });
}

// A server that has started anew numbers its marches from the first on.
void Forget() {
    marches.MarkOld();
    marches.RemoveOld();
    lines.MarkOld();
    lines.RemoveOld();
}

// From then on the map never settles.
void Start() { GameMain::OnUpdateEvent.Add(Update); }

// By the second list those of the first have asked for their models.
bool AreShown() { return lists > 1 && InstantiatedObjectManager::instance().PendingCount() == 0; }

// An order, which is sent again when the link breaks.
void SendTo(Vector2Int cell) {
    RecordMessage@ request = Feed::Request(Code::SendMarchRequest);
    request.fields.Set(4, cell.x);
    request.fields.Set(5, cell.y);
    NetFacade::instance().SendMessage(request);
}

bool IsOnItsWay(Vector2Int target) { return targets.find(target) >= 0; }

void Update() {
    if (Views::map::isOpen && Clock::UnscaledNow() >= nextRequest) {
        nextRequest = Clock::UnscaledNow() + 1;
        Feed::Send(Feed::Request(Code::MarchesRequest));
    }
    for (int i = 0; i < ownRoutes.count(); ++i) {
        MapArmyLine@ route = ownRoutes.GetAt(i);
        route.scrollDeta = (route.scrollDeta + 2 * Clock::Delta()) % 1;  // of the arrows, which repeat
    }
    if (CameraManager::instance().GetCurrentLod() != CameraRunTime::IN_CITY_LOD) batches.OnRender();  // or they would lie across the city
}

void OnList(Record@ list) {
    ++lists;
    targets.resize(0);
    marches.MarkOld();
    lines.MarkOld();
    for (int i = 0; i < ownRoutes.count(); ++i) ownRoutes.GetAt(i).active = false;

    array<Record@>@ records = list.Records(Record::firstList);
    for (uint i = 0; i < records.length(); ++i) {
        PutMarch(records[i]);
        if (records[i].Int(Field::relation) == MapNodeRelation::SELF) PutOwnRoute(records[i]);
        else PutLine(records[i]);
    }

    marches.RemoveOld();
    lines.RemoveOld();
    for (int i = ownRoutes.count() - 1; i >= 0; --i) {
        if (!ownRoutes.GetAt(i).active) ownRoutes.RecycleLine(ownRoutes.GetAt(i));
    }
    ownRoutes.OnViewDistanceChanged(0, 0, 0);  // or it would leave the lines unscaled until the next zoom
    FitOwnRoutes();
}

void PutMarch(Record@ fields) {
    const string key = "" + fields.Int(Field::id);
    if (fields.Int(Field::remaining) == 0 && marches.Get(key) is null) return;  // it has gone into its target
    MapArmyVO@ march;
    const bool isNew = marches.CreateOrRetrive(key, march);
    marches.MarkNew(key);
    if (isNew) march.armyBodyContext = "";
    if (isNew || march.endX != fields.Int(Field::toX) || march.endY != fields.Int(Field::toY)) BeginLeg(march, fields);

    // Only a march that is shown hears of its bubble.
    const string line = march.entity is null ? "" : Language::GetContent(fields.Text(Field::says));
    if (line != march.armyBodyContext) march.ShowBubble(List = {line, 4.0f});
    march.armyBodyContext = line;
}

void BeginLeg(MapArmyVO@ march, Record@ fields) {
    if (fields.Int(Field::result) != Result::None) {
        MapNodeVO@ foe = Nodes::At(Vector2Int(fields.Int(Field::fromX), fields.Int(Field::fromY)));
        march.BattleOver(fields.Int(Field::result) == Result::Won, foe is null ? Language::GetContent("map_foe") : Language::GetContent("map_the_foe", Nodes::NameOf(foe.type())));
    }
    march.UpdateFrom(fields.Int(Field::relation) == MapNodeRelation::SELF ? playerId : "other", fields.Int(Field::fromX), fields.Int(Field::fromY),
                     fields.Int(Field::toX), fields.Int(Field::toY), fields.Int(Field::remaining), fields.Int(Field::total), fields.Int(Field::total), 1,
                     fields.Int(Field::workType), fields.Int(Field::armyType), fields.Int(Field::relation), "2");
}

// ---- Routes

void PutLine(Record@ fields) {
    const string key = "" + fields.Int(Field::id);
    MapLineVO@ line;
    lines.CreateOrRetrive(key, line);
    line.UpdateFrom(key, fields.Int(Field::fromX), fields.Int(Field::fromY), fields.Int(Field::toX), fields.Int(Field::toY), fields.Int(Field::relation));
    lines.MarkNew(key);
}

void PutOwnRoute(Record@ fields) {
    targets.insertLast(Vector2Int(fields.Int(Field::toX), fields.Int(Field::toY)));
    const float width = 0.36f;
    const Vector3 start = MapUtils::GlobalGridPosToWorldPos(fields.Int(Field::fromX), fields.Int(Field::fromY));
    const Vector3 end = MapUtils::GlobalGridPosToWorldPos(fields.Int(Field::toX), fields.Int(Field::toY));
    for (int i = 0; i < ownRoutes.count(); ++i) {
        MapArmyLine@ route = ownRoutes.GetAt(i);
        if (route.fieldId != fields.Int(Field::id)) continue;
        route.active = true;
        ownRoutes.UpdateLineParam(route, Vector2(start.x, start.y), Vector2(end.x, end.y), width);
        return;
    }
    ownRoutes.AllocateAline(Vector2(start.x, start.y), Vector2(end.x, end.y), width, arrows, fields.Int(Field::id));
}

void FitOwnRoutes() {
    CameraManager@ camera = CameraManager::instance();
    ownRoutes.OnViewDistanceChanged(camera.GetCurrentScale(), camera.GetCurrentLod(), camera.GetCurrentLod());
}

}
