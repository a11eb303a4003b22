// The ring of buttons over something that was tapped.
namespace TapMenus {

const int ringType = 1;

// What can be tapped.
class Site : Base::IPopupMenuData {
    string name;
    List deeds;  // named like their icons
    Transform@ place;

    int menuType() const override { return ringType; }
    void OnTap(SceneObject@) { PopupMenuFacade::instance().ShowMenu(this, place); }
}

class Deed : Base::AbstractPopupMenuItemData {
    Deed(const string&in id, Vector3 position) {
        super(position, array<IPopupMenuItemAnimation@> = {Ruskwood::PopupMenu::Animation::ExpandTo(Vector3(), position, 5)});
        set_id(id);
    }

    int type() const override { return 0; }
    IPopupMenuItemFactory@ factory() const override { return DeedButtons(); }
}

class DeedButton : Base::AbstractPopupMenuItem {
    DeedButton(SceneObject@ object) { super(object); }

    int type() const override { return 0; }

    void OnShow() override {
        Base::AbstractPopupMenuItem::OnShow();
        _viewSkin.Part<SpriteWidget>("icon").SetSprite("icon_" + data().id());
    }
}

class DeedButtons : Base::AbstractPopupMenuItemFactory {
    DeedButtons() { super("UI/Popups/SampleMenuItem"); }

    IPopupMenuItem@ DoCreateMenuItem(SceneObject@ object) override { return DeedButton(object); }
}

class Ring : Base::AbstractPopupMenu {
    int menuType() const override { return ringType; }

    List@ GetMenuItemDataList(IPopupMenuData@ menuData) override {
        const List@ deeds = cast<Site>(menuData).deeds;
        List entries;
        for (int i = 0; i < deeds.Count(); ++i) {
            const float angle = (i - (deeds.Count() - 1) / 2.0f) * 0.72f;
            entries.Add(Deed(string(deeds[i]), Vector3(sin(angle), cos(angle), 0) * 180));
        }
        return entries;
    }

    void OnShow(IPopupMenuData@, List@ items) override {
        for (int i = 0; i < items.Count(); ++i) {
            IPopupMenuItem@ item = cast<IPopupMenuItem>(items[i]);
            item.GoFront(0);
            item.PlayForward(0, 0.04f * i, null);
        }
    }

    bool OnMenuItemClick(int, IPopupMenuItem@, IPopupMenuItemData@ deed, IPopupMenuData@ site, bool) override {
        Views::widgets::Say(cast<Site>(site).name + ": " + deed.id());
        return true;
    }
}

class Controller : Base::IPopupMenuFacade {
    private Transform@ root;
    private Map agents;
    private AbstractPopupMenu@ shown;

    Controller(Transform@ root) { @this.root = root; }

    bool active() const override { return shown !is null; }
    bool visible() const override { return shown !is null && root.sceneObject.ActiveInHierarchy(); }
    void RegistPopupMenuAgent(AbstractPopupMenu@ agent) override { agents[agent.menuType()] = agent; }

    void ShowMenu(IPopupMenuData@ menuData, Transform@ followTarget) override {
        HideMenu(false);
        root.SetPosition(followTarget.Position());
        @shown = cast<AbstractPopupMenu>(agents[menuData.menuType()]);
        shown.Show(menuData, root);
    }

    void HideMenu(bool cleanup) override {
        if (shown !is null) shown.Hide();
        @shown = null;
        if (cleanup) PopupMenuItemPoolFacade::instance().Dispose();
    }
}

void AddSite(Transform@ parent, const string&in name, const string&in icon, const string&in deeds, float x, float y) {
    SceneObject@ object = Popups::Place("SampleSite", parent, x, y);
    object.Get<SpriteWidget>().SetSprite(icon);
    object.FirstBelow<Label>().SetText(name);
    Site site;
    site.name = name;
    site.deeds = deeds.split(" ");
    @site.place = object.transform;
    WidgetListener::Get(object).onClick.Add(SceneObjectAction(site.OnTap));
    if (Popups::IsPressed(name)) site.OnTap(object);
}

void Sheet(Transform@ parent) {
    SceneObject@ field = Popups::Place("SampleField", parent, 0, -380);
    WidgetListener::Get(field).onClick.Add(function(tapped) { PopupMenuFacade::instance().HideMenu(false); });
    PopupMenuItemPoolFacade::instance().SetPoolAnchor(field.transform);
    PopupMenuFacade::SetImpl(Controller(field.transform.Find("menu")));
    PopupMenuFacade::instance().RegistPopupMenuAgent(Ring());

    AddSite(parent, "Castle", "icon_city", "info hammer shop flag mail", -220, -330);
    AddSite(parent, "Camp", "icon_warning", "search battle star", 260, -520);
}

}
