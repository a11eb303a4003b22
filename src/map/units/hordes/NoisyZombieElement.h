#pragma once

#include "collections/ResetAtEnd.h"
#include "map/framework/core/MapElement.h"
#include "map/framework/pools/InstanceLease.h"

namespace game {

class MapLineVO;
class NoisyZombieComponent;

struct ZombiePartyArgs : Object {
    float TotalSec() const { return gatherTime + stayTime; }

    float radius = 0;
    Vector2 startSize, endSize;  // x across the route, y along it
    int zombieAmountInGroup = 0;
    float gatherTime = 0, stayTime = 0;
    float stopDistance = 0;  // before the destination
    int rendererType = 0;
    bool showMapLine = false;
    bool recordTime = false;
    float noticeDuration = 0;
};
BOOST_DESCRIBE_STRUCT(ZombiePartyArgs, (),
                      (TotalSec, radius, startSize, endSize, zombieAmountInGroup, gatherTime, stayTime, stopDistance,
                       rendererType, showMapLine, recordTime, noticeDuration))

// A horde on the map, as data: it gathers along a straight route, which it may show as a line until it has arrived.
// Scripts create, update and return it. Places are the world's. Main thread only.
class NoisyZombieElement : public MapElement {
public:
    static constexpr float MAP_LINE_UPDATE_INTERVAL = 3;

    // `time` is its age.
    static Ref<NoisyZombieElement> Create(ZombiePartyArgs& args, Vector2 worldStartPos, Vector2 worldEndPos, float time,
                                          int lineType);
    NoisyZombieElement();
    ~NoisyZombieElement() override;

    void Update(float timeElapsed);  // throws once it is returned
    void OnDestPositionChanged(Vector3 newDestPosition, int lineType);
    void Return();  // with its figures and its line

    void GetDisplayData(VisibleQueue& queue) override;

    // For its entity: the object stays with the element from now on.
    void TakeHorde(NoisyZombieComponent& component, InstanceLease instance);

    std::string RouteID() const { return "NOISY_ZOMBIE_LINE_" + std::to_string(_id); }
    ZombiePartyArgs* Args() const { return _args.Get(); }
    float Timer() const { return _timer; }
    Vector3 WorldStartPos() const { return _worldStartPos; }
    Vector3 WorldStopPos() const { return _worldStopPos; }
    Vector2 CurrentSizeScale() const;
    bool ShowMapLine() const { return _args && _args->showMapLine; }
    MapDisplayData* DisplayData() const { return _display.Get(); }
    MapLineVO* mapLineVO() const { return _line.Get(); }

    Weak<NoisyZombieComponent> Component;

private:
    void SetPositions(Vector3 start, Vector3 dest, int lineType);
    void UpdateQuadtreeNode();
    void RemoveLine();

    static inline int _zombieSN = 0;
    static inline const ResetAtEnd _reset{_zombieSN};

    int _id = -1;
    Ref<ZombiePartyArgs> _args;
    Vector3 _worldStartPos, _worldStopPos, _moveDir;
    Vector2 _currentPos, _currentSize;
    float _timer = 0, _routeTimer = 0, _gatherProgress = 0;
    Ref<MapLineVO> _line;
    Ref<MapDisplayData> _display;  // written under the node lock
    InstanceLease _horde;

    BOOST_DESCRIBE_CLASS(NoisyZombieElement, (MapElement),
                         (MAP_LINE_UPDATE_INTERVAL, Create, Update, OnDestPositionChanged, Return, RouteID, Args, Timer,
                          WorldStartPos, WorldStopPos, CurrentSizeScale, ShowMapLine, DisplayData, mapLineVO,
                          Component),
                         (), ())
};

}  // namespace game
