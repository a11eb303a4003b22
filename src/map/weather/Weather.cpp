#include "map/weather/Weather.h"

#include "config/ClientConfig.h"
#include "engine/assets/Material.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/events/CommonNotification.h"

namespace game {

Ref<IWeather> WeatherFactory::Create(int weatherType) {
    if (weatherType != WeatherType::DayAndNight) return nullptr;
    return MakeRef<WeatherDayAndNight>();
}

void WeatherManager::AddWeather(IWeather& weather) {
    const int type = weather.weatherType();
    if (!GetWeather(type)) _weathers.emplace_back(type, &weather);
}

IWeather* WeatherManager::GetWeather(int weatherType) const {
    for (const auto& [type, weather] : _weathers) {
        if (type == weatherType) return weather.Get();
    }
    return nullptr;
}

void WeatherManager::RemoveWeather(int weatherType) {
    const Ref<IWeather> weather = GetWeather(weatherType);
    if (!weather) return;
    weather->Dispose();
    std::erase(_weathers, std::pair(weatherType, weather));
}

void WeatherManager::Update() {
    for (size_t i = 0; i < _weathers.size(); ++i) Ref(_weathers[i].second)->Update();
}

void WeatherManager::Dispose() {
    const auto dropped = std::exchange(_weathers, {});
}

WeatherDayAndNight::WeatherDayAndNight() = default;
WeatherDayAndNight::~WeatherDayAndNight() = default;

void WeatherDayAndNight::Update() {
    if (_durative) return;
    deltaTime += engine::Clock::Delta();
    if (deltaTime < 1) return;
    deltaTime = 0;
    CalculateTime(false);
}

void WeatherDayAndNight::Dispose() {
    ApplicationFacade::instance().SendNotification(CommonNotification::CLOSE_WEATHER_DAYANDNIGHT_STATE);
}

void WeatherDayAndNight::SetEnable(bool active) {
    enable = active;
    if (active) CalculateTime(true);
}

void WeatherDayAndNight::SetState(int state, int stage, bool durative) {
    currentState = state;
    currentStage = stage;
    _durative = durative;
    Tint(true);
    Tell();
}

void WeatherDayAndNight::RefreshState() {
    _durative = false;
    CalculateTime(true);
}

void WeatherDayAndNight::CalculateTime(bool force) {
    const std::chrono::milliseconds now(ClientConfig::serverTime());
    const auto ofDay = static_cast<int>((now - std::chrono::floor<std::chrono::days>(now)).count() / 1000);
    const int stage = StageAt(stageTime == 0 ? ofDay : ofDay % stageTime);
    if (std::exchange(currentStage, stage) != stage || force) Tint(force);
    const int state = stage >= stage_3 ? Night : Day;
    if (std::exchange(currentState, state) != state || force) Tell();
}

int WeatherDayAndNight::StageAt(int second) const {
    const std::array ends{morningEndTime, dayEndTime, eveningEndTime, nightEndTime};
    for (int stage = stage_1; stage <= stage_4; ++stage) {
        if (second <= ends[stage]) return stage;
    }
    return stage_1;
}

void WeatherDayAndNight::Tint(bool force) {
    if (!light) return;
    if (_tint) _tint->Kill();  // a slow one would outlast this one
    if (!enable) {
        light->colour = dayColor;
        return;
    }
    const std::pair<Colour, float> tints[] = {{morningColor, 10}, {dayColor, 5}, {eveningColor, 5}, {nightColor, 10}};
    const auto [colour, seconds] =
        currentStage >= stage_1 && currentStage <= stage_4 ? tints[currentStage] : std::pair(morningColor, 2.0f);
    _tint =
        engine::Tween::To<Colour>([tinted = light] { return tinted->colour; },
                                  [tinted = light](Colour now) { tinted->colour = now; }, colour, force ? 2 : seconds)
            ->Target(light);
}

void WeatherDayAndNight::Tell() {
    if (!enable) return;
    const Ref<WeatherDayAndNight> self(this);
    ApplicationFacade::instance().SendNotification(CommonNotification::REFRESH_WEATHER_DAYANDNIGHT_STATE);
    OnWeatherChange.Raise(currentState);
}

void WeatherDayAndNight::SetMaterialEmissive0(engine::Material& material) const {
    material.SetColour("_EmissiveColor0", emissiveColor0);
}

void WeatherDayAndNight::SetMaterialEmissive1(engine::Material& material) const {
    material.SetColour("_EmissiveColor1", emissiveColor1);
}

void WeatherDayAndNight::SetMaterialEmissive2(engine::Material& material) const {
    material.SetColour("_EmissiveColor2", emissiveColor2);
}

}  // namespace game
