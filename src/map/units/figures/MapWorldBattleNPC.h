#pragma once

#include "map/framework/pools/InstanceLease.h"
#include "map/units/figures/NpcFigure.h"

namespace game {

// The units that fight in the place of a troop's members, and the marches that they fight. Main thread only.
class MapWorldBattleNPC : public Object {
public:
    using State = NpcFigure::State;
    using BattleNpcStateContext = NpcFigure::StateContext;

    // Walks on the spot for a moment, then attacks. It turns toward the attacker with each change of state.
    class BattleNPC : public NpcFigure {
    public:
        // With `givesBack` its end hands the object to the InstantiatedObjectManager.
        BattleNPC(Transform* figure, bool givesBack) : NpcFigure(figure, 0.24f, State::None), _givesBack(givesBack) {}
        ~BattleNPC() override { Recycle(); }

        void ChangeState(const BattleNpcStateContext& context);
        void Die(bool /*isMove*/) { ChangeState({State::Die, {}}); }
        void Update();
        void Recycle();

        SceneObject* hitEffect() const { return _hitEffect.Get(); }

        int direction = 0;     // one of the eight
        bool moveDie = false;  // a long walk ends in death, after this much of it
        float moveDieDistance = 0;

    private:
        void PlayAnimation();
        void OnLoadHitEffect(SceneObject* effect);

        bool _givesBack;
        float _moveDistance = 0;
        InstanceLease _hitEffect;

        BOOST_DESCRIBE_CLASS(BattleNPC, (NpcFigure),
                             (ChangeState, Die, Update, Recycle, hitEffect, direction, moveDie, moveDieDistance), (),
                             ())
    };

    ~MapWorldBattleNPC() override { OnRecycle(); }

    // A unit for each path, in the place of those of a battle before. The angle is from +y, toward -x.
    void OnBattle(Transform* parent, std::vector<std::string> monsterBattlePaths, int direction, float angle,
                  float unitScale);

    // One that the InstantiatedObjectManager has handed out, and gets back. The first is ignored during a battle.
    void OnBattle(Transform* parent, SceneObject* monster, int direction, float angle, float unitScale);
    void OnLoadBattleNpc(SceneObject* unitObject);

    void Update();
    void OnScale(float unitScale);
    void OnRecycle();  // ends the battle; the fighters stay

    void AddFighter(std::string id);

    // The ArmyState of the last fighter that is in battle or has won, else None. Forgets marches that are gone.
    int GetNpcState();

    const std::vector<Ref<BattleNPC>>& units() const { return _group; }

    static Vector3 GetRandomPos(int /*direction*/, float /*angle*/) { return {0, 0, 0.01f}; }
    static Vector3 RandomTargetPosition(float angle);
    static constexpr std::array<Vector3, 1> targetRandomPoslist{{{-0.1f, 0.1f, 0}}};

    std::vector<std::string> fighter;
    float scale = 0;

private:
    void Begin(Transform* parent, int direction, float angle, float unitScale);
    void AddUnit(SceneObject& unitObject, bool givesBack);

    std::vector<InstanceLease> _instances;
    std::vector<Ref<BattleNPC>> _group;
    Weak<Transform> _parent;
    int _direction = -1;
    float _angle = 0;
    bool _battleEnd = true;

    // clang-format off
    BOOST_DESCRIBE_CLASS(MapWorldBattleNPC, (),
                         ((void (Transform*, std::vector<std::string>, int, float, float)) OnBattle,
                          (void (Transform*, SceneObject*, int, float, float)) OnBattle,
                          OnLoadBattleNpc, Update, OnScale, OnRecycle, AddFighter, GetNpcState, units, GetRandomPos,
                          RandomTargetPosition, targetRandomPoslist, fighter, scale),
                         (), ())
    // clang-format on
};

}  // namespace game
