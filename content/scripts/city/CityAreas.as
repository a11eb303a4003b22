// The city's 64 areas. One that shares a side with an unlocked one can be unlocked, for nothing; walls stand wherever
// the unlocked ones end.
namespace CityAreas {

const array<int> unlockedAtFirst = {27, 28, 35, 36, 37, 44, 45};
const int locked = 1;

// By an area's side.
const array<int> outward = {CityDirection::LEFT, CityDirection::BOTTOM, CityDirection::RIGHT, CityDirection::TOP};

funcdef void AreaAction(UnlockLandVO@ area);
array<AreaAction@> onUnlocked;

array<UnlockLandVO@> all;
AreaCornerMap corners;
int unlockedCount;

void Open() {
    WorldMap::AddLayer(MapObjectDisplayType::CITY_WALL, CityWalls::Pool(), ZIV::Framework::Map::CityWallVOContent::instance());
    ZIV::Framework::Map::MapManager::instance().AddPool(MapObjectDisplayType::CITY_UNLOCK_AREA, CityUnlockEntityPool());
    for (int id = 0; id < 64; ++id) all.insertLast(Make(id));
    for (uint i = 0; i < unlockedAtFirst.length(); ++i) Clear(all[unlockedAtFirst[i]], 0);
    Refresh(all, false);
    KeepTemplates();
}

// Or unlocking would read their bundles again, in the middle of a frame.
void KeepTemplates() {
    List templates = LocalProjectAssetPath::Templates::IRON_WALLS;
    templates.Add(LocalProjectAssetPath::Templates::DOOR_PATH);
    templates.Add(LocalProjectAssetPath::Templates::FOG_OF_WAR_REVEAL);
    for (int i = 0; i < templates.Count(); ++i) ResourceFacade::instance().LoadTemplateWithoutInstantiate(string(templates[i]));
}

UnlockLandVO@ Make(int id) {
    UnlockLandVO area;
    OwnCity::Adopt(area);
    const Vector2Int corner = CityUtils::UnlockIdToCoordinate(id);
    area.set_x(corner.x);
    area.set_y(corner.y);
    area.set_gridSize(CityConst::UNLOCK_AREA_SIZE);
    area.set_index(id);
    area.metaId = "" + id;
    area.identity = CityUtils::GetClientEntityId(8191 - id, OwnCity::id);  // above all tile indices
    area.displayType = MapObjectDisplayType::CITY_UNLOCK_AREA;
    area.state = locked;
    @area.cornerMap = corners;
    AreaEvents::Equip(area);
    area.RectifyCoorinateInfo();
    area.UpdateQuadTreePosAndDisplayData();
    OwnCity::model.unlockLands[area.metaId] = @area;
    return area;
}

// Both may give null.
UnlockLandVO@ At(Vector2Int tile) {
    return CityUtils::PositonInCityRange(tile.x, tile.y) ? all[CityUtils::GetUnlockIntIdByCoordinate(tile.x, tile.y)] : null;
}
UnlockLandVO@ Beside(UnlockLandVO@ area, int direction) {
    const int id = CityUtils::GetCityUnlockAreaNeighbour(direction, area.index());
    return id < 0 ? null : all[id];
}

bool IsUnlocked(UnlockLandVO@ area) { return area !is null && area.state == UnlockLandVO::StatusLocal::unlocked; }

// A bit for each side behind which an unlocked area lies.
int OpenSides(UnlockLandVO@ area) {
    int sides = 0;
    for (int side = 0; side < 4; ++side) {
        if (IsUnlocked(Beside(area, outward[side]))) sides |= 1 << side;
    }
    return sides;
}

bool CanUnlock(UnlockLandVO@ area) { return area !is null && !IsUnlocked(area) && OpenSides(area) != 0; }

void Unlock(UnlockLandVO@ area) {
    area.isNewExplored = true;
    Clear(area, CityFog::liftSeconds);
    array<UnlockLandVO@> around = {area};
    for (int direction = 1; direction <= 8; ++direction) {
        if (Beside(area, direction) !is null) around.insertLast(Beside(area, direction));
    }
    Refresh(around, true);
    for (uint i = 0; i < onUnlocked.length(); ++i) onUnlocked[i](area);
}

void Clear(UnlockLandVO@ area, float seconds) {
    ++unlockedCount;
    area.state = UnlockLandVO::StatusLocal::unlocked;
    area.fogRevealed = true;
    area.AddChange(UnlockLandVOField::ON_STATE_CHANGE);
    UnlockLandVO::unlockAreaFlag |= int64(1) << area.index();
    OwnCity::Place("City/Grounds/AreaLawn", Vector2(area.centerX, area.centerY));
    CityFog::Lift(area, seconds);
}

// In three rounds, since a corner needs the edges of both its areas, and an edge the turns at both its corners.
void Refresh(array<UnlockLandVO@>@ areas, bool animated) {
    for (uint i = 0; i < areas.length(); ++i) {
        if (IsUnlocked(areas[i])) Enclose(areas[i], animated);
    }
    for (uint i = 0; i < areas.length(); ++i) areas[i].SetFogStyle(false);
    for (uint i = 0; i < areas.length(); ++i) {
        CityFog::Show(areas[i]);
        AreaEvents::Show(areas[i]);
    }
    for (uint i = 0; i < all.length(); ++i) CityWalls::Mark(all[i]);  // a wall that went may have shared a cell
}

void Enclose(UnlockLandVO@ area, bool animated) {
    const int open = OpenSides(area);
    for (int side = 0; side < 4; ++side) {
        if (open & (1 << side) != 0) area.RemoveEdge(side);
        else area.AddEdge(side);
    }
    CityWalls::Build(area, open, animated);
}

}
