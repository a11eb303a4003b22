#pragma once

#include "ui/lists/popups/menus/PopupMenuContract.h"

namespace game {

// The menu for one type of data. It takes an item from the pools for each entry that its filter lets pass, places and
// wires them, and leaves their arrangement and animation to the subclass.
class AbstractPopupMenu : public Object {
public:
    using Items = std::vector<Ref<IPopupMenuItem>>;

    explicit AbstractPopupMenu(Ref<IPopupMenuItemFilter> filter = nullptr) : _filter(std::move(filter)) {}

    virtual int menuType() const = 0;

    // Both give back the items that are still out. Called while a show makes its items, they end that show.
    void Show(IPopupMenuData* menuData, Transform* menuRoot);
    void Hide();
    void Dispose() { OnDispose(); }

    const Items& currentMenuItemList() const { return _currentMenuItemList; }  // until the next Show

protected:
    // In the order in which they are called.
    virtual std::vector<Ref<IPopupMenuItemData>> GetMenuItemDataList(IPopupMenuData* menuData) = 0;
    virtual void OnCreateItem(IPopupMenuData*, IPopupMenuItem*) {}
    virtual void ArrangeItems(Items&) {}
    virtual void BeforeShow(IPopupMenuData*, Items&) {}
    virtual void OnShow(IPopupMenuData*, Items&) {}
    // True closes the menu.
    virtual bool OnMenuItemClick(int index, IPopupMenuItem* item, IPopupMenuItemData* itemData,
                                 IPopupMenuData* menuData, bool canExecute) = 0;
    virtual void OnHide(Items&) {}
    virtual void OnDispose() {}

    int GetActiveMenuItemViewCount(const Items& list) const;

private:
    bool AddItem(IPopupMenuItemData& entry, int index, Transform* menuRoot);  // false when a hook has ended this show
    void GiveBackItems();
    void HandleClick(IPopupMenuItem* item);

    const Ref<IPopupMenuItemFilter> _filter;
    Ref<IPopupMenuData> _menuData;
    Items _currentMenuItemList;
    Items _borrowed;      // apart, since the subclass may change the list
    unsigned _round = 0;  // of lending

    BOOST_DESCRIBE_CLASS(AbstractPopupMenu, (), (menuType, Show, Hide, Dispose, currentMenuItemList),
                         (GetMenuItemDataList, OnCreateItem, ArrangeItems, BeforeShow, OnShow, OnMenuItemClick, OnHide,
                          OnDispose, GetActiveMenuItemViewCount),
                         ())
};

}  // namespace game
