#include "city/heroes/tree/HeroTasks.h"

#include "city/heroes/HeroEntity.h"
#include "city/heroes/HeroHelper.h"
#include "city/heroes/looks/WaypointContent.h"
#include "city/model/MapLandVO.h"
#include "city/paths/PathFinderManager.h"
#include "city/paths/PathFinderProcessor.h"
#include "engine/core/types/TypeOf.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "map/framework/core/MapManager.h"

namespace game {

HeroEntity* HeroTask::FindHero() const {
    return Board().Get(ENTITY.text).If<HeroEntity>();
}

HeroEntity& HeroTask::Hero() const {
    HeroEntity* hero = FindHero();
    if (!hero) throw std::logic_error(name + " runs without an entity");
    return *hero;
}

// ---- Walking

void PathTask::SetOut(float pace, NpcAnimateType animation) {
    speed = pace;
    Hero().PlayAnimation(animation);
}

void PathTask::Follow(CellPath path) {
    if (path.empty()) return Finish(false);
    _path = std::move(path);
    if (_showPath) {
        const auto dots = MakeRef<NpcDotPathVO>();
        dots->path = _path;
        _dottedFor = dots->heroId = Hero().id();
        WaypointContent::instance().AddPath(*dots);
    }
    Hero().MoveTo(_path.back().position(), speed);
    EachTick([this] { Update(); });
}

void PathTask::Update() {
    HeroEntity& hero = Hero();
    if (hero.npcLocalPosition != _path.back().position()) return;
    _path.pop_back();
    _path.empty() ? Finish(true) : hero.MoveTo(_path.back().position(), speed);
}

void PathTask::OnFinished() {
    if (const auto heroId = std::exchange(_dottedFor, std::nullopt)) WaypointContent::instance().RemovePath(*heroId);
    if (HeroEntity* hero = FindHero()) {
        hero->PlayAnimation(NpcAnimateType::Idle);
        hero->StopMove();
    }
}

MoveAction::MoveAction(bool showPath, NpcAnimateType animation)
    : PathTask("MoveAction", showPath), _animation(animation) {}
MoveAction::~MoveAction() = default;

void MoveAction::OnBegin() {
    OnStart();

    // The write that gave it its target is delivered too.
    _targets = Board().Observe(V_TARGET_CELL, [this](engine::behaviour::Change, Value) {
        if (Board().IsSet(V_TARGET_CELL) && V_TARGET_CELL.Of(Board()) != _target) RequestPath();
    });
    RequestPath();
}

void MoveAction::RequestPath() {
    Withdraw();
    const Cell from = Hero().GetMyTile();
    _target = V_TARGET_CELL.Of(Board());
    if (!from || !_target || from == _target) return Finish(true);

    _request = PathAsyncRequest::Make(from, _target,
                                      [task = Weak(this), asked = _withdrawals](const std::optional<CellPath>& path) {
                                          const Ref self = task.Lock();
                                          if (!self || self->_withdrawals != asked) return;
                                          self->_request = nullptr;
                                          self->Follow(path.value_or(CellPath()));
                                      });
    PathFinderProcessor::instance().Request(*_request);
}

void MoveAction::Withdraw() {
    ++_withdrawals;
    if (const Ref request = std::exchange(_request, nullptr)) PathFinderProcessor::instance().Unrequest(*request);
}

void MoveAction::OnFinished() {
    Withdraw();
    _targets.End();
    PathTask::OnFinished();
    Board().Unset(V_TARGET_CELL);
}

void NavRunAction::OnStart() {
    SetOut(HeroHelper::GetRunSpeed(), _animation);
}

void NavWalkAction::OnStart() {
    SetOut(HeroHelper::GetWalkSpeed(), _animation);
}

void MoveToAction::OnBegin() {
    OnStart();
    CellPath path = L_PATH.Of(Board());
    Board().Unset(L_PATH);
    Follow(std::move(path));
}

void WalkAction::OnStart() {
    SetOut(HeroHelper::GetWalkSpeed(), NpcAnimateType::Walk);
}

void RunAction::OnStart() {
    SetOut(HeroHelper::GetRunSpeed(), NpcAnimateType::Run);
}

void DoAction::OnBegin() {
    SetOut(HeroHelper::GetRunSpeed(), NpcAnimateType::Run);
    const Cell target = V_TARGET_CELL.Of(Board());
    if (!target) return Finish(false);
    const Cell beside = PathFinderManager::instance().GetCell(target->x / 2 + _revert, target->y / 2 + !_revert);
    Follow(beside && !_pivot ? CellPath{*beside, *target} : CellPath{*target});
}

void DoAction::OnFinished() {
    PathTask::OnFinished();
    Board().Unset(V_TARGET_CELL);
}

void DirectMoveToAction::OnBegin() {
    _des = ENFORCE_MOVE_TO_POS.Of(Board());
    Hero().PlayAnimation(NpcAnimateType::Run);
    Hero().MoveTo(_des, HeroHelper::GetRunSpeed());
    EachTick([this] {
        if (Hero().npcLocalPosition == _des) Finish(true);
    });
}

void DirectMoveToAction::OnFinished() {
    if (HeroEntity* hero = FindHero()) {
        hero->PlayAnimation(NpcAnimateType::Idle);
        hero->StopMove();
    }
    // The command that stops it has written its own point already.
    if (Board().Get(ENFORCE_MOVE_TO_POS.text) == Value(_des)) Board().Unset(ENFORCE_MOVE_TO_POS);
}

// ---- Working

void ClearLandAction::OnBegin() {
    Hero().LookAt(0);
    Board().Set(B_IS_WORKING);
    const Ref<MapLandVO> land = V_TARGET_LAND.Of(Board());
    const EventtableMeta* work = land ? land->eventTableMeta : nullptr;
    if (!work) return Finish(false);

    const auto animation = static_cast<NpcAnimateType>(work->action);
    _time = 0;
    _workTime = work->workTime;
    _sinceStroke = 0.5f;
    _chopped = animation == NpcAnimateType::KanShu ? land.Get() : nullptr;
    EachTick([this] { Update(); });
    ApplicationFacade::instance().SendNotification("GetNpcArriveCleanLandNotice", land);
    if (IsRunning()) Hero().PlayAnimation(animation);
}

void ClearLandAction::Update() {
    constexpr int shake = 1001;
    Hero().LookAt(0);
    _time += Board().GetClock().Delta();
    _sinceStroke += Board().GetClock().Delta();
    if (_chopped && _sinceStroke > MainNpcConst::PER_LEAF_EFFECT_CIRCLE_TIME) {
        _sinceStroke -= MainNpcConst::PER_LEAF_EFFECT_CIRCLE_TIME;

        // Looked up each time: an entity that has left the view soon shows another land.
        const Ref<MapEntity> tree = MapManager::instance().GetEntity(_chopped->displayType, _chopped->identity);
        if (tree) tree->PlayAnim(shake);
    }
    if (IsRunning() && _time >= _workTime) Report();
}

void ClearLandAction::Report() {
    const Value cell = engine::ToValue(HeroHelper::GetCellByLand(V_TARGET_LAND.Of(Board())));
    const Value arrival =
        MakeRef<engine::List>(std::vector<Value>{Hero().id(), NpcBehaviorType::Enemy, cell, int64_t{-1}});
    HotFixUtilHelper::Ask("BehaviourTreeHelper::NpcArrivedTileNodeNotify", {arrival});
    Finish(true);
}

void DisapearAction::OnAbort() {
    VISIBLE.Set(Board(), true);
    Finish(true);
}

void BuildAction::OnBegin() {
    Hero().LookAt(0);
    Hero().PlayAnimation(NpcAnimateType::Build);
}

}  // namespace game
