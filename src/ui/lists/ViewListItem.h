#pragma once

#include "ui/lists/ListContract.h"

#include <map>

namespace game {

class KListView;
class ListContent;

// A row of a KListView: a component on an object of its own.
class IListItem : public virtual Object {
public:
    virtual Ref<ListContent> listContent() const = 0;  // kept for the owner
    virtual void set_listContent(Ref<ListContent> content) = 0;
    virtual Value Data() const = 0;
    virtual void set_Data(Value value) = 0;
    virtual bool Visible() const = 0;
    virtual void set_Visible(bool value) = 0;
    virtual int ItemIndex() const = 0;
    virtual void set_ItemIndex(int value) = 0;
    virtual float Width() const = 0;
    virtual float Height() const = 0;
    virtual Vector3 Position() const = 0;  // under the scroll view: of its top edge, or of a column's left one
    virtual void set_Position(Vector3 value) = 0;
    virtual KListView* ListView() const = 0;
    virtual void set_ListView(KListView* value) = 0;
    virtual std::string Type() const = 0;  // rows of one type stand in for each other

    virtual bool IsChecked() = 0;
    virtual void EnterEditMod(bool needAnimation) = 0;
    virtual void QuitEditMod(bool needAnimation) = 0;
    virtual void OnCheck(bool isChecked) = 0;

    BOOST_DESCRIBE_CLASS(IListItem, (),
                         (listContent, set_listContent, Data, set_Data, Visible, set_Visible, ItemIndex, set_ItemIndex,
                          Width, Height, Position, set_Position, ListView, set_ListView, Type, IsChecked, EnterEditMod,
                          QuitEditMod, OnCheck),
                         (), ())
};

// An entry with its size, which is measured on one row that all entries share, and kept until the data is set again.
class ListContent : public Object {
public:
    ListContent(IListItem* measure, Value entry, bool fixedHeight)
        : itemTemplate(measure), isFixedHeight(fixedHeight), _data(std::move(entry)) {}
    static Ref<ListContent> Make(IListItem* itemTemplate, Value data, bool isFixedHeight) {
        return MakeRef<ListContent>(itemTemplate, data, isFixedHeight);
    }

    Value Data() const { return _data; }
    void set_Data(Value value);
    Vector2 Size();
    void set_Size(Vector2 value) { _size = value; }  // a measuring that is due still comes

    Weak<IListItem> itemTemplate;
    bool isFixedHeight;  // the row is measured as it is, without the data

private:
    Value _data;
    Vector2 _size;
    bool _updateSize = true;

    BOOST_DESCRIBE_CLASS(ListContent, (), (Make, Data, set_Data, Size, set_Size, itemTemplate, isFixedHeight), (), ())
};

// The base of rows. Each subclass has a TypeName of its own, and gives it as its Type.
class ViewListItem : public Component, public IListItem {
public:
    class ItemEventArgs : public game::ItemEventArgs {
    public:
        using game::ItemEventArgs::ItemEventArgs;
        static Ref<ItemEventArgs> Make(Value body, int quantity) { return MakeRef<ItemEventArgs>(body, quantity); }

        BOOST_DESCRIBE_CLASS(ItemEventArgs, (game::ItemEventArgs), (Make), (), ())
    };
    using Handlers = std::map<std::string, std::function<void(ItemEventArgs*)>>;

    static inline std::string TypeName = "ViewListItem";

    Ref<ListContent> listContent() const final { return _listContent; }
    void set_listContent(Ref<ListContent> content) final { _listContent = std::move(content); }
    KListView* ListView() const final;
    void set_ListView(KListView* value) final;

    std::string Type() const override { return TypeName; }
    Value Data() const override { return data; }
    void set_Data(Value value) override { data = std::move(value); }
    int ItemIndex() const override { return itemIndex; }
    void set_ItemIndex(int value) override { itemIndex = value; }
    Vector3 Position() const override { return transform->LocalPosition(); }
    void set_Position(Vector3 value) override { transform->SetLocalPosition(value); }
    bool Visible() const override { return sceneObject->ActiveInHierarchy(); }
    void set_Visible(bool value) override { sceneObject->SetActive(value); }
    float Width() const override { return Measure().x; }  // of all its widgets, the inactive ones too
    float Height() const override { return Measure().y; }

    bool IsChecked() override { return false; }
    void OnCheck(bool) override {}
    void EnterEditMod(bool) override {}
    void QuitEditMod(bool) override {}
    virtual void SetHandlers(const Handlers&) {}
    virtual void UpdateContent() {}
    virtual void initUI() {}
    virtual void DragSwipMenu(Vector2 /*delta*/) {}
    virtual bool UseSwipeMenu() const { return false; }

    Event<ItemEventArgs*> checkHandler;  // for subclasses to raise

protected:
    Value data;
    int itemIndex = 0;

private:
    Vector3 Measure() const;

    Ref<ListContent> _listContent;
    Weak<KListView> _listView;

    BOOST_DESCRIBE_CLASS(ViewListItem, (Component, IListItem),
                         (TypeName, SetHandlers, UpdateContent, initUI, DragSwipMenu, UseSwipeMenu, checkHandler), (),
                         (_listView))
};

}  // namespace game
