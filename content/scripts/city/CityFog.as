// The city's two fogs: the mask over all of it, which thins round what is unlocked; and for each area a cover, or once
// it is unlocked a strip along each of its edges.
namespace CityFog {

const float liftSeconds = 1.2f;

array<AreaFog@> byArea(64);
bool shown = true;

void Open() {
    CityFogOfWarMask@ mask = CityFogOfWarMask::instance();
    mask.Initialize(CityConst::CityLogicWidth, CityConst::CityLogicWidth, LocalProjectAssetPath::Materials::BORDER_MAT_PATH,
                    LocalProjectAssetPath::Materials::VERT_MATERIAL_PATH, "", "", false, false);
    mask.SetCityXY(OwnCity::cell.x, OwnCity::cell.y);
    mask.set_posValue(MapUtils::GlobalGridPosToWorldPos(OwnCity::cell.x, OwnCity::cell.y));
    mask.set_isVisible(true);
}

AreaFog@ Of(UnlockLandVO@ area) {
    if (byArea[area.index()] is null) @byArea[area.index()] = AreaFog(area);
    return byArea[area.index()];
}

void Show(UnlockLandVO@ area) { Of(area).Refresh(); }
void Lift(UnlockLandVO@ area, float seconds) { Of(area).Lift(seconds); }

// The mask is gone by the time that its frame's end would show, and the rest goes with the city's level.
void FollowCamera(float scale) {
    const float alpha = Math::Clamp((CameraRunTime::GetCameraScale(1) - scale) / 1.5f, 0.0f, 1.0f);
    CityFogOfWarMask::instance().set_alpha(alpha);
    CityFogOfWarMask::instance().set_isVisible(alpha > 0);
    for (uint i = 0; i < byArea.length(); ++i) byArea[i].Fade(Math::Clamp((CameraRunTime::GetCameraScale(1) - 1.5f - scale) * 2, 0.0f, 1.0f));  // before the mask, which lies over them
    if (shown == SelfCityDataBrdige::isInCity) return;
    shown = !shown;
    for (uint i = 0; i < byArea.length(); ++i) byArea[i].Refresh();
}

class AreaFog {
    private UnlockLandVO@ area;
    private FogEventProcessor cover;
    private array<FogEventProcessor@> strips = {FogEventProcessor(), FogEventProcessor(), FogEventProcessor(), FogEventProcessor()};
    private Transform@ centre;  // with the tiles' axes
    private CityFogOfWarData@ point;
    private double liftsUntil;

    AreaFog(UnlockLandVO@ of) { @area = of; }

    void Refresh() {
        area.RefreshFogConfig();
        if (!area.fogRevealed) Present(cover, OwnCity::container, area.fogConfig());
        for (int side = 0; side < 4; ++side) {
            FogConfigVO@ border = cast<FogConfigVO>(area.fogConfig().borders[side]);
            if (border is null) {
                strips[side].RemoveFog();
                continue;
            }
            border.fogObjectType = FogObjectType::SingleBorder;
            Present(strips[side], centre, border);
        }
    }

    void Fade(float alpha) {
        for (int i = -1; i < 4; ++i) {
            AbstractFogObject@ fog = cast<AbstractFogObject>((i < 0 ? cover : strips[i]).activeFog());
            if (fog !is null && Clock::Now() > liftsUntil) fog.AlphaSetter(alpha);
        }
    }

    void Lift(float seconds) {
        @centre = World::Create("Area " + area.metaId).transform;
        centre.SetParent(OwnCity::container, Keep::LocalPose);
        centre.SetLocalPosition(CityUtils::CityGridPosToLocalPos(area.centerX, area.centerY, 0));
        centre.SetLocalAngles(Vector3(0, 180, 90));

        @point = CityFogOfWarData::GenerateData(0.085f, seconds > 0 ? 0 : 1, null, false);
        point.centerX = area.centerX;
        point.centerY = area.centerY;
        point.cirleRange = 14;
        CityFogOfWarMask::instance().AddData(point, true);
        if (seconds <= 0) return;

        liftsUntil = Clock::Now() + seconds;
        GameMain::OnUpdateEvent.Add(Action(this.Thin));
    }

    private void Thin() {
        const float left = Math::Max(0.0f, float(liftsUntil - Clock::Now()) / liftSeconds);
        cast<AbstractFogObject>(cover.activeFog()).AlphaSetter(left);
        point.blurDensity = 1 - left;
        CityFogOfWarMask::instance().RefreshMeshColorAll(true, true, 0, 0, 0, false);
        if (left > 0) return;
        GameMain::OnUpdateEvent.Remove(Action(this.Thin));
        cover.Dispose();
    }

    private void Present(FogEventProcessor@ fog, Transform@ parent, FogConfigVO@ config) {
        fog.UpdateProcesser(parent, config);
        fog.RefreshAndLoad();
        if (shown) fog.FadeIn();
        else fog.FadeOut();
    }
}

}
