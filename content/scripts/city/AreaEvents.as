// What a locked area beside the city shows: trees and stones, and where it can be unlocked a sign in a clearing.
namespace AreaEvents {

const array<string> growth = {"pine", "oak", "pine", "blossom", "stone", "pine", "oak", "ruin", "logs", "pine", "chest", "mushroom"};
const array<Vector2Int> spots = {Vector2Int(1, 2), Vector2Int(6, 1), Vector2Int(2, 6), Vector2Int(6, 6)};
const array<int> sidesOfSpots = {1 | 2, 2 | 4, 8 | 1, 4 | 8};

bool IsNearCity(UnlockLandVO@ area) {
    for (int direction = 1; direction <= 8; ++direction) {
        if (CityAreas::IsUnlocked(CityAreas::Beside(area, direction))) return true;
    }
    return false;
}

// The same each time.
void Scatter(UnlockLandVO@ area) {
    area.ClearEvent();
    area.eventFogs.Clear();
    area.AddChange(UnlockLandVOField::ON_EVENT_CHANGE);
    if (CityAreas::IsUnlocked(area) || !IsNearCity(area)) return;
    const Vector2Int sign = TileOfSign(area);
    for (uint i = 0; i < spots.length(); ++i) {
        const uint bits = uint(area.index() * 4 + i + 1) * 2654435761 >> 8;
        const Vector2Int spot = spots[i] + Vector2Int(bits >> 8 & 1, bits >> 9 & 1);
        if (CityAreas::OpenSides(area) & sidesOfSpots[i] != 0) continue;  // it would hide the wall
        if (CityAreas::CanUnlock(area) && CityUtils::InSquareRange(spot, sign, 2)) continue;
        Add(area, growth[bits % growth.length()], spot);
    }
    if (!CityAreas::CanUnlock(area)) return;
    Add(area, "sign", sign);
    area.AddEventFog(area.x() + sign.x, area.y() + sign.y);
}

// In the middle, but a step away from each wall and those who stand before it.
Vector2Int TileOfSign(UnlockLandVO@ area) {
    Vector2Int tile(4, 4);
    for (int side = 0; side < 4; ++side) {
        if (CityAreas::OpenSides(area) & 1 << side != 0) tile = tile - CityConst::GetCityDir(CityAreas::outward[side]);
    }
    return tile;
}

void Add(UnlockLandVO@ area, const string&in model, Vector2Int tile) {
    UnlockAreaEventData@ event = UnlockAreaEventData::Allocate();
    event.UpdateFrom("City/Grounds/event_" + model, OwnCity::WorldPosOf(Vector2(area.x() + tile.x, area.y() + tile.y)) - area.centerWorldPosition);
    area.unlockEvents.Add(@event);
}

void Equip(UnlockLandVO@ area) {
    area.AddCondition(Buildings::Part(MapEntityComponentType::AREA_INITIAL_EVENTS, UnlockInitialEventsView(), ""));
    Lands::OnChangeRefresh(area, UnlockLandVOField::ON_EVENT_CHANGE, {MapEntityComponentType::AREA_INITIAL_EVENTS});
}

// Null until it has been in view.
CityUnlockEntity@ EntityOf(UnlockLandVO@ area) {
    return cast<CityUnlockEntity>(ZIV::Framework::Map::MapManager::instance().GetEntity(area.displayType, area.identity));
}

void Show(UnlockLandVO@ area) {
    Scatter(area);
    CityUnlockEntity@ entity = EntityOf(area);
    if (entity is null) return;
    entity.RefreshDisplayFog(true);
    if (area.isNewExplored) entity.PlayAnim(EntityAnimConst::FOG_REVEAL);
}

bool shown = true;

// The models don't go with their entity's level.
void FollowCamera(int level) {
    if (shown == (level <= Lands::lastLevel)) return;
    shown = !shown;
    for (uint i = 0; i < CityAreas::all.length(); ++i) {
        if (EntityOf(CityAreas::all[i]) !is null) EntityOf(CityAreas::all[i]).set_ForceActive(shown);
    }
}

}
