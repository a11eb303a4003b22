#pragma once

#include "city/heroes/HeroBoard.h"
#include "map/bubbles/BubbleComponent.h"
#include "map/bubbles/BubbleVo.h"

namespace game {

class HeroBehaviourTree;

// A hero of the player's city, as data. Each command only writes keys of his blackboard: his state follows in the next
// tick, and his tree acts on it while he has an entity. Before Init the commands throw. Main thread only.
//
// Recycling and Init stop his tree at once, though the map takes the entity away only some frames later.
class HeroElement : public MapElement, public IBubbleHero, private BlackboardName {
public:
    using Callback = HeroControlledContext::Callback;

    HeroElement();
    ~HeroElement() override;

    // A new life, with a new tree. He is born at the heroes' hall with `fixedPos`, or on a tile such as "12,30".
    void Init(std::string heroId, bool fixedPos, bool playsStationedAndWorking);
    void Init(std::string heroId, std::string bornPos, bool playsStationedAndWorking);
    void InitBlackBoard();
    void BornComplete();

    bool IsIdle() const { return State() == HeroState::Idle; }
    bool CanClearLand() const { return IsIdle(); }
    bool CanTransport() const { return State() < HeroState::Transporting; }
    bool IsWorking(HeroState state) const;
    Vector3 entityPosition() const;  // in the world; zero without an entity

    void Show(bool value) { VISIBLE.Set(Board(), value); }
    void Ragdoll() { HERO_STATE.Set(Board(), HeroState::Ragdoll); }
    void AssignHeroGoToTile(MapCell cell);

    // ---- Work

    void SetWorkQueueState(HeroQueueStatus state) { WORK_QUEUE_STATE.Set(Board(), state); }
    void SetWorkQueueState(std::string_view key, Value value) { Board().Set(key, std::move(value)); }
    void TransportOil(int64_t buildingId);
    void RefreshOnBuildingMove(int64_t buildingId);

    // Only tells HeroHotfix::ClearLand how long the walk will take. He sets out when scripts set him Gathering.
    void ClearLand(MapLandVO& land);
    void SetClearLandProgress(float progress) { CLEAR_LAND_PROGRESS.Set(Board(), progress); }

    // However it ends, HeroHotfix::HeroBuildAccPerformanceOver hears of it.
    void Perform(MapLandVO* land);
    void CancelPerform() { Board().Unset(B_PERFORMING); }

    void StartWokerWork(int64_t buildingId, int64_t stationId);
    void EndWorkerWork(int64_t stationId);

    // ---- Enforced commands. Each reports the one before as failed; afterwards he stands until EnforceCancel.

    void SetControlled(const Callback& callback);
    void EnforeceHero() { B_UNDER_CONTROL.Set(Board(), true); }
    void EnforceMove(Vector3 worldPoint, const Callback& callback, const Value& action = {});
    void EnforceMove(MapCell cell, const Callback& callback, const Value& action = {}, std::string_view text = {},
                     float time = 0);
    void EnforcePlayAnim(NpcAnimateType animation, float time, const Callback& callback);
    void EnforceCancel() { B_UNDER_CONTROL.Set(Board(), false); }

    // ---- Bubbles. One of a higher priority stays; a negative time is for ever.

    void ShowBubble(std::string text, float displayTime, BubblePriority priority);
    void ShowBubble(Value skillVo);
    void ShowBubble(HeroBubbleType heroBubbleType, float displayTime, BubblePriority priority, MapLandVO* land);
    void ShowBubble(BubbleVo& record);
    void HideBubble() { Board().Unset(BUBBLE_VO); }
    HeroBubbleType GetBubbleType() const;

    // ---- For the map

    void UpdateQuadTreePositon();  // after the city has moved
    void UpdateDisplayData();
    void GetDisplayData(VisibleQueue& queue) override { queue.Add(*_display); }
    Blackboard* HeroBlackboard() const override { return blackboard.Get(); }

    Blackboard& Board() const;

    std::string id;
    Weak<HeroEntity> entity;
    Ref<Blackboard> blackboard;
    Ref<HeroBehaviourTree> behaviourTree;
    bool isPlayStationedAndWorking = false;  // else he idles at stations and at work

protected:
    void OnRecycle() override { DismissEntity(); }

private:
    HeroState State() const { return HERO_STATE.Of(Board()); }
    void DismissEntity();
    void OnStateChanged();
    HeroState DeriveState(Blackboard& board) const;
    void CountMoveTimeCallBack(const CellPath& path) const;

    static inline uint32_t _recordsMade = 0;

    const Ref<MapDisplayData> _display = MakeRef<MapDisplayData>();
    std::vector<Subscription> _observing;

    // clang-format off
    BOOST_DESCRIBE_CLASS(HeroElement, (MapElement),
                         ((void (std::string, bool, bool)) Init, (void (std::string, std::string, bool)) Init,
                          InitBlackBoard, BornComplete, IsIdle, CanClearLand, CanTransport, IsWorking, entityPosition,
                          Show, Ragdoll, AssignHeroGoToTile, (void (HeroQueueStatus)) SetWorkQueueState,
                          (void (std::string_view, Value)) SetWorkQueueState, TransportOil, RefreshOnBuildingMove,
                          ClearLand, SetClearLandProgress, Perform, CancelPerform, StartWokerWork, EndWorkerWork,
                          SetControlled, EnforeceHero, (void (Vector3, const Callback&, const Value&)) EnforceMove,
                          (void (MapCell, const Callback&, const Value&, std::string_view, float)) EnforceMove,
                          EnforcePlayAnim, EnforceCancel, (void (std::string, float, BubblePriority)) ShowBubble,
                          (void (Value)) ShowBubble,
                          (void (HeroBubbleType, float, BubblePriority, MapLandVO*)) ShowBubble,
                          (void (BubbleVo&)) ShowBubble, HideBubble, GetBubbleType, UpdateQuadTreePositon,
                          UpdateDisplayData, id, entity, blackboard, behaviourTree, isPlayStationedAndWorking),
                         (), ())
    // clang-format on
};

}  // namespace game
