#include "map/nodes/NodeKinds.h"

#include "config/ClientConfig.h"
#include "map/nodes/MapNodeVOContents.h"

namespace game {
namespace {

const char* IconSuffixOf(MapNodeRelation relation) {
    switch (relation) {
        case MapNodeRelation::FRIEND: return "_friend";
        case MapNodeRelation::ENEMY: return "_enemy";
        case MapNodeRelation::SELF: return "_self";
        default: return "";
    }
}

}  // namespace

void MapNodeFieldVO::UpdateOwnerInfo(bool isSelf, std::string ownerId, std::string ownerName, std::string ownerAlliance,
                                     std::string ownerHead, std::string allianceAlias, std::string heroHead,
                                     std::string armyId, std::string armyHeroId, MapNodeRelation relation) {
    this->isSelf = isSelf;
    this->ownerId = std::move(ownerId);
    this->ownerName = std::move(ownerName);
    this->ownerAlliance = std::move(ownerAlliance);
    this->ownerHead = std::move(ownerHead);
    ownerAllianceAlias = std::move(allianceAlias);
    this->heroHead = std::move(heroHead);
    this->armyId = std::move(armyId);
    this->armyHeroId = std::move(armyHeroId);
    this->relation = relation;
}

void MapNodeResVO::DoDispose() {
    UpdateOwnerInfo(false, {}, {}, {}, {}, {}, {}, {}, {}, MapNodeRelation::NONE);
}

void MapNodeOccupyResVO::UpdateResCollectInfo(bool isSelf, int64_t nextRefreshTime, std::string resOwnerId,
                                              std::string resOwnerName, std::string resOwnerAlliance,
                                              std::string resownerAllianceAlias, MapNodeRelation relation,
                                              bool beanUsed, int64_t createTime, int64_t remainResNum,
                                              int64_t startTime, double speed) {
    this->isSelf = isSelf;
    this->nextRefreshTime = nextRefreshTime;
    this->resOwnerId = std::move(resOwnerId);
    this->resOwnerName = std::move(resOwnerName);
    this->resOwnerAlliance = std::move(resOwnerAlliance);
    this->resownerAllianceAlias = std::move(resownerAllianceAlias);
    this->relation = relation;
    this->beanUsed = beanUsed;
    this->createTime = createTime;
    this->remainResNum = remainResNum;
    gatherContext = GatherContext::Make(startTime, speed);
    icon = smallAsset + IconSuffixOf(relation);
    Raise(OnOwnerChanage);
}

void MapNodeOccupyResVO::ShowSelectEffect(int index, bool isSelect) {
    if (const int selected = std::exchange(currentSelectIndex, 0); selected != 0) {
        if (auto* field = FindNode<MapNodeOccupyResVO>(selected)) field->Select(false);
    }
    auto* field = isSelect ? FindNode<MapNodeOccupyResVO>(index) : nullptr;
    if (!field) return;
    field->Select(true);
    currentSelectIndex = index;
}

void MapNodeOccupyResVO::Select(bool isSelect) {
    this->isSelect = isSelect;
    Raise(OnSelect);
}

bool MapNodeOccupyResVO::BeingStationed() const {
    return !stationHeroMetaId.empty() && stationEffectTime > ClientConfig::serverTime();
}

bool MapNodeOccupyResVO::HasStationed() const {
    return !stationHeroMetaId.empty() && stationEffectTime < ClientConfig::serverTime();
}

void MapNodeOccupyResVO::DoDispose() {
    UpdateOwnerInfo(isSelf, {}, {}, {}, {}, {}, {}, {}, {}, MapNodeRelation::NONE);
    for (std::string* text : {&resOwnerId, &resOwnerName, &resOwnerAlliance, &resownerAllianceAlias, &CollectIcon}) {
        text->clear();
    }
    nextRefreshTime = 0;
    speedPerHour = 0;
    isSelect = false;  // no entry of its next use would take the highlight away
}

void MapNodeCommonVO::UpdateOwnerInfo(std::string ownerName, std::string ownerAlliance, std::string heroHead,
                                      MapNodeRelation relation) {
    this->ownerName = std::move(ownerName);
    this->ownerAlliance = std::move(ownerAlliance);
    this->heroHead = std::move(heroHead);
    this->relation = relation;
}

void MapNodeNpcVO::UpdateUniqueInfo(uint8_t displayType, std::vector<std::string> monsterPaths, bool IsGold,
                                    int64_t power, int64_t disappearTime, int64_t ownerId) {
    set_displayType(displayType);
    this->monsterPaths = std::move(monsterPaths);
    this->IsGold = IsGold;
    this->power = power;
    this->disappearTime = disappearTime;
    this->ownerId = ownerId;
}

void MapNodeNpcCenterVO::UpdateUniqueInfo(int64_t disappearTime, int64_t ownerId) {
    this->disappearTime = disappearTime;
    this->ownerId = ownerId;
}

void MapNodeWorldBossVO::UpdateUniqueInfo(uint8_t displayType, std::vector<std::string> monsterPaths,
                                          MapNodeRelation relation, int64_t disappearTime, uint8_t WorldBossType,
                                          bool Is3DModel) {
    set_displayType(displayType);
    this->monsterPaths = std::move(monsterPaths);
    this->relation = relation;
    this->disappearTime = disappearTime;
    this->WorldBossType = WorldBossType;
    this->Is3DModel = Is3DModel;
}

void MapWorldEventVO::UpdateEventInfo(bool isEnable, int pID, std::string eID, bool fin, std::string bAsset) {
    pointId = pID;
    this->isEnable = isEnable;
    eventId = std::move(eID);
    bubbleAsset = std::move(bAsset);
    finish = fin;
    eventVoDic.Set(pID, this);
}

Ref<MapWorldEventVO> MapWorldEventVO::TryUpdateEventInfo(bool isEnable, int pID, std::string eID, bool fin,
                                                         std::string bAsset) {
    Ref<MapWorldEventVO> node = eventVoDic[pID];
    if (node) node->UpdateEventInfo(isEnable, pID, std::move(eID), fin, std::move(bAsset));
    return node;
}

void MapWorldEventVO::DoDispose() {
    if (eventVoDic[pointId] == this) eventVoDic.Remove(pointId);
}

void MapNodeKingWarBuildingVO::UpdateUniqueInfo(bool hasLeader, bool isPeace, bool isPalace, int status,
                                                int64_t nextSwitchTime) {
    this->hasLeader = hasLeader;
    this->isPeace = isPeace;
    this->isPalace = isPalace;
    this->status = status;
    this->nextSwitchTime = nextSwitchTime;
}

void MapNodeKingWarBuildingVO::DoDispose() {
    MapNodeVOContents::instance().ReleaseArea(*this, areaList);
    Raise(DisposeHandle, index());
}

}  // namespace game
