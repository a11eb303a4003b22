// The display's counters: targets, coins and the festival's currency.

#include "engine/core/Log.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"
#include "engine/widgets/layout/Container.h"
#include "foundation/io/PathUtil.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/screens/dialogs/ZEraseGameDialog.h"

namespace game {
namespace {

void ShowRowIfUsed(const Transform* row) {
    if (!row) return;
    ShowPart(row,
             std::ranges::any_of(row->Children(), [](Transform* slot) { return slot->sceneObject->ActiveSelf(); }));
    if (auto* layout = row->sceneObject->Get<engine::Container>()) layout->Reposition();
}

}  // namespace

void ZEraseGameDialog::InitTarget() {
    const ZEraseGoal& goal = *Runtime().goal;
    ShowPart(targetGrid, !goal.IsCoinGoal());
    ShowPart(coinTarget, goal.IsCoinGoal());
    if (goal.IsCoinGoal()) return ShowCoins(CoinsArrived());

    if (goal.targets().size() > targetsRealTime.size()) {
        engine::Log::Error(fmt::format("{} has slots for {} targets, but the page has {}", dialogName,
                                       targetsRealTime.size(), goal.targets().size()));
    }
    for (size_t place = 0; place < targetsRealTime.size(); ++place) {
        ShowPart(targetsRealTime[place].root, place < goal.targets().size());
        if (place < goal.targets().size()) InitSlot(targetsRealTime[place], *goal.targets()[place]);
    }
    ShowRowIfUsed(TargetUp);
    ShowRowIfUsed(TargetDown);
}

void ZEraseGameDialog::InitSlot(M3Target& slot, const ZLevelTargetData& goal) {
    const M3GoalRow* row = ZTableManager::Instance().GetM3GoalByID(goal.target);
    if (slot.icon && row && !row->Resource.empty()) {
        slot.icon->SetSprite(ZEraseManager::Instance().GetResName(goal.target));
        slot.icon->transform->SetLocalScale(Vector3::One() * row->Scale);
    }
    slot.displayNum = RemainderOf(goal);
    SetPartText(slot.num, slot.displayNum < 0 ? "" : std::to_string(slot.displayNum));
    ShowPart(slot.reach, slot.displayNum < 0);
}

// What is left, and what is still on its way here.
int ZEraseGameDialog::RemainderOf(const ZLevelTargetData& goal) const {
    return int(unsigned(goal.need) - unsigned(goal.current) + unsigned(InFlight(goal.target)));
}

int ZEraseGameDialog::CoinsArrived() const {
    const ZLevelTargetData* coins = Runtime().goal->FindTarget(ZLvTarget::COIN);
    return coins ? coins->current - InFlight(ZLvTarget::COIN) : 0;
}

int ZEraseGameDialog::InFlight(ZLvTarget target) const {
    return _controller ? _controller->screen().animations().InFlight(target) : 0;
}

// Also what has no flight of its own changes the goal.
void ZEraseGameDialog::OnFrame() {
    if (!_runtime) return;
    const ZEraseGoal& goal = *_runtime->goal;
    if (goal.IsCoinGoal()) {
        if (CoinsArrived() != _coinLevelDisplayNum) ShowCoins(CoinsArrived());
        return;
    }
    for (size_t place = 0; place < std::min(goal.targets().size(), targetsRealTime.size()); ++place) {
        const int left = std::max(0, RemainderOf(*goal.targets()[place]));
        if (left != std::max(0, targetsRealTime[place].displayNum)) ShowTarget(place);
    }
}

void ZEraseGameDialog::ShowTarget(size_t place) {
    const ZLevelTargetData& goal = *Runtime().goal->targets()[place];
    const ZLevelTargetData* garden = Runtime().goal->FindTarget(ZLvTarget::GARDEN);
    const bool growsOn = goal.target == ZLvTarget::SAND && garden && !garden->isFinished();
    const bool isReached = RemainderOf(goal) < 1 && !growsOn;

    M3Target& slot = targetsRealTime[place];
    slot.displayNum = isReached ? 0 : RemainderOf(goal);
    SetPartText(slot.num, isReached ? "" : std::to_string(slot.displayNum));
    ShowPart(slot.reach, isReached);
    if (isReached && _cheeredTargets.insert(goal.target).second) ZPredefinedAnim::PlayAudio("m_goal_finish");
}

int ZEraseGameDialog::GetTargetIndex(ZLvTarget target) const {
    return Runtime().goal->LastIndexOf(target);
}

void ZEraseGameDialog::SyncTargetDisplay(ZLvTarget target) {
    const size_t place = GetTargetIndex(target);
    if (Runtime().goal->IsCoinGoal()) {
        if (target == ZLvTarget::COIN) ShowCoins(CoinsArrived());
    } else if (place < targetsRealTime.size()) {
        ShowTarget(place);
    }
}

void ZEraseGameDialog::SetSpecialCount(ZLvTarget target, int number) {
    Runtime().goal->IncreaseTargetNeed(target, number);
}

bool ZEraseGameDialog::IsTargetDisplayFinished(ZLvTarget target) const {
    const int index = GetTargetIndex(target);
    return target != ZLvTarget::COIN &&
           (index < 0 || (index < std::ssize(targetsRealTime) && targetsRealTime[index].displayNum < 1));
}

const engine::SpriteWidget& ZEraseGameDialog::IconOf(ZLvTarget target) const {
    const std::vector<Ref<ZLevelTargetData>>& goals = Runtime().goal->targets();
    for (size_t place = 0; place < std::min(goals.size(), targetsRealTime.size()); ++place) {
        if (goals[place]->target == target) return *targetsRealTime[place].icon;
    }
    return *targetsRealTime.at(0).icon;
}

Vector3 ZEraseGameDialog::GetTargetPosition(ZLvTarget target) const {
    return (target == ZLvTarget::COIN ? coinTarget->transform : IconOf(target).transform)->Position();
}

// A coin keeps the size of its cell.
Vector2 ZEraseGameDialog::GetTargetSize(ZLvTarget target) const {
    if (target == ZLvTarget::COIN) return transform->WorldScale().XY() * ZEraseDefine::CELL_SIZE;
    const std::array<Vector3, 4> corners = IconOf(target).WorldCorners();
    return (corners[2] - corners[0]).XY();
}

void ZEraseGameDialog::PlayTargetCollect(ZLvTarget target) {
    PlayCollectAnim(*(target == ZLvTarget::COIN ? coinIcon->transform : IconOf(target).transform));
}

void ZEraseGameDialog::PlayCollectAnim(Transform& icon) {
    engine::Tween::KillTarget(&icon);
    engine::Sequence::Make()
        ->Append(engine::TransformTween::Scale(icon, Vector3::One() * 1.3f, 0.1f))
        ->Append(engine::TransformTween::Scale(icon, Vector3::One(), 0.1f))
        ->Target(&icon);
}

// Coins

void ZEraseGameDialog::ShowCoins(int collected) {
    _coinLevelDisplayNum = collected;
    SetPartNumber(coinText, int64_t(collected) * ZTableManager::Instance().Config().M3CoinLevelCoinValue);
}

void ZEraseGameDialog::ShowMultiplier(int multiply) {
    Runtime().glodMultiply = multiply;
    for (int place = 0; place < std::ssize(goldMuls); ++place) ShowPart(goldMuls[place], place + 1 == multiply);
}

void ZEraseGameDialog::AddBonusCoins(ZEraseElement& special, ZEraseFlow& flow) {
    flow.prefinedAnim().PlayShineToPosition(special, 0);
    AddWrapping(curCoinNum, ZEraseDefine::MagicToCoin(special.name()));
    SetPartNumber(coinNum, curCoinNum);
}

// The festival

void ZEraseGameDialog::InitFestival() {
    const ZEraseRuntimeData& runtime = Runtime();
    _festivalCurrencyCount = runtime.festivalCurrencyCount;
    _festivalFlyCompleted = false;
    ShowPart(festivalTrans, runtime.hasFestivalActivity());
    if (!runtime.hasFestivalActivity()) return;
    SetPartSprite(festivalImg, PathUtil::GetFileNameWithoutExtension(runtime.extraMapData->currencyIcon));
    SetPartNumber(festivalText, _festivalCurrencyCount);
}

Vector3 ZEraseGameDialog::GetFestivalCurrencyPosition() const {
    return festivalImg->transform->Position();
}

void ZEraseGameDialog::PlayCurrencyCollect() {
    if (festivalImg) PlayCollectAnim(*festivalImg->transform);
}

}  // namespace game
