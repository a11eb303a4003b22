// Where the camera stands, a line of text, and a row of buttons.
class MapHud {
    private SceneObject@ root;
    private Label@ place, level;

    MapHud() {
        @root = ResourceFacade::instance().LoadTemplate("WorldMap/MapHud");
        UIManager::AddUIChild(root, true);
        @place = Part("top/place").Get<Label>();
        @level = Part("top/level").Get<Label>();
        WorldMap::onCameraMoved.insertLast(Action(this.ShowCamera));
    }

    void OnButton(const string&in name, SceneObjectAction@ handler) { WidgetListener::Get(Part("bottom/" + name)).onClick.Add(handler); }
    void Show(bool shown) { root.SetActive(shown); }
    void Say(const string&in text) { Part("bottom/line").Get<Label>().SetText(text); }

    SceneObject@ Part(const string&in path) { return root.transform.Find(path).sceneObject; }

    private void ShowCamera() {
        place.SetText(MapHud::Coordinates(WorldMap::CellInView()));
        level.SetText(Language::GetContent("map_level", "" + CameraManager::instance().GetCurrentLod()));
    }
}

namespace MapHud {
string Coordinates(Vector2Int cell) { return "X " + cell.x + "  Y " + cell.y; }
}
