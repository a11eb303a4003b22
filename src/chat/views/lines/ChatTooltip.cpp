#include "chat/views/lines/ChatTooltip.h"

#include "chat/logic/ChatManager.h"
#include "chat/views/common/ChatView.h"
#include "chat/views/window/ChatNewPanel.h"
#include "platform/android/AndroidKeyboard.h"

namespace game {

void ChatTooltip::OnCreated() {
    SetLocalised(lblCopy, "common.copy");
    SetLocalised(lblReport, "common.reportchat");
    messageContainer = transform->Parent();
    Hide();
}

void ChatTooltip::Show(ChatVO* line, const Transform& anchor, SceneObject* opener) {
    if (ScrollView() && ScrollView()->IsDragging()) return;
    vo = line;
    transform->SetPosition(anchor.Position());
    trigger = opener;
    SetScrollViewEnabled(false);
    const auto* window = line ? sceneObject->Above<ChatNewPanel>() : nullptr;
    if (window) AttachToContainer(window->transform);  // out of the list, which would clip it
    sceneObject->SetActive(true);
    if (line) sceneObject->SendUp("ShowChatCellTooltipMenuMessage", this);
}

void ChatTooltip::Hide() {
    if (transform->Parent() != messageContainer) AttachToContainer(messageContainer);
    sceneObject->SetActive(false);
    SetScrollViewEnabled(true);
}

void ChatTooltip::SetScrollViewEnabled(bool enabled) const {
    if (engine::ScrollView* view = ScrollView()) view->SetEnabled(enabled);
}

void ChatTooltip::OnClickCopy() {
    Hide();
    if (vo) ClipboardManager::CopyToClipboard(vo->Src_msg());
}

void ChatTooltip::OnReport() {
    Hide();
    if (vo) ChatManager::instance().ReportLine(*vo);
}

}  // namespace game
