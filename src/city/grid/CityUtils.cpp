#include "city/grid/CityUtils.h"

#include "city/grid/CitySpriteSetter.h"
#include "city/grid/LocalProjectAssetPath.h"
#include "city/model/MapLandVO.h"
#include "config/tables/city/UnlockAreaTables.h"
#include "engine/device/Prefs.h"
#include "foundation/scene/Live.h"
#include "foundation/text/Parse.h"
#include "map/framework/camera/CameraConfig.h"
#include "map/framework/camera/CameraUtil.h"
#include "map/framework/layout/MapUtils.h"
#include "ui/root/UIManager.h"

namespace game {
namespace {

int64_t Apart(int64_t a, int64_t b) {
    return std::abs(a - b);
}

std::string CityPrefsKey(std::string_view playerId, std::string_view groupId) {
    return fmt::format("{}.{}", playerId, groupId);
}

}  // namespace

Vector2Int CityUtils::IndexToCityGridPos(int index) {
    return {index % CityConst::CityLogicWidth, index / CityConst::CityLogicWidth};
}

int CityUtils::ManhattanDistance(int originX, int originY, int destX, int destY) {
    return WrappedSum(Apart(destX, originX), Apart(destY, originY));
}

bool CityUtils::InSquareRange(Vector2Int a, Vector2Int b, int range) {
    return Apart(a.x, b.x) <= range && Apart(a.y, b.y) <= range;
}

bool CityUtils::ClickedOnBuilding(Vector2Int buildingPos, int buildingWidth, Vector2Int inputPos) {
    const auto covers = [=](int64_t first, int tile) { return first <= tile && tile < first + buildingWidth; };
    return covers(buildingPos.x, inputPos.x) && covers(buildingPos.y, inputPos.y);
}

int CityUtils::GetNextRoadDirection(Vector2Int neighbour, Vector2Int self) {
    for (const int side : {CityDirection::TOP, CityDirection::RIGHT, CityDirection::BOTTOM, CityDirection::LEFT}) {
        const Vector2Int step = CityConst::GetCityDir(side);
        if (WrappedSum(neighbour.x, step.x) == self.x && WrappedSum(neighbour.y, step.y) == self.y) return side;
    }
    return CityDirection::NONE;
}

Vector3 CityUtils::GetCityPivotPos(int cityX, int cityY) {
    if (pivotOffset == -1) pivotOffset = CityConst::halfSqrtTwo * (-CityConst::CityRealWidth / CityConst::CityWidth);
    return MapUtils::GlobalGridPosToWorldPos(cityX, cityY) + Vector3{0, pivotOffset, 0};
}

Vector3 CityUtils::CityGridPosToLocalPos(float x, float y, float z) {
    const float width = CityConst::CityTileRealWidth();
    return {width * y, width * x, z};
}

Vector3 CityUtils::CityGridPosToWorldPos(int x, int y, int cityX, int cityY) {
    const Vector3 local = CityGridPosToLocalPos(x, y, 0);
    return CityFloatGridPosToWorldPos(local.x, local.y, cityX, cityY);
}

Vector3 CityUtils::CityGridPosToWorldPos(int x, int y, int cityX, int cityY, float z) {
    const Vector3 world = CityGridPosToWorldPos(x, y, cityX, cityY);
    return {world.x, world.y, z};
}

Vector3 CityUtils::CityFloatGridPosToWorldPos(float x, float y, int cityX, int cityY) {
    return GetCityPivotPos(cityX, cityY) + Vector3{x - y, x + y, 0} * CityConst::halfSqrtTwo;
}

Vector3 CityUtils::CityFloatGridPosToWorldPos(float x, float y, int cityX, int cityY, float z) {
    const Vector3 world = CityFloatGridPosToWorldPos(x, y, cityX, cityY);
    return {world.x, world.y, z};
}

Vector3 CityUtils::CityFloatGridPosToWorldPos(float x, float y, int cityX, int cityY, Vector3 offset) {
    return CityFloatGridPosToWorldPos(x, y, cityX, cityY) + offset;
}

Vector2Int CityUtils::WorldPostoCityGridPos(Vector3 worldPos, int cityX, int cityY) {
    const Vector2 along = WorldPosToCityFloatGridPos(worldPos, cityX, cityY);
    return CityLocalPosToGridPos(along.y, along.x);
}

Vector2 CityUtils::WorldPosToCityFloatGridPos(Vector3 worldPos, int cityX, int cityY) {
    const Vector3 fromPivot = worldPos + cityBasePosOffset - GetCityPivotPos(cityX, cityY);
    return {Dot(fromPivot, CityConst::rightVector), Dot(fromPivot, CityConst::upVector)};
}

Vector2Int CityUtils::CityLocalPosToGridPos(float x, float y) {
    const float width = CityConst::CityTileRealWidth();
    return {engine::Floor(y / width), engine::Floor(x / width)};
}

Vector2Int CityUtils::CityNearLocalPosToGridPos(float x, float y) {
    const float width = CityConst::CityTileRealWidth();
    return {engine::Round(y / width), engine::Round(x / width)};
}

Vector3 CityUtils::ToQuadtreePosition(int x, int y, int cityX, int cityY) {
    const Vector3 world = CityGridPosToWorldPos(x, y, cityX, cityY);
    return {-world.x, world.y, 0};
}

void CityUtils::ToQuadtreePosition(int x, int y, int cityX, int cityY, float& resultX, float& resultY) {
    const Vector3 plane = ToQuadtreePosition(x, y, cityX, cityY);
    resultX = plane.x;
    resultY = plane.y;
}

Vector3 CityUtils::GetCityHallOffsetPos(int hallLevel) {
    if (const Vector3* known = hallMapOffsetMap.Find(hallLevel)) return *known;
    const BuildingMeta* hall = BuildingMeta::GetMeta(CityConst::BuildingGroup::City, hallLevel);
    if (!hall || !CitySpriteSetter::instance) return {};
    const SingleSpriteInfo* sprite = CitySpriteSetter::instance->GetSprite(hall->model());
    return hallMapOffsetMap.GetOrAdd(hallLevel) = sprite ? sprite->worldMapOffset : Vector3();
}

Vector4 CityUtils::FogTiling(Vector2 corner, Vector2 size) {
    if (!_fogTileRatio) _fogTileRatio = CityConst::CITY_FOG_TILING / CityConst::CITY_AREA_BORDER_LEN;
    const float border = CityConst::CityTileRealWidth() * CityConst::CityBorderWidth;
    return Vector4{size.x, size.y, corner.x - border, corner.y - border} * *_fogTileRatio;
}

Vector4 CityUtils::CityGridPosToFogTilingOffset(int cornerX, int cornerY, float borderLenX, float borderLenY) {
    const float width = CityConst::CityTileRealWidth();
    return FogTiling({width * cornerX, width * cornerY}, {borderLenX, borderLenY});
}

Vector4 CityUtils::CityGridPosToFogTilingOffset(float centerX, float centerY, float radiusX, float radiusY) {
    const float width = CityConst::CityTileRealWidth();
    return FogTiling(Vector2{centerX - radiusX, centerY - radiusY} * width, Vector2{radiusX, radiusY} * (2 * width));
}

Vector4 CityUtils::CityGridPosToFogTilingOffset(int centerX, int centerY, int radius) {
    const float reach = radius;
    return CityGridPosToFogTilingOffset(static_cast<float>(centerX), static_cast<float>(centerY), reach, reach);
}

Vector4 CityUtils::WorldPosToFogTilingOffset(Vector3 worldPos, int cityX, int cityY, float borderLenX,
                                             float borderLenY) {
    const Vector2 along = WorldPosToCityFloatGridPos(worldPos, cityX, cityY);
    return FogTiling({along.y, along.x}, {borderLenX, borderLenY});
}

int CityUtils::GetUnlockIntIdByCoordinate(int x, int y) {
    const auto area = [](int64_t tile) {
        return (tile - CityConst::CityBorderWidth) / Divisor(CityConst::UNLOCK_AREA_SIZE);
    };
    return WrappedSum(area(x), area(y) * CityConst::UNLOCK_AREA_Y_COUNT);
}

std::string CityUtils::GetUnlockStringIdByCoordinate(int x, int y) {
    return std::to_string(static_cast<uint16_t>(GetUnlockIntIdByCoordinate(x, y)));
}

int CityUtils::GetUnlockIntIdBymetaID(std::string_view metaId) {
    const InnermapMeta* area = InnermapMeta::Get(metaId);
    return area ? area->index : -1;
}

int CityUtils::GetCityUnlockAreaNeighbour(int direction, int curUnlockArea) {
    const int columns = Divisor(CityConst::UNLOCK_AREA_X_COUNT);
    const engine::RectInt areas{0, 0, columns, CityConst::UNLOCK_AREA_Y_COUNT};
    const Vector2Int from{curUnlockArea % columns, curUnlockArea / columns}, step = CityConst::GetCityDir(direction);
    if (step == Vector2Int() || !areas.Contains(from) || !areas.Contains(from + step)) return -1;
    return WrappedSum(curUnlockArea, step.x + int64_t{columns} * step.y);
}

std::string_view CityUtils::GetUnlockAreaAssetName(int x, int y) {
    struct Obstacle {
        std::optional<int> x;
        int y;
        std::string_view name;
    };
    static constexpr Obstacle obstacles[] = {{0, 0, "Obstacle_BL"},  {{}, 39, "Obstacle_FULL"}, {0, 26, "Obstacle_TL"},
                                             {13, 26, "Obstacle_T"}, {26, 26, "Obstacle_T"},    {39, 26, "Obstacle_TR"},
                                             {39, 0, "Obstacle_BR"}, {39, 13, "Obstacle_R"},    {0, 13, "Obstacle_L"},
                                             {{}, 0, "Obstacle_B"}};
    for (const Obstacle& obstacle : obstacles) {
        if (obstacle.x.value_or(x) == x && obstacle.y == y) return obstacle.name;
    }
    return {};
}

int64_t CityUtils::GetClientEntityId(int buildingIndex, int64_t cityId) {
    return static_cast<int64_t>(static_cast<uint64_t>(cityId) * 8192 + buildingIndex);
}

std::string_view CityUtils::GetBuildingFallBackModel(int size) {
    const auto& models = LocalProjectAssetPath::MapSprites::buildingFallBack;
    return size >= 1 && size <= std::ssize(models) ? models[size - 1] : std::string_view();
}

int CityUtils::LandComparison(const MapLandVO& left, const MapLandVO& right) {
    if (left.unlocked && !right.unlocked) return -1;
    const bool haveGroups = !left.groupId.empty() && !right.groupId.empty();
    if (haveGroups && Parse<int>(left.groupId) < Parse<int>(right.groupId)) return -1;
    return WrappedSum(left.level, -int64_t{right.level});
}

int CityUtils::WorkQueueGuideBuildingCom(const MapLandVO& a, const MapLandVO& b) {
    const auto rank = [byId = a.level == b.level](const MapLandVO& land) -> int64_t {
        return !byId ? land.level : land.metaId.empty() ? 0 : Parse<int>(land.metaId);
    };
    return WrappedSum(rank(a), -rank(b));
}

bool CityUtils::GetCityPrefs(std::string_view playerId, std::string_view groupId, bool defaultValue) {
    const std::string key = CityPrefsKey(playerId, groupId);
    return engine::Prefs::Has(key) ? engine::Prefs::GetInt(key) == 1 : defaultValue;
}

void CityUtils::SetCityPrefs(std::string_view playerId, std::string_view groupId, int value) {
    engine::Prefs::SetInt(CityPrefsKey(playerId, groupId), value);
}

float CityUtils::GetCurBuildingScale(int lod, float /*scaleZ*/) {
    const CameraConfig* config = CameraRunTime::config();
    if (!config || lod < 0 || lod >= std::ssize(config->cityHallScaleConfig) - 1) {
        throw std::out_of_range(fmt::format("the camera has no city hall scales for level {} and the next", lod));
    }
    return config->cityHallScaleConfig[lod].maxCamDistance;
}

float CityUtils::GetMapOtherBuildingScaleWhenLODChange(float scaleZ, int lod) {
    if (lod > CameraRunTime::OUT_CITY_LOD_1) return -1;
    const float from = CameraRunTime::GetCameraScale(lod), to = CameraRunTime::GetCameraScale(lod + 1);
    return engine::Lerp(0.5f, 1, engine::InverseLerp(from, to, scaleZ));
}

engine::Rect CityUtils::CalculateCamRectOnMap() {
    const UIManager& screen = Live(UIManager::instance());
    const auto groundAt = [&](int x, int y) {
        const Vector3 ground = CameraUtil::GetWorldPos(Live(screen.mainCamera()), Vector2(x, y), true);
        return Vector2{ground.x, ground.y};
    };
    return engine::Rect::FromMinMax(groundAt(0, 0), groundAt(screen.screenWidth, screen.screenHeight));
}

bool CityUtils::IsRectIntersect(float xMin, float yMin, float xMax, float yMax, engine::Rect target) {
    return target.XMax() <= xMin && target.x >= xMax && target.YMax() >= yMin && target.y <= yMax;
}

bool CityUtils::IsRectIntersect(float xMin, float yMin, float xMax, float yMax, float targetxMin, float targetyMin,
                                float targetxMax, float targetyMax) {
    return xMax <= targetxMin && xMin >= targetxMax && yMin <= targetyMax && yMax >= targetyMin;
}

bool CityUtils::CityInViewPort(int x, int y, int width) {
    const Vector3 middle = MapUtils::GlobalGridPosToWorldPos(x, y);
    const float half = width * 0.5f;
    return IsRectIntersect(middle.x + half, middle.y - half, middle.x - half, middle.y + half, CalculateCamRectOnMap());
}

}  // namespace game
