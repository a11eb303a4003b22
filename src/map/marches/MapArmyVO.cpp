#include "map/marches/MapArmyVO.h"

#include "config/tables/hero/HeroTables.h"
#include "engine/time/Clock.h"
#include "foundation/device/GameMain.h"
#include "map/framework/CityFacts.h"
#include "map/framework/camera/CameraConfig.h"
#include "map/framework/core/MapManager.h"
#include "map/framework/layout/MapUtils.h"
#include "map/marches/MapArmyEntity.h"
#include "map/nodes/MapNodeVOContents.h"
#include "map/units/figures/MapWorldNPC.h"

namespace game {
namespace {

constexpr int outwardWork = 1, returningWork = 2;
constexpr int shortStoppingType = 4;
constexpr std::array fightingTypes{1, 4, 10, 14, 34, 36, 37};

bool HoldsMonsters(ArmyState state) {
    return state == ArmyState::Battle || state == ArmyState::Victory;
}

MapWorldNPC* MonstersOn(Vector2Int cell) {
    if (!MapManager::HasInstance()) return nullptr;
    const MapNodeVO* node = MapNodeVOContents::instance().GetNode(MapUtils::GlobalGridPosToGlobalIndex(cell.x, cell.y));
    return node ? MapWorldNPCManager::instance().GetController(node->index()) : nullptr;
}

float SecondsOfMilliseconds(int milliseconds) {
    return static_cast<float>(milliseconds) * 0.001f;
}

}  // namespace

MapArmyVO::MapArmyVO() : RouteElement(MapObjectDisplayType::ARYM, globalIndex) {
    popupMenu->armyVo = this;
    set_maximumLevel(CameraRunTime::MAP_CONTENT_MAX_LEVEL);
    set_width(1);
    set_height(1);
}

void MapArmyVO::OnReinitialise() {
    RouteElement::OnReinitialise();
    _battleTime = 0;
    _canFinish = false;
    _armyState = ArmyState::Init;  // it has left the monsters of its last use already
    set_armyState(ArmyState::Init);
    _frames = GameMain::EachFrame([this] { Update(); });
}

void MapArmyVO::OnRecycle() {
    hasResult = false;
    _armyBodyAssetPath.clear();
    _frames.End();
}

void MapArmyVO::UpdateFrom(std::string owner, int fromX, int fromY, int toX, int toY, int remainTime, int totalTime,
                           int originalTotalTime, float ratio, int workType, int kind, int relationToPlayer,
                           std::string npcId) {
    const Ref<MapArmyVO> self(this);
    ownerId = std::move(owner);
    std::tie(startX, startY, endX, endY) = std::tuple(fromX, fromY, toX, toY);
    const Vector3 start = MapCellOffset::WorldPosOf(fromX, fromY);
    Vector3 end = MapCellOffset::WorldPosOf(toX, toY);
    if (workType == outwardWork && kind == shortStoppingType) {
        end = GetBetweenPoint(start, end, Distance(start, end) - STOP_DISTANCE);
    }
    startPoint = start.XY();
    endPoint = end.XY();

    _remainTime = SecondsOfMilliseconds(remainTime);
    _totalTime = SecondsOfMilliseconds(totalTime);
    _clientStartTime = engine::Clock::RealNow();
    speedRatio = ratio;
    totalDistance = Distance(startPoint, endPoint);
    speed = originalTotalTime == 0 ? 0 : totalDistance / SecondsOfMilliseconds(originalTotalTime) * ratio;
    armyType = kind;
    armyWorkType = workType;

    if (workType == returningWork && _armyState == ArmyState::Battle) {
        _canFinish = true;
    } else {
        MoveTo(PointOnLine(_remainTime));
        set_armyState(workType == returningWork ? ArmyState::Return : ArmyState::Departure);
    }
    npcMetaId = std::move(npcId);
    _relation = relationToPlayer;
    if (const Ref shown = entity.Lock()) shown->RefreshMarks();
}

void MapArmyVO::BattleOver(bool won, std::string targetName) {
    hasResult = true;
    fightResult = won;
    fightName = std::move(targetName);
}

// ---- Each frame

void MapArmyVO::Update() {
    const Ref<MapArmyVO> self(this);
    switch (_armyState) {
        case ArmyState::Battle: return UpdateBattle();
        case ArmyState::Victory: return UpdateVictory();
        case ArmyState::Lose:
        case ArmyState::SmoothReturn: return BlendOntoLine(2);
        case ArmyState::PosNoNpc: return BlendOntoLine(1);
        default: return UpdatePosition();
    }
}

void MapArmyVO::UpdatePosition() {
    const float distanceLeft = Distance(_pos, endPoint);
    const float reach = armyType == shortStoppingType ? BATTLE_TOTAL_TIME * speed : STOP_DISTANCE;
    if (distanceLeft < reach && localArmyType() == MapArmyLocalType::SetoutWithAttack) {
        if (_armyState == ArmyState::Departure) set_armyState(ArmyState::Battle);
    } else if (distanceLeft < 0.0001f) {
        MapArmyVOContent& store = MapArmyVOContent::instance();
        if (store.Get(id) == this) store.Remove(id);
    } else {
        MoveTo(PointByClock());
    }
}

void MapArmyVO::UpdateBattle() {
    if (!_canFinish) return;
    _battleTime += engine::Clock::Delta();
    if (_battleTime <= BATTLE_TOTAL_TIME) return;
    if (!std::exchange(hasResult, false)) return set_armyState(ArmyState::Return);

    _battleTime = 0;
    if (fightResult) victoryTime = IsAttackResource() ? 4 : 2;
    set_armyState(fightResult ? ArmyState::Victory : ArmyState::Lose);
    if (const Ref shown = entity.Lock()) shown->ShowFightResult(fightResult);
}

void MapArmyVO::UpdateVictory() {
    _battleTime += engine::Clock::Delta();
    if (_battleTime < victoryTime) return;
    _battleTime = 0;
    set_armyState(ArmyState::SmoothReturn);
}

void MapArmyVO::BlendOntoLine(float seconds) {
    _battleTime += engine::Clock::Delta();
    MoveTo(Lerp(_pos, PointByClock(), _battleTime * 0.5f));
    if (_battleTime >= seconds) set_armyState(ArmyState::Return);
}

// Without a distance or a time it stands at its end.
Vector2 MapArmyVO::PointOnLine(double remainingSeconds) const {
    const auto share = static_cast<float>(remainingSeconds * speed / totalDistance);
    return std::isfinite(share) ? Lerp(endPoint, startPoint, share) : endPoint;
}

Vector2 MapArmyVO::PointByClock() const {
    const double elapsed = engine::Clock::RealNow() - _clientStartTime;
    return PointOnLine(engine::Clamp<double>(_remainTime - elapsed, 0, _totalTime));
}

void MapArmyVO::MoveTo(Vector2 point) {
    _pos = point;
    UpdateQuadTreePositon();
}

// ---- States, and the monsters that it fights

void MapArmyVO::set_armyState(ArmyState state) {
    const Ref<MapArmyVO> self(this);
    const ArmyState before = std::exchange(_armyState, state);
    if (before != state && state == ArmyState::Battle) {
        _canFinish = false;
        _battleTime = 0;
    }
    StateChange(before);
    onStateChange.Raise(state);
}

void MapArmyVO::StateChange(ArmyState before) {
    using enum ArmyState;
    MapArmyVOContent& marches = MapArmyVOContent::instance();
    if (_armyState == Battle) {
        _battleCell = {endX, endY};
        if (const Ref<MapWorldNPC> npc = GetMapNpc(endX, endY)) npc->OnBattle(ToVector3(startPoint));
        return;
    }
    if (HoldsMonsters(before)) marches.FitMonsters(_battleCell);
    // On the way back the monsters stand on the start cell. Scripts may have sent them into the battle.
    if (_armyState == Victory || _armyState == Lose || _armyState == Return) marches.FitMonsters({startX, startY});
}

MapWorldNPC* MapArmyVO::GetMapNpc(int gx, int gy) const {
    MapWorldNPC* npc = MonstersOn({gx, gy});
    if (npc && npc->battleNpc) npc->battleNpc->AddFighter(id);
    return npc;
}

void MapArmyVO::SetTargetNpcIdle() const {
    if (const Ref<MapWorldNPC> npc = GetMapNpc(endX, endY)) npc->OnIdle();
}

// ---- Questions

bool MapArmyVO::isSelf() const {
    return ownerId == MapUtils::idString;
}

MapArmyLocalType MapArmyVO::localArmyType() const {
    if (armyWorkType == returningWork) return MapArmyLocalType::Return;
    if (armyWorkType != outwardWork) return MapArmyLocalType::Unknow;
    return std::ranges::count(fightingTypes, armyType) ? MapArmyLocalType::SetoutWithAttack : MapArmyLocalType::Setout;
}

std::string MapArmyVO::armybodyAssetPath() {
    if (_armyBodyAssetPath.empty()) _armyBodyAssetPath = hero ? hero->mapHeroPath : "WorldMap/Soldiers/Hero_Map_1";
    return _armyBodyAssetPath;
}

Vector3 MapArmyVO::GetBetweenPoint(Vector3 start, Vector3 end, float distance) {
    return start + (end - start).Normalised() * distance;
}

// ---- The store

void MapArmyVOContent::FitMonsters(Vector2Int cell) const {
    const Ref<MapWorldNPC> monsters = MonstersOn(cell);
    if (!monsters) return;
    const Ref<MapArmyVO> foe = FoeOn(cell);
    const bool fight = monsters->state == MapWorldNPC::State::Battle;
    if (foe) {
        if (!fight) monsters->OnBattle({foe->posX(), foe->posY(), 0});
        if (foe->armyState() == ArmyState::Victory) monsters->OnBattleOver();
    } else if (fight) {
        if (monsters->battleNpc) monsters->battleNpc->fighter.clear();
        monsters->OnIdle();
    }
}

Ref<MapArmyVO> MapArmyVOContent::FoeOn(Vector2Int cell) const {
    Ref<MapArmyVO> victor;
    for (const auto& [id, march] : Stored()) {
        if (march->_battleCell != cell || !HoldsMonsters(march->armyState())) continue;
        if (march->armyState() == ArmyState::Battle) return march;
        victor = march;
    }
    return victor;
}

void MapArmyVOContent::BeforeRemove(MapArmyVO& march) {
    const ArmyState before = std::exchange(march._armyState, ArmyState::None);
    if (HoldsMonsters(before)) FitMonsters(march._battleCell);
}

}  // namespace game
