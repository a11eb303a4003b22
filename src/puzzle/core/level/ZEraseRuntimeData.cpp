#include "puzzle/core/level/ZEraseRuntimeData.h"

#include "engine/core/math/Scalar.h"
#include "platform/ZPlatformUtils.h"
#include "puzzle/core/elements/ZEraseDefine.h"
#include "puzzle/core/framework/ZTimeUtils.h"

namespace game {
namespace {

int Lowered(int count, int by, int floor) {
    return int(std::clamp<int64_t>(int64_t(count) - by, floor, INT32_MAX));
}

}  // namespace

ZEraseRuntimeData::ZEraseRuntimeData(int levelId, std::vector<Ref<ZEraseMapData>> pages,
                                     std::vector<std::string> usedItems, BoosterCounts boosters,
                                     Ref<ZEraseMapExtraData> extra, ZGameMode gameMode)
    : UUID(ZPlatformUtils::GenUUID(10)),
      gameMode(gameMode),
      mapDatas(std::move(pages)),
      extraMapData(std::move(extra)),
      usedItems(std::move(usedItems)),
      levelId(levelId),
      stageId(levelId),
      BoosterInit(std::move(boosters)),
      _introCellFinished(mapDatas.size()) {
    const auto isThere = [](const Ref<ZEraseMapData>& page) { return bool(page); };
    if (mapDatas.empty() || !std::ranges::all_of(mapDatas, isThere)) {
        throw LevelError(fmt::format("Level {} lacks a page", levelId));
    }
    LoadPage(0);
}

Ref<ZEraseRuntimeData> ZEraseRuntimeData::Make(int levelId, std::vector<Ref<ZEraseMapData>> pages,
                                               std::vector<std::string> usedItems, BoosterCounts boosters,
                                               Ref<ZEraseMapExtraData> extra, ZGameMode gameMode) {
    return MakeRef<ZEraseRuntimeData>(levelId, pages, usedItems, boosters, extra, gameMode);
}

void ZEraseRuntimeData::Raise(const Event<>& event) {
    const Ref<ZEraseRuntimeData> self = this;
    event.Raise();
}

void ZEraseRuntimeData::LoadPage(int index) {
    if (index < 0 || index >= totalPage()) return;
    goal->Load(*mapDatas[index]);
    _currentPage = index;
    moveLeft = mapData().limit;
    timeLeft = float(moveLeft);
    if (!IsChallenge() && extraMapData && isInMainPage() && !goal->IsCoinGoal()) {
        AddWrapping(moveLeft, extraMapData->moveDelta);
        moveLeft = std::max(moveLeft, 1);
    }
    levelScore = energyScore = bonusScore = _bonusCount = combineSpecial = bonusTimeSpecial = 0;

    const Ref<ZEraseRuntimeData> self = this;
    MoveChangeEvent.Raise();
    ScoreUpdateEvent.Raise();
}

bool ZEraseRuntimeData::NextPage() {
    if (!HasNextPage()) return false;
    LoadPage(_currentPage + 1);
    return true;
}

std::vector<ZCoordinate> ZEraseRuntimeData::GetAndFinishIntroCell() {
    if (_introCellFinished[_currentPage]) return {};
    _introCellFinished[_currentPage] = true;
    return mapData().introCells;
}

void ZEraseRuntimeData::Start() {
    _state = State::RUNNING;
    if (_currentPage == 0) startTime = ZTimeUtils::GetLocalStableTime();
}

void ZEraseRuntimeData::End() {
    if (isInMainPage()) endTime = ZTimeUtils::GetLocalStableTime();
    _state = State::ENDED;
}

bool ZEraseRuntimeData::IsLevelEnded() const {
    return hasEnded() || (IsTimed() ? timeLeft <= 0 : moveLeft < 1);
}

void ZEraseRuntimeData::DoMove() {
    if (mode() != ZMapMode::MOVE) return;
    moveLeft = Lowered(moveLeft, 1, 0);
    recommendMoveLeft = Lowered(recommendMoveLeft, 1, 0);
    AddWrapping(moveUsed, 1);
    Raise(MoveChangeEvent);
}

void ZEraseRuntimeData::DecreaseTime(float seconds) {
    if (!IsTimed()) return;
    timeLeft -= seconds;
    if (timeLeft <= 0) timeLeft = -1e-6f;
    Raise(MoveChangeEvent);
}

void ZEraseRuntimeData::AddMove(int moves) {
    AddWrapping(moveLeft, moves);
    Raise(MoveChangeEvent);
}

void ZEraseRuntimeData::AddTime(int seconds) {
    timeLeft += float(seconds);
    Raise(MoveChangeEvent);
}

void ZEraseRuntimeData::CostMoveOrTime(int cost) {
    if (IsTimed()) {
        timeLeft = std::max(1.0f, timeLeft - float(cost));
    } else {
        const int64_t before = std::exchange(moveLeft, Lowered(moveLeft, cost, 1));
        AddWrapping(moveUsed, before - moveLeft);
        recommendMoveLeft = Lowered(recommendMoveLeft, cost, 1);
    }
    Raise(MoveChangeEvent);
}

float ZEraseRuntimeData::GetMoveOrTimeProcess() const {
    return (IsTimed() ? timeLeft : float(moveLeft)) / float(mapData().limit);
}

void ZEraseRuntimeData::RecordLevelSuccess() {
    if (IsTimed()) {
        successTimeLeft = engine::Truncate(timeLeft);
    } else {
        successMoveLeft = moveLeft;
    }
}

void ZEraseRuntimeData::DebugFinish() {
    if (!IsTimed()) return goal->DebugFinshGoal();
    timeLeft = 0;
}

int ZEraseRuntimeData::GetBonusStep() const {
    if (IsChallenge()) return recommendMoveLeft;
    return IsTimed() ? engine::Round(timeLeft / Bonus_Time_Scale) : moveLeft;
}

void ZEraseRuntimeData::DoBonusOnce() {
    if (IsChallenge()) {
        recommendMoveScore = std::max(recommendMoveLeft, recommendMoveScore);
        recommendMoveLeft = Lowered(recommendMoveLeft, 1, 0);
    } else if (IsTimed()) {
        timeLeft = std::max(0.0f, timeLeft - Bonus_Time_Scale);
    } else {
        moveLeft = Lowered(moveLeft, 1, 0);
    }
    Raise(MoveChangeEvent);
}

void ZEraseRuntimeData::IncreaseBonus(ZElementName special) {
    AddWrapping(bonusScore,
                IsChallenge() ? ZEraseDefine::MagicToTicket(_bonusCount) : ZEraseDefine::MagicToCoin(special));
    AddWrapping(_bonusCount, 1);
}

void ZEraseRuntimeData::IncreateEnergyBonus() {
    AddWrapping(bonusScore, IsChallenge() ? ZEraseDefine::EnergyToTicket() : ZEraseDefine::EnergyToCoin());
}

void ZEraseRuntimeData::IncreaseSpecial(int count, bool inBonusTime) {
    AddWrapping(combineSpecial, count);
    if (inBonusTime) AddWrapping(bonusTimeSpecial, count);
}

void ZEraseRuntimeData::IncreaseLevelScore(int score) {
    AddWrapping(levelScore, score);
    ScoreUpdated();
}

void ZEraseRuntimeData::IncreaseScore(int energy) {
    AddWrapping(energyScore, energy);
    Raise(EnergyScoreUpdateEvent);
}

void ZEraseRuntimeData::OnUsedBooster(std::string_view id) {
    AddWrapping(UsedBoosterDict.GetOrAdd(id), 1);
}

void ZEraseRuntimeData::OnBuyBooster(std::string_view id, int number, int price) {
    AddWrapping(BuyBoosterDict.GetOrAdd(id), number);
    AddWrapping(CostBooster, price);
}

int ZEraseRuntimeData::GetBoosterRemainNum(std::string_view id) const {
    return int(int64_t(BoosterInit[id]) + BuyBoosterDict[id] - UsedBoosterDict[id]);
}

bool ZEraseRuntimeData::hasFestivalActivity() const {
    return extraMapData && extraMapData->currencyId > 0 && extraMapData->currencyPercent > 0;
}

}  // namespace game
