// A level of the story, and then the view before, or the same again. With --bot the move bot plays it once.
namespace Views::story {

namespace Options { int level = 15; bool bot; }

const int boardOrder = 3005;  // among the widgets' draw calls

bool isOpen;
bool isAtStake;  // from the player's first move until it is decided

void Open() {
    Bar::Enter("Story", Close);
    @Bar::asksFirst = AskToLeave;
    isOpen = true;
    Play();
    if (Options::bot) World::Create("BotFinger").Add("BotFinger");
    Show::Settle(2);
}

void Close() {
    isOpen = false;
    PuzzleMode::Close();
}

// The mask is lifted by NoviceGuideUtils, which the story view calls.
void Play() {
    isAtStake = false;
    SmallPuzzleStoryControl::Instance().OpenPuzzleMiniStory(Options::level, OnExit, OnLoaded, boardOrder);
}

void OnLoaded(const Scene@, SceneLoadMode) {
    GameEvents::EraseLevelOperated::Listen(function(operated) { isAtStake = true; });
    GameEvents::EraseGameFinish::Listen(function(finished) { isAtStake = false; });
}

void AskToLeave(Action@ goOn) {
    if (isAtStake) Views::puzzle::PauseToLeave(goOn);
    else goOn();
}

void OnExit() {
    PuzzleMode::GiveTouchesBack();
    Log::Info(PuzzleMode::Level().eraseRuntime().goal.IsTargetFinished() ? "The story is won" : "The story is lost");
    if (Options::bot) Application::Quit();
    else if (isOpen && !Bar::GoBack()) Play();
}

}
