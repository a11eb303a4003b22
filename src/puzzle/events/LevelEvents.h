/*
 * Carries a level or challenge stage from preparation and start through its pages to finish,
 * failure and exit. Start events bring the map data and used items; later ones pass the runtime
 * data along by Ref, so sender and listeners look at the same object. Level and challenge events
 * are separate types even where their fields nearly match, so a listener interested in both must
 * subscribe to both. Two ways of answering occur: a callback in the event, or a field that the
 * listener fills.
 */
#pragma once

#include "collections/ILDictionary.h"
#include "foundation/events/ZGameEvent.h"
#include "puzzle/events/Carried.h"

// A puzzle level or challenge stage: preparation, start, pages, end and exit.
namespace game::GameEvents {

struct EraseLevelOperated : ZGameEventBase<EraseLevelOperated> {};
struct EraseChallengeGiveMoveBack : ZGameEventBase<EraseChallengeGiveMoveBack> {};
struct EraseEndGame : ZGameEventBase<EraseEndGame> {};
struct GameSuccessAction : ZGameEventBase<GameSuccessAction> {};
struct EraseGirlAction : ZGameEventBase<EraseGirlAction> {};
struct PurchaseContinue : ZGameEventBase<PurchaseContinue> {};
struct AddMoveOrTime : ZGameEventBase<AddMoveOrTime> {};
struct GameTargetDisplayDialogClosed : ZGameEventBase<GameTargetDisplayDialogClosed> {};

struct ErasePrepare : ZGameEventBase<ErasePrepare> {
    int levelId = 0;
    static constexpr Sets<&ErasePrepare::levelId> Create{};
};

struct ChallengePrepare : ZGameEventBase<ChallengePrepare> {
    int stageId = 0;
    int index = 0;
    // Two ints in a row, stage first: Create(4, 2) means stageId 4 and index 2.
    static constexpr Sets<&ChallengePrepare::stageId, &ChallengePrepare::index> Create{};
};

struct EraseStartGame : ZGameEventBase<EraseStartGame> {
    int levelId = 0;
    std::vector<Ref<ZEraseMapData>> mapDatas;
    Ref<ZEraseMapExtraData> extraData;
    std::vector<std::string> usedItems;
    ILDictionary<std::string, int> BoosterInit;
    // This and the next two fields are not arguments of Create. They keep false, 0 and 0 unless
    // SetTheRest or the sender changes them.
    bool isEditor = false;
    int constantWinId = 0;
    int playCount = 0;
    bool ShowOpeningAnimation = false;
    bool ShowMatchBg = false;
    // The order differs from the declaration: extraData comes after BoosterInit, and ShowMatchBg
    // comes before ShowOpeningAnimation. Ending the arguments with true, false therefore shows the
    // background without the opening animation.
    static constexpr Sets<&EraseStartGame::levelId, &EraseStartGame::mapDatas, &EraseStartGame::usedItems,
                          &EraseStartGame::BoosterInit, &EraseStartGame::extraData, &EraseStartGame::ShowMatchBg,
                          &EraseStartGame::ShowOpeningAnimation>
        Create{};

    // Sets the three fields that Create leaves out, with the values for a start from the editor.
    // Call it after Create and before sending; without it the event counts as a normal start with
    // constantWinId 0, not -1.
    void SetTheRest() {
        isEditor = true;
        constantWinId = -1;
        playCount = 0;
    }
};

struct EraseStartChallenge : ZGameEventBase<EraseStartChallenge> {
    int chanllengeId = 0;
    int stageId = 0;
    int index = 0;
    std::vector<Ref<ZEraseMapData>> mapDatas;
    Ref<ZEraseMapExtraData> extraData;
    std::vector<std::string> usedItems;
    // The field has the name of its type, so the type needs the game:: in front.
    game::ZMapLevelType ZMapLevelType{};
    static constexpr Sets<&EraseStartChallenge::chanllengeId, &EraseStartChallenge::stageId,
                          &EraseStartChallenge::index, &EraseStartChallenge::mapDatas, &EraseStartChallenge::extraData,
                          &EraseStartChallenge::usedItems, &EraseStartChallenge::ZMapLevelType>
        Create{};
};

struct ErasePlayLevel : ZGameEventBase<ErasePlayLevel> {
    int levelId = 0;
    std::vector<std::string> usedItems;
    std::vector<Ref<ZEraseMapData>> eraseMapDatas;
    // The maps come before the used items here, the reverse of the declaration.
    static constexpr Sets<&ErasePlayLevel::levelId, &ErasePlayLevel::eraseMapDatas, &ErasePlayLevel::usedItems>
        Create{};
};

struct ErasePlayChallenge : ZGameEventBase<ErasePlayChallenge> {
    int stageId = 0;
    int index = 0;
    std::vector<std::string> usedItems;
    std::vector<Ref<ZEraseMapData>> eraseMapDatas;
    // As in ErasePlayLevel, the maps come before the used items, after the two ints for stage and
    // index.
    static constexpr Sets<&ErasePlayChallenge::stageId, &ErasePlayChallenge::index, &ErasePlayChallenge::eraseMapDatas,
                          &ErasePlayChallenge::usedItems>
        Create{};
};

struct GameLevelPageStarted : ZGameEventBase<GameLevelPageStarted> {
    std::string levelPageId;
    static constexpr Sets<&GameLevelPageStarted::levelPageId> Create{};
};

struct EraseGamePageChanged : ZGameEventBase<EraseGamePageChanged> {
    Ref<ZEraseRuntimeData> runtime;
    static constexpr Sets<&EraseGamePageChanged::runtime> Create{};
};

struct EraseTryEndGame : ZGameEventBase<EraseTryEndGame> {
    Ref<ZEraseRuntimeData> runtime;
    // Takes a bool back to the sender. It is empty unless given, so a listener must test it before
    // calling.
    std::function<void(bool)> callback;
    static constexpr Sets<&EraseTryEndGame::runtime, &EraseTryEndGame::callback> Create{};
};

struct EraseGameFinish : ZGameEventBase<EraseGameFinish> {
    Ref<ZEraseRuntimeData> runtime;
    bool success = false;
    bool Settlement = false;
    bool ExecuteFailAction = false;
    bool ExecuteVictoryAction = false;
    // Four bools in a row after runtime, which the compiler cannot tell apart. Create(runtime,
    // true, true, false, true) means success, with Settlement and ExecuteVictoryAction on and
    // ExecuteFailAction off.
    static constexpr Sets<&EraseGameFinish::runtime, &EraseGameFinish::success, &EraseGameFinish::Settlement,
                          &EraseGameFinish::ExecuteFailAction, &EraseGameFinish::ExecuteVictoryAction>
        Create{};
};

struct EraseChallengeFinish : ZGameEventBase<EraseChallengeFinish> {
    Ref<ZEraseRuntimeData> runtime;
    bool success = false;
    static constexpr Sets<&EraseChallengeFinish::runtime, &EraseChallengeFinish::success> Create{};
};

struct EraseGameFailed : ZGameEventBase<EraseGameFailed> {
    int levelId = 0;
    // False unless set, so an event made without values does not claim that the player left by
    // choice.
    bool exitManually = false;
    static constexpr Sets<&EraseGameFailed::levelId, &EraseGameFailed::exitManually> Create{};
};

struct EraseChallengeFailed : ZGameEventBase<EraseChallengeFailed> {
    bool reduceMove = false;
    bool flyStep = false;
    std::string reason;
    // reduceMove goes before flyStep; both are bools, so a swap compiles and shows only in play.
    static constexpr Sets<&EraseChallengeFailed::reduceMove, &EraseChallengeFailed::flyStep,
                          &EraseChallengeFailed::reason>
        Create{};
};

struct EraseChallengeRestart : ZGameEventBase<EraseChallengeRestart> {
    int stageId = 0;
    int levelIndex = 0;
    static constexpr Sets<&EraseChallengeRestart::stageId, &EraseChallengeRestart::levelIndex> Create{};
};

struct EraseExitGame : ZGameEventBase<EraseExitGame> {
    Ref<ZEraseRuntimeData> runtime;
    static constexpr Sets<&EraseExitGame::runtime> Create{};
};

struct FinishM3Level : ZGameEventBase<FinishM3Level> {
    int level = 0;
    static constexpr Sets<&FinishM3Level::level> Create{};
};

// A property, defined by the game logic.
struct EraseGameEnergyStatus : ZGameEventBase<EraseGameEnergyStatus> {
    bool isUnlimited = false;
    static constexpr Sets<&EraseGameEnergyStatus::isUnlimited> Create{};
};

struct IsInGame : ZGameEventBase<IsInGame> {
    // With no listener the callback is not called, so the sender needs an answer of its own for
    // that case.
    std::function<void(bool)> callback;
    static constexpr Sets<&IsInGame::callback> Create{};
};

struct GoldMultiply : ZGameEventBase<GoldMultiply> {
    // Starts at 0 and not at 1, which matters to a reader that multiplies by it.
    int multiply = 0;
    static constexpr Sets<&GoldMultiply::multiply> Create{};
};

// The listener writes the answer, and the sender reads it after the send.
struct GetChallengeRecomendUI : ZGameEventBase<GetChallengeRecomendUI> {
    // Empty until a listener writes it, and still empty after a send that nobody answered, so the
    // sender must check it. There is no Create object with arguments here, because the sender has
    // nothing to fill in.
    Weak<Transform> component;
};

}  // namespace game::GameEvents
