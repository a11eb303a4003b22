#include "map/weather/Weather.h"

#include "config/ClientConfig.h"
#include "engine/scene/World.h"
#include "foundation/events/ApplicationFacade.h"
#include "map/MapFixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class WeatherTest : public MapFixture {
protected:
    WeatherTest() {
        SetTimeOfDay(0);
        manager.AddWeather(*weather);
        weather->SetDefaultLight(light);
        weather->OnWeatherChange.Add([this](int state) { told.push_back(std::to_string(state)); }).Keep();
        for (const char* name : {"RefreshDayAndNightState", "CloseDayAndNight"}) {
            ApplicationFacade::instance().RegisterObserver(name, this, [=, this](auto&) { told.push_back(name); });
        }
    }

    static void SetTimeOfDay(int second) {
        ClientConfig::serverBaseTime += (20'000LL * 86'400 + second) * 1000 + 500 - ClientConfig::serverTime();
    }

    void Run(int seconds) {
        for (int frame = 0; frame < seconds * 4; ++frame) {
            Step(0.25f);
            manager.Update();
        }
    }

    WeatherManager& manager = WeatherManager::Instance();
    const Ref<WeatherDayAndNight> weather = RefCast<WeatherDayAndNight>(WeatherFactory::Create(1));
    engine::Light* light = engine::World::Create()->Add<engine::Light>();
    std::vector<std::string> told;
};

TEST_F(WeatherTest, TheServersClockGivesStageAndStateAlsoWhileItIsOff) {
    const struct {
        int cycle, second, stage, state;
    } moments[] = {{1800, 375, 0, 1},  {1800, 376, 1, 1}, {1800, 1275, 1, 1}, {1800, 1276, 2, 2}, {1800, 3376, 3, 2},
                   {1800, 1800, 0, 1}, {0, 1800, 3, 2},   {0, 2000, 0, 1},    {-1, 1500, 0, 1}};
    for (const auto [cycle, second, stage, state] : moments) {
        weather->stageTime = cycle;
        SetTimeOfDay(second);
        weather->Initialize();
        EXPECT_EQ(std::pair(weather->currentStage, weather->currentState), std::pair(stage, state)) << second;
    }
    EXPECT_THAT(told, IsEmpty());
    EXPECT_EQ(light->colour, weather->dayColor);
}

TEST_F(WeatherTest, TellsOfTheEveningButNotOfTheNight) {
    manager.AddWeather(*WeatherFactory::Create(1));
    EXPECT_EQ(manager.GetWeather(1), weather.Get());
    SetTimeOfDay(1270);
    weather->SetEnable(true);
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("RefreshDayAndNightState", "1"));
    Run(12);
    EXPECT_EQ(light->colour, weather->eveningColor);
    SetTimeOfDay(1600);
    Run(12);
    EXPECT_EQ(light->colour, weather->nightColor);
    manager.RemoveWeather(1);
    EXPECT_THAT(told, ElementsAre("RefreshDayAndNightState", "2", "CloseDayAndNight"));
    EXPECT_EQ(manager.GetWeather(1), nullptr);
}

TEST_F(WeatherTest, AHeldNightOutlastsTheClockAndTheSlowTintOfTheMorning) {
    SetTimeOfDay(1799);
    weather->SetEnable(true);
    Run(3);
    ASSERT_EQ(weather->currentStage, 0);
    weather->SetState(WeatherDayAndNight::Night, 3, true);
    Run(12);
    EXPECT_EQ(light->colour, weather->nightColor);
    weather->RefreshState();
    Run(3);
    EXPECT_EQ(light->colour, weather->morningColor);
    EXPECT_EQ(weather->currentState, WeatherDayAndNight::Day);
}

}  // namespace
}  // namespace game
