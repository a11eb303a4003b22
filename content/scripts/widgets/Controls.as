// The sheets of the page that show buttons, fields and motion.
namespace Controls {

void Buttons(Transform@ parent) { Copy("ButtonsSheet", parent).Add<Controls::ButtonsSheet>(); }
void Fields(Transform@ parent) { Copy("FieldsSheet", parent).Add<Controls::FieldsSheet>(); }
void Motion(Transform@ parent) { Copy("MotionSheet", parent).Add<Controls::MotionSheet>(); }

SceneObject@ Copy(const string&in name, Transform@ parent) {
    SceneObject@ sheet = ResourceFacade::instance().LoadTemplate("UI/Page/" + name);
    Views::widgets::Put(parent, sheet);
    return sheet;
}

funcdef void ClickHandler(SceneObject@ clicked);
funcdef void PointerHandler(SceneObject@ touched, const PointerData@ data);
funcdef void WheelHandler(SceneObject@ under, float turn);
funcdef void IntHandler(int number);
funcdef void ResponseHandler(WWWResponse@ response);

class Sheet : Base::Component {
    SceneObject@ At(const string&in path) { return transform.Find(path).sceneObject; }
    void OnTap(const string&in path, ClickHandler@ handler) { WidgetListener::Get(At(path)).onClick.Add(handler); }
}

class ButtonsSheet : Sheet {
    array<string> pages = {"city", "map", "hero"};
    int taps;

    void OnCreated() {
        OnTap("buttons/tap", ClickHandler(this.OnButton));
        OnTap("buttons/buy", ClickHandler(this.OnButton));
        OnTap("buttons/check", ClickHandler(this.OnCheck));
        OnTap("buttons/locale", ClickHandler(this.OnLocale));
        At("buttons/guarded").Get<UIButtonClick>().onClick.Add(Action(this.OnGuarded));

        const List@ styled = At("buttons/styles").AllBelow("LabelSpriteComponent", false);
        for (int i = 0; i < styled.Count(); ++i) {
            LabelSpriteComponent@ button = styled[i];
            ArtStandardUtil::FormatButtonLabelSprite(i, button.label, button.bgSprite);
            button.set_text(Language::GetContent("widgets_" + button.sceneObject.name));
            WidgetListener::Get(button.sceneObject).onClick.Add(ClickHandler(this.OnButton));
        }
        SetUpTabs();
        SetUpCanvas();
        Say(Language::GetContent("widgets_try"));
    }

    void SetUpTabs() {
        const List@ tabs = At("tabs/toggles").AllBelow("TabComponent", false);
        for (int i = 0; i < tabs.Count(); ++i) {
            TabComponent@ tab = tabs[i];
            ArtStandardUtil::FormatTabComponent(tab);
            tab.label.SetText(Language::GetContent("widgets_" + tab.sceneObject.name));
            tab.SetNewNum(i < 2 ? 3 * i : 250 * (i - 2));
        }

        List entries;
        for (uint i = 0; i < pages.length(); ++i) {
            BaseTabNewData entry;
            entry.Text = Language::GetContent("widgets_" + pages[i]);
            entries.Add(entry);
        }
        BaseTabNew@ bar = At("tabs/bar").Get<BaseTabNew>();
        bar.InitTab("", Language::GetContent("widgets_kingdom"), entries, 0, IntHandler(this.OnTab), null, null);
        bar.GetTabByIndex(2).sceneObject.Get<BaseTabNewItem>().redNumber.SetNumber(7);
    }

    void SetUpCanvas() {
        const array<string> names = {"press", "game", "listener", "scale"};
        for (uint i = 0; i < names.length(); ++i) {
            At("pointers/canvas/" + names[i] + "/text").Get<CanvasText>().text = Language::GetContent("widgets_" + names[i]);
        }
        BehaviourSkin@ skin = At("pointers/canvas").Get<BehaviourSkin>();
        skin.GetComponentInBehaviourSkin<Pylon::UGUIEX::UIButton>("press").SetClick(ClickHandler(this.OnButton));
        EventTriggerListener@ listener = skin.GetComponentInBehaviourSkin<EventTriggerListener>("listener");
        @listener.onDraging = PointerHandler(this.OnDrag);

        GameButton@ guided = skin.GetComponentInBehaviourSkin<GameButton>("game");
        guided.IsBanFunction = true;
        guided.onGuideClick.Add(Action(this.OnGuide));
        guided.onEnableClick.Add(Action(this.OnUnguided));
    }

    void Say(const string&in text) { At("said").Get<UpdateAnchorsWhenTextChange>().set_text(text); }

    void OnButton(SceneObject@ button) { Say(Language::GetContent("widgets_tapped", "" + ++taps, button.name)); }
    void OnGuarded() { Say(Language::GetContent("widgets_tapped", "" + ++taps, Language::GetContent("widgets_counts_once"))); }
    void OnGuide() { Say(Language::GetContent("widgets_to_guide")); }
    void OnUnguided() { Say(Language::GetContent("widgets_unguided")); }
    void OnDrag(SceneObject@, const PointerData@ data) { Say("At " + int(data.position.x) + ", " + int(data.position.y)); }
    void OnTab(int index) { At("tabs/bar/page").Get<SpriteWidget>().SetSprite("icon_" + pages[index]); }

    void OnCheck(SceneObject@ object) {
        CheckBox@ box = object.Get<CheckBox>();
        box.set_selected(!box.selected());
        const List@ styled = At("buttons/styles").AllBelow("LabelSpriteComponent", false);
        for (int i = 0; i < styled.Count(); ++i) {
            LabelSpriteComponent@ button = styled[i];
            button.set_interactive(box.selected());
        }
    }

    // The choice is for this run only.
    void OnLocale(SceneObject@) {
        Prefs::SetText("Language", Language::currentLanguage() == "German" ? "English" : "German");
        Language::Init();
        Prefs::Delete("Language");
        const string file = "/Config/Common/Locale_" + Language::currentLanguage() + ".bytes";
        WWWRequest::Get(PlatformManager::streamingAssetsWWWPath() + file, ResponseHandler(this.OnLocaleLoaded));
    }

    void OnLocaleLoaded(WWWResponse@ response) {
        if (!response.IsSuccess) return;
        Language::SetLocale(response.www.bytes);
        UiSetup::ShowTexts();
    }
}

class FieldsSheet : Sheet {
    int mostTroops = 5000;
    float marchSeconds = 90;
    ProgressWithSBLabelComponent@ march;

    void OnCreated() {
        At("texts/player").Get<ValidatingInput>().onSubmit.Add(Action(this.OnName));
        At("texts/alias").Get<ValidatingInput>().onSubmit.Add(Action(this.OnAlias));
        const List@ fields = At("texts").AllBelow("ValidatingInput", false);
        for (int i = 0; i < fields.Count(); ++i) {
            ValidatingInput@ field = fields[i];
            field.Reset();
        }
        At("labels/entered").Get<PropertyLabel>().SetContent(Language::GetContent("widgets_submitted"), Language::GetContent("widgets_nothing"));
        @march = At("labels/march").Get<ProgressWithSBLabelComponent>();

        InputComponent@ count = At("numbers/count").Get<InputComponent>();
        count.onValueChange.Add(IntHandler(this.OnCount));
        count.SetMaxNum(20);
        count.SetVaule(3);

        IntSliderInputComponent@ troops = At("numbers/troops").Get<IntSliderInputComponent>();
        troops.onValueChange.Add(IntHandler(this.OnTroops));
        troops.SetMaxNum(mostTroops);
        troops.SetVaule(3200);
    }

    void OnFrame() {
        const float gone = float(Clock::Now() % marchSeconds);
        march.SetVaule(gone / marchSeconds, Language::GetContent("widgets_back_in"));
        TimeUtil::ParseMillisecondToStringBuilderLabel(march.progressLabel, int64((marchSeconds - gone) * 1000),
                                                       TimeUtil::TimeStyle::HHMMSS);
    }

    void OnName() { ShowSubmitted("texts/player"); }
    void OnAlias() { ShowSubmitted("texts/alias"); }
    void ShowSubmitted(const string&in path) {
        At("labels/entered").Get<PropertyLabel>().SetContent(Language::GetContent("widgets_submitted"), At(path).Get<ValidatingInput>().value());
    }

    void OnCount(int count) {
        At("numbers/count/bag/badge").Get<RedPoint>().SetNumber(count);
        At("labels/load").Get<IconProgressComponent>().SetVaule("icon_food", count / 20.0f, Language::GetContent("widgets_of", "" + count, "20"));
        At("labels/stock").Get<Property2ValLabel>().SetContent(Language::GetContent("widgets_in_store"), "20", "" + (20 - count));
        At("labels/price").Get<IconPropertyLabel>().SetContent("icon_gem", Language::GetContent("widgets_cost"), "" + 15 * count);
        At("labels/price").Get<PropertyProgressLabel>().SetContent("icon_bag", 5 * count + "%");
    }

    void OnTroops(int troops) {
        At("labels/sent").Get<ProgressComponent>().SetVaule(float(troops) / mostTroops, Language::GetContent("widgets_troops", "" + troops));
        At("labels/power").Get<IconProperty2ValLabel>().SetContent("icon_battle", Language::GetContent("buildingUpgrade_5"), "1200", "" + (1200 + 3 * troops));
    }
}

class MotionSheet : Sheet {
    array<MultipleAtlasSpriteWrapper@> icons;
    TimerHandle answer;

    void OnCreated() {
        Transform@ row = At("icons/row").transform;
        for (int i = 0; i < row.ChildCount(); ++i) {
            SceneObject@ icon = row.Child(i).sceneObject;
            icons.insertLast(MultipleAtlasSpriteWrapper(icon.Get<SpriteWidget>()));
            icons[i].set_spriteName(icon.name);
        }
        OnTap("icons/grey", ClickHandler(this.OnGrey));
        OnTap("icons/wait", ClickHandler(this.OnWait));
        WidgetListener::Get(At("zoom/view/map")).onScroll.Add(WheelHandler(this.OnWheel));
    }

    void OnDestroyed() {
        answer.Cancel();
        for (uint i = 0; i < icons.length(); ++i) icons[i].Dispose();
    }

    // A mouse has no second finger: the wheel plays one, beside the screen.
    void OnWheel(SceneObject@, float turn) {
        Input::FingerDown(0, Input::mouse);
        Input::FingerDown(1, Input::mouse + Vector2(4000, 0));
        Input::FingerMove(1, Input::mouse + Vector2(4000 + 300 * turn, 0));
        Input::FingerCancel(0);
        Input::FingerCancel(1);
    }

    void OnGrey(SceneObject@) {
        EasyGray@ card = At("icons/card").Get<EasyGray>();
        card.set_Gray(!card.Gray());
    }

    void OnWait(SceneObject@) {
        IndicatorVO request;
        @request.trigger = At("icons/card");
        request.POS = INDICATOR_POS::CUSTOM;
        request.content = Language::GetContent("widgets_asking");
        request.delay = 0.1f;
        Indicator::Instance().Show("gift", request);
        Timer::Schedule(answer, 3, function() { Indicator::Instance().Hide("gift"); });
    }
}

}
