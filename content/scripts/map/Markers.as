// A layer of the map that is scripts through and through: places of interest, at most one to a sector, which show as a
// building from near and as a badge from afar. Content, element, pool, entity and component, in that order.
namespace Markers {

const MapObjectDisplayType displayType = MapObjectDisplayType::FAVORITE;
const string pack = "Prefabs/WorldMap/MarkerPack";
const int sectorSize = 8;
const int sectorsAlong = MapPlaceConfig::DEFAULT_MAP_BLOCK_GRID_WIDTH / sectorSize;
const int firstFarLevel = 7;

class Kind {
    Kind(const string&in sprite, const string&in title, uint percent, int lastLevel, int reach = 0) {
        this.sprite = sprite; this.title = title; this.percent = percent; this.lastLevel = lastLevel; this.reach = reach;
    }
    string sprite, title;
    uint percent;  // of the sectors
    int lastLevel;
    int reach;  // in cells, from its middle
}

array<Kind@> kinds = {
    Kind("castle", "Castle", 4, 8, 1), Kind("village", "Village", 12, 7), Kind("works", "Works", 5, 8),
    Kind("hospital", "Hospital", 4, 7), Kind("farm", "Farm", 22, 6), Kind("camp", "Camp", 16, 6), Kind("ruin", "Ruin", 12, 6)
};

uint Hash(uint bits) {
    bits = (bits ^ (bits >> 15)) * 0x7FEB352D;
    bits = (bits ^ (bits >> 15)) * 0x846CA68B;
    return bits ^ (bits >> 16);
}

Kind@ KindOf(uint percent) {
    for (uint i = 0; i < kinds.length(); ++i) {
        if (percent < kinds[i].percent) return kinds[i];
        percent -= kinds[i].percent;
    }
    return null;
}

class Content : Base::ZIV::Framework::Map::IMapContent {
    private array<Marker@> bySector(sectorsAlong * sectorsAlong);
    private RectInt sectors;  // those that are filled

    void UpdateViewport(RectInt viewport, float distance, int lod) override {
        const int x = SectorOf(viewport.x), y = SectorOf(viewport.y);
        Fill(RectInt(x, y, SectorOf(viewport.x + viewport.width) + 1 - x, SectorOf(viewport.y + viewport.height) + 1 - y));
    }
    void Clear() override { Fill(RectInt()); }

    // The one that covers the cell, if any.
    Marker@ At(int x, int y) {
        Marker@ marker = bySector[SectorOf(x) + sectorsAlong * SectorOf(y)];
        return marker !is null && marker.record.bound.Contains(Vector2Int(x, y)) ? marker : null;
    }
    bool Covers(int x, int y) { return At(x, y) !is null; }

    private int SectorOf(int cell) { return Math::Clamp(cell / sectorSize, 0, sectorsAlong - 1); }

    private void Fill(RectInt wanted) {
        if (wanted == sectors) return;
        for (int y = sectors.y; y < sectors.y + sectors.height; ++y) {
            for (int x = sectors.x; x < sectors.x + sectors.width; ++x) {
                if (!wanted.Contains(Vector2Int(x, y))) Replace(x, y, null);
            }
        }
        for (int y = wanted.y; y < wanted.y + wanted.height; ++y) {
            for (int x = wanted.x; x < wanted.x + wanted.width; ++x) {
                if (!sectors.Contains(Vector2Int(x, y))) Replace(x, y, Invent(x, y));
            }
        }
        sectors = wanted;
    }

    private void Replace(int x, int y, Marker@ marker) {
        const int index = x + sectorsAlong * y;
        if (bySector[index] !is null) bySector[index].Recycle();
        @bySector[index] = marker;
    }

    // The same each time.
    private Marker@ Invent(int x, int y) {
        if (x == SectorOf(WorldMap::home.x) && y == SectorOf(WorldMap::home.y)) return Marker(kinds[0], WorldMap::home);
        const uint bits = Hash(x + sectorsAlong * y);
        const Vector2Int cell(x * sectorSize + 2 + (bits >> 8) % 4, y * sectorSize + 2 + (bits >> 16) % 4);
        Kind@ kind = KindOf(bits % 100);
        return kind !is null && IsFree(cell) ? Marker(kind, cell) : null;
    }

    private bool IsFree(Vector2Int cell) {
        for (int i = 0; i < 9; ++i) {
            if (!MapWorldContent::instance().IsGridFree(cell.x + i % 3 - 1, cell.y + i / 3 - 1)) return false;
        }
        return true;
    }
}

class Marker : Base::ZIV::Framework::Map::MapElement {
    Kind@ kind;
    ZIV::Framework::Map::MapDisplayData record;

    Marker(Kind@ of, Vector2Int cell) {
        @kind = of;
        const int side = 2 * kind.reach + 1;
        record.type = displayType;
        record.centerX = cell.x;
        record.centerY = cell.y;
        record.centerIndex = MapUtils::GlobalGridPosToGlobalIndex(cell.x, cell.y);
        record.bound = RectInt(cell.x - kind.reach, cell.y - kind.reach, side, side);
        record.set_context(kind.sprite);

        // Last: from here on the quadtree's worker sees it.
        const Vector3 corner = MapUtils::GlobalGridToMinimum(cell.x, cell.y);
        SetPosition(corner.x + 0.5f, corner.y + 0.5f);
        set_width(side);
        set_height(side);
        set_maximumLevel(kind.lastLevel);
    }

    void GetDisplayData(ZIV::Framework::Map::VisibleQueue@ queue) override { queue.Add(record); }
}

class Pool : Base::ZIV::Framework::Map::MapEntityPool {
    ZIV::Framework::Map::MapEntity@ Create() override { return Entity(); }
}

class Entity : Base::ZIV::Framework::Map::MapLodEntity {
    Entity() {
        AddLevel(0, firstFarLevel - 1, Picture(false));
        AddLevel(firstFarLevel, CameraRunTime::MaxLod(), Picture(true));
    }

    void OnReinitialize(ZIV::Framework::Map::MapDisplayData@ record) override {
        Base::ZIV::Framework::Map::MapLodEntity::OnReinitialize(record);
        set_position(MapUtils::GlobalGridPosToWorldPos(record.centerX, record.centerY));
    }

    private void AddLevel(int first, int last, Picture@ picture) {
        ZIV::Framework::Map::LodEntity level(first, last);
        level.AddComponent(picture);
        AddLod(level);
    }
}

// One sprite of the pack. A badge keeps nearly its size on the screen, and a building never outgrows that.
class Picture : Base::ZIV::Framework::Map::IMapEntityComponent {
    private bool isBadge, ready;
    private Value shown;
    private SpriteRenderer@ renderer;
    private Vector3 size;
    private float zoom = 1;

    Picture(bool badge) { isBadge = badge; }

    int type() const override { return 1; }
    bool canShow() const override { return true; }
    bool refreshOnEntityAppear() const override { return true; }
    Value data() const override { return shown; }
    void set_data(const Value&in value) override { shown = value; }
    bool initialized() const override { return ready; }
    void set_initialized(bool value) override { ready = value; }

    void OnAdd(ZIV::Framework::Map::LodEntity@ level) override {
        @renderer = World::Create("Marker").Add<SpriteRenderer>();
        renderer.transform.SetParent(level.sceneObject.transform, Keep::LocalPose);
        renderer.facesCamera = true;
    }

    void OnReinitialize(ZIV::Framework::Map::LodEntity@) override {
        const string sprite = string(cast<ZIV::Framework::Map::MapDisplayData>(shown).context());
        MapSpriteManager::instance().Load(pack, isBadge ? sprite + "_icon" : sprite, SpriteInfoAction(this.OnSprite));
    }

    void OnUpdateCameraDistance(ZIV::Framework::Map::LodEntity@, float distance, int) override {
        zoom = isBadge ? 1 + distance * 0.032f : Math::Min(1.0f, distance / 9);
        renderer.transform.SetLocalScale(size * zoom);
    }

    void OnRecycle(ZIV::Framework::Map::LodEntity@) override {
        MapSpriteManager::instance().Unload(pack, SpriteInfoAction(this.OnSprite));
        renderer.SetSprite(null);
    }

    private void OnSprite(SingleSpriteInfo@ info) {
        size = info.scale;
        renderer.SetSprite(info.sprite);
        renderer.SetSharedMaterial(info.mat);
        renderer.transform.SetLocalScale(size * zoom);
    }
}

}
