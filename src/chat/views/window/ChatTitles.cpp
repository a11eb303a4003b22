#include "chat/views/window/ChatTitles.h"

#include "chat/logic/ChatManager.h"
#include "chat/logic/MsgDef.h"
#include "engine/scene/World.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/text/Parse.h"
#include "ui/util/Parts.h"
#include "ui/util/UiUtils.h"

namespace game {

void ChatTab::InitTab(const std::vector<BaseTabNewData>& tabs, int defaultTab, std::function<void(int)> tabClick) {
    const int count = static_cast<int>(tabs.size()), width = count > 0 ? UiUtils::screenWidth() / count : 0;
    tabClickAction = std::move(tabClick);
    GridTab->cellWidth = float(width);
    UiUtils::Clear(*GridTab->transform);
    tabList.clear();
    for (int i = 0; i < count; ++i) {
        const Weak tab = engine::World::Copy(*Tab->sceneObject, GridTab->transform)->Get<BaseTabNewItem>();
        tab->sceneObject->SetActive(true);
        tab->sceneObject->name = std::to_string(i);
        tab->Init(this, i, defaultTab, width, tabs[i].Text, tabs[i].Icon);
        tabList.push_back(tab);
    }
    GridTab->Reposition();
}

void ChatTab::TabClick(std::string_view index) {
    const int chosen = Parse<int>(index);
    if (std::exchange(curTab, chosen) == chosen) return;
    CallIfSet(tabClickAction, chosen);
    for (const Weak<BaseTabNewItem>& tab : std::vector(tabList)) tab->SetSelect(curTab);
}

void ChatTab::Mark(int index, bool point, int number) const {
    if (index < 0 || index >= std::ssize(tabList)) return;
    const BaseTabNewItem& tab = *tabList[index];
    ShowPart(tab.redPoint.Get(), point);
    if (tab.redNumber) tab.redNumber->SetNumber(number);
}

// ---- Title bar and menu

void ChatRequestBadge::OnEnabled() {
    _listeners.Add(MsgDef::MSG_FRIEND_APPEND, [this](const auto&) { ShowRequests(); });
}

void ChatRequestBadge::ShowRequests() const {
    if (redPoint)
        redPoint->SetNumber(int(ChatManager::instance().GetChatPlayerListByType(ChatPlayerType::NEW_FRIEND).size()));
}

void ChatTitle::OnCreated() {
    ShowFriendButtons(false);
    HideRightBack();
    ShowPart(btnGroupSettings.Get(), false);
    ShowPart(lblLeftTitle.Get(), true);
    ShowPart(lblChatTitle.Get(), true);
    SetLocalised(lblLeftTitle, "chat.type.title");
}

void ChatTitle::UpdateChatTitle(const ChatTypeVO& conversation) const {
    lblChatTitle->SetText(ChatManager::instance().GetChatTitle(conversation));
}

void ChatTitle::ShowFriendButtons(bool shown) const {
    ShowPart(btnChatMenu.Get(), !shown);
    ShowPart(btnLeftBack.Get(), shown);
    ShowPart(btnAddFriend.Get(), shown);
}

void ChatMenu::OnCreated() {
    SetLocalised(lblMyFriend, "chat.menu.myfriend");
    SetLocalised(lblCreateGroup, "chat.menu.creategroup");
}

void ChatMenu::Show() const {
    sceneObject->SetActive(true);
    ShowRequests();
}

}  // namespace game
