#pragma once

#include "city/paths/MapCell.h"
#include "collections/ILDictionary.h"
#include "map/framework/core/MapContents.h"

#include <deque>

namespace game {

// The way that a hero is about to walk.
class NpcDotPathVO : public Object {
public:
    CellPath path;
    std::string heroId;
    bool order = true;  // for scripts

    BOOST_DESCRIBE_CLASS(NpcDotPathVO, (), (path, heroId, order), (), ())
};

// One step of a dotted path. It lies in the quadtree where the player's city does.
class WaypointElement : public MapElement {
public:
    WaypointElement();

    void Init(std::string hero, MapCell snode, MapCell enode, int touch);
    void SetLength(float value);
    void UpdateDisplayData();  // under a new identity, so that it gets a new entity
    void GetDisplayData(VisibleQueue& queue) override { queue.Add(*_display); }

    std::string heroId;
    MapCell startNode, endNode;  // in the direction of walking
    int touchId = 1;
    float length = 0;  // back from the end
    Event<float> onLencthChange;

private:
    static inline uint32_t _recordsMade = 0;

    const Ref<MapDisplayData> _display = MakeRef<MapDisplayData>();

    BOOST_DESCRIBE_CLASS(WaypointElement, (MapElement),
                         (Init, SetLength, UpdateDisplayData, heroId, startNode, endNode, touchId, length,
                          onLencthChange),
                         (), ())
};

// What is left of one hero's dotted path.
class NPCPath : public Object {
public:
    static constexpr float AFFECT_DISTANCE = 0.01f;  // a tile: from so near its end, a step shrinks

    void InitPath(const NpcDotPathVO& vo);
    void Update();  // shortens the step under the hero, and drops it at its end
    void Clear();

    const std::vector<Ref<WaypointElement>>& points() const { return _points; }  // the next step last

private:
    void DropLast();

    std::string _heroId;
    std::vector<Ref<WaypointElement>> _points;
    float _lastDistance = 0;

    BOOST_DESCRIBE_CLASS(NPCPath, (), (AFFECT_DISTANCE, InitPath, Update, Clear, points), (), ())
};

// The dotted paths of the registered heroes, which it updates in each frame. Scripts give the map a WaypointEntityPool
// for CITY_NPC_PATH. Main thread only.
class WaypointContent : public IMapContent, public Singleton<WaypointContent> {
public:
    static WaypointContent& instance() { return Instance(); }

    void AddPath(const NpcDotPathVO& vo);  // in the place of his last; nothing for a hero without an entity
    void RemovePath(std::string_view heroId);
    NPCPath* GetPath(std::string_view heroId) const { return _paths[heroId].Get(); }
    void Update();

    Ref<WaypointElement> Get();
    void Recycle(WaypointElement& element);  // one that is free already is ignored

    void UpdateViewport(engine::RectInt, float, int) override {}
    void Clear() override {}  // a path lasts as long as its walk

private:
    friend Singleton;

    WaypointContent();

    std::deque<Ref<WaypointElement>> _caches;
    ILDictionary<std::string, Ref<NPCPath>> _paths;
    Subscription _frames;

    BOOST_DESCRIBE_CLASS(WaypointContent, (IMapContent), (instance, AddPath, RemovePath, GetPath, Update, Get, Recycle),
                         (), ())
};

}  // namespace game
