#include "engine/assets/Assets.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/timeline/Director.h"
#include "support/EngineTest.h"

namespace engine {
namespace {

std::string stageNotes;
std::function<void(Playable& mixer, float delta, std::span<const float> weights)> mix;

// Notes "+a" at the entry, "~a" at a pause, "-a" at the exit and "!a" at its end.
struct Actor : Playable {
    explicit Actor(std::string part) : part(std::move(part)) {}

    void OnPlay() override { stageNotes += "+" + part; }
    void OnPause(bool stillPlaying) override { stageNotes += (stillPlaying ? "~" : "-") + part; }
    void OnGraphDestroyed() override { stageNotes += "!" + part; }

    std::string part;
};

struct Mixer : Playable {
    void OnFrame(float delta, std::span<const float> weights) override {
        if (mix) mix(*this, delta, weights);
    }
};

}  // namespace

struct ActorClip : ClipAsset {
    Ref<Playable> CreateBehaviour(Director&) override { return MakeRef<Actor>(part); }

    std::string part;
    BOOST_DESCRIBE_CLASS(ActorClip, (ClipAsset), (part), (), ())
};

struct MixedTrack : Track {
    Ref<Playable> CreateMixer(Director&, int) override { return MakeRef<Mixer>(); }

    BOOST_DESCRIBE_CLASS(MixedTrack, (Track), (), (), ())
};

namespace {

class TrackTest : public support::OwnContentTest {
protected:
    TrackTest() {
        Types::Add<ActorClip, MixedTrack>();
        temporaryContent.Write("story.asset", R"({"type": "TimelineAsset", "tracks": [
            {"type": "MixedTrack", "clips": [{"start": 1, "end": 2, "asset": {"type": "ActorClip", "part": "a"}},
                                             {"start": 2, "end": 4, "asset": {"type": "ActorClip", "part": "b"}}]},
            {"clips": [{"start": 1, "end": 3, "asset": {"type": "AnimationClipAsset", "target": "hero", "clip": {
                "length": 2, "curves": [{"member": "LocalPosition", "keys": [[0, 0], [2, 10]]}]}}}]}]})");
        director = World::Copy(*MakeTemplate(R"({"name": "scene", "children": [{"name": "figure"}], "components": [
            {"type": "Director", "timeline": "story", "playWhenCreated": true, "references": {"hero": "figure"}}]})"))
                       ->Get<Director>();
    }

    std::string Noted(float seconds) {
        Step(seconds);
        return std::exchange(stageNotes, {});
    }
    float HeroX() { return director->transform->Find("figure")->LocalPosition().x; }

    Weak<Director> director;
};

TEST_F(TrackTest, ClipsHearOfEntriesPausesAndExits) {
    EXPECT_EQ(Noted(0.5f), "");
    EXPECT_EQ(Noted(1), "+a");
    EXPECT_EQ(HeroX(), 2.5f);
    director->Pause();
    EXPECT_EQ(Noted(1), "~a");
    director->Resume();
    EXPECT_EQ(Noted(0.25f), "+a");
    EXPECT_EQ(Noted(0.25f), "-a+b");

    director->SetTime(1);
    EXPECT_EQ(HeroX(), 5);
    director->Evaluate();
    EXPECT_EQ(HeroX(), 0);
    World::DestroyNow(director->sceneObject);
    EXPECT_EQ(Noted(1), "-b+a-a!a!b");
}

TEST_F(TrackTest, ALongStepPassesOverNoClip) {
    EXPECT_EQ(Noted(10), "+a-a+b-b!a!b");
    EXPECT_EQ(HeroX(), 10);
    EXPECT_EQ(director->Time(), 4);
}

TEST_F(TrackTest, AMixerLoopsTheLastSectionByItsOwnClock) {
    float timer = 0;
    mix = [&timer](Playable& mixer, float delta, std::span<const float>) {
        if ((timer += delta) >= 4) mixer.director->SetTime(timer = 2);
    };
    StepFrames(100, 0.3f);
    EXPECT_TRUE(director->IsPlaying());
    EXPECT_EQ(Noted(0), "+a-a+b");
    mix = {};
    EXPECT_EQ(Noted(2), "-b!a!b");
}

TEST_F(TrackTest, AMixerPausesOrStopsInAClip) {
    mix = [](Playable& mixer, float, std::span<const float> weights) {
        if (weights[0] > 0) mixer.director->Pause();
    };
    EXPECT_EQ(Noted(3), "+a~a");
    EXPECT_EQ(director->Time(), 1);

    mix = [](Playable& mixer, float, std::span<const float>) { mixer.director->Stop(); };
    director->Resume();
    EXPECT_EQ(Noted(0.5f), "+a-a!a!b");
    EXPECT_EQ(director->Time(), 0);
}

}  // namespace
}  // namespace engine
