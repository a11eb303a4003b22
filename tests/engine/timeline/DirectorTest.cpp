#include "engine/timeline/Director.h"

#include "engine/assets/Assets.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/World.h"
#include "support/EngineTest.h"

namespace engine {

struct Prompter : Component {
    void Cue(const std::string& line) {
        heard += line;
        if (const auto react = reaction) react();
    }

    std::string heard;
    std::function<void()> reaction;
    BOOST_DESCRIBE_CLASS(Prompter, (Component), (Cue), (), ())
};

namespace {

class DirectorTest : public support::OwnContentTest {
protected:
    DirectorTest() {
        Types::Add<Prompter>();
        temporaryContent.Write("story.asset", R"({"type": "TimelineAsset", "duration": 3, "marks": [
            {"time": 3, "method": "Cue", "argument": "d"}, {"time": 1, "method": "Cue", "argument": "b"},
            {"time": 1, "method": "Cue", "argument": "c"}, {"time": 0, "method": "Cue", "argument": "a"}]})");
        director->timeline = Assets::Load<TimelineAsset>("story");
        director->onStopped.Add([this](Director&) { prompter->heard += "."; }).Keep();
        director->Play();
    }

    Director* director = World::Create()->Add<Director>();
    Ref<Prompter> prompter = director->sceneObject->Add<Prompter>();
};

TEST_F(DirectorTest, ALongStepCallsEveryMarkAndStopsAtTheEnd) {
    StepFrames(2, 10);
    EXPECT_EQ(prompter->heard, "abcd.");
    EXPECT_EQ(director->Time(), 3);

    director->Play();
    Step(0.5f);
    director->Stop();
    director->Stop();
    EXPECT_EQ(prompter->heard, "abcd.a.");
}

TEST_F(DirectorTest, PausingInAMarkHoldsTheTimeThere) {
    Step(0.5f);
    prompter->reaction = [this] { director->Pause(); };
    StepFrames(2, 2);
    EXPECT_EQ(prompter->heard, "ab");
    EXPECT_EQ(director->Time(), 1);

    prompter->reaction = {};
    director->Resume();
    Step(1);
    EXPECT_EQ(prompter->heard, "abc");
}

TEST_F(DirectorTest, AMarkMayJumpOrDestroyTheDirector) {
    prompter->reaction = [this] { director->SetTime(2); };
    Step(10);
    EXPECT_EQ(director->Time(), 2);

    prompter->reaction = [this] { World::DestroyNow(director->sceneObject); };
    StepFrames(2, 10);
    EXPECT_EQ(prompter->heard, "ad");
}

}  // namespace
}  // namespace engine
