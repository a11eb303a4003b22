/*
 * Plays sounds from the default test content through AudioFacade and follows them from the request
 * over loading to the end callback. A sound counts as playing from the moment it is asked for, and
 * its clip may arrive frames later. Source objects are pooled, so much here checks that nothing of
 * one sound, be it a callback, a fade or a late clip, reaches the next sound on the same source.
 * The clock moves only when a test steps it, and FinishLoads brings in the pending clips.
 */
#include "platform/audio/AudioFacade.h"

#include "engine/device/Prefs.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/tweens/WidgetTweens.h"
#include "foundation/events/ApplicationFacade.h"
#include "platform/audio/AudioClips.h"
#include "platform/audio/AudioTypes.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"
#include "resources/caches/RefCacheFacade.h"
#include "support/ResourceTest.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using Audio = AudioFacade;

// The default content has "ui_click" of a quarter second, and "bgm_city" and "bgm_world" of 30 and 45 seconds.
class AudioFacadeTest : public support::ResourceTest {
protected:
    AudioFacadeTest() : ResourceTest(Content::Default) {}

    Audio::Callback Count() {
        return [this] { ++completed; };
    }
    // Counts the source objects under the audio manager, whether they are playing or wait in the
    // pool.
    static size_t Sources() { return Audio::audioManager()->Children().size(); }

    int completed = 0;
};

TEST_F(AudioFacadeTest, ASoundPlaysToItsEndAndItsSourceServesTheNext) {
    const auto click = Audio::PlayOnce3D("ui_click", {1, 2, 3}, false, false, Count(), 0, 0, 0.5f);
    EXPECT_TRUE(Audio::IsPlaying("ui_click"));
    FinishLoads();
    EXPECT_TRUE(click->source->IsPlaying());
    EXPECT_EQ(click->source->volume, 0.5f);
    EXPECT_EQ(click->source->spatialBlend, 1);
    EXPECT_EQ(click->sourceObject->transform->Position(), Vector3(1, 2, 3));
    // This fade would last ten seconds, far longer than the sound. It must end with the sound, or
    // it would go on turning down whatever the source plays next.
    const Weak<engine::VolumeTween> fade = engine::VolumeTween::Begin(*click->sourceObject, 10, 0);
    StepSeconds(0.25f);
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(Audio::IsPlaying("ui_click"));
    EXPECT_FALSE(fade);

    // The same data object comes back from the pool, now flat instead of placed in space. The
    // callback of its first use must not run again, so the count stays at 1.
    EXPECT_EQ(Audio::PlayOnce("ui_click"), click);
    EXPECT_TRUE(click->source->IsPlaying()) << "the clip is cached";
    EXPECT_EQ(click->source->spatialBlend, 0);
    StepSeconds(1);
    EXPECT_EQ(completed, 1);
}

TEST_F(AudioFacadeTest, AMissingClipEndsAfterTwoSecondsAndALoopNever) {
    EXPECT_FALSE(Audio::PlayOnce(""));
    EXPECT_FALSE(Audio::PlayLong(std::nullopt));
    Audio::PlayOnce("absent", false, false, Count());
    const auto loop = Audio::PlayOnce("ui_click", true, false, Count());
    // Without a clip there is no length to wait for, and the sound ends after two seconds: not yet
    // at 1.9, but by 2.2.
    StepSeconds(1.9f);
    EXPECT_EQ(completed, 0);
    StepSeconds(0.3f);
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(loop->source->IsPlaying());
    Audio::StopSound(loop.Get());
    // A second stop of the same sound must do nothing, and neither stop counts as reaching the
    // end.
    Audio::StopSound(loop.Get());
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(loop->source->IsPlaying());
}

TEST_F(AudioFacadeTest, ALoadThatWasDroppedDoesNotSilenceItsNameForGood) {
    Audio::PlayOnce("ui_click");
    ResourceFacade::instance().Update();
    // Drops the load while it is under way, so the clip of the first request never arrives.
    ResourceManager::Instance().Clear();
    Audio::ClearAll();
    StepSeconds(1);

    Audio::PlayOnce("ui_click", false, false, Count());
    FinishLoads();
    // One second is enough for the quarter-second clip but less than the two seconds after which a
    // missing clip ends, so the count proves that the clip was loaded again.
    StepSeconds(1);
    EXPECT_EQ(completed, 1);
}

TEST_F(AudioFacadeTest, CountAndIntervalLimitASoundOfOneName) {
    // Allows up to countLimit sounds of the name, and a new one no sooner than 500 milliseconds
    // after the oldest that still plays. The clip of 30 seconds outlasts the test, so none ends by
    // itself.
    const auto play = [](int countLimit) { return Audio::PlayOnce("bgm_city", false, false, {}, countLimit, 500); };
    Audio::PlayOnce("ui_click");
    Step();
    const auto first = play(2);
    Step(0.1f);
    EXPECT_FALSE(play(2)) << "too soon";
    // Now 600 milliseconds have passed since the first sound, which allows the second.
    Step(0.5f);
    EXPECT_TRUE(play(2));
    EXPECT_FALSE(play(2)) << "too many";
    Audio::StopSound(first.Get());
    EXPECT_FALSE(play(2)) << "the second is the oldest now";
    // A count limit of 0 switches off the interval as well, although 500 is still passed.
    EXPECT_TRUE(play(0));
}

TEST_F(AudioFacadeTest, ANewerSoundInterruptsOnlyThoseThatHaveTheirClip) {
    // The fourth argument lets newer sounds interrupt this one. The first click comes while the
    // music has no clip yet and leaves it alone, and the second, after loading, ends it.
    const auto music = Audio::PlayLong("bgm_city", false, 0, true, Count());
    Audio::PlayOnce("ui_click");
    FinishLoads();
    EXPECT_TRUE(music->source->IsPlaying());
    Audio::PlayOnce("ui_click");
    EXPECT_FALSE(Audio::IsPlaying("bgm_city"));
    // Longer than the 30 seconds of the clip: an interrupted sound does not report an end later
    // either.
    StepSeconds(31, 1);
    EXPECT_EQ(completed, 0);
}

TEST_F(AudioFacadeTest, ALongSoundIsOnePerNameAndStandsStillWhilePaused) {
    const auto music = Audio::PlayLong("bgm_city", false, 0, false, Count(), 0, 0.5f);
    // The name is already playing, so the running sound is returned and the new arguments are
    // ignored. It keeps its volume and still ends, although a loop is asked for here.
    EXPECT_EQ(Audio::PlayLong("bgm_city", true), music);
    EXPECT_EQ(Audio::GetAudioVolume("bgm_city"), 0.5f);
    Audio::Pause("bgm_city");
    FinishLoads();
    EXPECT_FALSE(music->source->IsPlaying()) << "paused while it was loading";
    Audio::Resume("bgm_city");
    // 20 seconds before the pause and 9 after it make 29 of 30, and the 60 in between do not
    // count. The last second then ends the sound.
    StepSeconds(20, 1);
    Audio::Pause("bgm_city");
    StepSeconds(60, 1);
    Audio::Resume("bgm_city");
    StepSeconds(9, 1);
    EXPECT_TRUE(music->source->IsPlaying());
    EXPECT_EQ(completed, 0);
    Step(1);
    EXPECT_EQ(completed, 1);
}

TEST_F(AudioFacadeTest, ALateClipDoesNotReachTheSourcesNextSound) {
    Audio::PlayOnce("ui_click");
    FinishLoads();
    Audio::ClearAll();
    const auto stopped = Audio::PlayLong("bgm_city");
    // Returns the source to the pool while its clip is still loading. The click takes over that
    // source, and the music's clip must not replace the click's when it arrives.
    Audio::Stop("bgm_city");
    const auto click = Audio::PlayOnce("ui_click", false, false, Count());
    ASSERT_EQ(click, stopped);
    FinishLoads();
    EXPECT_EQ(click->length(), 0.25f);
    StepSeconds(0.2f);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(Sources(), 1u);
}

TEST_F(AudioFacadeTest, ClipsAreUnloadedAMinuteAfterTheirLastSound) {
    const auto loop = Audio::PlayOnce("bgm_world", true);
    for (int i = 0; i < 3; ++i) Audio::PlayOnce("ui_click");
    // Stopped before its clip has arrived, so the load has to give up its hold on the clip once it
    // ends.
    Audio::StopSound(Audio::PlayOnce("bgm_city").Get());
    for (int i = 0; i < 2; ++i) {  // before the loads have ended, and after
        AudioClips::ReleaseClip(AudioClips::LoadClip("ui_click"));
        StepSeconds(1);
    }
    for (int i = 0; i < 40; ++i) {
        RefCacheFacade::instance().Tick();
        Step(RefCacheFacade::TICK_INTERVAL);
    }
    // The loop still holds its clip, which therefore outlasts the same wait that unloads the other
    // two.
    const auto isLoaded = [](const char* path) {
        return ResourceFacade::instance().HasObject(path, ResourceType::AudioClip);
    };
    EXPECT_FALSE(isLoaded("Audios/ui_click"));
    EXPECT_FALSE(isLoaded("Audios/bgm_city"));
    EXPECT_TRUE(isLoaded("Audios/bgm_world"));
    EXPECT_TRUE(loop->source->IsPlaying());
}

TEST_F(AudioFacadeTest, ACallbackMayStartReplaceAndStopSoundsItsOwnToo) {
    using Sound = Ref<AudioSourceData>;
    const std::pair<const char*, std::function<void(const Sound&)>> cases[] = {
        {"nothing", [](const Sound&) {}},
        {"StopSound", [](const Sound& own) { Audio::StopSound(own.Get()); }},
        {"Stop", [](const Sound&) { Audio::Stop("ui_click"); }},
        {"ClearAll", [](const Sound&) { Audio::ClearAll(); }},
        {"an interruption", [](const Sound&) { Audio::StopSound(Audio::PlayOnce("absent").Get()); }},
    };
    for (const auto& [name, first] : cases) {
        SCOPED_TRACE(name);
        completed = 0;
        Sound own;
        std::vector<Sound> followers;
        // By the time the callback runs, its source must be ready for reuse, whatever the callback
        // does to its own sound first.
        own = Audio::PlayLong("ui_click", false, 0, true, [&, &first = first] {
            first(own);
            // Enough to empty the pool, so that one of them gets the source that is calling.
            for (size_t left = Sources() + 1; left > 0; --left) {
                followers.push_back(Audio::PlayOnce("ui_click", false, false, Count()));
            }
            // An exception from a callback must not stop the sounds it has started or keep the
            // finished one in the lists.
            throw std::runtime_error("and then it fails");
        });
        ASSERT_TRUE(StepUntil([&] { return !followers.empty(); }, 0.05f));
        // Exactly one follower got the calling source: with none it would have been lost, and with
        // two it would have been in the pool twice.
        EXPECT_THAT(followers, Contains(own).Times(1));
        EXPECT_THAT(Audio::GetAudioSourceDataListByAudioName("ui_click"), UnorderedElementsAreArray(followers));
        for (const Sound& follower : followers) EXPECT_TRUE(follower->source->IsPlaying());
        StepSeconds(0.3f);
        EXPECT_EQ(completed, std::ssize(followers));
        EXPECT_FALSE(Audio::IsPlaying("ui_click"));
    }
}

TEST_F(AudioFacadeTest, SwitchesAndVolumesReachTheirKindAndOutlastARestart) {
    // The second argument says whether the setting is stored. The later calls with false take
    // effect at once but are gone after the restart.
    Audio::SetSoundEnabled(false, true);
    const auto sound = Audio::PlayOnce("bgm_world", false, false, {}, 0, 0, 0.1f);
    const auto music = Audio::PlayLong("bgm_city");
    FinishLoads();
    EXPECT_TRUE(sound->source->mute);
    EXPECT_FALSE(music->source->mute);
    Audio::SetSoundEnabled(true, false);
    EXPECT_FALSE(sound->source->mute);

    Audio::SetSoundVolume(0.5f, true);
    Audio::SetActionVolume(0.5f);
    Audio::SetActionVolume(0.5f);
    // SetSoundVolume replaced the initial 0.1 by 0.5, and each SetActionVolume halves what is
    // there: 0.5 to 0.25 to 0.125. The music went from 1 to 0.25 in the same way.
    EXPECT_EQ(sound->source->volume, 0.125f);
    EXPECT_EQ(music->source->volume, 0.25f);
    Audio::SetAudioVolume("bgm_world", 7);
    EXPECT_EQ(sound->source->volume, 0.5f);

    Audio::SetMusicVolume(0.3f, false);
    RestartEngine();
    // Ending the singletons makes the facade start again from the stored settings.
    Singletons::EndAll();
    EXPECT_FALSE(Audio::GetSoundEnabled());
    EXPECT_EQ(Audio::GetSoundVolume(), 0.5f);
    EXPECT_EQ(Audio::GetMusicVolume(), 1);
}

TEST_F(AudioFacadeTest, ScriptsPlaySoundsAndAreAskedTo) {
    std::vector<Value> asked;
    ApplicationFacade::instance().RegisterObserver("PlayAudioByMusicName", this, [&](engine::Notification& heard) {
        asked = heard.body.As<Ref<engine::List>>()->items;
    });
    Audio::PlayAudioByMetaMusicName("boom", 2, {1, 2, 3}, 40);
    EXPECT_THAT(asked, ElementsAre("boom", 2, Vector3(1, 2, 3), 40.0f));

    AddAudioTypes();
    engine::Domain domain;
    domain.AddListedTypes();
    support::CompileScript(domain, R"(
        void Next() { AudioFacade::PlayLong("bgm_city", true, 0, false, null, 0, 0.5f).nextStatusTime = 3; }
        void Click() { AudioFacade::PlayOnce("ui_click", false, false, Next, 0, 0, 1); })");
    support::CallScript(domain, "Click");
    // The click lasts a quarter second, so by now its end has called Next, a script function
    // passed as the callback, and the music has started.
    StepSeconds(0.5f);
    EXPECT_EQ(Audio::GetAudioVolume("bgm_city"), 0.5f);
    EXPECT_EQ(Audio::PlayLong("bgm_city")->nextStatusTime, 3);
}

}  // namespace
}  // namespace game
