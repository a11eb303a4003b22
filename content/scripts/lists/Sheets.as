// The sheets of the view that show lists, and what moves among widgets.
namespace Lists {

void Rows(Transform@ parent) { Controls::Copy("RowsSheet", parent).Add<Lists::RowsSheet>(); }
void Grids(Transform@ parent) { Controls::Copy("GridSheet", parent).Add<Lists::GridSheet>(); }
void Clipped(Transform@ parent) { Controls::Copy("ClippedSheet", parent).Add<Lists::ClippedSheet>(); }
void Pages(Transform@ parent) { Controls::Copy("PagesSheet", parent).Add<Lists::PagesSheet>(); }
void Effects(Transform@ parent) { Controls::Copy("EffectsSheet", parent).Add<Lists::EffectsSheet>(); }

const array<string> kinds = {"Food", "Wood", "Stone", "Iron", "Oil", "Coin", "Gem", "Energy", "Gift", "Hammer", "Star"};

class Thing {
    string kind;
    int number;
}

List@ Things(int count) {
    List things;
    for (int i = 0; i < count; ++i) {
        Thing thing;
        thing.kind = kinds[i % kinds.length()];
        thing.number = i + 1;
        things.Add(thing);
    }
    return things;
}

// The renderer of every list here, whichever template it has.
class Card : Base::BaseScriptItemRendererView {
    void set_data(const Value&in data) override {
        Base::BaseScriptItemRendererView::set_data(data);
        if (!data.IsNone()) Refresh();
    }
    void set_selected(bool chosen) override {
        Base::BaseScriptItemRendererView::set_selected(chosen);
        _viewSkin.Part<SpriteWidget>("back").SetSprite(chosen ? "cell_selected" : "cell");
    }
    void Refresh() override {
        Thing@ thing = data();
        _viewSkin.Part<SpriteWidget>("icon").SetSprite("icon_" + thing.kind.ToLower());
        _viewSkin.Part<Label>("title").SetText(Language::GetContent("goods_" + thing.kind.ToLower()));
        _viewSkin.Part<Label>("number").SetText("" + thing.number);
    }
}

void TellSelection(int, const Value&in, int, const Value&in chosen) {
    Thing@ thing = chosen;
    if (thing !is null) Views::widgets::Say(Language::GetContent("lists_selected", Language::GetContent("goods_" + thing.kind.ToLower()), "" + thing.number));
}

// Lists leave the mouse's wheel to their listeners.
void FollowWheel(IItemRenderer@ row, const string&in event, const Value&in turn) {
    if (event == ItemRendererEventNames::SCROLL) row.viewObject().Above<ScrollView>().Scroll(turn);
}

class Sheet : Controls::Sheet {
    ReuseGridListComponent@ Reusing(const string&in path, int count) {
        ReuseGridListComponent@ list = At(path).Get<ReuseGridListComponent>();
        list.set_itemFactory(MainGenericItemRendererFactory("Lists.Card"));
        list.set_data(Things(count));
        list.onSelectItemChanged.Add(TellSelection);
        list.onItemEvent.Add(FollowWheel);
        return list;
    }
    BaseListComponent@ Plain(const string&in path, int count) {
        BaseListComponent@ list = At(path).Get<BaseListComponent>();
        list.set_itemFactory(MainGenericItemRendererFactory("Lists.Card"));
        list.set_data(Things(count));
        list.onSelectItemChanged.Add(TellSelection);
        return list;
    }
    void Button(const string&in path, const string&in text, Controls::ClickHandler@ handler) {
        At(path + "/text").Get<Label>().SetText(text);
        OnTap(path, handler);
    }
}

class RowsSheet : Sheet {
    ReuseGridListComponent@ list;

    void OnCreated() {
        @list = Reusing("box/view/list", 10000);
        Button("first", Language::GetContent("lists_first"), Controls::ClickHandler(this.OnFirst));
        Button("middle", "5,000", Controls::ClickHandler(this.OnMiddle));
        Button("last", Language::GetContent("lists_last"), Controls::ClickHandler(this.OnLast));
        Button("count", Language::GetContent("lists_count"), Controls::ClickHandler(this.OnCount));
    }
    void OnFirst(SceneObject@) { list.ResetScrollView(); }
    void OnMiddle(SceneObject@) { list.MoveToIndex(4999, Pivot::Top, false); }
    void OnLast(SceneObject@) { list.MoveToIndex(9999); }
    void OnCount(SceneObject@) { Views::widgets::Say(Language::GetContent("lists_counted", "" + list.container().ChildCount())); }
}

class GridSheet : Sheet {
    void OnCreated() {
        Reusing("reusing/view/list", 600);
        Plain("plain/view/list", 20);
    }
}

class ClippedSheet : Sheet {
    KListView@ list;

    void OnCreated() {
        @list = At("box").FirstBelow<KListView>();
        @list.numOfRows = function(view) { return 1000; };
        @list.heightForRowAtIndexPath = function(view, index) { return 60.0f + 44 * LinesOf(index); };
        @list.itemForRowAtIndexPath = RowMaker(this.RowFor);
        list.ReloadData();
        Button("first", Language::GetContent("lists_first"), Controls::ClickHandler(this.OnFirst));
        Button("middle", Language::GetContent("lists_to_30"), Controls::ClickHandler(this.OnMiddle));
        Button("last", Language::GetContent("lists_last"), Controls::ClickHandler(this.OnLast));
    }
    IListItem@ RowFor(KListView@, int index) {
        IListItem@ row = list.DequeueReusableItem(ViewListItem::TypeName);
        if (row is null) @row = list.CreateNewItem(At("line").Get<ViewListItem>());
        row.set_Visible(true);

        string text = Language::GetContent("lists_message", "" + (index + 1));
        for (int line = 1; line < LinesOf(index); ++line) text += "\n" + Language::GetContent("lists_one_more_line");
        SceneObject@ object = cast<ViewListItem>(row).sceneObject;
        // Rows are asked for also while the list is hidden.
        SpriteWidget@ bubble = object.FirstBelow<SpriteWidget>(true);
        bubble.SetSprite(index % 2 == 0 ? "bubble_other" : "bubble_own");
        bubble.SetHeight(44 + 44 * LinesOf(index));
        object.FirstBelow<Label>(true).SetText(text);
        return row;
    }
    void OnFirst(SceneObject@) { list.MoveToTop(); }
    void OnMiddle(SceneObject@) { list.Focus(29, 0.6f, false); }
    void OnLast(SceneObject@) { list.MoveToBottom(); }
}
funcdef IListItem@ RowMaker(KListView@ list, int index);
int LinesOf(int index) { return 1 + index * index % 7 % 4; }

class PagesSheet : Sheet {
    PageView@ pages;

    void OnCreated() {
        Plain("pages/view/list", 5);
        @pages = At("pages/view").Get<PageView>();
        pages.onPageChanged.Add(IntAction(this.Mark));
        Mark(0);
        Button("pages/previous", Language::GetContent("lists_back"), Controls::ClickHandler(this.OnPrevious));
        Button("pages/next", Language::GetContent("lists_next"), Controls::ClickHandler(this.OnNext));
        Plain("circle/list", 8);
    }
    void Mark(int page) {
        Transform@ dots = At("pages/dots").transform;
        for (int i = 0; i < dots.ChildCount(); ++i) dots.Child(i).sceneObject.Get<Widget>().alpha = i == page ? 1.0f : 0.25f;
    }
    void OnPrevious(SceneObject@) { pages.PreviousPage(); }
    void OnNext(SceneObject@) { pages.NextPage(); }
}

class EffectsSheet : Sheet {
    void OnCreated() {
        Plain("particles/view/list", 12);
        At("flip/moon").Get<FrameAnim::FrameAnimationKit>().SetPlayState(true);
        CommonUtil::AddFollowComponent(At("follow/tag"), At("follow/rider").transform, null, UIContainer::uiCamera).offsetY = 110;
        OnTap("skeleton/place", Controls::ClickHandler(this.OnSkeleton));
    }
    void OnSkeleton(SceneObject@) {
        SkeletonKitRenderer@ skeleton = At("skeleton/figure").Get<SkeletonKitRenderer>();
        skeleton.set_useGrayEffect(!skeleton.useGrayEffect());
    }
}

}
