// What covers the whole screen, and the small components.
namespace Views::widgets {

namespace Options { string press; }  // a button of this sheet: plain, blurred, preface or loading

class ScreenSheet : View {
    void Replace(SceneObject@ object) override {
        View::Replace(object);
        Offer("plain", Language::GetContent("widgets_plain"), function(clicked) { Open(PlainCover(), "PlainCover"); });
        Offer("blurred", Language::GetContent("widgets_blurred"), function(clicked) { Open(BlurredCover(), "BlurredCover"); });
        Offer("preface", Language::GetContent("widgets_preface"), function(clicked) { PlayPreface(); });
        Offer("loading", Language::GetContent("widgets_loading"), function(clicked) { ShowLoading(); });
        Offer("toaster", Language::GetContent("widgets_note"), SceneObjectAction(this.ShowToast));

        Label@ place = _viewSkin.Part<Label>("place");
        place.SetText(CoordinateLabelEventGenerator::FormatCoordinateInString(Language::GetContent("widgets_go_to")));
        place.sceneObject.Get<CoordinateLabelEventGenerator>().onCoordinateClick.Add(OnCoordinate);
    }

    private void Offer(const string&in name, const string&in text, SceneObjectAction@ action) {
        ComButton1LineSkin@ button = ComButton1LineSkin(Part(name));
        button.SetText(text);
        @button.onClick = action;
        if (name == Options::press) action(null);
    }

    private void ShowToast(SceneObject@) {
        _viewSkin.Part<AutoHide>("toast").Show();
        GuideUIEffectSkin(Part("guide")).effectContainer.sceneObject.SetActive(false);  // it has been followed
    }
}

void OnCoordinate(Vector2Int at) { Say(Language::GetContent("widgets_off_to", UIUtil::GetCommaCoordinateString(at.x, at.y))); }

// A window on a background, in the popup layer.
abstract class Cover : View {
    void Begin() {}
    void End() {}

    void Replace(SceneObject@ object) override {
        View::Replace(object);
        ComWindowSkin@ window = ComWindowSkin(Part("window"));
        window.SetTitle(Language::GetContent("widgets_window"));
        @window.onClose = SceneObjectAction(this.Close);
    }

    private void Close(SceneObject@) {
        SceneObject@ object = sceneObject();
        End();
        Dispose();
        ResourceFacade::Destroy(object);
    }
}

void Open(Cover@ cover, const string&in name) {
    Put(UIContainer::popLayer.transform, Make(name, cover));
    cover.Begin();
}

class PlainCover : Cover {
    private CommonBgComponent@ Background() { return sceneObject().Get<CommonBgComponent>(); }

    void Begin() override {
        @Background().asyncTex = AsyncTexture(Background().uiTex);
        Background().asyncTex.set_path("UITexture/Background/bg_hall");
        Background().StartShowBackground();
    }

    void End() override {
        Background().EndShowBackground();
        Background().asyncTex.Dispose();
    }
}

// The page has no world behind it, so one is put there for the picture.
class BlurredCover : Cover {
    void Begin() override {
        SceneObject@ world = ResourceFacade::instance().LoadTemplate("UI/Page/Scenery");
        UITools::AddChild(UIContainer::mainCamera().sceneObject, world, false);
        sceneObject().Get<BlurBgComponent>().StartShowBackground();
        ResourceFacade::Destroy(world, 0.1f);
    }

    void End() override { sceneObject().Get<BlurBgComponent>().EndShowBackground(); }
}

void PlayPreface() {
    LoadingAnimation::Load();
    LoadingAnimation::loadingPanelAnimation.OnLoginFinishAndPlayGuide();
}

void ShowLoading() {
    PreLoadView::Init();
    PreLoadView::SetProgressText(Language::GetContent("widgets_pretending"));
    PreLoadView::TweenProgressTo(0.45f);
    Timer::Schedule(3, function() { PreLoadView::SetTip(Language::GetContent("widgets_all"), PreLoadView::UnLoad, true); });
}

}

namespace LoginState {

// The preface calls it by name when its dialogue is over.
void OnGuideAnimFinish() {}

}

namespace TutorialUtil {

// And this when its puzzle level has ended.
void CheckNewPlayerAndStartTutorial() {
    LoadingAnimation::UnLoad();
    PuzzleMode::GiveTouchesBack();
}

}
