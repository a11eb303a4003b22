#pragma once

#include "map/units/tutorial/BattleUnits.h"

namespace game::Guide::Battle {

struct BattleUnitData : Object {
    std::string templateName;  // its skin
    Vector3 position;          // below the team's object
};
BOOST_DESCRIBE_STRUCT(BattleUnitData, (), (templateName, position))

struct BattleTeamData : Object {
    std::vector<Ref<BattleUnitData>> battleUnitDatas;
};
BOOST_DESCRIBE_STRUCT(BattleTeamData, (), (battleUnitDatas))

// A team's living units of one type. They shoot and die one after the other, the last added first.
class BattleGroup : public Object {
public:
    static Ref<BattleGroup> Make(BattleUnitType type) { return MakeRef<BattleGroup>(type); }
    explicit BattleGroup(BattleUnitType type);

    void Add(BaseBattleUnit& unit) { _unitList.emplace_back(&unit); }
    void Play(MapArmyBodyState state, Vector3 dir) const;
    void EnableSelect(bool enable) const;

    // Moves the volley's timer on by this frame. The first call says yes.
    bool CanAttack();

    // Both routines take the units as they are at each step. A volley at a dead group only sounds.
    engine::Routine GotoAttack(Ref<BattleGroup> battleGroup);
    engine::Routine GotoDead();
    void FireSound() const;

    bool IsDead() const { return _unitList.empty(); }
    Vector3 GetOneTarget() const;  // throws when it is dead
    bool HasHero();                // a yes sets Hero and HeroPos
    void Dispose();

    const BattleUnitType Type;
    Weak<BaseBattleUnit> Hero;
    Vector3 HeroPos;

private:
    std::vector<Weak<BaseBattleUnit>> _unitList;
    float _now;

    BOOST_DESCRIBE_CLASS(BattleGroup, (),
                         (Make, Add, Play, EnableSelect, CanAttack, FireSound, IsDead, GetOneTarget, HasHero, Dispose,
                          Type, Hero, HeroPos),
                         (), ())
};

// One side of the tutorial battle. It has no rules: scripts say when it walks, whom it shoots at and which of its
// groups dies. Main thread only.
class BattleTeam : public Component {
public:
    // It begins standing. A skin without a template throws.
    void Init(BattleTeamData& battleTeamData, Vector2 dir, BattleSideType type, MeshResourceSetPack* pack);
    void CreateUnits(MeshResourceSetPack* pack);
    static bool Is3D(std::string_view skin);
    static BattleUnitType GetUnitType(std::string_view skin);

    void SetPosition(Vector3 pos) { transform->SetLocalPosition(pos); }
    void Play(MapArmyBodyState state, Vector2 dir);
    void Idle();
    void Move(float moveTime, float moveSpeed);  // the way that it faces, and then stands
    void EnableSelect(bool enable) const;

    // The last target holds for all types that attack. Scripts call OnUpdate in each frame, which fires the volleys.
    void Attack(BattleUnitType unitType, BattleTeam* targetTeam);
    void AddAttackUnitType(BattleUnitType unitType);
    bool UnitTypeInAttack(BattleUnitType unitType) const;
    void OnUpdate();
    BattleGroup* GetOneGroup() const;  // at random, dead or not; null without any

    void Dead(BattleUnitType unitType);
    bool HasHero();  // a yes sets Hero and HeroPos

    // With its object and its units, also those that are dying. Projectiles fly on.
    void Dispose();

    Weak<BaseBattleUnit> Hero;
    Vector3 HeroPos;
    bool IsDead = false;  // scripts set it: nobody shoots at it any more

private:
    void OnFrame() override;
    void AddUnit(const BattleUnitData& data, MeshResourceSetPack* pack);
    BattleGroup* GroupOf(BattleUnitType type) const;

    Ref<BattleTeamData> _battleTeamData;
    BattleSideType _type = BattleSideType::Self;
    std::vector<Ref<BattleGroup>> _groupList;
    Vector2 _dir;
    float _speed = 0, _moveTime = 0, _passTime = 0;
    std::vector<BattleUnitType> _attackUnitTypes;
    Weak<BattleTeam> _targetTeam;

    BOOST_DESCRIBE_CLASS(BattleTeam, (Component),
                         (Init, CreateUnits, Is3D, GetUnitType, SetPosition, Play, Idle, Move, EnableSelect, Attack,
                          AddAttackUnitType, UnitTypeInAttack, OnUpdate, GetOneGroup, Dead, HasHero, Dispose, Hero,
                          HeroPos, IsDead),
                         (), ())
};

}  // namespace game::Guide::Battle
