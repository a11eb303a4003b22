#include "engine/assets/Assets.h"
#include "engine/media/AudioSource.h"
#include "engine/media/VideoPlayer.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "support/EngineTest.h"

namespace engine {
namespace {

class MediaTest : public support::EngineTest {
protected:
    MediaTest() {
        source->clip = Assets::Make<AudioClip>();
        source->clip->length = 1;
    }

    AudioSource* source = World::Create()->Add<AudioSource>();
};

TEST_F(MediaTest, ASoundLastsItsLengthInUnscaledTimeWithoutItsPauses) {
    Clock::scale = 0;
    source->PlayAfter(0.5f);
    Step(1);
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    Step(10);
    source->Resume();
    Step(0.25f);
    EXPECT_EQ(source->Time(), 0.75f);
    Step(0.25f);
    EXPECT_FALSE(source->IsPlaying());
    source->loop = true;
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(MediaTest, ALoopFinishesItsRoundAndAnInactiveSourceIsSilent) {
    source->loop = true;
    source->Play();
    Step(5.5f);
    source->loop = false;
    EXPECT_TRUE(source->IsPlaying());
    Step(0.5f);
    EXPECT_FALSE(source->IsPlaying());

    source->PlayOnce(source->clip);
    EXPECT_TRUE(source->IsPlaying());
    source->sceneObject->SetActive(false);
    source->Play();
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(MediaTest, AVideoIsPreparedAFrameLaterIfItsFileExists) {
    auto* video = World::Create()->Add<VideoPlayer>();
    video->address = "file://" + (dataFolder / "a.mp4").string();
    video->Play();
    StepFrames(2);
    EXPECT_FALSE(video->IsPrepared());

    dataFolder.Write("a.mp4", "video");
    video->Play();
    EXPECT_FALSE(video->IsPrepared());
    Step();
    Step(2);
    EXPECT_TRUE(video->IsPlaying());
    EXPECT_NEAR(video->Time(), 2, 1e-6);
}

}  // namespace
}  // namespace engine
