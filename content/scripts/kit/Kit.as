// The bare widget kit: labels, pictures, controls and a scroll view. The button and the field add rows.
namespace Views::kit {

const array<string> goods = {"food", "wood", "stone", "iron", "oil", "coin", "gem", "energy"};

void Open() {
    World::Load("Widgets/Page", SceneLoadMode::Additive);
    UIManager@ ui = UIManager::instance();  // whose camera leaves out a notch
    World::Find("WidgetsPage").Get<Panel>().SetRect(0, 0, ui.kitWidth, ui.kitHeight);
    for (uint i = 0; i < goods.length(); ++i) AddRow((i + 1) * 250 + " " + Language::GetContent("goods_" + goods[i]));

    cast<Button>(Part("controls/button").Get("Button")).onClick.Add(OnAdd);
    cast<Toggle>(Part("controls/check").Get("Toggle")).onChange.Add(OnCheck);
    cast<Slider>(Part("controls/slider").Get("Slider")).onChange.Add(OnSlide);
    cast<InputField>(Part("controls/field").Get("InputField")).onSubmit.Add(OnSubmit);
    WidgetListener::Get(Part("labels/markup")).onClick.Add(OnTextClick);
    OnSlide();
    Show::Settle(0.3f);
}

SceneObject@ Part(const string&in path) { return World::Find("WidgetsPage").transform.Find(path).sceneObject; }

void AddRow(const string&in text) {
    Transform@ rows = Part("list/view/rows").transform;
    SceneObject@ row = World::Copy(Part("list/row"), rows);
    row.SetActive(true);
    cast<Label>(row.FirstBelow("Label", false)).SetText(text);
    const string icon = "icon_" + goods[(rows.ChildCount() - 1) % goods.length()];
    cast<SpriteWidget>(row.transform.Find("icon").sceneObject.Get("SpriteWidget")).SetSprite(icon);
    cast<Grid>(rows.sceneObject.Get("Grid")).Reposition();
}

void Append(const string&in text) {
    AddRow(text);
    cast<ScrollView>(Part("list/view").Get("ScrollView")).SetDragAmount(0, 1, true);
}

void OnAdd() { Append(Language::GetContent("battle_Again")); }

void OnCheck() { cast<Button>(Part("controls/button").Get("Button")).SetInteractive(Toggle::current.GetValue()); }

void OnSlide() {
    const float value = cast<Slider>(Part("controls/slider").Get("Slider")).GetValue();
    cast<ProgressBar>(Part("pictures/radial").Get("ProgressBar")).SetValue(value);
}

void OnSubmit() {
    if (!InputField::current.GetValue().isEmpty()) Append(InputField::current.GetValue());
    InputField::current.SetValue("");
}

void OnTextClick(SceneObject@ text) {
    const string link = cast<Label>(text.Get("Label")).LinkAt(WidgetEvents::lastWorldPoint);
    if (!link.isEmpty()) Append("The link to " + link);
}

}
