// The bus's events as scripts see them: each with Create(), Listen(handler) and its fields. They are described here and
// not in their headers, so that one table says both what an event has and that it is listed.

#include "puzzle/events/EventTypes.h"

#include "engine/canvas/RectTransform.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "foundation/events/DebugEvents.h"
#include "foundation/events/ZEventManager.h"
#include "platform/sdk/SdkEvents.h"
#include "puzzle/core/elements/SpecialElements.h"
#include "puzzle/core/level/ZEraseMapData.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/events/AccountEvents.h"
#include "puzzle/events/AudioEvents.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/events/BoosterEvents.h"
#include "puzzle/events/DailyEvents.h"
#include "puzzle/events/DialogEvents.h"
#include "puzzle/events/HomeEvents.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/events/PromptEvents.h"
#include "puzzle/events/SettingEvents.h"
#include "puzzle/events/ShopEvents.h"
#include "puzzle/events/StoryEvents.h"
#include "puzzle/flow/rules/ZEraseFlow.h"
#include "puzzle/flow/screens/dialogs/ZGameDialogBase.h"

namespace game {
namespace {

using engine::MethodInfo;
using engine::Shape;

// Create and Listen of one class. They are made at run time: compiled for each class, they took most of a minute.
struct EventMethods {
    // Both the result type of Create and, through the span in handler, the one parameter type of a
    // handler.
    const Shape* event;
    // A plain function pointer, so that this struct need not be a template and only a small lambda
    // differs from class to class.
    Value (*create)();
    // Kept only to be passed on to ZEventManager::Listen.
    ZEventManager::Ask ask;
    // Describes a handler as a callback that takes one event and returns nothing. The span points
    // at the member event of this same object, so the object must stay where it was built: a copy
    // would still point into the old one.
    Shape handler = {.kind = engine::ShapeKind::Callback, .element = engine::shapeOf<void>, .parameters = {&event, 1}};
    // A parameter list is a span of pointers to shapes, so Listen needs a stored pointer to refer
    // to, not just the shape itself.
    const Shape* parameter = &handler;
    // Both entries hold this as their member, which the static functions below get back as self.
    // That is a second reason why the object must not move. The vector starts with these two, and
    // ListEvent may append more.
    std::vector<MethodInfo> methods = {
        {.name = "Create", .result = event, .isStatic = true, .isPublic = true, .member = this, .call = Create},
        {.name = "Listen",
         .result = engine::shapeOf<Ref<ZEventListener>>,
         .parameters = {&parameter, 1},
         .isStatic = true,
         .isPublic = true,
         .member = this,
         .call = Listen}};

    // Reached through MethodInfo, with the EventMethods object as self. The other two parameters
    // belong to the common call signature and are unused, since this method is static and takes no
    // arguments.
    static Value Create(const void* self, void*, const Value*) {
        return static_cast<const EventMethods*>(self)->create();
    }

    // Subscribes a script's handler to the event class that self describes and returns the
    // listener, or null when the handler is empty.
    static Value Listen(const void* self, void*, const Value* arguments) {
        const auto& its = *static_cast<const EventMethods*>(self);
        // One parameter is declared, so arguments[0] is the only one to read. The function takes
        // the base ZGameEvent*, which makes it the same C++ type for all classes, while the
        // handler's shape tells scripts the exact event.
        auto handler = engine::FromValue<std::function<void(ZGameEvent*)>>(arguments[0]);
        // An empty handler is never registered. The event's type comes from the stored shape,
        // which is how one compiled function can subscribe to any listed class.
        return handler ? ZEventManager::Instance().Listen(*its.event->type, its.ask, std::move(handler)) : nullptr;
    }
};

// The part of listing that is the same for all classes, kept outside the template so that it is
// compiled once. The address of event is stored for good, so the caller must pass a shape that is
// never destroyed.
void ListEvent(engine::TypeInfo::Facts facts, const Shape& event, Value (*create)(), ZEventManager::Ask ask,
               std::span<const MethodInfo> moreMethods) {
    // The first listing of a type wins and later ones do nothing, not even add their moreMethods.
    // AddEventCatalogue relies on this for PlaySound.
    if (engine::Types::Find(*facts.id)) return;
    auto& methods = (new EventMethods{&event, create, ask})->methods;  // never freed, like the type
    // Appending keeps Create and Listen in front. PlaySound brings one more method, so its list
    // grows from 2 entries to 3; other events bring none and stay at 2.
    methods.insert(methods.end(), moreMethods.begin(), moreMethods.end());
    // Has to follow the insert, which may move the vector's elements to new storage and would
    // leave the added methods out of an earlier assignment.
    facts.methods = methods;
    // facts is moved from here, so nothing may read it afterwards.
    engine::Types::Add(engine::Types::Keep(std::move(facts)));
}

// Collects what depends on the event class, namely its facts, shape, maker and AskFor function,
// and leaves the rest to the plain function above. LIST_EVENT calls it without arguments, which
// means no further methods.
template <class T>
void ListEvent(std::span<const MethodInfo> moreMethods = {}) {
    // Static, because EventMethods keeps the address of the shape and reads it long after this
    // call has returned.
    static constexpr Shape shape = engine::Conversion<T*>::Form();
    // The base's Create is named explicitly, since in many events T::Create is an object that
    // wants the field values and hides it. A script thus gets an event with default fields and
    // fills them in itself. The lambda captures nothing, as only then does it convert to a
    // function pointer.
    const auto create = [] { return Value(static_cast<Object*>(ZGameEventBase<T>::Create().Get())); };
    ListEvent(engine::detail::FactsOf<T>(), shape, create, ZEventManager::AskFor<T>, moreMethods);
}

}  // namespace
}  // namespace game

// Turns a row into a Boost.Describe description with ZGameEvent as base and the named fields as
// members. A row without fields gives an empty list: EVENT(GameStart) becomes
// BOOST_DESCRIBE_STRUCT(GameStart, (ZGameEvent), ()).
#define DESCRIBE_EVENT(Name, ...) BOOST_DESCRIBE_STRUCT(Name, (ZGameEvent), (__VA_ARGS__))
// Reads the same rows but drops the fields, which the description already holds. The semicolon is
// part of the macro, because the rows follow one another without a separator.
#define LIST_EVENT(Name, ...) ListEvent<Name>();
// Expands a table twice: at namespace scope to describe the structs, then as the body of
// ListEvents to list them. Use it inside the namespace that declares the structs, because
// Boost.Describe finds descriptions by argument-dependent lookup. Being static, each ListEvents
// belongs to this source file alone.
#define OFFER_EVENTS(TABLE)                          \
    TABLE(DESCRIBE_EVENT) static void ListEvents() { \
        TABLE(LIST_EVENT)                            \
    }

// clang-format off
namespace game::GameEvents {
// Enums have no row in the table below, so they are described one by one, in the namespace that
// declares them. In the table, fields follow their declaration and not the arguments of Create:
// CurtainRopeAnimEvent has duration first here, while its Create takes ZElementName first.
BOOST_DESCRIBE_ENUM(SocialManualLogin::FromWhere, setting, main, guide, daily_task)
BOOST_DESCRIBE_ENUM(WhereSwitchMusic, game, ad, room_finish)
BOOST_DESCRIBE_ENUM(CameraSetState::OPType, Reset, LookAt)
BOOST_DESCRIBE_ENUM(SceneTargetMove::MoveAction, START, MOVED, END)
#define GAME_EVENTS(EVENT) \
    EVENT(GameStart) \
    EVENT(HomeToMatch) \
    EVENT(GameAskForQuit) \
    EVENT(GameQuit) \
    EVENT(LoadingFinish) \
    EVENT(CurrentlyEnterHome) \
    EVENT(UserDataLoaded) \
    EVENT(LoadLocalUserData) \
    EVENT(SaveLocalUserData) \
    EVENT(UserProfileChosen) \
    EVENT(LoginFinished) \
    EVENT(ShowUserConflict) \
    EVENT(ProcessConflict) \
    EVENT(GroupTableReloaded) \
    EVENT(GDPRAgreed) \
    EVENT(SocialLogout) \
    EVENT(SocialBindFbReward) \
    EVENT(FacebookVerifiedFailed) \
    EVENT(GameToHome, showFade, showWaiting, onCovered, onFinished) \
    EVENT(GameVersionUpdate, force) \
    EVENT(StartLogin, facebookId, clientId) \
    EVENT(LoginEnsureToken, callback) \
    EVENT(ServerUserDataGot, isSuccess, jsonFile) \
    EVENT(UserDataStableFromServer, success) \
    EVENT(ServerConfigUpdated, config) \
    EVENT(UserProfileExceptionGot, isLocal, profileSnap) \
    EVENT(IsProcessingConflict, callback) \
    EVENT(CheckUserOffline, callback) \
    EVENT(NetworkSensitive, isStable) \
    EVENT(UserHasLoginPermission, permission, callback) \
    EVENT(SocialRetriveLogin, callback) \
    EVENT(SocialLoggedIn, platform, platformToken, slot, fbId) \
    EVENT(SocialManualLogin, fromWhere) \
    EVENT(SocialConfirmLogIn, confirmUse, slot) \
    EVENT(SocialSendMessage, callback, uids, title, msg) \
    EVENT(PlayChallengeMusic) \
    EVENT(PlaySound, audioName, volum, loop, callback) \
    EVENT(StopSound, audioName) \
    EVENT(PauseMusic, pause, where) \
    EVENT(InvalidAction) \
    EVENT(EraseWaitForInput) \
    EVENT(GameMatchWaitForInput) \
    EVENT(SwapFinish) \
    EVENT(DoubleTapFinish) \
    EVENT(GameMatchAnimDone) \
    EVENT(ElementFallEnd) \
    EVENT(MainAnimHintPlay) \
    EVENT(EraseAddFestivalCurrency) \
    EVENT(EraseHideFestivalCurrency) \
    EVENT(EraseAction, eventType, coordinate, direction) \
    EVENT(EraseSetActionAllowed, mask) \
    EVENT(EraseIncreaseMove, move, booster, boosterBeside) \
    EVENT(EraseMagicExplore, element) \
    EVENT(EnergyItemExplore, isBonusMode, coordinate) \
    EVENT(EraseCoinExplore, element) \
    EVENT(BonusModeAddCoin, element, zEraseFlow) \
    EVENT(EraseFestivalCurrency, element) \
    EVENT(EraseSyncFestivalCurrency, element) \
    EVENT(EraseIncreaseTargetDisplay, target) \
    EVENT(EraseSyncTargetNeedDisplay, target) \
    EVENT(AddCollectTarget, number) \
    EVENT(CurtainEraseElement, ZElementName, EraseAction) \
    EVENT(CurtainRopeAnimEvent, duration, ZElementName) \
    EVENT(EraseCheckBoosterUnlock) \
    EVENT(EraseBoosterItemExpanded) \
    EVENT(EraseBuyBooster, runtime, BoosterId, BuyCallback) \
    EVENT(UseBoosterItemDone, success, boosterId) \
    EVENT(BoosterChange, boosterId, changeCount) \
    EVENT(CheckDailyTaskCompletion) \
    EVENT(DailyTaskActivityRefreshed) \
    EVENT(DailyTaskListRefreshAll) \
    EVENT(DailyQuestNotifyOpen) \
    EVENT(DailyQuestDialogClose) \
    EVENT(DailyChestSetOpen) \
    EVENT(ChestStatusUpdated) \
    EVENT(LevelChestAnimationFinished) \
    EVENT(MonthlySignIn) \
    EVENT(ClaimMonthlySignInBonus) \
    EVENT(NormalDayRefresh) \
    EVENT(NormalDayNotRefreshWhenLogin) \
    EVENT(DailyTaskProgressUpdated, taskId, taskProgress) \
    EVENT(DailyTaskProgressAdded, taskId, deltaProgress) \
    EVENT(DailyTaskProgressAccomplished, taskId) \
    EVENT(DailyTaskListRefresh, taskId) \
    EVENT(ClaimDailyTaskActivity, taskId) \
    EVENT(ClaimDailyTaskChest, chestId) \
    EVENT(DailyChestIsOpen, callBack) \
    EVENT(ChestRewardPicked, rewardIdx, cardIndex) \
    EVENT(DoPickAll, type) \
    EVENT(MonthlySignInDataClaimed, claimedDay, itemId, itemCount) \
    EVENT(MonthlySignInBonusClaimed, itemId) \
    EVENT(FurDecoPanelClosed) \
    EVENT(RoomPanelEnterAnimShown) \
    EVENT(CloseRoomListUI) \
    EVENT(MainDialogClick) \
    EVENT(MainDialogBecameTop) \
    EVENT(AdjustMainDialogUiAccordingToDecorationSelectPanelVisibility, decorationSelectPanelVisible) \
    EVENT(QueryRoomRootNode, callback) \
    EVENT(MainDecorationSelectOpened, furGroupId) \
    EVENT(MainDecorationBuyOpened, furGroupId) \
    EVENT(MainDecorationBuyWillOpen, furGroupId) \
    EVENT(AllDecorationAnimFinished, roomId) \
    EVENT(HasDecorationUIShown, callback) \
    EVENT(IsPlayingAllFinishAnim, callback) \
    EVENT(ShareDialogClose, shareId) \
    EVENT(EraseLevelOperated) \
    EVENT(EraseChallengeGiveMoveBack) \
    EVENT(EraseEndGame) \
    EVENT(GameSuccessAction) \
    EVENT(EraseGirlAction) \
    EVENT(PurchaseContinue) \
    EVENT(AddMoveOrTime) \
    EVENT(GameTargetDisplayDialogClosed) \
    EVENT(ErasePrepare, levelId) \
    EVENT(ChallengePrepare, stageId, index) \
    EVENT(EraseStartGame, levelId, mapDatas, extraData, usedItems, BoosterInit, isEditor, constantWinId, \
          playCount, ShowOpeningAnimation, ShowMatchBg) \
    EVENT(EraseStartChallenge, chanllengeId, stageId, index, mapDatas, extraData, usedItems, ZMapLevelType) \
    EVENT(ErasePlayLevel, levelId, usedItems, eraseMapDatas) \
    EVENT(ErasePlayChallenge, stageId, index, usedItems, eraseMapDatas) \
    EVENT(GameLevelPageStarted, levelPageId) \
    EVENT(EraseGamePageChanged, runtime) \
    EVENT(EraseTryEndGame, runtime, callback) \
    EVENT(EraseGameFinish, runtime, success, Settlement, ExecuteFailAction, ExecuteVictoryAction) \
    EVENT(EraseChallengeFinish, runtime, success) \
    EVENT(EraseGameFailed, levelId, exitManually) \
    EVENT(EraseChallengeFailed, reduceMove, flyStep, reason) \
    EVENT(EraseChallengeRestart, stageId, levelIndex) \
    EVENT(EraseExitGame, runtime) \
    EVENT(FinishM3Level, level) \
    EVENT(EraseGameEnergyStatus, isUnlimited) \
    EVENT(IsInGame, callback) \
    EVENT(GoldMultiply, multiply) \
    EVENT(GetChallengeRecomendUI, component) \
    EVENT(CloseTip) \
    EVENT(RefreshShadow) \
    EVENT(PromptShowTip, text) \
    EVENT(PromptShowImage, text, callback) \
    EVENT(ScreenFadeState, hasScreenFade) \
    EVENT(FlyEffectAnim, flyObj, fromPos, targetPos, onFinish, isReverse, TENSION) \
    EVENT(AniEvent, valueInt, valueFloat, valueString, valueObj) \
    EVENT(CameraControlEnable, enable) \
    EVENT(CameraSetState, opType, pos, forward, callback, distance, duration) \
    EVENT(SceneTargetMove, action) \
    EVENT(ShopRefresh) \
    EVENT(FestivalCurrency) \
    EVENT(PriceBecameFree) \
    EVENT(ShowEnergyDialog) \
    EVENT(UserAddItem, itemId, count, slot, delayed, para) \
    EVENT(UserAddItemWithAnim, itemId, count, slot, startPos, offsetIndex, para) \
    EVENT(ChangeUserLevel, delta, slot) \
    EVENT(IAP_PurchaseSuccess, id) \
    EVENT(ShopBuyGold, id, price, transform) \
    EVENT(ShopBuyDone, id, index, success) \
    EVENT(Gem2Coin, CurrentCoin, CurrentGem) \
    EVENT(GetCurrencyCount, itemId, callBack) \
    EVENT(StoryNextStep) \
    EVENT(StorySkip) \
    EVENT(StoryForceFinishAll) \
    EVENT(StoryJumpToLastStep) \
    EVENT(StoryCloseCurrentDialog) \
    EVENT(CheckRectListForStory) \
    EVENT(FteForceFinishAll) \
    EVENT(StartChangeNameFte) \
    EVENT(EndChangeNameFte) \
    EVENT(IntroReverseStep) \
    EVENT(StoryStart, storyId) \
    EVENT(StoryEnd, storyId) \
    EVENT(StoryNextStory, optId) \
    EVENT(StoryStepTriggered, step) \
    EVENT(HasStoryRunning, callback) \
    EVENT(IsThereStoryRunning, callback) \
    EVENT(IsOpenDialogInStoryEnd, currentStep, callback) \
    EVENT(IsUIElementsHiddenByStory, callback) \
    EVENT(GetRectListForStory, stepId, callback) \
    EVENT(WeeklyOpenStoryNeeded, callback) \
    EVENT(FteStart, fteId) \
    EVENT(FteEnd, fteId) \
    EVENT(FteTriggerNextOne, fteName) \
    EVENT(IsCoordValidInFTE, coord, validCallback) \
    EVENT(IsCoordsValidInFTE, coords, validCallback) \
    EVENT(IntroClickTarget, intros, isMask) \
    EVENT(IntroUpdateHighlight, area, intros) \
    EVENT(IntroUpdateTouchable, area, intros) \
    EVENT(DebugSaveData) \
    EVENT(DebugLoadData) \
    EVENT(DebugNormalTimeUpdated) \
    EVENT(DebugSetValue, key, value) \
    EVENT(DebugAdminResponce, cmd, resp)
OFFER_EVENTS(GAME_EVENTS)
}  // namespace game::GameEvents

namespace game::ZUIEvents {
// Events of another namespace need a table of their own, since the macros use the bare struct
// names.
#define ZUI_EVENTS(EVENT) \
    EVENT(ClearDialog) \
    EVENT(DialogPush, dialogName, dialog) \
    EVENT(DialogPushFinish, dialogName) \
    EVENT(DialogPop, dialogName, dialog) \
    EVENT(DialogPopFinish, dialogName)
// Defines ZUIEvents::ListEvents but does not run it; the events are described by this line and
// become listed only when AddEventCatalogue makes the call.
OFFER_EVENTS(ZUI_EVENTS)
}  // namespace game::ZUIEvents

namespace game::ZSettingEvents {
// One field for each event: enabled for the four switches, lang for CurrentLanguage.
#define Z_SETTING_EVENTS(EVENT) \
    EVENT(SoundEnabled, enabled) \
    EVENT(MusicEnabled, enabled) \
    EVENT(NotificationEnabled, enabled) \
    EVENT(HighQualityEnabled, enabled) \
    EVENT(CurrentLanguage, lang)
OFFER_EVENTS(Z_SETTING_EVENTS)
}  // namespace game::ZSettingEvents

namespace game::SocialProps {
// The last row of a table has no backslash. To add a row below it, first end that one with a
// backslash, or the macro stops there.
#define SOCIAL_PROPS(EVENT) \
    EVENT(IsLoggedIn, isLoggedIn)
OFFER_EVENTS(SOCIAL_PROPS)
}  // namespace game::SocialProps

namespace game::SDKManagerEvents {
// Described apart from the table, like the enums of GameEvents, and added by AddEventCatalogue,
// because ListEvents covers only the structs.
BOOST_DESCRIBE_ENUM(CBType, QelSDK_RequestIosNotificationAuthorization, QelSDK_GetNotificationSettings,
    QelSDK_NativeShareDone, QelSDK_MakeVideoDone, QelSDK_ReadImageDone, QelSDK_GMSIsAvailability)
#define SDK_MANAGER_EVENTS(EVENT) \
    EVENT(SucceedInGrantingPermissionToGallery) \
    EVENT(FailedToGrantPermissionToGallery) \
    EVENT(SucceedInSharingFbm) \
    EVENT(CancelShareFbm) \
    EVENT(SDKManagerCB, cbType, cbStr) \
    EVENT(SaveImageToGalleryDone, successful) \
    EVENT(SaveVideoToGalleryDone, successful) \
    EVENT(FailedToShareFbm, errorMessage)
OFFER_EVENTS(SDK_MANAGER_EVENTS)
}  // namespace game::SDKManagerEvents

// clang-format on

namespace game::GameEvents {

// The one Create that does more than to set fields.
struct PlaySoundMethods {
    // PlaySound::Create is an object with several call operators, not a function, so it cannot be
    // described as a method. This static function gives the ButtonSound form a single signature.
    // Its defaults repeat those of PlaySound::Makers, so change both together.
    static Ref<PlaySound> Create(ButtonSound sound, float volum = 1, std::function<void()> callback = {},
                                 bool loop = false) {
        // All four values are passed on, so the defaults of Makers play no part here. A
        // ButtonSound in front selects the overload that looks up the audio table.
        return PlaySound::Create(sound, volum, std::move(callback), loop);
    }
};
// No bases and Create as the only member. The struct itself is not listed as a type;
// AddEventCatalogue just borrows its method for PlaySound.
BOOST_DESCRIBE_STRUCT(PlaySoundMethods, (), (Create))

}  // namespace game::GameEvents

void game::AddEventCatalogue() {
    // Must come before GameEvents::ListEvents, whose table has PlaySound too. That row then finds
    // the type present and returns at once. The other way round, this call would be the one
    // skipped, and scripts would lose the Create that takes a ButtonSound.
    ListEvent<GameEvents::PlaySound>(engine::detail::FactsOf<GameEvents::PlaySoundMethods>().methods);
    // The five calls match the five uses of OFFER_EVENTS. A new namespace of events needs its own
    // call here, or its events stay unknown to scripts.
    GameEvents::ListEvents();
    ZUIEvents::ListEvents();
    ZSettingEvents::ListEvents();
    SocialProps::ListEvents();
    SDKManagerEvents::ListEvents();
    // Adds the enums described above, which no event table lists. A further enum for scripts needs
    // both steps, the description and a place in this list.
    engine::Types::Add<GameEvents::SocialManualLogin::FromWhere, GameEvents::WhereSwitchMusic,
                       GameEvents::CameraSetState::OPType, GameEvents::SceneTargetMove::MoveAction,
                       SDKManagerEvents::CBType>();
}
