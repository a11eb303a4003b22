#pragma once

#include "engine/animation/SkeletonAnimation.h"
#include "engine/time/Timer.h"
#include "puzzle/flow/screens/LimitDisplay.h"
#include "puzzle/flow/screens/ZM3BoosterBtn.h"
#include "puzzle/flow/screens/dialogs/ZGameDialogBase.h"
#include "puzzle/view/anim/IGameDisplay.h"
#include "puzzle/view/elements/IdleChoice.h"

#include <set>

namespace game {

class ZEraseElement;
class ZEraseFlow;
class ZEraseMapController;

// The slot of one target.
struct M3Target {
    Weak<SceneObject> root;
    Weak<engine::SpriteWidget> icon;
    Weak<engine::Label> num;
    Weak<SceneObject> reach;  // the mark that stands for the number in the end
    int displayNum = 0;       // what is left, as far as the pieces have arrived
};
BOOST_DESCRIBE_STRUCT(M3Target, (), (root, icon, num, reach, displayNum))

// The display of a level: what is left of its limit, its targets, coins and boosters, and a character who watches. The
// level is paused while another dialog covers it. What its template lacks is left out; so are the targets for which it
// has no slot, which is logged. Before Init, what needs the level throws.
class ZEraseGameDialog : public ZGameDialogBase, public IGameDisplay {
public:
    static constexpr float ENERGY_PREPARE_TIME = 0.4f;

    void Init(ZEraseMapController& level);  // for each play
    void UpdateNewLevel();                  // for each page
    void SetHide(bool hide);
    ZEraseMapController* controller() const;

    void OnLoseTop() override;
    void OnBecomeTop(bool fromPush) override;
    void ReturnBtnClickEvent();

    void MoveChanged();
    void SetMoveText(int value);

    // Targets and coins: GameDialogTargets.cpp
    void InitTarget();
    int GetTargetIndex(ZLvTarget target) const;  // the last, or -1
    // Both show what the goal has, without the pieces that are still on their way here. So does each frame.
    void IncreaseTargetDisplay(ZLvTarget target) { SyncTargetDisplay(target); }
    void SyncTargetDisplay(ZLvTarget target);
    void SetSpecialCount(ZLvTarget target, int number);  // so many more are needed
    static void PlayCollectAnim(Transform& icon);

    // A target that the page doesn't have is looked for in the first slot.
    bool IsTargetDisplayFinished(ZLvTarget target) const override;
    Vector3 GetTargetPosition(ZLvTarget target) const override;
    Vector2 GetTargetSize(ZLvTarget target) const override;
    void PlayTargetCollect(ZLvTarget target) override;
    void PlayCurrencyCollect() override;
    Vector3 GetFestivalCurrencyPosition() const override;
    Vector3 FestivalCurrencyPosition() const { return GetFestivalCurrencyPosition(); }

    Transform* GetAnchor(Anchor anchor) const override;
    bool isContentShown() const override { return content && content->ActiveSelf(); }
    Vector3 GetHummerPos() const override;
    float energyPrepareTime() const override { return ENERGY_PREPARE_TIME; }

    void InitBooster();
    ZM3BoosterBtn* GetBoosterBtnById(std::string_view id) const;
    void FinishBooster(std::string id, bool dontShowTip);
    void SetOtherBoosterMask(std::string_view id, bool enable);
    void SetBoosterMask() { SetSortingLayer("Default"); }  // behind the board
    void SetMaskDisable() { SetSortingLayer("GameUI"); }

    void PlayTopGirlIdleAnim();  // unless she cheers or mourns
    void PlayTopGirlSuccessAnim() { PlayGirlMood("xiyue"); }
    void PlayTopGirlFailAnim() { PlayGirlMood("jusang"); }
    static GirlIdleState CalculateProb(const std::vector<GirlAnim>& states);

    Weak<SceneObject> content, left, normal, normalTitle, challenge, challengeTitle, maskObj, fxMove;
    Weak<engine::Widget> mapArea;  // where the board goes
    Weak<engine::Label> leftLabel, rightLabel, levelLabel, stageLabel, limitLabelMove, limitLabelTime;
    Weak<engine::Label> challengeMove, challengeUsedMove, challengeTicket;
    Weak<engine::ClipPlayer> ticketReduce;

    Weak<SceneObject> targetGrid;
    std::vector<M3Target> targetsRealTime;
    Weak<Transform> TargetUp, TargetDown;
    Weak<SceneObject> coinTarget, coinIcon;  // of a coin level
    Weak<engine::Label> coinText;
    std::vector<Weak<SceneObject>> goldMuls;
    Weak<SceneObject> commonTargetObj, coinTargetObj, coinTargetIcon;  // the bonus coins replace the targets
    Weak<engine::Label> coinNum;
    Weak<Transform> festivalTrans;
    Weak<engine::SpriteWidget> festivalImg;
    Weak<engine::Label> festivalText;

    Weak<Transform> boosterGrid;
    Weak<ZM3BoosterBtn> boosterTemplate;
    Weak<engine::Button> returnButton;
    Weak<Transform> EnergyPos, Hummer, FlyTargetContainer;
    std::vector<GirlAnim> girlIdleStates;
    Weak<engine::SkeletonAnimation> girlIconSkeleton;

    std::string boosterId;  // the armed one
    std::vector<Weak<ZM3BoosterBtn>> boosterBtnList;
    int from = -1;  // unless negative, the next change of the limit is counted up from here
    int curCoinNum = 0;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;

    ZEraseRuntimeData& Runtime() const;
    void ListenToBus();
    void ShowMode();
    void ShowCountStep(LimitDisplay::Step step);
    void SetSortingLayer(const std::string& layer);
    void PlayGirlMood(std::string mood);

    int InFlight(ZLvTarget target) const;
    int RemainderOf(const ZLevelTargetData& goal) const;
    int CoinsArrived() const;
    const engine::SpriteWidget& IconOf(ZLvTarget target) const;
    void InitSlot(M3Target& slot, const ZLevelTargetData& goal);
    void ShowTarget(size_t place);
    void ShowCoins(int collected);
    void ShowMultiplier(int multiply);
    void AddBonusCoins(ZEraseElement& special, ZEraseFlow& flow);
    void InitFestival();

    Ref<ZEraseRuntimeData> _runtime;
    Weak<ZEraseMapController> _controller;
    Subscription _moveChanged;
    LimitDisplay _limit;

    int _coinLevelDisplayNum = 0;
    int _festivalCurrencyCount = 0;
    bool _festivalFlyCompleted = false;
    std::set<ZLvTarget> _cheeredTargets;

    Subscription _girlIdleEnded;
    engine::TimerHandle _girlGoesOn;

    BOOST_DESCRIBE_CLASS(
        ZEraseGameDialog, (ZGameDialogBase, IGameDisplay),
        (ENERGY_PREPARE_TIME, Init, UpdateNewLevel, SetHide, controller, ReturnBtnClickEvent, MoveChanged, SetMoveText,
         InitTarget, GetTargetIndex, IncreaseTargetDisplay, SyncTargetDisplay, SetSpecialCount, PlayCollectAnim,
         IsTargetDisplayFinished, GetTargetPosition, GetTargetSize, PlayTargetCollect, PlayCurrencyCollect,
         GetFestivalCurrencyPosition, FestivalCurrencyPosition, GetHummerPos, InitBooster, GetBoosterBtnById,
         FinishBooster, SetOtherBoosterMask, SetBoosterMask, SetMaskDisable, PlayTopGirlIdleAnim,
         PlayTopGirlSuccessAnim, PlayTopGirlFailAnim, CalculateProb, content, left, normal, normalTitle, challenge,
         challengeTitle, maskObj, fxMove, mapArea, leftLabel, rightLabel, levelLabel, stageLabel, limitLabelMove,
         limitLabelTime, challengeMove, challengeUsedMove, challengeTicket, ticketReduce, targetGrid, targetsRealTime,
         TargetUp, TargetDown, coinTarget, coinIcon, coinText, goldMuls, commonTargetObj, coinTargetObj, coinTargetIcon,
         coinNum, festivalTrans, festivalImg, festivalText, boosterGrid, boosterTemplate, returnButton, EnergyPos,
         Hummer, FlyTargetContainer, girlIdleStates, girlIconSkeleton, boosterId, boosterBtnList, from, curCoinNum),
        (), ())
};

}  // namespace game
