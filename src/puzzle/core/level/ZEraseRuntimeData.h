#pragma once

#include "puzzle/core/level/AddWrapping.h"
#include "puzzle/core/level/ZEraseGoal.h"

namespace game {

BOOST_DEFINE_FIXED_ENUM_CLASS(ZGameMode, uint16_t, NORMAL, CHALLENGE)

// The state of one play of a level: its page, what is left of its limit, its scores and its boosters.
class ZEraseRuntimeData : public Object {
public:
    using BoosterCounts = ILDictionary<std::string, int>;
    enum class State { INIT, RUNNING, ENDED };
    BOOST_DESCRIBE_NESTED_ENUM(State, INIT, RUNNING, ENDED)
    static constexpr int Bonus_Time_Scale = 3;  // seconds for a step of the bonus run

    // Loads the first page; there must be one. The extra data may be null.
    ZEraseRuntimeData(int levelId, std::vector<Ref<ZEraseMapData>> pages, std::vector<std::string> usedItems = {},
                      BoosterCounts boosters = {}, Ref<ZEraseMapExtraData> extra = {},
                      ZGameMode gameMode = ZGameMode::NORMAL);
    static Ref<ZEraseRuntimeData> Make(int levelId, std::vector<Ref<ZEraseMapData>> pages,
                                       std::vector<std::string> usedItems, BoosterCounts boosters,
                                       Ref<ZEraseMapExtraData> extra, ZGameMode gameMode);

    // Takes the page's goal and limit, and clears the scores. An index without a page is ignored.
    void LoadPage(int index);
    bool NextPage();
    bool HasNextPage() const { return _currentPage + 1 < totalPage(); }
    int currentPage() const { return _currentPage; }
    int totalPage() const { return static_cast<int>(mapDatas.size()); }
    bool isInMainPage() const { return !HasNextPage(); }
    ZEraseMapData& mapData() const { return *mapDatas[_currentPage]; }
    ZMapMode mode() const { return mapData().mode; }
    std::vector<ZCoordinate> GetAndFinishIntroCell();  // once for each page, then empty

    void Start();
    void Restart() { _state = State::RUNNING; }
    void End();
    bool hasEnded() const { return _state == State::ENDED; }
    bool IsLevelEnded() const;  // or its limit is used up

    // Each on pages of its own mode only.
    void DoMove();
    void DecreaseTime(float seconds);

    void AddMove(int moves);
    void AddTime(int seconds);
    void CostMoveOrTime(int cost);       // leaves at least 1
    float GetMoveOrTimeProcess() const;  // the part of the limit that is left
    void RecordLevelSuccess();
    void DebugFinish();

    // The bonus run turns what is left of the limit into specials, and those into coins or tickets.
    int GetBonusStep() const;
    void DoBonusOnce();
    void IncreaseBonus(ZElementName special);
    void IncreateEnergyBonus();
    void IncreaseSpecial(int count, bool inBonusTime);

    void IncreaseLevelScore(int score);
    void ScoreUpdated() { Raise(ScoreUpdateEvent); }
    void IncreaseScore(int energy);
    void ClearEnergyScore() { energyScore = 0; }

    void OnUsedBooster(std::string_view id);
    void OnBuyBooster(std::string_view id, int number, int price);
    int GetBoosterRemainNum(std::string_view id) const;

    void increaseContinueTimes() { AddWrapping(_buyContinueTimes, 1); }
    void increaseWatchedRvTimes() { AddWrapping(_watchedRvTimes, 1); }
    int ContinueTimes() const { return _buyContinueTimes; }
    bool canWatchRv() const { return _watchedRvTimes < 1; }
    void CostGemInGame(int gems) { AddWrapping(gemCost, gems); }
    void AutoShuff() { AddWrapping(autoShuffCount, 1); }
    void increaseFestivalCurrency() { AddWrapping(festivalCurrencyCount, 1); }
    bool hasFestivalActivity() const;
    void NormalErase() {}

    const std::string UUID;
    const ZGameMode gameMode;
    const std::vector<Ref<ZEraseMapData>> mapDatas;  // the last is the main page
    const Ref<ZEraseMapExtraData> extraMapData;
    const Ref<ZEraseGoal> goal = MakeRef<ZEraseGoal>();
    std::vector<std::string> usedItems;  // the boosters chosen before the level

    int levelId;
    int stageId;
    int challengeId = 0;
    int stageLevelIndex = 0;
    bool challengeRestart = false;
    int constantWinId = 0;
    int startTime = 0;  // by ZTimeUtils::GetLocalStableTime
    int endTime = 0;

    float timeLeft = 0;
    int moveLeft = 0;
    int moveUsed = 0;
    int recommendMoveLeft = 0;
    int recommendMoveScore = 0;
    int successMoveLeft = 0;
    int successTimeLeft = 0;

    int levelScore = 0;
    int energyScore = 0;
    int bonusScore = 0;
    int combineSpecial = 0;
    int bonusTimeSpecial = 0;
    int glodMultiply = 1;
    int gemCost = 0;
    int autoShuffCount = 0;
    int festivalCurrencyCount = 0;

    BoosterCounts BoosterInit;
    BoosterCounts UsedBoosterDict;
    BoosterCounts BuyBoosterDict;
    int CostBooster = 0;

    Event<> MoveChangeEvent;  // moves or time
    Event<> ScoreUpdateEvent;
    Event<> EnergyScoreUpdateEvent;

private:
    void Raise(const Event<>& event);
    bool IsTimed() const { return mode() == ZMapMode::TIME; }
    bool IsChallenge() const { return gameMode == ZGameMode::CHALLENGE; }

    State _state = State::INIT;
    int _currentPage = 0;
    std::vector<bool> _introCellFinished;
    int _bonusCount = 0;
    int _buyContinueTimes = 0;
    int _watchedRvTimes = 0;

    BOOST_DESCRIBE_CLASS(ZEraseRuntimeData, (),
                         (Bonus_Time_Scale, Make, LoadPage, NextPage, HasNextPage, currentPage, totalPage, isInMainPage,
                          mapData, mode, GetAndFinishIntroCell, Start, Restart, End, hasEnded, IsLevelEnded, DoMove,
                          DecreaseTime, AddMove, AddTime, CostMoveOrTime, GetMoveOrTimeProcess, RecordLevelSuccess,
                          DebugFinish, GetBonusStep, DoBonusOnce, IncreaseBonus, IncreateEnergyBonus, IncreaseSpecial,
                          IncreaseLevelScore, ScoreUpdated, IncreaseScore, ClearEnergyScore, OnUsedBooster,
                          OnBuyBooster, GetBoosterRemainNum, increaseContinueTimes, increaseWatchedRvTimes,
                          ContinueTimes, canWatchRv, CostGemInGame, AutoShuff, increaseFestivalCurrency,
                          hasFestivalActivity, NormalErase, UUID, gameMode, mapDatas, extraMapData, goal, usedItems,
                          levelId, stageId, challengeId, stageLevelIndex, challengeRestart, constantWinId, startTime,
                          endTime, timeLeft, moveLeft, moveUsed, recommendMoveLeft, recommendMoveScore, successMoveLeft,
                          successTimeLeft, levelScore, energyScore, bonusScore, combineSpecial, bonusTimeSpecial,
                          glodMultiply, gemCost, autoShuffCount, festivalCurrencyCount, BoosterInit, UsedBoosterDict,
                          BuyBoosterDict, CostBooster, MoveChangeEvent, ScoreUpdateEvent, EnergyScoreUpdateEvent),
                         (), ())
};

}  // namespace game
