// A patch of fog: a tile for each of the fog's cells within an ellipse, which fades where it has no neighbour.
class FogPatch {
    private Vector2Int middle;  // in the fog's cells
    private Vector2 radius;

    FogPatch(Vector2Int cell, Vector2 cellsAround) {
        middle = Vector2Int(cell.x / FogConst::CellWidth, cell.y / FogConst::CellWidth);
        radius = cellsAround / FogConst::CellWidth;
        Transform@ root = World::Create("Fog").transform;
        SceneObject@ tile = ResourceFacade::instance().LoadTemplateWithoutInstantiate("WorldMap/FogTile");
        for (int y = middle.y - int(radius.y); y <= middle.y + radius.y; ++y) {
            for (int x = middle.x - int(radius.x); x <= middle.x + radius.x; ++x) {
                if (IsFogged(x, y)) Place(World::Copy(tile, root), x, y);
            }
        }
    }

    bool Covers(int x, int y) { return IsFogged(x / FogConst::CellWidth, y / FogConst::CellWidth); }

    private bool IsFogged(int x, int y) { return Vector2((x - middle.x) / radius.x, (y - middle.y) / radius.y).Length() <= 1; }

    private void Place(SceneObject@ tile, int x, int y) {
        tile.transform.SetPosition(MapUtils::GlobalPosToWorldPos(Vector3(x + 0.5f, y + 0.5f, 0) * FogConst::CellWidth));
        @tile.Get<MeshHolder>().mesh = FogUtil::GetMesh(Neighbours(x, y));
    }

    // The tile's bits, corners first. They follow the world's axes, whose x runs against the cells'.
    private int Neighbours(int x, int y) {
        const array<int> right = {1, -1, 1, -1, 1, 0, -1, 0}, up = {-1, -1, 1, 1, 0, -1, 0, 1};
        int flags = 0;
        for (int bit = 0; bit < 8; ++bit) {
            const int toX = x + right[bit], toY = y + up[bit];
            if (IsFogged(toX, toY) && IsFogged(toX, y) && IsFogged(x, toY)) flags |= 1 << bit;
        }
        return flags;
    }
}
