// Icons in motion: each style once, and rewards that fly from a pile to a counter that moves.
namespace Rewards {

// A pooled icon is as its last flight has left it.
void Refresh(SceneObject@ icon) { icon.FirstBelow<Widget>(true).alpha = 1; }

void GiveBack(const Value&in, const List@ icons) { ParticleAllocator::Recyle(icons); }

Transform@ EffectRoot() { return Ruskwood::Util::SceneObjectPool2::instance().uiPoolParent(); }

// ---- The styles

const array<string> styles = {
    "EmitFlyTo", "EmitAndFlyToUI", "EmitFlyToPunchUI", "EmitAndFlyToScene", "CollectResourceParticleAnimation",
    "ComUIStraightFlyTo", "UIStraightFlyTo", "GoUpAndFade", "GoUpAndShrink", "PunchAndShrink", "PunchJumpAndFade",
    "UIShakeAndFade", "ExpandAndShrink", "ExpandFlyToAAndShrinkToB", "ExpandOnCenter", "FallDown", "FlowDown"};

Transform@ chest, bag;

bool IsAmong(const string&in style, const string&in names) { return names.split(" ").Contains(style); }

void Play(const string&in style) {
    Vector3 start = UIUtil::GetKitPosition(chest), end = UIUtil::GetKitPosition(bag);
    if (IsAmong(style, "GoUpAndFade GoUpAndShrink PunchJumpAndFade")) end = start + Vector3(0, 260, 0);
    if (IsAmong(style, "FallDown FlowDown")) {
        end = Vector3(0, start.y, 0);
        start = Vector3(0, start.y + 1100, 0);
    }
    Map parameters = {{"useLocal", true}, {"rootTransform", EffectRoot()}, {"radius", style == "EmitAndFlyToScene" ? 130 : 300},
                      {"height", style == "EmitAndFlyToScene" ? 0 : 240}, {"randomHeight", 40}, {"cellWidth", 130},
                      {"shakeTime", 1.6f}, {"fadeTime", 0.8f}, {"stayTime", IsAmong(style, "PunchAndShrink ExpandAndShrink") ? 0.6f : 0},
                      {"expandTime", 0.6f}, {"middlePos", start + Vector3(200, 250, 0)}, {"punchScale", 0.8f}, {"widthRange", 900}};
    if (style == "EmitFlyToPunchUI") {
        parameters["isMultTargets"] = true;
        parameters["targetList"] = List = {bag, bag, bag, bag};
        parameters["endList"] = List = {end, end, end, end};
    }
    if (IsAmong(style, "EmitFlyTo PunchAndShrink ComUIStraightFlyTo ExpandOnCenter")) start = EffectRoot().ToWorld(start);
    if (style == "EmitFlyTo") end = EffectRoot().ToWorld(end);

    const bool single = IsAmong(style, "PunchAndShrink UIShakeAndFade ExpandAndShrink ExpandOnCenter UIStraightFlyTo");
    const int count = single ? 1 : IsAmong(style, "FallDown FlowDown CollectResourceParticleAnimation") ? 14 : 4;
    const List@ icons = ParticleAllocator::Allocator(style == "ExpandOnCenter" ? "UI/Popups/FlyingSpeck" : "UI/Popups/FlyingCoin", count, Refresh, false);
    Views::widgets::Say(style);
    ParticleEffect::ParticleEffectManager::instance().Emit(style, icons, start, end, 1.6f, null, GiveBack, parameters);
}

void Styles(Transform@ parent) {
    SceneObject@ stage = Popups::Place("SampleStage", parent, 0, -470);
    @chest = stage.transform.Find("chest");
    @bag = stage.transform.Find("bag");
    Popups::Keys keys(parent, 2, 700, 100);
    for (uint i = 0; i < styles.length(); ++i) keys.Add(styles[i], function(key) { Play(key.name); });
    keys.Add("Stop all", function(key) { ParticleEffect::ParticleEffectManager::instance().StopAllAnimation(); });
}

// ---- The pile and the counter

class Harvest : Views::widgets::View {
    private int stock = 8, collected;
    private SingleSpriteInfo log;
    private Transform@ pile, counter;
    private List flights;

    void Replace(SceneObject@ object) override {
        Views::widgets::View::Replace(object);
        @pile = Part("pile").transform;
        @counter = Part("counter").transform;
        @log.sprite = _viewSkin.Part<SpriteRenderer>("log").GetSprite();
        pile.SetLocalRotation(Quaternion::Euler(Vector3(17.4f, -18.2f, -47.8f)).Inverse());  // so that its pieces face the camera
        // A pulse of the counter ends all tweens whose target is its transform.
        TransformTween::MoveLocalAxis(counter, Axis::X, 330, 2.5f).Ease(EaseKind::InOutSine).Loops(-1, true).Target(counter.sceneObject);
        ShowStock(false);
    }

    void Grow(SceneObject@) {
        stock = stock + 4 > 12 ? 12 : stock + 4;
        ShowStock(true);
    }

    void Collect(SceneObject@) {
        if (stock == 0) return;
        const int count = stock < 6 ? stock : 6;
        stock -= count;
        ShowStock(true);

        SceneObject@ glow = CommonUtil::PoolAllocate("UI/Popups/SampleGlow", 1, counter);
        auto@ driver = EffectCameraDynamicEndPosDriver(counter, UIContainer::uiCamera, UIContainer::uiCamera,
                                                       glow.Get<PoolParticleLifeController>(), 0.4f, "ui_click", flights);
        driver.onStepComplete.Add(SceneObjectAction(this.OnArrived));
        driver.onAllComplete.Add(GiveBack);
        Map parameters = {{"useLocal", true}, {"rootTransform", EffectRoot()}, {"radius", 380}, {"randomHeight", 60},
                          {"requestEndPos", Vector3Getter(driver.RequestEndPos)}};
        @driver.animationHandler = ParticleEffect::ParticleEffectManager::instance().Emit(
            "CollectResourceParticleAnimation", ParticleAllocator::Allocator("UI/Popups/FlyingLog", count, Refresh, false),
            UIUtil::GetKitPosition(Part("ground")), Vector3(), 0, SceneObjectAction(driver.OnStepComplete),
            AllCompleteAction(driver.OnAllComplete), parameters);
    }

    void Stop(SceneObject@) { ParticleEffect::BaseAnimationDriver::ClearList(flights); }

    private void OnArrived(SceneObject@) { _viewSkin.Part<Label>("amount").SetText("" + (collected += 25)); }

    private void ShowStock(bool ripples) {
        pile.sceneObject.Get<ResPileAnim>().UpdateRes(stock, "log", log, ripples);
        _viewSkin.Part<Label>("stock").SetText(stock + " of 12");
    }
}

void Sheet(Transform@ parent) {
    Harvest harvest;
    harvest.Replace(Popups::Place("SampleHarvest", parent, 0, 0));
    Popups::Keys keys(parent, 3, -660);
    keys.Add("Grow", SceneObjectAction(harvest.Grow));
    keys.Add("Collect", SceneObjectAction(harvest.Collect));
    keys.Add("Stop", SceneObjectAction(harvest.Stop));
}

}
