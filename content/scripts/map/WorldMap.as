// The ground that every view of the world stands on: camera, terrain, scenery, clouds and effects. A view opens it,
// adds its own layers, and listens to it:
//
//     WorldMap::Open(OnMapOpened);                                        // and there:
//     WorldMap::AddLayer(MapObjectDisplayType::CITY, CityPool(), CityContent());
//     WorldMap::JumpTo(WorldMap::home, 5);
//
// It stays when its view is left, and is there at once for the next one.
namespace WorldMap {

const Vector2Int home(600, 600);  // the origin of the world, in the player's block

// Sprites of the scenery make way where one of these says that something stands.
funcdef bool CellTest(int x, int y);
array<CellTest@> occupants;

// Called in each frame in which the camera has moved.
array<Action@> onCameraMoved;

Camera@ camera;  // null until it is open
Action@ opened;
bool isOpening;
Mesh@ maskMesh;
Vector3 lastPosition;
float lastScale = -1;

void Open(Action@ done) {
    @opened = done;
    if (camera !is null) done();
    else if (!isOpening) Downloads::Init(LoadBlockedCells);
    isOpening = true;
}

void LoadBlockedCells() {
    TerrainComponent::InitMaterials();
    MultipleAsyncResLoadRequest().LoadAsync(MapWorldContent::instance().GetLoadResourceList(), OnBlockedCells);
}

void OnBlockedCells(const List@ resources) {
    MapWorldContent::instance().OnLoadResourcesComplete(resources);
    MapUtils::userMapCityX = home.x;
    MapUtils::userMapCityY = home.y;
    StartCamera();
    AddGround();
    EffectManager::instance().Initialize();
    MapWorldNPCManager::instance().Initialize();  // and with it the clouds
    TouchManager::instance().Start();
    GameMain::OnUpdateEvent.Add(Update);
    opened();
}

void StartCamera() {
    @camera = MainCameraManager::Instance().LogicMainCamera;
    CameraConfig@ config = CameraRunTime::config();
    CameraManager@ manager = CameraManager::instance();
    manager.OnViewDistanceChanged.Add(OnViewDistanceChanged);
    manager.Initialize(camera, Vector3(), config, 0, config.DEFAULT_MAX_SCALE);
    manager.AddGestureHandlers();
}

void AddGround() {
    const Vector3 corner = MapUtils::GlobalGridToMinimum(0, 0);
    ZIV::Framework::Map::QuadtreeManager::instance().CreateRoot(Vector2(corner.x, corner.y));

    AddLayer(MapObjectDisplayType::TERRAIN, MapTerrainEntityPool(), MapTerrainVOContent::instance());
    MapTerrainVOContent::instance().Initialise(home.x, home.y);

    MapWorldContent@ scenery = MapWorldContent::instance();
    AddLayer(MapObjectDisplayType::MOUNTAIN, MapWorldEntityPool(), scenery);
    scenery.LoadAssetIdMap();
    scenery.BindNodeContainsFunc(IsOccupied);

    @maskMesh = MapMaskUtil::CreateMapMaskMesh();
    @ResourceFacade::instance().LoadTemplate("WorldMap/MapMask").Get<MeshHolder>().mesh = maskMesh;
}

// The content puts elements on the map; each display record of that type gets an entity of the pool.
void AddLayer(MapObjectDisplayType type, ZIV::Framework::Map::MapEntityPool@ pool, ZIV::Framework::Map::IMapContent@ content) {
    ZIV::Framework::Map::MapManager::instance().AddPool(type, pool);
    ZIV::Framework::Map::MapContents::instance().AddContents(content);
}

bool IsOccupied(int x, int y) {
    for (uint i = 0; i < occupants.length(); ++i) {
        if (occupants[i](x, y)) return true;
    }
    return false;
}

// ---- The camera

Vector2Int CellInView() {
    const Vector3 position = CameraManager::instance().GetCameraPosition();
    return MapUtils::WorldPosToGlobalGridPos(position.x, position.y);
}

// A little way into the level, so that a pinch may go either way.
float ScaleOf(int level) {
    const int last = CameraRunTime::MaxLod() - 1;
    level = Math::Clamp(level, 0, last);
    return Math::Lerp(CameraRunTime::GetCameraScale(level), CameraRunTime::GetCameraScale(Math::Min(level + 1, last)), 0.2f);
}

void JumpTo(Vector2Int cell, int level) { JumpTo(MapUtils::GlobalGridPosToWorldPos(cell.x, cell.y), ScaleOf(level)); }

void JumpTo(Vector3 place, float scale) {
    ReleaseCamera(false);
    CameraManager::instance().MoveCameraQuickToPosition(place);
    CameraManager::instance().ChangeCameraScale(scale);
}

// Whether the picture, which faces the camera, is opaque on that pixel of the screen.
bool ShowsAt(SpriteRenderer@ picture, Vector2 pixel) {
    const Sprite@ sprite = picture.GetSprite();
    if (sprite is null) return false;
    const Vector3 place = picture.transform.Position(), side = camera.transform.Right() * picture.transform.WorldScale().x;
    const Vector3 pivot = camera.ToScreen(place);
    const float unit = camera.ToScreen(place + side).x - pivot.x;  // in the screen's pixels
    const Vector2 at = sprite.PivotPixels() + (pixel - Vector2(pivot.x, pivot.y)) * (sprite.pixelsPerUnit / unit);
    if (!Rect(0, 0, sprite.rect.width, sprite.rect.height).Contains(at)) return false;
    return sprite.texture.Pixel(int(sprite.rect.x + at.x), int(sprite.rect.y + at.y)).a > 0.5f;
}

// From the view before: it may go anywhere again and follows the fingers. What moves it ends, unless it `flies` on.
void ReleaseCamera(bool flies) {
    if (camera is null) return;
    CameraManager@ manager = CameraManager::instance();
    manager.CameraContext().SetLimit(null);
    if (flies) return;
    manager.CancelMove();
    manager.RemoveGestureHandlers();
    manager.AddGestureHandlers();
}

void OnViewDistanceChanged(float distance, int oldLevel, int level) {
    if (level != oldLevel) ZIV::Framework::Map::MapManager::instance().UpdateLod(oldLevel, level);
    ZIV::Framework::Map::MapManager::instance().UpdateCameraDistance(distance, level);
}

// ---- Each frame

void Update() {
    CameraManager@ manager = CameraManager::instance();
    manager.Update();
    if (manager.GetCameraPosition() != lastPosition || manager.GetCurrentScale() != lastScale) {
        lastPosition = manager.GetCameraPosition();
        lastScale = manager.GetCurrentScale();
        AudioFacade::SetAudioListenerPos(lastPosition);
        ReportViewport(manager.GetCurrentLod());
        for (uint i = 0; i < onCameraMoved.length(); ++i) onCameraMoved[i]();
    }
    ZIV::Framework::Map::MapManager::instance().Update();
}

void ReportViewport(int level) {
    float xMin = lastPosition.x, xMax = xMin, yMin = lastPosition.y, yMax = yMin;
    CameraUtil::GetViewPortWorldPos(camera, Screen::Current().width, Screen::Current().height, xMin, yMin, xMax, yMax);

    // Cells and the plane count x the other way.
    const Vector2Int first = MapUtils::WorldPosToGlobalGridPos(xMax, yMin), last = MapUtils::WorldPosToGlobalGridPos(xMin, yMax);
    ZIV::Framework::Map::MapManager::instance().UpdateViewport(RectInt(first.x, first.y, last.x - first.x, last.y - first.y),
                                          Rect(-xMax, yMin, xMax - xMin, yMax - yMin), lastScale, level);
}

// Whether all that is in view has arrived.
bool HasArrived() {
    return lastScale > 0 && !MapWorldContent::instance().IsLoading() && InstantiatedObjectManager::instance().PendingCount() == 0;
}

// Nor does anything move: with marches on it a map never settles.
bool IsSettled() { return HasArrived() && ZIV::Framework::Map::MapManager::instance().IsSettled(); }

}
