// The city's two fogs: the mask over all of it, which thins round what is unlocked; and for each area a cover, or once
// it is unlocked a strip along each of its edges.
namespace CityFog {

const float liftSeconds = 1.2f, fadeSeconds = 0.4f;
const float farthest = 2.5f;  // the camera's scale from which the end of the mask's frame would come into view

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

// It never rests half faded, when its parts would show through each other.
void FollowCamera(float scale) {
    if (shown == (scale < farthest)) return;
    shown = !shown;
    for (uint i = 0; i < byArea.length(); ++i) byArea[i].Refresh();
    Tween::KillId("city fog");
    Tween::To(MaskAlpha, ShowMask, shown ? 1.0f : 0.0f, fadeSeconds).Id("city fog");
}

float MaskAlpha() { return CityFogOfWarMask::instance().alpha(); }
void ShowMask(float alpha) {
    CityFogOfWarMask::instance().set_alpha(alpha);
    CityFogOfWarMask::instance().set_isVisible(alpha > 0);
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
