// The player's city. Dragging pans and the wheel zooms. A tap selects a building, which can then be dragged or upgraded,
// sends a hero to a free tile, or unlocks an area with a sign. Beyond the city the world's view takes over.
namespace Views::city {

namespace Options {
    // These happen in their order, once the city is there. A tile is written 37,29.
    string unlock;      // areas, such as 19,20
    string select;      // what stands on that tile
    string move;        // that, to this tile
    string road;        // a new one, on that tile
    bool confirm;       // the move or the road
    bool upgrade;       // what is selected
    string send;        // the nearest idle hero, to that tile
    float after = 1.5;  // the picture is taken so many seconds later
    int zoom = 0;       // the level of detail
}

const float flightStep = 0.1f;
const float closeView = 0.23f;  // half the view's height at which the city just fits

SceneObject@ hud;
List@ toUnlock = List();
bool isOpen;
bool jumpsIn;  // and doesn't come by a zoom
Vector3 nearCorner, farCorner;  // of the unlocked areas, in the city's own space

void Open() { Enter(true); }
void ZoomIn() { Enter(false); }

void Enter(bool jumps) {
    Bar::Enter("City", Close, !jumps);
    isOpen = true;
    jumpsIn = jumps;
    WorldMap::Open(OnMapOpened);
}

void Close() {
    isOpen = false;
    if (hud is null) return;
    Placing::Select(null);
    hud.SetActive(false);
    ChatHud::Show(false);
}

void OnMapOpened() {
    if (!isOpen) return;
    const bool isFirst = hud is null;
    if (isFirst) Build();
    hud.SetActive(true);
    ChatHud::Show(true);
    ShowState();
    const float scale = isFirst && Options::zoom > 0 ? WorldMap::ScaleOf(Options::zoom) : ScaleInside();
    if (jumpsIn) WorldMap::JumpTo(OwnCity::WorldPosOf(OwnCity::middle), scale);
    else FitBubbles();
    CameraManager::instance().CameraContext().SetLimit(NearestInCity);
    if (isFirst) GameMain::OnUpdateEvent.Add(AwaitSettling);
}

// What stays on the world.
void Build() {
    OwnCity::Open();
    Placing::Open();
    Heroes::Open();
    OpenHud();
    Nodes::HideHome();
    Upgrades::Begin(OwnCity::model.GetFirstBuildingLand(BuildingMeta::GroupId::InfantryTrainCamp));
    TouchManager::instance().onClick.Add(OnTap);
    WorldMap::onCameraMoved.insertLast(FollowCamera);
    if (!Options::unlock.isEmpty()) @toUnlock = Options::unlock.split(",");
}

void AwaitSettling() {
    if (!WorldMap::IsSettled()) return;
    if (toUnlock.Count() > 0) {
        TryUnlock(CityAreas::all[parseInt(string(toUnlock[0]))]);
        toUnlock.RemoveAt(0);
        return;
    }
    GameMain::OnUpdateEvent.Remove(AwaitSettling);
    Lands::GrowHalls();  // after a jump, the hall's model has come later than the camera
    if (!Options::select.isEmpty()) Placing::Select(Lands::At(TileIn(Options::select)));
    if (!Options::move.isEmpty()) Placing::MoveTo(TileIn(Options::move));
    if (!Options::road.isEmpty()) Placing::BeginRoad(TileIn(Options::road));
    if (Options::confirm) Confirm();
    if (Options::upgrade) TryUpgrade();
    if (!Options::send.isEmpty()) Heroes::Send(TileIn(Options::send));
    Show::Settle(Options::after);
}

Vector2Int TileIn(const string&in option) {
    const List@ numbers = option.split(",");
    return Vector2Int(parseInt(string(numbers[0])), parseInt(string(numbers[1])));
}

// ---- The HUD

void OpenHud() {
    @hud = ResourceFacade::instance().LoadTemplate("City/CityHud");
    UIManager::AddUIChild(hud, true);
    OnButton("home", function(button) { FlyIn(); });
    OnButton("world", function(button) { FlyTo(WorldMap::ScaleOf(CameraRunTime::MAP_VIEW_LEVEL_0)); });
    OnButton("road", BeginRoad);
    OnButton("upgrade", function(button) { if (!IsSecondTap()) TryUpgrade(); });
    OnButton("cancel", function(button) { Placing::Cancel(); });
    OnButton("confirm", function(button) { Confirm(); });
    CityAreas::onUnlocked.insertLast(function(area) { CountAreas(); });
    CityAreas::onUnlocked.insertLast(function(area) { MeasureCity(); });
    MeasureCity();
    @Upgrades::onFinished = function(land) { Say("city_reached", NameOf(land), "" + land.level); };
    @Placing::onChanged = ShowState;
    CountAreas();
    ShowState();
}

SceneObject@ Part(const string&in path) { return hud.transform.Find(path).sceneObject; }
void OnButton(const string&in name, SceneObjectAction@ handler) { WidgetListener::Get(Part("bottom/" + name)).onClick.Add(handler); }
void Say(const string&in key, const string&in what = "", const string&in level = "") { Part("bottom/line").Get<Label>().SetText(Language::GetContent(key, what, level)); }
void CountAreas() { Part("top/areas").Get<Label>().SetText(Language::GetContent("city_areas", "" + CityAreas::unlockedCount, "64")); }

string NameOf(MapLandVO@ land) {
    const string name = Lands::IsBuilding(land) ? land.buildingMeta.name() : Language::GetContent(Lands::IsRoad(land) ? "city_road" : land.eventTableMeta.name);
    return "[FFD257]" + name + "[-]";
}

void ShowState() {
    Part("bottom/road").SetActive(!Placing::isPlacing);
    Part("bottom/upgrade").SetActive(!Placing::isPlacing);
    Part("bottom/cancel").SetActive(Placing::isPlacing);
    Part("bottom/confirm").SetActive(Placing::isPlacing);
    Part("bottom/confirm").Get<SpriteWidget>().SetSprite(Placing::fits ? "button_green" : "button_grey");

    MapLandVO@ land = Placing::Land();
    if (Placing::isPlacing) Say(Placing::fits ? "city_fits" : "city_no_room");
    else if (land is null) Say("city_hint");
    else Say(Lands::IsBuilding(land) ? "city_building" : "city_thing", NameOf(land), "" + land.level);
}

// Road and Upgrade take the places of Cancel and Confirm, so a double tap on these ends on them.
bool IsSecondTap() { return Clock::UnscaledNow() < Placing::endedAt + 0.8f; }

// It begins in the middle of the view.
void BeginRoad(SceneObject@) {
    if (!IsSecondTap()) Placing::BeginRoad(Lands::FreeTileNear(OwnCity::TileAt(WorldMap::camera.PixelRect().Centre())));
}

// ---- The camera

// Far enough for the walls to fit into a narrow screen. The field of view grows with the distance.
float ScaleInside() {
    const float shape = float(Screen::Current().height) / Screen::Current().width * 9 / 16;
    return CameraRunTime::DEFAULT_ENTER_CITY_SCALE * (1 + Math::Clamp(shape - 1, 0.0f, 1.0f) / 2);
}

void FlyIn() { FlyTo(ScaleInside()); }
void FlyTo(float scale) { CameraManager::instance().MoveCameraToPositionWithScale(OwnCity::WorldPosOf(OwnCity::middle), scale, flightStep); }

void FollowCamera() {
    if (!isOpen) return;
    if (!SelfCityDataBrdige::isInCity) {
        Views::map::ZoomOut();
        return;
    }
    FitBubbles();
}

// From further away they shrink with the houses, or they would cover them.
void FitBubbles() {
    const float view = CameraManager::instance().GetCurrentScale() * tan(WorldMap::camera.fieldOfView * Math::Pi() / 360);
    HUDRoot::mainCityUIScaleRoot.transform.SetLocalScale(Vector3::One() * Math::Min(closeView / view, 1.0f));
}

// The camera stays over the unlocked areas, and what lies between them.
Vector3 NearestInCity(Vector3 place) {
    const Vector3 local = OwnCity::container.ToLocal(place);
    return OwnCity::container.ToWorld(Vector3(Math::Clamp(local.x, nearCorner.x, farCorner.x), Math::Clamp(local.y, nearCorner.y, farCorner.y), local.z));
}

void MeasureCity() {
    nearCorner = Vector3::One();
    farCorner = -nearCorner;
    for (uint i = 0; i < CityAreas::all.length(); ++i) {
        if (!CityAreas::IsUnlocked(CityAreas::all[i])) continue;
        const Vector3 area = OwnCity::container.ToLocal(CityAreas::all[i].centerWorldPosition);
        nearCorner = Vector3(Math::Min(nearCorner.x, area.x), Math::Min(nearCorner.y, area.y), 0);
        farCorner = Vector3(Math::Max(farCorner.x, area.x), Math::Max(farCorner.y, area.y), 0);
    }
}

// ---- Taps

void OnTap(const PointerEvent@ tap) {
    if (!isOpen || CameraManager::instance().IsMoving) return;
    const Vector2Int tile = OwnCity::TileAt(tap.position);
    if (Placing::isPlacing) {
        const int half = Placing::selected.width() / 2;
        if (!Lands::ShowsAt(Placing::Land(), tap.position)) Placing::MoveTo(tile - Vector2Int(half, half));
        return;
    }
    MapLandVO@ land = Lands::Under(tap.position);
    Placing::Select(land);
    UnlockLandVO@ area = CityAreas::At(tile);
    if (area is null || Lands::Stands(land)) return;
    if (!CityAreas::IsUnlocked(area)) TryUnlock(area);
    else if (!Heroes::Send(tile) && land is null) Say("city_no_hero");
}

void TryUnlock(UnlockLandVO@ area) {
    const bool can = CityAreas::CanUnlock(area);
    if (can) CityAreas::Unlock(area);
    Say(can ? "city_area_won" : "city_area_far", area.metaId);
}

void Confirm() {
    if (Placing::fits) Placing::Confirm();
    else Say("city_no_room_yet");
}

void TryUpgrade() {
    MapLandVO@ land = Placing::Land();
    if (!Lands::IsBuilding(land)) Say("city_select_first");
    else if (Upgrades::IsUnderWay(land)) Say("city_under_way", NameOf(land));
    else if (Upgrades::NextLevel(land) is null) Say("city_last_level", NameOf(land));
    else {
        Placing::Select(null);
        Upgrades::Begin(land);
        Say("city_hammer");
    }
}

}
