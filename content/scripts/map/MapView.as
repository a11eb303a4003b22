// The world map. Dragging pans, the wheel zooms, and a tap names the cell and selects its node, and a second one sends a
// march there. Zooming in on the player's city enters it.
namespace Views::map {

namespace Options {
    int zoom = 4;  // the level of detail, 0 to 8
    int x = WorldMap::home.x, y = WorldMap::home.y;
    string daytime;       // morning, day, evening or night, for good
    float marching = 0.5f;  // the seconds that the marches go before a picture is taken
}

const Vector2Int fogCell(617, 642), coastCell(2, 2);
const float flightStep = 0.12f;

FogPatch@ fog;
MapHud@ hud;
Vector2Int tapped(-1, -1);

bool isOpen;
bool jumpsThere;  // and doesn't come by a zoom
bool wasOutside;

void Open() { Enter(true); }
void ZoomOut() { Enter(false); }

void Enter(bool jumps) {
    Bar::Enter("World", Close, !jumps);
    isOpen = true;
    jumpsThere = jumps;
    wasOutside = !jumps;
    WorldMap::Open(OnMapOpened);
}

void Close() {
    isOpen = false;
    if (hud is null) return;
    hud.Show(false);
    ChatHud::Show(false);
}

void OnMapOpened() {
    if (!isOpen) return;
    const bool isFirst = hud is null;
    if (isFirst) Build();
    hud.Show(true);
    ChatHud::Show(true);
    if (jumpsThere) WorldMap::JumpTo(Vector2Int(Options::x, Options::y), Options::zoom);
    if (isFirst) GameMain::OnUpdateEvent.Add(AwaitSettling);
}

// What stays on the world.
void Build() {
    Nodes::Open();
    @Nodes::onBubbleTapped = function(event) { hud.Say(Language::GetContent("map_gift", MapHud::Coordinates(Vector2Int(event.x, event.y)))); };
    Feed::Open();
    Marches::Open();
    Territory::Open();
    Daylight::Open(Options::daytime);
    @fog = FogPatch(fogCell, Vector2(17, 22));
    Hordes::Open();

    @hud = MapHud();
    hud.Say(Language::GetContent("map_hint"));
    hud.OnButton("home", function(button) { GoHome(); });
    hud.OnButton("fog", function(button) { FlyTo(fogCell - Vector2Int(12, 16)); });
    hud.OnButton("coast", function(button) { FlyTo(coastCell); });
    hud.OnButton("closer", function(button) { ZoomBy(-1); });
    hud.OnButton("further", function(button) { ZoomBy(1); });
    ApplicationFacade::instance().RegisterObserver("ShowNotice", hud, function(notice) { hud.Say(string(notice.body)); });
    TouchManager::instance().onClick.Add(OnTap);
    WorldMap::onCameraMoved.insertLast(FollowCamera);
}

// The clouds begin after a second. With marches on it a map never settles, so they come last.
void AwaitSettling() {
    const bool awaitsCloud = CameraManager::instance().GetCurrentLod() >= CameraRunTime::MAP_VIEW_LEVEL_0 &&
                             MapCloudManager::instance().cloudList().Count() == 0;
    if (awaitsCloud || !Feed::IsSettled() || !Territory::isBuilt || !WorldMap::IsSettled()) return;
    GameMain::OnUpdateEvent.Remove(AwaitSettling);
    Marches::Start();
    GameMain::OnUpdateEvent.Add(AwaitMarches);
}

void AwaitMarches() {
    if (!Marches::AreShown()) return;
    GameMain::OnUpdateEvent.Remove(AwaitMarches);
    Show::Settle(Options::marching);
}

void FollowCamera() {
    if (!isOpen) return;
    const bool isOutside = CameraManager::instance().GetCurrentLod() != CameraRunTime::IN_CITY_LOD;
    const Vector2Int away = WorldMap::CellInView() - WorldMap::home;
    if (wasOutside && !isOutside && abs(away.x) <= 1 && abs(away.y) <= 1) Views::city::ZoomIn();
    wasOutside = isOutside;
}

// The second time, into the city.
void GoHome() {
    if (WorldMap::CellInView() == WorldMap::home) Views::city::FlyIn();
    else FlyTo(WorldMap::home);
}

void FlyTo(Vector2Int cell) {
    CameraManager::instance().MoveCameraToGrid(cell, flightStep, function(arrived, position) {
        if (arrived) hud.Say(Describe(WorldMap::CellInView()));
    });
}

// As near as a pinch comes, and over the city into that.
void ZoomBy(int levels) {
    CameraManager@ camera = CameraManager::instance();
    const int level = camera.GetCurrentLod() + levels;
    if (level >= CameraRunTime::OUT_CITY_LOD_2) camera.MoveCameraScaleTo(WorldMap::ScaleOf(level), flightStep);
    else if (WorldMap::CellInView() == WorldMap::home) Views::city::FlyIn();
    else hud.Say(Language::GetContent("map_only_own"));
}

// That of the player's city or the node that is seen there, or else of the land.
Vector2Int CellUnder(Vector2 pixel) {
    const Vector2Int cell = MapUtils::GetGlobalGridPosFromScreenPos(pixel);
    if (!Nodes::showsHome && (Lands::Under(pixel) !is null || CityAreas::IsUnlocked(CityAreas::At(OwnCity::TileAt(pixel))))) return WorldMap::home;
    MapNodeVO@ node = Nodes::SeenAt(pixel);
    if (node is null) @node = Nodes::At(cell);
    return node is null ? cell : Vector2Int(node.x, node.y);
}

void OnTap(const PointerEvent@ tap) {
    if (!isOpen || CameraManager::instance().IsMoving) return;  // it only stopped a glide
    const Vector2Int cell = CellUnder(tap.position);
    const float size = Math::Max(1.0f, CameraManager::instance().GetCurrentScale() / 30);
    EffectManager::instance().Spawn("Effects/Map/effect_map_tap", MapUtils::GlobalGridPosToWorldPos(cell.x, cell.y), size, 2);
    Nodes::Select(Nodes::At(cell));
    const bool sends = cell == tapped && CanMarchTo(cell);
    if (sends && ClientStateManager::state != ClientState::Playing) {
        hud.Say(Language::GetContent("map_no_link"));
        return;
    }
    tapped = sends ? Vector2Int(-1, -1) : cell;
    if (sends) Marches::SendTo(cell);
    hud.Say(sends ? Language::GetContent("map_sent", MapHud::Coordinates(cell)) : Describe(cell) + (CanMarchTo(cell) ? " " + Language::GetContent("map_again") : ""));
}

bool IsOnMap(Vector2Int cell) { return RectInt(0, 0, MapPlaceConfig::mapBlockGridWidth, MapPlaceConfig::mapBlockGridHeight).Contains(cell); }
bool CanMarchTo(Vector2Int cell) { return cell != WorldMap::home && IsOnMap(cell) && !fog.Covers(cell.x, cell.y) && MapWorldContent::instance().IsGridFree(cell.x, cell.y); }

string Describe(Vector2Int cell) { return Territory::Describe(cell, "[FFD257]" + NameOf(cell) + "[-]", MapHud::Coordinates(cell)); }

string NameOf(Vector2Int cell) {
    if (!IsOnMap(cell)) return Language::GetContent("map_sea");
    if (fog.Covers(cell.x, cell.y)) return Language::GetContent("button_Fog");
    if (cell == WorldMap::home) return Language::GetContent("city_title");
    MapNodeVO@ node = Nodes::At(cell);
    if (node !is null) return Nodes::Describe(node);
    return Language::GetContent(MapWorldContent::instance().IsGridFree(cell.x, cell.y) ? "map_open" : "map_impassable");
}

}
