#include "ScriptingTest.h"
#include "engine/scene/World.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "map/units/figures/AnimationConfig.h"
#include "map/units/story/StoryScripts.h"

namespace game {
namespace {

class UnitScripts : public ScriptingTest {
protected:
    std::string Heard() { return domain.FindClass("")->FindField("heard").Get().ToText(); }
};

TEST_F(UnitScripts, EachCallOfAStoryArrivesWithItsArguments) {
    Compile(R"(
        string heard;
        void Hear(const string&in what) { heard += what + ";"; }
        namespace DialogHelper {
            void EasyStart(int group, Action@ ended) { Hear("talk " + group); ended(); }
            void StartAuto(List@ queue, const Value&in step, Action@ ended, bool last) {
                Hear("auto " + queue.Count() + " " + step.TypeName() + " " + step.ToText() + " " + last);
                ended();
            }
            void ClearDialog() { Hear("clear dialogue"); }
        }
        namespace TimelineDialogFactory {
            void ShowDialog(SceneObject@ follow, Transform@ context) { Hear("show " + follow.name + " " + (context !is null)); }
            void HideDialog(SceneObject@ follow) { Hear("hide " + (follow is null)); }
            void ClearDialog() { Hear("clear bubbles"); }
        }
        namespace CityWallHelper { void CityWallDoorChange(int state) { Hear("door " + state); } }
        namespace NoviceGuideUtils { void AddTimelineGuideAndPlay(List@ ids) { Hear("guide " + ids[0].ToText()); } })");
    HotFixUtilHelper::Init();
    SceneObject& hero = *engine::World::Create("hero");
    const auto list = MakeRef<engine::List>();
    list->items = {Value(7)};
    int ends = 0;
    const auto ended = [&] { ++ends; };

    hero.Add<AnimationEventManager>()->ShowDialog(9100001, ended);
    StoryScripts::StartDialogue(list, {}, ended);
    StoryScripts::StartDialogue(list, 1.5f, ended);
    StoryScripts::ClearDialogue();
    StoryScripts::ShowBubble(&hero, hero.transform);
    StoryScripts::HideBubble(nullptr);
    StoryScripts::ClearBubbles();
    StoryScripts::ChangeCityDoor(1);
    StoryScripts::PlayGuides(list);
    EXPECT_EQ(Heard(),
              "talk 9100001;auto 1 int32 -1 True;auto 1 float 1.5 True;clear dialogue;show hero True;hide True;"
              "clear bubbles;door 1;guide 7;");
    EXPECT_EQ(ends, 3);
}

TEST_F(UnitScripts, EachAnimatorHasItsOwnObjectOfAScriptsStateBehaviour) {
    Compile(R"(
        string heard;
        class Counter : Base::StateBehaviour {
            int frames;
            void OnEnter(Animator@ animator, const StateInfo@ info) override { heard += "enter;"; }
            void OnUpdate(Animator@ animator, const StateInfo@ info) override { if (++frames == 2) animator.Play("b"); }
            void OnExit(Animator@ animator, const StateInfo@ info) override { heard += "exit " + frames + ";"; }
        }
        void Main() {
            AnimatorState a, b;
            a.name = "a";
            b.name = "b";
            a.behaviours.Add(Counter());
            AnimatorController controller;
            controller.states.Add(a);
            controller.states.Add(b);
            for (int i = 0; i < 2; ++i) @World::Create().Add<Animator>().controller = controller;
        })");
    ASSERT_EQ(FailureOf("Main"), "");
    StepFrames(5);
    EXPECT_EQ(Heard(), "enter;enter;exit 2;exit 2;");
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

}  // namespace
}  // namespace game
