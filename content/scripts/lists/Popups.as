// Dialogs that stack and queue. UiSetup.as has installed their manager.
namespace Views::lists::Options { string press; }  // buttons of the last three tabs, by their texts: "Expand,Queue three"

namespace Popups {

bool IsPressed(const string&in text) { return Views::lists::Options::press.split(",").Contains(text); }

// A grid of buttons.
class Keys {
    private Transform@ parent;
    private int columns, count;
    private float top, rowHeight;

    Keys(Transform@ parent, int columns, float top, float rowHeight = 120) {
        @this.parent = parent;
        this.columns = columns;
        this.top = top;
        this.rowHeight = rowHeight;
    }

    // The handler is given the button, which is named by its text.
    void Add(const string&in text, SceneObjectAction@ handler) {
        const int step = 1000 / columns;
        SceneObject@ object = Place("SampleKey", parent, step * (count % columns + 0.5f) - 500, top - rowHeight * (count / columns));
        ++count;
        object.name = text;
        object.Get<Widget>().SetWidth(step - 16);
        object.Get<Widget>().SetHeight(int(rowHeight) - 16);
        ComButton1LineSkin@ button = ComButton1LineSkin(object);
        button.SetText(text);
        @button.onClick = handler;
        if (IsPressed(text)) handler(object);
    }
}

SceneObject@ Place(const string&in name, Transform@ parent, float x, float y) {
    SceneObject@ object = ResourceFacade::instance().LoadTemplate("UI/Popups/" + name);
    Views::widgets::Put(parent, object);
    object.transform.SetLocalPosition(Vector3(x, y, 0));
    return object;
}

void Heading(Transform@ parent, const string&in text, float y) { Place("SampleHeading", parent, 0, y).FirstBelow<Label>().SetText(text); }

class Dialog : Base::BaseGamePopupView {
    private BasePopupAnimation@ animation;
    private ComWindowSkin@ window;
    private ComButton1LineSkin@ another, urgent;
    private string title;

    Dialog(const string&in title, const string&in text, BasePopupAnimation@ animation = null) {
        super(ResourceFacade::instance().LoadTemplate("UI/Popups/SampleDialog"));
        this.title = title;
        @this.animation = animation;
        _viewSkin.Part<Label>("text").SetText(text);
        @window = ComWindowSkin(_viewSkin.Part<SceneObject>("window"));
        window.SetTitle(title);
        @window.onClose = SceneObjectAction(this.OnClose);
        set_onMaskClick(Action(this.Close));
        @another = Key("another", "One on top", function(key) { Stack(animationNames[Random::Int(0, 4)]); });
        @urgent = Key("urgent", "Interrupt", function(key) { Interrupt(); });
    }

    BasePopupAnimation@ popupAnimation() override {
        return animation !is null ? animation : Base::BaseGamePopupView::popupAnimation();
    }

    // Each stands a little beside the one under it.
    void DoBeforeEnter() override {
        const int below = mainPanel().depth / PopupConfig::DEPTH_INCREMENT % 5;
        window.sceneObject().transform.SetLocalPosition(Vector3(24 * below - 24, 180 - 130 * below, 0));
    }

    void DoAfterEnter() override { Tell("is open"); }

    void DoAfterExit() override {
        const bool comesAgain = PopupFacade::instance().HasPopup(this);
        Tell(comesAgain ? "waits" : "has closed");
        if (!comesAgain) Dispose();
    }

    void Dispose() override {
        window.Dispose();
        Base::BaseGamePopupView::Dispose();
    }

    private ComButton1LineSkin@ Key(const string&in part, const string&in text, SceneObjectAction@ handler) {
        ComButton1LineSkin@ key = ComButton1LineSkin(_viewSkin.Part<SceneObject>(part));
        key.SetText(text);
        @key.onClick = handler;
        return key;
    }

    private void Tell(const string&in what) {
        Views::widgets::Say(title + " " + what + "; the manager has " + PopupFacade::instance().GetPopupCount());
    }
    private void OnClose(SceneObject@) { Close(); }
    private void Close() { PopupFacade::instance().RemovePopup(this); }
}

const array<string> animationNames = {"Shrink", "Expand", "Flying", "Floating"};

// The first is the view's own.
BasePopupAnimation@ Animation(const string&in name) {
    if (name == "Expand") return ExpandPopupAnimation(0.15f, PopupAnimationType::All);
    if (name == "Flying") return FlyingPopupAnimation(Vector3(0, -1600, 0), Vector3(), 0.35f, PopupAnimationType::All);
    if (name == "Floating") return FloatingPopupAnimation(FloatingPopupAnimation::DURATION, PopupAnimationType::All);
    return null;
}

void Add(Dialog@ dialog, PopupQueueMode queueMode) {
    PopupFacade::instance().AddPopup(dialog, PopupMode::Masked | PopupMode::Animated, queueMode);
}

void Stack(const string&in name) {
    Add(Dialog(name, "It lies above all others. A tap beside it closes it too.", Animation(name)), PopupQueueMode::NoQueue);
}

void Queue(const string&in name) {
    for (int i = 1; i <= 3; ++i) {
        Add(Dialog(name + ", " + i + " of 3", "The next one waits until this has closed.", Animation(name)), PopupQueueMode::QueueBack);
    }
}

void Interrupt() {
    Add(Dialog("Urgent", "A queued popup has made way for this one, and comes again after it."), PopupQueueMode::QueueFrontShow);
}

void ShowBriefly() {
    Map seconds = {{PopupMode::Timed, 2.0f}};
    PopupFacade::instance().AddPopup(Dialog("Two seconds", "It has no mask, and closes by itself.", Animation("Floating")),
                                     PopupMode::Timed | PopupMode::Animated, PopupQueueMode::NoQueue, seconds);
}

void Sheet(Transform@ parent) {
    Heading(parent, "Stack", 700);
    Keys stacked(parent, 4, 600);
    for (uint i = 0; i < 4; ++i) stacked.Add(animationNames[i], function(key) { Stack(key.name); });

    Heading(parent, "Queue", 480);
    Keys queued(parent, 4, 380);
    for (uint i = 0; i < 4; ++i) queued.Add("3 × " + animationNames[i], function(key) { Queue(string(key.name.split(" ")[2])); });

    Heading(parent, "Timed", 260);
    Keys(parent, 1, 160).Add("Two seconds", function(key) { ShowBriefly(); });

    Heading(parent, "Tap menus", 40);
    TapMenus::Sheet(parent);
}

}
