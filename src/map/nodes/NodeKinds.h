#pragma once

// The kinds of node that go with their viewport window, and their stores. Times are the server's milliseconds.

#include "map/nodes/GatherContext.h"
#include "map/nodes/MapNodeRelation.h"
#include "map/nodes/MapNodeVOContent.h"

namespace game {

// A field, with the army that gathers on it.
class MapNodeFieldVO : public MapNodeVO {
public:
    void UpdateOwnerInfo(bool isSelf, std::string ownerId, std::string ownerName, std::string ownerAlliance,
                         std::string ownerHead, std::string allianceAlias, std::string heroHead, std::string armyId,
                         std::string armyHeroId, MapNodeRelation relation);

    std::string ownerId, ownerName, ownerHead, ownerAlliance, ownerAllianceAlias, heroHead, armyId, armyHeroId;
    MapNodeRelation relation = MapNodeRelation::NONE;
    bool isSelf = false;

    BOOST_DESCRIBE_CLASS(MapNodeFieldVO, (MapNodeVO),
                         (UpdateOwnerInfo, ownerId, ownerName, ownerHead, ownerAlliance, ownerAllianceAlias, heroHead,
                          armyId, armyHeroId, relation, isSelf),
                         (), ())
};

class MapNodeResVO : public MapNodeFieldVO {
public:
    void UpdateUniqueInfo(int64_t remainOutput) { this->remainOutput = remainOutput; }

    bool hasOwner() const { return !ownerName.empty(); }
    bool hasAlliance() const { return hasOwner() && !ownerAlliance.empty(); }

    int64_t remainOutput = 0;

private:
    void DoDispose() override;

    BOOST_DESCRIBE_CLASS(MapNodeResVO, (MapNodeFieldVO), (UpdateUniqueInfo, hasOwner, hasAlliance, remainOutput), (),
                         ())
};

// A field that a player can hold. The owner is whose army gathers on it, the "res owner" who holds it.
class MapNodeOccupyResVO : public MapNodeFieldVO {
public:
    // Also chooses `icon`, and raises OnOwnerChanage.
    void UpdateResCollectInfo(bool isSelf, int64_t nextRefreshTime, std::string resOwnerId, std::string resOwnerName,
                              std::string resOwnerAlliance, std::string resownerAllianceAlias, MapNodeRelation relation,
                              bool beanUsed, int64_t createTime, int64_t remainResNum, int64_t startTime, double speed);
    void OccupySuccess() { Raise(OnOccupySuccess); }

    // Takes the one highlight from the field that has it, and with `isSelect` gives it to that of the index.
    static void ShowSelectEffect(int index, bool isSelect);
    void Select(bool isSelect);

    bool hasOwner() const { return !resOwnerName.empty(); }
    bool hasAlliance() const { return hasOwner() && !resOwnerAlliance.empty(); }
    bool hasCollectOwner() const { return !ownerName.empty(); }
    bool hasCollectAlliance() const { return !ownerAlliance.empty(); }

    // Whether the effect of a stationed hero still runs, or has ended. In the millisecond of its end, neither.
    bool BeingStationed() const;
    bool HasStationed() const;

    std::string headTex;
    int64_t nextRefreshTime = 0;
    std::string resOwnerId, resOwnerName, resOwnerAlliance, resownerAllianceAlias;
    std::vector<std::string> monsterPaths, monsterBattlePaths;
    bool beanUsed = false;
    int64_t createTime = 0, stationEffectTime = 0;
    std::string stationHeroMetaId;
    Ref<GatherContext> gatherContext;
    int64_t remainResNum = 0;
    int speedPerHour = 0;
    std::string CollectIcon;
    std::function<void()> OnOwnerChanage, OnSelect, OnOccupySuccess;
    std::string icon;  // smallAsset, in the colour of its relation
    bool isSelect = false;

    static inline int currentSelectIndex = 0;  // 0 for none

private:
    void DoDispose() override;

    BOOST_DESCRIBE_CLASS(MapNodeOccupyResVO, (MapNodeFieldVO),
                         (UpdateResCollectInfo, OccupySuccess, ShowSelectEffect, Select, hasOwner, hasAlliance,
                          hasCollectOwner, hasCollectAlliance, BeingStationed, HasStationed, headTex, nextRefreshTime,
                          resOwnerId, resOwnerName, resOwnerAlliance, resownerAllianceAlias, monsterPaths,
                          monsterBattlePaths, beanUsed, createTime, stationEffectTime, stationHeroMetaId, gatherContext,
                          remainResNum, speedPerHour, CollectIcon, OnOwnerChanage, OnSelect, OnOccupySuccess, icon,
                          isSelect, currentSelectIndex),
                         (), ())
};

class MapNodeCommonVO : public MapNodeVO {
public:
    void UpdateOwnerInfo(std::string ownerName, std::string ownerAlliance, std::string heroHead,
                         MapNodeRelation relation);

    bool hasOwner() const { return !ownerName.empty(); }
    bool hasAlliance() const { return hasOwner() && !ownerAlliance.empty(); }

    std::string ownerName, ownerAlliance, heroHead;
    MapNodeRelation relation = MapNodeRelation::NONE;

    BOOST_DESCRIBE_CLASS(MapNodeCommonVO, (MapNodeVO),
                         (UpdateOwnerInfo, hasOwner, hasAlliance, ownerName, ownerAlliance, heroHead, relation), (), ())
};

// A camp of monsters.
class MapNodeNpcVO : public MapNodeVO {
public:
    void UpdateUniqueInfo(uint8_t displayType, std::vector<std::string> monsterPaths, bool IsGold, int64_t power,
                          int64_t disappearTime, int64_t ownerId);

    std::vector<std::string> monsterPaths, monsterBattlePaths;
    bool IsGold = false;
    int64_t power = 0, disappearTime = 0, ownerId = 0;
    float delayDestroyTime = 0;  // the seconds that it has waited for its removal

private:
    void DoDispose() override { delayDestroyTime = 0; }

    BOOST_DESCRIBE_CLASS(MapNodeNpcVO, (MapNodeVO),
                         (UpdateUniqueInfo, monsterPaths, monsterBattlePaths, IsGold, power, disappearTime, ownerId,
                          delayDestroyTime),
                         (), ())
};

// The camp of an activity, against which its finder may ask for help.
class MapNodeActivityGrivelerVO : public MapNodeNpcVO {
public:
    bool AskForHelp = false;
    int64_t EntityId = 0, allianceId = 0;
    std::string ownerName;

    BOOST_DESCRIBE_CLASS(MapNodeActivityGrivelerVO, (MapNodeNpcVO), (AskForHelp, EntityId, allianceId, ownerName), (),
                         ())
};

class MapNodeNpcCenterVO : public MapNodeVO {
public:
    void UpdateUniqueInfo(int64_t disappearTime, int64_t ownerId);

    int64_t disappearTime = 0, ownerId = 0;

    BOOST_DESCRIBE_CLASS(MapNodeNpcCenterVO, (MapNodeVO), (UpdateUniqueInfo, disappearTime, ownerId), (), ())
};

class MapNodeWorldBossVO : public MapNodeVO {
public:
    void UpdateUniqueInfo(uint8_t displayType, std::vector<std::string> monsterPaths, MapNodeRelation relation,
                          int64_t disappearTime, uint8_t WorldBossType, bool Is3DModel);

    std::vector<std::string> monsterPaths, monsterBattlePaths;
    MapNodeRelation relation = MapNodeRelation::NONE;
    int64_t disappearTime = 0;
    uint8_t WorldBossType = 0;
    bool Is3DModel = false;
    std::string centerPicture;

    BOOST_DESCRIBE_CLASS(MapNodeWorldBossVO, (MapNodeVO),
                         (UpdateUniqueInfo, monsterPaths, monsterBattlePaths, relation, disappearTime, WorldBossType,
                          Is3DModel, centerPicture),
                         (), ())
};

// A point of the world's events. Its bubble follows when the change "Status" is reported.
class MapWorldEventVO : public MapNodeVO {
public:
    // Also makes it the node of that point, until it is recycled.
    void UpdateEventInfo(bool isEnable, int pID, std::string eID, bool fin, std::string bAsset);

    // The same for the node of the point; null when there is none.
    static Ref<MapWorldEventVO> TryUpdateEventInfo(bool isEnable, int pID, std::string eID, bool fin,
                                                   std::string bAsset);
    static void Reset() { eventVoDic.Clear(); }

    bool isEnable = false;
    int pointId = 0;
    std::string eventId;
    bool finish = false;
    std::string bubbleAsset;
    Vector3 bubbleOffset;
    std::function<void(MapWorldEventVO*)> onBubbleClicked;

    static inline ILDictionary<int, Ref<MapWorldEventVO>> eventVoDic;

private:
    void DoDispose() override;

    BOOST_DESCRIBE_CLASS(MapWorldEventVO, (MapNodeVO),
                         (UpdateEventInfo, TryUpdateEventInfo, Reset, isEnable, pointId, eventId, finish, bubbleAsset,
                          bubbleOffset, onBubbleClicked, eventVoDic),
                         (), ())
};

class MapNodeKingWarBuildingVO : public MapNodeVO {
public:
    void UpdateUniqueInfo(bool hasLeader, bool isPeace, bool isPalace, int status, int64_t nextSwitchTime);

    bool hasLeader = false, isPeace = false, isPalace = false;
    int status = 0;
    int64_t nextSwitchTime = 0;
    std::vector<int> areaList;               // the cells that scripts have registered for it; recycling frees them
    std::function<void(int)> DisposeHandle;  // hears its index then

private:
    void DoDispose() override;

    BOOST_DESCRIBE_CLASS(MapNodeKingWarBuildingVO, (MapNodeVO),
                         (UpdateUniqueInfo, hasLeader, isPeace, isPalace, status, nextSwitchTime, areaList,
                          DisposeHandle),
                         (), ())
};

struct MapNodeOccupyResVOContent : NodeStoreOf<MapNodeOccupyResVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeOccupyResVOContent, (MapNodeVOContent), ())
struct MapNodeResVOContent : NodeStoreOf<MapNodeResVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeResVOContent, (MapNodeVOContent), ())
struct MapNodeCommonVOContent : NodeStoreOf<MapNodeCommonVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeCommonVOContent, (MapNodeVOContent), ())
struct MapNodeNpcVOContent : NodeStoreOf<MapNodeNpcVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeNpcVOContent, (MapNodeVOContent), ())
struct MapNodeActivityGrivelerVOContent : NodeStoreOf<MapNodeActivityGrivelerVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeActivityGrivelerVOContent, (MapNodeVOContent), ())
struct MapNodeNpcCenterVOCentent : NodeStoreOf<MapNodeNpcCenterVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeNpcCenterVOCentent, (MapNodeVOContent), ())
struct MapNodeWorldBossVOContent : NodeStoreOf<MapNodeWorldBossVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeWorldBossVOContent, (MapNodeVOContent), ())
struct MapNodeWorldEventVOContent : NodeStoreOf<MapWorldEventVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeWorldEventVOContent, (MapNodeVOContent), ())
struct MapNodeKingWarBuildingVOContent : NodeStoreOf<MapNodeKingWarBuildingVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeKingWarBuildingVOContent, (MapNodeVOContent), ())

}  // namespace game
