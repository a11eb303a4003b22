#include "chat/views/window/ChatPages.h"

#include "chat/logic/ChatManager.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/views/window/ChatFrame.h"
#include "foundation/events/ApplicationFacade.h"
#include "ui/util/Parts.h"
#include "ui/util/UiUtils.h"

namespace game {

void ChatPage::ShowConversation(int64_t typeId, std::string_view noteIfEmpty) const {
    const Ref<engine::List> lines = chatView->NewestLines(typeId);
    chatView->sceneObject->SetActive(true);
    chatView->SetData(lines, typeId);
    ShowNote(lines->items.empty() ? noteIfEmpty : "");
}

void ChatPage::ShowNote(std::string_view key) const {
    ShowPart(noChat.Get(), !key.empty());
    if (!key.empty()) SetLocalised(lblNoChat, key);
}

Ref<ChatPlayerVO> ChatPage::PartnerIn(ChatTypeVO* conversation) {
    const ChatTypeVO& known = *Weak(conversation);
    for (const Ref<ChatPlayerVO>& player : ChatManager::instance().GetChatPlayerList()) {
        if (player->id == known.typeid_) return player;
    }
    auto player = MakeRef<ChatPlayerVO>();
    player->id = known.typeid_;
    player->name = known.userName;
    player->icos = {known.userIco};
    player->skinGroupId = known.skinGroupId;
    return player;
}

// ---- Of the chat's window

void ChatRightNewPage::OnCreated() {
    chatPrivateView->ClickUserInfoHandler.Add(this, &ChatRightNewPage::ClickUserInfoHandler);
    chatPrivateView->ClickUserPhotoHandler.Add(this, &ChatRightNewPage::ClickUserPhotoHandler);
    chatFriends->OnClickItemHandler.Add(this, &ChatRightNewPage::ClickPlayerItem);
    chatFriendView->sendMessageHandler.Add(this, &ChatRightNewPage::SendMessageHandler);
    ShowPart(chatFriendView.Get(), false);
}

void ChatRightNewPage::Layout() const {
    title->transform->SetLocalPosition({0, float(UiUtils::screenHeight() / 2 - TITLE_HEIGHT + TITLE_HEIGHT2), 0});
}

void ChatRightNewPage::ShowOnly(const Component* view) const {
    for (const Component* each :
         std::initializer_list<const Component*>{chatView, chatAllianceView, chatPrivateView, chatFriendView}) {
        ShowPart(each, each == view);
    }
    ShowPart(btnJoin.Get(), false);
    ShowNote({});
}

void ChatRightNewPage::SetChatView(ChatType chatType, bool, bool) {
    currentType = chatType;
    if (chatType == ChatType::WORLD) ShowChannel(ChatKey::world, "chat.world.empty");
    if (chatType == ChatType::PERSONAL) ShowPersonal();
    if (chatType != ChatType::ALLIANCE) return;
    ChatPlayerData::Current().HasAlliance() ? ShowChannel(ChatKey::alliance, "chat.alliance.empty") : ShowInvitations();
}

void ChatRightNewPage::ShowChannel(int64_t typeId, std::string_view noteIfEmpty) const {
    ShowOnly(chatView);
    ShowConversation(typeId, noteIfEmpty);
    chatFriends->Close();
}

void ChatRightNewPage::ShowInvitations() const {
    chatFriends->Close();
    if (ChatManager::instance().GetAllianceInviteCount() > 0) return OpenAllianceInviteInfo();
    ShowOnly(nullptr);
    ShowNote("chat.alliance.join");
    SetLocalised(lblJoin, "alliance_btn_ join_aln");
}

void ChatRightNewPage::ShowPersonal() const {
    using enum ChatTitleState;
    ChatManager& chat = ChatManager::instance();
    if (title->state == PRIVATE_CHAT) return ShowChannel(chat.CurrentTypeId, {});
    if (title->state == PRIVATE_SETTING || title->state == PRIVATE_USER_INFO) return ShowOnly(chatFriendView);
    if (title->state != PRIVATE_TYPE) return ShowPart(chatAllianceView.Get(), false);

    if (const auto conversations = chat.GetPrivateChatTypeList(); !conversations.empty())
        return OpenPrivateChatInfo(conversations);
    ShowOnly(nullptr);
    ShowNote("chat.personal.empty");
    SetLocalised(lblJoin, "chat.personal.find");
}

void ChatRightNewPage::OpenAllianceInviteInfo() const {
    ShowOnly(chatAllianceView);
    chatAllianceView->SetData();
}

void ChatRightNewPage::OpenPrivateChatInfo(const std::vector<Ref<ChatTypeVO>>& conversations) const {
    ShowOnly(chatPrivateView);
    chatPrivateView->SetData(conversations);
}

void ChatRightNewPage::SendMessageHandler(ChatPlayerVO* player) {
    ChatManager::instance().AppendTempPersonalChatType(*Weak(player));
    SetTitle(ChatTitleState::PRIVATE_CHAT);
    SetChatView(ChatType::PERSONAL);
}

void ChatRightNewPage::ClickPlayerItem(ChatPlayerVO* player) {
    SetTitle(ChatTitleState::PRIVATE_USER_INFO);
    SetChatView(ChatType::PERSONAL);
    chatFriendView->SetData(*Weak(player));
}

void ChatRightNewPage::ClickUserInfoHandler(ChatTypeVO* conversation) {
    ApplicationFacade::instance().SendNotification(showPrivateChatFrame, PartnerIn(conversation));
}

void ChatRightNewPage::ClickUserPhotoHandler(ChatTypeVO* conversation) {
    ApplicationFacade::instance().SendNotification(showChatFriendOperation, PartnerIn(conversation));
}

void ChatRightNewPage::OnJoin() const {
    if (currentType == ChatType::PERSONAL) OnShowFriends();
}

void ChatRightNewPage::OnShowFriends() const {
    chatFriends->Open();
    ChatManager::instance().ReqChatFriendsList();
    UpdateChatFriendsList();
}

void ChatRightNewPage::OnClose() const {
    ChatFrame::instance->CloseUI();
}

// ---- Of the private window

void PrivateChatRightNewPage::SetChatView() const {
    ShowConversation(ChatManager::instance().CurrentTypeId);
}

void PrivateChatRightNewPage::SendMessageHandler(const ChatPlayerVO& player) const {
    ChatManager::instance().AppendTempPersonalChatType(player);
    SetChatView();
}

}  // namespace game
