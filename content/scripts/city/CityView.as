// The player's city. Dragging pans, the wheel zooms, and a tap on an area with a sign unlocks it.
namespace Views::city {

namespace Options {
    string unlock;      // areas, such as 19,20: one after the other, once the city is there
    float after = 1.5;  // the picture is taken so many seconds after the last
    int zoom = 0;       // the level of detail
}

const float flightStep = 0.1f;
const float reach = 0.4f;  // of the camera, from the city's middle

SceneObject@ hud;
List@ toUnlock = List();

void Open() { WorldMap::Open(OnMapOpened); }

void OnMapOpened() {
    OwnCity::Open();

    // Not yet: the buildings, for which this picture of the hall stands in.
    OwnCity::Place("City/Grounds/event_hall", Vector2(34.5f, 34.5f));

    @hud = ResourceFacade::instance().LoadTemplate("City/CityHud");
    UIManager::AddUIChild(hud, true);
    WidgetListener::Get(Part("bottom/home")).onClick.Add(function(button) { FlyTo(CameraRunTime::DEFAULT_ENTER_CITY_SCALE); });
    WidgetListener::Get(Part("bottom/world")).onClick.Add(function(button) { FlyTo(WorldMap::ScaleOf(CameraRunTime::MAP_VIEW_LEVEL_0)); });
    CityAreas::onUnlocked.insertLast(function(area) { CountAreas(); });
    CountAreas();

    TouchManager::instance().onClick.Add(OnTap);
    WorldMap::onCameraMoved.insertLast(KeepCameraOverCity);
    CameraManager::instance().MoveCameraQuickToPosition(OwnCity::WorldPosOf(OwnCity::middle));
    if (Options::zoom > 0) CameraManager::instance().ChangeCameraScale(WorldMap::ScaleOf(Options::zoom));
    if (!Options::unlock.isEmpty()) @toUnlock = Options::unlock.split(",");
    GameMain::OnUpdateEvent.Add(AwaitSettling);
}

void AwaitSettling() {
    if (!WorldMap::IsSettled()) return;
    if (toUnlock.Count() > 0) {
        TryUnlock(CityAreas::all[parseInt(string(toUnlock[0]))]);
        toUnlock.RemoveAt(0);
        return;
    }
    GameMain::OnUpdateEvent.Remove(AwaitSettling);
    Show::Settle(Options::after);
}

SceneObject@ Part(const string&in path) { return hud.transform.Find(path).sceneObject; }
void Say(const string&in text) { Part("bottom/line").Get<Label>().SetText(text); }
void CountAreas() { Part("top/areas").Get<Label>().SetText(CityAreas::unlockedCount + " of 64 areas"); }

void FlyTo(float scale) { CameraManager::instance().MoveCameraToPositionWithScale(OwnCity::WorldPosOf(OwnCity::middle), scale, flightStep); }

void KeepCameraOverCity() {
    const Vector3 middle = MapUtils::GlobalGridPosToWorldPos(OwnCity::cell.x, OwnCity::cell.y);
    const Vector3 away = CameraManager::instance().GetCameraPosition() - middle;
    if (!SelfCityDataBrdige::isInCity || away.Length() <= reach + 0.0001f) return;
    CameraManager::instance().MoveCameraQuickToPosition(middle + away * (reach / away.Length()));
}

void OnTap(const PointerEvent@ tap) {
    if (CameraManager::instance().IsMoving || !SelfCityDataBrdige::isInCity) return;
    UnlockLandVO@ area = CityAreas::At(OwnCity::TileAt(tap.position));
    if (area !is null && !CityAreas::IsUnlocked(area)) TryUnlock(area);
}

void TryUnlock(UnlockLandVO@ area) {
    const bool can = CityAreas::CanUnlock(area);
    if (can) CityAreas::Unlock(area);
    Say("[FFD257]Area " + area.metaId + "[-] " + (can ? "is yours now" : "doesn't lie at your walls"));
}

}
