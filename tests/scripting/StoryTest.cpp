#include "ScriptingTest.h"
#include "engine/core/json/Json.h"
#include "engine/scene/World.h"
#include "engine/timeline/Director.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "map/units/tutorial/GuideComponents.h"
#include "support/Tables.h"

#include <fmt/format.h>

namespace game {
namespace {

class Story : public ScriptingTest {
protected:
    void CompileWith(std::string more = {}) {
        Compile(R"(
            string heard;
            Action@ endDialogue;
            void Hear(const string&in what) { heard += what + ";"; }
            void EndDialogue() { endDialogue(); }
            namespace DialogHelper {
                void StartAuto(List@ queue, const Value&in step, Action@ ended, bool) {
                    @endDialogue = ended;
                    if (queue.Count() == 0) { Hear("nothing"); ended(); return; }
                    List@ lines = cast<List>(queue[0]);
                    Hear(cast<StoryDialogueMeta>(lines[1]).dialogue + " " + step.ToText());
                    if (step.ToText() == "13") throw("no window");
                }
                void ClearDialog() { Hear("clear dialogue"); }
            }
            namespace TimelineDialogFactory {
                void ShowDialog(SceneObject@ follow, TimelineDialogContext@ context) {
                    Hear("show " + context.dialogContent + (context.followParent is null ? "" : " over " + follow.name));
                }
                void HideDialog(SceneObject@ follow) { Hear("hide"); }
                void ClearDialog() { Hear("clear bubbles"); }
            }
            namespace CityWallHelper { void CityWallDoorChange(int state) { Hear("door " + state); } }
            namespace NoviceGuideUtils { void AddTimelineGuideAndPlay(List@ ids) { Hear("guide " + ids[0].ToText()); } }
        )" + more);
        HotFixUtilHelper::Init();
        support::LoadTables("[StoryDialogue_QRV]\n id=1 groupID=7 dialogue=hi\n id=2 groupID=7 dialogue=bye");
        for (const auto& [name, word] : {std::pair{"PAUSE_GUIDE_DIALOG", "pause"},
                                         {"RESUME_GUIDE_DIALOG", "resume"},
                                         {"TimelineLoopEvent", "loop"},
                                         {"WAIT_FOR_TIMELINE_BUTTON_END", "pressed"},
                                         {"FinishCurrentGuide", "finish"}}) {
            ApplicationFacade::instance().RegisterObserver(name, this,
                                                           [this, word = word](auto&) { Call("Hear", {word}); });
        }
    }

    // With the objects "a" and "b", and the panel "panel".
    void Play(const std::string& tracks) {
        if (director) engine::World::DestroyNow(director->sceneObject);
        timeline = MakeRef<engine::TimelineAsset>();
        engine::FromJson(engine::ParseJson(R"({ "duration": 12, "tracks": [)" + tracks + "] }"), *timeline);
        director = engine::World::Create()->Add<engine::Director>();
        for (const char* name : {"a", "b", "panel"}) director->references[name] = engine::World::Create(name);
        director->Resolve("panel")->Add("Panel");
        director->timeline = timeline;
        director->Play();
        Heard();
    }

    static std::string Clip(std::string_view type, double start, double end, std::string_view fields) {
        return fmt::format(R"({{ "start": {}, "end": {}, "asset": {{ "type": "{}", {} }} }})", start, end, type,
                           fields);
    }
    static std::string TrackOf(std::string_view type, const std::vector<std::string>& clips) {
        return fmt::format(R"({{ "type": "{}", "clips": [{}] }})", type, fmt::join(clips, ","));
    }

    double TimeAfter(float seconds) {
        StepSeconds(seconds, 0.25f);
        return director->Time();
    }
    static void Send(const char* name, const char* body) { ApplicationFacade::instance().SendNotification(name, body); }
    void Click(const char* name) { director->Resolve(name)->Send("OnClick"); }

    // Since it was last asked.
    std::string Heard() {
        const auto field = domain.FindClass("")->FindField("heard");
        const std::string heard = field.Get().ToText();
        field.Set("");
        return heard;
    }

    Ref<engine::TimelineAsset> timeline;
    Weak<engine::Director> director;
};

TEST_F(Story, ADialogueStartsOnceAndEndsWhenTheScriptSays) {
    const std::string bubble = R"("onBubble": true, "followObj": "a", "dialogContent": "oh", "pauseTimeline": true)";
    struct {
        std::string fields, begin, end;
    } const cases[] = {
        {R"("talkGroup": 7, "stepDuringTime": 1.5)", "bye 1.5;", "loop;"},
        {R"("talkGroup": 7, "endType": "During")", "bye 0;", ""},
        {R"("talkGroup": 7, )" + bubble, "bye -1;pause;show oh over a;", "loop;hide;resume;"},
        {R"("talkGroup": 9100001, )" + bubble, "door 1;nothing;pause;show oh over a;loop;hide;resume;", ""},
        {R"("talkGroup": 9100003, )" + bubble, "door 0;", ""},
        {R"("talkGroup": 7, "stepDuringTime": 13)", "bye 13;clear dialogue;loop;", ""},
    };
    CompileWith();
    for (const auto& [fields, begin, end] : cases) {
        SCOPED_TRACE(fields);
        Play(TrackOf("DialogTrack", {Clip("DialogClip", 1, 2, fields)}));
        TimeAfter(3);
        director->SetTime(0);
        TimeAfter(3);
        EXPECT_EQ(Heard(), begin);
        if (begin.starts_with("bye")) Call("EndDialogue");
        director->Stop();
        EXPECT_EQ(Heard(), end);
    }

    Play(TrackOf("DialogTrack", {Clip("DialogClip", 0, 1, cases[2].fields)}));
    TimeAfter(2);
    Heard();
    engine::World::DestroyNow(director->sceneObject);
    EXPECT_EQ(Heard(), "clear dialogue;clear bubbles;");
    EXPECT_THAT(log.Lines(), testing::ElementsAre("no window"));
}

TEST_F(Story, ABubbleEndsWithItsClipOrWaitsForItsEvent) {
    CompileWith();
    Play(TrackOf("BubbleTrack",
                 {Clip("BubbleClip", 0, 1, R"("dialogContent": "short", "followObj": "nobody")"),
                  Clip("BubbleClip", 2, 3, R"("dialogContent": "long", "exitWay": "InterruptEvent", "eventName": "x")"),
                  Clip("TimelineDialogAsset", 4, 6, R"("dialogContent": "plain")")}));
    const auto pauseAt = [&](float seconds) {
        TimeAfter(seconds - director->Time());
        director->Pause();
        director->Resume();
        Step(0);
    };
    pauseAt(0.5f);
    EXPECT_EQ(Heard(), "show short;");
    TimeAfter(2);
    Send("CycleFrameEvent", "x");
    TimeAfter(1);
    Send("CycleFrameEvent", "y");
    EXPECT_EQ(Heard(), "hide;show long;");
    Send("CycleFrameEvent", "x");
    EXPECT_EQ(Heard(), "hide;");
    pauseAt(5);
    director->Stop();
    Send("CycleFrameEvent", "x");
    EXPECT_EQ(Heard(), "show plain;hide;show plain;hide;");
}

TEST_F(Story, ALoopTrackRepeatsTheSectionThatIsNamedInLowerCase) {
    CompileWith();
    Play(TrackOf("LoopTrack", {Clip("LoopClip", 2, 4, R"("behavior": { "marker": "Idle" })"),
                               Clip("LoopClip", 6, 8, R"("behavior": { "marker": "Talk" })")}) +
         "," + TrackOf("DialogTrack", {Clip("DialogClip", 3, 4, R"("talkGroup": 7, "eventParam": "talk")")}));
    EXPECT_EQ(TimeAfter(3.75f), 3.75);
    Call("EndDialogue");  // the cycle track's form
    EXPECT_EQ(TimeAfter(2.75f), 2.5);
    Send("TimelineLoopEvent", "talk");
    EXPECT_EQ(TimeAfter(3), 7);
    Send("TimelineLoopEvent", "Talk");
    EXPECT_EQ(TimeAfter(3), 10);
    Send("TimelineLoopEvent", "idle");
    EXPECT_EQ(TimeAfter(0.5f), 2.5);
    ApplicationFacade::instance().SendNotification("TimelineLoopEvent");
    EXPECT_EQ(TimeAfter(3), 5.5);
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(Story, ADialoguesEndSwitchesOrReleasesTheCycle) {
    struct {
        std::string fields;
        double atOnce, later;
    } const cases[] = {
        {R"("eventParam": "B")", 5, 6},
        {R"("eventParam": "B", "jumpTime": false)", 2.5, 5.5},
        {R"("eventParam": "b")", 2.5, 7.5},
    };
    CompileWith();
    for (const auto& [fields, atOnce, later] : cases) {
        Play(TrackOf("CycleTrack", {Clip("CycleClip", 0, 12, R"("behavior": { "circleDatas": [
                 { "marker": "A", "start": 1, "end": 3 }, { "marker": "B", "start": 5, "end": 7 } ] })")}) +
             "," + TrackOf("DialogTrack", {Clip("DialogClip", 1, 2, R"("talkGroup": 7, )" + fields)}));
        Step(0);
        Send("TimelineLoopEvent", "B");  // the loop track's form
        EXPECT_EQ(TimeAfter(4.5f), 2.5);
        Call("EndDialogue");
        EXPECT_EQ(director->Time(), atOnce);
        EXPECT_EQ(TimeAfter(5), later);
    }
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(Story, TheTimeMachineJumpsUntilItsEventAndPausesOnce) {
    const auto at = [](double time, std::string_view fields) {
        return Clip("TimeMachineClip", time, time + 0.5, fields);
    };
    CompileWith();
    Play(TrackOf("TimeMachineTrack",
                 {at(1, R"("action": "Pause", "condition": "Never")"), at(4, R"("markerLabel": "m")"),
                  at(5, R"("action": "Pause")"), at(8, R"("markerLabel": "m")"),
                  at(10, R"("action": "JumpToMarker", "condition": "Event", "markerToJumpTo": "m")"),
                  at(11, R"("action": "JumpToTime", "timeToJumpTo": 2.5)")}));
    EXPECT_EQ(TimeAfter(7), 5);
    director->Resume();
    EXPECT_EQ(TimeAfter(5), 4);
    Send("CycleFrameEvent", "n");
    EXPECT_EQ(TimeAfter(6), 4);
    Send("CycleFrameEvent", "m");
    EXPECT_EQ(TimeAfter(7), 2.5);
    EXPECT_EQ(timeline->tracks[0]->clips.back().displayName, "↩ 2.5");
}

TEST_F(Story, AButtonFiresOnceForEachPlayingOfItsClipAlsoAfterTheEnd) {
    CompileWith();
    for (const auto& [playings, heard] : {std::pair{1, "pressed;"}, {2, "pressed;pressed;"}}) {
        Play(TrackOf("ButtonTrack", {Clip("ButtonClip", 0, 1, R"("buttonObj": "a")")}));
        for (int i = 0; i < playings; ++i) {
            director->SetTime(0);
            TimeAfter(2);
        }
        director->Stop();
        Click("a");
        EXPECT_FALSE(director->Resolve("a")->ActiveSelf());
        director->Resolve("a")->SetActive(true);
        Click("a");
        EXPECT_EQ(Heard(), heard);
    }
}

TEST_F(Story, AChoiceQueuesItsTimelinesAndClosesBothButtons) {
    CompileWith();
    for (const auto& [chosen, heard] : {std::pair{"a", "guide left;pressed;"}, {"b", "guide right;pressed;"}}) {
        Play(TrackOf("TimelineChoiceButtonTrack", {Clip("TimelineChoiceButtonClip", 0, 1, R"(
            "buttonObjA": "a", "buttonObjB": "b", "parentPanel": "panel",
            "guideTimelineIdsA": ["left"], "guideTimelineIdsB": ["right"])")}));
        Step();
        for (const char* button : {chosen, "a", "b"}) Click(button);
        EXPECT_EQ(Heard(), heard);
        EXPECT_FALSE(director->Resolve("panel")->ActiveSelf());
    }
}

TEST_F(Story, AScriptHasTracksAndClipsOfItsOwn) {
    CompileWith(R"(
        class Beat : Base::Playable {
            void OnPlay() override { Hear("play"); }
            void OnPause(bool stillPlaying) override { Hear("pause " + stillPlaying); }
            void OnGraphDestroyed() override { Hear("gone"); }
        }
        class Mixer : Base::Playable {
            void OnFrame(float delta, const List@ weights) override { Hear(inputs.Count() + " " + weights[0].ToText()); }
        }
        class BeatClip : Base::ClipAsset { Playable@ CreateBehaviour(Director@ director) override { return Beat(); } }
        class BeatTrack : Base::Track { Playable@ CreateMixer(Director@ director, int inputs) override { return Mixer(); } })");
    Play("");
    director->Stop();
    timeline->tracks = {Make<engine::Track>("BeatTrack")};
    timeline->tracks[0]->clips = {{0.5, 0.75, "", Make<engine::ClipAsset>("BeatClip")}};
    director->Play();
    TimeAfter(0.75f);
    director->Stop();
    EXPECT_EQ(Heard(), "1 0;play;1 1;pause False;1 0;gone;");
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(Story, AGuidedClickIsPassedOnAndEndsItsStep) {
    CompileWith(R"(
        class Listener : Base::GuideClickComponent::IProxyListener {
            bool hasClickHandler() const override { return true; }
            void ExecuteClick(SceneObject@ go) override {
                Hear("click " + GuideClickComponent::active + " " + GuideClickComponent::currentClickParam.ToText());
                if (go.name == "faulty") throw("no such window");
            }
            void SetInteractive(bool open) override { Hear("open " + open); }
            void SkipClick() override { Hear("skip"); throw("no way round"); }
        })");
    using Setup = std::function<void(GuideClickComponent&)>;
    const std::pair<Setup, std::string> cases[] = {
        {[](auto&) {}, "click True 7;finish;"},
        {[](auto& guide) { guide.sceneObject->name = "faulty"; }, "click True 7;finish;"},
        {[](auto& guide) { guide.repeatClickHandler = [] { return true; }; }, "click True 7;"},
        {[](auto& guide) { guide.repeatClickHandler = [] { return true; }, guide.applyClick = false; }, "skip;finish;"},
        {[](auto& guide) { guide.isSlider = true; }, "click True 7;"},
        {[](auto& guide) { guide.isSlider = guide.isSliderFinish = true; }, "finish;click True 7;"},
        {[](auto& guide) { guide.proxyListener = nullptr; }, "finish;"},
        {[](auto& guide) { guide.Dispose(); }, "open True;"},
    };
    for (const auto& [setUp, heard] : cases) {
        SceneObject& widget = *engine::World::Create();
        auto& guide = *widget.Add<GuideClickComponent>();
        guide.proxyListener = Make<GuideClickComponent::IProxyListener>("Listener");
        guide.clickParam = 7;
        setUp(guide);
        widget.Send("OnDragEnd");
        widget.Send("OnClick");
        EXPECT_EQ(Heard(), heard);
        EXPECT_FALSE(GuideClickComponent::active || !GuideClickComponent::currentClickParam.IsNone());
    }
    EXPECT_THAT(log.Lines(), testing::ElementsAre("no such window", "no way round"));
}

}  // namespace
}  // namespace game
