#include "engine/device/Screen.h"
#include "engine/render/Draw.h"
#include "engine/render/Gui.h"
#include "engine/scene/World.h"
#include "foundation/device/debug/DebugDrawUtil.h"
#include "foundation/device/debug/Overlays.h"
#include "foundation/device/debug/ScriptRuntimePerf.h"
#include "platform/android/AndroidStandIn.h"
#include "platform/android/NativeCenter.h"
#include "platform/device/DebugHelper.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

using namespace testing;
using engine::Gui;
using engine::World;
using DebugToolsTest = support::EngineTest;

TEST_F(DebugToolsTest, WritesSizesInTheirUnit) {
    EXPECT_EQ(DebugHelper::GetFormatValue(1024), "1024.00B");
    EXPECT_EQ(DebugHelper::GetFormatValue(1536), "1.500KB");
    EXPECT_EQ(DebugHelper::GetFormatValue(1048576), "1024.000KB");
    EXPECT_EQ(DebugHelper::GetFormatValue(1572864), "1.500MB");
}

TEST_F(DebugToolsTest, ThePanelTellsWhatTheDeviceAnswers) {
    EXPECT_THROW(DebugHelper::GetMemory(), std::logic_error);
    InstallAndroidStandIn();
    World::Create()->Add<NativeCenter>();

    EXPECT_THAT(DebugHelper::GetMemory(),
                AllOf(StartsWith("系统可用内存：4096.000MB App已使用内存：0.00B\nGPU分配内存："),
                      EndsWith("\n系统总共空间大小：65536MB  系统已用空间大小：32768MB\n系统可用空间大小：32768MB  ")));
    EXPECT_THAT(DebugHelper::GetSystemInfo(),
                AllOf(HasSubstr("\nScreenTopMargin ：0\nDPI：420\n"), HasSubstr("\n系统内存：4096MB \n"),
                      EndsWith("\nCubemap Array Textures: supported")));
}

TEST_F(DebugToolsTest, ACircleIsClosedAndLiesOnTheGround) {
    DebugDrawUtil::DrawCircle({1, 5, 2}, 3, {});
    const auto lines = engine::Draw::Lines();
    ASSERT_EQ(lines.size(), 63u);
    EXPECT_EQ(lines.back().to, Vector3(4, 0, 2));
    for (const auto& line : lines) EXPECT_NEAR(Distance(line.from, Vector3{1, 0, 2}), 3, 1e-5);
}

TEST_F(DebugToolsTest, TheFrameRateShowsAfterTheFirstInterval) {
    World::Create()->Add<ShowFPS>();
    StepFrames(20);
    ASSERT_EQ(Gui::Items().size(), 1u);
    EXPECT_EQ(Gui::Items()[0].text, "  FPS: 0.00");
    StepFrames(55);
    EXPECT_EQ(Gui::Items()[0].text, "  FPS: 60.00");
}

TEST_F(DebugToolsTest, TheFirstLiveOverlayIsTheInstance) {
    auto* first = World::Create()->Add<Whosyourdaddy>();
    World::DestroyNow(World::Create()->Add<Whosyourdaddy>());
    ASSERT_EQ(Whosyourdaddy::instance, first);
    first->curLod = 100;
    first->curCamScale = 1.5f;
    Step();
    ASSERT_EQ(Gui::Items().size(), 2u);
    EXPECT_EQ(Gui::Items()[0].text, "DebugInfo Lod: 100");
    EXPECT_EQ(Gui::Items()[1].text, "CameraScale: 1.5");
    EXPECT_FLOAT_EQ(Gui::Items()[1].area.y, 0.13f * engine::screen.height + 50);

    World::DestroyNow(first);
    auto* next = World::Create()->Add<Whosyourdaddy>();
    EXPECT_EQ(Whosyourdaddy::instance, next);
}

TEST(ScriptRuntimePerfThreads, SumsSamplesByNameSlowestFirst) {
    const auto sample = [] {
        for (int i = 0; i < 500; ++i) ScriptRuntimePerf::AddTimerPerf("busy", 3 + i % 2);
    };
    std::jthread other(sample);
    sample();
    ScriptRuntimePerf::AddTimerPerf("slow", 9);
    ScriptRuntimePerf::AddEventPerf("odd", -4);
    other.join();

    const auto timers = ScriptRuntimePerf::GetTimerPerf();
    ASSERT_THAT(timers, ElementsAre(FieldsAre("slow", 9, 1, 9), FieldsAre("busy", 3500, 1000, 4)));
    EXPECT_EQ(timers[1].avgTime(), 3);
    EXPECT_THAT(ScriptRuntimePerf::GetEventPerf(), ElementsAre(FieldsAre("odd", -4, 1, 0)));
    ScriptRuntimePerf::reset();
    EXPECT_THAT(ScriptRuntimePerf::GetTimerPerf(), IsEmpty());
}

}  // namespace
}  // namespace game
