/*
 * Checks the puzzle's sound on two levels. The first group of tests sends game events to a
 * ZAudioLogic in the scene and looks at which clips can be heard afterwards; the second calls
 * ZAudioManager directly, with a small audio table and clips written for the test. Both read the
 * result from the audio sources below the manager's scene object. Time passes only through the
 * Step calls, so clip lengths, intervals and fades are measured against those steps.
 */
#include "engine/scene/World.h"
#include "foundation/events/ZEventManager.h"
#include "puzzle/audio/ZAudioLogic.h"
#include "puzzle/audio/ZAudioManager.h"
#include "puzzle/core/framework/ZLocalizationManager.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/events/SettingEvents.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using namespace GameEvents;
using engine::AudioSource;
using engine::World;

class PuzzleAudio : public support::EngineTest {
protected:
    explicit PuzzleAudio(Content content = Content::Default) : EngineTest(content) {}
    // The managers are singletons, so they are ended here to keep sounds, pauses and settings of
    // one test out of the next.
    ~PuzzleAudio() override { Singletons::EndAll(); }

    static ZAudioManager& Player() { return ZAudioManager::Instance(); }
    static void Send(Ref<ZGameEvent> event) { ZEventManager::Instance().Send(std::move(event)); }

    // The clips that are heard, by name.
    static std::vector<std::string> Heard() {
        std::vector<std::string> names;
        // A clip that plays on two sources is listed twice, which the tests of repeated sounds
        // rely on.
        for (const AudioSource* source : Player().sceneObject->AllBelow<AudioSource>()) {
            if (source->IsPlaying()) names.push_back(source->clip->name);
        }
        return names;
    }

    support::LogCapture log;
};

class ZAudioLogicTest : public PuzzleAudio {
protected:
    // The tables come first, as the logic finds its sounds by the names in them. The step gives
    // the new component a frame before a test sends its events.
    ZAudioLogicTest() {
        ZTableManager::Instance().LoadTables("Tables/0");
        World::Create("Logic")->Add<ZAudioLogic>();
        Step(1);
    }
};

// Each place holds a pause of its own. After the game lets go, the ad still holds the music, and
// even switching the music on in the settings does not override that.
TEST_F(ZAudioLogicTest, TheLevelsMusicWaitsForEveryPlaceThatPausedIt) {
    ZEventManager::Instance().Send<EraseStartGame>();
    EXPECT_THAT(Heard(), ElementsAre("music_match"));
    Send(PauseMusic::Create(true, WhereSwitchMusic::ad));
    Send(PauseMusic::Create(true, WhereSwitchMusic::game));
    Send(PauseMusic::Create(false, WhereSwitchMusic::game));
    Send(ZSettingEvents::MusicEnabled::Create(true));
    EXPECT_THAT(Heard(), IsEmpty());
    Send(PauseMusic::Create(false, WhereSwitchMusic::ad));
    EXPECT_THAT(Heard(), ElementsAre("music_match"));
}

// The request made while the music is off has to be remembered, since nothing asks again after the
// switch.
TEST_F(ZAudioLogicTest, MusicAskedForWhileItIsOffStartsWithTheSwitch) {
    Send(ZSettingEvents::MusicEnabled::Create(false));
    ZEventManager::Instance().Send<EraseStartChallenge>();
    StepFrames(3);
    EXPECT_THAT(Heard(), IsEmpty());
    Send(ZSettingEvents::MusicEnabled::Create(true));
    EXPECT_THAT(Heard(), ElementsAre("music_match"));
}

TEST_F(ZAudioLogicTest, TheChallengesMusicWaitsUntilTheGameHasPausedTheLevels) {
    ZEventManager::Instance().Send<EraseStartGame>();
    Send(PlayChallengeMusic::Create());
    EXPECT_THAT(Heard(), IsEmpty());
    // A pause and its release by the game clear the way; the first request alone only silenced the
    // level's music.
    for (const bool pause : {true, false}) Send(PauseMusic::Create(pause, WhereSwitchMusic::game));
    Send(PlayChallengeMusic::Create());
    EXPECT_THAT(Heard(), ElementsAre("music_challenge"));
}

// Callbacks run in the middle of the manager's own work, so it must bear being changed, and even
// destroyed, from inside one.
TEST_F(ZAudioLogicTest, ACallbackMayStartAndStopSoundsAndEndTheGame) {
    const auto drop = [](std::function<void()> then) { Send(PlaySound::Create("m_drop", 1.0f, then, false)); };
    std::vector<size_t> heard;
    drop([&] {
        drop([&] {
            Player().RelaseAllAudios();
            ZSingletonManager::Destroy();
            heard.push_back(Heard().size());
        });
        heard.push_back(Heard().size());
        Send(StopSound::Create("m_drop"));
        heard.push_back(Heard().size());
    });
    StepSeconds(1);
    // Three entries prove that both callbacks ran. The 1 is the second drop, playing while the
    // callback of the first is still running; the zeros are the counts after the stop and after
    // the release of all sounds.
    EXPECT_THAT(heard, ElementsAre(1, 0, 0));
    EXPECT_FALSE(World::FindFirst<ZAudioLogic>());
}

TEST_F(ZAudioLogicTest, NothingPlaysForAnUnknownNameOrWithTheSoundOff) {
    Send(PlaySound::Create("m_absent", 1.0f, nullptr, false));
    EXPECT_THAT(log.Lines(), Contains("Audio named m_absent is not in audio table"));
    Send(ZSettingEvents::SoundEnabled::Create(false));
    // This name is in the table, so the silence is due to the setting alone.
    Send(PlaySound::Create("m_drop", 1.0f, nullptr, false));
    EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(ZAudioLogicTest, AButtonsSoundIsARowOfTheAudioTable) {
    Send(PlaySound::Create(ButtonSound::Button));
    EXPECT_THAT(Heard(), ElementsAre("m_drop"));
    EXPECT_EQ(PlaySound::Create(ButtonSound::None)->audioName, "");
}

class ZAudioManagerTest : public PuzzleAudio {
protected:
    // The values are the ids of the table rows below, 1 to 6, so both lists must be changed
    // together.
    enum { pair = 1, strictPair, rare, voice, music, late };

    ZAudioManagerTest() : PuzzleAudio(Content::Temporary) {
        temporaryContent.Write("Prefabs/Audio/BaseAudio.template",
                               R"({"name": "BaseAudio", "components": [{"type": "AudioSource"}]})");
        // There is no clip for "late", so that row 6 can show what happens when a clip is missing
        // at first.
        for (const char* name : {"pop", "hello", "hello_de", "theme"}) WriteClip(name);
        // Rows 1 and 2 differ only in "overrun", which makes a busy sound refuse a new start
        // instead of taking over a source.
        ZTableManager::Instance().GetAudio().LoadTable(R"([
            {"id": 1, "type": 1, "resource": "pop", "max_count": 2},
            {"id": 2, "type": 1, "resource": "pop", "max_count": 2, "overrun": 1},
            {"id": 3, "type": 1, "resource": "pop", "max_count": 3, "min_interval": 200, "scenes": 2},
            {"id": 4, "type": 1, "resource": "hello", "max_count": 2, "is_localization": 1},
            {"id": 5, "type": 0, "resource": "theme", "max_count": 1},
            {"id": 6, "type": 0, "resource": "late", "max_count": 1, "scenes": 1}])");
        Player().PreloadAllAudio();
        Step(1);
    }

    // Every clip lasts one second; the steps in the tests are chosen to end before or after that.
    void WriteClip(const std::string& name) {
        temporaryContent.Write("Sound/" + name + ".asset", R"({"type": "AudioClip", "length": 1})");
    }
};

TEST_F(ZAudioManagerTest, ABusySoundTakesOverItsOldestSourceUnlessItsRowForbids) {
    const AudioSource* oldest = Player().PlayAudio(pair);
    EXPECT_NE(Player().PlayAudio(pair), oldest);
    // Two sources are allowed, so the third start gets the first one back.
    EXPECT_EQ(Player().PlayAudio(pair), oldest);

    // The loop is the oldest source and never ends. Only the oldest is considered for reuse, so
    // the start after two seconds is refused although the second source is free by then.
    const AudioSource* loop = Player().PlayAudio(strictPair, 1, {}, true);
    EXPECT_TRUE(Player().PlayAudio(strictPair));
    StepSeconds(2);
    EXPECT_FALSE(Player().PlayAudio(strictPair)) << "the finished one waits behind the loop";
    Player().StopAudios(AudioType::Sound);
    EXPECT_EQ(Player().PlayAudio(strictPair), loop);
    EXPECT_TRUE(Player().PlayAudio(strictPair));
    // A little more than a clip's length, so both sources have finished and the oldest is free
    // again.
    StepSeconds(1.1f);
    EXPECT_TRUE(Player().PlayAudio(strictPair));
}

TEST_F(ZAudioManagerTest, ARefusedStartDoesNotMoveTheInterval) {
    // The starts are at 0, 0.11 and 0.22 seconds, with an interval of 200 ms. Had the refused one
    // at 0.11 counted, the third would come only 0.11 seconds later and be refused too.
    for (const bool plays : {true, false, true}) {
        EXPECT_EQ(Player().PlayAudio(rare) != nullptr, plays);
        Step(0.11f);
    }
    const size_t sources = Player().transform->Children().size();
    Player().UnLoadAudio(WhereAudioPlay::Game);
    Step(1);
    // The row allows three sources, and all three go with the scene it belongs to. The step before
    // lets the removal take effect.
    EXPECT_EQ(Player().transform->Children().size(), sources - 3);
    EXPECT_FALSE(Player().PlayAudio(rare));
}

TEST_F(ZAudioManagerTest, MusicWithoutASourceStartsWhenItGetsOne) {
    // The callback must not run, as there is no clip to report.
    Player().PreloadHomeMusic(late, [] { FAIL(); });
    EXPECT_THAT(log.Lines(),
                IsSupersetOf({"can't find audioClip: Sound/late", "can't find audioClip: late in lang: EN"}));
    EXPECT_FALSE(Player().PlayAudio(late));
    WriteClip("late");
    // Unloading first makes the next preload look for the clip again. The refused PlayAudio is
    // remembered, so the music starts without another call.
    Player().UnLoadAudio(WhereAudioPlay::Lobby);
    Player().PreloadDefaultMusic(WhereAudioPlay::Lobby);
    EXPECT_THAT(Heard(), ElementsAre("late"));
}

TEST_F(ZAudioManagerTest, AFadeStopsTheMusicAndGivesItsVolumeBack) {
    Player().PreloadAudio(music);
    Player().AddOrSubAudiosVolume(AudioType::Music, 0.5f);
    // The volume of the kind and that of the call are multiplied: 0.5 * 0.5 = 0.25. These values
    // are exact in binary, so they can be compared with EXPECT_EQ.
    const AudioSource* source = Player().PlayAudio(music, 0.5f);
    Step(0.25f);
    Player().FadeOutAudioVolume(1);
    Step(0.25f);
    EXPECT_EQ(source->volume, 0.125f);
    StepFrames(3, 0.25f);
    EXPECT_FALSE(source->IsPlaying());
    // The source is used again later, so the fade must not leave it silent.
    EXPECT_EQ(source->volume, 0.25f);
}

TEST_F(ZAudioManagerTest, LocalisedClipsFollowTheLanguageWhileTheLogicLives) {
    const auto speak = [](const char* language) {
        ZLocalizationManager& localisation = ZLocalizationManager::Instance();
        // The argument is evaluated first, so the current language is already set when the
        // listeners are told.
        localisation.LanguangeChangeEvent.Raise(localisation._currentLang = language);
        Player().PlayAudio(voice);
        return Heard();
    };
    SceneObject* logic = World::Create("Logic");
    logic->Add<ZAudioLogic>();
    // There is no clip for FR, so the plain one is used.
    EXPECT_THAT(speak("FR"), ElementsAre("hello"));
    // The source started under FR is still playing and has changed its clip as well.
    EXPECT_THAT(speak("DE"), ElementsAre("hello_de", "hello_de"));
    World::DestroyNow(logic);
    // With the logic gone nobody passes the change on, and the German clips stay.
    EXPECT_THAT(speak("EN"), ElementsAre("hello_de", "hello_de"));
}

TEST_F(ZAudioManagerTest, ADamagedTableIsEmpty) {
    ZTableAudio& table = ZTableManager::Instance().GetAudio();
    table.LoadTable("[{");
    EXPECT_THAT(table.entries(), IsEmpty());
    // This text is valid JSON but not a list of rows, which is an error and not just an empty
    // table.
    EXPECT_THROW(table.LoadTable("{}"), ZTableException);
    EXPECT_TRUE(Player().PlayAudio(pair)) << "its row was held";
}

}  // namespace
}  // namespace game
