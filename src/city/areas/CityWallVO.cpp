#include "city/areas/CityWallVO.h"

#include "city/areas/AreaSide.h"
#include "city/grid/CityUtils.h"
#include "city/model/MapCityVOLocal.h"
#include "city/paths/PathFinderManager.h"
#include "engine/core/Random.h"

namespace game {

void CityWallVO::UpdateFrom(UnlockLandVO& area, int wIndex, const std::vector<std::string>& wallAsset,
                            const std::string& doorAsset) {
    const bool isGate = area.index() % 8 == 3 && wIndex == 1;
    if (!AreaSide::Of(wIndex) || (!isGate && wIndex >= std::ssize(wallAsset))) {
        throw std::out_of_range(fmt::format("there is no wall asset for side {}", wIndex));
    }
    const int size = CityConst::UNLOCK_AREA_SIZE;
    set_width(CityConst::CityTileRealWidth() * size * 3);
    set_height(width());
    set_maximumLevel(4);

    unlock = &area;
    wallDir = wIndex;
    isDoor = isGate;
    set_index(WrappedSum(int64_t{area.index()} * AreaSide::Count, wIndex));
    identity = static_cast<int64_t>(static_cast<uint64_t>(area.cityLongId) * 64 + index());
    displayType = ByteOf(MapObjectDisplayType::CITY_WALL);
    isSelf = area.isSelf;
    cityGlobalX = area.cityGlobalX;
    cityGlobalY = area.cityGlobalY;
    set_x(area.x());
    set_y(area.y());
    set_gridSize(size);
    RectifyCoorinateInfo();

    if (isDoor && defenseCenter) PlaceDefenseCenter();
    assetPath = isDoor ? doorAsset : wallAsset[wIndex];
    UpdateQuadTreePosAndDisplayData();
}

void CityWallVO::PlaceDefenseCenter() const {
    defenseCenter->set_x(AreaCentre().x);
    defenseCenter->set_y(y());
    defenseCenter->cityGlobalX = cityGlobalX;
    defenseCenter->cityGlobalY = cityGlobalY;
    defenseCenter->RectifyCoorinateInfo();
    defenseCenter->UpdateQuadTreePosAndDisplayData();
    defenseCenter->AddChange(MapLandVOField::ON_COORDINATION_CHANGE);
}

Vector2Int CityWallVO::AreaCentre() const {
    const int half = CityConst::UNLOCK_AREA_SIZE / 2;
    return {WrappedSum(x(), half), WrappedSum(y(), half)};
}

void CityWallVO::RectifyCoorinateInfo() {
    worldPosition = WorldPosOf(AreaCentre().x, AreaCentre().y);
    if (const auto side = AreaSide::Of(wallDir)) {
        centerX = WrappedSum(x(), side->middle.x);
        centerY = WrappedSum(y(), side->middle.y);
    }
    centerWorldPosition = WorldPosOf(centerX, centerY);
}

void CityWallVO::UpdateQuadTreePosition() {
    PlaceInTreeAt(AreaCentre().x, AreaCentre().y);
}

CityWallVO::Tiles CityWallVO::GetCornerCoordinate(int wallIndex, int unlockX, int unlockY) {
    const auto side = AreaSide::Of(wallIndex, visibleControllAreaWidth);
    if (!side || !CityUtils::PositonInCityRange(unlockX, unlockY)) return {};
    const Vector2Int area{unlockX, unlockY};
    return {area + side->wall, area + side->gate, area + side->coversFrom, area + side->coversTo};
}

void CityWallVO::RefreshPathFinderInfo(bool add) {
    _tiles = GetCornerCoordinate(wallDir, x(), y());
    if (_tiles.wallCorner == Tiles::None) return;
    PathFinderManager& paths = PathFinderManager::instance();
    const Vector2Int wall = _tiles.wallCorner, gate = _tiles.doorCorner;
    const int length = CityConst::UNLOCK_AREA_SIZE;
    if (add) {
        paths.AddWallBlock(wall.x, wall.y, length, wallDir);
        if (isDoor) paths.AddGate(gate.x, gate.y, 2, wallDir);
    } else {
        // The gate is a cell of the wall: closing it now would leave a block where nothing stands.
        paths.RemoveWallBlock(wall.x, wall.y, length, wallDir);
    }
    SetCoverVisible(!add);
}

void CityWallVO::SetCoverVisible(bool shown) const {
    const MapCityVOLocal* city = MapCityVOLocal::selfCityLocal.Get();
    if (!city) return;
    for (int i = _tiles.visibleMin.x; i <= _tiles.visibleMax.x; ++i) {
        for (int j = _tiles.visibleMin.y; j <= _tiles.visibleMax.y; ++j) {
            MapLandVO* land = city->GetMapLand(i, j);
            const EventtableMeta* event = land ? land->eventTableMeta : nullptr;
            if (event && coverVisibleFilter.contains(static_cast<int>(event->type))) land->set_visible(shown);
        }
    }
}

bool CityWallVO::showZombie() const {
    return zombieEnabled() && _showZombie && CityUtils::CityWallZombieEnabled;
}

void CityWallVO::set_showZombie(bool wish) {
    SetAndAddChange(wish, _showZombie, FieldChange::ZOMBIE_VISIBILITY_STATE_CHANGE);
}

int CityWallVO::getZombieState() const {
    return wallZombieVo || engine::Random::Int(0, 100) < zombeStatePossiblity ? 3 : 2;
}

bool CityWallVO::MakeRoomForZombie(int64_t serverIdentity) {
    if (wallZombieVo) return wallZombieVo->serverId != serverIdentity;
    wallZombieVo = MakeRef<CityWallZombieVO>();
    return true;
}

bool CityWallVO::AddDeadRisingZombie(std::string npcMetaId, int64_t serverIdentity, std::string zombieAsset,
                                     std::string winAnim, std::string loseAnim) {
    const bool isNew = MakeRoomForZombie(serverIdentity);
    wallZombieVo->UpdateFrom(unlock, serverIdentity, std::move(npcMetaId), wallDir, std::move(zombieAsset),
                             std::move(winAnim), std::move(loseAnim));
    return isNew;
}

bool CityWallVO::AddInnermapRefreshZombie(int64_t serverIdentity, std::string innermapRefreshId, std::string npcId,
                                          int64_t updateTime, int64_t remainTime) {
    const bool isNew = MakeRoomForZombie(serverIdentity);
    const Ref<CityWallZombieVO> zombie = wallZombieVo;
    zombie->UpdateFrom(unlock, serverIdentity, std::move(innermapRefreshId), std::move(npcId), wallDir);
    if (updateTime >= 1) zombie->updateTime = updateTime;
    if (remainTime >= 1) zombie->remainTime = remainTime;
    return isNew;
}

void CityWallVO::RemoveWallZombie() {
    if (const auto zombie = std::exchange(wallZombieVo, nullptr)) zombie->Recycle();
}

void CityWallVO::DoDispose() {
    if (isSelf) RefreshPathFinderInfo(false);
    uiEnabled = uiEnabledOnNewWave = _showZombie = true;
    RemoveWallZombie();
    unlock = nullptr;
    defenseCenter = nullptr;
    isDoor = false;
    InnerCityNodeBaseVO::DoDispose();
}

ILDictionary<std::string, std::vector<std::string>> WallContent::WallZombieInfo = [] {
    const std::vector<std::string> many{"1", "2", "3", "3", "3_2", "5", "5", "5_2", "6"};
    const std::vector<std::string> few{"1", "2", "3", "3_2", "5", "5_2"};
    return decltype(WallZombieInfo){{"0", many}, {"1", many}, {"2", few}, {"3", few}, {"4", few}};
}();

void CityWallVOContent::CacheVO(int count) {
    constexpr int allSidesOfACity = 64 * AreaSide::Count;
    for (int i = 0; i < std::min(count, allSidesOfACity); ++i) Recycle(*Create());
}

}  // namespace game
