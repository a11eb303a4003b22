#pragma once

#include "map/marches/RouteStore.h"
#include "ui/lists/popups/IPopupMenuData.h"

namespace game {

class MapArmyEntity;
class MapWorldNPC;
struct HeroMeta;

BOOST_DEFINE_ENUM_CLASS(ArmyState, Init, Departure, Battle, Victory, Lose, Return, SmoothReturn, PosNoNpc, None)
BOOST_DEFINE_ENUM_CLASS(MapArmyLocalType, Uninitialize, Setout, Return, SetoutWithAttack, Battle, Unknow)

// A troop on its way over the world map. The server says where it goes and how long that takes; between its updates the
// march moves by itself, fights on arrival, and leaves its store at the end of its way. Main thread only.
//
//     Departure -> Battle -> Victory -> SmoothReturn -> Return
//                         -> Lose -> Return
//                         -> Return (no result came)
class MapArmyVO : public RouteElement {
public:
    class MapArmyPopupMenu : public IPopupMenuData {
    public:
        int menuType() const override { return 99; }

        Weak<MapArmyVO> armyVo;

        BOOST_DESCRIBE_CLASS(MapArmyPopupMenu, (IPopupMenuData), (armyVo), (), ())
    };

    static constexpr float STOP_PVP_DISTANCE = 0.4f, STOP_DISTANCE = 0.8f, BATTLE_TOTAL_TIME = 2;
    static constexpr int attackWaveType = 37;  // the army type of the dead that rise
    static inline int globalIndex = 0;

    MapArmyVO();

    // Times are milliseconds; the original total is that at nominal speed. Work type 1 goes out and 2 returns. A return
    // during the battle moves nothing, and lets the battle end.
    void UpdateFrom(std::string owner, int fromX, int fromY, int toX, int toY, int remainTime, int totalTime,
                    int originalTotalTime, float ratio, int workType, int kind, int relationToPlayer,
                    std::string npcId);
    void BattleOver(bool won, std::string targetName);
    void Update();  // by itself in each frame, until it is recycled

    // A text, or a list of a text and its seconds.
    void ShowBubble(const Value& data) { BubbleChanged.Raise(data); }
    void HideBubble() { BubbleChanged.Raise({}); }

    // Every assignment is told, also of the same state.
    ArmyState armyState() const { return _armyState; }
    void set_armyState(ArmyState state);

    float posX() const { return _pos.x; }
    void set_posX(float x) { MoveTo({x, _pos.y}); }
    float posY() const { return _pos.y; }
    void set_posY(float y) { MoveTo({_pos.x, y}); }
    void UpdateQuadTreePositon() { set_position({-_pos.x, _pos.y}); }

    int type() { return 99; }  // beside the element's, which stays what it is
    int relation() const { return _relation; }
    bool isSelf() const;
    MapArmyLocalType localArmyType() const;
    bool IsAttackResource() const { return armyType == 34 || armyType == 36; }
    std::string armybodyAssetPath();
    bool soldierWalkInMap() const { return _soldierWalkInMap; }
    void set_soldierWalkInMap(bool walks) { _soldierWalkInMap = walks; }

    static Vector3 GetBetweenPoint(Vector3 start, Vector3 end, float distance);

    // The monsters on the cell, or null. If they are fighting, the march joins their fighters.
    MapWorldNPC* GetMapNpc(int gx, int gy) const;
    void SetTargetNpcIdle() const;

    const Ref<MapArmyPopupMenu> popupMenu = MakeRef<MapArmyPopupMenu>();
    Weak<MapArmyEntity> entity;  // while it is shown
    Event<ArmyState> onStateChange;
    Event<Value> BubbleChanged;

    // Of the last update.
    std::string ownerId, npcMetaId;
    int armyType = 0, armyWorkType = 0;
    Vector2 startPoint, endPoint;
    float totalDistance = 0, speed = 0, speedRatio = 0;

    bool hasResult = false, fightResult = false;
    std::string fightName;
    float victoryTime = 0;

    // The scripts' own.
    const HeroMeta* hero = nullptr;
    int areaId = 0;
    std::string country, armyBodyContext, allianceAlias, head, ownerName;

private:
    friend class MapArmyVOContent;
    using MapElement::type;

    void OnReinitialise() override;
    void OnRecycle() override;

    void StateChange(ArmyState before);
    void UpdatePosition();
    void UpdateBattle();
    void UpdateVictory();
    void BlendOntoLine(float seconds);

    Vector2 PointOnLine(double remainingSeconds) const;
    Vector2 PointByClock() const;
    void MoveTo(Vector2 point);

    ArmyState _armyState = ArmyState::Init;
    Vector2Int _battleCell;  // of the last battle
    Vector2 _pos;
    float _remainTime = 0, _totalTime = 0;
    double _clientStartTime = 0;
    float _battleTime = 0;  // of the battle, victory or blend that is running
    bool _canFinish = false;
    int _relation = 0;
    bool _soldierWalkInMap = false;
    std::string _armyBodyAssetPath;
    Subscription _frames;

    // clang-format off
    BOOST_DESCRIBE_CLASS(MapArmyVO, (RouteElement),
                         (STOP_PVP_DISTANCE, STOP_DISTANCE, BATTLE_TOTAL_TIME, globalIndex, UpdateFrom, BattleOver,
                          Update, ShowBubble, HideBubble, armyState, set_armyState, posX, set_posX, posY, set_posY,
                          UpdateQuadTreePositon, (int ()) type, relation, isSelf, localArmyType, IsAttackResource,
                          armybodyAssetPath, soldierWalkInMap, set_soldierWalkInMap, GetBetweenPoint, GetMapNpc,
                          SetTargetNpcIdle, popupMenu, entity, onStateChange, BubbleChanged, ownerId, npcMetaId,
                          armyType, armyWorkType, startPoint, endPoint, totalDistance, speed, speedRatio, hasResult,
                          fightResult, fightName, victoryTime, hero, areaId, country, armyBodyContext, allianceAlias,
                          head, ownerName),
                         (), ())
    // clang-format on
};

// All marches. Removing one lets go of the monsters that it fights; Clear doesn't.
class MapArmyVOContent : public RouteStore<MapArmyVO>, public Singleton<MapArmyVOContent> {
public:
    static MapArmyVOContent& instance() { return Instance(); }

    void UpdateViewport(engine::RectInt, float, int) override {}

    // Has the monsters on the cell fight while a march fights them, hides them while one celebrates its victory, and
    // else sends them back to idle.
    void FitMonsters(Vector2Int cell) const;

private:
    friend Singleton;

    MapArmyVOContent() = default;

    void BeforeRemove(MapArmyVO& march) override;
    Ref<MapArmyVO> FoeOn(Vector2Int cell) const;  // one that fights there, else one that has won, else null

    BOOST_DESCRIBE_CLASS(MapArmyVOContent, (RouteStore<MapArmyVO>), (instance), (), ())
};

}  // namespace game
