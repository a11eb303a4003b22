#include "city/model/MapLandVO.h"

#include "city/grid/CityUtils.h"

namespace game {

void MapLandVO::UpdateFrom(int gridX, int gridY, int cityX, int cityY, int objectSize, uint8_t mDisplayType,
                           uint8_t maxLod, std::string buildingMetaId, int64_t id) {
    set_maximumLevel(maxLod);
    metaId = std::move(buildingMetaId);
    buildingMeta = metaId.empty() ? nullptr : BuildingMeta::Get(metaId);  // a road has none, which is no error
    identity = buildingId = id;
    Place({gridX, gridY}, {cityX, cityY}, objectSize, mDisplayType);
    UpdateQuadTreePosAndDisplayData();
}

void MapLandVO::UpdateFrom(int gridX, int gridY, int cityX, int cityY, int objSize, uint8_t /*maxLod*/,
                           std::string /*cover*/, std::string eventMetaId, uint8_t mDisplayType, int64_t mcityLongId,
                           std::string mcityId, int collected) {
    metaId = std::move(eventMetaId);
    eventTableMeta = EventtableMeta::Get(metaId);
    collectedRes = collected;
    Place({gridX, gridY}, {cityX, cityY}, objSize, mDisplayType);
    MakeClientSide(mcityLongId, std::move(mcityId));
}

void MapLandVO::UpdateFrom(int gridX, int gridY, int cityX, int cityY, int objSize, uint8_t /*maxLod*/,
                           const EventCoverMeta* eventCover, uint8_t mDisplayType, int64_t mcityLongId,
                           std::string mcityId) {
    if (!eventCover) throw std::invalid_argument("the row of the event cover is missing");
    metaId = eventCover->id;
    eventCoverMeta = eventCover;
    Place({gridX, gridY}, {cityX, cityY}, objSize, mDisplayType);
    MakeClientSide(mcityLongId, std::move(mcityId));
}

void MapLandVO::Place(Vector2Int tile, Vector2Int city, int size, uint8_t type) {
    displayType = type;
    set_x(tile.x);
    set_y(tile.y);
    cityGlobalX = city.x;
    cityGlobalY = city.y;
    set_gridSize(size);
    RectifyCoorinateInfo();
}

void MapLandVO::MakeClientSide(int64_t mcityLongId, std::string mcityId) {
    buildingId = -1;
    cityId = std::move(mcityId);
    cityLongId = mcityLongId;
    identity = CityUtils::GetClientEntityId(index(), cityLongId);
}

void MapLandVO::set_lastResCollectTime(int64_t time) {
    SetAndAddChange(time, _lastResCollectTime, MapLandVOField::COLLECT_STATE);
}

void MapLandVO::set_connectivity(bool connected) {
    SetAndAddChange(connected, _connectivity, MapLandVOField::BUILDING_CONNECTIVITY_CHANGE);
}

void MapLandVO::set_addOutLine(bool outlined) {
    SetAndAddChange(outlined, _addOutLine, MapLandVOField::ON_OUTLINE_STATE_CHANGE);
}

bool MapLandVO::bubbleHasNewFeature() const {
    return MapLandUtil::GetBuildingNewFeature(cityId, groupId);
}

void MapLandVO::set_bubbleHasNewFeature(bool isNew) {
    MapLandUtil::SetBuildingNewFeature(cityId, groupId, isNew);
}

void MapLandVO::SetWorkersVO(std::string workerId, int workType) {
    if (!workVOs.ContainsKey(workerId)) workVOs.Add(std::move(workerId), workType);
}

bool MapLandVO::HasWorker(int workType) const {
    return std::ranges::any_of(workVOs, [=](const auto& work) { return work.second == workType; });
}

std::string MapLandVO::GetWorkIdByType(int workType) const {
    for (const auto& [id, type] : workVOs) {
        if (type == workType) return id;
    }
    return {};
}

void MapLandVO::RemoveWork(std::string_view workId) {
    if (!workId.empty()) workVOs.Remove(workId);
}

bool MapLandVO::hasResource() const {
    return std::ranges::any_of(resources, [](const auto& resource) { return resource.second > 0; });
}

void MapLandVO::DoDispose() {
    InnerCityNodeBaseVO::DoDispose();
    LandList::Remove(*this);
    static_cast<MapLandFields&>(*this) = {};
    resources.Clear();
    workVOs.Clear();
    buildingId = -1;
    roadStyle = 0;
    _lastResCollectTime = 0;
    _connectivity = _addOutLine = false;
}

void LandList::PushFront(MapLandVO& land) {
    const Ref<MapLandVO> added(&land);
    Remove(land);
    land._list = this;
    land._next = std::exchange(_first, added);
    if (land._next) land._next->_previous = &land;
}

void LandList::Remove(MapLandVO& land) {
    LandList* list = std::exchange(land._list, nullptr);
    if (!list) return;
    MapLandVO* previous = std::exchange(land._previous, nullptr);
    if (land._next) land._next->_previous = previous;
    (previous ? previous->_next : list->_first) = std::exchange(land._next, nullptr);  // may end the land
}

void LandList::Clear() {
    while (_first) Remove(*_first);
}

std::vector<Ref<MapLandVO>> LandList::Copy() const {
    std::vector<Ref<MapLandVO>> lands;
    for (MapLandVO* land = First(); land; land = land->nextGroupLand()) lands.emplace_back(land);
    return lands;
}

bool MapLandUtil::GetBuildingNewFeature(std::string_view playerId, std::string_view groupId) {
    return CityUtils::GetCityPrefs(playerId, groupId, false);
}

void MapLandUtil::SetBuildingNewFeature(std::string_view playerId, std::string_view groupId, int value) {
    CityUtils::SetCityPrefs(playerId, groupId, value);
}

}  // namespace game
