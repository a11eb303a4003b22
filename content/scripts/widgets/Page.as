// The UI toolkit, one sheet to a tab. docs/ui.md tells how such a screen is built.
namespace Views::widgets {

namespace Options { string tab = "Icons"; }

// Fills an object in the middle of the page, with 1000 by 1500 units around it.
funcdef void SheetBuilder(Transform@ parent);

Page@ page;

void Open() {
    OpenPage(Language::GetContent("widgets_title"));
    page.Add("Icons", function(parent) { Put(parent, Make("IconSheet", IconSheet())); });
    page.Add("Frames", function(parent) { Put(parent, Make("FrameSheet", FrameSheet())); });
    page.Add("Screens", function(parent) { Put(parent, Make("ScreenSheet", ScreenSheet())); });
    page.Add("Buttons", Controls::Buttons);
    page.Add("Fields", Controls::Fields);
    page.Add("Motion", Controls::Motion);
    page.Select(Options::tab);
    Show::Settle(0.5f);
}

// Without tabs yet. Other views stand on it too.
Page@ OpenPage(const string&in title) {
    UIManager::AddUIChild(Make("WidgetsPage", @page = Page()), true);
    page.heading.SetTitle(title);
    return page;
}

// A line at the foot of the page, to tell what a control has reported.
void Say(const string&in text) { page.status.SetText(text); }

// An instance of one of the page's templates, whose skin keeps the view alive.
SceneObject@ Make(const string&in name, BaseScriptView@ view) {
    SceneObject@ object = ResourceFacade::instance().LoadTemplate("UI/Page/" + name);
    view.Replace(object);
    return object;
}

void Put(Transform@ parent, SceneObject@ object) { UITools::AddChild(parent.sceneObject, object, false); }

// The base of the page's views.
class View : Base::BaseScriptView {
    SceneObject@ Part(const string&in name) { return _viewSkin.Part<SceneObject>(name); }
}

class Sheet {
    string title;
    SheetBuilder@ build;
    ComTabSkin@ tab;
    SceneObject@ object;  // made when it is first shown

    void OnTabClick() { page.Select(title); }
}

class Page : View {
    ComTitle1Skin@ heading;
    Label@ status;
    private array<Sheet@> sheets;

    void Replace(SceneObject@ object) override {
        View::Replace(object);
        @status = _viewSkin.Part<Label>("status");
        const float room = (UiUtils::screenHeight() - 362) / (1920.0f - 362);  // on a tablet the page is too low for its sheets
        if (room < 1) Part("sheets").transform.SetLocalScale(Vector3(room, room, 1));
        @heading = ComTitle1Skin(Part("title"));
        @heading.onBack = function() { Say(Language::GetContent("lists_back")); };
        @heading.onInfo = function() { Say(Language::GetContent("widgets_screen", "" + UiUtils::screenWidth(), "" + UiUtils::screenHeight())); };
    }

    void Add(const string&in title, SheetBuilder@ build) {
        Sheet sheet;
        sheet.title = title;
        @sheet.build = build;
        @sheet.tab = ComTabSkin(UITools::AddChild(Part("tabs"), Part("tab")));
        sheet.tab.set_Text(Language::GetContent("tab_" + title));
        @sheet.tab.onClick = Action(sheet.OnTabClick);
        sheets.insertLast(sheet);
        SpreadTabs();
    }

    void Select(const string&in title) {
        Say("");
        for (uint i = 0; i < sheets.length(); ++i) {
            Sheet@ sheet = sheets[i];
            const bool chosen = sheet.title.ToLower() == title.ToLower();
            sheet.tab.set_Select(chosen);
            if (chosen && sheet.object is null) {
                @sheet.object = UITools::AddChild(Part("sheets"), World::Create(sheet.title), false);
                sheet.build(sheet.object.transform);
            }
            UITools::SetGameActive(sheet.object, chosen);
        }
    }

    private void SpreadTabs() {
        const int step = 1000 / sheets.length();
        const int fontSize = Math::Min(36, (step - 24) * 2 / 7);  // the same for all, and seven letters fit
        for (uint i = 0; i < sheets.length(); ++i) {
            sheets[i].tab.selectLabel.fontSize = fontSize;
            sheets[i].tab.normalLabel.fontSize = fontSize;
            Widget@ tab = sheets[i].tab.sceneObject().Get<Widget>();
            tab.SetWidth(step - 4);
            tab.transform.SetLocalPosition(Vector3(step * (i + 0.5f) - 500, 0, 0));
        }
    }
}

}
