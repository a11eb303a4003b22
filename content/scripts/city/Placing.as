// The land that is selected, and the move of a building or of a new road over the tiles.
namespace Placing {

ZIV::Game::Map::City::AbstractBuildingEntity@ selected;  // may be null
bool isPlacing;  // from a move's first step to Confirm or Cancel
bool fits;
double endedAt = -1;  // the last move
Action@ onChanged;

Vector2Int grip;  // from its tile to the finger's
bool isHeld;

void Open() {
    TouchManager@ touches = TouchManager::instance();
    touches.onPress.Add(OnPress);
    touches.onDrag.Add(function(drag) { if (isHeld) MoveTo(OwnCity::TileAt(drag.position) - grip); });
    touches.onUp.Add(function(lift) { Hold(false); });
    touches.onCancel.Add(function(lift) { Hold(false); });
}

// The selected land; null also for a new road, which stands alone.
MapLandVO@ Land() { return selected is null ? null : selected.content; }
CityRoadEntity@ NewRoad() { return Land() is null ? cast<CityRoadEntity>(selected) : null; }

// Null selects none. A move is cancelled.
void Select(MapLandVO@ land) {
    if (isPlacing) Cancel();
    Hold(false);
    if (selected !is null) selected.DeSelect();
    @selected = land is null ? null : Lands::EntityOf(land);
    if (selected !is null) selected.Select();
    Highlight();
}

void BeginRoad(Vector2Int tile) {
    Select(null);
    @selected = CityRoadEntity("road_00", 1, tile.x, tile.y, OwnCity::cell.x, OwnCity::cell.y, null);
    selected.UpdateCameraDistance(CameraManager::instance().GetCurrentScale(), CameraRunTime::IN_CITY_LOD);
    MoveTo(tile);
}

void MoveTo(Vector2Int tile) {
    const int last = CityConst::CityMax - selected.width();
    tile = Vector2Int(Math::Clamp(tile.x, CityConst::CityBorderWidth, last), Math::Clamp(tile.y, CityConst::CityBorderWidth, last));
    if (isPlacing ? tile == selected.gridPos() : tile == selected.gridPos() && NewRoad() is null) return;
    isPlacing = true;
    selected.MoveTo(tile);
    Highlight();
}

void Confirm() {
    if (NewRoad() !is null) Lands::AddRoad(selected.gridPos());
    else Lands::Move(Land(), selected.gridPos());
    selected.ConfirmMove();
    selected.ValidatePosition();
    EndMove();
}

void Cancel() {
    selected.CancelMove();
    EndMove();
}

void EndMove() {
    isPlacing = false;
    endedAt = Clock::UnscaledNow();
    Hold(false);
    if (NewRoad() !is null) {
        selected.Dispose();
        @selected = null;
    }
    Highlight();
}

void Highlight() {
    CityTileHighLighter::Reset(OwnCity::container);
    if (Lands::IsBuilding(Land()) && selected.MainComponent().renderer !is null) {
        selected.MainComponent().renderer.colour = Colour(1, 1, 1, isPlacing ? 0.6f : 1.0f);  // the tiles show through
        selected.MainComponent().renderer.sortingLayer = isPlacing ? "Ground" : "Default";    // which lies above
    }
    if (isPlacing) {
        CityTileHighLighter::ShowCityGrid(OwnCity::WorldPosOf(Vector2(34, 34)));
        TintTiles();
    } else {
        CityTileHighLighter::HideGrid();
        if (selected !is null) CityTileHighLighter::AddHighLight(selected.sceneObject, selected.width()).set_available(true);
    }
    onChanged();
}

void TintTiles() {
    if (NewRoad() !is null) {
        fits = Lands::IsFree(selected.gridPos(), null);
        NewRoad().set_assetStyle(Lands::RoadStyleAt(selected.gridPos()));
        NewRoad().ShowRoadBuildMarker(fits);
        return;
    }
    fits = true;
    for (int i = 0; i < selected.width() * selected.width(); ++i) {
        const Vector2Int offset(i % selected.width(), i / selected.width());
        const bool isFree = Lands::IsFree(selected.gridPos() + offset, Land());
        CityTileHighLighter::AddHightLighter(selected.sceneObject, 1, CityUtils::CityGridPosToLocalPos(offset.x + 0.5f, offset.y + 0.5f, 0), isFree);
        fits = fits && isFree;
    }
}

// A finger that comes down on its picture or tiles, or just beside these, drags it instead of the camera.
void OnPress(const PointerEvent@ press) {
    if (press.isOverGui || FingersOnMap() > 1 || (!Lands::IsBuilding(Land()) && NewRoad() is null)) return;
    grip = OwnCity::TileAt(press.position) - selected.gridPos();
    Hold(CityUtils::ClickedOnBuilding(Vector2Int(-1, -1), selected.width() + 2, grip) || Lands::ShowsAt(Land(), press.position));
}

// Without those that rest on buttons.
int FingersOnMap() {
    int count = 0;
    for (int i = 0; i < Input::touches.Count(); ++i) count += Input::IsOverUi(cast<Touch>(Input::touches[i]).finger) ? 0 : 1;
    return count;
}

void Hold(bool held) {
    if (held == isHeld) return;
    isHeld = held;
    if (held) CameraManager::instance().RemoveGestureHandlers();
    else CameraManager::instance().AddGestureHandlers();
}

}
