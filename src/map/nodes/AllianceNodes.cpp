#include "map/nodes/AllianceNodes.h"

#include "config/ClientConfig.h"
#include "foundation/text/Parse.h"
#include "map/framework/layout/MapUtils.h"
#include "map/nodes/MapNodeVOContents.h"
#include "map/territory/AllianceBoundVO.h"

namespace game {
namespace {

Ref<AllianceBoundVO> BorderOwnerOf(const MapNodeAllianceVO& node) {
    const std::optional<int64_t> alliance = node.TerritoryOwner();
    return alliance ? AllianceBoundVOManager::instance().GetBorderOwner(*alliance, node.index()) : nullptr;
}

}  // namespace

void MapNodeAllianceVO::InitArea(const std::optional<std::vector<Vector2Int>>& offsets) {
    if (!offsets) return;
    const auto beside = [](int64_t centre, int by) {
        return static_cast<int>(std::clamp<int64_t>(centre + by, -1, INT32_MAX));
    };
    MapNodeVOContents& registry = MapNodeVOContents::instance();
    registry.ReleaseArea(*this, areaList);
    for (const Vector2Int offset : *offsets) {
        areaList.push_back(MapUtils::GlobalGridPosToGlobalIndex(beside(x, offset.x), beside(y, offset.y)));
        registry.AddAreaNode(areaList.back(), *this);
    }
}

void MapNodeAllianceVO::RfreshAllianceId() {
    RefreshLod7Icon();
    Raise(OnInfoChange);
}

void MapNodeAllianceVO::DrawBound(Transform*) {
    if (const Ref owner = BorderOwnerOf(*this)) owner->DrawBound();
}

void MapNodeAllianceVO::SetBoundActive(bool active) {
    if (const Ref owner = BorderOwnerOf(*this)) owner->SetActive(active);
}

void MapNodeAllianceVO::RepaintBound() {
    if (const Ref owner = BorderOwnerOf(*this)) owner->needRepaint = true;
}

void MapNodeAllianceVO::DoDispose() {
    MapNodeVOContents::instance().ReleaseArea(*this, areaList);
}

void MapNodeAllianceBuildingVO::UpdateAllianceInfo(int64_t allianceId, int64_t allianceBuildingId, int buildingType,
                                                   bool isSelf, AllianceBuildingState state, std::string buildingIcon,
                                                   std::string allianceAlias, std::string allianceFullName) {
    this->allianceId = allianceId;
    this->allianceBuildingId = allianceBuildingId;
    this->buildingType = buildingType;
    this->isSelf = isSelf;
    this->state = state;
    this->buildingIcon = std::move(buildingIcon);
    this->allianceAlias = std::move(allianceAlias);
    this->allianceFullName = std::move(allianceFullName);
    RfreshAllianceId();
}

int8_t MapNodeAllianceBuildingVO::Status() {
    if (_status != 0 && EndStatusTime <= ClientConfig::serverTime()) _status = 0;
    return _status;
}

void MapNodeAllianceBuildingVO::UpdateBuildingStatus(int8_t status, int64_t EndStatusTime) {
    const Ref<MapNodeVO> self(this);
    const bool isNew = status != Status();
    _status = status;
    // Before anyone hears of it: against the old end, a listener's look at Status would drop the new one as expired.
    const bool endMoved = std::exchange(this->EndStatusTime, EndStatusTime) != EndStatusTime;
    if (isNew) Raise(OnBuildingStateChange);
    if (isNew || endMoved) Raise(OnBuildingInfoChange);
}

void MapNodeAllianceBuildingVO::RefreshLod7Icon() {
    if (buildingType == FortType) MapNodeAllianceVO::RefreshLod7Icon();
}

void MapNodeAllianceCastleVO::UpdateCastleInfo(std::string allianceId, bool isSelf, std::string buildingIcon,
                                               std::string nameOutside, std::string id, std::string tempAllianceId,
                                               int state, int64_t clientTime, bool pvpOpen) {
    this->allianceId = std::move(allianceId);
    this->isSelf = isSelf;
    this->buildingIcon = std::move(buildingIcon);
    this->nameOutside = std::move(nameOutside);
    this->id = std::move(id);
    this->tempAllianceId = std::move(tempAllianceId);
    this->state = static_cast<MapWorldCastleState>(state);
    this->clientTime = clientTime;
    PvpOpen = pvpOpen;
    RfreshAllianceId();
}

void MapNodeAllianceCastleVO::UpdateCastleInfoFormMapNode(std::string id, std::string tempAllianceId, int state,
                                                          int64_t clientTime, Ref<engine::Map> highNpcAttacked,
                                                          Ref<engine::Map> lowNpcAttacked, Ref<engine::Map> highNpcs,
                                                          Ref<engine::Map> lowNpcs, bool firstReward) {
    this->id = std::move(id);
    this->tempAllianceId = std::move(tempAllianceId);
    this->state = static_cast<MapWorldCastleState>(state);
    this->clientTime = clientTime;
    HighNpcAttacked = std::move(highNpcAttacked);
    LowNpcAttacked = std::move(lowNpcAttacked);
    this->highNpcs = std::move(highNpcs);
    this->lowNpcs = std::move(lowNpcs);
    this->firstReward = firstReward;
    Raise(OnInfoChange);
}

std::optional<int64_t> MapNodeAllianceCastleVO::TerritoryOwner() const {
    return isHasOwner() ? TryParse<int64_t>(allianceId) : 0;
}

}  // namespace game
