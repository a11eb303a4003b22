#include "chat/views/hud/ChatBar.h"

#include "chat/logic/ChatManager.h"
#include "chat/logic/ChatSocket.h"
#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/views/common/ChatGameUtils.h"
#include "chat/views/common/Utils.h"
#include "chat/views/window/ChatFrame.h"
#include "engine/scene/Layers.h"
#include "foundation/scene/Live.h"
#include "ui/root/UIManager.h"
#include "ui/util/Parts.h"
#include "ui/widgets/Indicator.h"

namespace game {

namespace {

ChatType ChannelOfPage(int row) {
    return row == 0 ? ChatType::WORLD : ChatType::ALLIANCE;
}

// With room behind the sender's colon.
std::string PreviewOf(ChatVO& line) {
    std::string preview = line.messageSummaryWithName();
    if (!preview.empty()) preview.insert(preview.size() - line.messageSummary().size(), " ");
    return preview;
}

}  // namespace

void ChatBarItem::OnCreated() {
    for (const Weak<engine::Label>& label : lblList) {
        label->SetText({});
        label->ellipsis = true;
    }
}

void ChatBarItem::SetData(Ref<engine::List> lines, ChatType channel) {
    const bool closed = channel != ChatType::WORLD && !ChatPlayerData::Current().HasAlliance();
    const bool invited = closed && ChatManager::instance().GetAllianceInviteCount() > 0;
    if (closed)
        lines = invited ? ChatCache::instance().GetChatListByType(ChatKey::invitations, ChatAllianceShowType::Nomal)
                        : nullptr;
    ShowPart(btnJoinAlliance.Get(), closed && !invited);
    _list = std::move(lines);
    _renderCount = 0;
}

void ChatBarItem::OnFrame() {
    if (_renderCount >= ChatBar::previewLines) return;
    const int line = _renderCount++, place = ChatBar::previewLines - 1 - line;
    if (place >= std::ssize(lblList)) return;
    const bool exists = _list && line < std::ssize(_list->items);
    ShowChatSummary(*lblList[place], exists ? PreviewOf(LineOf(_list->items[line])) : "");
}

// ---- The bar

void ChatBar::OnCreated() {
    FeedList(*listView, this, &ChatBar::GetTotalNum, &ChatBar::ItemForRowAtIndexPath);
    listView->onListViewDragFinished.Add(this, &ChatBar::DragFinish);
    chatBarDic = {{ChatType::WORLD, nullptr}, {ChatType::ALLIANCE, nullptr}};
}

void ChatBar::OnEnabled() {
    _listeners.Add(MsgDef::MSG_APPEND, [this](const auto&) { Show(); });
    _listeners.Add(MsgDef::CHAT_READ_SUCCESS, [this](const auto&) { Show(); });
    _listeners.Add(MsgDef::CHAT_TYPE_CHANGE, [this](const auto&) { OnChatTypeChange(/*forMessage=*/true); });
    _listeners.Add(MsgDef::MSG_ALLIANCE_ALLIANCE_ID_UPDATE, [this](const auto&) {
        if (ChatManager::instance().isConnect) listView->ReloadData();
    });
    _listeners.Add(MsgDef::CHAT_CONNECT_ERROR, [this](const auto&) { ShowMask(); });
    _listeners.Add(MsgDef::CHAT_CONNECT_SUCCESS, this, &ChatBar::OnChatLoginSuccess);
    _listeners.Add(MsgDef::MSG_ON_CHAT_LOGIN_SUCCESS, this, &ChatBar::OnChatLoginSuccess);
}

void ChatBar::OnChatLoginSuccess(const engine::Message&) {
    if (!ChatManager::instance().isConnect) return;
    HideMask();
    Show();
}

void ChatBar::Show() {
    ChatManager& chat = ChatManager::instance();
    if (!chat.isConnect) return ShowMask();
    UpdateUI();
    listView->ReloadData();
    if (!listView->dragPanel->IsDragging()) OnChatTypeChange();  // a new line doesn't pull the page from the finger
    ShowPart(redPoint.Get(), chat.HasNewPrivateChat());
}

void ChatBar::ShowMask() const {
    ShowWaiting(ChatSocket::CHAT_BAR, listView->sceneObject);
}

void ChatBar::HideMask() const {
    Indicator::Instance().Hide(ChatSocket::CHAT_BAR);
}

void ChatBar::UpdateUI() {
    for (auto& [channel, preview] : chatBarDic)
        preview = ChatCache::instance().GetNewestLines(static_cast<int>(channel), previewLines);
}

void ChatBar::OnChatTypeChange(bool forMessage) {
    currentType = ChatManager::instance().CurrentChatBarType();
    ChangeCurrentType();
    if (currentType == ChatType::ALLIANCE) listView->Focus(1, 0, /*instant=*/true, /*reloadData=*/true);
    if (currentType == ChatType::WORLD) listView->Focus(0, 0, /*instant=*/true, /*reloadData=*/forMessage);
}

void ChatBar::ChangeCurrentType() const {
    const bool world = currentType == ChatType::WORLD;
    ShowPart(icoWorld.Get(), world);
    ShowPart(icoAlliance.Get(), !world);
    SetPartSprite(icoChatType, world ? ICO_WORLD : ICO_ALLIANCE);
}

void ChatBar::DragFinish() {
    const ChatType channel = ChannelOfPage(listView->FocusedItemIndex());
    if (std::exchange(currentType, channel) == channel) return;
    ChatManager::instance().set_CurrentChatBarType(channel);
    ChangeCurrentType();
}

Ref<IListItem> ChatBar::ItemForRowAtIndexPath(KListView& list, int row) {
    ChatBarItem& page = TakeRow(list, *itemTemplate);
    page.SetData(chatBarDic[ChannelOfPage(row)], ChannelOfPage(row));
    return &page;
}

void ChatBar::OnOpenChat() const {
    if (!ChatManager::instance().isConnect) return;
    if (!ChatFrame::instance) CopyChatTemplate("ChatFrame", ChatUIController::Instance->chatUiRoot());
    Pylon::Chat::GameUtils::ChangeSceneObjectLayer(*ChatFrame::instance->transform, engine::Layers::UI);
    ChatFrame::instance->OpenUI();
}

Transform* ChatUIController::chatUiRoot() const {
    return Live(UIManager::instance()).popLayer->transform;
}

}  // namespace game
