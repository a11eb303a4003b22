#pragma once

#include "collections/Singleton.h"
#include "map/nodes/AllianceBuildingState.h"
#include "map/nodes/MapNodeVOContent.h"

namespace game {

// What alliance buildings and castles share: they outlive their window, cover several cells and have a territory.
// The callbacks are their entity's.
class MapNodeAllianceVO : public MapNodeVO {
public:
    bool handDestroy() const override { return true; }

    // Makes it the area node of the cells at these offsets from its own, instead of those that it had.
    void InitArea(const std::optional<std::vector<Vector2Int>>& offsets);

    // After a change of its own or of the player's alliance: chooses the far icon, and raises OnInfoChange.
    void RfreshAllianceId();
    virtual void RefreshLod7Icon() { Lod7Icon = buildingIcon + (isSelf ? "_blue" : "_red"); }

    // The key of its alliance's AllianceSimpleInfoVO, and that of its territory; none for an id that is no number.
    virtual std::string AllianceKey() const = 0;
    virtual std::optional<int64_t> TerritoryOwner() const = 0;

    // The border around its territory, which is that of all the squares that hang together with its own.
    void DrawBound(Transform* parent = nullptr);
    void SetBoundActive(bool active);
    void RepaintBound();  // with the next DrawBound
    void RefreshBound() { Raise(OnAllinaceBoundChange); }

    std::function<void()> OnInfoChange, OnAllinaceBoundChange;
    std::string Lod7Icon, buildingIcon;
    bool isSelf = false;  // of the player's alliance
    bool IsHideUI = false;
    std::vector<int> areaList;

private:
    void DoDispose() override;

    BOOST_DESCRIBE_CLASS(MapNodeAllianceVO, (MapNodeVO),
                         (InitArea, RfreshAllianceId, RefreshLod7Icon, DrawBound, SetBoundActive, RefreshBound,
                          OnInfoChange, OnAllinaceBoundChange, Lod7Icon, buildingIcon, isSelf, IsHideUI, areaList),
                         (), ())
};

class MapNodeAllianceBuildingVO : public MapNodeAllianceVO {
public:
    static constexpr int FortType = 1;  // of the building types, the only one with a far icon

    void UpdateAllianceInfo(int64_t allianceId, int64_t allianceBuildingId, int buildingType, bool isSelf,
                            AllianceBuildingState state, std::string buildingIcon, std::string allianceAlias,
                            std::string allianceFullName);

    // The outcome of a battle, which shows until the server's time reaches its end; from then on it is 0.
    int8_t Status();
    void UpdateBuildingStatus(int8_t status, int64_t EndStatusTime);
    void RefreshAllianceBuildingState() { Raise(OnBuildingStateChange); }

    void RefreshLod7Icon() override;
    std::string AllianceKey() const override { return std::to_string(allianceId); }
    std::optional<int64_t> TerritoryOwner() const override { return allianceId; }

    int64_t allianceId = 0;
    AllianceBuildingState state = AllianceBuildingState::None;
    int64_t allianceBuildingId = 0;
    std::string allianceAlias, allianceFullName;
    int64_t EndStatusTime = 0;
    std::function<void()> OnBuildingStateChange;  // its status has changed
    std::function<void()> OnBuildingInfoChange;   // that, or its end
    int buildingType = 0;

private:
    int8_t _status = 0;

    BOOST_DESCRIBE_CLASS(MapNodeAllianceBuildingVO, (MapNodeAllianceVO),
                         (UpdateAllianceInfo, Status, UpdateBuildingStatus, RefreshAllianceBuildingState, allianceId,
                          state, allianceBuildingId, allianceAlias, allianceFullName, EndStatusTime,
                          OnBuildingStateChange, OnBuildingInfoChange, buildingType),
                         (), ())
};

enum class MapWorldCastleState { NONE, CLOSE, PVE, AVOID, PVP };
BOOST_DESCRIBE_ENUM(MapWorldCastleState, NONE, CLOSE, PVE, AVOID, PVP)

// A castle that alliances fight for. An alliance's id that is empty or "0" means none.
class MapNodeAllianceCastleVO : public MapNodeAllianceVO {
public:
    void UpdateCastleInfo(std::string allianceId, bool isSelf, std::string buildingIcon, std::string nameOutside,
                          std::string id, std::string tempAllianceId, int state, int64_t clientTime, bool pvpOpen);

    // Shares the maps, which may be null, with its caller. Raises OnInfoChange.
    void UpdateCastleInfoFormMapNode(std::string id, std::string tempAllianceId, int state, int64_t clientTime,
                                     Ref<engine::Map> highNpcAttacked, Ref<engine::Map> lowNpcAttacked,
                                     Ref<engine::Map> highNpcs, Ref<engine::Map> lowNpcs, bool firstReward);

    bool isHasOwner() const { return !allianceId.empty() && allianceId != "0"; }
    bool isHasTempAlliance() const { return !tempAllianceId.empty() && tempAllianceId != "0"; }
    bool IsClose() const { return state == MapWorldCastleState::CLOSE; }
    bool PveOpening() const { return state == MapWorldCastleState::PVE && !IsAttacked(); }
    bool PveBattle() const { return state == MapWorldCastleState::PVE && IsAttacked(); }
    bool PvpOpening() const { return state == MapWorldCastleState::PVP && PvpOpen; }
    bool PvpFighting() const { return state == MapWorldCastleState::PVP && !PvpOpen; }
    bool PvpAvoid() const { return state == MapWorldCastleState::AVOID; }

    std::string AllianceKey() const override { return allianceId; }
    std::optional<int64_t> TerritoryOwner() const override;  // 0 without an owner

    std::string id, allianceId, nameOutside;
    MapWorldCastleState state = MapWorldCastleState::NONE;
    int64_t clientTime = 0;
    Ref<engine::Map> HighNpcAttacked, LowNpcAttacked, highNpcs, lowNpcs;  // from text to int
    std::string tempAllianceId;                                           // holds it for the time being
    bool firstReward = false;
    bool PvpOpen = false;

private:
    bool IsAttacked() const { return HighNpcAttacked && HighNpcAttacked->Count() > 0; }

    BOOST_DESCRIBE_CLASS(MapNodeAllianceCastleVO, (MapNodeAllianceVO),
                         (UpdateCastleInfo, UpdateCastleInfoFormMapNode, isHasOwner, isHasTempAlliance, IsClose,
                          PveOpening, PveBattle, PvpOpening, PvpFighting, PvpAvoid, id, allianceId, nameOutside, state,
                          clientTime, HighNpcAttacked, LowNpcAttacked, highNpcs, lowNpcs, tempAllianceId, firstReward,
                          PvpOpen),
                         (), ())
};

struct MapNodeAllianceBuildingVOContent : NodeStoreOf<MapNodeAllianceBuildingVO>,
                                          Singleton<MapNodeAllianceBuildingVOContent> {
    static MapNodeAllianceBuildingVOContent& instance() { return Instance(); }
};
BOOST_DESCRIBE_STRUCT(MapNodeAllianceBuildingVOContent, (MapNodeVOContent), (instance))

struct MapNodeAllianceCastleVOContent : NodeStoreOf<MapNodeAllianceCastleVO>,
                                        Singleton<MapNodeAllianceCastleVOContent> {
    static MapNodeAllianceCastleVOContent& instance() { return Instance(); }
};
BOOST_DESCRIBE_STRUCT(MapNodeAllianceCastleVOContent, (MapNodeVOContent), (instance))

}  // namespace game
