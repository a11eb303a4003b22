// A match-3 level, and the next one when it is won. With --bot the move bot plays it by touches, and tells the outcome.
//
// Not yet: the start through the mode's entry, which brings the display and the dialogs.
namespace Views::puzzle {

namespace Options { int level = 1; bool bot; }

void Open() {
    ResourceFacade::instance().LoadTemplate("Match/ElementPool");
    World::Create("ZEraseLogic").Add<ZEraseLogic>().ShowBoards();
    GameEvents::EraseGameFinish::Listen(OnFinish);
    GameEvents::EraseExitGame::Listen(OnStoryWon);
    Play();
    if (Options::bot) World::Create("BotFinger").Add("BotFinger");
    Show::Settle(0.5f);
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

void Play() {
    PuzzleMiniBattleInitData game;
    for (int id = Options::level; id < NextLevel(); id++) game.LevelIds.Add(id);
    ZEraseManager::Instance().SendStartGameEvent(game);
}

void OnFinish(GameEvents::EraseGameFinish@ finish) { End(finish.success); }
void OnStoryWon(GameEvents::EraseExitGame@) { End(true); }

void End(bool won) {
    Log::Info("Level " + Options::level + (won ? " is won" : " is lost"));
    if (Options::bot) {
        Application::Quit();
        return;
    }
    if (won) Options::level = PuzzleMiniLevel_QRVMeta::Get(NextLevel()) is null ? 1 : NextLevel();
    Timer::Schedule(1.5f, Play);
}

}
