#include "map/territory/AllianceBoundVO.h"

#include "engine/core/MainThread.h"
#include "engine/scene/World.h"
#include "map/framework/CityFacts.h"
#include "map/framework/MapRenderQueues.h"
#include "map/nodes/AllianceNodes.h"
#include "map/nodes/AllianceSimpleInfoVO.h"
#include "map/nodes/MapNodeAllianceCastleContext.h"
#include "map/nodes/MapNodeVOContents.h"
#include "map/territory/MapAllianceAreaUtils.h"
#include "map/territory/MapBoundComponent.h"

#include <thread>

namespace game {
namespace {

// Guards the manager's maps and all squares, of which a calculation changes many.
std::recursive_mutex mapLocker;

[[nodiscard]] std::unique_lock<std::recursive_mutex> LockTerritory() {
    return std::unique_lock(mapLocker);
}

void OnMainThread(std::function<void()> work) {
    engine::MainThread::IsCurrent() ? work() : engine::MainThread::Post(std::move(work));
}

}  // namespace

// ---- One square

void AllianceBoundVO::Recycle() {
    const auto lock = LockTerritory();
    Effective = false;
    allianceId = x = y = 0;
    buildingType = -1;
    RecyclePoint();
}

void AllianceBoundVO::RefreshInfo(int64_t alliance, int cellX, int cellY, int cellIndex, int halfWidth, int type,
                                  bool effective, AllianceBuildingState buildingState) {
    const auto lock = LockTerritory();
    std::tie(allianceId, x, y, index, territory, buildingType, Effective, state) =
        std::tuple(alliance, cellX, cellY, cellIndex, halfWidth, type, effective, buildingState);
}

bool AllianceBoundVO::isBuildingEffective() const {
    using enum AllianceBuildingState;
    return state == Compelete || state == Repairing || state == Garrison;
}

std::optional<BoundPoint> AllianceBoundVO::point() const {
    const auto lock = LockTerritory();
    return _point;
}

std::optional<std::vector<BoundPoint>> AllianceBoundVO::pointList() const {
    const auto lock = LockTerritory();
    return _pointList;
}

void AllianceBoundVO::RecyclePoint() {
    const auto lock = LockTerritory();
    _point.reset();
    _pointList.reset();
    needRepaint = true;
    if (_sceneObject) OnMainThread([border = std::exchange(_sceneObject, {})] { engine::World::Destroy(border); });
}

void AllianceBoundVO::ResetPoint() {
    RecyclePoint();
    _point = {x, y, index, territory};
}

void AllianceBoundVO::CalculateBuildingList(std::optional<std::vector<BoundPoint>> points) {
    Redraws redraws;
    if (const auto lock = LockTerritory(); points) OwnBorder(std::move(*points), redraws);
    TellNodes(std::move(redraws));
}

void AllianceBoundVO::OwnBorder(std::vector<BoundPoint> points, Redraws& redraws) {
    const AllianceBoundVOManager& manager = AllianceBoundVOManager::instance();
    for (const BoundPoint& member : _pointList.emplace(std::move(points))) {
        const Ref square = manager.GetBoundVO(allianceId, member.index);
        if (!square) continue;
        square->rootBoundIndex = index;
        if (manager.InitBoundListFinish) redraws.push_back({member.index, square->IsCastle()});
    }
}

void AllianceBoundVO::TellNodes(Redraws redraws) {
    if (redraws.empty()) return;
    OnMainThread([redraws = std::move(redraws)] {
        for (const auto& [index, isCastle] : redraws) {
            MapNodeAllianceVO* node = MapNodeAllianceCastleContext::GetAllianceCastleVO(index);
            if (!isCastle) node = FindNode<MapNodeAllianceBuildingVO>(index);
            if (node) node->RefreshBound();
        }
    });
}

void AllianceBoundVO::DrawBound() {
    const Ref<AllianceBoundVO> self(this);
    const auto lock = LockTerritory();
    if (!_pointList || _pointList->empty()) return;
    if (!allianceBoundRoot) allianceBoundRoot = engine::World::Create("AllianceBoundRoot");
    if (!_sceneObject) CreateBoundSceneObject();
    if (_sceneObject && needRepaint) needRepaint = !Repaint();
}

void AllianceBoundVO::CreateBoundSceneObject() {
    const bool dotted =
        IsCastle() ? allianceId != 0 && !Effective : state == AllianceBuildingState::Constructing || !Effective;
    constexpr int blue = 1;
    engine::Material* material = MapBoundComponent::GetMaterial(blue, dotted);
    if (!material) return;

    const Vector3 corner = MapCellOffset::WorldPosOf(x, y) - Vector3{0.5f, 0.5f, 0};
    _sceneObject = MapBoundComponent::CreateBound(_pointList, _point.value_or(BoundPoint{x, y}), material, true);
    if (!_sceneObject) return;  // the offset's hook has taken the border away
    _sceneObject->name = "MapAllianceBound";
    _sceneObject->Get<engine::MeshRenderer>()->OwnMaterial()->renderQueue = MAP_ENTITY_RENDERQUEUE::Map_Bound;
    _sceneObject->transform->SetParent(allianceBoundRoot->transform, engine::Keep::WorldPose);
    _sceneObject->transform->SetPosition(corner);
    _active = needRepaint = true;
}

bool AllianceBoundVO::Repaint() {
    const auto* flag = AllianceSimpleInfoVOContent::instance().GetAllianceFlagInfo(std::to_string(allianceId));
    if (allianceId != 0 && !flag) return false;
    engine::Material& material = *Weak(_sceneObject->Get<engine::MeshRenderer>())->OwnMaterial();
    material.SetColour("_Color", allianceId == 0 ? Colour::Grey() : flag->bannerColor());
    return true;
}

void AllianceBoundVO::SetActive(bool active) {
    const auto lock = LockTerritory();
    if (std::exchange(_active, active) != active && _sceneObject) _sceneObject->SetActive(active);
}

// ---- The registry

void AllianceBoundVOManager::Initilize() {
    const auto lock = LockTerritory();
    InitBoundListFinish = false;
    for (const auto& [alliance, squares] : _boundVOMap) {
        for (const auto& [index, square] : squares) square->Recycle();
    }
    _boundVOMap.Clear();
    _castleBoundVOMap.Clear();
}

void AllianceBoundVOManager::AddBoundVO(int64_t allianceId, int index, AllianceBoundVO& vo) {
    const auto lock = LockTerritory();
    if (Ref<AllianceBoundVO>& slot = _boundVOMap.GetOrAdd(allianceId).GetOrAdd(index); !slot) slot = &vo;
}

void AllianceBoundVOManager::AddCastleBoundVO(int index, AllianceBoundVO& vo) {
    const auto lock = LockTerritory();
    if (Ref<AllianceBoundVO>& slot = _castleBoundVOMap.GetOrAdd(index); !slot) slot = &vo;
}

void AllianceBoundVOManager::RemoveBoundVO(int64_t allianceId, int index) {
    const auto lock = LockTerritory();
    const Ref square = GetBoundVO(allianceId, index);
    if (!square) return;
    _boundVOMap.Find(allianceId)->Remove(index);
    square->RecyclePoint();
}

Ref<AllianceBoundVO> AllianceBoundVOManager::GetBoundVO(int64_t allianceId, int index) const {
    const auto lock = LockTerritory();
    return _boundVOMap[allianceId][index];
}

Ref<AllianceBoundVO> AllianceBoundVOManager::GetCastleBoundVO(int index) const {
    const auto lock = LockTerritory();
    return _castleBoundVOMap[index];
}

Ref<AllianceBoundVO> AllianceBoundVOManager::GetBorderOwner(int64_t allianceId, int index) const {
    const auto lock = LockTerritory();
    const Ref square = GetBoundVO(allianceId, index);
    if (!square || (square->_pointList && !square->_pointList->empty())) return square;
    return GetBoundVO(allianceId, square->rootBoundIndex);
}

std::optional<AllianceBoundVOManager::Squares> AllianceBoundVOManager::GetAllianceBoundVOList(
    int64_t allianceId) const {
    const auto lock = LockTerritory();
    return _boundVOMap.TryGetValue(allianceId);
}

// ---- Borders

void AllianceBoundVOManager::RefreshAllianceBoundPointList(bool playerHasAlliance, int64_t playerAllianceId) {
    auto lock = LockTerritory();
    const std::vector<int64_t> alliances = _boundVOMap.KeyList();
    lock.unlock();
    for (const int64_t alliance : alliances) {
        if (playerHasAlliance && alliance == playerAllianceId) continue;
        CalculateBoundPointList(alliance);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

void AllianceBoundVOManager::CalculateBoundPointList(int64_t allianceId) {
    AllianceBoundVO::Redraws redraws;
    CalculateBorders(allianceId, redraws);
    AllianceBoundVO::TellNodes(std::move(redraws));
}

void AllianceBoundVOManager::CalculateBorders(int64_t allianceId, AllianceBoundVO::Redraws& redraws) {
    const auto lock = LockTerritory();
    const Squares& squares = _boundVOMap[allianceId];
    std::vector<BoundPoint> candidates;
    for (const auto& [index, square] : squares) {
        square->ResetPoint();
        square->rootBoundIndex = -1;  // the last border may no longer reach it
        const bool alone =
            square->IsCastle() ? square->allianceId == 0 : square->state == AllianceBuildingState::Constructing;
        if (alone || !square->Effective) square->OwnBorder({*square->_point}, redraws);
        if (square->Effective && (square->IsCastle() || square->isBuildingEffective())) {
            candidates.push_back(*square->_point);
        }
    }
    for (const auto& [key, cluster] : MapBoundComponent::GetBoundPointListMap(candidates)) {
        const auto fort = std::ranges::find_if(cluster, [&](const BoundPoint& member) {
            return squares[member.index] && squares[member.index]->buildingType == AllianceBoundVO::fortType;
        });
        if (fort != cluster.end()) squares[fort->index]->OwnBorder(cluster, redraws);
    }
}

void AllianceBoundVOManager::CalculateBoundPointSingle(AllianceBoundVO& vo) {
    AllianceBoundVO::Redraws redraws;
    {
        const auto lock = LockTerritory();
        vo.ResetPoint();
        vo.OwnBorder({*vo._point}, redraws);
    }
    AllianceBoundVO::TellNodes(std::move(redraws));
}

// ---- Cells

void AllianceBoundVOManager::RefreshAllianceArea(int64_t allianceId) const {
    const auto lock = LockTerritory();
    for (const auto& [index, square] : _boundVOMap[allianceId]) {
        if (square->IsCastle() || !square->Effective || !square->isBuildingEffective()) continue;
        MapAllianceAreaUtils::AddAllianceArea(square->x, square->y, square->territory, allianceId);
    }
}

void AllianceBoundVOManager::RefreshAllianceInvalidArea(int64_t allianceId) const {
    const auto lock = LockTerritory();
    for (const auto& [index, square] : _boundVOMap[allianceId]) {
        if (square->IsCastle() || (square->Effective && square->state != AllianceBuildingState::Constructing)) continue;
        MapAllianceAreaUtils::AddAllianceInvalidArea(square->x, square->y, square->territory, allianceId);
    }
}

void AllianceBoundVOManager::AddAllianceArea(const AllianceBoundVO& vo) const {
    const auto lock = LockTerritory();
    MapAllianceAreaUtils::AddAllianceArea(vo.x, vo.y, vo.territory, vo.allianceId);
}

void AllianceBoundVOManager::RemoveAllianceArea(const AllianceBoundVO& vo) const {
    const auto lock = LockTerritory();
    MapAllianceAreaUtils::RemoveAllianceArea(vo.x, vo.y, vo.territory);
}

void AllianceBoundVOManager::AddAllianceInvalidArea(const AllianceBoundVO& vo) const {
    const auto lock = LockTerritory();
    MapAllianceAreaUtils::AddAllianceInvalidArea(vo.x, vo.y, vo.territory, vo.allianceId);
}

void AllianceBoundVOManager::RemoveAllianceInvalidArea(const AllianceBoundVO& vo) const {
    const auto lock = LockTerritory();
    MapAllianceAreaUtils::RemoveAllianceInvalidArea(vo.x, vo.y, vo.territory);
}

// ---- Questions

bool AllianceBoundVOManager::IsConnent(int64_t allianceId, const AllianceBoundVO& otherVO, bool castle) const {
    const auto lock = LockTerritory();
    const auto connects = [&](const BoundPoint& point) { return IsConnectEffectiveBound(allianceId, point); };
    if (castle) return otherVO._point && connects(*otherVO._point);
    const Ref owner = GetBoundVO(allianceId, otherVO.rootBoundIndex);
    return owner && owner->_pointList && std::ranges::any_of(*owner->_pointList, connects);
}

bool AllianceBoundVOManager::IsConnectEffectiveBound(int64_t allianceId, const BoundPoint& point) const {
    const auto lock = LockTerritory();
    return std::ranges::any_of(_boundVOMap[allianceId], [&](const auto& entry) {
        const AllianceBoundVO& square = *entry.second;
        return square.buildingType == AllianceBoundVO::fortType && square.isBuildingEffective() &&
               MapBoundComponent::IsIntersectArea(point, square._pointList);
    });
}

bool AllianceBoundVOManager::IsInSelfInEffectiveBound(int64_t allianceId, int x, int y) const {
    const auto lock = LockTerritory();
    return std::ranges::any_of(_boundVOMap[allianceId], [&](const auto& entry) {
        const AllianceBoundVO& square = *entry.second;
        return !square.Effective &&
               std::max(std::abs(int64_t{x} - square.x), std::abs(int64_t{y} - square.y)) <= square.territory;
    });
}

}  // namespace game
