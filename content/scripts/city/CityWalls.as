// The walls round the unlocked areas, and the zombies before them.
namespace CityWalls {

// Properties of a new wall: it comes from the area's other side, or else out of the ground.
const string slides = "slides", rises = "rises";

void Build(UnlockLandVO@ area, int openSides, bool animated) {
    const bool isNew = area.walls.Count() == 0;
    CityWallVO@ gate = area.UpdateWalls(null, LocalProjectAssetPath::Templates::IRON_WALLS, LocalProjectAssetPath::Templates::DOOR_PATH, openSides);
    if (gate !is null) gate.AddDeadRisingZombie("1", gate.identity, "", "", "");
    if (!isNew || !animated) return;
    for (int side = 0; side < 4; ++side) {
        if (area.GetWall(side) is null) continue;
        area.GetWall(side).SetBoolProperty(openSides & (1 << (side + 2) % 4) != 0 ? slides : rises, true);
    }
}

void Mark(UnlockLandVO@ area) {
    for (int i = 0; i < area.walls.Count(); ++i) cast<CityWallVO>(area.walls.At(i)).RefreshPathFinderInfo(true);
}

class Pool : Base::ZIV::Framework::Map::MapEntityPool {
    ZIV::Framework::Map::MapEntity@ Create() override { return Entity(); }
}

class Entity : Base::ZIV::Framework::Map::MapEntity {
    private SceneObject@ model;
    private WallSurroundZombieSpwan@ zombies;

    void OnReinitialize(ZIV::Framework::Map::MapDisplayData@ record) override {
        CityWallVO@ wall = cast<CityWallVO>(record.context());
        if (wall.unlock is null) return;  // recycled since it was found
        set_position(wall.worldPosition);
        transform.SetLocalAngles(Vector3(0, 180, 45));  // so that its x and y are the tiles'
        @model = ResourceFacade::instance().LoadTemplate(wall.assetPath);
        model.transform.SetParent(transform, Keep::LocalPose);
        Transform@ side = model.transform.Find("side");
        if (wall.GetBoolProperty(slides)) Slide(wall);
        if (wall.GetBoolProperty(rises)) Rise(side);
        wall.ClearProperty();
        if (!wall.showZombie() || wall.getZombieState() != WallZombieAnimController::WallZombieState::Attack) return;
        @zombies = side.sceneObject.Get<WallSurroundZombieSpwan>();
        zombies.Spawn(wall.assetPath);
        zombies.SetZombieState(WallZombieAnimController::WallZombieState::Attack);
    }

    void OnRecycle() override {
        if (zombies !is null) zombies.Dispose();
        @zombies = null;
        ResourceFacade::instance().Unload(model);
        @model = null;
    }

    private void Slide(CityWallVO@ wall) {
        const Vector2Int step = CityConst::GetCityDir(CityAreas::outward[wall.wallDir]);
        model.transform.SetLocalPosition(Vector3(step.x, step.y, 0) * -CityConst::CITY_AREA_BORDER_LEN);
        TransformTween::MoveLocal(model.transform, Vector3(), CityFog::liftSeconds).Ease(EaseKind::InOutSine);
    }

    private void Rise(Transform@ side) {
        const List@ pieces = side.Children();
        for (int i = 0; i < pieces.Count(); ++i) {
            Transform@ piece = cast<Transform>(pieces[i]);
            TransformTween::Scale(piece, piece.LocalScale(), 0.4f).Delay(0.3f + 0.12f * i).Ease(EaseKind::OutBack);
            piece.SetLocalScale(Vector3());
        }
    }
}

}
