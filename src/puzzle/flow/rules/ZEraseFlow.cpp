// The operations and the end of a chain. Responses.cpp has what delivers messages and applies responses.

#include "puzzle/flow/rules/ZEraseFlow.h"

#include "engine/time/Clock.h"
#include "foundation/events/ZEventManager.h"
#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/rules/ZStableUtil.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"
#include "puzzle/view/anim/ZAnimationPlayer.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {
namespace {

// Two levels teach the generators on their first page, and need the item at a known place.
ZCoordinate PresetDropCell(const ZEraseRuntimeData& runtime) {
    if (runtime.totalPage() < 2 || runtime.currentPage() != 0) return ZCoordinate::invalid;
    if (runtime.levelId == 188) return {2, 1};
    if (runtime.levelId == 236) return {2, 0};
    return ZCoordinate::invalid;
}

int PriceOfBooster(const std::string& id) {
    const auto* row = ZTableManager::Instance().GetBoosterByID(id);
    return row ? row->BuyPrice : 0;
}

// None under a curtain, where the message wouldn't reach it.
ZEraseElement* TargetAt(const ZEraseMap& map, ZCoordinate at, std::string_view message) {
    const ZEraseCell* cell = map.GetCell(at);
    return cell && !cell->IsUnderCurtain(at) ? cell->MsgTarget(message) : nullptr;
}

}  // namespace

ZEraseFlow::ZEraseFlow(ZEraseRuntimeData& runtime, ZPredefinedAnim& animations, ZAnimationPlayer* player,
                       IEraseFlowListener* listener)
    : _eraseRuntime(&runtime),
      _prefinedAnim(&animations),
      _animPlayer(player),
      _listener(listener),
      _timelineExecutor(MakeRef<ZTimelineExecutor>(*this)),
      _bonusTimeMaxSpecial(ZTableManager::Instance().Config().M3LimitCombineMax) {}

ZEraseFlow::~ZEraseFlow() = default;

void ZEraseFlow::Start(ZEraseMap& map, bool hasBonusMode) {
    _eraseMap = &map;
    _bonusMode = BonusMode::INIT;
    _passedOverInBonus.clear();
    _autoEraseRound = 0;
    _hasBonusMode = hasBonusMode;
    lastTapCoordinate = ZCoordinate::invalid;
    if (runtime().gameMode == ZGameMode::NORMAL) collectionGen = PresetDropCell(runtime());
    timeline().StartTimeline();
    timeline().InsertDropSegment();
}

bool ZEraseFlow::Swap(ZCoordinate from, ZCoordinate to) {
    if (!eraseMap().CanSwap(from, to)) return false;
    Wake();
    timeline().InsertSwapSegment(from, to);
    return true;
}

bool ZEraseFlow::DoubleTap(ZCoordinate cell) {
    ZEraseElement* target = TargetAt(eraseMap(), cell, ZEraseDefine::MSG_DOUBLE_TAP);
    if (!target) return false;
    Wake();
    timeline().InsertDoubleTapSegment(*target);
    return true;
}

bool ZEraseFlow::SingleTap(ZCoordinate cell) {
    if (DoubleTap(cell)) return true;

    const ZEraseCell* tapped = eraseMap().GetCell(cell);
    const bool swapped = tapped && lastTapCoordinate.IsConnect(cell) && Swap(lastTapCoordinate, cell);
    if (swapped || !tapped) {
        lastTapCoordinate = ZCoordinate::invalid;
        prefinedAnim().HideTapEffect();
        return swapped;
    }
    lastTapCoordinate = tapped->canSwap() ? cell : ZCoordinate::invalid;
    prefinedAnim().ShowTapEffect(cell, tapped->canSwap());
    return false;
}

bool ZEraseFlow::Spade(ZCoordinate cell) {
    const Ref<ZEraseFlow> self = this;
    const ZEraseElement* target = TargetAt(eraseMap(), cell, ZEraseDefine::MSG_SPADE_TAP);
    if (!target || IsOf(eraseMap().GetTopElement(cell), ZElementGroup::ENERGY_BOMB)) return false;
    const ZCoordinate anchor = target->coordinate();
    const bool laysJam = runtime().goal->HasTarget(ZLvTarget::JAM) && !HasJamAt(eraseMap(), cell) &&
                         eraseMap().GetCell(cell)->canGenJam();

    ZEventManager::Instance().Send(GameEvents::ElementFallEnd::Create());
    Wake();
    const int swing = Timing().Hammer_Animation_Seg;
    timeline().InsertAnimSegment({prefinedAnim().Hammer(cell, static_cast<float>(swing) * Timing().SecPerSeg())});
    timeline().InsertMatchSegment(ZPatternHelper::SpadeTapPattern(anchor, swing));
    if (laysJam) timeline().InsertMatchSegment(ZPatternHelper::CreateJamPattern({anchor}, anchor, swing));
    return true;
}

bool ZEraseFlow::BoomSet(ZCoordinate cell) {
    if (!TargetAt(eraseMap(), cell, ZEraseDefine::MSG_BOOMSET_TAP)) return false;
    Wake();
    timeline().InsertMatchSegment(ZPatternHelper::BoomSetTapPattern(cell));
    return true;
}

bool ZEraseFlow::LineEraseH(ZCoordinate cell) {
    if (!eraseMap().IsInside(cell)) return false;
    auto row = ZPatternHelper::EraseH(eraseMap(), cell, ZMapPickeUtil::SameLineHHasJam(eraseMap(), cell), false, true);
    PlayLineBooster(std::move(row.messages), prefinedAnim().LineHPropErase(cell, row.secondEnd));
    return true;
}

bool ZEraseFlow::LineEraseV(ZCoordinate cell) {
    if (!eraseMap().IsInside(cell)) return false;
    auto column =
        ZPatternHelper::EraseV(eraseMap(), cell, ZMapPickeUtil::SameLineVHasJam(eraseMap(), cell), false, true);
    PlayLineBooster(std::move(column.messages), prefinedAnim().LineVPropErase(cell, column.firstEnd));
    return true;
}

void ZEraseFlow::PlayLineBooster(ZEraseMsgs messages, EraseAnims anims) {
    const Ref<ZEraseFlow> self = this;
    Wake();
    ZEraseMsgResponse rsp;
    PlayRsp(rsp.Animate(std::move(anims)));
    InsertMsgsToTimeline(std::move(messages));
}

bool ZEraseFlow::Shuffle() {
    if (!eraseMap().CheckAndShuffle(true)) return false;
    ZStableUtil::ShuffleAniamtion(*this);
    Wake();
    return true;
}

bool ZEraseFlow::ReplaceBoosterItems(bool isPreBooster, std::vector<std::string> ids, bool boosterBeside) {
    if (isPreBooster) std::ranges::stable_sort(ids, std::greater(), PriceOfBooster);
    std::vector<ZElementName> specials;
    for (const std::string& id : ids) std::ranges::copy(ZEraseDefine::BoosterToElements(id), back_inserter(specials));
    if (specials.empty()) return false;
    if (boosterBeside) ZGame::GameUtils::ArrayShuffle(specials);

    const std::vector<ZCoordinate> cells = eraseMap().FindItemReplace(specials, boosterBeside);
    if (cells.empty()) return false;
    ZEraseMsgResponse rsp;
    for (size_t i = 0; i < cells.size(); ++i) {
        rsp.Modify(*eraseMap().GetElementOrEmpty(cells[i], ZElementLayer::OBJECT), specials[i],
                   0.2f * static_cast<float>(i), &ZPredefinedAnim::ModifyBooster);
    }
    PlayRsp(rsp);
    return true;
}

void ZEraseFlow::DecreaseTime(float seconds) {
    if (isBonusModeWaiting()) return;
    const Ref<ZEraseFlow> self = this;
    runtime().DecreaseTime(seconds);
    // The clock may go on while the end of a coin level waits for the player's answer.
    if (!_isWaitingForInput || !runtime().IsLevelEnded() || !timeline().IsStarted()) return;
    runtime().goal->IsCoinGoal() ? BonusModeChain() : Lose();
}

bool ZEraseFlow::EnterBonusMode() {
    if (!_hasBonusMode || !isBonusModeWaiting()) return false;
    _bonusMode = BonusMode::RUNNING;
    Wake();
    ChainOver();
    return true;
}

void ZEraseFlow::Play(const EraseAnim& anim) {
    if (_animPlayer) _animPlayer->AddAnim(anim);
}

void ZEraseFlow::Play(const EraseAnims& anims) {
    if (_animPlayer) _animPlayer->AddAnim(anims);
}

std::vector<Ref<ZEraseElement>> ZEraseFlow::DropOneSeg() {
    if (!_dropEnable) return {};
    std::vector<Ref<ZEraseElement>> started = eraseMap().DropOneSeg();
    for (const auto& piece : started) {
        if (prefinedAnim().isEmptyAnim) {
            piece->dropInfo.Clear();  // no view will work the moves off
        } else if (piece->dropInfo.isGen()) {
            Play(prefinedAnim().DropGen(*piece));
        }
    }
    return started;
}

ZEraseMsgs ZEraseFlow::AutoMatchPattern() {
    if (IsBonusTimeReachMax()) return {};
    ZEraseMsgs messages = ZPatternHelper::PatternMsgs(eraseMap(), ZPatternUtil::FindErasePatterns(eraseMap()));
    if (!messages.empty()) {
        ++_autoEraseRound;
        Combo();
    }
    return messages;
}

int ZEraseFlow::Combo() {
    const double now = engine::Clock::Now();
    _comboEraseRound = now - _lastComboTimestamp > ComboMaxInterval ? 1 : _comboEraseRound + 1;
    _lastComboTimestamp = now;
    return _comboEraseRound;
}

bool ZEraseFlow::IsBonusTimeReachMax() const {
    return isInBonusMode() && runtime().bonusTimeSpecial >= _bonusTimeMaxSpecial;
}

void ZEraseFlow::ChainOver() {
    if (!IsKingLevel() && ZStableUtil::StablizeChainOver(*this, _dropEnable)) return;
    // What is won stays won, though the bonus run may raise a goal, or leave a second on the clock.
    if (_bonusMode != BonusMode::INIT) return BonusModeChain();
    runtime().goal->IsCoinGoal() ? ChainOverTimeMode() : ChainOverMoveMode();
}

void ZEraseFlow::ChainOverMoveMode() {
    if (runtime().goal->IsTargetFinished()) return BonusModeChain();
    CanPlayOn() ? WaitForInput() : Lose();
}

void ZEraseFlow::ChainOverTimeMode() {
    CanPlayOn() ? WaitForInput() : BonusModeChain();
}

void ZEraseFlow::BonusModeChain() {
    if (isInBonusMode()) {
        if (IsKingLevel() || !ZStableUtil::StablizeBonus(*this)) EndGame(EraseEndType::SUCCESS);
        return;
    }
    if (!_hasBonusMode || !ZStableUtil::IsNeedEnterBonusMode(*this)) return EndGame(EraseEndType::SUCCESS);
    if (isBonusModeWaiting()) return;

    const Ref<ZEraseFlow> self = this;
    runtime().RecordLevelSuccess();
    EndGame(EraseEndType::BONUS_TIME);
    _bonusMode = BonusMode::WAITING;
}

// What an opening curtain hides may still save the level, so the chain goes on until the next one is open.
void ZEraseFlow::Lose() {
    int wait = 0;
    for (const auto& [awaited, curtain] : LevelContext::Instance().page().curCurtainInfo) {
        const int ticks = curtain->ticksToOpen;
        if (ticks > 0 && (wait == 0 || ticks < wait)) wait = ticks;
    }
    if (wait == 0) return EndGame(EraseEndType::FAILED);
    Wake();
    timeline().InsertBlockOperationSegment(wait);
}

void ZEraseFlow::EndGame(EraseEndType type) {
    if (type != EraseEndType::BONUS_TIME) timeline().StopTimeline();
    if (const Ref<IEraseFlowListener> listener = _listener.Lock()) listener->EraseEnd(type);
}

void ZEraseFlow::WaitForInput() {
    if (_isWaitingForInput) return;
    const Ref<ZEraseFlow> self = this;
    ZEventManager::Instance().Send(GameEvents::GameMatchWaitForInput::Create());
    _isWaitingForInput = true;
    if (const Ref<IEraseFlowListener> listener = _listener.Lock()) listener->WaitForInput();
    _autoEraseRound = 0;
}

ZEraseElement* ZEraseFlow::SpecialForBonus(const ZEraseCell& cell) const {
    ZEraseElement* object = cell.Get(ZElementLayer::OBJECT);
    if (!object || cell.isFrozen() || !ZEraseDefine::IsSpecialElement(object->group())) return nullptr;
    return std::ranges::count(_passedOverInBonus, object->id()) == 0 ? object : nullptr;
}

void ZEraseFlow::PassOverInBonus(const ZEraseElement& element) {
    _passedOverInBonus.push_back(element.id());
}

ZEraseMap& ZEraseFlow::eraseMap() const {
    if (!_eraseMap) throw std::logic_error("The flow has no page before Start");
    return *_eraseMap;
}

int ZEraseFlow::operationRound() const {
    return LevelContext::Instance().operationRound;
}

void ZEraseFlow::set_operationRound(int round) {
    LevelContext::Instance().operationRound = round;
}

bool ZEraseFlow::IsKingLevel() const {
    return runtime().mapData().levelProperty.levelType == ZMapLevelType::KING;
}

bool ZEraseFlow::CanPlayOn() const {
    return !runtime().IsLevelEnded() && eraseMap().HasPossibleMove();
}

}  // namespace game
