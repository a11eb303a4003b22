// The player's city on the world map: its model, its ground, and the way between tiles and the screen. A view opens the
// map, then this, and adds what lives there:
//
//     OwnCity::Open();
//     Lands::onChanged.insertLast(OnLandChanged);
//     CityAreas::onUnlocked.insertLast(OnAreaUnlocked);
namespace OwnCity {

const Vector2Int cell = WorldMap::home;
const int64 id = 7000000001;  // so large that what is made of it meets no identity of the map's
const Vector2 middle(38, 38);  // of what is unlocked at first, in tiles
const int lastLevel = 4;       // at which ground and walls show

MapCityVOLocal model;
Transform@ container;  // at the pivot; its children have local positions, as CityUtils counts them

void Open() {
    Crowds::Start();
    model.isSelf = true;
    model.cityLevel = 1;
    model.InitCityTileMap();
    @MapCityVOLocal::selfCityLocal = model;
    MapUtils::selfCityX = cell.x;
    MapUtils::selfCityY = cell.y;
    WorldMap::occupants.insertLast(function(x, y) { return CityUtils::InSquareRange(Vector2Int(x, y), cell, 2); });

    @container = World::Create("City").transform;
    container.SetPosition(CityUtils::GetCityPivotPos(cell.x, cell.y));
    container.SetLocalAngles(Vector3(0, 0, 45));
    Place("City/Grounds/CityWilds", Vector2(34, 34));

    PathFinderManager::instance().Initialize(true);
    GameMain::OnUpdateEvent.Add(function() { PathFinderProcessor::instance().Update(); });
    WorldMap::onCameraMoved.insertLast(FollowCamera);
    CityFog::Open();
    CityAreas::Open();
    Lands::Open();
}

// Makes a node the city's.
void Adopt(ZIV::Framework::Map::InnerCityNodeBaseVO@ node) {
    node.isSelf = true;
    node.cityId = "" + id;
    node.cityLongId = id;
    node.cityGlobalX = cell.x;
    node.cityGlobalY = cell.y;
}

SceneObject@ Place(const string&in template, Vector2 tile) {
    SceneObject@ instance = ResourceFacade::instance().LoadTemplate(template);
    instance.transform.SetParent(container, Keep::LocalPose);
    instance.transform.SetLocalPosition(CityUtils::CityGridPosToLocalPos(tile.x, tile.y, 0));
    return instance;
}

Vector3 WorldPosOf(Vector2 tile) {
    const Vector3 local = CityUtils::CityGridPosToLocalPos(tile.x, tile.y, 0);
    return CityUtils::CityFloatGridPosToWorldPos(local.x, local.y, cell.x, cell.y);
}

Vector2Int TileAt(Vector2 pixel) {
    return CityUtils::WorldPostoCityGridPos(CameraUtil::GetWorldPos(WorldMap::camera, pixel, true), cell.x, cell.y);
}

void FollowCamera() {
    CameraManager@ camera = CameraManager::instance();
    SelfCityDataBrdige::isInCity = camera.GetCurrentLod() == CameraRunTime::IN_CITY_LOD;
    container.sceneObject.SetActive(camera.GetCurrentLod() <= lastLevel);
    AreaEvents::FollowCamera(camera.GetCurrentLod());
    CityFog::FollowCamera(camera.GetCurrentScale());
}

}
