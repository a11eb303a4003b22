// Stands in for the map's editor: makes the scenery of one block of the map from a seed, as sources of bundles. The
// blocked cells and the names of the templates ship with the application; the block files are downloads.

#include "Pack.h"

#include "config/constants/MapPlaceConfig.h"
#include "engine/core/io/Files.h"
#include "map/framework/scenery/MapWorldContent.h"
#include "map/framework/scenery/MapWorldTool.h"

namespace pack {
namespace {

using namespace game;
namespace fs = std::filesystem;

constexpr int side = MapPlaceConfig::DEFAULT_MAP_BLOCK_GRID_WIDTH;
constexpr Vector2 home{600.5f, 600.5f};  // the sample's city, which stands in a clearing
constexpr uint8_t lastLevel = 6;         // further out no block is loaded
constexpr std::byte blockedCell{51};

// The templates below Prefabs/WorldMap/Terrain.
enum Asset { Pine, Oak, Blossom, Stone, Mountain, Peak, Lake };
const SceneryAssetNames assetNames{{"scenery_pine", "scenery_oak", "scenery_blossom", "scenery_stone",
                                    "scenery_mountain", "scenery_peak", "scenery_lake"}};

class Land {
public:
    explicit Land(uint32_t seed) : _seed(seed) {
        constexpr int spacing = 5;
        for (int y = spacing; y < side - spacing; y += spacing) {
            for (int x = spacing; x < side - spacing; x += spacing) PlaceObject({x, y});
        }
        for (int y = 1; y < side - 1; ++y) {
            for (int x = 1; x < side - 1; ++x) PlaceSprite({x, y});
        }
    }

    // Into the working folder.
    void Write() {
        for (int key = 0; key < std::ssize(_blocks); ++key) MapWorldTool::WriteMapToFile(_blocks[key], key, _nextId);
        fs::create_directories("Bundle_C");
        fs::rename(MapWorldTool::ResourceFolder, "Bundle_C/WorldMap");
        engine::WriteFile("Bundle_A/Bytes/map.bytes", _blocked);
        engine::WriteFile("Bundle_A/Bytes/Map_Asset_Path.bytes", assetNames.Encode());
    }

private:
    enum Purpose { Ranges, Woods, Conifers, Presence, Kind, ShiftX, ShiftY, Size };

    // From 0 to 1, and the same on every machine.
    float Chance(Vector2Int cell, Purpose purpose) const {
        uint32_t bits = _seed * 0x9E3779B1u + purpose * 0x27D4EB2Fu + cell.x * 0x85EBCA6Bu + cell.y * 0xC2B2AE35u;
        for (const uint32_t factor : {0x7FEB352Du, 0x846CA68Bu}) bits = (bits ^ bits >> 15) * factor;
        return static_cast<float>(bits >> 8) / (1 << 24);
    }

    // The same in smooth patches of that width.
    float Patches(Vector2Int cell, int width, Purpose purpose) const {
        const Vector2Int corner{cell.x / width, cell.y / width};
        const Vector2 share = (cell - corner * width).ToFloat() / width;
        const auto alongRow = [&](int row) {
            return engine::Lerp(Chance(corner + Vector2Int{0, row}, purpose),
                                Chance(corner + Vector2Int{1, row}, purpose), share.x);
        };
        return engine::Lerp(alongRow(0), alongRow(1), share.y);
    }

    Vector2 PlaceNear(Vector2Int cell, float spread) const {
        return cell.ToFloat() + Vector2{0.5f, 0.5f} +
               Vector2{Chance(cell, ShiftX) - 0.5f, Chance(cell, ShiftY) - 0.5f} * spread;
    }

    // Mountains stand in ranges, lakes in the lowland.
    void PlaceObject(Vector2Int cell) {
        const float height = Patches(cell, 22, Ranges);
        const bool isLake = height < 0.3f;
        const Vector2 place = PlaceNear(cell, isLake ? 1 : 3);
        if (Chance(cell, Presence) > (isLake ? 0.1f : height * height) || engine::Distance(place, home) < 6) return;

        const float size = (isLake ? 3.2f : 1.9f) + Chance(cell, Size) * (isLake ? 1 : height * 1.5f);
        Add(isLake ? Lake : Chance(cell, Kind) < height - 0.3f ? Peak : Mountain, place, size);
        const Vector2 low = place - Vector2::One() * (size / 2 - 0.3f),
                      high = place + Vector2::One() * (size / 2 - 0.3f);
        for (int y = low.y; y <= high.y; ++y) {
            for (int x = low.x; x <= high.x; ++x) _blocked[x + side * y] = blockedCell;
        }
    }

    void PlaceSprite(Vector2Int cell) {
        const float density = engine::Lerp(0.025f, 0.26f, engine::InverseLerp(0.5f, 0.85f, Patches(cell, 7, Woods)));
        if (Chance(cell, Presence) > density || _blocked[cell.x + side * cell.y] == blockedCell) return;
        const Vector2 place = PlaceNear(cell, 0.8f);
        if (engine::Distance(place, home) < 3.5f) return;

        const float kind = Chance(cell, Kind);
        Add(kind < 0.04f ? Stone : kind < 0.09f ? Blossom : kind < Patches(cell, 30, Conifers) ? Pine : Oak, place, 1);
    }

    // An object is listed by every block that it touches.
    void Add(Asset asset, Vector2 place, float size) {
        const Vector3 position = engine::ToVector3(place), scale = Vector3::One() * size;
        const MapWorldElemData element{_nextId++, {position, scale}, position,         {}, scale,
                                       asset,     lastLevel,         asset >= Mountain};
        const Vector2 reach = element.isBlock ? scale.XY() / 2 : Vector2();
        const auto blockOf = [](Vector2 point) { return MapWorldContent::GetBlockCoordinate(point.x, point.y); };
        const Vector2Int first = blockOf(place - reach), last = blockOf(place + reach);
        for (int x = first.x; x <= last.x; ++x) {
            for (int y = first.y; y <= last.y; ++y) _blocks[MapWorldContent::GetBlockIdentity(x, y)].push_back(element);
        }
    }

    const uint32_t _seed;
    int _nextId = 1;  // of objects, sprites and groups alike
    Bytes _blocked = Bytes(side * side);
    std::vector<std::vector<MapWorldElemData>> _blocks{MapWorldContent::BlockRow * MapWorldContent::BlockRow};
};

}  // namespace

void Scenery(Arguments arguments) {
    const uint32_t seed = std::stoul(arguments[0]);
    fs::create_directories(arguments[1]);
    fs::current_path(arguments[1]);
    Land(seed).Write();
}

}  // namespace pack
