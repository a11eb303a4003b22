#include "chat/views/people/ChatPrivateView.h"

#include "chat/logic/ChatManager.h"
#include "chat/views/common/AgeText.h"
#include "chat/views/common/Emoji.h"
#include "chat/views/common/Utils.h"
#include "engine/widgets/WidgetListener.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "ui/util/Parts.h"

namespace game {

namespace {

constexpr std::string_view conversationClickEvent = "OnClick";

// All but the last line, which the two kinds of row cut differently.
struct ConversationParts {
    void Show(ChatTypeVO& conversation) const {
        if (head) head->Init(conversation.userIco);
        SetPartText(title, conversation.typeTitle());
        AgeText::Show(time, [shown = Ref(&conversation)] { return shown->lastMesageTime(); });
        SetLocalised(strangerText, "chat.tempchat");
        ShowPart(strangerMark, !ChatManager::instance().IsFriendWithMe(conversation.typeid_));
    }

    GeneralPhoto* head;
    engine::Label *title, *time, *strangerText;
    engine::SpriteWidget* strangerMark;
};

}  // namespace

void ChatPrivateItemRender::Replace(SceneObject& viewObj) {
    BaseScriptItemRendererView::Replace(viewObj);
    userHead = Part<GeneralPhoto>("userHead", 0);
    userTitle = Part<engine::Label>("userTitle", 1);
    userChatContent = Part<engine::Label>("userChatContent", 2);
    userTime = Part<engine::Label>("userTime", 3);
    tempSprite = Part<engine::SpriteWidget>("tempSprite", 4);
    tempContent = Part<engine::Label>("tempContent", 5);
    _clicks = engine::WidgetListener::Get(&viewObj)->onClick.Add([this](SceneObject*) { OnClick(); });
}

void ChatPrivateItemRender::Dispose() {
    _clicks.End();
    BaseScriptItemRendererView::Dispose();
}

void ChatPrivateItemRender::set_data(Value data) {
    vo = data.If<ChatTypeVO>();
    ShowPart(sceneObject(), vo != nullptr);
    Refresh();
}

void ChatPrivateItemRender::Refresh() {
    if (!vo) return;
    ConversationParts{userHead, userTitle, userTime, tempContent, tempSprite}.Show(*vo);
    SetPartText(userChatContent, vo->lastMessageSummary());
    if (userChatContent) SwitchEmojiLayer(*userChatContent);
}

void ChatPrivateItemRender::OnClick() {
    if (const Ref<IItemRendererHost> list = host()) list->OnItemEventRaised(this, conversationClickEvent, {});
}

void ChatPrivateItem::SetData(ChatTypeVO& conversation) {
    chat = &conversation;
    ConversationParts{ico, lblTitle, lblTime, lblTemp, sprTemp}.Show(conversation);
    ShowChatSummary(*lblContent, conversation.lastMessageSummary());
}

// ---- The list

void ChatPrivateView::OnCreated() {
    tableList->set_itemFactory(MainGenericItemRendererFactory::Of<ChatPrivateItemRender>());
    tableList->onItemEvent.Add(this, &ChatPrivateView::OnItemEvent);
    tableList->onValidateDataComplete.Add(this, &ChatPrivateView::OndataValidateComplete);
}

void ChatPrivateView::OnDestroyed() {
    if (tableList) tableList->Dispose();
}

void ChatPrivateView::SetData(const std::vector<Ref<ChatTypeVO>>& conversations) {
    const Ref<engine::List> before = std::exchange(chatList, MakeRef<engine::List>());
    chatList->items.assign(conversations.begin(), conversations.end());
    ApplyAnchorsAbove(*tableList->sceneObject);
    tableList->set_data(chatList);
    tableList->ForceValidateDataDisplay();
    tableList->Refresh();
    if (before && before->items == chatList->items) return;
    tableList->MoveToIndex(0);
    OndataValidateComplete();
}

void ChatPrivateView::OnItemEvent(IItemRenderer* renderer, const std::string& eventName, Value) {
    if (eventName == conversationClickEvent && renderer) OnClickHandler(&ConversationOf(renderer->data()));
}

void ChatPrivateView::OndataValidateComplete() {
    tableList->scrollView->ResetPosition();
}

}  // namespace game
