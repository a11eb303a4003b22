// Whole numbers are combined in 64 bits and then cut, so that no argument of a script overflows.

#include "map/framework/layout/MapUtils.h"

#include "config/ClientConfig.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "foundation/scene/Live.h"
#include "map/framework/camera/CameraUtil.h"
#include "ui/root/UIContainer.h"

#include <fmt/format.h>
#include <boost/unordered/unordered_flat_set.hpp>

#include <numeric>

namespace game {
namespace {

// The character, not the number 3.
constexpr std::byte blockedCell{'3'};
// Bounds the loop in AddLine, which takes one step for each cell of the longer axis.
constexpr int64_t longestLine = 1 << 20;  // cells

// The sides come from the configuration and serve as divisors and clamp limits. A zero would
// otherwise divide by zero.
int CheckedSide(int cells) {
    if (cells <= 0) throw std::domain_error(fmt::format("the map's layout has a side of {} cells", cells));
    return cells;
}

// Row by row: with a width of 100, cell (3, 2) is 203.
int IndexOf(int64_t x, int64_t y, int width) {
    return static_cast<int>(x + y * width);
}

// Mind the order: Gap(5, 2) is -3. The difference is exact before it becomes a float.
float Gap(int64_t from, int64_t to) {
    return static_cast<float>(to - from);
}

// Without the root, which comparing distances doesn't need.
double SquaredDistance(double x, double y, double toX, double toY) {
    return (x - toX) * (x - toX) + (y - toY) * (y - toY);
}

// A list of global indices that takes each once.
class IndexSet {
public:
    // What the list already holds counts as known, so adding to a filled list makes no duplicates.
    explicit IndexSet(std::vector<int>& indices) : _indices(indices), _known(indices.begin(), indices.end()) {}

    // Adds both ends and the cells between, diagonally until one axis is level and then straight:
    // (0, 0) to (3, 1) gives (0, 0), (1, 1), (2, 1), (3, 1). A line that is too long throws before
    // it adds anything.
    void AddLine(Vector2Int from, Vector2Int to) {
        if (std::max(std::abs(int64_t{from.x} - to.x), std::abs(int64_t{from.y} - to.y)) > longestLine) {
            throw std::out_of_range("the line is far longer than the map");
        }
        for (Add(from); from != to; Add(from)) {
            from.x += (to.x > from.x) - (to.x < from.x);
            from.y += (to.y > from.y) - (to.y < from.y);
        }
    }

private:
    void Add(Vector2Int cell) {
        // Cells outside the map share the index -1, so however many a line crosses, they add at
        // most one entry.
        const int index = MapUtils::GlobalGridPosToGlobalIndex(cell.x, cell.y);
        if (_known.insert(index).second) _indices.push_back(index);
    }

    std::vector<int>& _indices;
    boost::unordered_flat_set<int> _known;
};

}  // namespace

Vector3 MapOrigin::GlobalPosToWorldPos(Vector3 global) const {
    // World x runs against global x, while y keeps its direction.
    return {static_cast<float>(x) - global.x, global.y - static_cast<float>(y), global.z};
}

Vector3 MapOrigin::GlobalToPosition(float globalX, float globalY) const {
    // Here x isn't turned round, and the halves lead to the middle of the cell.
    return {globalX - static_cast<float>(x) + 0.5f, globalY - static_cast<float>(y) + 0.5f, 0};
}

Vector2Int MapOrigin::WorldPosToGlobalGridPos(float worldX, float worldY) const {
    // Undoes GlobalPosToWorldPos and drops the fraction. With the origin at (100, 50), world (2.5,
    // 2.5) is global (97.5, 52.5), so cell (97, 52).
    return {engine::Truncate(static_cast<float>(x) - worldX), engine::Truncate(static_cast<float>(y) + worldY)};
}

int MapUtils::BlockGridPosToBlockIndex(int x, int y) {
    const int width = MapPlaceConfig::mapBlockGridWidth;
    // The -1 also serves QueryGridsIndexAroundTarget as a test for lying within the block.
    return x >= 0 && x < width && y >= 0 && y < MapPlaceConfig::mapBlockGridHeight ? IndexOf(x, y, width) : -1;
}

int MapUtils::BlockGridPosToGlobalIndex(int x, int y, int blockIndex) {
    const Vector2Int cell = BlockGridPosToGlobalGridPos(blockIndex, x, y);
    return GlobalGridPosToGlobalIndex(cell.x, cell.y);
}

BlockGridPos MapUtils::GlobalGridPosToBlockGridPos(int x, int y) {
    const int width = CheckedSide(MapPlaceConfig::mapBlockGridWidth);
    const int height = CheckedSide(MapPlaceConfig::mapBlockGridHeight);
    // The quotients choose the block and the remainders the cell in it. With blocks of 1000 by
    // 1000, (2300, 1045) is cell (300, 45) in column 2, row 1. Expects coordinates of 0 or more,
    // since a negative one leaves a negative remainder.
    return {IndexOf(x / width, y / height, MapPlaceConfig::MAP_BLOCK_WIDTH), x % width, y % height};
}

int MapUtils::GlobalGridPosToGlobalIndex(int x, int y) {
    return IsGlobalGridPosInServerRange(x, y) ? GlobalGridPosToGlobalIndex2(x, y) : -1;
}

int MapUtils::GlobalGridPosToGlobalIndex2(int x, int y) {
    // Unchecked: with a width of 10, (10, 0) gives 10, the index of (0, 1). Use
    // GlobalGridPosToGlobalIndex where a cell may lie outside.
    return IndexOf(x, y, MapPlaceConfig::mapGlobalGridWidth);
}

Vector2Int MapUtils::GlobalIndexToGlobalGridPos(int index) {
    // Answers the -1 that GlobalGridPosToGlobalIndex gives for a cell outside. There is no upper
    // limit, so too large an index gives a row beyond the map.
    if (index < 0) return {-1, -1};
    const int width = CheckedSide(MapPlaceConfig::mapGlobalGridWidth);
    return {index % width, index / width};
}

bool MapUtils::IsGlobalGridPosInServerRange(int x, int y) {
    return x >= 0 && x < MapPlaceConfig::mapGlobalGridWidth && y >= 0 && y < MapPlaceConfig::mapGlobalGridHeight;
}

int MapUtils::GetParcellevelId(int blockX, int blockY) {
    // Taken from the default width, so the ids don't change with mapBlockGridWidth.
    constexpr int parcelsPerRow = MapPlaceConfig::DEFAULT_MAP_BLOCK_GRID_WIDTH / RES_PARCE_LEVEL_WIDTH;
    return IndexOf(blockX / RES_PARCE_LEVEL_WIDTH, blockY / RES_PARCE_LEVEL_WIDTH, parcelsPerRow);
}

int MapUtils::GetLandCircle(int blockX, int blockY) {
    // Square rings around the middle of the block, numbered from 1 and 100 cells deep except for
    // the innermost. A cell 40 away gives 0.9, so ring 1; 60 away gives 1.1, so ring 2. The larger
    // of both axes decides.
    const auto ring = [](int cell, int middle) { return engine::Ceiling(std::abs(Gap(middle, cell)) * 0.01f + 0.5f); };
    return std::max(ring(blockX, MapPlaceConfig::halfMapBlockGridWidth),
                    ring(blockY, MapPlaceConfig::halfMapBlockGridHeight));
}

bool MapUtils::IsGridInBroadcastArea(int x, int y, int centreX, int centreY, int halfWidth, int halfHeight) {
    // The edges belong to it, so a half width of 2 covers 5 columns.
    return std::abs(int64_t{x} - centreX) <= halfWidth && std::abs(int64_t{y} - centreY) <= halfHeight;
}

bool MapUtils::CompareGridDis(int x1, int y1, int x2, int y2, int toX, int toY) {
    // False for equal distances, so it can serve as the order of a sort.
    return MapProxySort(x1, y1, x2, y2, toX, toY) < 0;
}

bool MapUtils::CheckPointInsection(int x, int y, int xMin, int xMax, int yMin, int yMax) {
    return x >= xMin && x <= xMax && y >= yMin && y <= yMax;
}

void MapUtils::QueryGridsIndexAroundTarget(int blockIndex, int x, int y, int circle, std::vector<int>& indices) {
    // A side of at least 1 keeps the upper limit of the clamp from falling below 0.
    const int lastX = CheckedSide(MapPlaceConfig::mapBlockGridWidth) - 1;
    const int lastY = CheckedSide(MapPlaceConfig::mapBlockGridHeight) - 1;
    const auto corner = [&](int64_t away) {
        return BlockGridPosToGlobalGridPos(blockIndex, static_cast<int>(engine::Clamp(x + away, 0, lastX)),
                                           static_cast<int>(engine::Clamp(y + away, 0, lastY)));
    };
    // Must come before the set is made, which would take old entries as known.
    indices.clear();
    IndexSet set(indices);
    const int64_t rings = std::min<int64_t>(circle, int64_t{lastX} + lastY + 2);  // later ones lie on the block's edge
    // Stops short of circle: 3 gives rings 1 and 2, the nearer first. Each is walked round along
    // its four sides, and the set drops the corners they share. Parts beyond the block are pressed
    // onto its edge.
    for (int64_t ring = 1; ring < rings; ++ring) {
        const Vector2Int low = corner(-ring), high = corner(ring);
        set.AddLine({low.x, high.y}, high);
        set.AddLine(high, {high.x, low.y});
        set.AddLine({high.x, low.y}, low);
        set.AddLine(low, {low.x, high.y});
    }
    // A flattened ring runs through a target that stands at the edge.
    if (BlockGridPosToBlockIndex(x, y) >= 0) std::erase(indices, BlockGridPosToGlobalIndex(x, y, blockIndex));
}

void MapUtils::GetPoints(int startX, int startY, int endX, int endY, std::vector<int>& indices) {
    // Adds to what the list holds, where QueryGridsIndexAroundTarget starts afresh.
    IndexSet(indices).AddLine({startX, startY}, {endX, endY});
}

std::optional<std::vector<bool>> MapUtils::ReadMapBytes(ByteSpan bytes) {
    // One byte for each cell, so any other length means that the file doesn't fit the present
    // layout. Callers have to tell nullopt from a map without blocked cells.
    if (std::ssize(bytes) != int64_t{MapPlaceConfig::mapBlockGridWidth} * MapPlaceConfig::mapBlockGridHeight) {
        engine::Log::Error("Map block file is wrong!");
        return std::nullopt;
    }
    std::vector<bool> blocked(bytes.size());
    for (size_t i = 0; i < bytes.size(); ++i) {
        if (bytes[i] == blockedCell) blocked[i] = true;
    }
    return blocked;
}

Vector3 MapUtils::GlobalGridPosToWorldPos(int x, int y) {
    return GlobalGridPosToWorldPos(x, y, {1, 1});
}

Vector3 MapUtils::GlobalGridPosToWorldPos(int x, int y, Vector2Int size) {
    // The halves are whole numbers, so an odd width needs HALF_GRID_SIZE besides: a width of 3
    // gives 1 + HALF_GRID_SIZE. It is subtracted below because world x falls as grid x rises.
    const float halfWidth = static_cast<float>(size.x / 2) + (size.x % 2 != 0 ? HALF_GRID_SIZE : 0);
    return {Gap(x, userMapCityX) - halfWidth, Gap(userMapCityY, y) + HALF_GRID_SIZE + static_cast<float>(size.y / 2),
            0};
}

void MapUtils::GlobalGridPosToWorldPos(int x, int y, float& worldX, float& worldY) {
    const Vector3 world = GlobalGridPosToWorldPos(x, y);
    worldX = world.x;
    worldY = world.y;
}

Vector2 MapUtils::BlockGridPosToWorldPos(int blockIndex, int x, int y) {
    const Vector2Int cell = BlockGridPosToGlobalGridPos(blockIndex, x, y);
    return GlobalGridPosToWorldPos(cell.x, cell.y).XY();
}

Vector3 MapUtils::BlockPosToWorldPos(int blockIndex, Vector3 inBlock) {
    return GlobalPosToWorldPos(inBlock + engine::ToVector3(GetGlobalGridPosByBlockIndex(blockIndex).ToFloat()));
}

float MapUtils::GetWorldPosDistance(int x1, int y1, int x2, int y2, float /*cameraScale*/) {
    // From middle to middle; the camera's scale has no effect.
    return engine::Distance(GlobalGridPosToWorldPos(x1, y1), GlobalGridPosToWorldPos(x2, y2));
}

float MapUtils::GetWorldPosDistance(float x1, float y1, float x2, float y2) {
    return engine::Distance(Vector2{x1, y1}, {x2, y2});
}

void MapUtils::GlobalGridToPosition(int x, int y, float& planeX, float& planeY) {
    const Vector3 corner = GlobalGridToPosition(x, y);
    // The other overload gives the cell's corner; this one moves to its middle.
    planeX = corner.x + HALF_GRID_SIZE;
    planeY = corner.y + HALF_GRID_SIZE;
}

Vector3 MapUtils::GlobalGridToPosition(int x, int y) {
    // Keeps the direction of x: a cell 3 to the right of the city gets 3, while
    // GlobalGridPosToWorldPos gives it a negative x.
    return {Gap(userMapCityX, x), Gap(userMapCityY, y), 0};
}

Vector2Int MapUtils::CalculateGridByCameraPos(Vector3 camera, float cameraZ) {
    // The camera's own z isn't used; cameraZ shifts the point along y instead.
    return WorldPosToGlobalGridPos(camera.x, camera.y + cameraZ);
}

Vector2Int MapUtils::GetGlobalGridPosFromScreenPos(Vector2 pixel) {
    const Vector3 world = CameraUtil::GetWorldPos(Live(UIContainer::mainCamera()), pixel, true);
    return WorldPosToGlobalGridPos(world.x, world.y);
}

bool MapUtils::IsMapPosInScreen(Vector3 world, const engine::Camera& camera) {
    const Vector3 point = camera.ToViewport(world);
    // A perspective camera also projects points behind it into the viewport, hence the test of z.
    // Points exactly on the screen's edge count as outside.
    return (camera.orthographic || point.z > 0) && point.x > 0 && point.x < 1 && point.y > 0 && point.y < 1;
}

bool MapUtils::DoIsMapPosInScreen(Vector3 world, const engine::Camera& camera) {
    return IsMapPosInScreen(world, camera);
}

bool MapUtils::IsGlobalGridInScreen(int x, int y, const engine::Camera& camera) {
    return IsMapPosInScreen(GlobalGridPosToWorldPos(x, y), camera);
}

float MapUtils::GetMapUIScale(float startDis, float endDis, float maxScale, float minScale, float curDis) {
    // The slope is kept from an earlier call, so callers have to pass the same four limits each
    // time. Only an extremely steep negative one is worked out again.
    if (!_mapUIScaleSlope || *_mapUIScaleSlope < -100000)
        _mapUIScaleSlope = (maxScale - minScale) / (startDis - endDis);
    // Falls from maxScale at startDis to minScale at endDis. For 10, 30, 1 and 0.5 the slope is
    // -0.025, so a distance of 20 gives 0.75.
    return engine::Clamp((curDis - startDis) * *_mapUIScaleSlope + maxScale, minScale, maxScale);
}

std::string MapUtils::GetSpaceCoordinateString(int /*blockIndex*/, int blockX, int blockY) {
    return fmt::format("# {} X {}  Y {}", ClientConfig::serverId, blockX, blockY);
}

std::string MapUtils::GetMapBlockCoordinateString(int globalX, int globalY) {
    const BlockGridPos cell = GlobalGridPosToBlockGridPos(globalX, globalY);
    // Shows the place within the block only, so cells of different blocks can have the same text.
    return fmt::format("X:{}   Y:{}", cell.x, cell.y);
}

int MapUtils::MapProxySort(int leftX, int leftY, int rightX, int rightY, int centreX, int centreY) {
    const double left = SquaredDistance(leftX, leftY, centreX, centreY);
    const double right = SquaredDistance(rightX, rightY, centreX, centreY);
    // -1 if the left one is nearer, 1 if the right one is, 0 for a tie: (3, 4) and (5, 0) are both
    // 25 from the origin.
    return (left > right) - (left < right);
}

std::vector<int> MapUtils::MapProxySort2(const std::vector<float>& xs, const std::vector<float>& ys, float centreX,
                                         float centreY) {
    // Spare ys are ignored; missing ones would be read past the end.
    if (ys.size() < xs.size()) throw std::invalid_argument(fmt::format("{} xs, but {} ys", xs.size(), ys.size()));
    std::vector<int> order(xs.size());
    std::iota(order.begin(), order.end(), 0);
    // Sorts positions and leaves the inputs alone: xs of 5, 1, 3 on a line through centre 0 give
    // 1, 2, 0. Equal distances keep their order.
    std::ranges::stable_sort(order, {}, [&](int i) {
        const double distance = SquaredDistance(xs[i], ys[i], centreX, centreY);
        // NaN has no place in an ordering and would break the sort's rules; as -1 it comes before
        // all real distances.
        return std::isnan(distance) ? -1 : distance;
    });
    return order;
}

}  // namespace game
