#include "chat/views/window/ChatNewPanel.h"

#include "chat/logic/ChatManager.h"
#include "chat/logic/ChatSocket.h"
#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "config/Language.h"
#include "foundation/events/ApplicationFacade.h"
#include "ui/util/Parts.h"
#include "ui/widgets/Indicator.h"

namespace game {

namespace {

struct ChannelTab {
    ChatType type;
    ChatTitleState state;
    std::string_view text, icon;
};

constexpr ChannelTab channelTabs[] = {
    {ChatType::WORLD, ChatTitleState::WORLD_CHAT, "chat.type.world.name", "ico_chat_world"},
    {ChatType::ALLIANCE, ChatTitleState::ALLIANCE_CHAT, "chat.type.alliance.name", "icon_tab_alliance_main_1"},
    {ChatType::PERSONAL, ChatTitleState::PRIVATE_TYPE, "chat.type.personal.name", "icon_tab_alliance_log_1"},
};

const ChannelTab* ChannelTabAt(int index) {
    return index >= 0 && index < std::ssize(channelTabs) ? &channelTabs[index] : nullptr;
}

bool HasChatNews(ChatType tab) {
    ChatManager& chat = ChatManager::instance();
    if (tab != ChatType::PERSONAL) return chat.HaveNewChatByTypeId(static_cast<int>(tab));
    const auto isUnread = [&](const auto& conversation) { return chat.HaveNewChatByTypeId(conversation->typeid_); };
    return std::ranges::any_of(chat.GetPrivateChatTypeList(), isUnread) ||
           !chat.GetChatPlayerListByType(ChatPlayerType::NEW_FRIEND).empty();
}

}  // namespace

void ChatWindowPanel::OnEnabled() {
    _listeners.Add(MsgDef::MSG_APPEND, this, &ChatWindowPanel::OnRecvChatList);
    _listeners.Add(MsgDef::MSG_FRIEND_APPEND, this, &ChatWindowPanel::OnRecvPlayerTypeList);
    _listeners.Add(MsgDef::MSG_USERGENERAL_UPDATE, this, &ChatWindowPanel::OnRecvChatTypeList);
    _listeners.Add(MsgDef::CHAT_CONNECT_ERROR, this, &ChatWindowPanel::OnChatNetError);
    _listeners.Add(MsgDef::CHAT_CONNECT_SUCCESS, this, &ChatWindowPanel::OnChatConnectOK);
    _listeners.Add(MsgDef::MSG_ON_CHAT_LOGIN_SUCCESS, this, &ChatWindowPanel::OnChatLoginSuccess);
}

void ChatWindowPanel::Follow(Change change) {
    if (ChatManager::instance().isConnect) Update(change);
}

// A login also brings what was said while the link was down.
void ChatWindowPanel::OnChatLoginSuccess(const engine::Message&) {
    if (!ChatManager::instance().isConnect) return;
    HideMask();
    Update(Change::Lines);
}

void ChatWindowPanel::ShowMask() const {
    ShowWaiting(ChatSocket::CHAT_KEY, net, panel->depth + 15);
}

void ChatWindowPanel::HideMask() const {
    Indicator::Instance().Hide(ChatSocket::CHAT_KEY);
}

void ChatWindowPanel::onClickUserInfo(ChatVO* line) {
    if (!line || line->IsSystem()) return;
    ApplicationFacade::instance().SendNotification(showChatFriendOperation, ChatNewFriendView::GenerateData(*line));
}

void ChatWindowPanel::PrepareToShow(const ChatPage& page) const {
    ChatManager::instance().isConnectChatServer ? HideMask() : ShowMask();
    page.chatView->bottomView->HideChatEmoji();
}

void ChatWindowPanel::ReadPrivateConversations() {
    ChatManager& chat = ChatManager::instance();
    for (const auto& conversation : chat.GetPrivateChatTypeList()) chat.ReadChatType(conversation->typeid_, false);
    ChatManager::Announce(MsgDef::CHAT_READ_SUCCESS);
}

// ---- The chat's window

void ChatNewPanel::OnCreated() {
    InitTab();
    rightPage->Layout();
    rightPage->chatView->onClickUserInfo.Add(this, &ChatWindowPanel::onClickUserInfo);
}

void ChatNewPanel::InitTab() {
    std::vector<BaseTabNewData> tabs;
    for (const ChannelTab& tab : channelTabs) tabs.push_back({Language::GetContent(tab.text), std::string(tab.icon)});
    chatTab->InitTab(tabs, 0, [self = Weak(this)](int index) { self->ClickChatype(index); });
}

void ChatNewPanel::Show(const std::vector<Value>& pars) {
    PrepareToShow(*rightPage);
    ShowPart(chatTab.Get(), true);
    tabVO = MakeRef<ChatTabVo>();
    tabVO->type = pars.empty()       ? ChatManager::instance().CurrentChatBarType()
                  : pars.size() == 1 ? ChatType{pars.front().Number<int32_t>()}
                                     : ChatType::PERSONAL;
    if (pars.size() > 1) tabVO->pars = pars;
    SelectChatTab(*tabVO);
    UpdateChatTab();
}

void ChatNewPanel::Hide() {
    showPrivateChat = false;
    ChatManager::instance().CurrentTypeId = 0;
    currentTab = -1;
    chatTab->ResetTab();
}

void ChatNewPanel::SelectChatTab(const ChatTabVo& tab) const {
    const ChannelTab* found = std::ranges::find(channelTabs, tab.type, &ChannelTab::type);
    if (found != std::end(channelTabs)) chatTab->SetTab(static_cast<int>(found - channelTabs));
}

void ChatNewPanel::ClickChatype(int tabIndex) {
    if (std::exchange(currentTab, tabIndex) == tabIndex) return;
    rightPage->chatView->bottomView->HideChatEmoji();
    if (const ChannelTab* tab = ChannelTabAt(tabIndex)) {
        if (tab->type != ChatType::PERSONAL) ChatManager::instance().set_CurrentChatBarType(tab->type);
        ChatManager::instance().CurrentTypeId = static_cast<int>(tab->type);
        rightPage->SetTitle(tab->state);
        rightPage->SetChatView(tab->type);
    }
    UpdateChatTab();
    ChatManager::Announce(MsgDef::CHAT_TYPE_CHANGE);
}

void ChatNewPanel::UpdateChatTab() const {
    for (int index = 0; const ChannelTab* tab = ChannelTabAt(index); ++index) {
        if (index == currentTab) {
            MarkRead(tab->type);
            chatTab->SetRedPoint(index, false);
        } else if (tab->type == ChatType::ALLIANCE && !ChatPlayerData::Current().HasAlliance()) {
            chatTab->SetRedNumber(index, ChatManager::instance().GetAllianceInviteCount());
        } else {
            chatTab->SetRedPoint(index, HasChatNews(tab->type));
        }
    }
}

void ChatNewPanel::MarkRead(ChatType tab) const {
    if (tab == ChatType::PERSONAL) return ReadPrivateConversations();
    const bool invitations = tab == ChatType::ALLIANCE && !ChatPlayerData::Current().HasAlliance();
    ChatManager::instance().ReadChatType(invitations ? ChatKey::invitations : static_cast<int>(tab), true);
}

void ChatNewPanel::Update(Change change) {
    UpdateChatTab();
    if (change == Change::Friends) rightPage->UpdateChatFriendsList();
    const ChannelTab* tab = ChannelTabAt(currentTab);
    if (tab && change != Change::Player) rightPage->SetChatView(tab->type);
}

// ---- The private window

void PrivateChatNewPanel::Show(ChatPlayerVO& player) {
    PrepareToShow(*rightPage);
    chatPlayer = &player;
    SendMessageHandler(player);
    ReadPrivateConversations();
}

void PrivateChatNewPanel::Hide() {
    ChatManager::instance().CurrentTypeId = 0;
}

void PrivateChatNewPanel::Update(Change change) {
    ReadPrivateConversations();
    if (change != Change::Player) rightPage->SetChatView();
}

}  // namespace game
