#include "map/units/figures/MapWorldBattleNPC.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/tween/TransformTween.h"
#include "map/framework/layout/MapDirections.h"
#include "map/marches/MapArmyVO.h"
#include "map/units/PlaceUnder.h"
#include "map/units/figures/BattleElementInfo.h"

namespace game {
namespace {

constexpr std::string_view hitEffectPath = "Effects/UI/zombie_attack_01";
constexpr float turnSeconds = 2;
constexpr float deadlyWalk = 0.8f, earliestDeath = 0.5f;

}  // namespace

void MapWorldBattleNPC::BattleNPC::ChangeState(const BattleNpcStateContext& context) {
    Enter(context);
    if (context.state == State::Walk) {
        _moveDistance = 0;
        moveDie = _distance > deadlyWalk;
        if (moveDie) moveDieDistance = engine::Random::Float(earliestDeath, _distance);
    }
    PlayAnimation();
}

void MapWorldBattleNPC::BattleNPC::PlayAnimation() {
    if (!ElementInfo() || !transform) return;
    PlayState();
    const float turn = -MapDirections::COLLIDER_STATE_ROTATION.at(direction);
    engine::TransformTween::Rotate(*transform, {0, 0, turn}, turnSeconds);
    if (state() != State::Battle) return;
    _hitEffect.Request(hitEffectPath, [this](SceneObject* effect) { OnLoadHitEffect(effect); });
}

void MapWorldBattleNPC::BattleNPC::OnLoadHitEffect(SceneObject* effect) {
    const Battle2DElementInfo* info = ElementInfo();
    if (!effect || !info) return _hitEffect.End();
    PlaceUnder(info->hitEffectPos ? info->hitEffectPos : transform, *effect, {}, {90, 0, 0});
}

void MapWorldBattleNPC::BattleNPC::Update() {
    if (state() != State::Walk || !transform) return;
    if (!(_distance > 0)) return ChangeState({State::Battle, {}});
    _moveDistance += TakeStep();
    transform->SetLocalPosition({0, 0, transform->LocalPosition().z});
    if (moveDie && _moveDistance > moveDieDistance) Die(true);
}

void MapWorldBattleNPC::BattleNPC::Recycle() {
    _hitEffect.End();
    Transform* figure = std::exchange(transform, nullptr);
    if (!figure) return;
    engine::Tween::KillTarget(figure);  // else it would go on to turn the instance for its next user
    figure->SetLocalRotation({});
    if (!_givesBack || !InstantiatedObjectManager::HasInstance()) return;
    engine::Guarded([&] { InstantiatedObjectManager::instance().Recycle(figure->sceneObject); });
}

void MapWorldBattleNPC::Begin(Transform* parent, int direction, float angle, float unitScale) {
    OnRecycle();
    scale = unitScale;
    _parent = parent;
    _direction = direction;
    _angle = angle;
    _battleEnd = false;
}

void MapWorldBattleNPC::OnBattle(Transform* parent, std::vector<std::string> monsterBattlePaths, int direction,
                                 float angle, float unitScale) {
    const Ref<MapWorldBattleNPC> self(this);
    Begin(parent, direction, angle, unitScale);
    for (const std::string& path : monsterBattlePaths) {
        if (_battleEnd) return;
        _instances.emplace_back().Request(path, [this](SceneObject* unit) {
            if (unit) AddUnit(*unit, false);
        });
    }
}

void MapWorldBattleNPC::OnBattle(Transform* parent, SceneObject* monster, int direction, float angle, float unitScale) {
    if (!_battleEnd) return;
    Begin(parent, direction, angle, unitScale);
    OnLoadBattleNpc(monster);
}

void MapWorldBattleNPC::OnLoadBattleNpc(SceneObject* unitObject) {
    if (!unitObject) return;
    _battleEnd ? InstantiatedObjectManager::instance().Recycle(unitObject) : AddUnit(*unitObject, true);
}

void MapWorldBattleNPC::AddUnit(SceneObject& unitObject, bool givesBack) {
    const Ref<BattleNPC> unit = _group.emplace_back(MakeRef<BattleNPC>(unitObject.transform, givesBack));
    const BattleNpcStateContext walk{State::Walk, RandomTargetPosition(_angle)};
    unit->direction = _direction;
    PlaceUnder(_parent, unitObject, GetRandomPos(_direction, _angle), {}, scale);
    unit->ChangeState(walk);
}

// By place: what a unit's hit effect sets off may end the battle.
void MapWorldBattleNPC::Update() {
    const Ref<MapWorldBattleNPC> self(this);
    for (size_t i = 0; i < _group.size(); ++i) Ref(_group[i])->Update();
}

void MapWorldBattleNPC::OnScale(float unitScale) {
    scale = unitScale;
    for (const Ref<BattleNPC>& unit : _group) unit->OnScale(scale);
}

void MapWorldBattleNPC::OnRecycle() {
    _battleEnd = true;
    const std::vector<InstanceLease> instances = std::exchange(_instances, {});
    for (const Ref<BattleNPC>& unit : std::exchange(_group, {})) unit->Recycle();
}

void MapWorldBattleNPC::AddFighter(std::string id) {
    if (std::ranges::count(fighter, id) == 0) fighter.push_back(std::move(id));
}

int MapWorldBattleNPC::GetNpcState() {
    const MapArmyVOContent& marches = MapArmyVOContent::instance();
    std::erase_if(fighter, [&](const std::string& id) { return !marches.Get(id); });
    ArmyState result = ArmyState::None;
    for (const std::string& id : fighter) {
        const ArmyState state = marches.Get(id)->armyState();
        if (state == ArmyState::Battle || state == ArmyState::Victory) result = state;
    }
    return static_cast<int>(result);
}

Vector3 MapWorldBattleNPC::RandomTargetPosition(float angle) {
    return Quaternion::Euler(0, 0, angle) * engine::Random::Of(targetRandomPoslist);
}

}  // namespace game
