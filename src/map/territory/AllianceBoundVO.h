#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "map/nodes/AllianceBuildingState.h"
#include "map/territory/BoundShapes.h"

namespace game {

// The square of territory around one alliance building or castle, and the border that it draws: its own, that of its
// whole cluster, or none. Drawing belongs to the main thread. The rest may be called on any; a field is set directly
// only while no other thread builds.
class AllianceBoundVO : public Object {
public:
    static constexpr int fortType = 1, castleType = 100;
    static inline Weak<SceneObject> allianceBoundRoot;  // above all borders

    static Ref<AllianceBoundVO> Get() { return MakeRef<AllianceBoundVO>(); }
    static void Recycle(AllianceBoundVO& vo) { vo.Recycle(); }
    void Recycle();

    // Borders follow only when they are calculated again.
    void RefreshInfo(int64_t alliance, int cellX, int cellY, int cellIndex, int halfWidth, int type, bool effective,
                     AllianceBuildingState buildingState);

    // Makes it the owner of the border around these squares. After the first build their nodes are told to redraw.
    void CalculateBuildingList(std::optional<std::vector<BoundPoint>> points);
    void RecyclePoint();  // it has no border any more

    // Makes the border, visible, if it has one and the line materials are there, and gives it its alliance's colour.
    void DrawBound();
    void SetActive(bool active);

    bool IsCastle() const { return buildingType == castleType; }
    bool isBuildingEffective() const;  // by its state, whatever `Effective` says

    std::optional<BoundPoint> point() const;
    std::optional<std::vector<BoundPoint>> pointList() const;

    int64_t allianceId = 0;  // 0: none
    int x = 0, y = 0, index = 0;
    int territory = 0;  // the half-width
    int buildingType = 0;
    AllianceBuildingState state = AllianceBuildingState::None;
    bool Effective = false;                 // the server's word that it is in force
    std::atomic<int> rootBoundIndex = -1;   // of the square whose border goes round this one, if any
    std::atomic<bool> needRepaint = false;  // until the next draw that knows the colour

private:
    friend class AllianceBoundVOManager;

    struct Redraw {
        int index;
        bool isCastle;
    };
    using Redraws = std::vector<Redraw>;

    // The first two under the lock, the last never: a node that redraws comes back here.
    void ResetPoint();
    void OwnBorder(std::vector<BoundPoint> points, Redraws& redraws);
    static void TellNodes(Redraws redraws);

    void CreateBoundSceneObject();
    bool Repaint();  // false while its alliance has no record with a flag

    std::optional<BoundPoint> _point;
    std::optional<std::vector<BoundPoint>> _pointList;
    Weak<SceneObject> _sceneObject;
    bool _active = false;

    // clang-format off
    BOOST_DESCRIBE_CLASS(AllianceBoundVO, (),
                         (allianceBoundRoot, Get, (void (AllianceBoundVO&)) Recycle, (void ()) Recycle, RefreshInfo,
                          CalculateBuildingList, RecyclePoint, DrawBound, SetActive, IsCastle, isBuildingEffective,
                          point, pointList, allianceId, x, y, index, territory, buildingType, state, Effective,
                          rootBoundIndex, needRepaint),
                         (), ())
    // clang-format on
};

// All squares of territory, and which of them share a border. Any thread.
//
// Scripts build it once, maybe on a worker: Initilize, AddBoundVO for each square, RefreshAllianceBoundPointList and
// the player's own CalculateBoundPointList, then InitBoundListFinish. After that, a change is a RefreshInfo and a
// CalculateBoundPointList.
class AllianceBoundVOManager : public Object, public Singleton<AllianceBoundVOManager> {
public:
    using Squares = ILDictionary<int, Ref<AllianceBoundVO>>;  // by their index

    static AllianceBoundVOManager& instance() { return Instance(); }

    void Initilize();

    // A square that is there already stays.
    void AddBoundVO(int64_t allianceId, int index, AllianceBoundVO& vo);
    void AddCastleBoundVO(int index, AllianceBoundVO& vo);
    void RemoveBoundVO(int64_t allianceId, int index);

    Ref<AllianceBoundVO> GetBoundVO(int64_t allianceId, int index) const;
    Ref<AllianceBoundVO> GetCastleBoundVO(int index) const;
    Ref<AllianceBoundVO> GetBorderOwner(int64_t allianceId, int index) const;  // that square, or else its root
    std::optional<Squares> GetAllianceBoundVOList(int64_t allianceId) const;   // a copy

    // Squares in force that hang together get one border, drawn by their first fort, and none without a fort. Those not
    // in force or under construction get one each. The first calculates all but the player's, resting a millisecond
    // after each.
    void RefreshAllianceBoundPointList(bool playerHasAlliance, int64_t playerAllianceId);
    void CalculateBoundPointList(int64_t allianceId);
    void CalculateBoundPointSingle(AllianceBoundVO& vo);

    // These write to MapAllianceAreaUtils. The first two leave castles out.
    void RefreshAllianceArea(int64_t allianceId) const;
    void RefreshAllianceInvalidArea(int64_t allianceId) const;
    void AddAllianceArea(const AllianceBoundVO& vo) const;
    void RemoveAllianceArea(const AllianceBoundVO& vo) const;
    void AddAllianceInvalidArea(const AllianceBoundVO& vo) const;
    void RemoveAllianceInvalidArea(const AllianceBoundVO& vo) const;

    // Whether it touches the border of a standing fort of the alliance: a castle by itself, another by its own border.
    bool IsConnent(int64_t allianceId, const AllianceBoundVO& otherVO, bool castle) const;
    bool IsConnectEffectiveBound(int64_t allianceId, const BoundPoint& point) const;
    bool IsInSelfInEffectiveBound(int64_t allianceId, int x, int y) const;  // in a square that is not in force

    std::atomic<bool> InitBoundListFinish = false;

private:
    friend Singleton;

    AllianceBoundVOManager() = default;

    void CalculateBorders(int64_t allianceId, AllianceBoundVO::Redraws& redraws);

    ILDictionary<int64_t, Squares> _boundVOMap;
    Squares _castleBoundVOMap;

    BOOST_DESCRIBE_CLASS(AllianceBoundVOManager, (),
                         (instance, Initilize, AddBoundVO, AddCastleBoundVO, RemoveBoundVO, GetBoundVO,
                          GetCastleBoundVO, GetAllianceBoundVOList, RefreshAllianceBoundPointList,
                          CalculateBoundPointList, CalculateBoundPointSingle, RefreshAllianceArea,
                          RefreshAllianceInvalidArea, AddAllianceArea, RemoveAllianceArea, AddAllianceInvalidArea,
                          RemoveAllianceInvalidArea, IsConnent, IsConnectEffectiveBound, IsInSelfInEffectiveBound,
                          InitBoundListFinish),
                         (), ())
};

}  // namespace game
