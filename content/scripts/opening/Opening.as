// The opening video with its subtitles. A touch offers the skip, and the city follows.
namespace Views::opening {

namespace Options { float after = 2; }

void Open() {
    GameCG::StartPlayCG();
    GameCG@ screen = Screen().Get<GameCG>();
    screen.mSubtitleCfg = "Cg";
    screen.PlaySubtitle();
    GameMain::OnUpdateEvent.Add(AwaitEnd);
    Show::Settle(Options::after);
}

SceneObject@ Screen() { return World::Find("GameCG(Clone)"); }

void AwaitEnd() {
    if (Screen() !is null) {
        Screen().Get<GameCG>().UpdateSkipState();
        return;
    }
    GameMain::OnUpdateEvent.Remove(AwaitEnd);
    Views::city::Open();
}

}
