#pragma once

#include "collections/Singleton.h"
#include "engine/render/Lighting.h"
#include "foundation/Engine.h"

namespace engine {
class Material;
class Tween;
}  // namespace engine

namespace game {

class IWeather : public virtual Object {
public:
    virtual int weatherType() const = 0;
    virtual void Initialize() = 0;
    virtual void Update() = 0;
    virtual void Dispose() = 0;

    BOOST_DESCRIBE_CLASS(IWeather, (), (weatherType, Initialize, Update, Dispose), (), ())
};

struct WeatherType {
    static constexpr int DayAndNight = 1;

    BOOST_DESCRIBE_CLASS(WeatherType, (), (DayAndNight), (), ())
};

struct WeatherFactory {
    static Ref<IWeather> Create(int weatherType);  // null for an unknown type

    BOOST_DESCRIBE_CLASS(WeatherFactory, (), (Create), (), ())
};

// The weathers in force, one of each type. Main thread only.
class WeatherManager : public Object, public Singleton<WeatherManager> {
public:
    void AddWeather(IWeather& weather);  // a second one of a type is ignored
    IWeather* GetWeather(int weatherType) const;
    void RemoveWeather(int weatherType);  // disposes it

    void Update();   // by the application, in each frame
    void Dispose();  // forgets them all, without disposing them

private:
    friend Singleton;

    WeatherManager() = default;

    std::vector<std::pair<int, Ref<IWeather>>> _weathers;  // by type, in the order of adding

    BOOST_DESCRIBE_CLASS(WeatherManager, (Singleton<WeatherManager>),
                         (AddWeather, GetWeather, RemoveWeather, Update, Dispose), (), ())
};

// Morning, day, evening and night by the server's clock, so that all players see the same. It tints a light, and tells
// when day turns into night, which begins with the evening. While it is off, it follows the clock and tells nobody.
class WeatherDayAndNight : public IWeather {
public:
    static constexpr int Day = 1, Night = 2;
    static constexpr int stage_1 = 0, stage_2 = 1, stage_3 = 2, stage_4 = 3;

    WeatherDayAndNight();
    ~WeatherDayAndNight() override;

    int weatherType() const override { return WeatherType::DayAndNight; }
    void Initialize() override { CalculateTime(true); }
    void Update() override;  // looks at the clock once a second
    void Dispose() override;

    void SetDefaultLight(engine::Light* tinted) { light = tinted; }
    void SetEnable(bool active);

    // With `durative` the clock has no say until RefreshState.
    void SetState(int state, int stage, bool durative);
    void RefreshState();

    // With `force` it tints quickly and tells, also when nothing has changed.
    void CalculateTime(bool force);

    void SetEmissiveColor0(Colour colour) { emissiveColor0 = colour; }
    void SetEmissiveColor1(Colour colour) { emissiveColor1 = colour; }
    void SetEmissiveColor2(Colour colour) { emissiveColor2 = colour; }
    void SetMaterialEmissive0(engine::Material& material) const;
    void SetMaterialEmissive1(engine::Material& material) const;
    void SetMaterialEmissive2(engine::Material& material) const;

    Event<int> OnWeatherChange;  // with currentState
    int currentState = Day;
    int currentStage = stage_1;
    bool enable = false;

    // In seconds: the cycle (0 is the whole day, -1 stands still at its start), and the last one of each stage.
    int stageTime = 1800;
    int morningEndTime = 375, dayEndTime = 1275, eveningEndTime = 1575, nightEndTime = 1800;
    float deltaTime = 0;  // since the last look at the clock

    Weak<engine::Light> light;
    Colour morningColor{0.894f, 0.917f, 1, 0}, dayColor{1, 1, 1, 0}, eveningColor{1, 0.847f, 0.713f, 0};
    Colour nightColor = ToColour(engine::Colour32{0xA2, 0xAE, 0xFF});
    Colour emissiveColor0 = Colour::White(), emissiveColor1 = Colour::White(), emissiveColor2 = Colour::White();

private:
    int StageAt(int second) const;
    void Tint(bool force);
    void Tell();

    bool _durative = false;
    Ref<engine::Tween> _tint;

    BOOST_DESCRIBE_CLASS(WeatherDayAndNight, (IWeather),
                         (Day, Night, stage_1, stage_2, stage_3, stage_4, SetDefaultLight, SetEnable, SetState,
                          RefreshState, CalculateTime, SetEmissiveColor0, SetEmissiveColor1, SetEmissiveColor2,
                          SetMaterialEmissive0, SetMaterialEmissive1, SetMaterialEmissive2, OnWeatherChange,
                          currentState, currentStage, enable, stageTime, morningEndTime, dayEndTime, eveningEndTime,
                          nightEndTime, deltaTime, light, morningColor, dayColor, eveningColor, nightColor,
                          emissiveColor0, emissiveColor1, emissiveColor2),
                         (), ())
};

}  // namespace game
