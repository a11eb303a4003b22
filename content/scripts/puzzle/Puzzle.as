// A match-3 level, and the next one when it is won. With --bot the move bot plays it by touches, and tells the outcome;
// with --guide a tutorial shows the first move.
namespace Views::puzzle {

namespace Options { int level = 1; bool bot; bool guide; }

ZEraseRuntimeData@ play;
bool isWon, isSkipped;
bool isBegun;  // by the player's first move
TimerHandle leaving;

bool isOpen;

void Open() {
    Bar::Enter("Match-3", Close);
    @Bar::asksFirst = AskToLeave;
    isOpen = true;
    Play();
    if (Options::bot) World::Create("BotFinger").Add("BotFinger");
    Show::Settle(2.5f);
}

void Close() {
    isOpen = false;
    PuzzleMode::Close();
}

// A level is its own row and those of its further pages.
bool IsFurtherPage(int id) {
    const PuzzleMiniLevel_QRVMeta@ row = PuzzleMiniLevel_QRVMeta::Get(id);
    return row !is null && row.json.findLast("-2") >= 0;
}

int NextLevel() {
    int id = Options::level + 1;
    while (IsFurtherPage(id)) id++;
    return id;
}

bool IsStory() {
    return ZEraseManager::GetLevelDataById(Options::level).levelProperty.levelType == ZMapLevelType::KING;
}

void Play() {
    PuzzleMiniBattleInitData game;
    for (int id = Options::level; id < NextLevel(); id++) game.LevelIds.Add(id);
    game.BattleType = PuzzleMiniBattleType::MiniTower;
    game.BoosterInitDict = Map = {{"in_one_erase", 3}, {"in_line_erase_h", 2}, {"in_line_erase_v", 2}, {"in_shuffle", 1}};
    game.HideUI = IsStory();
    @game.StartGameCallBack = OnStart;
    @game.BoosterBuyCallBack = OnBuy;
    @game.TryEndGameBack = OnTryEnd;
    @game.BattleVictoryCallBack = OnVictory;
    @game.BattleFailCallBack = OnFail;
    @game.ExitGameCallBack = OnExit;

    isWon = isSkipped = isBegun = false;
    @pause = null;
    SmallPuzzleStoryControl::Instance().GetPuzzleMiniLevelData(game.LevelIds);
    AppLaunch::Instance().MatchManager.PlayGame(game);
}

// Each game has a bus of its own, so these listeners end with it.
void OnStart() {
    @play = PuzzleMode::Level().eraseRuntime();
    GameEvents::EraseLevelOperated::Listen(function(operated) { isBegun = true; });
    if (IsStory()) return;
    Display().levelLabel.SetText(Language::GetContent("puzzle_level", "" + Options::level));
    PuzzleMode::Level().DisplayLevelTarget(function() { if (Options::guide) Guide::Start(); });

    GameEvents::EraseGirlAction::Listen(function(won) { EndPause(); });

    // The puzzle has no texts for its tips, and doesn't count mice on its display.
    GameEvents::PromptShowTip::Listen(function(tip) { if (tip.text.isEmpty()) tip.text = Language::GetContent("puzzle_no_effect"); });
    GameEvents::EraseWaitForInput::Listen(function(rest) {
        const ZLevelTargetData@ mice = play.goal.FindTarget(ZLvTarget::MOUSE);
        if (mice is null) return;
        if (mice.isFinished()) Display().IncreaseTargetDisplay(ZLvTarget::MOUSE);
        else Display().SyncTargetDisplay(ZLvTarget::MOUSE);
    });
}

ZEraseGameDialog@ Display() { return UIManager::instance().matchLayer.sceneObject.FirstBelow<ZEraseGameDialog>(); }

class Purchase {
    Value answer;  // the event goes back to its pool
    int price;
    void Pay() { answer.Call(List = {1, price}); }
}

void OnBuy(GameEvents::EraseBuyBooster@ request) {
    Purchase purchase;
    purchase.answer = request.BuyCallback;
    purchase.price = ZTableManager::Instance().GetBoosterByID(request.BoosterId).BuyPrice;
    Question("puzzle_none_left", request.BoosterId, "puzzle_buy_one", purchase.price)
        .Yes("puzzle_buy", Action(purchase.Pay)).No("puzzle_not_now");
}

Question@ pause;

// Goals and limit are those of a page. While the next one comes in, the play has ended and yet goes on. Coins have no
// goal but to use up the limit.
bool HasSpentLimit() { return play.GetMoveOrTimeProcess() <= 0; }
bool HasReachedGoal() { return play.goal.IsCoinGoal() ? HasSpentLimit() : play.goal.IsTargetFinished(); }
bool HasWon() { return HasReachedGoal() && !play.HasNextPage(); }
bool IsDecided() { return HasReachedGoal() ? HasWon() : HasSpentLimit(); }

void OnTryEnd() {
    if (IsDecided()) return;  // a coin level asks this way too
    Pause("puzzle_skip", "puzzle_next_level", function() { isSkipped = true; Leave(); });
}

// Before the bar leads elsewhere, if anything has been done in the level.
void AskToLeave(Action@ goOn) {
    if (!isBegun || IsDecided()) goOn();
    else PauseToLeave(goOn);
}

void PauseToLeave(Action@ goOn) { Pause("puzzle_abandon", "puzzle_leave", goOn); }

void Pause(const string&in text, const string&in other, Action@ leave) {
    EndPause();
    @pause = Question("puzzle_paused", "heroine", text).Yes("puzzle_play_on", null).No(other, leave);
}

// Pieces that still fell may have decided the level meanwhile.
void EndPause() {
    if (pause !is null) pause.TakeBack();
    @pause = null;
}

void OnVictory(PuzzleMiniBattleEndData@) {
    isWon = true;
    Timer::Schedule(leaving, 1.5f, Leave, 1, 0);
}

void OnFail(PuzzleMiniBattleEndData@) {
    EndPause();
    if (IsStory()) return;  // it ends the game by itself
    if (Options::bot) Leave();
    else Question(IsTimed() ? "puzzle_out_of_time" : "puzzle_out_of_moves", "mourning", "puzzle_so_close")
        .Yes(IsTimed() ? "puzzle_more_seconds" : "puzzle_more_moves", GoOn, Extension()).No("puzzle_try_again", Leave);
}

bool IsTimed() { return play.mode() == ZMapMode::TIME; }

int Extension() {
    const GameConfigRow@ config = ZTableManager::Instance().GetGameConfigByID(1);
    return IsTimed() ? config.M3BuyTimeNum : config.M3BuyStepNum;
}

void GoOn() {
    Display().girlIconSkeleton.SetAnimation(0, "Girl_Idle_1", false);
    ZEventManager::Instance().Send(GameEvents::AddMoveOrTime::Create());
    ZEraseManager::Instance().EraseIncreaseMove(Extension());
}

void Leave() { ZEraseManager::Instance().ExitGameScene(); }

// A story reports nothing but its exit.
void OnExit() {
    leaving.Cancel();
    PuzzleMode::GiveTouchesBack();
    isWon = isWon || HasWon();
    Log::Info("Level " + Options::level + (isWon ? " is won" : isSkipped ? " is left" : " is lost"));
    if (Options::bot) {
        Application::Quit();
        return;
    }
    const bool wasClosed = IsStory() && !play.IsLevelEnded();
    if (isWon || isSkipped || wasClosed) Options::level = PuzzleMiniLevel_QRVMeta::Get(NextLevel()) is null ? 1 : NextLevel();
    if (isOpen) Play();
}

}
