/*
 * Carries requests, results and refresh signals for daily tasks, chests and the monthly sign-in.
 * The events without fields say only that something happened or is wanted, so a listener has to
 * get the details elsewhere. The others name a task, chest, day or item by number, or carry a
 * callback for the answer. Their numbers start at 0, which an event made without values keeps.
 */
#pragma once

#include "foundation/events/ZGameEvent.h"

// Daily tasks, chests and the monthly sign-in.
namespace game::GameEvents {

struct CheckDailyTaskCompletion : ZGameEventBase<CheckDailyTaskCompletion> {};
struct DailyTaskActivityRefreshed : ZGameEventBase<DailyTaskActivityRefreshed> {};
struct DailyTaskListRefreshAll : ZGameEventBase<DailyTaskListRefreshAll> {};
struct DailyQuestNotifyOpen : ZGameEventBase<DailyQuestNotifyOpen> {};
struct DailyQuestDialogClose : ZGameEventBase<DailyQuestDialogClose> {};
struct DailyChestSetOpen : ZGameEventBase<DailyChestSetOpen> {};
struct ChestStatusUpdated : ZGameEventBase<ChestStatusUpdated> {};
struct LevelChestAnimationFinished : ZGameEventBase<LevelChestAnimationFinished> {};
struct MonthlySignIn : ZGameEventBase<MonthlySignIn> {};
struct ClaimMonthlySignInBonus : ZGameEventBase<ClaimMonthlySignInBonus> {};
struct NormalDayRefresh : ZGameEventBase<NormalDayRefresh> {};
struct NormalDayNotRefreshWhenLogin : ZGameEventBase<NormalDayNotRefreshWhenLogin> {};

struct DailyTaskProgressUpdated : ZGameEventBase<DailyTaskProgressUpdated> {
    int taskId = 0;
    int taskProgress = 0;
    // Two ints in a row, so the compiler cannot notice a swap: Create(7, 3) means taskId 7 and
    // taskProgress 3.
    static constexpr Sets<&DailyTaskProgressUpdated::taskId, &DailyTaskProgressUpdated::taskProgress> Create{};
};

struct DailyTaskProgressAdded : ZGameEventBase<DailyTaskProgressAdded> {
    int taskId = 0;
    // Named as a change, where DailyTaskProgressUpdated carries the progress itself. Both events
    // have the same shape, so sending one in place of the other still compiles.
    int deltaProgress = 0;
    static constexpr Sets<&DailyTaskProgressAdded::taskId, &DailyTaskProgressAdded::deltaProgress> Create{};
};

struct DailyTaskProgressAccomplished : ZGameEventBase<DailyTaskProgressAccomplished> {
    int taskId = 0;
    static constexpr Sets<&DailyTaskProgressAccomplished::taskId> Create{};
};

struct DailyTaskListRefresh : ZGameEventBase<DailyTaskListRefresh> {
    // Narrows the refresh to one task; DailyTaskListRefreshAll is the counterpart without an id.
    int taskId = 0;
    static constexpr Sets<&DailyTaskListRefresh::taskId> Create{};
};

struct ClaimDailyTaskActivity : ZGameEventBase<ClaimDailyTaskActivity> {
    int taskId = 0;
    static constexpr Sets<&ClaimDailyTaskActivity::taskId> Create{};
};

struct ClaimDailyTaskChest : ZGameEventBase<ClaimDailyTaskChest> {
    int chestId = 0;
    static constexpr Sets<&ClaimDailyTaskChest::chestId> Create{};
};

struct DailyChestIsOpen : ZGameEventBase<DailyChestIsOpen> {
    // The event has no field for a result, so the bool comes back through this call. Without a
    // listener it is not called, so the sender must not count on an answer.
    std::function<void(bool)> callBack;
    static constexpr Sets<&DailyChestIsOpen::callBack> Create{};
};

struct ChestRewardPicked : ZGameEventBase<ChestRewardPicked> {
    int rewardIdx = 0;
    int cardIndex = 0;
    // The reward's index goes first and the card's second; both are ints, so a swap compiles.
    static constexpr Sets<&ChestRewardPicked::rewardIdx, &ChestRewardPicked::cardIndex> Create{};
};

struct DoPickAll : ZGameEventBase<DoPickAll> {
    std::string type;
    static constexpr Sets<&DoPickAll::type> Create{};
};

struct MonthlySignInDataClaimed : ZGameEventBase<MonthlySignInDataClaimed> {
    int claimedDay = 0;
    int itemId = 0;
    int itemCount = 0;
    // Three ints told apart by position alone: Create(3, 101, 2) means claimedDay 3, itemId 101
    // and itemCount 2.
    static constexpr Sets<&MonthlySignInDataClaimed::claimedDay, &MonthlySignInDataClaimed::itemId,
                          &MonthlySignInDataClaimed::itemCount>
        Create{};
};

struct MonthlySignInBonusClaimed : ZGameEventBase<MonthlySignInBonusClaimed> {
    int itemId = 0;
    static constexpr Sets<&MonthlySignInBonusClaimed::itemId> Create{};
};

}  // namespace game::GameEvents
