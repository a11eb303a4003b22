// A level of the story, and then the view before, or the same again. With --bot the move bot plays it once.
namespace Views::story {

namespace Options { int level = 15; bool bot; }

const int boardOrder = 3005;  // among the widgets' draw calls

bool isOpen;

void Open() {
    Bar::Enter("Story", Close);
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
void Play() { SmallPuzzleStoryControl::Instance().OpenPuzzleMiniStory(Options::level, OnExit, null, boardOrder); }

void OnExit() {
    PuzzleMode::GiveTouchesBack();
    Log::Info(PuzzleMode::Level().eraseRuntime().goal.IsTargetFinished() ? "The story is won" : "The story is lost");
    if (Options::bot) Application::Quit();
    else if (isOpen && !Bar::GoBack()) Play();
}

}
