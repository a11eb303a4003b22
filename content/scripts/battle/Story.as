// The classes that the tracks of a story call by name.

// Plays the time lines in Story/, one after the other.
namespace NoviceGuideUtils {

Director@ director;
array<string> queue;
string lastPlayed;
Action@ onTold;

void Tell(const array<string>&in timelines, Action@ told) {
    queue = timelines;
    @onTold = told;
    @director = ResourceFacade::instance().LoadTemplate("Guide/Story").Get<Director>();
    director.transform.SetPosition(Skirmish::field);
    director.transform.Find("chief/body").sceneObject.Get<SpriteRenderer>().flipX = true;
    const array<string> widgets = {"horn", "choice", "choice/a", "choice/b"};
    for (uint i = 0; i < widgets.length(); ++i) director.references[widgets[i]] = @Views::battle::Part("bottom/" + widgets[i]);
    director.onStopped.Add(function(stopped) { PlayNext(); });
    ApplicationFacade::instance().RegisterObserver("WAIT_FOR_TIMELINE_BUTTON_END", director, OnButton);
    PlayNext();
}

void AddTimelineGuideAndPlay(List@ timelines) {
    for (int i = 0; i < timelines.Count(); ++i) queue.insertLast(string(timelines[i]));
}

// A story waits for a button by a jump or by a loop.
void OnButton(Notification@ note) {
    ApplicationFacade::instance().SendNotification("CycleFrameEvent", "pressed");
    ApplicationFacade::instance().SendNotification("TimelineLoopEvent", "");
}

// Whatever it has come to.
void End() {
    if (director is null) return;
    ApplicationFacade::instance().RemoveObserver("WAIT_FOR_TIMELINE_BUTTON_END", director);
    Director@ told = director;
    @director = null;
    told.Stop();  // or it would move the camera once more
    SetTimeline(told, null);
    ResourceFacade::instance().Unload(told.sceneObject);
    DialogHelper::ClearDialog();
    TimelineDialogFactory::ClearDialog();
}

// What it has told goes.
void SetTimeline(Director@ teller, TimelineAsset@ next) {
    TimelineAsset@ before = teller.timeline;
    @teller.timeline = next;
    ResourceFacade::instance().Unload(before);
}

void PlayNext() {
    if (director is null) return;
    if (queue.isEmpty()) {
        End();
        onTold();
        return;
    }
    lastPlayed = queue[0];
    queue.removeAt(0);
    SetTimeline(director, cast<TimelineAsset>(ResourceFacade::instance().LoadObject("Story/" + lastPlayed, ResourceType::Other)));
    director.SetTime(0);
    director.Play();
}

}

// Shows one line at a time. A tap goes on, and so does the step time where there is one.
namespace DialogHelper {

array<const StoryDialogueMeta@> lines;
Action@ onEnded;
float stepTime;
TimerHandle step;

void StartAuto(List@ groups, const Value&in seconds, Action@ ended, bool) {
    for (int i = 0; i < groups.Count(); ++i) {
        List@ group = cast<List>(groups[i]);
        for (int k = 0; k < group.Count(); ++k) lines.insertLast(cast<StoryDialogueMeta>(group[k]));
    }
    if (!seconds.TryGet(stepTime)) stepTime = -1;
    @onEnded = ended;
    Next();
}

void EasyStart(int group, Action@ ended) {
    List groups = {StoryDialogueMeta::GetGroupList(group)};
    StartAuto(groups, -1, ended, true);
}

void Next() {
    if (lines.isEmpty()) {
        Action@ ended = onEnded;
        ClearDialog();
        if (ended !is null) ended();
        return;
    }
    Part("").SetActive(true);
    Part("/portrait").Get<SpriteWidget>().SetSprite(lines[0].storyRole == "1" ? "archer" : "soldier");
    Part("/speaker").Get<Label>().SetText(Language::GetContent(lines[0].title));
    Part("/text").Get<Label>().SetText(Language::GetContent(lines[0].dialogue));
    lines.removeAt(0);
    if (stepTime >= 0) Timer::Schedule(step, stepTime, Next);
}

void ClearDialog() {
    lines.resize(0);
    @onEnded = null;
    step.Cancel();
    SceneObject@ hud = Views::battle::hud;  // a story's end comes a frame after that of the view
    if (hud !is null && !hud.Destroyed()) Part("").SetActive(false);
}

SceneObject@ Part(const string&in path) { return Views::battle::Part("bottom/dialogue" + path); }

}

// The field has no wall.
namespace CityWallHelper {
void CityWallDoorChange(int) {}
}

// A figure has one bubble at most, which follows an anchor above it.
namespace TimelineDialogFactory {

Map bubbles;  // by the figure's id

void ShowDialog(SceneObject@ figure, TimelineDialogContext@ context) {
    if (figure is null) return;
    HideDialog(figure);
    Transform@ anchor = context.followParent.Find("anchor");
    if (anchor is null) @anchor = World::Create("anchor").transform;
    anchor.SetParent(context.followParent, Keep::LocalPose);
    anchor.SetLocalPosition(context.offsetPos);

    SceneObject@ bubble = ResourceFacade::instance().LoadTemplate("Guide/Bubble");
    bubble.FirstBelow<Label>().SetText(Language::GetContent(context.dialogContent));
    CommonUtil::AddFollowComponent(bubble, anchor, Views::battle::Part("bubbles"));
    bubbles[figure.Id()] = @bubble;
}

void HideDialog(SceneObject@ figure) {
    if (figure is null || !bubbles.Has(figure.Id())) return;
    ResourceFacade::instance().Unload(cast<SceneObject>(bubbles[figure.Id()]));
    bubbles.Remove(figure.Id());
}

void ClearDialog() {
    for (int i = 0; i < bubbles.Count(); ++i) ResourceFacade::instance().Unload(cast<SceneObject>(bubbles.At(i)));
    bubbles.Clear();
}

}
