// The ready-made skins. An icon's view lives on in its skin; what must answer later is kept here.
namespace Views::widgets {

class IconSheet : View {
    void Replace(SceneObject@ object) override {
        View::Replace(object);
        ShowItems();
        ShowHeroes();
        ShowSkillsAndSoldiers();
        ShowPortraits();
    }

    private void ShowItems() {
        const array<string> icons = {"item_food", "item_ticket", "item_candle", "soldier_archer"};
        const array<string> frames = {"green", "blue", "purple", "orange"};
        for (uint i = 0; i < icons.length(); ++i) {
            ComItemSkin@ item = ComItemSkin(Part("item" + i));
            item.SetIcon(icons[i]);
            item.SetQuality("frame_" + frames[i]);
            if (i % 2 == 0) item.SetCount(250 * (i + 1));
            else item.setXCount(i + 2);
            if (i == 1) item.SetInnerText("5 min");
        }
        ComIconEquipSkin(Part("equip")).levelLabel.SetText("+7");
    }

    private void ShowHeroes() {
        Dress(ComHeroSkin(Part("hero")), "mage", "blue", 12);

        ComHeroStarSkin@ starred = ComHeroStarSkin(Part("heroStar"));
        Dress(starred, "elf", "orange", 40);
        starred.SetStar(4);

        ComHeroSkin@ plain = ComHeroSkin(Part("heroNoLevel"));
        Dress(plain, "guard", "grey", 1);
        plain.ShowLevel(false);
    }

    private void Dress(ComHeroSkin@ hero, const string&in name, const string&in frame, int level) {
        hero.SetHead("Serialized/Hero/hero_" + name);
        hero.SetQuality("frame_" + frame);
        hero.SetLevel(level);
        hero.SetType("hero_ninja");
    }

    private void ShowSkillsAndSoldiers() {
        ComSkillSkin(Part("skill")).SetLevel(6);
        ComSkillSkin@ locked = ComSkillSkin(Part("lockedSkill"));
        locked.SetIcon("icon_heart");
        locked.SetLock(true);

        ComSoldierSkin(Part("soldier")).SetLevel(4);
        ComSoldierSkin@ veteran = ComSoldierSkin(Part("veteran"));
        veteran.SetQuality("frame_red");
        veteran.SetType("icon_flag");
        veteran.SetLevel(12);
    }

    private void ShowPortraits() {
        ComPlayerHeadSkin(Part("packaged")).SetHead("head_queen", "Head", false);
        ComPlayerHeadSkin(Part("uploaded")).SetHead("head-1001.png", "Head", false);
        ComPlayerHeadSkin(Part("address")).SetHead(ClientConfig::GetStorageHost() + "head-1002.png", "Head", false);
        ComPlayerHeadSkin(Part("nobody")).SetHead("", "Head", false);
    }
}

// A row of tabs of which one is selected.
class TabChoice {
    array<ComTabSkin@> tabs;

    void Add(ComTabSkin@ tab, const string&in text) {
        tab.set_Text(text);
        tab.set_Select(tabs.isEmpty());
        tabs.insertLast(tab);
        tab.sceneObject().Get<WidgetListener>().onClick.Add(SceneObjectAction(this.Choose));
    }

    void Choose(SceneObject@ clicked) {
        for (uint i = 0; i < tabs.length(); ++i) tabs[i].set_Select(tabs[i].sceneObject() is clicked);
    }
}

class FrameSheet : View {
    private ComSliderNumSkin@ amount;
    private ComButtonGray@ greyed;

    void Replace(SceneObject@ object) override {
        View::Replace(object);
        ShowTitles();
        ShowTabs();
        ShowSliders();
        ShowButtons();
    }

    private void ShowTitles() {
        ComTitle2Skin@ bar = ComTitle2Skin(Part("bar"));
        bar.SetTitle(Language::GetContent("widgets_market"));
        bar.SetDiamond("12,480");
        @bar.onBack = function() { Say(Language::GetContent("widgets_left_market")); };
        @bar.onInfo = function() { Say(Language::GetContent("widgets_about_market")); };
        ComTitleMSkin(Part("short")).SetTitle(Language::GetContent("widgets_rewards"));
        ComTitleMSkin(Part("long")).SetTitle(Language::GetContent("widgets_long_title"));
        ComTitleLineSkin(Part("line")).SetTitle(Language::GetContent("widgets_tabs"));
    }

    private void ShowTabs() {
        TabChoice withIcons, days;
        for (int i = 0; i < 2; ++i) {
            ComTabIconSkin@ tab = ComTabIconSkin(Part("iconTab" + i));
            tab.SetIcon(i == 0 ? "plus" : "minus");
            withIcons.Add(tab, Language::GetContent(i == 0 ? "puzzle_buy" : "widgets_sell"));

            ComTabDay5Skin@ day = ComTabDay5Skin(Part("day" + i));
            day.set_Lock(i > 0);
            days.Add(day, Language::GetContent("widgets_day", "" + (i + 1)));
        }
    }

    private void ShowSliders() {
        ComSliderSkin@ plain = ComSliderSkin(Part("slider"));
        @plain.onChange = function() { Say(Language::GetContent("widgets_slider", formatFloat(ProgressBar::current.GetValue(), 2))); };
        @plain.onAdd = function() { Say(Language::GetContent("widgets_more")); };
        @plain.onReduce = function() { Say(Language::GetContent("widgets_less")); };

        @amount = ComSliderNumSkin(Part("amount"));
        @amount.onChange = Action(this.ShowAmount);
        @amount.onAdd = Action(this.More);
        @amount.onReduce = Action(this.Less);
        amount.slider.steps = 21;
        amount.slider.SetValue(0.75f);
    }

    private void ShowAmount() { amount.SetCount(int(amount.slider.GetValue() * 20 + 0.5f)); }
    private void More() { amount.slider.SetValue(amount.slider.GetValue() + 0.05f); }
    private void Less() { amount.slider.SetValue(amount.slider.GetValue() - 0.05f); }

    private void ShowButtons() {
        Style(ComButton1LineSkin(Part("oneLine")), ComButtonColor::Yellow).SetText(Language::GetContent("button_Upgrade"));

        ComButton1LineIconSkin@ price = ComButton1LineIconSkin(Part("oneLineIcon"));
        Style(price, ComButtonColor::Green);
        price.SetText("120");

        ComButton2LineSkin@ timed = ComButton2LineSkin(Part("twoLines"));
        Style(timed, ComButtonColor::Red).SetText(Language::GetContent("property_attack"));
        timed.SetSubText(UITools::SecondsToHMS(3725));

        Offer(ComButton2LineIconSkin(Part("twoLinesIcon")), ComButtonColor::Brown, Language::GetContent("widgets_repair"), "icon_wood", "2,500");
        Offer(ComButtonItemSkin(Part("item")), ComButtonColor::Yellow, Language::GetContent("widgets_use"), "item_chest", "3 / 8");
        Offer(ComButton2LineIconSkin(Part("greyed")), ComButtonColor::Yellow, Language::GetContent("widgets_finish"), "icon_gem", "45");

        ComButtonCommunitySkin@ community = ComButtonCommunitySkin(Part("community"));
        Style(community, ComButtonColor::Green).SetText(Language::GetContent("widgets_forum"));
        community.SetIcon("icon_chat");

        @greyed = Part("greyed").Get<ComButtonGray>();
        greyed.set_Gray(true);
        ComButton1LineSkin@ toggle = ComButton1LineSkin(Part("switch"));
        Style(toggle, ComButtonColor::Brown).SetText(Language::GetContent("widgets_grey_or_not"));
        @toggle.onClick = SceneObjectAction(this.SwitchGrey);
    }

    private StandardButtonSkin@ Style(StandardButtonSkin@ button, ComButtonColor colour) {
        button.SetColorStyle(colour);
        @button.onClick = function(clicked) { Say(Language::GetContent("widgets_clicked", clicked.name)); };
        return button;
    }

    private void Offer(ComButton2LineIconSkin@ button, ComButtonColor colour, const string&in text, const string&in icon,
                       const string&in price) {
        Style(button, colour).SetText(text);
        button.SetIcon(icon);
        button.SetSubText(price);
    }

    private void SwitchGrey(SceneObject@) { greyed.set_Gray(!greyed.Gray()); }
}

}
