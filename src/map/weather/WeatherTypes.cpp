#include "engine/assets/Material.h"
#include "engine/core/types/TypeOf.h"
#include "map/MapTypes.h"
#include "map/weather/Weather.h"

namespace game {

void AddWeatherTypes() {
    engine::Types::Add<IWeather, WeatherType, WeatherFactory, WeatherManager, WeatherDayAndNight>();
}

}  // namespace game
