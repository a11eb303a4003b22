#include "ui/lists/popups/menus/AbstractPopupMenu.h"

#include "engine/core/Log.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"
#include "ui/lists/popups/menus/PopupMenuItems.h"

namespace game {

void AbstractPopupMenu::Show(IPopupMenuData* menuData, Transform* menuRoot) {
    const Ref<AbstractPopupMenu> self = this;
    GiveBackItems();
    _menuData = menuData;
    std::vector<Ref<IPopupMenuItemData>> entries = GetMenuItemDataList(menuData);
    std::erase(entries, nullptr);
    for (size_t i = entries.size(); _filter && i-- > 0;) {
        if (!_filter->ShouldShowItem(menuData, entries[i].Get())) entries.erase(entries.begin() + i);
    }

    _currentMenuItemList.clear();
    for (int i = 0; i < std::ssize(entries); ++i) {
        if (!AddItem(*entries[i], i, menuRoot)) return;
    }
    ArrangeItems(_currentMenuItemList);
    BeforeShow(menuData, _currentMenuItemList);
    OnShow(menuData, _currentMenuItemList);
}

bool AbstractPopupMenu::AddItem(IPopupMenuItemData& entry, int index, Transform* menuRoot) {
    const Ref<IPopupMenuItem> item = PopupMenuItemPoolFacade::Instance().Spawn(entry);
    _borrowed.push_back(item);
    const unsigned round = _round;
    engine::Guarded([&] {
        item->OnShow();
        if (_round == round) OnCreateItem(Ref(_menuData).Get(), item.Get());
    });
    if (_round != round) return false;

    const std::string id = entry.id();
    SceneObject& object = Live(item->sceneObject());
    object.name = id.empty() ? CommonUtil::GetUnsignedShortIntString(static_cast<uint16_t>(index)) : id;
    object.transform->SetParent(menuRoot, engine::Keep::LocalPose);
    CommonUtil::ResetTransform(object.transform);
    object.transform->SetLocalPosition(entry.position);
    item->index = index;
    item->onClick.Add(this, &AbstractPopupMenu::HandleClick);
    _currentMenuItemList.push_back(item);
    return true;
}

void AbstractPopupMenu::Hide() {
    const Ref<AbstractPopupMenu> self = this;
    GiveBackItems();
    OnHide(_currentMenuItemList);
}

void AbstractPopupMenu::GiveBackItems() {
    ++_round;
    while (!_borrowed.empty()) {
        const Ref<IPopupMenuItem> item = std::move(_borrowed.front());
        _borrowed.erase(_borrowed.begin());
        item->onClick.Remove(this, &AbstractPopupMenu::HandleClick);
        if (SceneObject* object = item->sceneObject()) object->SetActive(false);
        engine::Guarded([&] { item->OnHide(); });
        PopupMenuItemPoolFacade::Instance().Recycle(*item);
    }
}

void AbstractPopupMenu::HandleClick(IPopupMenuItem* item) {
    const int index = item->index;
    if (index < 0 || index >= std::ssize(_currentMenuItemList)) {
        return engine::Log::Error(fmt::format("PopupMenu item click index error, index:{}, list count:{}", index,
                                              _currentMenuItemList.size()));
    }
    const Ref<AbstractPopupMenu> self = this;
    const Ref<IPopupMenuData> menuData = _menuData;
    const Ref<IPopupMenuItemData> entry = item->data();
    const bool canExecute = !_filter || _filter->CanExecute(menuData.Get(), entry.Get());
    if (!OnMenuItemClick(index, item, entry.Get(), menuData.Get(), canExecute)) return;
    if (const Ref<IPopupMenuFacade> controller = PopupMenuFacade::instance()) controller->HideMenu(false);
}

int AbstractPopupMenu::GetActiveMenuItemViewCount(const Items& list) const {
    return static_cast<int>(std::ranges::count_if(list, [](const Ref<IPopupMenuItem>& item) {
        return item && item->sceneObject() && item->sceneObject()->ActiveInHierarchy();
    }));
}

}  // namespace game
