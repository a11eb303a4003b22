#pragma once

#include "city/model/InnerCityNodeBaseVO.h"
#include "city/model/MapLandVOField.h"
#include "city/model/NpcWorkVO.h"
#include "config/tables/city/BuildingTables.h"
#include "config/tables/city/CoverTables.h"
#include "map/bubbles/BubbleVo.h"

namespace game {

class LandList;

BOOST_DEFINE_ENUM_CLASS(HeroHallBubbleType, None, Recruit, Resource, BattlePower, CanBuy, NextLevelCanBuy)

// Those of a land's fields that recycling puts back to these values.
struct MapLandFields {
    // A building
    std::string groupId, rebuildId, spriteName, flagPath;
    int level = 0;
    int landType = 0;
    int64_t scienceGroupId = 0;
    double foodCostSpeed = 0, waterCostSpeed = 0;  // per second
    int buildingProduceCurrency = -1, resType = 0;
    bool unRepaired = false, isRebuildBuilding = false, upgradeVoDirty = false;
    Ref<NpcWorkVO> npcWork;
    ILDictionary<std::string, int> collectSoldiers;
    ILDictionary<int, int64_t> towerResNumDic;
    int64_t towerLastCollectTime = 0, towerlastPlayerCollectTime = 0;

    // A cover or an event
    std::string coverId, initialCoverId, monsterId;
    bool isRandomCover = false;
    int eventType = 0, collectedRes = 0;
    int cleanLandState = 0;  // a CoverCleanState
    int coverProducePerSec = 0;
    float coverWorkTime = 0, coverCollectRemain = 0, lastTimeCoverCollectRemain = 0, coverCollectTotal = 0;

    // Its area
    bool unlocked = false;
    int areaState = -1;

    // What shows over it
    bool attachUIEnabled = true, upgradeScaffoldEnable = true;
    bool menuAddNewIcon = false, menuBlocked = false, forceShowMonsterCoverBubble = false;
    int bubbleType = -1;
    HeroHallBubbleType cityBuyHeroBubbleStatus = HeroHallBubbleType::None;

    const BuildingMeta* buildingMeta = nullptr;
    const RebuildMeta* rebuildMeta = nullptr;
    const EventtableMeta* eventTableMeta = nullptr;
    const EventCoverMeta* eventCoverMeta = nullptr;
    const CoverMeta *initialCoverMeta = nullptr, *coverMeta = nullptr;
};
BOOST_DESCRIBE_STRUCT(MapLandFields, (),
                      (groupId, rebuildId, spriteName, flagPath, level, landType, scienceGroupId, foodCostSpeed,
                       waterCostSpeed, buildingProduceCurrency, resType, unRepaired, isRebuildBuilding, upgradeVoDirty,
                       npcWork, collectSoldiers, towerResNumDic, towerLastCollectTime, towerlastPlayerCollectTime,
                       coverId, initialCoverId, monsterId, isRandomCover, eventType, collectedRes, cleanLandState,
                       coverProducePerSec, coverWorkTime, coverCollectRemain, lastTimeCoverCollectRemain,
                       coverCollectTotal, unlocked, areaState, attachUIEnabled, upgradeScaffoldEnable, menuAddNewIcon,
                       menuBlocked, forceShowMonsterCoverBubble, bubbleType, cityBuyHeroBubbleStatus, buildingMeta,
                       rebuildMeta, eventTableMeta, eventCoverMeta, initialCoverMeta, coverMeta))

// A piece of a city's land: a building, a road, a cover, an event or an event's cover.
class MapLandVO : public InnerCityNodeBaseVO, public MapLandFields, public IBubbleLand {
public:
    MapLandVO() { displayData().set_context(this); }

    // A building, which is in the quadtree from then on.
    void UpdateFrom(int gridX, int gridY, int cityX, int cityY, int objectSize, uint8_t mDisplayType, uint8_t maxLod,
                    std::string buildingMetaId, int64_t id);

    // An event, and an event's cover. The caller still has to set the highest level, and to call
    // UpdateQuadTreePosAndDisplayData.
    void UpdateFrom(int gridX, int gridY, int cityX, int cityY, int objSize, uint8_t maxLod, std::string cover,
                    std::string eventMetaId, uint8_t mDisplayType, int64_t mcityLongId, std::string mcityId,
                    int collected);
    void UpdateFrom(int gridX, int gridY, int cityX, int cityY, int objSize, uint8_t maxLod,
                    const EventCoverMeta* eventCover, uint8_t mDisplayType, int64_t mcityLongId, std::string mcityId);

    // These three report a change.
    int64_t lastResCollectTime() const { return _lastResCollectTime; }
    void set_lastResCollectTime(int64_t time);
    bool connectivity() const { return _connectivity; }  // to the roads
    void set_connectivity(bool connected);
    bool addOutLine() const { return _addOutLine; }
    void set_addOutLine(bool outlined);

    // Kept in the preferences, for all of its group.
    bool bubbleHasNewFeature() const;
    void set_bubbleHasNewFeature(bool isNew);

    // Works, by id, each with its type. An id that is there keeps its type.
    void SetWorkersVO(std::string workerId, int workType);
    bool HasWorker() const { return !workVOs.empty(); }
    bool HasWorker(std::string_view id) const { return !id.empty() && workVOs.ContainsKey(id); }
    bool HasWorker(int workType) const;
    std::string GetWorkIdByType(int workType) const;  // empty when there is none
    void RemoveWork(std::string_view workId);

    bool hasResource() const;

    const BuildingMeta* GetBuildingMeta() const { return buildingMeta; }
    const RebuildMeta* GetRebuildMeta() const { return rebuildMeta; }
    const EventtableMeta* GetEventTableMeta() const override { return eventTableMeta; }
    const CoverMeta* GetCoverMeta() const { return coverMeta; }
    const CoverMeta* GetInitialCoverMeta() const { return initialCoverMeta; }

    // Its neighbours among the buildings of its group; only their list changes them.
    MapLandVO* preGroupLand() const { return _previous; }
    MapLandVO* nextGroupLand() const { return _next.Get(); }

    int64_t buildingId = 0;  // the server's; -1 for what only the client knows
    uint8_t roadStyle = 0;
    ILDictionary<int, float> resources;
    ILDictionary<std::string, int> workVOs;

    // These outlast recycling.
    int ReinforceArmyCount = 0;
    ILDictionary<int, float> resourcesSync;
    int64_t resourceSyncTime = 0, lastBuildingCollectNum = 0;
    int resDisplayType = 0;
    int innermapOrder = std::numeric_limits<int>::max();
    bool isCityHallData = false;

protected:
    void DoDispose() override;

private:
    friend LandList;

    void Place(Vector2Int tile, Vector2Int city, int size, uint8_t type);
    void MakeClientSide(int64_t mcityLongId, std::string mcityId);

    int64_t _lastResCollectTime = 0;
    bool _connectivity = false, _addOutLine = false;

    LandList* _list = nullptr;  // it holds this land, and lets go before it ends
    MapLandVO* _previous = nullptr;
    Ref<MapLandVO> _next;

    // clang-format off
    BOOST_DESCRIBE_CLASS(MapLandVO, (InnerCityNodeBaseVO, IBubbleLand, MapLandFields),
                         ((void (int, int, int, int, int, uint8_t, uint8_t, std::string, int64_t)) UpdateFrom,
                          (void (int, int, int, int, int, uint8_t, std::string, std::string, uint8_t, int64_t,
                                 std::string, int)) UpdateFrom,
                          (void (int, int, int, int, int, uint8_t, const EventCoverMeta*, uint8_t, int64_t,
                                 std::string)) UpdateFrom,
                          lastResCollectTime, set_lastResCollectTime, connectivity, set_connectivity, addOutLine,
                          set_addOutLine, bubbleHasNewFeature, set_bubbleHasNewFeature, SetWorkersVO,
                          (bool () const) HasWorker, (bool (std::string_view) const) HasWorker,
                          (bool (int) const) HasWorker, GetWorkIdByType, RemoveWork, hasResource, GetBuildingMeta,
                          GetRebuildMeta, GetEventTableMeta, GetCoverMeta, GetInitialCoverMeta, preGroupLand,
                          nextGroupLand, buildingId, roadStyle, resources, workVOs, ReinforceArmyCount, resourcesSync,
                          resourceSyncTime, lastBuildingCollectNum, resDisplayType, innermapOrder, isCityHallData),
                         (), ())
    // clang-format on
};

// Lands linked through themselves, the newest first. A land is in at most one list, and leaves it when it is recycled.
class LandList {
public:
    LandList() = default;
    LandList(const LandList&) = delete;
    ~LandList() { Clear(); }

    void PushFront(MapLandVO& land);
    static void Remove(MapLandVO& land);  // from whichever it is in
    void Clear();

    MapLandVO* First() const { return _first.Get(); }
    std::vector<Ref<MapLandVO>> Copy() const;  // to walk while scripts run

private:
    Ref<MapLandVO> _first;
};

// The mark on a group of buildings that has something new.
struct MapLandUtil {
    static bool GetBuildingNewFeature(std::string_view playerId, std::string_view groupId);
    static void SetBuildingNewFeature(std::string_view playerId, std::string_view groupId, int value);
};
BOOST_DESCRIBE_STRUCT(MapLandUtil, (), (GetBuildingNewFeature, SetBuildingNewFeature))

}  // namespace game
