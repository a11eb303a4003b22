#pragma once

#include "city/areas/AreaBorder.h"
#include "city/areas/CityWallVO.h"
#include "city/areas/UnlockAreaEvents.h"
#include "city/fog/FogConfigVO.h"

#include <set>

namespace game {

// The changes that an area reports to its entity. Scripts raise those of event and state.
struct UnlockLandVOField {
    static constexpr std::string_view ON_STYLE_CHANGE = "UnlockStyleChange";
    static constexpr std::string_view ON_FOG_STYLE_CHANGE = "UnlockFogStyleChange";
    static constexpr std::string_view ON_FOG_EDGE_DELETE = "UnlockFogEdgeDelete";
    static constexpr std::string_view ON_EVENT_CHANGE = "EventChanged";
    static constexpr std::string_view ON_STATE_CHANGE = "UnlockStateChange";
    static constexpr std::string_view ON_SELETE_STATE_CHANGE = "UnlockSelected";
};
BOOST_DESCRIBE_STRUCT(UnlockLandVOField, (),
                      (ON_STYLE_CHANGE, ON_FOG_STYLE_CHANGE, ON_FOG_EDGE_DELETE, ON_EVENT_CHANGE, ON_STATE_CHANGE,
                       ON_SELETE_STATE_CHANGE))

struct CoverCleanState {
    static constexpr int NONE = 0, CLEAN_PREPARE = 1, CLEANING = 2, CLEAN_PAUSED = 3, REWARD_CLEANING = 4,
                         WAITING_MANUAL_COLLECT = 5, PRESERVED1 = 10, PRESERVED2 = 11, PRESERVED3 = 12, PRESERVED4 = 13;
};
BOOST_DESCRIBE_STRUCT(CoverCleanState, (),
                      (NONE, CLEAN_PREPARE, CLEANING, CLEAN_PAUSED, REWARD_CLEANING, WAITING_MANUAL_COLLECT, PRESERVED1,
                       PRESERVED2, PRESERVED3, PRESERVED4))

// One of the city's 64 areas of 8 by 8 tiles, with its fog, its walls and its resources. Which state follows which, and
// which sides get an edge or a wall, is the scripts' to say. They set its index to the area's id, and metaId to that
// id as text. Sides are numbered as AreaSide says.
class UnlockLandVO : public InnerCityNodeBaseVO {
public:
    struct StatusLocal {
        static constexpr int unlocked = 11;
        static constexpr int preserved1 = 9, preserved2 = 9, preserved3 = 9, preserved4 = 9, preserved5 = 9;
    };

    static inline int64_t unlockAreaFlag = 0;  // a bit for each area whose fog is lifted; signed, as scripts need it
    static inline std::set<int> recordCurrency{11, 6, 7, 8};

    UnlockLandVO();

    void RectifyCoorinateInfo() override { FindCentre(); }
    void UpdateQuadTreePosition() override { PlaceInTreeAt(centerX, centerY); }

    bool uiBlocked() const { return _uiBlocked; }
    void set_uiBlocked(bool blocked);  // always reported
    void SetStyle(uint8_t value);

    // ---- The fog's rim. All but the first three throw without a corner map.

    std::vector<Ref<AreaEdgeVO>> edges() const { return _edges.ToList(); }
    AreaEdgeVO* GetEdge(int borderIndex) const { return _edges[borderIndex].Get(); }
    int BorderIndexToCornerIndex(int borderIndex) const;  // the one at which that side ends
    AreaCornerVO* GetCornerOrCreate(int borderIndex, bool createIfNotExist);
    AreaCornerVO* GetOrCreateEdgeCorners(int borderIndex, bool isLeft, bool createIfNotExist);
    void AddEdge(int borderIndex);
    void RemoveEdge(int borderIndex);

    // Restyles all edges that meet its corners, its neighbours' too. Gives the areas whose edges changed in the last
    // call that had `isNewExplore`.
    std::vector<std::string> SetFogStyle(bool isNewExplore);

    // ---- Fog

    // A cover until the fog is revealed; then the strips along its edges, or without edges an invalid one.
    FogConfigVO& fogConfig();
    void RefreshFogConfig();

    void AddEventFog(int fogGridX, int fogGridY);  // a clearing round that tile
    void ClearEvent() { UnlockAreaEventData::Recycle(unlockEvents); }

    // ---- Covers that yield a recorded currency; one for each tile

    void AddResource(int currency, MapLandVO* cover);
    void RemoveResource(int currency, MapLandVO* cover);
    int GetResCount(int currency) const { return std::ssize(unlockedRes[currency]); }
    Ref<MapLandVO> GetNearestRes(int srcX, int srcY, int currency,
                                 const std::function<bool(MapLandVO*)>& condition = {}) const;

    // ---- Walls. `wallAsset` has one for each side.

    // A wall on each side whose bit is clear, and none on the others. Returns the gate, if it has one.
    CityWallVO* UpdateWalls(MapLandVO* defenseCenter, const std::vector<std::string>& wallAsset,
                            const std::string& doorAsset, int customeStyle);
    void AddOrUpdateWallAt(int wallIndex, MapLandVO* defenseCenter, const std::vector<std::string>& wallAsset,
                           const std::string& doorAsset);
    CityWallVO* GetWall(int wallIndex) const { return walls[wallIndex].Get(); }
    void RemoveWallAt(int wallIndex);
    void RemoveWalls();
    void SetAroundWallZombieVisible(int wallIndex, bool shown);
    void SetAroundWallZombieVisibleAndNotifyChange(int wallIndex, bool shown);
    void UpdateWallQuadTreePosition(int cityX, int cityY);

    int state = 0;
    uint8_t style = 0;
    uint8_t styleBeforeFogReveal = 0;  // these two: while the lifting of its fog is yet to be shown
    bool isNewExplored = false;
    bool fogRevealed = false;

    std::string dropGroupId, heroMetaId;
    int64_t workQueueId = -1;
    ILDictionary<std::string, bool> exploreCondition;  // by AreaExploreConditionConst
    std::set<std::string> killedZombies;

    Ref<AreaCornerMap> cornerMap;  // the city's
    ILDictionary<int, std::vector<Ref<MapLandVO>>> unlockedRes;
    ILDictionary<int, Ref<CityWallVO>> walls;
    std::vector<Ref<UnlockAreaEventData>> unlockEvents;
    std::vector<Ref<FogConfigVO>> eventFogs;

protected:
    void DoDispose() override;

private:
    AreaCornerMap& Corners() const;
    void DropEdge(AreaEdgeVO& edge);

    bool _uiBlocked = false;
    ILDictionary<int, Ref<AreaEdgeVO>> _edges;
    std::vector<std::string> _updatedArea;
    Ref<FogConfigVO> _fogConfig;
    std::set<int> _existedCover;

    BOOST_DESCRIBE_CLASS(UnlockLandVO, (InnerCityNodeBaseVO),
                         (unlockAreaFlag, recordCurrency, uiBlocked, set_uiBlocked, SetStyle, edges, GetEdge,
                          BorderIndexToCornerIndex, GetCornerOrCreate, GetOrCreateEdgeCorners, AddEdge, RemoveEdge,
                          SetFogStyle, fogConfig, RefreshFogConfig, AddEventFog, ClearEvent, AddResource,
                          RemoveResource, GetResCount, GetNearestRes, UpdateWalls, AddOrUpdateWallAt, GetWall,
                          RemoveWallAt, RemoveWalls, SetAroundWallZombieVisible,
                          SetAroundWallZombieVisibleAndNotifyChange, UpdateWallQuadTreePosition, state, style,
                          styleBeforeFogReveal, isNewExplored, fogRevealed, dropGroupId, heroMetaId, workQueueId,
                          exploreCondition, killedZombies, cornerMap, unlockedRes, walls, unlockEvents, eventFogs),
                         (), ())
};
BOOST_DESCRIBE_STRUCT(UnlockLandVO::StatusLocal, (),
                      (unlocked, preserved1, preserved2, preserved3, preserved4, preserved5))

}  // namespace game
