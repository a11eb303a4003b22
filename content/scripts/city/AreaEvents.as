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
    for (uint i = 0; i < spots.length(); ++i) {
        const uint bits = uint(area.index() * 4 + i + 1) * 2654435761 >> 8;
        if (CityAreas::OpenSides(area) & sidesOfSpots[i] != 0) continue;  // it would hide the wall
        Add(area, growth[bits % growth.length()], spots[i] + Vector2Int(bits >> 8 & 1, bits >> 9 & 1));
    }
    if (!CityAreas::CanUnlock(area)) return;
    Add(area, "sign", Vector2Int(4, 4));
    area.AddEventFog(area.centerX, area.centerY);
}

void Add(UnlockLandVO@ area, const string&in model, Vector2Int tile) {
    UnlockAreaEventData@ event = UnlockAreaEventData::Allocate();
    event.UpdateFrom("City/Grounds/event_" + model, OwnCity::WorldPosOf(Vector2(area.x() + tile.x, area.y() + tile.y)) - area.centerWorldPosition);
    area.unlockEvents.Add(@event);
}

class Pool : Base::ZIV::Framework::Map::MapEntityPool {
    ZIV::Framework::Map::MapEntity@ Create() override { return Entity(); }
}

// Not yet: CityUnlockEntity, which shows the clearings itself, and the models through a component's view.
class Entity : Base::ZIV::Framework::Map::MapEntity {
    private UnlockLandVO@ area;
    private array<UnlockAreaEventProcesser@> models;
    private FogEventProcessor clearing;

    void OnReinitialize(ZIV::Framework::Map::MapDisplayData@ record) override {
        @area = cast<UnlockLandVO>(record.context());
        area.onFieldChanged.Add(FieldAction(this.OnChange));
        set_position(area.centerWorldPosition);
        OnChange(UnlockLandVOField::ON_EVENT_CHANGE);
    }

    void OnRecycle() override {
        area.onFieldChanged.Remove(FieldAction(this.OnChange));
        @area = null;
        for (uint i = 0; i < models.length(); ++i) models[i].Dispose();
        clearing.Dispose();
    }

    private void OnChange(const string&in field) {
        if (field != UnlockLandVOField::ON_EVENT_CHANGE) return;
        const int count = area.unlockEvents.Count();
        while (int(models.length()) < count) models.insertLast(UnlockAreaEventProcesser());
        for (int i = 0; i < int(models.length()); ++i) {
            models[i].RefreshEventTemplate(i < count ? cast<UnlockAreaEventData>(area.unlockEvents[i]) : null, transform);
        }
        if (area.eventFogs.Count() == 0) {
            clearing.RemoveFog();
            return;
        }
        clearing.UpdateProcesser(transform, cast<FogConfigVO>(area.eventFogs[0]));
        clearing.RefreshAndLoad();
        clearing.PlayAnim(-1);
        clearing.FadeIn();
    }
}

funcdef void FieldAction(const string&in field);

}
