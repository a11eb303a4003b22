#include "city/areas/UnlockLandVO.h"

#include "city/areas/AreaSide.h"
#include "city/grid/CityUtils.h"
#include "config/constants/GameConstants.h"

namespace game {

UnlockLandVO::UnlockLandVO() {
    using Condition = AreaExploreConditionConst;
    for (const std::string_view key :
         {Condition::EXPLORE_NEED_BUILDING, Condition::REBUILD_NEED_BUILDING, Condition::PREAREA_UNLOCKED,
          Condition::NEIGHBOUR_UNLOCKED, Condition::CHAPTER_COMPLETED, Condition::PRESERVED1, Condition::PRESERVED2,
          Condition::PRESERVED3, Condition::EXPLORE_MISSION}) {
        exploreCondition.Add(std::string(key), false);
    }
    const float side = CityConst::CityTileRealWidth() * CityConst::UNLOCK_AREA_SIZE;

    // With the bit set nothing is queued: it has no place yet.
    set_needUpdate(true);
    set_width(side);
    set_height(side);
    set_maximumLevel(1);
    set_needUpdate(false);
}

void UnlockLandVO::set_uiBlocked(bool blocked) {
    _uiBlocked = blocked;
    AddChange(UnlockLandVOField::ON_SELETE_STATE_CHANGE);
}

void UnlockLandVO::SetStyle(uint8_t value) {
    SetAndAddChange(value, style, UnlockLandVOField::ON_STYLE_CHANGE);
}

AreaCornerMap& UnlockLandVO::Corners() const {
    if (!cornerMap) throw std::logic_error(fmt::format("the area {} has no corner map", index()));
    return *cornerMap;
}

int UnlockLandVO::BorderIndexToCornerIndex(int borderIndex) const {
    const auto side = AreaSide::Of(borderIndex);
    return WrappedSum(index(), side ? side->endCorner : 0);
}

AreaCornerVO* UnlockLandVO::GetCornerOrCreate(int borderIndex, bool createIfNotExist) {
    const int number = BorderIndexToCornerIndex(borderIndex);
    return createIfNotExist ? Corners().GetCornerOrCreate(number) : Corners().GetCorner(number);
}

AreaCornerVO* UnlockLandVO::GetOrCreateEdgeCorners(int borderIndex, bool isLeft, bool createIfNotExist) {
    return GetCornerOrCreate(isLeft ? WrappedSum(borderIndex, 3) % AreaSide::Count : borderIndex, createIfNotExist);
}

void UnlockLandVO::AddEdge(int borderIndex) {
    AreaCornerVO* start = GetOrCreateEdgeCorners(borderIndex, true, true);
    AreaCornerVO* end = GetOrCreateEdgeCorners(borderIndex, false, true);
    Ref<AreaEdgeVO>& edge = _edges.GetOrAdd(borderIndex);
    if (!edge) edge = Corners().AllocateEdge();
    edge->SetEdge(start, end, borderIndex, *this);
    end->SetInEdge(edge.Get());
    start->SetOutEdge(edge.Get());
}

void UnlockLandVO::RemoveEdge(int borderIndex) {
    const Ref<AreaEdgeVO> edge = _edges[borderIndex];
    if (!edge) return;
    _edges.Remove(borderIndex);
    edge->Remove();
    DropEdge(*edge);
}

// A corner that another edge has taken over meanwhile keeps that one.
void UnlockLandVO::DropEdge(AreaEdgeVO& edge) {
    const Weak<AreaCornerVO> corners[] = {edge.leftCorner, edge.rightCorner};
    edge.Dispose();
    for (const Weak<AreaCornerVO>& corner : corners) {
        if (cornerMap && corner && corner->Removable()) cornerMap->RemoveCorner(corner->index);
    }
}

std::vector<std::string> UnlockLandVO::SetFogStyle(bool isNewExplore) {
    if (isNewExplore) _updatedArea.clear();
    for (const int side : {3, 0, 1, 2}) {
        const AreaCornerVO* corner = GetCornerOrCreate(side, false);
        if (!corner) continue;
        for (AreaEdgeVO* edge : {corner->inEdge.Get(), corner->outEdge.Get()}) {
            const std::string changed = edge ? edge->UpdateBorderStyle() : std::string();
            if (isNewExplore && !changed.empty() && !std::ranges::count(_updatedArea, changed)) {
                _updatedArea.push_back(changed);
            }
        }
    }
    return _updatedArea;
}

FogConfigVO& UnlockLandVO::fogConfig() {
    if (!_fogConfig) (_fogConfig = FogConfigVO::GetFogConfigs())->Reset();
    return *_fogConfig;
}

void UnlockLandVO::RefreshFogConfig() {
    FogConfigVO& fog = fogConfig();
    fog.Reset();
    fog.areaID = metaId;
    fog.PlaceInCity(centerX, centerY);
    const float length = CityConst::CityTileRealWidth() * gridSize();
    if (!fogRevealed) {
        fog.fogObjectType = FogObjectType::FullAndOpaque;
        fog.tiling = CityUtils::CityGridPosToFogTilingOffset(x(), y(), length, length);
        fog.localScale = Vector3::One() * length;
        return;
    }

    fog.fogObjectType = _edges.empty() ? FogObjectType::Invalid : FogObjectType::Revealed;
    fog.tiling = CityUtils::CityGridPosToFogTilingOffset(centerX, centerY, gridSize() / 2);
    for (const auto& [side, edge] : _edges) {
        Ref<FogConfigVO>& border = fog.borders.GetOrAdd(side);
        if (edge->style < 0) continue;
        border = FogConfigVO::GetFogConfigs();
        border->localScale = Vector3::One() * length;
        border->localRot = {0, 0, 90.0f * side - 90};
        border->borderStyle = edge->style;
        border->borderIndex = side;
        border->tiling = fog.tiling;
    }
}

void UnlockLandVO::AddEventFog(int fogGridX, int fogGridY) {
    constexpr int radius = 3;
    FogConfigVO& fog = *eventFogs.emplace_back(FogConfigVO::GetFogConfigs());
    fog.fogObjectType = FogObjectType::RevealDisplay;
    fog.areaID = metaId;
    fog.localPosition = WorldPosOf(fogGridX, fogGridY) - centerWorldPosition;
    fog.localRot = {0, 180, 45};
    fog.localScale = Vector3::One() * (CityConst::CityTileRealWidth() * radius * 2);
    fog.tiling = CityUtils::CityGridPosToFogTilingOffset(fogGridX, fogGridY, radius);
}

void UnlockLandVO::AddResource(int currency, MapLandVO* cover) {
    if (!cover || !recordCurrency.contains(currency) || !_existedCover.insert(cover->index()).second) return;
    unlockedRes.GetOrAdd(currency).emplace_back(cover);
}

void UnlockLandVO::RemoveResource(int currency, MapLandVO* cover) {
    if (!cover || !recordCurrency.contains(currency)) return;
    const Ref<MapLandVO> removed(cover);
    _existedCover.erase(cover->index());
    if (auto* covers = unlockedRes.Find(currency)) std::erase(*covers, removed);
}

Ref<MapLandVO> UnlockLandVO::GetNearestRes(int srcX, int srcY, int currency,
                                           const std::function<bool(MapLandVO*)>& condition) const {
    Ref<MapLandVO> nearest;
    int least = 0;
    for (const Ref<MapLandVO>& cover : std::vector(unlockedRes[currency])) {
        if (!cover || (condition && !condition(cover.Get()))) continue;
        const int distance = CityUtils::ManhattanDistance(srcX, srcY, cover->x(), cover->y());
        if (nearest && distance >= least) continue;
        nearest = cover;
        least = distance;
    }
    return nearest;
}

CityWallVO* UnlockLandVO::UpdateWalls(MapLandVO* defenseCenter, const std::vector<std::string>& wallAsset,
                                      const std::string& doorAsset, int customeStyle) {
    Weak<CityWallVO> gate;
    for (int side = 0; side < AreaSide::Count; ++side) {
        if (customeStyle >> side & 1) {
            RemoveWallAt(side);
            continue;
        }
        AddOrUpdateWallAt(side, defenseCenter, wallAsset, doorAsset);
        if (CityWallVO* wall = GetWall(side); wall && wall->isDoor) gate = wall;
    }
    return gate;
}

void UnlockLandVO::AddOrUpdateWallAt(int wallIndex, MapLandVO* defenseCenter, const std::vector<std::string>& wallAsset,
                                     const std::string& doorAsset) {
    if (!AreaSide::Of(wallIndex)) throw std::out_of_range(fmt::format("an area has no side {}", wallIndex));
    if (!GetWall(wallIndex)) walls.Set(wallIndex, CityWallVOContent::instance().Get());
    const Ref<CityWallVO> wall = walls[wallIndex];
    wall->defenseCenter = defenseCenter;
    wall->UpdateFrom(*this, wallIndex, wallAsset, doorAsset);
}

void UnlockLandVO::RemoveWallAt(int wallIndex) {
    const Ref<CityWallVO> wall = walls[wallIndex];
    walls.Remove(wallIndex);
    if (wall) CityWallVOContent::instance().Recycle(*wall);
}

void UnlockLandVO::RemoveWalls() {
    for (const int side : walls.KeyList()) RemoveWallAt(side);
}

void UnlockLandVO::SetAroundWallZombieVisible(int wallIndex, bool shown) {
    if (CityWallVO* wall = GetWall(wallIndex)) wall->set_showZombie(shown);
}

void UnlockLandVO::SetAroundWallZombieVisibleAndNotifyChange(int wallIndex, bool shown) {
    SetAroundWallZombieVisible(wallIndex, shown);
    if (CityWallVO* wall = GetWall(wallIndex)) wall->AddChange(CityWallVO::FieldChange::ZOMBIE_VISIBILITY_STATE_CHANGE);
}

void UnlockLandVO::UpdateWallQuadTreePosition(int cityX, int cityY) {
    for (const auto& [side, wall] : walls) {
        if (!wall) continue;
        wall->cityGlobalX = cityX;
        wall->cityGlobalY = cityY;
        wall->RectifyCoorinateInfo();
        wall->UpdateQuadTreePosition();
    }
}

void UnlockLandVO::DoDispose() {
    InnerCityNodeBaseVO::DoDispose();
    _updatedArea.clear();
    _uiBlocked = fogRevealed = false;
    FogConfigVO::Recycle(std::exchange(_fogConfig, nullptr).Get());
    for (const auto& [side, edge] : std::exchange(_edges, {})) DropEdge(*edge);
    cornerMap = nullptr;
    state = style = styleBeforeFogReveal = 0;
    dropGroupId = heroMetaId = {};
    workQueueId = -1;
    for (int i = 0; i < exploreCondition.Count(); ++i) exploreCondition.At(i) = false;
    RemoveWalls();
    ClearEvent();
    _existedCover.clear();
    unlockedRes.Clear();
    eventFogs.clear();
    killedZombies.clear();
}

}  // namespace game
