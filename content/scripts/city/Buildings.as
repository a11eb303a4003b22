// The entity of a plain building, and what every building carries: its level, and while it is upgraded a scaffold, a
// bubble and an effect.
namespace Buildings {

class Pool : Base::ZIV::Framework::Map::MapEntityPool {
    ZIV::Framework::Map::MapEntity@ Create() override { return Entity(); }
}

// It floats while it is carried.
class Entity : Base::ZIV::Game::Map::City::DefaultBuildingEntity {
    void DoOnMoveStart() override {
        Base::ZIV::Game::Map::City::DefaultBuildingEntity::DoOnMoveStart();
        Float(0.012f);
    }
    void DoOnMoveConfirm() override {
        Base::ZIV::Game::Map::City::DefaultBuildingEntity::DoOnMoveConfirm();
        Float(0);
    }
    void DoOnMoveCancel() override {
        Base::ZIV::Game::Map::City::DefaultBuildingEntity::DoOnMoveCancel();
        Float(0);
    }

    private void Float(float height) {
        Transform@ model = MainComponent().renderTrans;
        if (model is null) return;
        Tween::KillTarget(model);
        TransformTween::MoveLocalAxis(model, Axis::Z, height, 0.15f);
    }
}

void Equip(MapLandVO@ land) {
    EntityPlayOnceEffectView dust;
    dust.Set(LocalProjectAssetPath::Effects::CITY_MOVE_EFFECT, 0.1f * land.gridSize(), 1, Vector3());
    land.AddCondition(Part(MapEntityComponentType::BUILDING_MOVE_EFFECT_COMPONENT, dust, "", null, false));
    land.AddCondition(Part(MapEntityComponentType::BUILDING_UPGRADE_MARKER, LevelSign(), LocalProjectAssetPath::Templates::UPGRADABLE_MARKER));
    land.AddCondition(Part(MapEntityComponentType::BUILDING_SCAFFOLD, BuildingScaffoldView(), "CityBuilding/scaffold_" + land.gridSize() + "x", Upgrades::IsUnderWay));
    land.AddCondition(Part(MapEntityComponentType::BUILDING_BUBBLE, Bubble(), LocalProjectAssetPath::UI::BUILDING_UI_BUBBLE,
                           function(building) { return building.attachUIEnabled && Upgrades::IsUnderWay(building); }));
    land.AddCondition(Part(MapEntityComponentType::BUILDING_UPGRADE_COMPLETE, BuildingUpgradeEffectView(), "", Upgrades::Shines));

    Lands::OnChangeRefresh(land, MapLandVOField::WORK_QUQUE_UPDATE, {MapEntityComponentType::BUILDING_BUBBLE});
    Lands::OnChangeRefresh(land, MapLandVOField::WORK_STATE, {MapEntityComponentType::BUILDING_SCAFFOLD, MapEntityComponentType::BUILDING_BUBBLE,
                                                              MapEntityComponentType::BUILDING_UPGRADE_COMPLETE});
    Lands::OnChangeRefresh(land, MapLandVOField::UPGRADE_FINISH, {MapEntityComponentType::BUILDING_SPRITE_COMP, MapEntityComponentType::BUILDING_UPGRADE_MARKER});
}

funcdef bool LandTest(MapLandVO@ land);

// A component, which shows while its building passes the test; without one, always. The node holds it, so it only knows the id.
class Part : Base::ZIV::Framework::Map::BaseComponentConfig {
    private LandTest@ test;
    private int64 id;

    Part(int type, EntityComponentView@ shownBy, const string&in template, LandTest@ when = null, bool withEntity = true) {
        compType = type;
        view = @shownBy;
        viewPath = template;
        refreshOnAppear = withEntity;
        @test = when;
    }

    void Reset(ZIV::Framework::Map::MapElement@ host) override { id = cast<ZIV::Framework::Map::InnerCityNodeBaseVO>(host).identity; }
    bool IsCompleted() override { return test is null || test(OwnCity::model.GetBuilding(id)); }
}

// Shows inside the city only.
class NearView : Base::EntityComponentView {
    private bool wanted;

    void OnAppear() override { Show(true); }
    void OnDisappear() override { Show(false); }
    void OnUpdateCameraDistance(ZIV::Framework::Map::LodEntity@, float, int) override { Show(wanted); }

    protected MapLandVO@ Land() { return cast<MapLandVO>(_data); }

    private void Show(bool shown) {
        wanted = shown;
        if (sceneObject() !is null) sceneObject().SetActive(wanted && CameraManager::instance().GetCurrentLod() == CameraRunTime::IN_CITY_LOD);
    }
}

class LevelSign : NearView {
    Transform@ GetViewRoot() override { return _lodEntity.sceneObject.transform; }
    void Refresh() override {
        if (sceneObject() !is null) sceneObject().Get<BuildingUpgradeMarker>().SetLevel(Land().level);
    }
}

// The seconds that are left. A tap ends the work.
class Bubble : NearView {
    Transform@ GetViewRoot() override { return HUDRoot::mainCityUIScaleRoot.transform; }

    void OnLoadComplete() override {
        const float half = CityConst::CityTileRealWidth() * Land().gridSize() / 2;
        AddFollowTarget(_lodEntity.sceneObject.transform, "bubbleFollow");
        uiFollowTarget.SetLocalPosition(Vector3(half, half, half * 2.4f));
        Taps().onClick.Add(SceneObjectAction(this.OnTap));
    }
    void BeforeViewDispose() override {
        if (sceneObject() !is null) Taps().onClick.Remove(SceneObjectAction(this.OnTap));
    }
    void Refresh() override { _viewSkin.Part<Label>("time").SetText(Upgrades::SecondsLeft(Land()) + " s"); }

    private WidgetListener@ Taps() { return WidgetListener::Get(_viewSkin.Part<SceneObject>("button")); }
    private void OnTap(SceneObject@) { Upgrades::Finish(Land()); }
}

}
