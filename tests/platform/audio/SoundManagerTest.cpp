/*
 * Drives SoundManager with a silent clip of two seconds and a clock stepped by hand. Sounds and
 * the two music channels go by number, either given by the caller or handed out by the manager,
 * and end callbacks come from timers, which need the TimerManager that the fixture adds to the
 * world. The tests share one counter of callbacks and compare it with the rounds, stops and fades
 * that should have reported. A small component that plays music on a source of its own is tested
 * at the end.
 */
#include "platform/audio/SoundManager.h"

#include "engine/scene/World.h"
#include "foundation/threading/timers/TimerManager.h"
#include "platform/audio/AudioSourcePlayerScript.h"
#include "support/EngineTest.h"

namespace game {
namespace {

using engine::AudioSource;
using engine::World;

class SoundManagerTest : public support::EngineTest {
protected:
    SoundManagerTest() {
        World::Create("Timers")->Add<Pylon::CM::TimerManager>();
        clip->length = 2;
    }

    // An eighth of a second is exact in binary, so the steps add up without rounding and a sound
    // ends in exactly the expected step.
    void Wait(float seconds) { StepSeconds(seconds, 0.125f); }
    std::vector<AudioSource*> Sources() const { return sounds.sceneObject->AllBelow<AudioSource>(); }

    // Keeps the clip alive for the raw pointer below and must stay declared before it.
    const Ref<engine::AudioClip> owner = MakeRef<engine::AudioClip>();
    engine::AudioClip* clip = owner.Get();
    SoundManager& sounds = SoundManager::Instance();
    int calls = 0;
    SoundManager::Callback count = [this] { ++calls; };
};

TEST_F(SoundManagerTest, ASoundEndsAfterLengthAndDelayAndALoopReportsEachRound) {
    EXPECT_EQ(sounds.PlaySound(clip, 0.5f, false, 0.5f, count), 1);
    Wait(1);
    sounds.PauseAllSound();
    Wait(5);
    sounds.ResumeAllSound();
    // With the second before the pause this makes 2.375 of the 2.5 seconds of length and delay.
    // The pause does not count, and the next eighth ends the sound.
    Wait(1.375f);
    EXPECT_EQ(sounds.GetSoundVolume(1), 0.5f);
    Wait(0.125f);
    EXPECT_EQ(sounds.GetSoundVolume(1), 0);
    EXPECT_EQ(calls, 1);

    EXPECT_EQ(sounds.PlaySound(clip, 1, true, 0, count), 2);
    Wait(6);
    EXPECT_TRUE(sounds.IsPlaying(2));
    EXPECT_EQ(Sources().size(), 3u);
    EXPECT_THROW(sounds.PlaySound(nullptr, 1, false, 0, count), std::invalid_argument);
    World::Destroy(sounds.sceneObject);
    // The loop reported three rounds in its six seconds, so the count went from 1 to 4. Once the
    // scene object is gone, it must not grow further.
    Wait(6);
    EXPECT_EQ(calls, 4);
}

TEST_F(SoundManagerTest, ACallbackMayReplaceOrStopItsOwnSound) {
    // At the end of its first round this loop puts a single sound in its own place under number 7.
    // If the loop then went on, it would replace that sound again and again.
    sounds.PlaySound(
        clip, 1, true, 0, [&] { sounds.PlaySound(clip, 0.25f, false, 0, count, 7); }, 7);
    sounds.PlaySound(
        clip, 1, true, 0, [&] { sounds.StopSound(8); }, 8);
    sounds.PlayBGM(clip, 1, false, 0, [&] { sounds.PlayBGM(clip, 1, false, 0, count, 9); });
    Wait(3);
    EXPECT_EQ(sounds.GetSoundVolume(7), 0.25f);
    EXPECT_FALSE(sounds.IsPlaying(8));
    EXPECT_TRUE(sounds.IsBGMPlaying(9));
    Wait(10);
    EXPECT_EQ(calls, 2);
    for (const AudioSource* source : Sources()) EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundManagerTest, AChannelObeysItsOwnIdAndStillReportsTheEndAfterAStop) {
    const int first = sounds.PlayBGM(clip, 1, false, 0, count), second = sounds.PlayBGM2(clip, 1, true, 0, {});
    // This number belongs to the second channel, so the call changes neither: the first goes on
    // here, and the second is still playing further down.
    sounds.PauseBGM(second);
    EXPECT_TRUE(sounds.IsBGMPlaying(first));
    EXPECT_FALSE(sounds.IsBGMPlaying(second));
    sounds.StopBGM(first);
    Wait(2);
    EXPECT_EQ(calls, 1);
    // -1 stands for whatever the channel is playing.
    EXPECT_TRUE(sounds.IsBGM2Playing(-1));
    sounds.StopAllSound();
    EXPECT_FALSE(sounds.IsBGM2Playing(-1));
}

TEST_F(SoundManagerTest, AFadeWaitsWhileItsMusicIsPaused) {
    sounds.TweenVolumeBGM(0, 1, 1, count);
    Wait(0.5f);
    sounds.PauseBGM(-1);
    Wait(1);
    EXPECT_EQ(sounds.GetCurrentBGMVolume(), 0.5f);
    sounds.ResumeBGM(-1);
    Wait(2);
    EXPECT_EQ(sounds.GetCurrentBGMVolume(), 1);
    // Two fades start together, yet one callback is added. The later fade wins, and with no
    // duration it goes straight to 0.25.
    sounds.TweenVolumeBGM(0.5f, 0.5f, 1, count);
    sounds.TweenVolumeBGM(1, 0.25f, 0, count);
    Wait(2);
    EXPECT_EQ(sounds.GetCurrentBGMVolume(), 0.25f);
    EXPECT_EQ(calls, 2);
}

TEST_F(SoundManagerTest, ASourceThatWasFreedWhileMutedIsHeardAgain) {
    sounds.PlaySound(clip, 1, false, 0, {});
    sounds.MuteAll(true, false);
    EXPECT_FALSE(sounds.IsPlaying(sounds.PlaySound(clip, 1, false, 0, count)));
    Wait(2);
    EXPECT_EQ(calls, 1);
    sounds.MuteAll(false, false);
    // Two sounds, so that both freed sources are taken again, including the one that was muted.
    for (int i = 0; i < 2; ++i) sounds.PlaySound(clip, 1, false, 0, {});
    for (const AudioSource* source : Sources()) EXPECT_FALSE(source->mute);
}

TEST_F(SoundManagerTest, TheMusicComponentDoesNotRestartWhatPlays) {
    SceneObject* object = World::Create("Music");
    auto* player = object->Add<AudioSourcePlayerScript>();
    EXPECT_THROW(player->PlayMusic(clip, 1, false), std::invalid_argument);
    player->musicPlayer = object->Add<AudioSource>();
    // The second call finds the music playing and lets it run to its end at two seconds, where the
    // time falls back to 0. The third call starts it afresh.
    for (const float time : {1.0f, 0.0f, 1.0f}) {
        player->PlayMusic(clip, 1, false);
        Wait(1);
        EXPECT_EQ(player->musicPlayer->Time(), time);
    }
}

}  // namespace
}  // namespace game
