// The opening: a story with a dialogue, a button and a choice, and then the tutorial's battle.
namespace Views::battle {

namespace Options {
    bool noStory;     // begins with the battle
    bool bot;         // presses whatever waits for the player
    float after = 4;  // the picture is taken so many seconds after the start
}

const float botSeconds = 1.5f;

SceneObject@ hud;  // while the view is open
Skirmish@ skirmish;
bool isOpen, hasField;
TimerHandle botFinger;

void Open() {
    Bar::Enter("Battle", Close);
    isOpen = true;
    WorldMap::Open(OnMapOpened);
}

void Close() {
    isOpen = false;
    if (hud is null) return;
    GameMain::OnUpdateEvent.Remove(AwaitSettling);
    botFinger.Cancel();
    if (skirmish !is null) skirmish.End();
    @skirmish = null;
    ResourceFacade::instance().Unload(hud);
    @hud = null;
}

void OnMapOpened() {
    if (!isOpen) return;
    if (!hasField) WorldMap::occupants.insertLast(function(x, y) { return Skirmish::Covers(MapUtils::GlobalGridPosToWorldPos(x, y)); });
    hasField = true;
    Crowds::Start();
    WorldMap::JumpTo(Skirmish::field, 18);
    CameraManager::instance().RemoveGestureHandlers();

    @hud = ResourceFacade::instance().LoadTemplate("Guide/BattleHud");
    UIManager::AddUIChild(hud, true);
    Say("battle_title");
    WidgetListener::Get(Part("bottom/dialogue")).onClick.Add(function(panel) { DialogHelper::Next(); });
    WidgetListener::Get(Part("bottom/again")).onClick.Add(function(button) { Fight(); });
    GameMain::OnUpdateEvent.Add(AwaitSettling);
}

void AwaitSettling() {
    if (!WorldMap::HasArrived()) return;
    GameMain::OnUpdateEvent.Remove(AwaitSettling);
    if (Options::noStory) Fight();
    else NoviceGuideUtils::Tell({"Arrival", "Orders"}, Fight);
    if (Options::bot) Timer::Schedule(botFinger, botSeconds, PressWhatWaits, 0, botSeconds);
    Show::Settle(Options::after);
}

void Fight() {
    Part("bottom/again").SetActive(false);
    if (skirmish !is null) skirmish.End();
    @skirmish = World::Create("Skirmish").Add<Skirmish>();
    skirmish.Begin(NoviceGuideUtils::lastPlayed == "Bombard" ? Guide::Battle::BattleUnitType::Missile : Guide::Battle::BattleUnitType::Tank);
}

void PressWhatWaits() {
    const array<string> waiting = {"dialogue", "horn", "choice/a", "fire"};
    for (uint i = 0; i < waiting.length(); ++i) {
        if (Part("bottom/" + waiting[i]).ActiveInHierarchy()) Part("bottom/" + waiting[i]).Send("OnClick");
    }
}

SceneObject@ Part(const string&in path) { return hud.transform.Find(path).sceneObject; }
void Say(const string&in key) { Part("top/line").Get<Label>().SetText(Language::GetContent(key)); }

}
