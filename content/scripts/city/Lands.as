// What stands on the city's tiles: buildings, roads and covers, laid out from Layouts/CityLayout and the tables. Each is
// in the model, on its tiles, and, unless it is a road, in the path grid.
namespace Lands {

funcdef void LandAction(MapLandVO@ land);
array<LandAction@> onChanged;  // one was added or moved

array<MapLandVO@> all;

const int lastLevel = 2;  // at which they show; the hall always does
const array<Vector2Int> roadSteps = {Vector2Int(1, 0), Vector2Int(0, 1), Vector2Int(-1, 0), Vector2Int(0, -1)};  // by a style's bit

void Open() {
    CitySpriteSetter(OwnCity::container, ResourceFacade::instance().LoadTemplate("CityBuilding/CitySpritePack").Get<AdvancedEngineSpritePack>());
    @ResourceFacade::MainProjectDownloadMergeResGroupsWithUIArray = function(groups, progress, finished, data) {
        finished(GameUpdate::Result::Succeed, 0, groups[0]);  // the sample ships all its models
        return true;
    };
    ZIV::Framework::Map::MapManager@ map = ZIV::Framework::Map::MapManager::instance();
    map.AddPool(MapObjectDisplayType::DEFAULT_BUILDING, Buildings::Pool());
    map.AddPool(MapObjectDisplayType::CITY_HALL, CityHallEntityPool());
    map.AddPool(MapObjectDisplayType::CITY_FARM, CityFarmEntityPool());
    map.AddPool(MapObjectDisplayType::ROAD, CityRoadEntityPool());
    map.AddPool(MapObjectDisplayType::DEFAULT_CITY_COVER, DefaultCoverEntityPool());
    WorldMap::onCameraMoved.insertLast(GrowHalls);
    CityAreas::onUnlocked.insertLast(OnAreaUnlocked);
    TextAsset@ layout = ResourceFacade::instance().LoadTextAsset("Layouts/CityLayout");
    LayOut(layout.Text());
    ResourceFacade::instance().Unload(layout);
}

void LayOut(const string&in file) {
    const List@ parts = file.split("---\n");
    const List@ lines = string(parts[0]).split("\n"), rows = string(parts[1]).Trim().split("\n");
    Map legend;
    for (int i = 0; i < lines.Count(); ++i) {
        const List@ words = string(lines[i]).split(" ");
        if (words.Count() == 3) legend[words[0]] = lines[i];
    }
    const List@ origin = string(legend["origin"]).split(" ");
    const Vector2Int first(parseInt(string(origin[1])), parseInt(string(origin[2])));
    for (int y = 0; y < rows.Count(); ++y) {
        const string row = string(rows[rows.Count() - 1 - y]);
        for (int x = 0; x < int(row.length()); ++x) {
            const string sign = row.substr(x, 1);
            if (sign == "#") AddRoad(first + Vector2Int(x, y));
            if (!legend.Has(sign)) continue;
            const List@ meaning = string(legend[sign]).split(" ");
            if (string(meaning[1]) == "cover") AddCover(string(meaning[2]), first + Vector2Int(x, y));
            else AddBuilding(string(meaning[2]), first + Vector2Int(x, y));
        }
    }
}

void GrowHalls() {
    CameraManager@ camera = CameraManager::instance();
    for (int i = 0; i < CityUtils::scalingCities.Count(); ++i) {
        CityHallEntity@ hall = cast<CityHallEntity>(CityUtils::scalingCities[i]);
        hall.SortOrder = 1;  // from outside it covers the walls
        hall.UpdateViewDistance(camera.GetCurrentScale(), camera.GetCurrentLod());
    }
}

// ---- Questions

MapLandVO@ At(Vector2Int tile) { return OwnCity::model.GetMapLand(tile.x, tile.y); }
Vector2Int TileOf(MapLandVO@ land) { return Vector2Int(land.x(), land.y()); }
bool IsRoad(MapLandVO@ land) { return land !is null && land.displayType == MapObjectDisplayType::ROAD; }
bool Stands(MapLandVO@ land) { return land !is null && !IsRoad(land); }
bool IsBuilding(MapLandVO@ land) { return land !is null && land.buildingMeta !is null; }

// But for that land, which may be null.
bool IsFree(Vector2Int tile, MapLandVO@ except) { return CityAreas::IsUnlocked(CityAreas::At(tile)) && (At(tile) is null || At(tile) is except); }

// The given one, if all are taken.
Vector2Int FreeTileNear(Vector2Int wanted) {
    Vector2Int nearest = wanted;
    float least = CityConst::CityLogicWidth * 2;
    for (int i = 0; i < CityConst::CityLogicWidth * CityConst::CityLogicWidth; ++i) {
        const Vector2Int tile(i % CityConst::CityLogicWidth, i / CityConst::CityLogicWidth);
        const float distance = Vector2(tile.x - wanted.x, tile.y - wanted.y).Length();
        if (distance >= least || !IsFree(tile, null)) continue;
        nearest = tile;
        least = distance;
    }
    return nearest;
}

// What a finger touches within the walls: the foremost whose picture lies there, or else what has that tile.
MapLandVO@ Under(Vector2 pixel) {
    MapLandVO@ foremost = null;
    float least = WorldMap::camera.farClip;
    for (uint i = 0; i < all.length(); ++i) {
        if (!all[i].unlocked || !ShowsAt(all[i], pixel)) continue;
        const float distance = WorldMap::camera.ToScreen(PictureOf(all[i]).transform.Position()).z;
        if (distance >= least) continue;
        @foremost = all[i];
        least = distance;
    }
    if (foremost !is null) return foremost;
    MapLandVO@ land = At(OwnCity::TileAt(pixel));
    return land !is null && land.unlocked ? land : null;
}

// Whether its picture lies there. A road lies on the ground, and has none.
bool ShowsAt(MapLandVO@ land, Vector2 pixel) {
    SpriteRenderer@ picture = Stands(land) ? PictureOf(land) : null;
    return picture !is null && WorldMap::ShowsAt(picture, pixel);
}

SpriteRenderer@ PictureOf(MapLandVO@ land) {
    ZIV::Game::Map::City::AbstractBuildingEntity@ entity = EntityOf(land);
    return entity is null || entity.MainComponent() is null ? null : entity.MainComponent().renderer;
}

// Null until it has been in view.
ZIV::Game::Map::City::AbstractBuildingEntity@ EntityOf(MapLandVO@ land) {
    return cast<ZIV::Game::Map::City::AbstractBuildingEntity>(ZIV::Framework::Map::MapManager::instance().GetEntity(land.displayType, land.identity));
}

// ---- Changes

void AddBuilding(const string&in metaId, Vector2Int tile) {
    const BuildingMeta@ row = BuildingMeta::Get(metaId);
    const bool isHall = row.groupId == BuildingMeta::GroupId::City, isFarm = row.groupId == BuildingMeta::GroupId::Farm;
    const int type = isHall ? MapObjectDisplayType::CITY_HALL : isFarm ? MapObjectDisplayType::CITY_FARM : MapObjectDisplayType::DEFAULT_BUILDING;
    MapLandVO@ land = Make();
    land.UpdateFrom(tile.x, tile.y, OwnCity::cell.x, OwnCity::cell.y, row.size(), type, isHall ? CameraRunTime::MAP_CONTENT_MAX_LEVEL : lastLevel, metaId, NextId());
    land.groupId = row.groupId;
    land.level = row.level();
    land.assetPath = row.model();
    Buildings::Equip(land);
    OwnCity::model.buildings[land.buildingId] = @land;
    if (isHall) OwnCity::model.cityLevel = land.level;
    BuildingStatisticsInfo::instance().RefreshBuildingStatistics(land, StatisticUpdateOp::ADD);
    Settle(land);
}

void AddRoad(Vector2Int tile) {
    MapLandVO@ land = Make();
    land.UpdateFrom(tile.x, tile.y, OwnCity::cell.x, OwnCity::cell.y, 1, MapObjectDisplayType::ROAD, lastLevel, "", NextId());
    OnChangeRefresh(land, MapLandVOField::ON_ROAD_STYLE_CHANGE, {MapEntityComponentType::BUILDING_SPRITE_COMP});
    OwnCity::model.roads[land.buildingId] = @land;
    Settle(land);
    JoinRoad(tile);
    for (uint i = 0; i < roadSteps.length(); ++i) JoinRoad(tile + roadSteps[i]);
}

void AddCover(const string&in eventId, Vector2Int tile) {
    const EventtableMeta@ row = EventtableMeta::Get(eventId);
    MapLandVO@ land = Make();
    land.UpdateFrom(tile.x, tile.y, OwnCity::cell.x, OwnCity::cell.y, row.size, lastLevel, "", eventId, MapObjectDisplayType::DEFAULT_CITY_COVER, OwnCity::id, land.cityId, 0);
    land.eventType = row.type;
    land.assetPath = row.model;
    land.set_maximumLevel(lastLevel);
    land.UpdateQuadTreePosAndDisplayData();
    OwnCity::model.covers[land.index()] = @land;
    Settle(land);
}

void Move(MapLandVO@ land, Vector2Int tile) {
    Occupy(land, false);
    land.set_x(tile.x);
    land.set_y(tile.y);
    land.RectifyCoorinateInfo();
    land.UpdateQuadTreePosAndDisplayData();
    Settle(land);
}

// Lifts the fog from those that stood in it.
void OnAreaUnlocked(UnlockLandVO@ area) {
    for (uint i = 0; i < all.length(); ++i) {
        if (all[i].unlocked || CityAreas::At(TileOf(all[i])) !is area) continue;
        all[i].unlocked = true;
        all[i].AddChange(MapLandVOField::ON_AREA_STATE_CHANGED);
    }
}

void OnChangeRefresh(ZIV::Framework::Map::InnerCityNodeBaseVO@ node, const string&in field, array<int> components) {
    node.filedUpdateComponents[field] = components;
}

int RoadStyleAt(Vector2Int tile) {
    int style = 0;
    for (uint i = 0; i < roadSteps.length(); ++i) {
        if (IsRoad(At(tile + roadSteps[i]))) style |= 1 << i;
    }
    return style;
}

void JoinRoad(Vector2Int tile) {
    MapLandVO@ road = At(tile);
    if (!IsRoad(road)) return;
    road.roadStyle = RoadStyleAt(tile);
    road.assetPath = string(CityConst::ROAD_ASSETS[road.roadStyle]);
    road.AddChange(MapLandVOField::ON_ROAD_STYLE_CHANGE);
}

MapLandVO@ Make() {
    MapLandVO land;
    OwnCity::Adopt(land);
    all.insertLast(land);
    return land;
}

int64 NextId() { return OwnCity::id * 16384 + all.length(); }  // as a server would give them

void Settle(MapLandVO@ land) {
    land.unlocked = CityAreas::IsUnlocked(CityAreas::At(TileOf(land)));
    Occupy(land, true);
    for (uint i = 0; i < onChanged.length(); ++i) onChanged[i](land);
}

void Occupy(MapLandVO@ land, bool stands) {
    const int size = land.gridSize();
    for (int i = 0; i < size * size; ++i) {
        CityTileVO@ tile = cast<CityTileVO>(cast<List>(OwnCity::model.tileMap[land.x() + i % size])[land.y() + i / size]);
        @tile.refNode = stands ? land : null;
    }
    if (IsRoad(land)) return;
    if (stands) PathFinderManager::instance().AddBuildingBlock(land.x(), land.y(), size);
    else PathFinderManager::instance().RemoveBuildingBlock(land.x(), land.y(), size);
}

}
