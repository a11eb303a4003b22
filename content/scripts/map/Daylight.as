// A day of two minutes. The display lights nothing, so the light's colour is laid over the world as a veil, below the
// effects, which then seem to shine.
namespace Daylight {

const array<string> stages = {"morning", "day", "evening", "night"};
const float firstDaySeconds = 20;  // whatever the clock says, the view opens by day

WeatherDayAndNight@ cycle;
SpriteRenderer@ veil;
double heldUntil;

// One of the stages holds for good.
void Open(const string&in heldStage) {
    SceneObject@ sun = ResourceFacade::instance().LoadTemplate("WorldMap/Daylight");
    sun.transform.SetParent(WorldMap::camera.transform, Keep::LocalPose);
    @veil = sun.Get<SpriteRenderer>();

    @cycle = cast<WeatherDayAndNight>(WeatherFactory::Create(WeatherType::DayAndNight));
    cycle.stageTime = 120;
    cycle.morningEndTime = 15;
    cycle.dayEndTime = 70;
    cycle.eveningEndTime = 85;
    cycle.nightEndTime = 120;
    cycle.SetDefaultLight(sun.Get<Light>());
    WeatherManager::Instance().AddWeather(cycle);
    cycle.SetEnable(true);

    const int held = stages.find(heldStage), stage = held < 0 ? int(WeatherDayAndNight::stage_2) : held;
    cycle.SetState(stage < WeatherDayAndNight::stage_3 ? WeatherDayAndNight::Day : WeatherDayAndNight::Night, stage, true);
    heldUntil = held < 0 ? Clock::Now() + firstDaySeconds : -1.0;
    GameMain::OnUpdateEvent.Add(Update);
}

void Update() {
    if (heldUntil >= 0 && Clock::Now() > heldUntil) {
        heldUntil = -1;
        cycle.RefreshState();
    }
    // The further the light is from white, the thicker the veil, in a dark shade of its hue.
    const Colour light = cycle.light.colour;
    const float weakest = Math::Min(light.r, Math::Min(light.g, light.b)), lack = 1 - weakest;
    veil.SetEnabled(lack > 0.01f);
    if (!veil.Enabled()) return;
    const Vector3 hue = Vector3(light.r - weakest, light.g - weakest, light.b - weakest) / lack;
    veil.colour = Colour(0.8f * hue.x, 0.4f * hue.y + 0.1f * hue.x, 0.12f + 0.08f * hue.z, 11 * lack * lack * lack);
}

}
