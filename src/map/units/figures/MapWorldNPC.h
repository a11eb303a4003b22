#pragma once

#include "collections/ILDictionary.h"
#include "engine/assets/Asset.h"
#include "map/units/figures/MapWorldBattleNPC.h"

#include <map>

namespace game {

// The monsters of one node of the world map: members that idle, and a battle group that takes their place in a fight.
// The node's entity owns it and the members' objects. Hold it by Ref. Main thread only.
class MapWorldNPC : public Object {
public:
    using State = NpcFigure::State;
    using NpcStateContext = NpcFigure::StateContext;
    using Area = std::array<Vector2, 2>;  // the low corner and the high one

    class SingleNPC : public NpcFigure {
    public:
        SingleNPC(Transform* figure, MapWorldNPC* troop) : NpcFigure(figure, 0.03f, State::Idle), _troop(troop) {}

        void ChangeState(const NpcStateContext& context);
        void OnIdle() { OnNonCombatStatus(true); }
        void OnNonCombatStatus(bool /*forceIdle*/) { ChangeState({State::Idle, {}}); }
        void Update();

    private:
        Weak<MapWorldNPC> _troop;

        BOOST_DESCRIBE_CLASS(SingleNPC, (NpcFigure), (ChangeState, OnIdle, OnNonCombatStatus, Update), (), ())
    };

    // For its entity. The last three would choose where members walk, but all stand idle.
    void OnReinitialize(Transform* parent, std::vector<std::string> battlePaths, Vector3 place,
                        std::string_view blockId = {}, bool isWalk = true, uint8_t randomType = 0);
    void OnAddChild(Transform& child);
    void OnAppear() { active = true; }
    void OnDisappear() { active = false; }
    void OnScale(float memberScale);
    void OnRecycle();  // until the next OnReinitialize it ignores OnAddChild, OnBattleOver and OnIdle

    // For marches. OnBattleOver only takes the units away: the members come back with OnIdle.
    void OnBattle(Vector3 targetPosition);
    void OnBattleOver();
    void OnIdle();

    void Update();

    int GetBattleDirection(Vector3 targetPosition) const;   // one of the eight
    float GetGetBattleAngle(Vector3 targetPosition) const;  // degrees from +y toward -x: above -180, up to 180

    // Keeps in areasMap what is left of the unit square around the origin: left of, below, right of and above the
    // block.
    static void AddArea(const std::string& id, Area block);
    static Vector3 GetRandomPos(std::string_view /*blockId*/, uint8_t /*randomType*/) { return {}; }
    static inline std::map<std::string, std::vector<Area>> areasMap;

    const std::vector<Ref<SingleNPC>>& members() const { return _group; }

    Vector3 position;
    float scale = 0;
    State state = State::None;
    bool active = false;
    uint8_t moveCount = 0;  // members on their way
    std::vector<std::string> monsterBattlePaths;
    Ref<MapWorldBattleNPC> battleNpc;  // from a battle's start until one ends without fighters

private:
    void ShowMembers(bool shown);

    std::vector<Ref<SingleNPC>> _group;
    Weak<Transform> _parent;
    bool _everInitialised = false;
    bool _recycle = false;

    BOOST_DESCRIBE_CLASS(MapWorldNPC, (),
                         (OnReinitialize, OnAddChild, OnAppear, OnDisappear, OnScale, OnRecycle, OnBattle, OnBattleOver,
                          OnIdle, Update, GetBattleDirection, GetGetBattleAngle, AddArea, GetRandomPos, areasMap,
                          members, position, scale, state, active, moveCount, monsterBattlePaths, battleNpc),
                         (), ())
};

// The troops by the index of their node. Main thread only.
class MapWorldNPCManager : public Object, public Singleton<MapWorldNPCManager> {
public:
    static MapWorldNPCManager& instance() { return Instance(); }

    // In between, Update runs each frame, and there are clouds.
    void Initialize();
    void Dispose();
    void Update();

    void AddController(int index, MapWorldNPC& controller) { monsterMap.Set(index, &controller); }
    void RemoveController(int index) { monsterMap.Remove(index); }
    MapWorldNPC* GetController(int index) const { return monsterMap[index].Get(); }
    void AddTargetPosition(int index, Vector3 position) { targetMap.Set(index, position); }

    ILDictionary<int, Ref<MapWorldNPC>> monsterMap;
    ILDictionary<int, Vector3> targetMap;  // for scripts

private:
    friend Singleton;

    MapWorldNPCManager() = default;

    std::vector<Subscription> _frames;  // one for each Initialize

    BOOST_DESCRIBE_CLASS(MapWorldNPCManager, (),
                         (instance, Initialize, Dispose, Update, AddController, RemoveController, GetController,
                          AddTargetPosition, monsterMap, targetMap),
                         (), ())
};

// Authored layouts of troops, which only assets and scripts read.

struct TroopElement {
    int pathId = 0;  // in the pathList
    Vector3 pos;
    Quaternion rot;
    Vector3 scale;
    uint8_t dir = 0;
};
BOOST_DESCRIBE_STRUCT(TroopElement, (), (pathId, pos, rot, scale, dir))

struct Troop {
    int style = 0;
    std::vector<TroopElement> elements;
};
BOOST_DESCRIBE_STRUCT(Troop, (), (style, elements))

struct MapMonsterTroopInfo : engine::DataAsset {
    std::vector<std::string> pathList;
    std::vector<Troop> troops;
};
BOOST_DESCRIBE_STRUCT(MapMonsterTroopInfo, (engine::DataAsset), (pathList, troops))

struct MapMonsterContext {
    static MapMonsterContext Make(std::string path, int count) { return {std::move(path), count}; }

    std::string path;
    int count = 0;
};
BOOST_DESCRIBE_STRUCT(MapMonsterContext, (), (Make, path, count))

}  // namespace game
