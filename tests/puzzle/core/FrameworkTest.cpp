/*
 * Checks the helpers the puzzle is built on: the corrected clock, stored dates, timers, text and
 * number functions, searches in the scene tree, images loaded by address, and folders. The tests
 * do not depend on each other. Those about time move the engine's clock themselves, and those
 * about files work in the data folder of the test.
 */
#include "engine/canvas/CanvasImage.h"
#include "engine/core/io/Files.h"
#include "engine/core/types/TypeOf.h"
#include "engine/device/Prefs.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "foundation/text/Parse.h"
#include "puzzle/core/elements/ZEraseKinds.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/framework/ZPath.h"
#include "puzzle/core/framework/ZTimeUtils.h"
#include "puzzle/core/framework/ZTimerManager.h"
#include "support/Pictures.h"
#include "support/ResourceTest.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;
using ZGame::GameUtils;

using PuzzleFrameworkTest = support::ResourceTest;

TEST_F(PuzzleFrameworkTest, TheStableClockIsOnlyEverCorrectedForward) {
    const int start = ZTimeUtils::GetLocalStableTime();
    // A stored time is believed only if it is more than 3600 seconds ahead, so this one changes
    // nothing and the next, one second later, does.
    ZTimeUtils::CheckLocalStableTimeByStorage(start + 3600);
    EXPECT_EQ(ZTimeUtils::GetLocalStableTime(), start);
    ZTimeUtils::CheckLocalStableTimeByStorage(start + 3601);
    engine::Clock::Advance(9);
    // Reads the offset back from storage, which shows that the correction was saved: 3601 + 9 =
    // 3610.
    ZTimeUtils::ReadLocalTimeOffset();  // as the next run does
    EXPECT_EQ(ZTimeUtils::GetLocalStableTime(), start + 3610);

    ZTimeUtils::SyncServerTime(1000);
    ZTimeUtils::SyncServerTime(1050);  // the device has missed 50 seconds
    // The server's time goes back here. The stable clock keeps the 50 seconds it has gained, 3610
    // + 50 = 3660, but the server's time below continues from 1020.
    ZTimeUtils::SyncServerTime(1020);
    EXPECT_EQ(ZTimeUtils::GetLocalStableTime(), start + 3660);
    // The offset counts whole days, so it adds 86400 seconds to 1020 + 5.
    engine::Prefs::Set(ZTimeUtils::KEY_NORMAL_TIME_OFFSET_DAY, 1);
    engine::Clock::Advance(5);
    EXPECT_EQ(ZTimeUtils::StableServerTime(), 1025 + 86400);
}

TEST_F(PuzzleFrameworkTest, DatesAreStoredWithTheirKind) {
    for (const DateTimeKind kind : {DateTimeKind::Unspecified, DateTimeKind::Utc, DateTimeKind::Local}) {
        const DateTime date(2024, 2, 5, 6, 7, 8, kind);
        ZTimeUtils::SaveDateTime("date", date);
        // The kind is compared separately, as equal dates may differ in it.
        EXPECT_TRUE(ZTimeUtils::LoadDateTime("date", {}) == date &&
                    ZTimeUtils::LoadDateTime("date", {}).Kind() == kind);
        // February of a leap year.
        EXPECT_EQ(ZTimeUtils::GetMonthDaysCount(date), 29);
    }
    // The first text is no number; the second is one, but too large for a date.
    for (const char* damaged : {"soon", "4611686018427387903"}) {
        engine::Prefs::Set("date", damaged);
        EXPECT_TRUE(ZTimeUtils::LoadDateTime("date", {}) == DateTime());
    }
}

TEST_F(PuzzleFrameworkTest, LoopsRunInRealTimeAndDelaysInScaledTime) {
    int loops = 0, endless = 0, delayed = 0;
    auto& timers = QelSDK::ZTimerManager::Instance();
    // A callback ends its loop by returning true, here in its second round. The other one never
    // does and has to be stopped.
    const Weak<QelSDK::LoopedCallback> finite = timers.ScheduleTimedCallback(1, [&] { return ++loops == 2; });
    const Weak<QelSDK::LoopedCallback> stopped = timers.ScheduleTimedCallback(1, [&] { return ++endless < 0; });
    timers.Schedule(1, [&] { ++delayed; });
    // With the scale at 0 only real time passes: the endless loop runs at 1, 2 and 3 seconds,
    // while the delayed call does not get any nearer.
    engine::Clock::scale = 0;
    StepSeconds(3.5f);
    stopped->Stop();
    EXPECT_EQ(delayed, 0);
    engine::Clock::scale = 1;
    StepSeconds(1.5f);
    EXPECT_THAT((std::array{loops, endless, delayed}), ElementsAre(2, 3, 1));
    // The timers are held weakly, so both pointers are empty once the manager has let go of the
    // finished and the stopped loop.
    EXPECT_FALSE(finite || stopped);
}

TEST_F(PuzzleFrameworkTest, TextHelpers) {
    // A tag cut off at the end is dropped, and one left open is closed, so that text shown letter
    // by letter is complete at each length.
    const std::pair<std::string, const char*> cases[] = {
        {GameUtils::CheckRichTextComplete("ab<col"), "ab"},
        {GameUtils::CheckRichTextComplete("<color=red>hi"), "<color=red>hi</color>"},
        {GameUtils::CheckRichTextComplete("<color=red>hi</co"), "<color=red>hi</color>"},
        {GameUtils::CheckRichTextComplete("<color=red>hi</color>!"), "<color=red>hi</color>!"},
        {GameUtils::DurationToHMS(59), "00:59"},
        {GameUtils::DurationToHMS(90061), "25:01:01"},
        {GameUtils::DurationToHMSOrDayHour(86400, "hours", "days"), "days"},
        {GameUtils::GetLocalizedTime(13, 0, 9), "01:00:09 pm"},
        {GameUtils::ColorText("x", {1, 0.5f, 0, 1}), "<color=#FF8000>x</color>"},
        {GameUtils::GetRoomRawImgPathByOriginalPath("Assets/Resources/icon/a.png"), "icon/a_icon"},
        {GameUtils::CarveEndNum("a1b23"), "a1b"},
        {GameUtils::ToPrettyString(*MakeRef<engine::Map>()), "{}"},
        {ZPath::GetRemotePath({"/data", "a\\x"}), "file:///data/a/x"},
    };
    for (const auto& [made, expected] : cases) EXPECT_EQ(made, expected);
    std::vector<std::vector<int>> lists = {{9}};
    GameUtils::SplitStringToIdArrays(lists, "(1, 2),(x),(3)", ',', '(', ')');
    // The list that was there before is gone, and "(x)", which holds no number, leaves no empty
    // list behind.
    EXPECT_THAT(lists, ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
    // Positions count characters, not bytes, or the two bytes of "é" would make them 3 and 7. Case
    // is ignored, and the digit 0 passes for an o. Matches may overlap, as the next line shows.
    EXPECT_THAT(GameUtils::KMPSearch("é F0o fooo", "foo"), ElementsAre(2, 6));
    EXPECT_THAT(GameUtils::KMPSearch("aaa", "aa"), ElementsAre(0, 1));
    // The hash runs from the last character to the first, in unsigned arithmetic, where overflow
    // wraps round.
    EXPECT_EQ(GameUtils::HashString("ab"), (5381u * 33 ^ 'b') * 33 ^ 'a');
    EXPECT_EQ(GameUtils::ConvertExtraToOffByLanguage(25), 19);
    // Negative parts must count by their size; a mere test for being small would take this vector
    // for zero.
    EXPECT_FALSE(GameUtils::NearlyVectorZero({-5, -5, -5}));

    std::string address;
    int port = 0;
    GameUtils::ParseHost("a.example:80", address, port);
    EXPECT_EQ(fmt::format("{} {}", address, port), "a.example 80");
    EXPECT_THROW(GameUtils::ParseHost("a.example", address, port), FormatError);
    // The enum has to be registered before it can be found by its name. The names of its values
    // are matched with their case.
    engine::Types::Add<ZElementLayer>();
    EXPECT_EQ(GameUtils::TryParseEnum("ZElementLayer", "SAND", -1), int(ZElementLayer::SAND));
    EXPECT_EQ(GameUtils::TryParseEnum("ZElementLayer", "sand", -1), -1);
    // Both halves are quarter circles. Here 0.25 / 0.5 = 0.5, and 5 * (1 - sqrt(1 - 0.5 * 0.5)) =
    // 0.67; the second half mirrors it, 10 - 0.67 = 9.33.
    EXPECT_NEAR(GameUtils::CircBoth(0, 10, 0.25f, 0.5f), 0.67f, 0.001f);
    EXPECT_NEAR(GameUtils::CircBoth(0, 10, 0.75f, 0.5f), 9.33f, 0.001f);
}

TEST_F(PuzzleFrameworkTest, ParticlesLastUntilTheLastShardUnlessTheyLoop) {
    SceneObject* fire = engine::World::Create("fire");
    auto* sparks = fire->Add<engine::ParticleSystem>();
    sparks->startDelay = 1, sparks->duration = 2, sparks->startLifetime = 5, sparks->emissionRate = 10;
    sparks->loop = false;
    // The delay is added to the longer of duration and lifetime, not to both: 1 + 5 = 6, and with
    // a duration of 7 it is 1 + 7 = 8.
    EXPECT_EQ(GameUtils::ParticleSystemLength(*fire), 6);
    sparks->duration = 7;
    EXPECT_EQ(GameUtils::ParticleSystemLength(*fire), 8);
    sparks->emissionRate = 0;
    // Without a steady emission the duration does not count, which leaves 1 + 5.
    EXPECT_EQ(GameUtils::ParticleSystemLength(*fire), 6);
    sparks->loop = true;
    fire->SetActive(false);
    // A loop has no length, and it is found on an inactive object too.
    EXPECT_EQ(GameUtils::ParticleSystemLength(*fire), -1);
}

TEST_F(PuzzleFrameworkTest, SearchesPreferDirectChildrenAndOrderFollowsTheTree) {
    const auto add = [](const char* name, Transform* parent) {
        Transform* child = engine::World::Create(name)->transform;
        child->SetParent(parent, engine::Keep::LocalPose);
        return child;
    };
    Transform *root = add("root", nullptr), *branch = add("branch", root), *deep = add("x", branch);
    EXPECT_EQ(GameUtils::FindChildRecursive(*root, "x"), deep);
    add("x", root);
    Transform* last = add("x", root);
    // A direct child wins over the deeper one found before, and among direct children the last one
    // does.
    EXPECT_EQ(GameUtils::FindChildRecursive(*root, "x"), last);
    EXPECT_EQ(GameUtils::FindChildTypeRecursive<Transform>(*root), branch);
    // The first pair differs by the two levels between root and deep. The second differs by the
    // places of their branches below root, 2 - 0.
    EXPECT_THAT((std::array{GameUtils::CompareHierarchy(*root, *deep), GameUtils::CompareHierarchy(*last, *deep)}),
                ElementsAre(-2, 2));
}

TEST_F(PuzzleFrameworkTest, OnlyTheLatestDownloadReachesAnImage) {
    const auto address = [&](const char* name, int width) {
        engine::WriteFile(dataFolder / name, support::Png(width, 1));
        return "file://" + (dataFolder / name).string();
    };
    auto* image = engine::World::Create()->Add<engine::CanvasImage>();
    // The widths differ, so the sprite tells which download it came from.
    const std::string first = address("first.png", 2), second = address("second.png", 3);
    GameUtils::OverrideSpriteByURL(image, image, first, true);
    GameUtils::OverrideSpriteByURL(image, image, second, true);
    ASSERT_TRUE(StepUntil([&] { return bool(image->overrideSprite); }));
    EXPECT_EQ(image->overrideSprite->rect.width, 3);

    image->overrideSprite = nullptr;
    GameUtils::OverrideSpriteByURL(nullptr, image, second, true);
    // No step lies between the call and this line, so an image loaded before is set at once.
    EXPECT_TRUE(image->overrideSprite);
}

TEST_F(PuzzleFrameworkTest, FoldersAreCopiedButNotIntoThemselvesAndOnlyEmptyOnesRemoved) {
    dataFolder.Write("a/b/file", "text");
    std::filesystem::create_directories(dataFolder / "a/c/d");
    ZPath::CopyFolder(dataFolder / "a", dataFolder / "copy");
    // Such a copy would keep finding the files it has just made.
    EXPECT_THROW(ZPath::CopyFolder(dataFolder / "a", dataFolder / "a/e"), engine::FileError);
    // The folder itself stays because of the file, but "copy/c", which holds nothing but an empty
    // folder, is gone.
    EXPECT_FALSE(ZPath::RemoveEmptyDirectory(dataFolder / "copy"));
    EXPECT_FALSE(std::filesystem::exists(dataFolder / "copy/c"));
    EXPECT_EQ(dataFolder.Read("copy/b/file"), "text");
}

}  // namespace
}  // namespace game
