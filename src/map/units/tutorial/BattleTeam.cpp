#include "map/units/tutorial/BattleTeam.h"

#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "map/units/tutorial/UnitKinds.h"
#include "platform/audio/AudioFacade.h"
#include "resources/ResourceFacade.h"

namespace game::Guide::Battle {

using engine::Clock;

BattleGroup::BattleGroup(BattleUnitType type) : Type(type), _now(UnitKind::Of(type).coolDown + 1) {}

void BattleGroup::Play(MapArmyBodyState state, Vector3 dir) const {
    for (BaseBattleUnit* unit : std::vector(_unitList)) {
        if (unit) unit->Play(state, dir.XY());
    }
}

void BattleGroup::EnableSelect(bool enable) const {
    for (BaseBattleUnit* unit : std::vector(_unitList)) {
        if (unit) unit->EnableSelect(enable);
    }
}

bool BattleGroup::CanAttack() {
    _now += Clock::Delta();
    const bool due = _now > UnitKind::Of(Type).coolDown;
    if (due) _now = 0;
    return due;
}

engine::Routine BattleGroup::GotoAttack(Ref<BattleGroup> battleGroup) {
    const Ref<BattleGroup> self(this);
    FireSound();
    for (size_t i = _unitList.size(); i-- > 0;) {
        if (i >= _unitList.size() || !_unitList[i] || battleGroup->IsDead()) continue;
        _unitList[i]->Fire(battleGroup->GetOneTarget());
        co_await engine::Seconds(UnitKind::Of(Type).shotPause);
    }
}

engine::Routine BattleGroup::GotoDead() {
    constexpr float betweenDeaths = 0.2f;
    const Ref<BattleGroup> self(this);
    for (size_t i = _unitList.size(); i-- > 0;) {
        if (i >= _unitList.size()) continue;
        BaseBattleUnit* unit = _unitList[i];
        _unitList.erase(_unitList.begin() + i);
        if (unit) unit->OnDead();
        co_await engine::Seconds(betweenDeaths);
    }
}

void BattleGroup::FireSound() const {
    const std::string sound(UnitKind::Of(Type).fireSound);
    if (!AudioFacade::IsPlaying(sound)) AudioFacade::PlayOnce(sound);
}

Vector3 BattleGroup::GetOneTarget() const {
    if (IsDead()) throw std::out_of_range("a dead BattleGroup has no target");
    const BaseBattleUnit* unit = engine::Random::Of(_unitList);
    return unit ? unit->transform->Position() : Vector3();
}

bool BattleGroup::HasHero() {
    const auto isHero = [](const BaseBattleUnit* unit) { return unit && unit->IsUndead; };
    const auto found = std::find_if(_unitList.rbegin(), _unitList.rend(), isHero);
    if (found == _unitList.rend()) return false;
    Hero = *found;
    HeroPos = Hero->transform->Position();
    return true;
}

void BattleGroup::Dispose() {
    for (BaseBattleUnit* unit : std::exchange(_unitList, {})) {
        if (unit) unit->Dispose();
    }
}

// ---- The team

void BattleTeam::Init(BattleTeamData& battleTeamData, Vector2 dir, BattleSideType type, MeshResourceSetPack* pack) {
    _battleTeamData = Ref<BattleTeamData>(&battleTeamData);
    _dir = dir;
    _type = type;
    CreateUnits(pack);
}

void BattleTeam::CreateUnits(MeshResourceSetPack* pack) {
    if (!_battleTeamData) throw std::logic_error("a BattleTeam has no units before Init");
    _groupList.clear();
    for (const Ref<BattleUnitData>& data : std::vector(_battleTeamData->battleUnitDatas)) {
        if (data) AddUnit(*data, pack);
    }
    Idle();
}

void BattleTeam::AddUnit(const BattleUnitData& data, MeshResourceSetPack* pack) {
    const std::string skin = data.templateName;
    SceneObject* object = ResourceFacade::Instance().LoadTemplate(BattleTemplate(skin));
    if (!object) throw std::runtime_error("the battle has no skin \"" + skin + "\"");
    object->transform->SetParent(transform, engine::Keep::WorldPose);

    BaseBattleUnit* unit =
        Is3D(skin) ? static_cast<BaseBattleUnit*>(object->Add<BattleUnit3D>()) : object->Add<BattleUnit>();
    const BattleUnitType type = GetUnitType(skin);
    unit->Init(skin == "GuideBattle_Hero", type, _type, pack);
    unit->SetLocalPosition(data.position);
    if (!GroupOf(type)) _groupList.push_back(BattleGroup::Make(type));
    GroupOf(type)->Add(*unit);
}

bool BattleTeam::Is3D(std::string_view skin) {
    return skin != "GuideBattle_Soldier";
}

BattleUnitType BattleTeam::GetUnitType(std::string_view skin) {
    if (skin == "GuideBattle_Helicopter") return BattleUnitType::Helicopter;
    if (skin == "GuideBattle_Tank") return BattleUnitType::Tank;
    if (skin == "GuideBattle_Missile") return BattleUnitType::Missile;
    return BattleUnitType::Soldier;
}

BattleGroup* BattleTeam::GroupOf(BattleUnitType type) const {
    const auto found = std::ranges::find_if(_groupList, [type](const auto& group) { return group->Type == type; });
    return found == _groupList.end() ? nullptr : found->Get();
}

void BattleTeam::Play(MapArmyBodyState state, Vector2 dir) {
    _dir = dir;
    for (const Ref<BattleGroup>& group : std::vector(_groupList)) group->Play(state, ToVector3(dir));
}

void BattleTeam::Idle() {
    _speed = _moveTime = 0;
    Play(MapArmyBodyState::Idle, _dir);
}

void BattleTeam::Move(float moveTime, float moveSpeed) {
    _moveTime = moveTime;
    _speed = moveSpeed;
    _passTime = 0;
    Play(MapArmyBodyState::Walk, _dir);
}

void BattleTeam::OnFrame() {
    if (!(_speed > 0 && _moveTime > 0)) return;
    _passTime += Clock::Delta();
    if (_passTime >= _moveTime) return Idle();
    SetPosition(transform->LocalPosition() + ToVector3(_dir) * _speed * Clock::Delta());
}

void BattleTeam::EnableSelect(bool enable) const {
    for (const Ref<BattleGroup>& group : std::vector(_groupList)) group->EnableSelect(enable);
}

void BattleTeam::Attack(BattleUnitType unitType, BattleTeam* targetTeam) {
    AddAttackUnitType(unitType);
    _targetTeam = targetTeam;
}

void BattleTeam::AddAttackUnitType(BattleUnitType unitType) {
    if (!UnitTypeInAttack(unitType)) _attackUnitTypes.push_back(unitType);
}

bool BattleTeam::UnitTypeInAttack(BattleUnitType unitType) const {
    return std::ranges::count(_attackUnitTypes, unitType) > 0;
}

void BattleTeam::OnUpdate() {
    for (size_t i = 0; i < _groupList.size() && _targetTeam && !_targetTeam->IsDead; ++i) {
        BattleGroup& group = *_groupList[i];
        if (!UnitTypeInAttack(group.Type) || !group.CanAttack()) continue;
        if (BattleGroup* target = _targetTeam->GetOneGroup()) StartRoutine(group.GotoAttack(Ref<BattleGroup>(target)));
    }
}

BattleGroup* BattleTeam::GetOneGroup() const {
    return engine::Random::Of(_groupList).Get();
}

void BattleTeam::Dead(BattleUnitType unitType) {
    if (BattleGroup* group = GroupOf(unitType)) StartRoutine(group->GotoDead());
}

bool BattleTeam::HasHero() {
    for (const Ref<BattleGroup>& group : _groupList) {
        if (!group->HasHero()) continue;
        Hero = group->Hero;
        HeroPos = group->HeroPos;
        return true;
    }
    return false;
}

void BattleTeam::Dispose() {
    StopRoutines();
    for (const Ref<BattleGroup>& group : std::exchange(_groupList, {})) group->Dispose();
    _targetTeam = nullptr;

    // No group lists the dying, who still have an effect and their template to give back.
    for (BaseBattleUnit* unit : sceneObject->AllBelow<BaseBattleUnit>(true)) unit->Dispose();
    engine::World::Destroy(sceneObject);
}

}  // namespace game::Guide::Battle
