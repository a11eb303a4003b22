// The way from each view of the game to the others: a button in the corner, which unfolds a row of them.
//
// A view that stands on it can be left at any moment. Its Open begins with Bar::Enter(title, Close), and builds once
// what is to stay.
namespace Bar {

class Entry {
    string title, icon, music;  // menu_ and the title is the key of its text
    Action@ open;

    Entry(const string&in title, const string&in icon, const string&in music, Action@ open) {
        this.title = title;
        this.icon = icon;
        this.music = music;
        @this.open = open;
    }

    void OnClick(SceneObject@) {
        view.Fold(true);
        if (title == current) {
            Views::chat::Close();  // which may lie over it
            return;
        }
        if (asksFirst is null) open();
        else asksFirst(open);
    }
}

const array<Entry@> entries = {
    Entry("City", "icon_city", "bgm_city", Views::city::Open), Entry("World", "icon_map", "bgm_world", Views::map::Open),
    Entry("Battle", "icon_battle", "bgm_world", Views::battle::Open), Entry("Match-3", "icon_puzzle", "", Views::puzzle::Open),
    Entry("Story", "icon_quest", "", Views::story::Open), Entry("Chat", "icon_chat", "bgm_world", Views::chat::Open)};

string current, before;  // the titles of the view that is open, and of the one that it followed
Action@ leave;
BarView@ view;

// A view that has something to lose sets it after Enter. It asks the player, and goes on if he agrees.
funcdef void Asking(Action@ goOn);
Asking@ asksFirst;

// Ends the view before, its story and chat, and all that moves the camera; or not the flight, when that leads into the
// new view. `close` may come before anything has arrived.
void Enter(const string&in title, Action@ close, bool flies = false) {
    NoviceGuideUtils::End();
    Views::chat::Close();
    Action@ last = leave;
    @leave = null;
    if (last !is null) last();
    WorldMap::ReleaseCamera(flies);
    @leave = close;
    @asksFirst = null;
    if (title != current) before = current;
    current = title;

    if (view is null) {
        SceneObject@ object = ResourceFacade::instance().LoadTemplate("UI/Bar");
        UIManager::AddGuideChild(object, true);  // the puzzle hides the other layers
        @view = BarView();
        view.Replace(object);
    }
    view.ShowCurrent();
}

// For a view that has ended by itself. False when it was the first.
bool GoBack() {
    for (uint i = 0; i < entries.length(); ++i) {
        if (entries[i].title != before) continue;
        entries[i].open();
        return true;
    }
    return false;
}

class BarView : Base::BaseScriptView {
    private SceneObject@ row;
    private array<SceneObject@> buttons;

    void Replace(SceneObject@ object) override {
        Base::BaseScriptView::Replace(object);
        @row = _viewSkin.Part<SceneObject>("row");
        WidgetListener::Get(_viewSkin.Part<SceneObject>("menu")).onClick.Add(function(button) { view.Fold(view.IsOpen()); });
        for (uint i = 0; i < entries.length(); ++i) AddButton(entries[i], 154 * (i - (entries.length() - 1) / 2.0f));
    }

    SceneObject@ Part(const string&in name) { return _viewSkin.Part<SceneObject>(name); }
    bool IsOpen() { return row.ActiveSelf(); }
    void Fold(bool folded) { row.SetActive(!folded); }

    void ShowCurrent() {
        for (uint i = 0; i < entries.length(); ++i) {
            const bool isCurrent = entries[i].title == current;
            buttons[i].Get<SpriteWidget>().SetSprite(isCurrent ? "button_green" : "button_yellow");
            if (!isCurrent) continue;
            _viewSkin.Part<SpriteWidget>("icon").SetSprite(entries[i].icon);
            Music::Play(entries[i].music);
        }
    }

    private void AddButton(Entry@ entry, float x) {
        SceneObject@ button = UITools::AddChild(row, _viewSkin.Part<SceneObject>("entry"));
        button.name = entry.title;
        button.transform.SetLocalPosition(Vector3(x, 0, 0));
        button.transform.Find("icon").sceneObject.Get<SpriteWidget>().SetSprite(entry.icon);
        LabelLanguage@ text = button.transform.Find("text").sceneObject.Get<LabelLanguage>();
        text.LanguageListID = "menu_" + entry.title;
        text.UpdateText();
        WidgetListener::Get(button).onClick.Add(SceneObjectAction(entry.OnClick));
        button.SetActive(true);
        buttons.insertLast(button);
    }
}

}
