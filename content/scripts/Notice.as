// A line over every view, for what the player must know wherever he is.
namespace Notice {

SceneObject@ strip;

void Show(const string&in key) {
    if (strip is null) {
        @strip = ResourceFacade::instance().LoadTemplate("UI/Notice");
        UIManager::AddGuideChild(strip, true);  // the puzzle hides the other layers
    }
    strip.transform.Find("back/text").sceneObject.Get<Label>().SetText(Language::GetContent(key));
    strip.SetActive(true);
}

void Hide() {
    if (strip !is null) strip.SetActive(false);
}

}
